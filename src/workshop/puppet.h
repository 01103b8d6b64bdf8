#pragma once

#include "workshop/clip.h"

namespace workshop {

/// Lets actors' actions with props tell the props who holds them, and puts things that are held behind their holders.
void prepareStory(const Folder& folder, std::vector<Json>& things);

/// Adds a puppet that plays its part. See art/README.md for rigs, actions and stories.
void addActor(Scene& scene, const Json& thing, double depth);

/// A speech or thought bubble with pictograms.
void addBubble(Scene& scene, const Json& thing, double depth);

}  // namespace workshop
