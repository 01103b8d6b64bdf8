#pragma once

#include "game/core/actors/actor.h"

#include <vector>

class ComponentDriadaTail;

/// How the flowers around the dryad's feet grow.
struct DriadaTailType {
    double width, height;  ///< of the box around the feet in which they grow
    std::size_t maxCount;
    double maxDistance;

    static const DriadaTailType bigRect, smallRect, level12;
};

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
    /// The layer must share the dryad's coordinates.
    static ComponentDriadaTail* create(const std::string& key, Driada* driada, stage::Container* layer,
                                       const DriadaTailType& type = DriadaTailType::bigRect);

    void setType(const DriadaTailType& type) { type_ = &type; }
    bool enable = true;  ///< new flowers come

    void update() override;

private:
    struct Flower {
        stage::Clip* anim;
        std::int64_t fadeTick;  ///< the earliest drawn so far
        bool fading = false;
    };

    void sow();

    const DriadaTailType* type_ = nullptr;
    stage::Container* layer_ = nullptr;
    std::vector<Flower> flowers_;
    int frames_ = 0;
    int total_ = 0;
    int colour_ = 0;
};
