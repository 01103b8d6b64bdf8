#pragma once

#include <sstream>
#include <string>
#include <vector>

namespace stage {

/// Something that a player may not notice but a developer must: each is logged and kept for the tests.
struct Trouble {
    std::string kind;  ///< "file", "asset", "frame", "sound", "story" ...
    std::string text;
};

/// May be called from any thread.
void report(const std::string& kind, const std::string& text);
std::vector<Trouble> troubles();
void clearTroubles();

/// Joins its arguments into one text.
template <class... Parts>
std::string text(const Parts&... parts) {
    std::ostringstream out;
    (out << ... << parts);
    return out.str();
}

}  // namespace stage
