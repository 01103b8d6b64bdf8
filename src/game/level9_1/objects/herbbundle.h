#pragma once

#include "game/level9_1/objects/herbs.h"
#include "stage/clip.h"

#include <functional>

/// The open bundle: five pockets that show what is in them.
class HerbBundle : public stage::Container {
public:
    /// With `onTap` the pockets can be tapped.
    explicit HerbBundle(Herbs& herbs, const std::function<void(Herb)>& onTap = nullptr);
};
