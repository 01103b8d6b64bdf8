#pragma once

namespace stage {

/// Left to itself the allocator keeps the largest picture that each loading thread has ever had. To be called before
/// there are other threads.
void keepMemorySmall();
/// Gives memory that is no longer used back to the system, which takes some milliseconds: for moments when nothing
/// moves.
void returnMemory();

}  // namespace stage
