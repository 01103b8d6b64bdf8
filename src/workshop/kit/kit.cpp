/*
 * Finds a thing by its name in a fixed list of chapters, runs its draw function on a fresh Cut and
 * returns the SVG. The manual and the lists of choices come from the same draw functions: they are
 * run with an empty call, and what they asked for is read back. So there is no second list of
 * parameters to maintain, but one that is asked for only in a branch that the defaults don't take
 * won't show up.
 */
#include "workshop/kit/kit.h"

#include "workshop/fault.h"
#include "workshop/kit/cut.h"

#include <vector>

namespace workshop::kit {

namespace {

struct Chapter {
    const char* title;
    // A reference, not a copy: the vectors are globals of other files, and a copy made before they
    // are initialized would stay empty.
    const std::vector<Thing>& things;
};

const std::vector<Chapter>& chapters() {
    static const std::vector<Chapter> all = {{"Plants", natureThings},
                                             {"Land, water and sky", landThings},
                                             {"Buildings and furniture", builtThings},
                                             {"Machines", machineThings},
                                             {"Paper, signs and pictograms", signThings},
                                             {"Light and air", lightThings},
                                             {"Bodies", bodyThings},
                                             {"Creatures", creatureThings}};
    return all;
}

// The first match in chapter order wins, so a name used twice would hide the later thing.
const Thing& find(const std::string& name) {
    for (const Chapter& chapter : chapters())
        for (const Thing& thing : chapter.things)
            if (name == thing.name) return thing;
    throw Fault("the kit has no such thing; see art/KIT.md");
}

}  // namespace

std::string draw(const Json& source, const Palette& palette) {
    Call call(source, palette);
    Cut cut;
    find(source.at("kit")).draw(call, cut);
    // Must follow the drawing: only then has the thing asked for all its parameters, so that a
    // name left over can be told from a known one.
    call.close();
    return cut.svg();
}

const Palette& standardPalette() {
    // Built once, on first use, and kept until the program ends, as a Call holds on to its palette
    // by reference. Draw functions name these colours in their defaults, such as leaf*0.8, so a
    // name can't be dropped here alone.
    static const Palette palette = [] {
        Palette colors;
        colors.set({{"sky", "#5f7f98"},    {"horizon", "#f3cf9f"}, {"mist", "#c9cfc8"},   {"far", "#8fa6a6"},
                    {"mid", "#587a78"},    {"near", "#2f4c4e"},    {"dark", "#16262c"},   {"leaf", "#4f7a56"},
                    {"leaf2", "#7d9a58"},  {"bark", "#4a3b36"},    {"earth", "#5a4a40"},  {"stone", "#6f7a7c"},
                    {"water", "#4f8390"},  {"metal", "#77878b"},   {"rust", "#a1603f"},   {"wood", "#8a6242"},
                    {"brick", "#94584a"},  {"plaster", "#cdbfa3"}, {"glass", "#9fc4c4"},  {"light", "#ffcf7a"},
                    {"accent", "#e2703a"}, {"paper", "#f1e6cf"},   {"ink", "#2b2a33"},    {"on", "#8fe08a"},
                    {"off", "#e2503f"},    {"cold", "#7fd0e6"},    {"magic", "#b48be6"},  {"skin", "#f0c39c"},
                    {"red", "#cf4a3c"},    {"orange", "#e58a3a"},  {"yellow", "#f0c24b"}, {"green", "#6aa657"},
                    {"blue", "#4a86b8"},   {"purple", "#8a63b0"},  {"white", "#fbf6ea"},  {"black", "#15161c"}});
        return colors;
    }();
    return palette;
}

namespace {

// Makes a whole drawing and throws it away; only the record of questions is kept.
std::vector<Dials::Asked> parametersOf(const Thing& thing) {
    const Json call = Json::object();
    Call asked(call, standardPalette());
    Cut cut;
    thing.draw(asked, cut);
    return asked.asked();
}

}  // namespace

std::string manual() {
    std::string text =
        "# The kit\n\nWritten by `workshop manual`; don't edit it. Every parameter can be left out; then it's the "
        "value behind `=`, or the first of its words. Sizes are pixels; colours are palette names or "
        "texts as "
        "art/README.md explains. `seed` works for all.\n";
    for (const Chapter& chapter : chapters()) {
        text += std::string("\n## ") + chapter.title + "\n";
        for (const Thing& thing : chapter.things) {
            text += std::string("\n### ") + thing.name + "\n" + thing.about + "\n\n";
            for (const Dials::Asked& asked : parametersOf(thing)) {
                if (asked.name == "seed" || asked.name == "kit") continue;
                text += "- `" + asked.name + "`";
                // Choices a and b with the meaning m are written as ": a, b; m", a fallback of 5
                // as " = 5: m".
                for (size_t i = 0; i < asked.choices.size(); ++i) text += (i ? ", " : ": ") + asked.choices[i];
                if (asked.choices.empty()) text += " = " + asked.fallback;
                if (!asked.about.empty()) text += (asked.choices.empty() ? ": " : "; ") + asked.about;
                text += "\n";
            }
        }
    }
    return text;
}

std::vector<std::string> names() {
    std::vector<std::string> all;
    for (const Chapter& chapter : chapters())
        for (const Thing& thing : chapter.things) all.emplace_back(thing.name);
    return all;
}

// An unknown thing is a fault, but an unknown parameter gives an empty list, just like one that
// takes no fixed words.
std::vector<std::string> choices(const std::string& name, const std::string& parameter) {
    for (const Dials::Asked& asked : parametersOf(find(name)))
        if (asked.name == parameter) return asked.choices;
    return {};
}

}  // namespace workshop::kit
