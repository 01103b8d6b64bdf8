/*
 * Turns the description of an actor into joints and images of a scene. The rig is read with all it
 * inherits, a performance gives the pose on each frame, and from these the place of each bone is
 * solved before anything reaches the scene. Bones become joints first, then come the chains that
 * swing after them, then the pictures that hang on either; each stage uses joint numbers stored by
 * the one before. Lengths are in the rig's own units with y growing downwards, and the root joint
 * alone carries the puppet's size and the way it faces. A separate function lists rigs and actions
 * as text.
 */
#include "workshop/puppet.h"

#include "workshop/fault.h"
#include "workshop/performance.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <set>

namespace workshop {

namespace {

constexpr double degree = std::numbers::pi / 180;
constexpr std::array turning = {0.35, 0.35, 0.75};  ///< a puppet turns over like the paper that it is
constexpr double longestArm = 1.65;
constexpr double puppetSharpness = 1.5;  ///< the game often looks closer at its people
constexpr double standingKnee = 0.985;   ///< legs are never quite straight
constexpr double closedEye = 0.25;
constexpr int settlingFrames = 150;  ///< after which a hanging scarf has found its place

// Looks in the folder itself first and then in the shared one, so a file in the folder hides a
// shared one of the same path. When neither has it, the fault names the path in the last folder
// tried.
Json fileOf(const Folder& folder, const std::string& path) {
    if (std::filesystem::exists(folder.path() / path)) return readJson(folder.path() / path);
    if (folder.shared()) return fileOf(*folder.shared(), path);
    throw Fault("no file " + (folder.path() / path).string());
}

// A rig with `like` starts from the complete rig it names, which may itself be like another, and
// lays its own entries over it. The search for each base begins again in `folder`, so a shared rig
// can build on a base that the folder replaces.
Json rigOf(const Folder& folder, const std::string& name) {
    Json rig = fileOf(folder, "puppets/" + name + ".json");
    if (!rig.contains("like")) return rig;
    Json base = rigOf(folder, rig["like"]);
    const Json parts = rig.value("parts", Json::object());
    for (const auto& [key, value] : rig.items()) {
        // These three are merged key by key: a rig that changes one color keeps the others of its
        // base. Other keys, apart from the parts, replace the base's value whole.
        if (key == "colors" || key == "rest" || key == "actions") {
            if (!base.contains(key)) base[key] = Json::object();
            base[key].update(value);
        } else if (key != "parts" && key != "like") {
            base[key] = value;
        }
    }
    // A list replaces all parts of the base, while an object changes them one by one, by name.
    // Without `parts` the object is empty and the base's list stays.
    if (parts.is_array())
        base["parts"] = parts;
    else
        for (const auto& [part, change] : parts.items()) {
            Json& all = base["parts"];
            auto found = std::ranges::find_if(all, [&](const Json& one) { return one.value("name", "") == part; });
            // Null takes a part away, and does nothing if the base has no such part.
            if (change.is_null()) {
                if (found != all.end()) all.erase(found);
            } else if (found != all.end()) {
                found->update(change);
            } else {
                Json added = change;
                added["name"] = part;
                // `before` only tells where the new part goes, so it doesn't stay in the part.
                // Without it, or when no part has that name, the search stops at the end of the
                // list and the part comes last, which gives it the greatest depth in addParts.
                const std::string before = added.value("before", "");
                added.erase("before");
                const auto place = std::ranges::find_if(
                    all, [&](const Json& one) { return !before.empty() && one.value("name", "") == before; });
                all.insert(place, added);
            }
        }
    return base;
}

struct Bend {
    double upper, lower;  ///< degrees; the lower one seen from the upper one
};

/// Two bones of the given lengths that hang down at rest, turned so that their end comes to `target`. `side` is 1 for
/// an elbow and -1 for a knee.
Bend bend(Point target, double upper, double lower, double side) {
    // The distance is kept a little inside what the two bones can span, which also keeps the
    // divisor of `inner` above zero. Two bones of 21 reach from 0.01 to 41.99; a target farther
    // away only gives the direction.
    const double far = upper + lower - 0.01, near = std::abs(upper - lower) + 0.01;
    const double reach = std::clamp(std::hypot(target.x, target.y), near, far);
    // Zero is straight down and a target to the right gives a negative angle, which matches the
    // sense of `turned`.
    const double direction = std::atan2(-target.x, target.y);
    const double inner =
        std::acos(std::clamp((upper * upper + reach * reach - lower * lower) / (2 * upper * reach), -1.0, 1.0));
    const double knee =
        std::acos(std::clamp((upper * upper + lower * lower - reach * reach) / (2 * upper * lower), -1.0, 1.0));
    // The law of cosines gave the angles inside the triangle; a straight limb has 180 degrees at
    // its middle joint, hence the subtraction. With two bones of 21 and a target at (0, 21) all
    // angles are 60, so an elbow gets 60 and -120, and a knee -60 and 120.
    return {(direction + side * inner) / degree, side * (knee - std::numbers::pi) / degree};
}

Point turned(Point p, double degrees) {
    const double c = std::cos(degrees * degree), s = std::sin(degrees * degree);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

class Actor {
public:
    // Members are set in the order of their declaration, and `leg_`, `arm_` and `scale_` read
    // `rig_`, so it has to stay declared before them. The scene and the thing are held by
    // reference and must outlive the actor.
    Actor(Scene& scene, const Json& thing)
        : scene_(scene),
          thing_(thing),
          frames_(scene.frames),
          name_(thing.value("name", thing["actor"].get<std::string>())),
          rig_(rigOf(scene.folder, thing["actor"])),
          leg_(rig_.value("leg", 44.0)),
          arm_(rig_.value("arm", 42.0)),
          scale_(thing.value("scale", 1.0) * rig_.value("scale", 1.0)) {
        Part part{.scale = scale_,
                  .side = thing.value("face", rig_.value("face", "right")) == "left" ? -1.0 : 1.0,
                  .rest = {},
                  .ways = rig_.value("actions", Json::object()),
                  .name = name_};
        const Json rest = rig_.value("rest", Json::object());
        for (const auto& [channel, value] : rest.items()) part.rest[channelsNamed(channel).at(0)] = value;
        moments_ = perform(thing, part, Actions(scene.folder), frames_, scene.loops).moments;
    }

    // The order matters: all frames are solved before any track is made, tails hang on joints that
    // putTracks has stored, and parts may hang on the links of tails. `depth` is the depth below
    // the first part.
    void add(double depth) {
        for (auto& bone : bones_) bone.resize(moments_.size());
        for (size_t i = 0; i < moments_.size(); ++i) solve(i);
        putTracks();
        const Json tails = rig_.value("tails", Json::array());
        for (const Json& tail : tails) at("tail " + tail.value("name", "?"), [&] { addTail(tail); });
        addParts(depth);
    }

private:
    // clang-format off
    enum Bone { root, hips, body, head, face, armF, foreF, handF, armB, foreB, handB, legF, shinF, footF, legB, shinB, footB, boneCount };
    static constexpr std::array<const char*, boneCount> boneNames = {
        "root", "hips", "body", "head", "face", "armF", "foreF", "handF", "armB", "foreB", "handB", "legF", "shinF", "footF", "legB", "shinB", "footB"};
    // A parent stands before its children, since putTracks goes through the bones in this order
    // and needs the parent's joint number. The three bones of a limb follow each other, because
    // `solve` reaches them as `upper + 1` and `upper + 2`.
    static constexpr std::array<int, boneCount> parents = {
        -1, root, hips, body, head, body, armF, foreF, body, armB, foreB, hips, legF, shinF, hips, legB, shinB};
    // clang-format on

    struct Place {
        // Relative to the parent bone, with the turn in degrees. A point is scaled first, then
        // turned, then moved.
        double x = 0, y = 0, turn = 0, scaleX = 1, scaleY = 1;
    };

    /// 1 or -1, and less on the frames after a change.
    double sideAt(size_t i) const {
        // Looks back over the last frames for the other side, and `back < i` keeps it from going
        // before the first. If the side becomes -1 at index 10, indices 10 to 13 give -0.35,
        // -0.35, -0.75 and -1.
        const double side = moments_[i].side;
        for (size_t back = 0; back < turning.size() && back < i; ++back)
            if (moments_[i - back - 1].side != side) return side * turning[back];
        return side;
    }

    void solve(size_t i) {
        const auto& [place, side, pose, target] = moments_[i];
        const auto bone = [&](int which) -> Place& { return bones_[static_cast<size_t>(which)][i]; };
        const auto point = [&](const char* name, Point fallback) {
            return rig_.contains(name) ? pointOf(rig_[name]) : fallback;
        };
        const double spin = pose[Channel::spin], lean = pose[Channel::lean], stretch = pose[Channel::stretch];
        // Places are in the scene's units here, so the rise is multiplied by the scale; the bones
        // below stay in the rig's units. A negative scaleX mirrors the whole puppet, so the poses
        // are solved as if it looked right.
        bone(root) = {place.x, place.y - pose[Channel::rise] * leg_ * scale_, 0, sideAt(i) * scale_, scale_};
        // Hips are measured in leg lengths above the ground. At `hipY` 0 and a leg of 44 they are
        // 43.34 up, which leaves the knee above a foot straight below its socket bent by about 20
        // degrees.
        const Point hipsAt{pose[Channel::hipX] * leg_, (pose[Channel::hipY] - standingKnee) * leg_};
        bone(hips) = {hipsAt.x, hipsAt.y, spin, 1, 1};
        // A stretched body gets narrower, and the head undoes the change in height so that it
        // keeps its own. The head also takes back three quarters of the lean: a body that leans by
        // 20 degrees tips it by only 5.
        bone(body) = {0, 0, lean, 1 / std::sqrt(stretch), stretch};
        const Point neck = point("neck", {0, -40});
        bone(head) = {neck.x, neck.y, pose[Channel::head] - lean * 0.75, 1, 1 / stretch};
        const double width = rig_.value("faceTurn", 6.0);
        bone(face) = {pose[Channel::faceX] * width, pose[Channel::faceY] * width * 0.7, 0, 1, 1};

        const auto arm = [&](Bone upper, Point shoulder, Point hand, double reach, double wrist) {
            // The hand's place is counted from the shoulder in arm lengths. It goes along with the
            // spin but not with the lean, which is taken out again before `bend`.
            Point aim = hand * arm_;
            if (reach > 0 && target) {
                // Shoulder and target are both brought into the unmirrored space of the puppet
                // before they are compared. This uses the full side, not the one in the middle of
                // turning, which would distort the distance.
                const Point from = hipsAt + turned({shoulder.x, shoulder.y * stretch}, lean + spin);
                const Point there{(target->x - place.x) * side / scale_, (target->y - bone(root).y) / scale_};
                // A reach of 0.5 brings the hand halfway from its posed place to the target; more
                // than 1 doesn't overshoot.
                aim = aim + (turned(there - from, -spin) - aim) * std::min(1.0, reach);
            }
            // Heads are large and arms short: what is just out of reach makes the arm a little longer.
            const double longer = std::clamp(std::hypot(aim.x, aim.y) / arm_, 1.0, longestArm);
            // The aim is shortened by the same factor that stretches the upper bone, so `bend`
            // gets a distance it can solve. With an arm of 42, an aim 63 away gives a factor of
            // 1.5. The arm is nearly straight whenever it's stretched, so the forearm grows along
            // with it, and the hand divides the factor out. Beyond 1.65 arm lengths the hand stops
            // short.
            const Bend bent = bend(turned(aim, -lean) * (1 / longer), arm_ / 2, arm_ / 2, 1);
            bone(upper) = {shoulder.x, shoulder.y, bent.upper, 1, longer};
            bone(upper + 1) = {0, arm_ / 2, bent.lower, 1, 1};
            bone(upper + 2) = {0, arm_ / 2, wrist, 1, 1 / longer};
        };
        arm(armF, point("shoulderF", {1, -33}), {pose[Channel::handFX], pose[Channel::handFY]}, pose[Channel::reachF],
            pose[Channel::wristF]);
        arm(armB, point("shoulderB", {-2, -33}), {pose[Channel::handBX], pose[Channel::handBY]}, pose[Channel::reachB],
            pose[Channel::wristB]);

        const auto leg = [&](Bone upper, double socket, Point foot, double toe) {
            // Feet stand on the ground, wherever the hips are; a spinning body takes them along.
            const Point ground{foot.x * leg_ - hipsAt.x - socket, -foot.y * leg_ - hipsAt.y};
            const Bend bent = bend(ground, leg_ / 2, leg_ / 2, -1);
            bone(upper) = {socket, 0, bent.upper, 1, 1};
            bone(upper + 1) = {0, leg_ / 2, bent.lower, 1, 1};
            // Taking off both turns of the leg keeps the sole at the angle of `toe`, however the
            // knee bends.
            bone(upper + 2) = {0, leg_ / 2, toe - bent.upper - bent.lower, 1, 1};
        };
        const double apart = rig_.value("hipWidth", 4.0);
        leg(legF, apart / 2, {pose[Channel::footFX], pose[Channel::footFY]}, pose[Channel::toeF]);
        leg(legB, -apart / 2, {pose[Channel::footBX], pose[Channel::footBY]}, pose[Channel::toeB]);
    }

    void putTracks() {
        for (size_t b = 0; b < boneCount; ++b) {
            Scene::Joint joint;
            // The root hangs on the joint named by `in`, or on nothing; the parents of other bones
            // are already in `joints_`.
            joint.parent = parents[b] < 0 ? (thing_.contains("in") ? scene_.joint(thing_["in"]) : -1)
                                          : joints_[static_cast<size_t>(parents[b])];
            const auto put = [&](Track& track, double Place::*member) {
                // Tracks count frames from 1, the solved places from 0.
                track.change(frames_,
                             [&](double, int frame) { return bones_[b][static_cast<size_t>(frame - 1)].*member; });
            };
            put(joint.x, &Place::x), put(joint.y, &Place::y), put(joint.turn, &Place::turn),
                put(joint.scaleX, &Place::scaleX), put(joint.scaleY, &Place::scaleY);
            if (b == root && thing_.contains("alpha")) joint.alpha = Track::read(thing_["alpha"], frames_);
            joints_[b] = scene_.add(std::move(joint));
        }
        scene_.call(name_, joints_[root]);
    }

    int boneOf(const std::string& name) const {
        const auto found = std::ranges::find(boneNames, name);
        if (found == boneNames.end()) throw Fault("a rig has no joint '" + name + "'");
        return static_cast<int>(found - boneNames.begin());
    }

    /// Where a point of a joint is, as if the puppet stood at (0, 0) and looked right, and the joint's turn.
    std::pair<Point, double> anchorAt(int bone, Point point, size_t i) const {
        // Climbs from the joint to the root but leaves the root out, so size, mirroring and place
        // in the scene don't enter. Tails are computed in this space and become joints in it.
        double turn = 0;
        for (int b = bone; b != root; b = parents[static_cast<size_t>(b)]) {
            const Place& place = bones_[static_cast<size_t>(b)][i];
            point = Point{place.x, place.y} + turned({point.x * place.scaleX, point.y * place.scaleY}, place.turn);
            turn += place.turn;
        }
        return {point, turn};
    }

    /// Scarves, hair and straps: a chain that hangs from a joint and comes after its movement.
    void addTail(const Json& tail) {
        const int on = boneOf(tail.at("on"));
        const Point anchor = pointOf(tail.at("at"));
        const auto links = tail.value("links", 2u);
        const auto value = [&](const char* name, double fallback) { return tail.value(name, fallback); };
        const double length = value("length", 12), rest = value("rest", 0), curl = value("curl", 0),
                     stiff = value("stiff", 0.12), weight = value("weight", 0.5), drag = value("drag", 0.86),
                     wind = value("wind", 0);
        const auto frames = moments_.size();
        // Where a link would point without any movement: along its joint, turned by `rest`, and by
        // `curl` once more for each link further down.
        const auto aim = [&](double turn, size_t link) {
            return turned({0, length}, turn + rest + curl * static_cast<double>(link));
        };
        const auto gustAt = [&](size_t i, size_t link) {  // two waves that fit into a loop
            const double time = 2 * std::numbers::pi * static_cast<double>(i) / frames_,
                         later = static_cast<double>(link);
            // The rounding gives whole numbers of waves, so the last frame leads back to the
            // first: 122 frames hold 2 slow waves and 5 fast ones. Each link lags behind the one
            // above it, and the wave runs down the chain.
            return wind * (std::sin(std::round(frames_ / 61.0) * time - later * 0.8) +
                           0.6 * std::sin(std::round(frames_ / 23.0) * time - later * 1.1));
        };

        std::vector<Point> now{anchorAt(on, anchor, 0).first};
        for (size_t link = 0; link < links; ++link)
            now.push_back(now.back() + aim(anchorAt(on, anchor, 0).second, link));
        // Equal positions mean that the chain starts without speed.
        std::vector<Point> before = now;
        const auto move = [&](size_t i) {
            const auto [start, turn] = anchorAt(on, anchor, i);
            // The chain stays behind when the puppet moves on, but not when it's put elsewhere.
            Point shift;
            if (i > 0)
                shift = Point{(moments_[i].place.x - moments_[i - 1].place.x) * moments_[i].side,
                              bones_[root][i].y - bones_[root][i - 1].y} *
                        (1 / scale_);
            // Measured in the rig's units: a step of 5 leaves the chain 5 behind, a jump of 100
            // counts as being put elsewhere.
            if (std::hypot(shift.x, shift.y) > 40) shift = {};
            now[0] = start;
            for (size_t k = 1; k <= links; ++k) {
                // Speed is the difference between the last two positions, so it must be read
                // before `before` is overwritten. The shift goes into both positions, or the
                // puppet's own movement would count as speed on the next frame.
                const Point speed = (now[k] - before[k]) * drag;
                before[k] = now[k] - shift;
                const double gust = gustAt(i, k);
                now[k] = now[k] - shift + speed + Point{gust * -0.5, weight + gust * 0.4};
                // Pulls the point towards its resting direction. The point above has already moved
                // in this step, so the loop has to run from the anchor outwards.
                now[k] = now[k] + (now[k - 1] + aim(turn, k - 1) - now[k]) * stiff;
                const Point way = now[k] - now[k - 1];
                // Brings the link back to its length after all the pulls, so a chain never
                // stretches; the lower bound avoids a division by zero.
                now[k] = now[k - 1] + way * (length / std::max(0.01, std::hypot(way.x, way.y)));
            }
            return turn;
        };
        // A loop is entered through the frames that lead up to its start: with 60 frames this runs
        // from index 30 and ends on 59, just before 0. Otherwise the chain settles on the first
        // pose. The large product keeps the unsigned difference from wrapping.
        for (int i = 0; i < settlingFrames; ++i)
            move(scene_.loops ? (frames * settlingFrames - settlingFrames + static_cast<size_t>(i)) % frames : 0);
        std::vector<std::vector<double>> turns(links, std::vector<double>(frames));
        for (size_t i = 0; i < frames; ++i) {
            double parent = move(i);
            for (size_t link = 0; link < links; ++link) {
                const Point way = now[link + 1] - now[link];
                const double turn = std::atan2(-way.x, way.y) / degree, last = i ? turns[link][i - 1] : 0;
                // The turn is relative to the link above, and chosen as the nearest one to the
                // last frame's: after 175, a turn of -178 becomes 182.
                turns[link][i] = last + std::remainder(turn - parent - last, 360.0);  // no jump from 180 to -180
                parent = turn;
            }
        }
        int parent = joints_[static_cast<size_t>(on)];
        for (size_t link = 0; link < links; ++link) {
            Scene::Joint joint;
            joint.parent = parent;
            joint.x = link ? 0 : anchor.x, joint.y = link ? length : anchor.y;
            joint.turn = Track(turns[link]);
            parent = scene_.add(std::move(joint));
            // Parts name a link by the tail's name and a number from 1, such as `scarf2`.
            tails_[tail.at("name").get<std::string>() + std::to_string(link + 1)] = parent;
        }
    }

    void addParts(double depth) {
        // Drawings come from the shared folder when the scene's folder has no rig file for this
        // actor.
        const Folder& folder =
            scene_.folder.shared() && !std::filesystem::exists(scene_.folder.path() / "puppets" /
                                                               (thing_["actor"].get<std::string>() + ".json"))
                ? *scene_.folder.shared()
                : scene_.folder;
        Palette palette = scene_.folder.palette();
        if (rig_.contains("colors")) palette = folder.palette(rig_["colors"], palette);
        if (thing_.contains("colors")) palette = scene_.folder.palette(thing_["colors"], palette);
        const bool armGoesBehind =
            std::ranges::any_of(moments_, [](const auto& moment) { return moment.pose[Channel::behind] > 0.5; });
        for (const Json& part : rig_.at("parts")) {
            depth += 1;
            // Half a step below the first part of the head, so between it and the part before: if
            // the head comes at depth 13, this is 12.5. Only arm parts listed after the head find
            // it set in addPart.
            if (armGoesBehind && part.at("on") == "head" && !behindHead_) behindHead_ = depth - 0.5;
            at("part '" + part.value("name", part.at("on").get<std::string>()) + "'",
               [&] { addPart(folder, palette, part, depth); });
        }
    }

    double valueAt(Channel channel, int frame) const { return moments_[static_cast<size_t>(frame - 1)].pose[channel]; }

    /// Lets a part of the face follow the pose.
    void playRole(const Json& part, Scene::Joint& joint, Scene::Image& image) const {
        // Changes are made on top of what the joint already has, so a part keeps the place, turn
        // and scale from its rig.
        const std::string role = part["role"];
        const double range = part.value("range", 2.0);
        const int pictures = static_cast<int>(image.drawings.size());
        const auto follow = [&](Track& track, Channel channel, double factor) {
            track.change(frames_, [&](double before, int frame) { return before + factor * valueAt(channel, frame); });
        };
        const auto open = [this](int frame) { return valueAt(Channel::eyes, frame); };
        if (role == "eye") {  // pictures: open, closed
            // With a second picture the eye switches to it below 0.25 and isn't squeezed; with one
            // picture it's squeezed down to a tenth at most.
            const auto closed = [&](int frame) { return open(frame) < closedEye && pictures > 1; };
            joint.scaleY.change(frames_, [&](double before, int frame) {
                return closed(frame) ? before : before * std::max(0.1, open(frame));
            });
            image.picture.change(frames_, [&](double, int frame) { return closed(frame) ? 1 : 0; });
        } else if (role == "pupil") {
            follow(joint.x, Channel::lookX, range), follow(joint.y, Channel::lookY, range);
            // Picture -1 shows nothing, so no pupil lies on a closed eye.
            image.picture.change(frames_, [&](double, int frame) { return open(frame) < closedEye ? -1 : 0; });
            joint.scaleY.change(
                frames_, [&](double before, int frame) { return before * std::clamp(open(frame), closedEye, 1.0); });
        } else if (role == "brow") {
            const bool far = part.value("far", false);  // the one of a pair that lies behind
            follow(joint.y, Channel::brow, -range), follow(joint.turn, Channel::frown, far ? -18 : 18);
        } else if (role == "mouth") {
            image.picture.change(frames_, [&](double, int frame) {
                // Rounded and held within the pictures there are: 3.6 with four pictures gives the
                // last one, 3.
                return std::clamp(static_cast<int>(std::lround(valueAt(Channel::mouth, frame))), 0, pictures - 1);
            });
        } else {
            throw Fault("no role '" + role + "'; there are eye, pupil, brow and mouth");
        }
    }

    void addPart(const Folder& folder, const Palette& palette, const Json& part, double depth) {
        const std::string on = part.at("on");
        // Links of tails are looked up before bones, so a link with a bone's name would win.
        const int parent = tails_.contains(on) ? tails_.at(on) : joints_[static_cast<size_t>(boneOf(on))];
        Scene::Image image;
        if (part.contains("pictures"))
            for (const Json& picture : part["pictures"]) image.drawings.push_back(folder.drawing(picture, palette));
        else
            image.drawings.push_back(folder.drawing(part.at("draw"), palette));
        const Drawing& first = *image.drawings.front();
        // All pictures of a part share the pivot of the first, so they should have the same
        // layout.
        image.pivot = pivotOf(part.value("pivot", Json()), first);
        image.sharp = puppetSharpness * std::min(2.0, scale_);
        image.depth = depth;
        Scene::Joint joint;
        joint.parent = parent;
        const Point place = part.contains("at") ? pointOf(part["at"]) : Point{};
        joint.x = place.x, joint.y = place.y, joint.turn = part.value("turn", 0.0);
        joint.scaleX = joint.scaleY = part.value("scale", 1.0);
        if (part.contains("role")) playRole(part, joint, image);
        // Comes after the role, whose choice of picture it keeps on the frames where the thing is
        // shown.
        if (thing_.contains("show")) {
            image.picture.change(
                frames_, [&](double before, int frame) { return shownIn(thing_["show"], frame) ? before : -1; });
        }
        image.joint = scene_.add(std::move(joint));
        if (behindHead_ && (on == "armF" || on == "foreF" || on == "handF")) {
            // Two pictures of the near arm, of which one shows: before the head or behind it.
            Scene::Image other = image;
            // Each arm part goes 0.01 further up, which keeps their order among themselves behind
            // the head. The copy is taken after role, `show` and joint are set, so that both
            // pictures agree in these.
            other.depth = *behindHead_ += 0.01;
            const auto behind = [this](int frame) { return valueAt(Channel::behind, frame) > 0.5; };
            image.picture.change(frames_, [&](double before, int frame) { return behind(frame) ? -1 : before; });
            other.picture.change(frames_, [&](double before, int frame) { return behind(frame) ? before : -1; });
            scene_.add(std::move(other));
        }
        if (part.contains("name")) {
            // What a hand holds lies behind its fingers.
            const std::string name = part["name"];
            // The name leads to the joint that the part hangs on, not to the part's own joint.
            scene_.call(name_ + "." + name, parent, depth - 0.5);
        }
        scene_.add(std::move(image));
    }

    Scene& scene_;
    const Json& thing_;
    const int frames_;
    const std::string name_;
    const Json rig_;
    const double leg_, arm_, scale_;
    std::vector<Performance::Moment> moments_;
    // By bone, then by frame from 0.
    std::array<std::vector<Place>, boneCount> bones_;
    std::array<int, boneCount> joints_{};
    std::map<std::string, int> tails_;
    std::optional<double> behindHead_;  ///< the depth of an arm that is raised behind it
};

}  // namespace

void addActor(Scene& scene, const Json& thing, double depth) {
    Actor(scene, thing).add(depth);
}

std::string actorsManual(const Folder& folder) {
    std::string text = "\n## Puppets\n\n";
    std::set<std::filesystem::path> rigs;
    // A directory is listed in no particular order; the set sorts the paths, so the text stays the
    // same from run to run.
    for (const auto& entry : std::filesystem::directory_iterator(folder.path() / "puppets")) rigs.insert(entry.path());
    for (const auto& path : rigs)
        text += "- `" + path.stem().string() + "`: " + readJson(path).value("about", "") + "\n";
    const Actions actions(folder);
    // Goes through all actions twice, so that postures and gestures get a chapter each.
    for (const bool posture : {true, false}) {
        text += posture
                    ? "\n## Postures\n\n"
                    : "\n## Gestures\n\nWith their frames; those with a middle can wait there (`hold`, `until`).\n\n";
        for (const auto& [name, source] : actions.json().items()) {
            const Action action = actions.read(name);
            if (action.posture != posture) continue;
            text += "- `" + name + "`";
            if (!posture) text += " (" + std::to_string(action.frames) + (action.hold ? ", with a middle)" : ")");
            if (const std::string about = source.value("about", ""); !about.empty()) text += ": " + about;
            for (const auto& [mark, frame] : action.marks)
                text += " `" + mark + "` on frame " + std::to_string(frame) + ".";
            text += "\n";
        }
    }
    return text;
}

}  // namespace workshop
