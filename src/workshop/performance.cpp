/*
 * Plays out the "do" list of a thing into a place, a side, a pose and perhaps a target for each
 * frame. Player first writes places and sides into the moments and gathers actions as postures,
 * which replace each other, and gestures, which lie over them for a while; play() then mixes the
 * poses from both. Breath and blinks come last, as they change finished poses. prepareStory() has
 * to run before, since Player reads the targets that it fills in. Stories and actions count frames
 * from 1, the moments from 0.
 */
#include "workshop/performance.h"

#include "workshop/fault.h"
#include "workshop/random.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <set>

namespace workshop {

namespace {

constexpr double gestureIn = 5, gestureOut = 8;  ///< frames in which a gesture takes over and gives back
constexpr double breathFrames = 84;
constexpr int blinkFrames = 5;
constexpr double depthOfThing = 1000;  ///< the next thing lies so much further in front

/// An action in a story.
struct Act {
    int start = 1;
    Action action;
    int held = 0;  ///< extra frames in its middle
    double speed = 1;
    std::optional<Point> target;

    // The first frame after the action: 20 frames at speed 2 from frame 10 on, with 5 held, give
    // 25.
    int end() const { return start + static_cast<int>(std::lround(action.frames / speed)) + held; }
    // Turns a frame of the clip into one of the action. During the wait it goes round between
    // holdFrom and hold, or stands still if these are the same; afterwards the wait is taken off
    // again. With start 1, speed 1, hold and holdFrom 10 and held 6, clip frames 10 to 16 give 10
    // and frame 17 gives 11.
    double ownFrame(int frame) const {
        double own = (frame - start) * speed;
        const double since = own - (action.hold - 1), wait = held * speed, again = action.hold - action.holdFrom;
        if (action.hold > 0 && since > wait)
            own -= wait;
        else if (action.hold > 0 && since > 0)
            own = action.holdFrom - 1 + (again > 0 ? std::fmod(since, again) : 0);
        return 1 + (action.loop ? std::fmod(own, action.frames) : own);
    }
    double value(const Keys& keys, int frame) const { return action.at(keys, ownFrame(frame)); }
};

// Refers to the part and the actions, which must outlive it. play() moves the moments out, so it
// can run once.
class Player {
public:
    Player(const Json& thing, const Part& part, const Actions& actions, int frames)
        : part_(part), actions_(actions), frames_(frames), moments_(static_cast<size_t>(frames)) {
        const Json spot = thing.value("at", Json{0, 0});
        const Keys x(spot, 0), y(spot, 1);
        for (int frame = 1; frame <= frames; ++frame) at(frame).place = {x.at(frame), y.at(frame)};
        lookTo(1, part.side);
        // Starts long before the clip, so that the search in poseAt() finds a posture for every
        // frame.
        postures_.push_back({.start = -1000, .action = action("stand"), .target = {}});
        int before = 1;
        for (const Json& entry : thing.value("do", Json::array()))
            workshop::at("do " + entry.dump(), [&] {
                const int frame = entry.at(0);
                // Equal frames are fine, but the order matters: places and sides are written from
                // an entry's frame to the end of the clip, over what earlier entries left there.
                if (frame < before) throw Fault("the frames of a story must rise from 1 on");
                before = frame;
                act(frame, entry.at(1), entry.size() > 2 ? entry[2] : Json::object());
            });
    }

    std::vector<Performance::Moment> play() {
        for (int frame = 1; frame <= frames_; ++frame) at(frame).pose = poseAt(frame);
        return std::move(moments_);
    }

private:
    Performance::Moment& at(int frame) { return moments_[static_cast<size_t>(std::clamp(frame, 1, frames_) - 1)]; }
    Action action(const std::string& name) const { return actions_.read(part_.ways.value(name, name)); }
    void lookTo(int frame, double side) {
        for (; frame <= frames_; ++frame) at(frame).side = side;
    }

    void act(int frame, const std::string& what, const Json& options) {
        if (what == "face") {
            lookTo(frame, options == "left" ? -1 : 1);
            return;
        }
        static const std::set<std::string> known{"to", "until", "hold", "speed", "as", "way", "prop", "target"};
        for (const auto& [key, value] : options.items())
            if (!known.contains(key)) throw Fault("no option '" + key + "'");
        if (what == "go" || what == "move") {
            travel(frame, what == "go", options);
            return;
        }
        Act act{.start = frame, .action = action(what), .speed = options.value("speed", 1.0), .target = {}};
        act.held = options.value("hold", 0);
        // A posture lasts until another replaces it. Other actions wait for the missing time: 20
        // frames from frame 10 on end at 30, so "until" 50 without a "hold" gives 20 held frames.
        if (options.contains("until") && !act.action.posture)
            act.held = std::max(0, options["until"].get<int>() - act.end());
        if (act.held > 0 && act.action.hold == 0) throw Fault("this action has no middle in which it can wait");
        if (options.contains("target")) {
            act.target = pointOf(options["target"]);
            const double ahead = act.target->x - at(frame).place.x;
            if (std::abs(ahead) > 20 * part_.scale) lookTo(frame, ahead < 0 ? -1 : 1);
        }
        (act.action.posture ? postures_ : gestures_).push_back(std::move(act));
    }

    void travel(int frame, bool walks, const Json& options) {
        const Point start = at(frame).place, end = pointOf(options.at("to"));
        const Action walk = action(options.value("as", walks ? "walk" : "stand"));
        // The frames that this way takes in natural steps: a distance of 300 at stride 100 and
        // scale 1 is 3 rounds of the walk, at 24 frames each 72.
        const double needed = std::max(1.0, stage::distance(start, end) / (walk.stride * part_.scale) * walk.frames);
        const int until = options.contains("until")
                              ? options["until"].get<int>()
                              : frame + static_cast<int>(std::lround(needed / options.value("speed", 1.0)));
        if (until <= frame) throw Fault("it ends before it starts");
        if (walks) {
            if (std::abs(end.x - start.x) > 1) lookTo(frame, end.x < start.x ? -1 : 1);
            // Steps run faster or slower to fit the time, within limits: 72 frames of walking in
            // 36 frames of the clip play at speed 2.
            const double speed = std::clamp(needed / (until - frame), 0.4, 2.5);
            postures_.push_back({.start = frame, .action = walk, .speed = speed, .target = {}});
            postures_.push_back({.start = until, .action = action("stand"), .target = {}});
        } else if (options.contains("as")) {
            postures_.push_back({.start = frame, .action = walk, .target = {}});
        }
        const Way way = wayNamed(options.value("way", walks ? "linear" : "smooth"));
        // Goes on past the arrival, so that the thing stays at its goal until another entry moves
        // it.
        for (int now = frame; now <= frames_; ++now) {
            const double part = eased(way, std::min(1.0, static_cast<double>(now - frame) / (until - frame)));
            at(now).place = start + (end - start) * part;
        }
    }

    // The action's channels replace those of the rest pose. A posture fades in from the pose that
    // the one before it in the list had just before the start; that one may still be fading
    // itself, hence the recursion. With blend 4 the shares are 1/5, 2/5 and so on, full from the
    // fifth frame on.
    Pose postureAt(size_t index, int frame) const {
        const Act& act = postures_[index];
        Pose pose = part_.rest;
        for (const auto& [channel, keys] : act.action.keys) pose[channel] = act.value(keys, frame);
        const double part = static_cast<double>(frame - act.start + 1) / (act.action.blend + 1);
        if (index == 0 || act.start <= 1 || part >= 1) return pose;
        return postureAt(index - 1, act.start - 1).towards(pose, part);
    }

    Pose poseAt(int frame) {
        // The last one in the list that has begun counts, even if an earlier entry, such as the
        // stand after a walk, starts later.
        size_t posture = postures_.size() - 1;
        while (postures_[posture].start > frame) --posture;
        Pose pose = postureAt(posture, frame);
        at(frame).target = postures_[posture].target;
        for (const Act& gesture : gestures_) {
            if (frame < gesture.start || frame >= gesture.end()) continue;
            // A gesture of 20 frames from frame 10 on weighs 0.2 on frame 10, 1 on frames 14 and
            // 22, and 1/8 on frame 29, its last. Between 14 and 22 the weight is above 1.
            const double weight =
                std::min((frame - gesture.start + 1) / gestureIn, (gesture.end() - frame) / gestureOut);
            for (const auto& [channel, keys] : gesture.action.keys)
                pose[channel] = mixed(channel, pose[channel], gesture.value(keys, frame), weight);
            if (gesture.target) at(frame).target = gesture.target;
        }
        return pose;
    }

    const Part& part_;
    const Actions& actions_;
    const int frames_;
    std::vector<Performance::Moment> moments_;
    std::vector<Act> postures_, gestures_;
};

/// Breath and blinks, which never stop.
void breathe(std::vector<Performance::Moment>& moments, const std::string& name, bool loops) {
    const auto frames = static_cast<double>(moments.size());
    // A loop needs whole breaths, or the chest would jump where it starts again: 200 frames get 2
    // breaths instead of 2.38.
    const double breaths = loops ? std::max(1.0, std::round(frames / breathFrames)) : frames / breathFrames;
    std::uint64_t seed = 3;  // everybody blinks at times of their own
    for (const char letter : name) seed = seed * 31 + static_cast<unsigned char>(letter);
    Random random(seed);
    int blink = static_cast<int>(random.between(30, 70));
    for (int i = 0; i < static_cast<int>(frames); ++i) {
        Pose& pose = moments[static_cast<size_t>(i)].pose;
        const double time = 2 * std::numbers::pi * breaths * i / frames, breath = std::sin(time),
                     late = std::sin(time - 0.7);
        pose[Channel::stretch] *= 1 + 0.014 * breath;
        pose[Channel::hipY] -= 0.006 * breath;
        pose[Channel::head] += 0.7 * late;
        pose[Channel::handFY] -= 0.012 * late, pose[Channel::handBY] -= 0.012 * late;
        // Picks the next blink once the five frames of this one are over, sometimes a quick second
        // one: after a blink on 40 to 44 it begins at 52, or else at 100 or later.
        if (i >= blink + blinkFrames) blink = i + static_cast<int>(random.unit() < 0.2 ? 7 : random.between(55, 150));
        // In a loop the last five frames keep the eyes as posed, so that no blink is under way
        // when it jumps back.
        if (i < blink || (loops && i >= frames - blinkFrames)) continue;
        pose[Channel::eyes] *= i == blink || i == blink + blinkFrames - 1 ? 0.5 : 0.05;
    }
}

}  // namespace

Performance perform(const Json& thing, const Part& part, const Actions& actions, int frames, bool loops) {
    Performance performance{Player(thing, part, actions, frames).play()};
    breathe(performance.moments, part.name, loops);
    return performance;
}

void prepareStory(const Folder& folder, std::vector<Json>& things) {
    double depth = 0;
    for (Json& thing : things) {
        // Must happen before the things are reordered below. One with a depth of its own still
        // counts, so the third gets 2000 either way.
        if (!thing.contains("depth")) thing["depth"] = depth;
        depth += depthOfThing;
    }
    const auto hasProp = [](const Json& entry) {
        return entry.size() > 2 && entry[2].is_object() && entry[2].contains("prop");
    };
    std::optional<Actions> actions;
    for (Json& thing : things) {
        if (!thing.contains("actor") || !thing.contains("do")) continue;
        const std::string hand = thing.value("name", thing["actor"].get<std::string>()) + ".handF";
        for (Json& entry : thing["do"]) {
            if (!hasProp(entry)) continue;
            Json& options = entry[2];
            const auto prop = std::ranges::find_if(
                things, [&](const Json& other) { return other.contains("name") && other["name"] == options["prop"]; });
            if (prop == things.end()) throw Fault("nothing is called " + options["prop"].dump());
            if (!actions) actions.emplace(folder);
            const Action action = actions->read(entry[1]);
            // Marks count from 1 in the action's own frames: mark 9 at speed 2 in an entry for
            // frame 10 falls on 10 + 8 / 2 = 14.
            const auto frameOf = [&](const char* mark) {
                return entry[0].get<int>() +
                       static_cast<int>(std::lround((action.marks.at(mark) - 1) / options.value("speed", 1.0)));
            };
            if (action.marks.contains("grab")) {
                const int frame = frameOf("grab");
                // The hand then reaches for the spot where the prop lies on the frame of the grab,
                // so the prop needs an "at".
                if (!options.contains("target"))
                    options["target"] = {Keys(prop->at("at"), 0).at(frame), Keys(prop->at("at"), 1).at(frame)};
                (*prop)["held"].push_back({frame, hand});
            }
            if (action.marks.contains("release")) {
                // With "to" the prop passes straight into another hand; otherwise the entry holds
                // null instead of a hand.
                const Json next = options.contains("to") ? Json(options["to"].get<std::string>() + ".handF") : Json();
                (*prop)["held"].push_back({frameOf("release"), next});
            }
        }
    }
    // Holders come first; the depth keeps everything at its place in the picture.
    std::ranges::stable_partition(
        things, [](const Json& thing) { return !thing.contains("held") && !thing.contains("bubble"); });
}

}  // namespace workshop
