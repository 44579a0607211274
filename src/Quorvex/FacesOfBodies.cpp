#include "Quorvex/FacesOfBodies.h"
#include "Quorvex/ShowCard/CardContent.h"

namespace quorvex {

namespace {

using Face = protocol::IntelAlarmFaceInfo;
using Body = protocol::IntelAlarmHumanInfo;

struct Place {
    const Face* face;
    double x, y;    // its middle
    int bodies = 0; // in whose frames it lies
};

struct Crowd { // in one scene
    std::vector<Place> faces;
    std::vector<const Body*> bodies;
};

void FindFaces(Crowd& crowd, FacesOfBodies& found)
{
    std::vector<std::pair<const Body*, Place*>> pairs; // bodies in whose frames just one face lies
    for (const Body* body : crowd.bodies) {
        const protocol::PictureRect& frame = body->bkPic.PictureRectList[0];
        int count = 0;
        Place* last = nullptr;
        for (Place& face : crowd.faces) {
            if (face.x < frame.x || face.x > frame.x + frame.width) continue;
            if (face.y < frame.y || face.y > frame.y + frame.height) continue;
            ++face.bodies;
            ++count;
            last = &face;
        }
        if (count == 1) pairs.emplace_back(body, last);
    }
    for (const auto& [body, place] : pairs)
        if (place->bodies == 1) found[body] = place->face;
}

} // namespace

FacesOfBodies FindFacesOfBodies(const std::vector<const Face*>& faces, const std::vector<const Body*>& bodies)
{
    if (faces.size() == 1 && bodies.size() == 1 && bodies[0]->MatchFace) return {{bodies[0], faces[0]}};

    std::unordered_map<std::string, Crowd> crowds; // by address
    const auto crowdOf = [&](const protocol::AlarmPictureInfo& picture) {
        const bool isPlaced = IsPresent(picture) && HasTarget(picture);
        return isPlaced ? &crowds[picture.url.empty() ? picture.guid : picture.url] : nullptr;
    };
    for (const Body* body : bodies)
        if (Crowd* crowd = body->MatchFace ? crowdOf(body->bkPic) : nullptr) crowd->bodies.push_back(body);
    for (const Face* face : faces)
        if (Crowd* crowd = crowdOf(face->bkPic)) {
            const protocol::PictureRect& frame = face->bkPic.PictureRectList[0];
            crowd->faces.push_back({face, frame.x + frame.width / 2, frame.y + frame.height / 2});
        }
    const size_t most = 1000; // more aren't seen in one picture: each face is compared with each body
    FacesOfBodies found;
    for (auto& [address, crowd] : crowds)
        if (crowd.faces.size() <= most && crowd.bodies.size() <= most) FindFaces(crowd, found);
    return found;
}

} // namespace quorvex
