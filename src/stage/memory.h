#pragma once

namespace stage {

/// Gives memory that is no longer used back to the system, which takes some milliseconds: for moments when nothing
/// moves.
void returnMemory();

}  // namespace stage
