// Program and plug-in meet the same objects of the play-window library.
#include "plugin/SharedObjects.h"
#include <QLibrary>
#include <QTest>

// Loads the plug-in, lets its Find fill a map and compares each address with the one the program
// finds itself.
class SharedObjectsTest : public QObject {
    Q_OBJECT

private slots:
    void programAndPluginMeetTheSame()
    {
        QLibrary plugin(QCoreApplication::applicationDirPath() + "/libSharedObjects.so");
        const auto find = reinterpret_cast<void (*)(std::map<std::string, void*>&)>(plugin.resolve("Find"));
        QVERIFY2(find, qPrintable(plugin.errorString()));
        std::map<std::string, void*> found;
        find(found);
        // A name the plug-in does not know yields null from found[name] and so matches no real
        // object.
        for (const auto& [name, object] : FindSharedObjects()) QVERIFY2(object == found[name], name.c_str());
    }
};

QTEST_MAIN(SharedObjectsTest)
#include "SharedObjectsTest.moc"
