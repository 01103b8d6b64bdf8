#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <string>
#include <vector>

/// Where a bee can sit. The farther away, from 1 to 3, the smaller it is.
struct BeeLocation {
    stage::Point point;
    int level;
    bool isFree = true;

    double scale() const { return 1.3 - 0.3 * level; }
};

/// Flies now and then from one place to another. All bees share the list.
class Bee {
public:
    Bee(const std::string& clip, stage::Container* layer, BeeLocation& start, std::vector<BeeLocation>& locations);

private:
    stage::Story live();
    stage::Wait flyTo(BeeLocation& target);
    BeeLocation* findFreeLocation() const;

    stage::Clip* mc_;
    BeeLocation* location_;
    std::vector<BeeLocation>& locations_;
};
