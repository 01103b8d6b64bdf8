#pragma once

/// For each kind of finished work a text that changes with the code that does it, and with no other. What the kit cuts
/// is part of a drawing already. marks.cmake says which files belong to which mark.
namespace workshop::marks {

extern const char *const pixels, *const packing, *const films, *const effects, *const music;

}  // namespace workshop::marks
