// A recorder that has seen people. Its pictures are of one colour each.
#pragma once
#include "Site/KorvaApi.h"
#include "Support/EncodedPicture.h"
#include "Support/LoadSite.h"
#include <QTemporaryDir>

// Loads its site on construction and then changes the store of "recorder". Check Error() first: it
// is empty when the site was loaded.
class Visitors {
public:
    Visitors() // with the channels 33, "Door", and 34, "Desk". Another recorder has these numbers, too
    {
        m_error = LoadSite(
            R"({"devices": [{"id": "other", "name": "Other"}, {"id": "recorder", "name": "Recorder"}], "pictures": ")"
            + m_pictures.path().toUtf8() + R"(", "groups": [{"id": "hall", "name": "Hall", "channels": [
                {"id": "yard", "name": "Yard", "deviceID": "other", "no": 1},
                {"id": "door", "name": "Door", "deviceID": "recorder", "no": 1},
                {"id": "desk", "name": "Desk", "deviceID": "recorder", "no": 2}]}]})");
    }
    QString Error() const { return m_error; }

    // Hands over just the visitors of the recorder's face store.
    void Change(const std::function<void(site::VisitorStore&)>& change) const
    {
        site::Site::Instance()->Change<site::FaceStore>(
            "recorder", [&](site::FaceStore& faces) { change(faces.visitors); });
    }
    // A second answer for the same line replaces the first.
    void Answer(const std::string& line, const std::string& body) const // to all requests with this line
    {
        site::Site::Instance()->Change<site::KorvaApi>(
            "recorder", [&](site::KorvaApi& api) { api.answers[line] = body; });
    }
    // The name serves as the ID, too, so two people need different names to be told apart.
    void Add(const std::string& name, const std::vector<site::Visit>& visits = {}) const
    {
        site::Visitor visitor;
        visitor.id = visitor.name = name;
        visitor.visits = visits;
        Change([&](site::VisitorStore& store) { store.people.push_back(visitor); });
    }
    // One picture stands for both face and scene; without one, both stay empty.
    static site::Visit Visit(const std::string& channel, const std::string& time, const std::string& face = {})
    {
        site::Visit visit;
        visit.channel = channel;
        visit.time = time;
        visit.face = visit.scene = face;
        return visit;
    }
    // The format is given because the name needs no suffix. The name is enough as URL, since the
    // site knows the folder.
    std::string Picture(const std::string& name, Qt::GlobalColor colour) const // returns its URL
    {
        plain({40, 50}, colour).save(m_pictures.filePath(QString::fromStdString(name)), "PNG");
        return name;
    }
    // The file can be fetched, but its content is no picture.
    std::string BrokenPicture() const
    {
        QFile file(m_pictures.filePath("broken"));
        if (file.open(QIODevice::WriteOnly)) file.write("<html>Not found</html>");
        return "broken";
    }

private:
    // Deleted with this object, which must therefore live as long as its pictures are wanted.
    const QTemporaryDir m_pictures;
    QString m_error;
};
