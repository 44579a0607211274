#include "Quorvex/FacesOfBodies.h"
#include "Quorvex/ShowCard/CardContent.h"
#include <algorithm>
#include <cmath>
#include <tuple>

namespace quorvex {

namespace {

using Face = protocol::IntelAlarmFaceInfo;
using Body = protocol::IntelAlarmHumanInfo;

struct Crowd { // in one scene
    struct Place {
        const Face* face;
        double x, y; // its middle
    };
    std::vector<Place> faces;
    std::vector<const Body*> bodies;
};

class Sums { // of the first few of many numbers, each in a few steps: a Fenwick tree
public:
    explicit Sums(size_t count) : m_parts(count + 2) {}
    void Add(size_t place, int64_t number)
    {
        for (++place; place < m_parts.size(); place += place & -place) m_parts[place] += number;
    }
    int64_t Before(size_t place) const
    {
        int64_t sum = 0;
        for (; place > 0; place &= place - 1) sum += m_parts[place];
        return sum;
    }

private:
    std::vector<int64_t> m_parts;
};

bool IsFrame(const protocol::PictureRect& place) // what devices send may be anything
{
    return place.width >= 0 && place.height >= 0 && std::isfinite(place.x + place.y + place.width + place.height);
}

// A line moves over the scene from left to right and meets the edges of frames and the middles of faces. Comparing each
// face with each body would hold up the dashboard when a crowd comes.
void FindFaces(Crowd& crowd, FacesOfBodies& found)
{
    auto& faces = crowd.faces;
    std::sort(faces.begin(), faces.end(), [](const auto& a, const auto& b) { return a.y < b.y; });
    const int64_t count = int64_t(faces.size());

    struct Step {
        double x;
        enum { Left, Middle, Right } what; // in this order where they meet: edges belong to the frame
        size_t index;                      // of the body or the face
    };
    std::vector<Step> steps;
    std::vector<std::pair<size_t, size_t>> levels; // the faces between the upper and the lower edge of each body
    for (size_t i = 0; i < faces.size(); ++i) steps.push_back({faces[i].x, Step::Middle, i});
    for (const Body* body : crowd.bodies) {
        const protocol::PictureRect& frame = body->bkPic.PictureRectList[0];
        const auto first =
            std::partition_point(faces.begin(), faces.end(), [&](const auto& face) { return face.y < frame.y; });
        const auto last = std::partition_point(
            first, faces.end(), [&](const auto& face) { return face.y <= frame.y + frame.height; });
        steps.push_back({frame.x, Step::Left, levels.size()});
        steps.push_back({frame.x + frame.width, Step::Right, levels.size()});
        levels.emplace_back(first - faces.begin(), last - faces.begin());
    }
    std::sort(steps.begin(), steps.end(),
        [](const Step& a, const Step& b) { return std::tie(a.x, a.what) < std::tie(b.x, b.what); });

    Sums frames(faces.size()); // that the line crosses at the level of a face
    Sums passed(faces.size()); // for each face its index, and their count, so that the sum tells one from several
    std::vector<int64_t> bodiesOfFace(faces.size()), facesOfBody(levels.size());
    for (const Step& step : steps) {
        if (step.what == Step::Middle) {
            bodiesOfFace[step.index] = frames.Before(step.index + 1);
            passed.Add(step.index, count + int64_t(step.index));
            continue;
        }
        const auto [first, last] = levels[step.index];
        const int sign = step.what == Step::Left ? 1 : -1;
        frames.Add(first, sign);
        frames.Add(last, -sign);
        facesOfBody[step.index] -= sign * (passed.Before(last) - passed.Before(first));
    }
    for (size_t i = 0; i < levels.size(); ++i) {
        const int64_t face = facesOfBody[i] - count;
        if (face >= 0 && face < count && bodiesOfFace[size_t(face)] == 1)
            found[crowd.bodies[i]] = faces[size_t(face)].face;
    }
}

} // namespace

FacesOfBodies FindFacesOfBodies(const std::vector<const Face*>& faces, const std::vector<const Body*>& bodies)
{
    if (faces.size() == 1 && bodies.size() == 1 && bodies[0]->MatchFace) return {{bodies[0], faces[0]}};

    std::unordered_map<std::string, Crowd> crowds; // by address
    const auto crowdOf = [&](const protocol::AlarmPictureInfo& picture) {
        const bool isPlaced = IsPresent(picture) && HasTarget(picture) && IsFrame(picture.PictureRectList[0]);
        return isPlaced ? &crowds[picture.url.empty() ? picture.guid : picture.url] : nullptr;
    };
    for (const Body* body : bodies)
        if (Crowd* crowd = body->MatchFace ? crowdOf(body->bkPic) : nullptr) crowd->bodies.push_back(body);
    for (const Face* face : faces)
        if (Crowd* crowd = crowdOf(face->bkPic)) {
            const protocol::PictureRect& frame = face->bkPic.PictureRectList[0];
            crowd->faces.push_back({face, frame.x + frame.width / 2, frame.y + frame.height / 2});
        }
    FacesOfBodies found;
    for (auto& [address, crowd] : crowds) FindFaces(crowd, found);
    return found;
}

} // namespace quorvex
