#pragma once

#include "workshop/drawing.h"
#include "workshop/motion.h"

#include <array>
#include <map>
#include <string>
#include <utility>
#include <vector>

namespace workshop {

/// Everything that a pose can say; art/README.md explains it.
enum class Channel {
    hipX,
    hipY,
    lean,
    stretch,
    spin,
    rise,
    head,
    faceX,
    faceY,
    lookX,
    lookY,
    eyes,
    brow,
    frown,
    mouth,
    behind,
    handFX,
    handFY,
    handBX,
    handBY,
    wristF,
    wristB,
    reachF,
    reachB,
    footFX,
    footFY,
    footBX,
    footBY,
    toeF,
    toeB,
    count
};

class Pose {
public:
    Pose();  ///< at rest
    double& operator[](Channel channel) { return values_[static_cast<size_t>(channel)]; }
    double operator[](Channel channel) const { return values_[static_cast<size_t>(channel)]; }
    /// This pose, or the other one, or one between them; part from 0 to 1.
    Pose towards(const Pose& other, double part) const;

private:
    std::array<double, static_cast<size_t>(Channel::count)> values_;
};

/// Some channels have no values in between.
double mixed(Channel channel, double from, double to, double part);
/// The channels of a name, as "handF" (a pair) or "handF.x".
std::vector<Channel> channelsNamed(const std::string& name);

/// What a puppet can do.
struct Action {
    int frames = 1;
    bool loop = false;
    bool posture = false;        ///< lasts until the next one; else a gesture over the posture
    int hold = 0, holdFrom = 0;  ///< the frame on which it can wait; from `holdFrom` to it, it repeats meanwhile
    double stride = 132;         ///< pixels that one turn of a walk covers, at full size
    int blend = 7;               ///< frames from the posture before it
    std::vector<std::pair<Channel, Keys>> keys;
    std::map<std::string, int> marks;

    double at(const Keys& one, double frame) const { return one.at(frame, loop ? frames : 0); }
};

/// The actions of a folder and of "shared".
class Actions {
public:
    explicit Actions(const Folder& folder);
    Action read(const std::string& name) const;
    const Json& json() const { return json_; }

private:
    Json json_ = Json::object();
};

}  // namespace workshop
