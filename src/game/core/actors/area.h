#pragma once

#include "connect/signals.h"
#include "stage/clip.h"
#include "stage/clock.h"
#include "stage/story.h"

#include <functional>
#include <optional>
#include <string>
#include <type_traits>
#include <vector>

class Area;
class TouchableObject;

/// What an area tells about a tap or about the pointer: "area_click", "area_mouse_over" or "area_mouse_out".
struct AbstractAction {
    Area* area;
    std::string name;
    stage::Quad* subArea;  ///< the area's rectangle
    stage::Touch touch{};  ///< of the click
};

/// Shows where something can be done: a marker over each rectangle of an area, chosen by the kind of its cursor.
class ActiveArea : public stage::Container {
public:
    /// From now on without markers: it has been tried, and doesn't help.
    void unmark();

protected:
    explicit ActiveArea(bool showActiveIndication) : showActiveIndication_(showActiveIndication) {}

    /// For a new rectangle of this height around (x, y).
    void addActiveArea(double height, double x, double y);
    void addActiveAreaIcon(double height, double x, double y);
    /// Drops the markers; true if the cursor has others, which must be added then.
    bool resetActiveArea();
    void fadeActiveArea();
    void showIcons(bool shown);
    /// The marker that is there stays the only one, whatever rectangles come.
    void keepOneMarker();

    std::string cursor_ = "default";
    bool enable_ = true;

    std::optional<stage::Point> markerPlace_{};  ///< in the area; none: in the upper part of each rectangle

private:
    struct Marker {
        const char* key = nullptr;
        std::string number{};  ///< of the key
        double raise = 0;      ///< part of the rectangle's height
    };
    Marker marker() const;

    bool showActiveIndication_;
    stage::Container* activeAreaIndication_ = nullptr;
    std::vector<stage::Clip*> icons_;
    stage::TweenRef tween_;
};

/// Rectangles of the scene that the player can tap. The bus tells "mouse_over" and "mouse_out" {AbstractAction}.
class Area : public ActiveArea {
public:
    /// Takes the action or nothing.
    class OnClick {
    public:
        OnClick(std::nullptr_t = nullptr) {}
        template <class F>
        OnClick(F f) {
            if constexpr (std::is_invocable_v<F&>)
                f_ = [f = std::move(f)](const AbstractAction&) mutable { f(); };
            else
                f_ = std::move(f);
        }
        void operator()(const AbstractAction& action) const { f_(action); }
        explicit operator bool() const { return static_cast<bool>(f_); }

    private:
        std::function<void(const AbstractAction&)> f_;
    };

    Area(stage::Container* layer, double x, double y, bool showActiveIndication = true);
    /// An area of one rectangle around (x, y). Its markers show from the first time that it's enabled again.
    static Area* createRectArea(stage::Container* layer, double width, double height, double x, double y,
                                const std::string& cursor = "default", OnClick onClick = nullptr,
                                bool showActiveIndication = true);

    SignalsManager signals;

    bool actsOnPress;  ///< else when the finger is lifted; the level says which is usual

    /// One more rectangle, around (x, y) in the area. The names serve removeAreaRect.
    void addAreaRect(double width, double height, double x, double y, const std::string& name = "");
    /// The same for a part of the scene, as the area's layer has it. It bears no marker of its own.
    void addPart(const stage::Rect& part);
    void removeAreaRect(const std::string& name);

    /// Enables the area until it's tapped, and waits for that; also until the wait is given up.
    stage::Wait tapped();
    /// What a tap does.
    void tap();
    /// The same at a point of the stage, if the area is enabled and nothing covers it there.
    bool tapAt(stage::Point onStage);
    bool covers(stage::Point onStage) const;
    /// The markers stand at this point of the area.
    void markAt(stage::Point place);
    void addOnClickListener(OnClick f) { onClickListeners_.push_back(std::move(f)); }
    /// Asked each frame whether the area is enabled.
    void setCheckEnableFunction(std::function<bool()> f) { checkEnable_ = std::move(f); }
    void setEnable(bool enable);
    bool getEnable() const { return enable_; }
    void setCursor(const std::string& name);
    const std::string& cursor() const { return cursor_; }

protected:
    virtual void update();

    /// The point of its rectangles that lies nearest, on the stage.
    stage::Point nearestPoint(stage::Point onStage) const;

    bool isFloor = false;  ///< what lies on it has the touches that a finger meant for that

private:
    class Quad;
    struct Rect {
        std::string name;
        stage::Quad* quad;
        TouchableObject* touch;
    };
    void click(stage::Quad* quad, const stage::Touch& touch);
    void rebuildMarkers();

    std::vector<Rect> areas_;
    std::deque<OnClick> onClickListeners_;
    std::vector<stage::Resume> waiting_;  ///< stories, for the next tap
    std::function<bool()> checkEnable_;
};
