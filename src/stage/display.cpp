/*
 * Places objects in a tree of parents and finds which of them a touch meets. Each object's matrix
 * maps its own coordinates to its parent's, so chains of matrices lead to the root, and inverted
 * ones lead a touch point down from container to child. Parent and child refer to each other
 * without owning: insert(), remove() and removeAll() change both sides together, and the
 * destructors undo the links so that neither side keeps a pointer to a dead object. Sines and
 * cosines are cached per object, as most of the matrix work depends on them.
 */
#include "stage/display.h"

#include "stage/stage.h"

#include <algorithm>
#include <bit>
#include <cmath>
#include <numbers>

namespace stage {

DisplayObject::~DisplayObject() {
    removeFromParent();
    if (Stage* stage = Stage::ifAny()) stage->forget(*this);
}

void DisplayObject::centrePivot() {
    const Point centre = ownBounds().centre();
    setPivot(centre.x, centre.y);
}

Rect DisplayObject::boundsIn(const DisplayObject* space) const {
    if (!space || space == parent_) return matrix().apply(ownBounds());
    return (space->matrixToRoot().inverted() * matrixToRoot()).apply(ownBounds());
}

// Replaces the scale: an object 50 wide in its own coordinates gets scaleX 4 for a width of 200,
// whatever scaleX was. Rotation and skew aren't allowed for, and an object without width keeps its
// scale.
void DisplayObject::setWidth(double width) {
    const double unscaled = ownBounds().width;
    if (unscaled > 0) scaleX = width / unscaled;
}

void DisplayObject::setHeight(double height) {
    const double unscaled = ownBounds().height;
    if (unscaled > 0) scaleY = height / unscaled;
}

// Good to 13 digits. A frame turns thousands of objects, and this takes a third of the library's time.
Point direction(double angle) {
    constexpr double quarter = std::numbers::pi / 2, quarterRest = 6.123233995736766e-17;
    // Written as a negation so that NaN goes to the library too, like infinite and large angles.
    if (!(std::abs(angle) < 1000)) return {std::cos(angle), std::sin(angle)};
    // Adding this number rounds to a whole one, which then stands in the last bits.
    constexpr double rounding = 0x1.8p52;
    const double shifted = angle * (1 / quarter) + rounding, quarters = shifted - rounding;
    // The angle less its whole quarter turns, at most about an eighth of a turn either way.
    // quarterRest is what the double nearest to half of pi lacks. For angle 2, quarters is 1 and r
    // about 0.429.
    const double r = angle - quarters * quarter - quarters * quarterRest, q = r * r, q2 = q * q, q4 = q2 * q2;
    // The power series of sine, up to r to the 15th, and below it that of cosine, up to the 14th;
    // the small range of r is what lets so few terms do.
    const double s = r + r * q *
                             (-1.0 / 6 + q * (1.0 / 120) + q2 * (-1.0 / 5040 + q * (1.0 / 362880)) +
                              q4 * (-1.0 / 39916800 + q * (1.0 / 6227020800) - q2 * (1.0 / 1307674368000)));
    const double c = 1 - q / 2 +
                     q2 * (1.0 / 24 - q * (1.0 / 720) + q2 * (1.0 / 40320 - q * (1.0 / 3628800)) +
                           q4 * (1.0 / 479001600 - q * (1.0 / 87178291200)));
    // The last two bits are the quarter turns modulo 4, for negative counts too: -1 gives 3. For
    // angle 2, case 1 gives a cosine of -sin(0.429), about -0.416.
    switch (std::bit_cast<std::uint64_t>(shifted) & 3) {
        case 0:
            return {c, s};
        case 1:
            return {-s, c};
        case 2:
            return {-c, -s};
        default:
            return {s, -c};
    }
}

// Called by matrix() when an angle has changed since the last time. The second pair is stored sine
// first, in the order in which matrix() reads it.
void DisplayObject::refreshTurn() const {
    turned_ = {rotation, skewX, skewY};
    const Point across = direction(rotation + skewY);
    const Point down = skewX == skewY ? across : direction(rotation + skewX);
    turn_ = {across.x, across.y, down.y, down.x};
}

Matrix DisplayObject::matrixToRoot() const {
    Matrix result = matrix();
    // The parent's matrix goes on the left, because it applies after the child's.
    for (const Container* p = parent_; p; p = p->parent()) result = p->matrix() * result;
    return result;
}

const DisplayObject* DisplayObject::root() const {
    const DisplayObject* top = this;
    while (top->parent_) top = top->parent_;
    return top;
}

bool DisplayObject::isIn(const DisplayObject& ancestor) const {
    for (const DisplayObject* o = this; o; o = o->parent_)
        if (o == &ancestor) return true;
    return false;
}

void DisplayObject::removeFromParent() {
    if (parent_) parent_->remove(this);
}

bool DisplayObject::shown() const {
    for (const DisplayObject* o = this; o; o = o->parent_)
        if (!o->visible) return false;
    return true;
}

void DisplayObject::onTouch(TouchListener listener) {
    listeners_.push_back(std::make_shared<TouchListener>(std::move(listener)));
}

void DisplayObject::sendTouch(const Touch& touch) {
    // A copy that shares the listeners: one of them may add others or destroy this object, and the
    // loop then still touches nothing but locals.
    const auto now = listeners_;
    for (const auto& listener : now) (*listener)(touch);
}

bool DisplayObject::takesTouchAt(Point own) {
    // The mask is placed like a child, so the point is first taken into the mask's own
    // coordinates.
    return visible && touchable && (!mask || mask->hitTest(mask->matrix().inverted().apply(own)));
}

// Climbs until it meets a listener or the top, which means yes. An object with onlyListeners met
// before that means no, and its own listeners aren't asked.
bool DisplayObject::listens() const {
    for (const DisplayObject* o = this; o && !o->onlyListeners; o = o->parent_)
        if (!o->parent_ || !o->listeners_.empty()) return true;
    return false;
}

DisplayObject* DisplayObject::hitTest(Point own) {
    return takesTouchAt(own) && ownBounds().contains(own) ? this : nullptr;
}

Container::~Container() {
    removeAll();
}

void Container::insert(DisplayObject* child, std::size_t index) {
    if (isIn(*child)) return;  // nothing can lie in itself
    child->removeFromParent();
    // Held to the range only after the removal, which may have shortened this same list: moving
    // the first of three children to index 3 ends at index 2.
    index = std::min(index, children_.size());
    children_.insert(children_.begin() + static_cast<std::ptrdiff_t>(index), child);
    child->parent_ = this;
}

void Container::adopt(DisplayObject* child) {
    // Must be worked out before add() changes the parent that matrixToRoot() climbs through.
    const Matrix m = matrixToRoot().inverted() * child->matrixToRoot();
    add(child);
    // matrix() takes the pivot to (x, y), so the pivot's image under m is the new position.
    const Point place = m.apply(Point{child->pivotX, child->pivotY});
    child->setPosition(place);
    // The same matrix again, as rotation, scale and the skew that is left. A mirrored child stays mirrored the same
    // way.
    const double signX = child->scaleX < 0 ? -1 : 1;
    // A negative determinant means that the two scales differ in sign. Without the signs, a child
    // with a = -2 and b = 0 would come out as turned by pi instead of mirrored with scaleX -2.
    const double signY = m.determinant() < 0 ? -signX : signX;
    child->rotation = std::atan2(signX * m.b, signX * m.a);
    child->scaleX = signX * std::hypot(m.a, m.b);
    child->scaleY = signY * std::hypot(m.c, m.d);
    child->skewY = 0;
    child->skewX = std::remainder(std::atan2(-signY * m.c, signY * m.d) - child->rotation, 2 * std::numbers::pi);
}

void Container::remove(DisplayObject* child) {
    // A child of some other container keeps its parent.
    if (std::erase(children_, child)) child->parent_ = nullptr;
}

void Container::removeAll() {
    for (DisplayObject* child : children_) child->parent_ = nullptr;
    children_.clear();
}

int Container::indexOf(const DisplayObject* child) const {
    const auto place = std::find(children_.begin(), children_.end(), child);
    return place == children_.end() ? -1 : static_cast<int>(place - children_.begin());
}

void Container::sort(const std::function<bool(const DisplayObject&, const DisplayObject&)>& before) {
    // By insertion: nothing moves in most frames, and no memory is taken.
    for (std::size_t i = 1; i < children_.size(); ++i)
        for (std::size_t k = i; k > 0 && before(*children_[k], *children_[k - 1]); --k)
            std::swap(children_[k], children_[k - 1]);
}

// Goes depth first, so a match deep inside an earlier child comes before a later direct child.
DisplayObject* Container::find(const std::string& wanted) {
    if (name == wanted) return this;
    for (DisplayObject* child : children_) {
        if (child->name == wanted) return child;
        if (auto* container = dynamic_cast<Container*>(child))
            if (DisplayObject* found = container->find(wanted)) return found;
    }
    return nullptr;
}

Rect Container::ownBounds() const {
    Rect all;
    for (const DisplayObject* child : children_) all = all.united(child->boundsIn(nullptr));
    return all;
}

DisplayObject* Container::hitTest(Point own) {
    if (!takesTouchAt(own)) return nullptr;
    // From the last child, which lies on top, to the first. The container itself is no hit, so
    // touches pass through its gaps.
    for (std::size_t i = children_.size(); i-- > 0;) {
        DisplayObject* child = children_[i];
        if (!child->visible || !child->touchable) continue;
        DisplayObject* hit = child->hitTest(child->matrix().inverted().apply(own));
        // A hit from deeper down was already checked by the container that holds it; a direct
        // child that doesn't listen lets the search go on to those below it.
        if (hit && (hit != child || hit->listens())) return hit;
    }
    return nullptr;
}

Shape::Shape(std::vector<Point> corners, std::uint32_t fill) : color(fill), corners_(std::move(corners)) {
    // Without corners there is no element to read below, and the bounds keep their default.
    if (corners_.empty()) return;
    const auto [left, right] =
        std::minmax_element(corners_.begin(), corners_.end(), [](Point a, Point b) { return a.x < b.x; });
    const auto [top, bottom] =
        std::minmax_element(corners_.begin(), corners_.end(), [](Point a, Point b) { return a.y < b.y; });
    bounds_ = {left->x, top->y, right->x - left->x, bottom->y - top->y};
}

std::vector<Point> Shape::circle(double radius) {
    // The corners lie on the circle and the edges slightly inside: at radius 100 an edge's middle
    // falls short by about 0.12.
    constexpr int corners = 64;
    std::vector<Point> result;
    for (int i = 0; i < corners; ++i) {
        const double angle = 2 * std::numbers::pi * i / corners;
        result.push_back({radius * std::cos(angle), radius * std::sin(angle)});
    }
    return result;
}

DisplayObject* Shape::hitTest(Point own) {
    if (!takesTouchAt(own) || corners_.size() < 3) return nullptr;
    bool left = false, right = false;  // of the edges, walking around
    for (std::size_t i = 0; i < corners_.size(); ++i) {
        const Point a = corners_[i], b = corners_[(i + 1) % corners_.size()];
        // The sign tells on which side of the edge the point lies, and 0 means on its line. In a
        // convex polygon an inner point has all edges on one side, whichever way the corners run.
        // For a square from (0, 0) to (10, 10), point (5, 5) gives 50 four times, while (15, 5)
        // gives both signs and misses.
        const double side = (b.x - a.x) * (own.y - a.y) - (b.y - a.y) * (own.x - a.x);
        left |= side < 0;
        right |= side > 0;
    }
    return left && right ? nullptr : this;
}

}  // namespace stage
