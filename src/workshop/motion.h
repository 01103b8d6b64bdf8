#pragma once

#include "workshop/color.h"

#include <functional>
#include <string>
#include <vector>

namespace workshop {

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

/// How far one has come on the way from one key to the next; part from 0 to 1.
double eased(const std::string& way, double part);

/// The value of a list of keys at any time, of which `channel` says which number of a pair is meant.
double valueAt(const Json& keys, double frame, int channel = 0);

}  // namespace workshop
