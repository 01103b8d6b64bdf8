#pragma once

#include "workshop/color.h"

#include <string>
#include <vector>

/// Recurring things, drawn by code: each call gives one SVG.
namespace workshop::kit {

/// `call` holds "kit": the thing's name, and its parameters. An unknown parameter is a fault.
std::string draw(const Json& call, const Palette& palette);

/// The colours that every folder starts from.
const Palette& standardPalette();

/// All things with their parameters, defaults and meanings, as a page of Markdown for art/KIT.md.
std::string manual();
std::vector<std::string> names();
/// The words that a thing's parameter can take, for instance all kinds of tree.
std::vector<std::string> choices(const std::string& name, const std::string& parameter);

}  // namespace workshop::kit
