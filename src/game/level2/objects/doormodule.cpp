#include "game/level2/objects/doormodule.h"

#include "game/core/level.h"

static constexpr int opened = 12, shut = 30;  // frames
static constexpr double reach = 200, lampTime = 0.5;
static constexpr stage::Point toInside{0, -20}, fromCorner{-27, -30};

DoorModule::DoorModule(std::string name, stage::Clip* clip, stage::DisplayObject* lamp)
    : middle{clip->x + clip->width() / 2, clip->y + clip->height() / 2},
      inside(middle + toInside),
      outside(stage::Point{clip->x + clip->width(), clip->y + clip->height()} + fromCorner),
      name_(std::move(name)),
      clip_(clip),
      lamp_(lamp) {
    lamp_->alpha = 0;
}

stage::Story DoorModule::setOpen(bool open) {
    state_ = State::moving;
    playSceneSound(name_ + (open ? "_open" : "_close"));
    startTween(lamp_, lampTime, {.alpha = open ? 1 : 0});
    co_await (open ? played(clip_, 1, opened) : played(clip_, opened + 1, shut));
    state_ = open ? State::open : State::shut;
}

void DoorModule::update(bool mayOpen) {
    const bool near = level().heroDistance(middle) < reach;
    if (state_ != State::moving && near != isOpen() && (isOpen() || mayOpen)) level().owner.play(setOpen(near));
}
