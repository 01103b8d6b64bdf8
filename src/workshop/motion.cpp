#include "workshop/motion.h"

#include "workshop/fault.h"
#include "workshop/random.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace workshop {

namespace {

double numberOf(const Json& value, int channel) {
    if (value.is_array()) return value.at(static_cast<size_t>(channel)).get<double>();
    return value.is_boolean() ? value.get<bool>() : value.get<double>();
}

double rounded(double value, int decimals) {
    const double step = std::pow(10, decimals), result = std::round(value * step) / step;
    return result == 0 ? 0 : result;
}

double smoothPart(double t) {
    return t * t * (3 - 2 * t);
}

}  // namespace

double eased(const std::string& way, double t) {
    if (way == "smooth") return smoothPart(t);
    if (way == "linear") return t;
    if (way == "hold") return t >= 1 ? 1 : 0;
    if (way == "in") return t * t * t;
    if (way == "out") return 1 - std::pow(1 - t, 3);
    if (way == "back") return 1 + 2.4 * std::pow(t - 1, 3) + 1.4 * std::pow(t - 1, 2);  // beyond the aim and back
    if (way == "windup") return t * t * (2.4 * t - 1.4);                                // first the other way
    if (way == "bounce") {
        if (t < 0.55) return std::pow(t / 0.55, 2);
        if (t < 0.82) return 1 - 0.16 * (1 - std::pow((t - 0.685) / 0.135, 2));
        return 1 - 0.04 * (1 - std::pow((t - 0.91) / 0.09, 2));
    }
    if (way == "elastic")
        return t <= 0 ? 0 : t >= 1 ? 1 : 1 + std::pow(2, -9 * t) * std::sin((t * 8 - 0.75) * 2 * std::numbers::pi / 3);
    throw Fault("no way '" + way +
                "' between keys; there are smooth, linear, hold, in, out, back, windup, bounce and elastic");
}

double valueAt(const Json& keys, double frame, int channel) {
    if (!keys.is_array() || keys.empty() || !keys[0].is_array()) return numberOf(keys, channel);
    size_t next = 0;
    while (next < keys.size() && keys[next].at(0).get<double>() <= frame) ++next;
    if (next == 0) return numberOf(keys[0].at(1), channel);
    const Json& from = keys[next - 1];
    if (next == keys.size()) return numberOf(from.at(1), channel);
    const double start = from[0], end = keys[next][0];
    const double a = numberOf(from.at(1), channel), b = numberOf(keys[next].at(1), channel);
    return a +
           (b - a) * eased(from.size() > 2 ? from[2].get<std::string>() : "smooth", (frame - start) / (end - start));
}

Track Track::read(const Json& source, int frames) {
    if (source.is_number()) return Track(source.get<double>());
    const Json keys = source.is_object() ? source.value("keys", Json(0)) : source;
    if (keys.is_array()) {
        double last = 0;
        for (const Json& key : keys) {
            if (!key.is_array() || key.size() < 2 || !key[0].is_number())
                throw Fault("a key is [frame, value] or [frame, value, way], not " + key.dump());
            if (key[0].get<double>() <= last) throw Fault("keys must rise from frame 1 on; " + key.dump() + " doesn't");
            last = key[0];
        }
        if (keys.empty()) throw Fault("no keys");
    }
    Track track(std::vector<double>(static_cast<size_t>(frames)));
    const auto eachFrame = [&](const auto& value) {
        for (int frame = 1; frame <= frames; ++frame) track.values_[static_cast<size_t>(frame - 1)] += value(frame);
    };
    eachFrame([&](int frame) { return valueAt(keys, frame); });
    if (!source.is_object()) return track;
    for (const auto& [name, value] : source.items()) {
        if (name == "keys") continue;
        if (name == "wave") {  // [lowest, highest, frames of one wave, where it starts from 0 to 1]
            const double low = value.at(0), high = value.at(1), length = value.at(2),
                         start = value.size() > 3 ? value[3].get<double>() : 0;
            eachFrame([&](int frame) {
                return low +
                       (high - low) * (0.5 - 0.5 * std::cos(2 * std::numbers::pi * ((frame - 1) / length + start)));
            });
        } else if (name == "shake") {  // [how far, frames between changes, from frame, to frame]
            const double far = value.at(0), step = value.at(1);
            const int from = value.size() > 2 ? value[2].get<int>() : 1,
                      to = value.size() > 3 ? value[3].get<int>() : frames;
            eachFrame([&](int frame) {
                if (frame <= from || frame >= to) return 0.0;
                const double place = (frame - from) / step;
                const auto knot = [&](double at) {
                    return at <= 0 ? 0 : Random(static_cast<std::uint64_t>(at) + 99).between(-far, far);
                };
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
    std::vector<double> values(static_cast<size_t>(frames));
    for (int frame = 1; frame <= frames; ++frame) values[static_cast<size_t>(frame - 1)] = how(at(frame), frame);
    values_ = std::move(values);
}

Json Track::keys(double tolerance, int decimals) const {
    const auto value = [&](size_t i) { return rounded(values_[i], decimals); };
    const auto [low, high] = std::ranges::minmax(values_);
    if (high - low <= tolerance) return value(0);
    Json keys = Json::array();
    const size_t last = values_.size() - 1;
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
            size_t good = from + 1, step = 1;
            while (good + step <= last && fits(from, good + step, soft)) good += step, step *= 2;
            for (; step > 0; step /= 2)
                if (good + step <= last && fits(from, good + step, soft)) good += step;
            return good;
        };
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
    for (size_t i = 0; i < values_.size(); ++i)
        if (const long value = std::lround(values_[i]); keys.empty() || keys.back()[1] != value)
            keys.push_back({i + 1, value, 0});
    return keys.size() == 1 ? keys[0][1] : keys;
}

}  // namespace workshop
