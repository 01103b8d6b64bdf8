/*
 * Works out a value at any frame from a few keys, and reads such keys from JSON. A lone number or
 * a single key becomes a constant, for which no keys are kept.
 */
#include "stage/channel.h"

#include <algorithm>
#include <nlohmann/json.hpp>
#include <stdexcept>
#include <string>

namespace stage {

Channel::Channel(std::vector<Key> keys) : constant_(keys.empty() ? 0 : keys.front().value), keys_(std::move(keys)) {
    if (keys_.size() == 1) keys_.clear();
}

// Before the first key its value holds, after the last key that one's. Between 0 at frame 1 and 50
// at frame 11, frame 6 gives 25 in a linear course; frame 3 gives 10, or 5.2 if smooth.
double Channel::at(int frame) const {
    if (keys_.empty()) return constant_;
    const auto next =
        std::upper_bound(keys_.begin(), keys_.end(), frame, [](int f, const Key& key) { return f < key.frame; });
    if (next == keys_.begin()) return next->value;
    const Key& last = next[-1];
    if (next == keys_.end() || last.next == KeyCurve::hold) return last.value;
    double part = static_cast<double>(frame - last.frame) / (next->frame - last.frame);
    if (last.next == KeyCurve::smooth) part = part * part * (3 - 2 * part);
    return last.value + (next->value - last.value) * part;
}

Channel Channel::read(const nlohmann::json& part, const char* name, double standard) {
    const auto json = part.find(name);
    if (json == part.end()) return standard;
    if (json->is_number()) return json->get<double>();
    std::vector<Channel::Key> keys;
    for (const nlohmann::json& k : *json) {
        // Without a third element the course is linear; numbers outside 0 to 2 are clamped.
        const int curve = k.size() > 2 ? k.at(2).get<int>() : 1;
        keys.push_back({k.at(0).get<int>(), k.at(1).get<double>(), static_cast<KeyCurve>(std::clamp(curve, 0, 2))});
        // at() searches by halves and divides by the distance of two frames, so they must strictly
        // rise.
        if (keys.size() > 1 && keys.back().frame <= keys[keys.size() - 2].frame)
            throw std::runtime_error(std::string("the frames of \"") + name + "\" don't rise at " +
                                     std::to_string(keys.back().frame));
    }
    return Channel(std::move(keys));
}

}  // namespace stage
