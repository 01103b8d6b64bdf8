/*
 * Turns colour texts into numbers and back. Palette::color splits a text into a base and its steps
 * and applies these one after another; base() reads a hex value or looks a name up. A palette
 * entry is itself a colour text, so a lookup goes back into color(), and one name can build on
 * another.
 */
#include "workshop/color.h"

#include "workshop/fault.h"

#include <algorithm>
#include <cmath>

namespace workshop {

namespace {

int byteOf(double value) {
    return static_cast<int>(std::lround(std::clamp(value, 0.0, 1.0) * 255));
}

// The text must be a number to its last character: "0.5x" and an empty text both throw. `whole`
// serves the message.
double numberOf(const std::string& text, const std::string& whole) {
    char* end = nullptr;
    const double value = std::strtod(text.c_str(), &end);
    if (text.empty() || *end) throw Fault("colour '" + whole + "': '" + text + "' is no number");
    return value;
}

}  // namespace

Color Color::mixed(const Color& other, double amount) const {
    const auto mix = [amount](double from, double to) { return from + (to - from) * amount; };
    return {mix(red, other.red), mix(green, other.green), mix(blue, other.blue), mix(alpha, other.alpha)};
}

unsigned Color::rgb() const {
    return static_cast<unsigned>(byteOf(red) << 16 | byteOf(green) << 8 | byteOf(blue));
}

std::string Color::hex() const {
    char text[8];
    std::snprintf(text, sizeof text, "#%06x", rgb());
    return text;
}

void Palette::set(const Json& colors) {
    for (const auto& [name, color] : colors.items())
        if (color.is_string()) colors_[name] = color;
}

Color Palette::base(const std::string& name) const {
    if (name.size() == 7 && name[0] == '#' && name.find_first_not_of("0123456789abcdefABCDEF", 1) == name.npos) {
        const long value = std::strtol(name.c_str() + 1, nullptr, 16);
        return {(value >> 16 & 255) / 255.0, (value >> 8 & 255) / 255.0, (value & 255) / 255.0};
    }
    if (name == "none") return {0, 0, 0, 0};
    const auto found = colors_.find(name);
    if (found == colors_.end()) throw Fault("no colour '" + name + "' in the palette");
    if (found->second == name) throw Fault("colour '" + name + "' names itself");
    return color(found->second);
}

Color Palette::color(const std::string& text) const {
    size_t at = text.find_first_of("*+~@");
    Color color = base(text.substr(0, at));
    while (at != text.npos) {
        const size_t next = text.find_first_of("*+~@", at + 1);
        const std::string step = text.substr(at + 1, next == text.npos ? next : next - at - 1);
        if (text[at] == '~') {
            // In "leaf~mist:0.4" the step is "mist:0.4"; without a colon, half of the other colour
            // is mixed in. That one goes through base(), so it can't carry steps here, though its
            // palette entry may.
            const size_t colon = step.find(':');
            const double amount = colon == step.npos ? 0.5 : numberOf(step.substr(colon + 1), text);
            color = color.mixed(base(step.substr(0, colon)), amount);
        } else {
            const double amount = numberOf(step, text);
            // darker() takes the amount of black, while the text gives what remains: "leaf*0.8"
            // darkens by 0.2.
            color = text[at] == '*'   ? color.darker(1 - amount)
                    : text[at] == '+' ? color.lighter(amount)
                                      : color.faded(amount);
        }
        at = next;
    }
    return color;
}

}  // namespace workshop
