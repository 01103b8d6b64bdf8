/*
 * Turns the JSON of a clip or a moment into a Scene, a flat list of joints with parent indices and
 * a list of images that hang on them, and then writes that scene out. sceneOf hands each thing, in
 * source order, to the function for its kind, which adds joints and images. A thing can hang on a
 * name that was registered earlier, so the order of things matters. makeClip turns the scene into
 * the game's parts and collects their drawings, while makeMoment flattens one frame into a
 * drawing.
 */
#include "workshop/clip.h"

#include "workshop/fault.h"
#include "workshop/frame.h"
#include "workshop/performance.h"
#include "workshop/puppet.h"
#include "workshop/random.h"
#include "workshop/store.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace workshop {

namespace {

constexpr double degree = std::numbers::pi / 180;
constexpr int standardRate = 30;
// Limits that Scene::parts hands to Track::keys. They apply after the unit change, so
// turnTolerance is in radians: 0.003 is about 0.17 degrees.
constexpr double placeTolerance = 0.12, turnTolerance = 0.003, partTolerance = 0.004;

const std::set<std::string> thingKeys = {"name",   "draw",   "pictures", "pivot", "at",     "x",       "y",    "scale",
                                         "scaleX", "scaleY", "turn",     "skew",  "alpha",  "picture", "tint", "blend",
                                         "in",     "show",   "held",     "depth", "colors", "about"};
const std::set<std::string> particleKeys = {"particles", "draw", "pictures", "area",  "move",  "life",
                                            "start",     "sway", "scale",    "turn",  "alpha", "seed",
                                            "blend",     "in",   "show",     "depth", "about", "name"};

Track trackOf(const Json& thing, const char* key, double fallback, int frames) {
    if (!thing.contains(key)) return fallback;
    return at(std::string("'") + key + "'", [&] { return Track::read(thing[key], frames); });
}

// The order fixes what the picture index means: the entries of "pictures" count from 0 and "draw"
// comes after them. With two pictures and a draw, the draw is 2; on its own it is 0.
std::vector<DrawingPtr> drawingsOf(const Scene& scene, const Json& thing) {
    const Palette palette = thing.contains("colors") ? scene.folder.palette(thing["colors"], scene.folder.palette())
                                                     : scene.folder.palette();
    std::vector<DrawingPtr> drawings;
    if (thing.contains("pictures"))
        for (const Json& picture : thing["pictures"]) drawings.push_back(scene.folder.drawing(picture, palette));
    if (thing.contains("draw")) drawings.push_back(scene.folder.drawing(thing["draw"], palette));
    return drawings;
}

// Adds a joint and an image for each period of holding, since a joint has one parent for the whole
// clip. All images carry the same drawings, and each has the picture -1 outside its own period.
void addThing(Scene& scene, const Json& thing, double depth) {
    onlyKnows("it", thing, thingKeys);
    const int frames = scene.frames;
    const std::vector<DrawingPtr> drawings = drawingsOf(scene, thing);
    // Who holds the thing from which frame on; before that it lies in the scene.
    struct Period {
        int from, to;
        std::string holder;
        Point grip;
    };
    std::vector<Period> periods{{1, frames + 1, thing.value("in", ""), {}}};
    for (const Json& change : thing.value("held", Json::array())) {
        // Each change closes the period before it and opens the next; `to` is not part of a
        // period. In 90 frames, [[20, "cook.hand"], [50, null]] gives 1 to 20, 20 to 50 in the
        // hand, and a last one that is skipped. The frames must rise from entry to entry, or
        // periods overlap and the thing shows twice.
        periods.back().to = change.at(0);
        periods.push_back({change[0], frames + 1, change.at(1).is_null() ? "" : change[1].get<std::string>(),
                           change.size() > 2 ? pointOf(change[2]) : Point{}});
        // No holder means that the thing is gone, not that it lies in the scene again. A start
        // beyond the clip makes the loop below skip the period, while a later change can still
        // bring the thing back.
        if (change[1].is_null()) periods.back().from = frames + 2;
    }
    for (size_t i = 0; i < periods.size(); ++i) {
        const Period& period = periods[i];
        if (period.from > frames) continue;
        Scene::Joint joint;
        // The holder must have been added before, or joint() throws. This also keeps a parent's
        // index below its child's, which Scene::parts needs.
        if (!period.holder.empty()) joint.parent = scene.joint(period.holder);
        joint.scaleX = trackOf(thing, "scaleX", 1, frames), joint.scaleY = trackOf(thing, "scaleY", 1, frames);
        if (const Track both = trackOf(thing, "scale", 1, frames); !both.constant() || both.at(1) != 1)
            for (Track* track : {&joint.scaleX, &joint.scaleY})
                track->change(frames, [&](double value, int frame) { return value * both.at(frame); });
        joint.turn = trackOf(thing, "turn", 0, frames), joint.skew = trackOf(thing, "skew", 0, frames);
        joint.alpha = trackOf(thing, "alpha", 1, frames);
        // x, y and "at" count for the first period alone. Once held, the thing sits at the grip,
        // measured in the holder's joint, while its scale, turn, skew and alpha still apply.
        if (i == 0) {
            joint.x = trackOf(thing, "x", 0, frames), joint.y = trackOf(thing, "y", 0, frames);
            if (const Json spot = thing.value("at", Json()); !spot.is_null()) {
                const Keys x(spot, 0), y(spot, 1);
                joint.x.change(frames, [&](double value, int frame) { return value + x.at(frame); });
                joint.y.change(frames, [&](double value, int frame) { return value + y.at(frame); });
            }
        } else {
            joint.x = period.grip.x, joint.y = period.grip.y;
        }
        const int index = scene.add(std::move(joint));
        // The name stays with the first joint, as call() refuses a second use. What hangs on this
        // thing by name therefore doesn't follow it into a later holder's hand.
        if (i == 0 && thing.contains("name")) scene.call(thing["name"], index);
        if (drawings.empty()) continue;
        Scene::Image image;
        image.joint = index;
        image.drawings = drawings;
        image.pivot = pivotOf(thing.value("pivot", Json()), *drawings.front());
        image.picture = trackOf(thing, "picture", 0, frames);
        if (periods.size() > 1 || thing.contains("show"))
            image.picture.change(frames, [&](double value, int frame) {
                return frame >= period.from && frame < period.to && shownIn(thing.value("show", Json()), frame) ? value
                                                                                                                : -1;
            });
        if (thing.contains("tint")) {
            const Json& tint = thing["tint"];
            const Json keys = tint.is_array() ? tint : Json::array({{1, tint}});
            image.tint.change(frames, [&](double, int frame) {
                // Colours change in steps: the last key in the list whose frame has come wins, so
                // the keys must be in rising order. Before the first key's frame its colour
                // already holds.
                Json now = keys[0].at(1);
                for (const Json& key : keys)
                    if (key.at(0).get<int>() <= frame) now = key.at(1);
                return static_cast<double>(scene.folder.palette().color(now).rgb());
            });
        }
        image.blend = thing.value("blend", "normal");
        blendOf(image.blend);
        // In a hand the picture takes the depth registered for the holder's joint, if there is
        // one, instead of the thing's own.
        image.depth = period.holder.empty() ? depth : scene.depthOf(period.holder).value_or(depth);
        scene.add(std::move(image));
    }
}

// Gives each particle a joint and an image of its own, with tracks worked out from its age, which
// runs from 0 to 1. The random numbers come from the seed; one more draw, or a changed order of
// draws, would shift all that follow and so change existing clips.
void addParticles(Scene& scene, const Json& thing, double depth) {
    onlyKnows("it", thing, particleKeys);
    const int count = thing["particles"], frames = scene.frames;
    const std::vector<DrawingPtr> drawings = drawingsOf(scene, thing);
    if (drawings.empty()) throw Fault("particles need a drawing");
    const Json area = thing.at("area");
    const Point move = pointOf(thing.value("move", Json{0, 0})), scales = pointOf(thing.value("scale", Json{0.7, 1.1}));
    const Point turns = pointOf(thing.value("turn", Json{0, 0}));
    const double sway = thing.value("sway", 0.0), alpha = thing.value("alpha", 1.0);
    const int start = thing.value("start", 0);  // 0: they come and go for ever
    const double wished = thing.value("life", 60.0);
    // In an endless stream a life must fit into the clip a whole number of times, or the loop would jump.
    const double life = start ? wished : frames / std::max(1.0, std::round(frames / wished));
    Random random(static_cast<std::uint64_t>(thing.value("seed", 1)));
    for (int i = 0; i < count; ++i) {
        const double x = area.at(0).get<double>() + area.at(2).get<double>() * random.unit(),
                     y = area.at(1).get<double>() + area.at(3).get<double>() * random.unit();
        // A burst begins within the first 30% of a life after `start`. A stream gives each
        // particle its own slot and shifts it by up to 0.6 of that: with a life of 50 and 10
        // particles, number 3 gets 15 to 18.
        const double delay = start ? start + random.unit() * wished * 0.3 : life * (i + random.unit() * 0.6) / count;
        const double wild = random.between(0.75, 1.25), drift = random.about(0, 0.35),
                     phase = random.unit() * 2 * std::numbers::pi;
        const double first = random.between(turns.x, turns.y),
                     spin = random.about(0, std::abs(turns.y - turns.x) * 0.5);
        const auto age = [&](int frame) {
            // Outside its life a particle of a burst stays at age 0 or 1, where its alpha is 0. In
            // a stream the delay is a head start: 15 of 50 gives 0.3 in frame 1 and again in frame
            // 51.
            return start ? std::clamp((frame - delay) / wished, 0.0, 1.0) : std::fmod(frame - 1 + delay, life) / life;
        };
        const auto track = [&](const auto& value) {
            Track result;
            result.change(frames, [&](double, int frame) { return value(age(frame)); });
            return result;
        };
        Scene::Joint joint;
        if (thing.contains("in")) joint.parent = scene.joint(thing["in"]);
        const double length = std::hypot(move.x, move.y);
        // `drift` pushes sideways by a share of the way's length: 0.2 with a move of 100 ends 10
        // to the side. The sway makes one full swing in a life.
        joint.x = track([&](double t) {
            return x + move.x * wild * t + drift * length * 0.5 * t + sway * std::sin(phase + 2 * std::numbers::pi * t);
        });
        joint.y = track(
            [&](double t) { return y + move.y * wild * t + sway * 0.4 * std::cos(phase + 2 * std::numbers::pi * t); });
        joint.scaleX = track([&](double t) { return wild * (scales.x + (scales.y - scales.x) * t); });
        joint.scaleY = joint.scaleX;
        joint.turn = track([&](double t) { return first + spin * t; });
        // Fades in during the first fifth of the life, stays full until about 0.55 and then fades
        // to nothing at 1.
        joint.alpha = track([&](double t) { return alpha * std::min({1.0, t * 5, (1 - t) * 2.2}); });
        Scene::Image image;
        image.joint = scene.add(std::move(joint));
        image.drawings = {drawings[static_cast<size_t>(i) % drawings.size()]};
        image.pivot = {image.drawings[0]->width / 2, image.drawings[0]->height / 2};
        image.blend = thing.value("blend", "normal");
        image.depth = depth;
        if (thing.contains("show"))
            image.picture.change(frames, [&](double, int frame) { return shownIn(thing["show"], frame) ? 0 : -1; });
        scene.add(std::move(image));
    }
}

DrawingPtr enlarged(const DrawingPtr& drawing, double scale) {
    if (scale == 1) return drawing;
    auto large = std::make_shared<Drawing>();
    large->width = drawing->width * scale, large->height = drawing->height * scale;
    Layer layer;
    layer.drawing = drawing;
    layer.place = Matrix::scaled(scale, scale);
    large->layers.push_back(std::move(layer));
    return large;
}

}  // namespace

// The first element decides the form: a number makes it one pair, an array makes it a list,
// checked pair by pair through a second call. [10, 20] covers frames 10 to 19, and [10] has no
// end.
bool shownIn(const Json& show, int frame) {
    if (show.is_null()) return true;
    if (!show.is_array() || show.empty()) throw Fault("'show' is [from, to] or a list of such pairs");
    if (!show[0].is_array()) return frame >= show[0].get<int>() && (show.size() < 2 || frame < show[1].get<int>());
    return std::ranges::any_of(show, [&](const Json& pair) { return shownIn(pair, frame); });
}

Point pivotOf(const Json& pivot, const Drawing& drawing) {
    if (pivot.is_array()) return pointOf(pivot);
    if (pivot.is_null() || pivot == "centre") return {drawing.width / 2, drawing.height / 2};
    if (pivot == "foot") return {drawing.width / 2, drawing.height};
    if (pivot == "top") return {drawing.width / 2, 0};
    if (pivot == "corner") return {0, 0};
    // A limb turns as far below its top edge as it is from its sides: 20 wide and 80 high gives
    // (10, 10).
    if (pivot == "limb") return {drawing.width / 2, drawing.width / 2};
    throw Fault("'pivot' is [x, y], centre, foot, top, corner or limb");
}

int Scene::add(Joint joint) {
    joints_.push_back(std::move(joint));
    return static_cast<int>(joints_.size()) - 1;
}

void Scene::call(const std::string& name, int joint, std::optional<double> depth) {
    if (!names_.emplace(name, joint).second) throw Fault("two things are called '" + name + "'");
    if (depth) depths_[name] = *depth;
}

int Scene::joint(const std::string& name) const {
    const auto found = names_.find(name);
    if (found == names_.end()) throw Fault("nothing before it is called '" + name + "'");
    return found->second;
}

std::optional<double> Scene::depthOf(const std::string& name) const {
    const auto found = depths_.find(name);
    return found == depths_.end() ? std::nullopt : std::optional(found->second);
}

// Climbs from the joint to its root and puts each parent's matrix on the left, so a point goes
// through its own joint first and the root last.
Matrix Scene::place(int joint, int frame) const {
    Matrix matrix;
    for (int i = joint; i >= 0; i = joints_[static_cast<size_t>(i)].parent) {
        const Joint& j = joints_[static_cast<size_t>(i)];
        matrix = placeOf(j.x.at(frame), j.y.at(frame), j.scaleX.at(frame), j.scaleY.at(frame),
                         j.turn.at(frame) * degree, j.skew.at(frame) * degree) *
                 matrix;
    }
    return matrix;
}

// The pointers lead into images_, so they must not be kept across an add() of another image.
std::vector<const Scene::Image*> Scene::fromBackToFront() const {
    std::vector<const Image*> order;
    for (const Image& image : images_) order.push_back(&image);
    std::ranges::stable_sort(order, {}, &Image::depth);
    return order;
}

// Writes the parts in two passes. Joints that carry other joints or several images come first, in
// the order of joints_, so that a parent's index is known when a child names it. The images follow
// from back to front, each merged with its joint if that got no part of its own.
Json Scene::parts(const std::function<std::string(const DrawingPtr&)>& region) const {
    // A joint that carries nothing but one picture becomes one part with it.
    std::vector<int> load(joints_.size(), 0), carried(joints_.size(), 0);
    for (const Joint& joint : joints_)
        if (joint.parent >= 0) ++carried[static_cast<size_t>(joint.parent)];
    for (const Image& image : images_) ++load[static_cast<size_t>(image.joint)];
    std::vector<int> partOf(joints_.size(), -1);
    Json parts = Json::array();
    // `sharp` is how much larger the region is than the picture in the clip; the scale is divided
    // by it, so 2 turns a scale of 1 into 0.5.
    const auto write = [&](size_t index, double sharp = 1) {
        const Joint& joint = joints_[index];
        Json part = Json::object();
        const auto put = [&](const char* name, const Track& track, double fallback, double tolerance, int decimals,
                             double unit = 1) {
            Track scaled = track;
            if (unit != 1) {
                if (track.constant())
                    scaled = Track(track.at(1) * unit);
                else
                    scaled.change(frames, [unit](double value, int) { return value * unit; });
            }
            // A track that comes down to its fallback is left out, so whoever reads the parts must
            // assume the same fallbacks.
            if (Json keys = scaled.keys(tolerance, decimals); keys != Json(fallback)) part[name] = std::move(keys);
        };
        if (joint.parent >= 0) part["parent"] = partOf[static_cast<size_t>(joint.parent)];
        put("x", joint.x, 0, placeTolerance, 2), put("y", joint.y, 0, placeTolerance, 2);
        put("scaleX", joint.scaleX, 1, partTolerance, 4, 1 / sharp),
            put("scaleY", joint.scaleY, 1, partTolerance, 4, 1 / sharp);
        put("rotation", joint.turn, 0, turnTolerance, 4, degree), put("skewX", joint.skew, 0, turnTolerance, 4, degree);
        put("alpha", joint.alpha, 1, partTolerance, 3);
        return part;
    };
    for (size_t i = 0; i < joints_.size(); ++i) {
        if (carried[i] == 0 && load[i] <= 1) continue;
        Json part = write(i);
        partOf[i] = static_cast<int>(parts.size());
        parts.push_back(std::move(part));
    }
    for (const Image* image : fromBackToFront()) {
        const auto joint = static_cast<size_t>(image->joint);
        Json part = partOf[joint] < 0 ? write(joint, image->sharp) : Json{{"parent", partOf[joint]}};
        if (partOf[joint] >= 0 && image->sharp != 1) part["scaleX"] = part["scaleY"] = 1 / image->sharp;
        Json names = Json::array();
        for (const DrawingPtr& drawing : image->drawings) names.push_back(region(enlarged(drawing, image->sharp)));
        part["regions"] = std::move(names);
        if (Json picture = image->picture.steps(); picture != 0) part["picture"] = std::move(picture);
        if (Json tint = image->tint.steps(); tint != 0xFFFFFF) part["tint"] = std::move(tint);
        // The pivot is in pixels of the enlarged picture, rounded to hundredths: 10.333 at a sharp
        // of 2 gives 20.67.
        if (image->pivot != Point{})
            part["pivot"] = {std::round(image->pivot.x * image->sharp * 100) / 100,
                             std::round(image->pivot.y * image->sharp * 100) / 100};
        if (image->blend != "normal") part["blend"] = image->blend;
        parts.push_back(std::move(part));
    }
    return parts;
}

DrawingPtr Scene::still(int frame, Point size, Point corner) const {
    auto result = std::make_shared<Drawing>();
    result->width = size.x, result->height = size.y;
    for (const Image* image : fromBackToFront()) {
        const int picture = static_cast<int>(image->picture.at(frame));
        Layer layer;
        for (int i = image->joint; i >= 0; i = joints_[static_cast<size_t>(i)].parent)
            layer.alpha *= joints_[static_cast<size_t>(i)].alpha.at(frame);
        if (picture < 0 || layer.alpha <= 0) continue;
        layer.drawing = image->drawings.at(static_cast<size_t>(picture));
        // Read from the right: the pivot moves to the origin, the joint chain places it, and the
        // corner comes off. With the joint at (300, 200) and the corner at (100, 50), the pivot
        // lands on (200, 150).
        layer.place = Matrix::moved(-corner.x, -corner.y) * place(image->joint, frame) *
                      Matrix::moved(-image->pivot.x, -image->pivot.y);
        layer.blend = image->blend;
        result->layers.push_back(std::move(layer));
    }
    return result;
}

std::string markOf(const Drawing& drawing) {
    std::string text;
    drawing.describe(text);
    return digest(text);
}

namespace {

/// All things of a clip, in place.
Scene sceneOf(const Folder& folder, const Json& source, int frames) {
    Scene scene(folder, frames, source.value("loop", false));
    std::vector<Json> things = source.contains("moment") ? source["moment"] : source.at("things");
    // The loop reads a depth from each thing without a fallback, so each must have one once
    // prepareStory is done.
    prepareStory(folder, things);
    for (const Json& thing : things) {
        const double depth = thing["depth"];
        const std::string what = thing.contains("name") ? "'" + thing["name"].get<std::string>() + "'"
                                                        : "thing " + thing.dump().substr(0, 80);
        at(what, [&] {
            if (thing.contains("particles"))
                addParticles(scene, thing, depth);
            else if (thing.contains("actor"))
                addActor(scene, thing, depth);
            else if (thing.contains("bubble"))
                addBubble(scene, thing, depth);
            else
                addThing(scene, thing, depth);
        });
    }
    return scene;
}

}  // namespace

DrawingPtr makeMoment(const Folder& folder, const Json& source) {
    onlyKnows("a moment", source, {"moment", "frame", "size", "corner"});
    const int frame = source.value("frame", 1);
    if (frame < 1) throw Fault("frames count from 1");
    return sceneOf(folder, source, frame + 1)
        .still(frame, pointOf(source.value("size", Json())), pointOf(source.value("corner", Json{0, 0})));
}

Clip makeClip(const Folder& folder, const Json& source) {
    const int frames = source.value("frames", 1);
    if (frames < 1) throw Fault("'frames' must be 1 or more");
    onlyKnows("a clip", source, {"frames", "size", "things", "loop", "rate", "corner", "about"});
    const Scene scene = sceneOf(folder, source, frames);
    Clip clip;
    const Json size = source.at("size"), corner = source.value("corner", Json{0, 0});
    pointOf(size), pointOf(corner);  // or a fault
    clip.json["frames"] = frames;
    clip.json["rate"] = source.value("rate", standardRate);
    clip.json["bounds"] = {corner[0], corner[1], size[0], size[1]};
    // Regions are named by the first 12 characters of the drawing's mark. Drawings that are
    // described alike thus share one entry, and emplace keeps the first.
    clip.json["parts"] = scene.parts([&](const DrawingPtr& drawing) {
        const std::string name = markOf(*drawing).substr(0, 12);
        clip.regions.emplace(name, drawing);
        return name;
    });
    return clip;
}

}  // namespace workshop
