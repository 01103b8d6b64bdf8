#pragma once

#include "stage/geometry.h"
#include "stage/texture.h"
#include "stage/touch.h"

#include <array>
#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace stage {

class Container;
class Filter;
class Painter;
struct Blend;

/// Cosine and sine of an angle, quicker than the library's.
Point direction(double angle);

/// Whatever can be seen or touched. Objects come from an Owner; the tree only refers to them.
///
/// The fields may be set freely. An object's own coordinates are moved by -pivot, scaled, skewed, rotated and moved to
/// (x, y), in this order. Angles are in radians.
class DisplayObject {
public:
    virtual ~DisplayObject();
    DisplayObject(const DisplayObject&) = delete;

    std::string name;
    double x = 0, y = 0;
    double pivotX = 0, pivotY = 0;
    double scaleX = 1, scaleY = 1;
    double skewX = 0, skewY = 0;
    double rotation = 0;
    double alpha = 1;
    bool visible = true;
    /// Untouchable objects, and all in them, let touches through. Alpha plays no part in touches.
    bool touchable = true;
    /// What lies in it lets touches through too, unless itself or something above it in here has a listener.
    bool onlyListeners = false;
    const Blend* blend = nullptr;  ///< null: as the parent
    /// Only what lies on the mask is seen and touched. It's placed as if it were a child, and isn't in the tree itself.
    DisplayObject* mask = nullptr;
    std::shared_ptr<Filter> filter;

    void setPosition(double newX, double newY) { x = newX, y = newY; }
    void setPosition(Point p) { x = p.x, y = p.y; }
    Point position() const { return {x, y}; }
    void setPivot(double px, double py) { pivotX = px, pivotY = py; }
    /// The pivot to the middle of the object's own bounds.
    void centrePivot();
    void setScale(double scale) { scaleX = scaleY = scale; }
    void setScale(double sx, double sy) { scaleX = sx, scaleY = sy; }

    /// What the object covers in its own coordinates.
    virtual Rect ownBounds() const = 0;
    /// What it covers in another object's coordinates; null: in its parent's.
    Rect boundsIn(const DisplayObject* space) const;
    double width() const { return boundsIn(nullptr).width; }
    double height() const { return boundsIn(nullptr).height; }
    void setWidth(double width);
    void setHeight(double height);

    Matrix matrix() const {
        if (turned_[0] != rotation || turned_[1] != skewX || turned_[2] != skewY) refreshTurn();
        const double a = scaleX * turn_[0], b = scaleX * turn_[1], c = -scaleY * turn_[2], d = scaleY * turn_[3];
        return {a, b, c, d, x - pivotX * a - pivotY * c, y - pivotX * b - pivotY * d};
    }
    Matrix matrixToRoot() const;
    Point toRoot(Point own) const { return matrixToRoot().apply(own); }
    Point fromRoot(Point p) const { return matrixToRoot().inverted().apply(p); }
    /// A point of this object in the coordinates of another one of the same tree.
    Point to(const DisplayObject& other, Point own) const { return other.fromRoot(toRoot(own)); }

    Container* parent() const { return parent_; }
    const DisplayObject* root() const;
    DisplayObject* root() { return const_cast<DisplayObject*>(std::as_const(*this).root()); }
    bool isIn(const DisplayObject& ancestor) const;  ///< itself included
    void removeFromParent();
    /// Visible with all its ancestors.
    bool shown() const;

    /// Touches on this object or anything in it. Listeners may add listeners and destroy anything.
    void onTouch(TouchListener listener);

    /// The innermost visible and touchable object at a point given in own coordinates, or null.
    virtual DisplayObject* hitTest(Point own);
    /// Draws the object with its alpha, mask and filter.
    void paint(Painter& painter);

protected:
    DisplayObject() = default;
    virtual void draw(Painter& painter) = 0;
    bool takesTouchAt(Point own);

private:
    bool listens() const;
    friend class Container;
    friend class Painter;
    friend class Stage;
    void sendTouch(const Touch& touch);
    void refreshTurn() const;

    Container* parent_ = nullptr;
    std::vector<std::shared_ptr<TouchListener>> listeners_;
    mutable std::array<double, 3> turned_{};  ///< the angles for which the sines below hold
    mutable std::array<double, 4> turn_{1, 0, 0, 1};
};

class Container : public DisplayObject {
public:
    ~Container() override;

    /// Adds a child on top, or moves it there. One that has another parent leaves it.
    template <class T>
    T* add(T* child) {
        insert(child, children_.size());
        return child;
    }
    /// Puts a child at an index among the others, held to the range.
    void insert(DisplayObject* child, std::size_t index);
    /// Changes the child's parent and keeps its place on the screen.
    void adopt(DisplayObject* child);
    void remove(DisplayObject* child);
    void removeAll();

    const std::vector<DisplayObject*>& children() const { return children_; }
    int indexOf(const DisplayObject* child) const;  ///< -1 when it isn't one
    /// Stable.
    void sort(const std::function<bool(const DisplayObject&, const DisplayObject&)>& before);
    DisplayObject* find(const std::string& name);  ///< itself or the first below with this name, or null

    /// Keeps the present picture of everything inside and draws that one until it's thawed.
    void freeze();
    void thaw();
    bool frozen() const { return frozen_; }

    Rect ownBounds() const override;
    DisplayObject* hitTest(Point own) override;

protected:
    void draw(Painter& painter) override;

private:
    std::vector<DisplayObject*> children_;
    bool frozen_ = false;
    std::shared_ptr<class Snapshot> snapshot_;
};

/// A picture or a part of an atlas. Without a texture it draws nothing and has no size.
class Image : public DisplayObject {
public:
    Image() = default;
    explicit Image(Region region) : region_(std::move(region)) {}

    std::uint32_t color = 0xFFFFFF;  ///< multiplies the picture

    const Region& region() const { return region_; }
    void setRegion(Region region) { region_ = std::move(region); }

    Rect ownBounds() const override { return {0, 0, region_.width(), region_.height()}; }

protected:
    void draw(Painter& painter) override;

private:
    Region region_;
};

/// A rectangle of one colour.
class Quad : public DisplayObject {
public:
    Quad(double width, double height, std::uint32_t color = 0xFFFFFF) : color(color), size_{0, 0, width, height} {}

    std::uint32_t color;

    void resize(double width, double height) { size_ = {0, 0, width, height}; }
    Rect ownBounds() const override { return size_; }

protected:
    void draw(Painter& painter) override;

private:
    Rect size_;
};

/// A filled convex polygon, mostly used as a mask.
class Shape : public DisplayObject {
public:
    explicit Shape(std::vector<Point> corners, std::uint32_t color = 0xFFFFFF);
    static std::vector<Point> circle(double radius);  ///< around (0, 0)

    std::uint32_t color;

    const std::vector<Point>& corners() const { return corners_; }
    Rect ownBounds() const override { return bounds_; }
    DisplayObject* hitTest(Point own) override;

protected:
    void draw(Painter& painter) override;

private:
    std::vector<Point> corners_;
    Rect bounds_;
};

/// Many pictures of one texture drawn as one object, refilled whenever its owner likes.
class QuadBatch : public DisplayObject {
public:
    /// Corners run top left, top right, bottom left, bottom right; the square is split between the second and third.
    struct Corner {
        Point at;
        Point texture;  ///< 0 to 1 across the whole texture
    };
    struct Piece {
        std::array<Corner, 4> corners;
        std::uint32_t color = 0xFFFFFF;
        double alpha = 1;
        Rect texels{};  ///< the part of the texture beyond which nothing is read; empty: all of it
    };

    void clear();
    void add(const std::shared_ptr<Texture>& texture, const Piece& piece);
    /// Adds an image as it stands, with its place, alpha and colour.
    void add(const Image& image, double alpha = 1);
    std::vector<Piece>& pieces() { return pieces_; }

    Rect ownBounds() const override;

protected:
    void draw(Painter& painter) override;

private:
    std::shared_ptr<Texture> texture_;
    std::vector<Piece> pieces_;
};

enum class Lettering { plain, story };

/// One line or several lines of text.
class TextField : public DisplayObject {
public:
    TextField(std::string text, double size, std::uint32_t color = 0xFFFFFF, Lettering lettering = Lettering::plain);
    void setText(const std::string& text);
    Rect ownBounds() const override { return {0, 0, region_.width(), region_.height()}; }

protected:
    void draw(Painter& painter) override;

private:
    double size_;
    std::uint32_t color_;
    Lettering lettering_;
    Region region_;
    std::string text_;
};

}  // namespace stage
