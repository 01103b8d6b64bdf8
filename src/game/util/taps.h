#pragma once

#include <utility>

/// The taps on something that follows each with a movement, such as a dial. Those that come while it moves aren't lost:
/// it makes up for them afterwards.
///
///     if (taps.add()) play(turn());                                    // at each tap
///     while (const int steps = taps.take()) co_await turnBy(steps);    // in turn()
class Taps {
public:
    /// A tap for a step, or for one back. True if the thing rests: now it has to move.
    bool add(int step = 1) {
        open_ += step;
        return !std::exchange(moves_, true);
    }
    /// What it hasn't followed yet; after 0 it rests.
    int take() {
        moves_ = open_ != 0;
        return std::exchange(open_, 0);
    }
    bool moves() const { return moves_; }

private:
    int open_ = 0;
    bool moves_ = false;
};
