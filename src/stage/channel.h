#pragma once

#include <cstdint>
#include <nlohmann/json_fwd.hpp>
#include <vector>

namespace stage {

enum class KeyCurve : std::uint8_t { hold, linear, smooth };

/// One value of a part over the frames of a timeline: only the frames at which it changes its course are kept.
class Channel {
public:
    struct Key {
        int frame;  ///< 1 is the first
        double value;
        KeyCurve next;  ///< how it goes on to the next key
    };
    Channel(double constant = 0) : constant_(constant) {}
    explicit Channel(std::vector<Key> keys);
    /// As a timeline's file gives it: a number, or keys [frame, value, curve].
    static Channel read(const nlohmann::json& part, const char* name, double standard);
    double at(int frame) const;
    bool constant() const { return keys_.empty(); }

private:
    double constant_ = 0;
    std::vector<Key> keys_;
};

}  // namespace stage
