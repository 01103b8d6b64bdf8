#pragma once

#include "game/core/actors/actor.h"

#include <string_view>
#include <vector>

class ComponentDriadaTail;

/// The dryad, who follows the hero through the woods.
class Driada : public Actor {
public:
    explicit Driada(stage::Container* layer = nullptr);
    static Driada* create(stage::Container* layer, double x, double y);

    ComponentDriadaTail* tail = nullptr;  ///< set by the level

protected:
    void onWait() override;
    void onMove() override;
    void onShow() override;
};

/// The flowers that spring up around the dryad's feet and fade when she has gone.
class ComponentDriadaTail : public BasicComponent {
public:
    /// The layer must share the dryad's coordinates. The types are "big_rect", "small_rect", "level_12_tail" and
    /// "level_13_tail".
    static ComponentDriadaTail* create(const std::string& key, Driada* driada, stage::Container* layer,
                                       std::string_view type = "big_rect");

    void setType(std::string_view type);
    bool enable = true;  ///< new flowers come

    void update() override;

private:
    struct Type;
    struct Flower {
        stage::Clip* anim;
        std::int64_t fadeTick;  ///< the earliest drawn so far
        bool fading = false;
    };

    void sow();

    static const Type types[];
    const Type* type_ = nullptr;
    stage::Container* layer_ = nullptr;
    std::vector<Flower> flowers_;
    int frames_ = 0;
    int total_ = 0;
    int colour_ = 0;
};
