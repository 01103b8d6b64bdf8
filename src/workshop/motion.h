#pragma once

#include "workshop/color.h"

#include <functional>
#include <string>
#include <vector>

namespace workshop {

/// How a value goes on from one key to the next.
enum class Way { smooth, linear, hold, in, out, back, windup, bounce, elastic };
Way wayNamed(const std::string& name);
double eased(Way way, double part);  ///< how far it has come; part from 0 to 1

/// A value that is given on some frames: [frame, value, way to the next], ... or a single number for all.
class Keys {
public:
    /// Values may be pairs, of which `axis` says which number is meant.
    explicit Keys(const Json& source, size_t axis = 0);
    /// With `loop` frames in a turn, the last key goes on to the first.
    double at(double frame, double loop = 0) const;

private:
    struct Key {
        double frame, value;
        Way way;
    };
    std::vector<Key> keys_;
};

/// One value over the frames of a clip. A single number stands for all frames.
class Track {
public:
    Track(double constant = 0) : values_{constant} {}
    explicit Track(std::vector<double> values) : values_(std::move(values)) {}

    /// Reads a number, a list of keys [frame, value, way to the next], or {"keys", "wave", "shake"}, which add up.
    /// Frames count from 1.
    static Track read(const Json& source, int frames);

    double at(int frame) const { return values_.size() == 1 ? values_[0] : values_[static_cast<size_t>(frame - 1)]; }
    bool constant() const { return values_.size() == 1; }
    void change(int frames, const std::function<double(double value, int frame)>& how);
    /// As the game's clips have it: a number, or as few keys as stay within `tolerance` on every frame.
    Json keys(double tolerance, int decimals) const;
    Json steps() const;  ///< the same for whole numbers, which change at once

private:
    std::vector<double> values_;
};

}  // namespace workshop
