#pragma once

#include "workshop/clip.h"
#include "workshop/store.h"

namespace workshop {

/// What a film sounds like, from its beginning: two channels of floats at 44100 Hz.
struct FilmSound {
    std::vector<float> left, right;
};

/// One of the film's scenes, from 1.
Clip makeScene(const Folder& folder, const Json& film, size_t number);

/// Makes an MP4 file of a film's source: scenes that are clips, one after the other. `sound` is asked for only when
/// the film isn't in the store; `soundRecipe` says all that it depends on.
Bytes makeFilm(const Folder& folder, const Json& source, Store& store, const std::string& soundRecipe,
               const std::function<FilmSound()>& sound);

}  // namespace workshop
