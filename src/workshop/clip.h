#pragma once

#include "workshop/drawing.h"
#include "workshop/motion.h"

#include <functional>
#include <map>
#include <optional>
#include <string>
#include <vector>

namespace workshop {

/// A clip while it's being made: joints that move, and pictures that hang on them.
class Scene {
public:
    struct Joint {
        int parent = -1;
        Track x, y, scaleX{1}, scaleY{1}, turn, skew, alpha{1};  ///< turn and skew in degrees
        bool shown(int frame) const { return alpha.at(frame) > 0; }
    };
    struct Image {
        int joint = -1;
        std::vector<DrawingPtr> drawings;
        Track picture;  ///< index into the drawings, -1 for none
        Point pivot;
        Track tint{0xFFFFFF};
        std::string blend = "normal";
        double sharp = 1;  ///< pixels of the picture for each one of the clip, for what the game shows enlarged
        double depth = 0;  ///< larger ones lie in front; equal ones in the order in which they were added
    };

    Scene(const Folder& sources, int length, bool endless) : folder(sources), frames(length), loops(endless) {}

    int add(Joint joint);
    void add(Image image) { images_.push_back(std::move(image)); }
    /// Things can be found by the name that the source gives them, an actor's joints as "actor.joint".
    void call(const std::string& name, int joint, std::optional<double> depth = {});
    int joint(const std::string& name) const;
    /// Where to put a picture that lies in the joint's grip: just behind the joint's own picture.
    std::optional<double> depthOf(const std::string& name) const;
    /// Where a point of the joint lies in the clip.
    Matrix place(int joint, int frame) const;

    /// The game's form; `region` gives each drawing the name of its picture.
    Json parts(const std::function<std::string(const DrawingPtr&)>& region) const;

    /// One frame of it as a drawing, which shows what the clip shows from `corner` on. It leaves out tints.
    DrawingPtr still(int frame, Point size, Point corner) const;

    const Folder& folder;
    const int frames;
    const bool loops;  ///< the last frame goes on to the first

private:
    std::vector<const Image*> fromBackToFront() const;

    std::vector<Joint> joints_;
    std::vector<Image> images_;
    std::map<std::string, int> names_;
    std::map<std::string, double> depths_;
};

struct Clip {
    Json json;  ///< the game's timeline
    std::map<std::string, DrawingPtr> regions;
};

/// Reads one clip of a sheet.
Clip makeClip(const Folder& folder, const Json& source);

/// {"moment": things, "frame", "size", "corner"}: one frame of a story as a drawing, for photos and notes.
DrawingPtr makeMoment(const Folder& folder, const Json& source);

/// A point of a drawing: [x, y], "centre", "foot", "top", "corner" or "limb", where a limb turns.
Point pivotOf(const Json& pivot, const Drawing& drawing);
/// Whether a thing is there, by its [from, to] or a list of such pairs; `to` is the first frame without it.
bool shownIn(const Json& show, int frame);

std::string markOf(const Drawing& drawing);  ///< equal for drawings that give equal pixels

}  // namespace workshop
