#include "workshop/puppet.h"

#include "workshop/fault.h"
#include "workshop/random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>
#include <set>

namespace workshop {

namespace {

constexpr double degree = std::numbers::pi / 180;
constexpr int blendFrames = 7;  ///< from one posture to the next
constexpr int gestureIn = 5, gestureOut = 8;
constexpr int turnFrames = 4;  ///< a puppet turns over like the paper that it is
constexpr int breathFrames = 84, blinkFrames = 5;
constexpr double walkStride = 132;  ///< pixels for each turn of the standard walk, at full size
constexpr double longestArm = 1.65;
constexpr double puppetSharpness = 1.5;  ///< the game often looks closer at its people
constexpr double standingKnee = 0.985;   ///< legs are never quite straight

/// Everything that a pose can say, with what it is at rest. Pairs end in .x and .y.
const std::map<std::string, double> restPose = {
    {"hip.x", 0},  {"hip.y", 0},  {"lean", 0},       {"stretch", 1},    {"spin", 0},        {"head", 0},
    {"face.x", 0}, {"face.y", 0}, {"look.x", 0},     {"look.y", 0},     {"eyes", 1},        {"brow", 0},
    {"frown", 0},  {"mouth", 0},  {"handF.x", 0.16}, {"handF.y", 0.93}, {"handB.x", 0.02},  {"handB.y", 0.95},
    {"wristF", 0}, {"wristB", 0}, {"footF.x", 0.14}, {"footF.y", 0},    {"footB.x", -0.12}, {"footB.y", 0},
    {"toeF", 0},   {"toeB", 0},   {"reachF", 0},     {"reachB", 0},     {"rise", 0},        {"behind", 0}};
using Pose = std::map<std::string, double>;

bool changesAtOnce(const std::string& channel) {
    return channel == "mouth" || channel == "behind";
}

struct Action {
    std::string name;
    int frames = 1;
    bool loop = false, posture = false;
    int hold = 0, holdFrom = 0;  ///< the frame on which it can wait; from `holdFrom` to it, it repeats meanwhile
    double stride = 0;
    int blend = blendFrames;
    std::map<std::string, Json> keys;  ///< by channel, each number on its own
    std::map<std::string, int> marks;
};

struct Turn {  ///< an action in a story
    int start = 1;
    Action action;
    int held = 0;  ///< extra frames on the action's hold frame
    double speed = 1;
    std::optional<Point> target;
    int end() const { return start + static_cast<int>(std::lround(action.frames / speed)) + held; }
    /// The action's own frame, from 1.
    double frameAt(int frame) const {
        double own = (frame - start) * speed;
        const double since = own - (action.hold - 1), wait = held * speed, again = action.hold - action.holdFrom;
        if (action.hold > 0 && since > wait)
            own -= wait;
        else if (action.hold > 0 && since > 0)
            own = action.holdFrom - 1 + (again > 0 ? std::fmod(since, again) : 0);
        if (action.loop) own = std::fmod(own, action.frames);
        return 1 + own;
    }
};

Json fileOf(const Folder& folder, const std::string& path) {
    if (std::filesystem::exists(folder.path() / path)) return readJson(folder.path() / path);
    if (folder.shared()) return fileOf(*folder.shared(), path);
    throw Fault("no file " + (folder.path() / path).string());
}

Json actionsOf(const Folder& folder) {
    Json actions = folder.shared() ? actionsOf(*folder.shared()) : Json::object();
    if (const auto path = folder.path() / "actions.json"; std::filesystem::exists(path)) actions.update(readJson(path));
    return actions;
}

Action readAction(const Json& actions, const std::string& name) {
    if (!actions.contains(name)) {
        std::string known;
        for (const auto& [other, value] : actions.items()) known += (known.empty() ? "" : ", ") + other;
        throw Fault("no action '" + name + "'; there are " + known);
    }
    return at("action '" + name + "'", [&] {
        const Json& source = actions[name];
        Action action;
        if (source.contains("like")) action = readAction(actions, source["like"]);
        action.name = name;
        action.frames = source.value("frames", action.frames);
        action.loop = source.value("loop", action.loop);
        action.posture = source.value("posture", action.posture);
        if (const Json hold = source.value("hold", Json()); !hold.is_null()) {
            action.holdFrom = hold.is_array() ? hold.at(0) : hold;
            action.hold = hold.is_array() ? hold.at(1) : hold;
        }
        action.stride = source.value("stride", action.stride);
        action.blend = source.value("blend", action.blend);
        const Json marks = source.value("marks", Json::object());
        for (const auto& [mark, frame] : marks.items()) action.marks[mark] = frame;
        const Json channels = source.value("keys", Json::object());
        for (const auto& [channel, keys] : channels.items()) {
            if (restPose.contains(channel)) {
                action.keys[channel] = keys;
                continue;
            }
            if (!restPose.contains(channel + ".x")) throw Fault("no channel '" + channel + "'");
            const bool constant = !keys.at(0).is_array();
            for (const int axis : {0, 1}) {
                Json single = constant ? keys[static_cast<size_t>(axis)] : Json::array();
                if (!constant)
                    for (const Json& key : keys) {
                        Json one = key;
                        one[1] = key.at(1).at(static_cast<size_t>(axis));
                        single.push_back(std::move(one));
                    }
                action.keys[channel + (axis ? ".y" : ".x")] = std::move(single);
            }
        }
        return action;
    });
}

/// The value of a channel within an action; loops go on from the last key to the first.
double channelOf(const Action& action, const Json& keys, double frame) {
    if (!action.loop || !keys.is_array()) return valueAt(keys, frame);
    const double first = keys.front()[0], last = keys.back()[0];
    if (frame >= first && frame <= last) return valueAt(keys, frame);
    const double gap = first + action.frames - last,
                 since = frame < first ? frame + action.frames - last : frame - last;
    const double from = keys.back()[1], to = keys.front()[1];
    return from +
           (to - from) * eased(keys.back().size() > 2 ? keys.back()[2].get<std::string>() : "smooth", since / gap);
}

Json rigOf(const Folder& folder, const std::string& name) {
    Json rig = fileOf(folder, "puppets/" + name + ".json");
    if (!rig.contains("like")) return rig;
    Json base = rigOf(folder, rig["like"]);
    const Json parts = rig.value("parts", Json::object());
    for (const auto& [key, value] : rig.items()) {
        if (key == "colors" || key == "rest" || key == "actions") {
            if (!base.contains(key)) base[key] = Json::object();
            base[key].update(value);
        } else if (key != "parts" && key != "like") {
            base[key] = value;
        }
    }
    if (parts.is_array())
        base["parts"] = parts;
    else
        for (const auto& [part, change] : parts.items()) {
            Json& all = base["parts"];
            auto found = std::ranges::find_if(all, [&](const Json& one) { return one.value("name", "") == part; });
            if (change.is_null()) {
                if (found != all.end()) all.erase(found);
            } else if (found != all.end()) {
                found->update(change);
            } else {
                Json added = change;
                added["name"] = part;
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
    const double far = upper + lower - 0.01, near = std::abs(upper - lower) + 0.01;
    const double reach = std::clamp(std::hypot(target.x, target.y), near, far);
    const double direction = std::atan2(-target.x, target.y);
    const double inner =
        std::acos(std::clamp((upper * upper + reach * reach - lower * lower) / (2 * upper * reach), -1.0, 1.0));
    const double knee =
        std::acos(std::clamp((upper * upper + lower * lower - reach * reach) / (2 * upper * lower), -1.0, 1.0));
    return {(direction + side * inner) / degree, side * (knee - std::numbers::pi) / degree};
}

Point turned(Point p, double degrees) {
    const double c = std::cos(degrees * degree), s = std::sin(degrees * degree);
    return {p.x * c - p.y * s, p.x * s + p.y * c};
}

class Actor {
public:
    Actor(Scene& scene, const Json& thing) : scene_(scene), thing_(thing), frames_(scene.frames) {
        name_ = thing.value("name", thing["actor"].get<std::string>());
        rig_ = rigOf(scene.folder, thing["actor"]);
        actions_ = actionsOf(scene.folder);
        leg_ = rig_.value("leg", 44.0), arm_ = rig_.value("arm", 42.0);
        scale_ = thing.value("scale", 1.0) * rig_.value("scale", 1.0);
        const Json rest = rig_.value("rest", Json::object());
        for (const auto& [channel, value] : rest.items()) {
            if (!rest_.contains(channel)) throw Fault("rig rests on an unknown channel '" + channel + "'");
            rest_[channel] = value;
        }
    }

    void add(double depth) {
        readStory();
        const auto count = static_cast<size_t>(frames_);
        for (int frame = 1; frame <= frames_; ++frame) poses_.push_back(poseAt(frame));
        addLife();
        addJoints();
        for (size_t i = 0; i < count; ++i) solve(i);
        putTracks();
        addTails();
        addParts(depth);
    }

private:
    enum Bone {
        root,
        hips,
        body,
        head,
        face,
        armF,
        foreF,
        handF,
        armB,
        foreB,
        handB,
        legF,
        shinF,
        footF,
        legB,
        shinB,
        footB,
        boneCount
    };
    static constexpr std::array<const char*, boneCount> boneNames = {"root",  "hips",  "body", "head",  "face",  "armF",
                                                                     "foreF", "handF", "armB", "foreB", "handB", "legF",
                                                                     "shinF", "footF", "legB", "shinB", "footB"};
    static constexpr std::array<int, boneCount> parents = {-1,   root,  hips, body, head,  body, armF, foreF, body,
                                                           armB, foreB, hips, legF, shinF, hips, legB, shinB};

    Action action(const std::string& name) const {
        const Json& own = rig_.value("actions", Json::object());  // a rig may do things its own way
        return readAction(actions_, own.value(name, name));
    }

    void readStory() {
        const Json spot = thing_.value("at", Json{0, 0});
        x_.assign(static_cast<size_t>(frames_), valueAt(spot, 1, 0)),
            y_.assign(static_cast<size_t>(frames_), valueAt(spot, 1, 1));
        for (int frame = 1; frame <= frames_; ++frame)
            x_[static_cast<size_t>(frame - 1)] = valueAt(spot, frame, 0),
                                           y_[static_cast<size_t>(frame - 1)] = valueAt(spot, frame, 1);
        facing_.assign(static_cast<size_t>(frames_),
                       thing_.value("face", rig_.value("face", "right")) == "left" ? -1.0 : 1.0);
        postures_.push_back({.start = 1 - 1000, .action = action("stand"), .target = {}});
        int before = 0;
        for (const Json& entry : thing_.value("do", Json::array())) {
            at("do " + entry.dump(), [&] {
                const int frame = entry.at(0);
                if (frame < before || frame < 1) throw Fault("the frames of a story must rise from 1 on");
                before = frame;
                doAction(frame, entry.at(1), entry.size() > 2 ? entry[2] : Json::object());
            });
        }
    }

    void doAction(int frame, const std::string& what, const Json& options) {
        const size_t from = static_cast<size_t>(std::min(frame, frames_) - 1);
        if (what == "face") {
            turnTo(frame, options == "left" ? -1 : 1);
            return;
        }
        for (const auto& [key, value] : options.items())
            if (const std::set<std::string> known{"to", "until", "hold", "speed", "as", "way", "prop", "target",
                                                  "from"};
                !known.contains(key))
                throw Fault("no option '" + key + "'");
        if (what == "go" || what == "move") {
            const Point start{x_[from], y_[from]}, end = pointOf(options.at("to"));
            const Action walk = action(options.value("as", what == "go" ? "walk" : "stand"));
            const double stride = (walk.stride > 0 ? walk.stride : walkStride) * scale_,
                         length = stage::distance(start, end);
            const double own = std::max(1.0, length / stride * walk.frames);
            const int until = options.contains("until")
                                  ? options["until"].get<int>()
                                  : frame + static_cast<int>(std::lround(own / options.value("speed", 1.0)));
            if (until <= frame) throw Fault("it ends before it starts");
            if (what == "go") {
                if (std::abs(end.x - start.x) > 1) turnTo(frame, end.x < start.x ? -1 : 1);
                const double speed = std::clamp(own / (until - frame), 0.4, 2.5);
                postures_.push_back({.start = frame, .action = walk, .speed = speed, .target = {}});
                postures_.push_back({.start = until, .action = action("stand"), .target = {}});
            } else if (options.contains("as")) {
                postures_.push_back({.start = frame, .action = walk, .target = {}});
            }
            const std::string way = options.value("way", what == "go" ? "linear" : "smooth");
            for (size_t i = from; i < x_.size(); ++i) {
                const double part =
                    eased(way, std::clamp((static_cast<double>(i) + 1 - frame) / (until - frame), 0.0, 1.0));
                x_[i] = start.x + (end.x - start.x) * part, y_[i] = start.y + (end.y - start.y) * part;
            }
            return;
        }
        Turn turn{.start = frame, .action = action(what), .speed = options.value("speed", 1.0), .target = {}};
        if (options.contains("target")) turn.target = pointOf(options["target"]);
        turn.held = options.value("hold", 0);
        if (options.contains("until")) turn.held = std::max(0, options["until"].get<int>() - turn.end());
        if (turn.held > 0 && turn.action.hold == 0 && !turn.action.posture)
            throw Fault("this action has no frame on which it can wait");
        if (turn.target && std::abs(turn.target->x - x_[from]) > 20 * scale_)
            turnTo(frame, turn.target->x < x_[from] ? -1 : 1);
        (turn.action.posture ? postures_ : gestures_).push_back(std::move(turn));
    }

    void turnTo(int frame, double side) {
        for (size_t i = static_cast<size_t>(std::max(0, frame - 1)); i < facing_.size(); ++i) facing_[i] = side;
    }

    Pose postureAt(size_t index, int frame) const {
        const Turn& turn = postures_[index];
        Pose pose = rest_;
        for (const auto& [channel, keys] : turn.action.keys)
            pose[channel] = channelOf(turn.action, keys, turn.frameAt(frame));
        const double part = static_cast<double>(frame - turn.start + 1) / (turn.action.blend + 1);
        if (index == 0 || turn.start <= 1 || part >= 1) return pose;
        const Pose before = postureAt(index - 1, turn.start - 1);
        for (auto& [channel, value] : pose)
            if (changesAtOnce(channel))
                value = part < 0.5 ? before.at(channel) : value;
            else
                value = before.at(channel) + (value - before.at(channel)) * eased("smooth", part);
        return pose;
    }

    Pose poseAt(int frame) {
        size_t posture = postures_.size() - 1;
        while (postures_[posture].start > frame) --posture;
        Pose pose = postureAt(posture, frame);
        std::optional<Point> target = postures_[posture].target;
        for (const Turn& gesture : gestures_) {
            if (frame < gesture.start || frame >= gesture.end()) continue;
            const double weight = std::min({1.0, (frame - gesture.start + 1.0) / gestureIn,
                                            static_cast<double>(gesture.end() - frame) / gestureOut});
            for (const auto& [channel, keys] : gesture.action.keys) {
                const double value = channelOf(gesture.action, keys, gesture.frameAt(frame));
                double& now = pose[channel];
                now = changesAtOnce(channel) ? (weight > 0.5 ? value : now)
                                             : now + (value - now) * eased("smooth", weight);
            }
            if (gesture.target) target = gesture.target;
        }
        targets_.push_back(target);
        return pose;
    }

    /// Breath and blinks, which never stop.
    void addLife() {
        Random random(std::hash<std::string>{}(name_) % 1000 + 3);
        const double breaths = scene_.loops ? std::max(1.0, std::round(frames_ / static_cast<double>(breathFrames)))
                                            : frames_ / static_cast<double>(breathFrames);
        int blink = static_cast<int>(random.between(30, 70));
        for (int i = 0; i < frames_; ++i) {
            Pose& pose = poses_[static_cast<size_t>(i)];
            const double breath = std::sin(2 * std::numbers::pi * breaths * i / frames_),
                         late = std::sin(2 * std::numbers::pi * breaths * i / frames_ - 0.7);
            pose["stretch"] *= 1 + 0.014 * breath;
            pose["hip.y"] -= 0.006 * breath;
            pose["head"] += 0.7 * late;
            pose["handF.y"] -= 0.012 * late, pose["handB.y"] -= 0.012 * late;
            if (i > blink + blinkFrames)
                blink = i + static_cast<int>(random.unit() < 0.2 ? 7 : random.between(55, 150));
            if (i >= blink && i < blink + blinkFrames && (!scene_.loops || i < frames_ - blinkFrames))
                pose["eyes"] *= i == blink || i == blink + blinkFrames - 1 ? 0.5 : 0.05;
        }
    }

    void addJoints() {
        bones_.fill({});
        for (auto& bone : bones_) bone.assign(static_cast<size_t>(frames_), {});
    }

    struct Place {
        double x = 0, y = 0, turn = 0, scaleX = 1, scaleY = 1;
    };

    void solve(size_t i) {
        const Pose& pose = poses_[i];
        const auto value = [&](const char* channel) { return pose.at(channel); };
        const auto bone = [&](Bone which) -> Place& { return bones_[which][i]; };
        const auto point = [&](const char* name, Point fallback) {
            return rig_.contains(name) ? pointOf(rig_[name]) : fallback;
        };

        double side = facing_[i];  // passes through a narrow picture when it changes
        for (int back = 1; back < turnFrames && static_cast<size_t>(back) <= i; ++back)
            if (facing_[i - static_cast<size_t>(back)] != facing_[i]) {
                side = facing_[i] * std::array{0.35, 0.35, 0.75, 1.0}[static_cast<size_t>(back)];
                break;
            }
        if (i > 0 && facing_[i - 1] != facing_[i]) side = facing_[i] * 0.35;
        bone(root) = {x_[i], y_[i] - value("rise") * leg_ * scale_, 0, side * scale_, scale_};
        const double spin = value("spin"), lean = value("lean");
        bone(hips) = {value("hip.x") * leg_, -leg_ * standingKnee + value("hip.y") * leg_, spin, 1, 1};
        const double stretch = value("stretch");
        bone(body) = {0, 0, lean, 1 / std::sqrt(stretch), stretch};
        const Point neck = point("neck", {0, -40});
        bone(head) = {neck.x, neck.y, value("head") - lean * 0.75, 1, 1 / stretch};
        const double width = rig_.value("faceTurn", 6.0);
        bone(face) = {value("face.x") * width, value("face.y") * width * 0.7, 0, 1, 1};

        const Point hipsPlace{bone(hips).x, bone(hips).y};
        const auto reachFor = [&](Point shoulder, const char* channel, const char* reach) {
            const std::string hand = channel;
            Point wish{pose.at(hand + ".x") * arm_, pose.at(hand + ".y") * arm_};
            if (const double weight = value(reach); weight > 0 && targets_[i]) {
                const Point at = hipsPlace + turned(turned({shoulder.x, shoulder.y * stretch}, lean), spin);
                const Point aim{(targets_[i]->x - x_[i]) * facing_[i] / scale_ - at.x,
                                (targets_[i]->y - y_[i]) / scale_ - at.y};
                wish = wish + (turned(aim, -spin) - wish) * std::min(1.0, weight);
            }
            return turned(wish, -lean);
        };
        const auto arm = [&](Bone upper, Point shoulder, const char* hand, const char* reach, const char* wrist) {
            const Point aim = reachFor(shoulder, hand, reach);
            // Heads are large and arms short: what is just out of reach makes the arm a little longer.
            const double longer = std::clamp(std::hypot(aim.x, aim.y) / arm_, 1.0, longestArm);
            const Bend bent = bend(aim * (1 / longer), arm_ / 2, arm_ / 2, 1);
            bone(upper) = {shoulder.x, shoulder.y, bent.upper, 1, longer};
            bone(static_cast<Bone>(upper + 1)) = {0, arm_ / 2, bent.lower, 1, 1};
            bone(static_cast<Bone>(upper + 2)) = {0, arm_ / 2, value(wrist), 1, 1 / longer};
        };
        arm(armF, point("shoulderF", {1, -33}), "handF", "reachF", "wristF");
        arm(armB, point("shoulderB", {-2, -33}), "handB", "reachB", "wristB");

        const double apart = rig_.value("hipWidth", 4.0);
        const auto step = [&](Bone upper, double socket, const char* foot, const char* toe) {
            const std::string channel = foot;
            // Feet stand on the ground, wherever the hips are; a spinning body takes them along.
            const Point ground{pose.at(channel + ".x") * leg_ - hipsPlace.x - socket,
                               -pose.at(channel + ".y") * leg_ - hipsPlace.y};
            const Bend bent = bend(ground, leg_ / 2, leg_ / 2, -1);
            bone(upper) = {socket, 0, bent.upper, 1, 1};
            bone(static_cast<Bone>(upper + 1)) = {0, leg_ / 2, bent.lower, 1, 1};
            bone(static_cast<Bone>(upper + 2)) = {0, leg_ / 2, value(toe) - bent.upper - bent.lower, 1, 1};
        };
        step(legF, apart / 2, "footF", "toeF");
        step(legB, -apart / 2, "footB", "toeB");
    }

    void putTracks() {
        for (size_t b = 0; b < boneCount; ++b) {
            Scene::Joint joint;
            joint.parent = parents[b] < 0 ? (thing_.contains("in") ? scene_.joint(thing_["in"]) : -1)
                                          : joints_[static_cast<size_t>(parents[b])];
            const auto put = [&](Track& track, double Place::*member) {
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

    /// Scarves, hair and straps: chains that hang from a joint and come after its movement.
    void addTails() {
        for (const Json& tail : rig_.value("tails", Json::array())) {
            const std::string name = tail.at("name");
            const int on = boneOf(tail.at("on"));
            const Point anchor = pointOf(tail.at("at"));
            const int links = tail.value("links", 2);
            const double length = tail.value("length", 12.0), rest = tail.value("rest", 0.0),
                         curl = tail.value("curl", 0.0);
            const double stiff = tail.value("stiff", 0.12), weight = tail.value("weight", 0.5),
                         drag = tail.value("drag", 0.86), wind = tail.value("wind", 0.0);
            std::vector<std::vector<double>> angles(static_cast<size_t>(links),
                                                    std::vector<double>(static_cast<size_t>(frames_)));
            std::vector<Point> now, before;
            const auto placeAt = [&](size_t i) {  // of the anchor, as if the puppet stood at (0, 0) and looked right
                Matrix matrix;
                double turn = 0;
                for (int b = on; b != root; b = parents[static_cast<size_t>(b)]) {
                    const Place& p = bones_[static_cast<size_t>(b)][i];
                    const double c = std::cos(p.turn * degree), s = std::sin(p.turn * degree);
                    matrix = Matrix{p.scaleX * c, p.scaleX * s, -p.scaleY * s, p.scaleY * c, p.x, p.y} * matrix;
                    turn += p.turn;
                }
                return std::pair{matrix.apply(anchor), turn};
            };
            const auto aim = [&](double turn, int link) { return turned({0, length}, turn + rest + curl * link); };
            const auto step = [&](size_t i, bool record) {
                const auto [start, turn] = placeAt(i);
                const size_t last = i ? i - 1 : scene_.loops ? static_cast<size_t>(frames_ - 1) : 0;
                Point shift{(x_[i] - x_[last]) * facing_[i] / scale_,
                            (bones_[root][i].y - bones_[root][last].y) / scale_};
                if (i == 0 || std::hypot(shift.x, shift.y) > 40) shift = {};
                if (now.empty()) {
                    now.push_back(start);
                    for (int k = 0; k < links; ++k) now.push_back(now.back() + aim(turn, k));
                    before = now;
                }
                now[0] = start;
                double parentTurn = turn;
                for (size_t k = 1; k < now.size(); ++k) {
                    const Point speed = (now[k] - before[k]) * drag;
                    before[k] = now[k] - shift;
                    const double gust =
                        wind *
                        (std::sin(2 * std::numbers::pi * std::round(frames_ / 61.0) * static_cast<double>(i) / frames_ -
                                  static_cast<double>(k) * 0.8) +
                         0.6 * std::sin(2 * std::numbers::pi * std::round(frames_ / 23.0) * static_cast<double>(i) /
                                            frames_ -
                                        static_cast<double>(k) * 1.1));
                    now[k] = now[k] - shift + speed + Point{gust * -0.5, weight + gust * 0.4};
                    const Point wish = now[k - 1] + aim(turn, static_cast<int>(k) - 1);
                    now[k] = now[k] + (wish - now[k]) * stiff;
                    const Point way = now[k] - now[k - 1];
                    now[k] = now[k - 1] + way * (length / std::max(0.01, std::hypot(way.x, way.y)));
                    if (record) {
                        const Point arm = now[k] - now[k - 1];
                        const double angle = std::atan2(-arm.x, arm.y) / degree;
                        angles[k - 1][i] = std::remainder(angle - parentTurn, 360.0);
                        parentTurn = angle;
                    }
                }
            };
            const size_t warmUp = static_cast<size_t>(std::min(frames_, 150));
            for (int round = 0; round < (scene_.loops ? std::max(1, 150 / frames_) : 0); ++round)
                for (size_t i = static_cast<size_t>(frames_) - warmUp; i < static_cast<size_t>(frames_); ++i)
                    step(i, false);
            if (!scene_.loops)
                for (int i = 0; i < 60; ++i) step(0, false);
            for (size_t i = 0; i < static_cast<size_t>(frames_); ++i) step(i, true);
            int parent = joints_[static_cast<size_t>(on)];
            for (size_t k = 0; k < static_cast<size_t>(links); ++k) {
                for (size_t i = 1; i < angles[k].size(); ++i)  // no jump from 180 to -180
                    angles[k][i] = angles[k][i - 1] + std::remainder(angles[k][i] - angles[k][i - 1], 360.0);
                Scene::Joint joint;
                joint.parent = parent;
                joint.x = k ? 0 : anchor.x, joint.y = k ? length : anchor.y;
                joint.turn = Track(angles[k]);
                parent = scene_.add(std::move(joint));
                tails_[name + std::to_string(k + 1)] = parent;
            }
        }
    }

    void addParts(double depth) {
        const Folder& folder =
            scene_.folder.shared() && !std::filesystem::exists(scene_.folder.path() / "puppets" /
                                                               (thing_["actor"].get<std::string>() + ".json"))
                ? *scene_.folder.shared()
                : scene_.folder;
        Palette palette = scene_.folder.palette();
        if (rig_.contains("colors")) palette = folder.palette(rig_["colors"], palette);
        if (thing_.contains("colors")) palette = scene_.folder.palette(thing_["colors"], palette);
        const bool armGoesBehind =
            std::ranges::any_of(poses_, [](const Pose& pose) { return pose.at("behind") > 0.5; });
        for (const Json& part : rig_.at("parts")) {
            depth += 1;
            if (armGoesBehind && part.at("on") == "head" && !behindHead_) behindHead_ = depth - 0.5;
            at("part '" + part.value("name", part.at("on").get<std::string>()) + "'",
               [&] { addPart(folder, palette, part, depth); });
        }
    }

    void addPart(const Folder& folder, const Palette& palette, const Json& part, double depth) {
        const std::string on = part.at("on"), role = part.value("role", "");
        const bool far = part.value("far", false);  // the one of a pair that lies behind
        const int parent = tails_.contains(on) ? tails_.at(on) : joints_[static_cast<size_t>(boneOf(on))];
        Scene::Image image;
        if (part.contains("pictures"))
            for (const Json& picture : part["pictures"]) image.drawings.push_back(folder.drawing(picture, palette));
        else
            image.drawings.push_back(folder.drawing(part.at("draw"), palette));
        const Drawing& first = *image.drawings.front();
        image.pivot = pivotOf(part.value("pivot", Json()), first);
        image.sharp = puppetSharpness * std::min(2.0, scale_);
        image.depth = depth;
        Scene::Joint joint;
        joint.parent = parent;
        const Point place = part.contains("at") ? pointOf(part["at"]) : Point{};
        joint.x = place.x, joint.y = place.y, joint.turn = part.value("turn", 0.0);
        joint.scaleX = joint.scaleY = part.value("scale", 1.0);
        const auto channel = [&](const char* name) {
            return [this, name](int frame) { return poses_[static_cast<size_t>(frame - 1)].at(name); };
        };
        const double range = part.value("range", 2.0);
        const auto follow = [&](Track& track, const auto& value, double factor) {
            track.change(frames_, [&](double before, int frame) { return before + factor * value(frame); });
        };
        const int pictures = static_cast<int>(image.drawings.size());
        if (role == "eye") {  // pictures: open, closed
            const auto open = channel("eyes");
            joint.scaleY.change(frames_, [&](double before, int frame) {
                return open(frame) < 0.25 && pictures > 1 ? before : before * std::max(0.1, open(frame));
            });
            image.picture.change(frames_,
                                 [&](double, int frame) { return open(frame) < 0.25 && pictures > 1 ? 1 : 0; });
        } else if (role == "pupil") {
            follow(joint.x, channel("look.x"), range), follow(joint.y, channel("look.y"), range);
            const auto open = channel("eyes");
            image.picture.change(frames_, [&](double, int frame) { return open(frame) < 0.25 ? -1 : 0; });
            joint.scaleY.change(frames_,
                                [&](double before, int frame) { return before * std::clamp(open(frame), 0.25, 1.0); });
        } else if (role == "brow") {
            follow(joint.y, channel("brow"), -range), follow(joint.turn, channel("frown"), far ? -18 : 18);
        } else if (role == "mouth") {
            const auto mouth = channel("mouth");
            image.picture.change(frames_, [&](double, int frame) {
                return std::clamp(static_cast<int>(std::lround(mouth(frame))), 0, pictures - 1);
            });
        } else if (!role.empty()) {
            throw Fault("no role '" + role + "'; there are eye, pupil, brow and mouth");
        }
        if (thing_.contains("show")) {
            image.picture.change(
                frames_, [&](double before, int frame) { return shownIn(thing_["show"], frame) ? before : -1; });
        }
        image.joint = scene_.add(std::move(joint));
        if (behindHead_ && (on == "armF" || on == "foreF" || on == "handF")) {
            // Two pictures of the near arm, of which one shows: before the head or behind it.
            Scene::Image other = image;
            other.depth = *behindHead_ += 0.01;
            const auto behind = channel("behind");
            image.picture.change(frames_, [&](double before, int frame) { return behind(frame) > 0.5 ? -1 : before; });
            other.picture.change(frames_, [&](double before, int frame) { return behind(frame) > 0.5 ? before : -1; });
            scene_.add(std::move(other));
        }
        if (part.contains("name")) {
            // What a hand holds lies behind its fingers.
            const std::string name = part["name"];
            scene_.call(name_ + "." + name, parent, depth - 0.5);
        }
        scene_.add(std::move(image));
    }

    Scene& scene_;
    const Json& thing_;
    const int frames_;
    std::string name_;
    Json rig_, actions_;
    Pose rest_ = restPose;
    double leg_, arm_, scale_;
    std::vector<double> x_, y_, facing_;
    std::vector<Turn> postures_, gestures_;
    std::vector<Pose> poses_;
    std::vector<std::optional<Point>> targets_;
    std::array<std::vector<Place>, boneCount> bones_;
    std::array<int, boneCount> joints_{};
    std::map<std::string, int> tails_;
    std::optional<double> behindHead_;  ///< the depth of an arm that is raised behind it
};

}  // namespace

void prepareStory(const Folder& folder, std::vector<Json>& things) {
    double depth = 0;
    for (Json& thing : things) {
        if (!thing.contains("depth")) thing["depth"] = depth;
        depth += 1000;
    }
    for (Json& thing : things) {
        if (!thing.contains("actor") || !thing.contains("do")) continue;
        const std::string actor = thing.value("name", thing["actor"].get<std::string>());
        for (Json& entry : thing["do"]) {
            if (entry.size() < 3 || !entry[2].is_object() || !entry[2].contains("prop")) continue;
            const std::string prop = entry[2]["prop"];
            const auto found =
                std::ranges::find_if(things, [&](const Json& other) { return other.value("name", "") == prop; });
            if (found == things.end()) throw Fault("nothing is called '" + prop + "'");
            const Action action = readAction(actionsOf(folder), entry[1]);
            const double speed = entry[2].value("speed", 1.0);
            const auto mark = [&](const char* name) {
                return entry[0].get<int>() + static_cast<int>(std::lround((action.marks.at(name) - 1) / speed));
            };
            Json& held = (*found)["held"];
            if (action.marks.contains("grab")) {
                if (!entry[2].contains("target"))
                    entry[2]["target"] =
                        Json{valueAt((*found)["at"], mark("grab"), 0), valueAt((*found)["at"], mark("grab"), 1)};
                held.push_back({mark("grab"), actor + ".handF"});
            }
            if (action.marks.contains("release")) {
                if (entry[2].contains("to"))
                    held.push_back({mark("release"), entry[2]["to"].get<std::string>() + ".handF"});
                else
                    held.push_back({mark("release"), nullptr});
            }
        }
    }
    // Holders come first; the depth keeps everything at its place in the picture.
    std::ranges::stable_partition(
        things, [](const Json& thing) { return !thing.contains("held") && !thing.contains("bubble"); });
}

void addActor(Scene& scene, const Json& thing, double depth) {
    Actor(scene, thing).add(depth);
}

std::string actorsManual(const Folder& folder) {
    std::string text = "\n## Puppets\n\n";
    std::set<std::filesystem::path> rigs;
    for (const auto& entry : std::filesystem::directory_iterator(folder.path() / "puppets")) rigs.insert(entry.path());
    for (const auto& path : rigs)
        text += "- `" + path.stem().string() + "`: " + readJson(path).value("about", "") + "\n";
    const Json actions = actionsOf(folder);
    for (const bool posture : {true, false}) {
        text += posture
                    ? "\n## Postures\n\n"
                    : "\n## Gestures\n\nWith their frames; those with a middle can wait there (`hold`, `until`).\n\n";
        for (const auto& [name, source] : actions.items()) {
            const Action action = readAction(actions, name);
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

void addBubble(Scene& scene, const Json& thing, double depth) {
    const Json& signs = thing["bubble"];
    const int count = static_cast<int>(signs.size()), frames = scene.frames;
    const int from = thing.at("show").at(0), to = thing["show"].at(1);
    const int each = thing.value("each", 0);  // frames for each sign, one after the other; 0 shows all at once
    const double size = thing.value("size", 46.0), width = (each ? 1 : count) * (size + 8) + 34, height = size + 40;
    const bool thinks = thing.value("kind", "think") == "think";
    const Point shift = pointOf(thing.value("shift", Json{34, -158}));
    int by = -1;
    if (thing.contains("by")) by = scene.joint(thing["by"]);
    const Point spot = thing.contains("at") ? pointOf(thing["at"]) : Point{};
    const auto pop = [&](int start, int end) {
        Track track;
        track.change(frames, [&](double, int frame) {
            if (frame < start || frame >= end) return 0.0;
            return std::min(eased("back", std::min(1.0, (frame - start + 1) / 8.0)),
                            eased("out", std::min(1.0, (end - frame) / 6.0)));
        });
        return track;
    };
    const auto add = [&](const DrawingPtr& drawing, int parent, double x, double y, int start, int end, double layer) {
        Scene::Joint joint;
        joint.parent = parent;
        joint.x = x, joint.y = y;
        joint.scaleX = joint.scaleY = pop(start, end);
        Scene::Image image;
        image.drawings = {drawing};
        image.pivot = {drawing->width / 2, drawing->height / 2};
        image.picture.change(frames, [&](double, int frame) { return frame >= start && frame < end ? 0 : -1; });
        image.depth = depth + layer;
        image.joint = scene.add(std::move(joint));
        scene.add(std::move(image));
        return image.joint;
    };
    Scene::Joint holder;
    holder.x.change(frames, [&](double, int frame) {
        return (by < 0 ? spot.x : scene.place(by, std::clamp(frame, from, to)).tx) + shift.x;
    });
    holder.y.change(frames, [&](double, int frame) {
        return (by < 0 ? spot.y : scene.place(by, std::clamp(frame, from, to)).ty) + shift.y;
    });
    const int base = scene.add(std::move(holder));
    const double side = shift.x < 0 ? -1 : 1;
    if (thinks)
        for (const int dot : {0, 1})
            add(scene.folder.drawing(
                    {{"kit", "bubble"}, {"kind", "dot"}, {"width", dot ? 17 : 11}, {"height", dot ? 15 : 10}}),
                base, dot ? side * 10 : 0, dot ? -13 : 0, from + dot * 4, to - 2 + dot, 0);
    const int start = from + (thinks ? 8 : 0);
    const double middleX = side * (width / 2 - 4), middleY = -(thinks ? 24 : 6) - height / 2;
    add(scene.folder.drawing({{"kit", "bubble"},
                              {"kind", thinks ? "think" : "say"},
                              {"width", width},
                              {"height", height},
                              {"mirror", side < 0}}),
        base, middleX, middleY, start, to, 1);
    for (int i = 0; i < count; ++i) {
        const Json& sign = signs[static_cast<size_t>(i)];
        Json drawing = sign.is_string() ? Json{{"kit", "sign"}, {"show", sign}, {"width", size}, {"height", size}}
                                        : Json{{"draw", sign}, {"fit", {size, size}}};
        const double x = each ? 0 : (i - (count - 1) / 2.0) * (size + 8);
        const int first = start + (each ? i * each : 4 + i * 5), end = each && i + 1 < count ? first + each : to;
        add(scene.folder.drawing(drawing), base, middleX + x, middleY, first, end, 2 + i);
    }
}

}  // namespace workshop
