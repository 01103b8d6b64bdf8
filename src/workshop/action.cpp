/*
 * Holds the resting values of a pose, blends poses, and builds actions from JSON. The table of
 * channels ties each name in the files to its enum value. Actions merges the shared folder's file
 * with the folder's own, and read() then builds one action on request, starting from the one it is
 * "like".
 */
#include "workshop/action.h"

#include "workshop/fault.h"

#include <algorithm>

namespace workshop {

namespace {

struct Known {
    const char* name;
    double rest;
};
// The order must be that of Channel, because the index is cast to the enum and back. `rest` is
// what a new Pose holds.
constexpr std::array<Known, static_cast<size_t>(Channel::count)> channels = {{
    {"hip.x", 0},      {"hip.y", 0},      {"lean", 0},        {"stretch", 1}, {"spin", 0},       {"rise", 0},
    {"head", 0},       {"face.x", 0},     {"face.y", 0},      {"look.x", 0},  {"look.y", 0},     {"eyes", 1},
    {"brow", 0},       {"frown", 0},      {"mouth", 0},       {"behind", 0},  {"handF.x", 0.16}, {"handF.y", 0.93},
    {"handB.x", 0.02}, {"handB.y", 0.95}, {"wristF", 0},      {"wristB", 0},  {"reachF", 0},     {"reachB", 0},
    {"footF.x", 0.14}, {"footF.y", 0},    {"footB.x", -0.12}, {"footB.y", 0}, {"toeF", 0},       {"toeB", 0},
}};

}  // namespace

Pose::Pose() {
    std::ranges::transform(channels, values_.begin(), &Known::rest);
}

Pose Pose::towards(const Pose& other, double part) const {
    Pose result;
    for (size_t i = 0; i < values_.size(); ++i)
        result.values_[i] = mixed(static_cast<Channel>(i), values_[i], other.values_[i], part);
    return result;
}

double mixed(Channel channel, double from, double to, double part) {
    // These two switch halfway: at 0.49 the old value still holds, at 0.5 the new one.
    if (channel == Channel::mouth || channel == Channel::behind) return part < 0.5 ? from : to;
    return from + (to - from) * eased(Way::smooth, std::min(1.0, part));
}

std::vector<Channel> channelsNamed(const std::string& name) {
    std::vector<Channel> found;
    // "handF" finds handF.x and handF.y, in that order; "handF.x" and "lean" find just themselves.
    for (size_t i = 0; i < channels.size(); ++i)
        if (const std::string known = channels[i].name; known == name || known == name + ".x" || known == name + ".y")
            found.push_back(static_cast<Channel>(i));
    if (found.empty()) throw Fault("a pose has no '" + name + "'");
    return found;
}

Actions::Actions(const Folder& folder) {
    // Shared actions come first, so one of the same name in the folder's own file replaces the
    // shared one whole, not field by field.
    if (folder.shared()) json_ = Actions(*folder.shared()).json_;
    if (const auto path = folder.path() / "actions.json"; std::filesystem::exists(path)) json_.update(readJson(path));
}

Action Actions::read(const std::string& name) const {
    if (!json_.contains(name)) {
        std::vector<std::string> known;
        for (const auto& [other, value] : json_.items()) known.push_back(other);
        throw Fault("no action '" + name + "'; there are " + joined(known));
    }
    return workshop::at("action '" + name + "'", [&] {
        const Json& source = json_[name];
        Action action;
        // The model is read in full first; each field missing below then keeps the model's value,
        // or the default without a model.
        if (source.contains("like")) action = read(source["like"]);
        action.frames = source.value("frames", action.frames);
        action.loop = source.value("loop", action.loop);
        action.posture = source.value("posture", action.posture);
        action.stride = source.value("stride", action.stride);
        action.blend = source.value("blend", action.blend);
        // A single number n makes both ends n, so only that frame is held; [8, 12] repeats from 8
        // to 12.
        if (const Json hold = source.value("hold", Json()); !hold.is_null()) {
            action.holdFrom = hold.is_array() ? hold.at(0) : hold;
            action.hold = hold.is_array() ? hold.at(1) : hold;
        }
        const Json marks = source.value("marks", Json::object()), keys = source.value("keys", Json::object());
        for (const auto& [mark, frame] : marks.items()) action.marks[mark] = frame;
        for (const auto& [key, values] : keys.items()) {
            const std::vector<Channel> named = channelsNamed(key);
            for (size_t axis = 0; axis < named.size(); ++axis) {
                // Keys inherited for this channel go first, so that a channel has one entry at
                // most. Channels not named here keep theirs.
                std::erase_if(action.keys, [&](const auto& known) { return known.first == named[axis]; });
                action.keys.emplace_back(named[axis], Keys(values, axis));
            }
        }
        return action;
    });
}

}  // namespace workshop
