#pragma once

#include "game/places/village/lakeside.h"

class Coast;
class Village;

/// A day on the lake. Everybody in the village wants something that somebody else has, and only the chief's salt wakes
/// the old stone that opens the way on.
class Game : public LakesideLevel {
public:
    Game();

    Coast* coast = nullptr;
    Village* village = nullptr;

    /// Where the bubbles of what he thinks lie, from him.
    static constexpr stage::Point heroThinks{-272, -472};

    /// What is too large for his bag: he carries it in his hands, and can neither open doors nor take anything else.
    enum class Load { nothing, emptyBucket, fullBucket, fish, pumpkin };
    /// The fish and the pumpkin are in his inventory, too. Both are told before he's shown again after a clip.
    void carry(Load load);
    void putDown(Load load);
    bool carries(Load load) const;
    bool handsFree() const;

private:
    void init() override;
    void cheat(int key) override;
    Load inHands() const;
    void showLoad();

    Load bucket_ = Load::nothing;
};
