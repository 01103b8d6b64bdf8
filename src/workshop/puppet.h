#pragma once

#include "workshop/clip.h"

namespace workshop {

/// Adds a puppet that plays its part. See art/README.md for rigs, actions and stories.
void addActor(Scene& scene, const Json& thing, double depth);

/// A speech or thought bubble with pictograms.
void addBubble(Scene& scene, const Json& thing, double depth);

/// All puppets and actions of a folder and of "shared", as chapters of art/KIT.md.
std::string actorsManual(const Folder& folder);

}  // namespace workshop
