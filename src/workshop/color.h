#pragma once

#include "workshop/dials.h"

#include <map>
#include <string>

namespace workshop {

struct Color {
    double red = 0, green = 0, blue = 0, alpha = 1;  ///< 0 to 1

    Color mixed(const Color& other, double amount) const;  ///< 0 gives this colour, 1 the other
    Color lighter(double amount) const { return mixed({1, 1, 1, alpha}, amount); }
    Color darker(double amount) const { return mixed({0, 0, 0, alpha}, amount); }
    Color faded(double newAlpha) const { return {red, green, blue, newAlpha}; }
    std::string hex() const;  ///< "#rrggbb", for SVG
    unsigned rgb() const;     ///< 0xRRGGBB
};

/// The few colours of a level, by name. A colour text is a name or "#rrggbb", and may go on with steps, done from left
/// to right: "leaf*0.8" darker, "leaf+0.2" lighter, "leaf~mist:0.4" mixed with another colour, "leaf@0.5" see-through.
/// "none" is no colour at all.
class Palette {
public:
    void set(const Json& colors);  ///< adds names, and replaces those that it knows
    Color color(const std::string& text) const;
    const std::map<std::string, std::string>& names() const { return colors_; }

private:
    Color base(const std::string& name) const;
    std::map<std::string, std::string> colors_;
};

}  // namespace workshop
