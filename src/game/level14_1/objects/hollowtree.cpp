/*
 * Fades the tree's dark inside in over the scene and out again, and moves the swimmer to another
 * parent meanwhile; leave needs an enter before it, which remembers the parent he goes back to.
 */
#include "game/level14_1/objects/hollowtree.h"

#include "engine/util.h"
#include "game/core/level.h"
#include "game/level14_1/objects/swimmer.h"
#include "game/level14_1/scene.h"

using stage::Story;

static constexpr double enterTime = 1.5, leaveTime = 0.8;
static constexpr stage::Point wayIn{30, 15};

HollowTree::HollowTree(stage::Container* layer) : inside_(getGafMovieClip("gaf_inside_tree")) {
    layer->add(this);
    auto* black = add(make<stage::Quad>(scene::width, scene::height, 0));
    black->setPosition(-50, -50);
    add(inside_);
    auto* dark = add(getImage("aqua_over_black", "texture_atlas"));
    dark->setScale(4);
    touchable = visible = false;
}

Story HollowTree::enter(Swimmer& swimmer) {
    visible = true;
    alpha = 0;
    inside_->play();
    outside_ = swimmer.parent();
    // He's put beside the tree, not in it, so he lies on top and doesn't fade with it. His
    // position isn't converted, so both parents need the same origin.
    parent()->add(&swimmer);
    swimmer.headFor(swimmer.position() + wayIn);
    startTween(level().layersManager.getLayer("level_over"), enterTime, {.alpha = 0, .style = ease::inOut});
    co_await tweened(this, enterTime, {.alpha = 1, .style = ease::inOut});
}

Story HollowTree::leave(Swimmer& swimmer) {
    startTween(level().layersManager.getLayer("level_over"), leaveTime, {.alpha = 1, .style = ease::inOut});
    co_await tweened(this, leaveTime, {.alpha = 0, .style = ease::inOut});
    // Only after the fade, or the tree would cover him while it goes.
    outside_->add(&swimmer);
    inside_->stop();
    visible = false;
}
