/*
 * Decides which face belongs to which body by where they lie in the same picture. Faces and bodies
 * are first grouped by picture, then each group lists its possible pairs and settles them one by
 * one. A face is given to one body at most within its group. The result points at the caller's own
 * objects, which must outlive it.
 */
#include "Quorvex/FacesOfBodies.h"
#include "Quorvex/ShowCard/CardContent.h"
#include <algorithm>

namespace quorvex {

namespace {

using Face = protocol::IntelAlarmFaceInfo;
using Body = protocol::IntelAlarmHumanInfo;

struct Crowd { // in one scene
    std::vector<const Face*> faces;
    std::vector<const Body*> bodies;
};

struct Pair { // a face that lies in a body's frame
    const Body* body;
    const Face* face;
    double distance; // from the middle of one's upper edge to that of the other's
};

std::vector<Pair> FindPairs(const Crowd& crowd) // the closest first
{
    std::vector<Pair> pairs;
    for (const Body* body : crowd.bodies)
        for (const Face* face : crowd.faces) {
            // Both lists must have a first rectangle here; only targets that passed crowdOf come
            // this far.
            const protocol::PictureRect &frame = body->bkPic.PictureRectList[0],
                                        &place = face->bkPic.PictureRectList[0];
            // The middle of the face, measured from the frame's corner. With a frame of 100 x 300
            // at (0, 0) and a face of 20 x 20 at (40, 10), this is (50, 20), which lies inside,
            // and the distance is hypot(0, 10) = 10.
            const double x = place.x + place.width / 2 - frame.x, y = place.y + place.height / 2 - frame.y;
            if (x < 0 || x > frame.width || y < 0 || y > frame.height) continue;
            pairs.push_back({body, face, std::hypot(x - frame.width / 2, place.y - frame.y)});
        }
    // Stable, so that equal distances keep the order of the bodies and faces and the result does
    // not vary.
    std::stable_sort(pairs.begin(), pairs.end(), [](const Pair& a, const Pair& b) { return a.distance < b.distance; });
    return pairs;
}

void FindFaces(const Crowd& crowd, FacesOfBodies& found)
{
    std::vector<Pair> pairs = FindPairs(crowd);
    // A body with a single face left goes first, else the closest pair. Say A can have face 1
    // (distance 5) or 2 (8), and B only 1 (9): B gets 1, then A gets 2. By distance alone, A would
    // take 1 and B would get none.
    while (!pairs.empty()) {
        std::unordered_map<const Body*, int> choices;
        for (const Pair& pair : pairs) ++choices[pair.body];
        const auto sure =
            std::find_if(pairs.begin(), pairs.end(), [&](const Pair& pair) { return choices[pair.body] == 1; });
        // A copy, because the erasing below moves the elements of pairs while isTaken still reads
        // it.
        const Pair next = sure == pairs.end() ? pairs[0] : *sure;
        found[next.body] = next.face;
        const auto isTaken = [&](const Pair& pair) { return pair.body == next.body || pair.face == next.face; };
        pairs.erase(std::remove_if(pairs.begin(), pairs.end(), isTaken), pairs.end());
    }
}

} // namespace

FacesOfBodies FindFacesOfBodies(const std::vector<const Face*>& faces, const std::vector<const Body*>& bodies)
{
    // With one of each there is nothing to choose, so their positions are not even looked at.
    if (faces.size() == 1 && bodies.size() == 1 && bodies[0]->MatchFace) return {{bodies[0], faces[0]}};

    std::unordered_map<std::string, Crowd> crowds; // by address
    const auto crowdOf = [&](const protocol::AlarmPictureInfo& picture) {
        const bool isPlaced = IsPresent(picture) && HasTarget(picture);
        return isPlaced ? &crowds[picture.url.empty() ? picture.guid : picture.url] : nullptr;
    };
    for (const Body* body : bodies)
        if (Crowd* crowd = body->MatchFace ? crowdOf(body->bkPic) : nullptr) crowd->bodies.push_back(body);
    for (const Face* face : faces)
        if (Crowd* crowd = crowdOf(face->bkPic)) crowd->faces.push_back(face);
    // A larger crowd is skipped as a whole, not cut down, and its bodies are missing from the
    // result.
    const size_t most = 100; // more aren't seen in one picture: each face is compared with each body
    FacesOfBodies found;
    for (auto& [address, crowd] : crowds)
        if (crowd.faces.size() <= most && crowd.bodies.size() <= most) FindFaces(crowd, found);
    return found;
}

} // namespace quorvex
