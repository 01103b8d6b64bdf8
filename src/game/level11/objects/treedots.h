#pragma once

#include "stage/clip.h"
#include "stage/story.h"

#include <deque>
#include <functional>
#include <vector>

/// Lights among the branches that the player must remember. Magic charges the activator; a full one shows the lights of
/// a round, which are to be hit again while its charge runs out. Another ball on the activator shows them once more.
class TreeDots {
public:
    TreeDots(stage::Clip* activator, stage::Clip* meter);

    /// Of the longest round.
    static std::size_t mostDots();
    /// Won or lost.
    std::function<void()> onRoundEnd;

    /// A ball on the activator; false if it does nothing now.
    bool charge(stage::Point at);
    /// The next round still waits for its charge.
    bool charging() const { return !working_ && !solved_; }
    /// A ball among the branches.
    void hit(stage::Point at);
    bool solved() const { return solved_; }
    /// The activator comes to rest when the rune is lit.
    stage::Story rest();

private:
    struct Dot {
        stage::Container* place;  ///< what grows, shrinks and fades
        stage::Image* light;
        stage::Clip* fading;
        std::vector<std::size_t> links{};  ///< by lines, once both are lit
        bool lit = false;
        stage::TweenRef reminder{};
    };

    stage::Story live();
    stage::Story round(std::size_t count);
    void choose(std::size_t count);
    stage::Story show(Dot& dot, double delay);
    void remind();
    stage::Story light(std::size_t dot);
    void connect(const Dot& from, const Dot& to);
    void count();
    void setColor(std::uint32_t color);
    stage::Story celebrate();
    stage::Story wither();
    void clear();

    stage::Clip *const activator_, *const meter_;
    std::deque<Dot> dots_;
    std::size_t inRound_ = 0;  ///< dots
    std::vector<stage::Image*> lines_;
    std::size_t number_ = 0;  ///< of the round
    double charge_ = 0;
    double timeLeft_ = 0;  ///< a part of it
    std::size_t lit_ = 0;  ///< dots that shine fully
    std::uint32_t color_ = 0xFFFFFF;
    bool working_ = false;  ///< a round goes on
    bool open_ = false;     ///< its dots can be hit
    bool dark_ = false;     ///< and are to be remembered
    bool solved_ = false;
};
