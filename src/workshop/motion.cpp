/*
 * Turns descriptions of motion in JSON into one number per frame, and such numbers back into few
 * keys. Keys finds the two keys around a frame and lets eased() say how far the value has come
 * between them. Track::read samples Keys on every frame and adds waves and shakes on top.
 * Track::keys and Track::steps go the other way, for smooth values and for whole numbers. Frames
 * count from 1 throughout, so frame 1 lies at index 0.
 */
#include "workshop/motion.h"

#include "workshop/fault.h"
#include "workshop/random.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <numbers>

namespace workshop {

namespace {

// The order must be that of the enum Way, because wayNamed turns the position of a name into the
// value.
constexpr std::array<const char*, 9> wayNames = {"smooth", "linear", "hold",   "in",     "out",
                                                 "back",   "windup", "bounce", "elastic"};

// Adding no decimals isn't all: -0.004 with two decimals rounds to negative zero, which the last
// line turns into plain 0.
double rounded(double value, int decimals) {
    const double step = std::pow(10, decimals), result = std::round(value * step) / step;
    return result == 0 ? 0 : result;
}

// Starts and ends without speed; a quarter of the time gives 0.156 of the way. Track::keys tests
// its soft keys with the same curve.
double smoothPart(double t) {
    return t * t * (3 - 2 * t);
}

}  // namespace

Way wayNamed(const std::string& name) {
    const auto found = std::ranges::find(wayNames, name);
    if (found != wayNames.end()) return static_cast<Way>(found - wayNames.begin());
    throw Fault("no way '" + name + "' between keys; there are " + joined({wayNames.begin(), wayNames.end()}));
}

// Every way begins at 0 and ends at 1, so that neighbouring stretches meet at their key. In
// between, back rises to about 1.07 and windup falls to about -0.07.
double eased(Way way, double t) {
    switch (way) {
        case Way::smooth:
            return smoothPart(t);
        case Way::linear:
            return t;
        case Way::hold:
            return t >= 1 ? 1 : 0;
        case Way::in:
            return t * t * t;
        case Way::out:
            return 1 - std::pow(1 - t, 3);
        case Way::back:
            return 1 + 2.4 * std::pow(t - 1, 3) + 1.4 * std::pow(t - 1, 2);  // beyond the aim and back
        case Way::windup:
            return t * t * (2.4 * t - 1.4);  // first the other way
        case Way::bounce:
            // Three parabolas that meet at 1 where t is 0.55 and 0.82. The value falls back to
            // 0.84 at 0.685 and to 0.96 at 0.91; a change to one number breaks the joints.
            if (t < 0.55) return std::pow(t / 0.55, 2);
            if (t < 0.82) return 1 - 0.16 * (1 - std::pow((t - 0.685) / 0.135, 2));
            return 1 - 0.04 * (1 - std::pow((t - 0.91) / 0.09, 2));
        case Way::elastic:
            // The swing hasn't quite died away at 1, where the formula gives about 1.001, so the
            // ends are returned as they are.
            if (t <= 0 || t >= 1) return t;
            return 1 + std::pow(2, -9 * t) * std::sin((t * 8 - 0.75) * 2 * std::numbers::pi / 3);
    }
    return t;
}

Keys::Keys(const Json& source, size_t axis) {
    // Takes the number at `axis` of a pair, or a single number for any axis; true and false become
    // 1 and 0.
    const auto number = [axis](const Json& value) {
        const Json& one = value.is_array() ? value.at(axis) : value;
        return one.is_boolean() ? one.get<bool>() : one.get<double>();
    };
    // Anything but a list of lists is one value for all frames, so a bare pair such as [3, 4] is a
    // constant and no key. An empty list goes on and ends in the fault below.
    if (!source.is_array() || (!source.empty() && !source[0].is_array())) {
        keys_ = {{1, number(source), Way::hold}};
        return;
    }
    for (const Json& key : source) {
        if (!key.is_array() || key.size() < 2 || !key[0].is_number())
            throw Fault("a key is [frame, value] or [frame, value, way], not " + key.dump());
        const double frame = key[0];
        // Strictly rising frames are what the search in at() needs, and they keep the length
        // between two neighbouring keys above zero.
        if (frame <= (keys_.empty() ? 0 : keys_.back().frame))
            throw Fault("keys must rise from frame 1 on; " + key.dump() + " doesn't");
        keys_.push_back({frame, number(key[1]), key.size() > 2 ? wayNamed(key[2]) : Way::smooth});
    }
    if (keys_.empty()) throw Fault("no keys");
}

// Without a loop the first and last values hold outside the keys. With a loop of 20 and keys on
// frames 5 and 15, frame 2 lies between the last and the first: the length is 5 - 15 + 20 = 10,
// and 2 - 15 + 20 = 7 of it have passed. The loop must be longer than the span of the keys.
double Keys::at(double frame, double loop) const {
    const auto next = std::ranges::upper_bound(keys_, frame, {}, &Key::frame);
    if (keys_.size() == 1 || (loop == 0 && next == keys_.begin())) return keys_.front().value;
    if (loop == 0 && next == keys_.end()) return keys_.back().value;
    const bool around = next == keys_.begin() || next == keys_.end();
    const Key &from = around ? keys_.back() : *(next - 1), &to = around ? keys_.front() : *next;
    const double length = to.frame - from.frame + (around ? loop : 0), since = frame - from.frame;
    return from.value + (to.value - from.value) * eased(from.way, (since < 0 ? since + loop : since) / length);
}

Track Track::read(const Json& source, int frames) {
    if (source.is_number()) return Track(source.get<double>());
    // An object without "keys" starts from 0, so that a wave or a shake can stand alone.
    const Keys keys(source.is_object() ? source.value("keys", Json(0)) : source);
    Track track(std::vector<double>(static_cast<size_t>(frames)));
    const auto eachFrame = [&](const auto& value) {
        for (int frame = 1; frame <= frames; ++frame) track.values_[static_cast<size_t>(frame - 1)] += value(frame);
    };
    eachFrame([&](int frame) { return keys.at(frame); });
    if (!source.is_object()) return track;
    for (const auto& [name, value] : source.items()) {
        if (name == "keys") continue;
        if (name == "wave") {  // [lowest, highest, frames of one wave, where it starts from 0 to 1]
            const double low = value.at(0), high = value.at(1), length = value.at(2),
                         start = value.size() > 3 ? value[3].get<double>() : 0;
            // [0, 10, 20] gives 0 on frame 1 and 10 on frame 11. A start of 0.5 begins at the
            // highest value instead.
            eachFrame([&](int frame) {
                return low +
                       (high - low) * (0.5 - 0.5 * std::cos(2 * std::numbers::pi * ((frame - 1) / length + start)));
            });
        } else if (name == "shake") {  // [how far, frames between changes, from frame, to frame]
            const double far = value.at(0), step = value.at(1);
            const int from = value.size() > 2 ? value[2].get<int>() : 1,
                      to = value.size() > 3 ? value[3].get<int>() : frames;
            eachFrame([&](int frame) {
                // The shake is zero on its first and last frame, so it leaves the motion around it
                // without a jump.
                if (frame <= from || frame >= to) return 0.0;
                const double place = (frame - from) / step;
                // The knot's number is the seed, so both neighbours of a frame can be found
                // without a list. Knot 0 is still, which lets the shake grow from rest.
                const auto knot = [&](double at) {
                    return at <= 0 ? 0 : Random(static_cast<std::uint64_t>(at) + 99).between(-far, far);
                };
                // The last four frames fade out: two frames before the end, half the shake is
                // left.
                const double rest = std::min(1.0, (to - frame) / 4.0), part = place - std::floor(place);
                return rest * (knot(std::floor(place)) * (1 - part) + knot(std::floor(place) + 1) * part);
            });
        } else {
            throw Fault("no motion '" + name + "'; there are keys, wave and shake");
        }
    }
    return track;
}

void Track::change(int frames, const std::function<double(double value, int frame)>& how) {
    // The new values are built aside because at() still reads the old ones. A constant becomes a
    // full list here.
    std::vector<double> values(static_cast<size_t>(frames));
    for (int frame = 1; frame <= frames; ++frame) values[static_cast<size_t>(frame - 1)] = how(at(frame), frame);
    values_ = std::move(values);
}

Json Track::keys(double tolerance, int decimals) const {
    const auto value = [&](size_t i) { return rounded(values_[i], decimals); };
    const auto [low, high] = std::ranges::minmax(values_);
    // More than one value is certain after this line, so `last` is at least 1.
    if (high - low <= tolerance) return value(0);
    Json keys = Json::array();
    const size_t last = values_.size() - 1;
    // Compares the curve between two rounded keys with the unrounded values on the frames between
    // them. The keys themselves aren't tested, so `decimals` must be fine enough for the
    // tolerance.
    const auto fits = [&](size_t from, size_t to, bool soft) {
        const double a = value(from), b = value(to);
        for (size_t i = from + 1; i < to; ++i) {
            const double t = static_cast<double>(i - from) / static_cast<double>(to - from);
            if (std::abs(a + (b - a) * (soft ? smoothPart(t) : t) - values_[i]) > tolerance) return false;
        }
        return true;
    };
    for (size_t from = 0; from < last;) {
        // The longest way that one key can go, straight or smooth, found in doubling and then halving steps.
        const auto farthest = [&](bool soft) {
            // The next frame always fits, as nothing lies between. If all fits up to index 20,
            // `good` grows from 0 through 1, 2, 4, 8 to 16, and the halving adds the last 4.
            size_t good = from + 1, step = 1;
            while (good + step <= last && fits(from, good + step, soft)) good += step, step *= 2;
            for (; step > 0; step /= 2)
                if (good + step <= last && fits(from, good + step, soft)) good += step;
            return good;
        };
        // On a tie the straight key wins, as it needs no third number. The 2 marks a smooth key in
        // the output and isn't the position in Way, where smooth is 0.
        const size_t straight = farthest(false), soft = farthest(true);
        if (soft > straight)
            keys.push_back({from + 1, value(from), 2});
        else
            keys.push_back({from + 1, value(from)});
        from = std::max(soft, straight);
    }
    keys.push_back({last + 1, value(last)});
    return keys;
}

Json Track::steps() const {
    Json keys = Json::array();
    // Only a change of the rounded value makes a key: 1.2, 1.4, 2.6 becomes [1, 1, 0] and [3, 3,
    // 0]. A single key shrinks to its number.
    for (size_t i = 0; i < values_.size(); ++i)
        if (const long value = std::lround(values_[i]); keys.empty() || keys.back()[1] != value)
            keys.push_back({i + 1, value, 0});
    return keys.size() == 1 ? keys[0][1] : keys;
}

}  // namespace workshop
