/*
 * Chance, angles, scales and visual effects for menus and levels. The calculations keep no state,
 * while the effects hand their work to an Owner, which runs it over the following ticks. jolt
 * draws its shifts first and lets the story shake play them; addDistortionTo moves a noise
 * picture, made by distortionNoise, through a filter. playVideo ties a film's first picture and
 * end to the layer and the caller.
 */
#include "engine/util.h"

#include "stage/film.h"
#include "stage/filter.h"
#include "stage/module.h"
#include "stage/painter.h"
#include "stage/random.h"
#include "stage/stage.h"

#include <cmath>
#include <random>

using namespace stage;

static constexpr double joltReturnTime = 0.2;

// The noise behind the distortion: flat waves, the second octave half as large and half as strong.
static constexpr int noiseWidth = 800, noiseHeight = 400;
// Both must divide the size of the noise, here into 4 columns and 20 rows, or its edges wouldn't
// meet.
static constexpr double waveWidth = 200, waveHeight = 20;
static constexpr int noiseOctaves = 2;
// Fixed, so that the noise is the same in each run.
static constexpr unsigned noiseSeed = 5;

// The closure holds its own copy of params, so the caller's may be gone when the wait begins.
Wait tweened(DisplayObject* object, double seconds, const TweenParams& params) {
    return Wait([=](Owner& owner, Resume resume) { owner.tween(*object, seconds, params, resume); });
}

int Util::randomRangeInt(int lower, int upper) {
    return static_cast<int>(stage::random() * (static_cast<double>(upper) - lower + 1)) + lower;
}

double Util::randomRangeNumber(double lower, double upper) {
    return stage::random() * (upper - lower) + lower;
}

double Util::angle(Point from, Point to, bool norm) {
    const double direction = std::atan2(to.y - from.y, to.x - from.x);
    return norm ? normalizeAngle(direction) : direction;
}

double Util::normalizeAngle(double radians) {
    return radians < 0 ? radians + PI_2 : radians >= PI_2 ? radians - PI_2 : radians;
}

// Takes off or adds a single turn: 270 becomes -90, but 900 becomes 540 and is still out of range.
double Util::normalizeDegAngle(double degrees) {
    return degrees > 180 ? degrees - 360 : degrees < -180 ? degrees + 360 : degrees;
}

// Takes the short way round: from rotation 350 to direction 10 the difference 340 becomes -20, so
// the turn is 20, or 5 if most is 5. most must not be negative.
double Util::getRotAngle(Point a, Point b, double rotation, double most) {
    const double turn = -normalizeDegAngle(rotation - angle(a, b, false) * TO_DEGREES);
    return std::clamp(turn, -most, most);
}

Point Util::getMoveVector(double length, double degrees) {
    return {length * std::cos(degrees * TO_RADIANS), length * std::sin(degrees * TO_RADIANS)};
}

// The signs are mirrored because y grows downward: (1, 0) turned by 90 about the origin becomes
// (0, -1), which is up. getMoveVector turns the other way, and 90 degrees point down there.
Point Util::rotatePointDeg(Point point, Point pivot, double degrees) {
    const double c = std::cos(degrees * TO_RADIANS), s = std::sin(degrees * TO_RADIANS);
    const Point d = point - pivot;
    return pivot + Point{c * d.x + s * d.y, c * d.y - s * d.x};
}

// Expects topY above botY, so the smaller number. With 200 and 400, scales 0.5 to 1 and y 300 it
// gives 0.75. The two early returns also cover equal borders, which would divide by zero.
double Util::getActorScaleYK(double botY, double topY, double y, double minScale, double maxScale) {
    if (y <= topY) return minScale;
    if (y >= botY) return maxScale;
    return maxScale - (maxScale - minScale) * (botY - y) / (botY - topY);
}

/// Shakes by the pivot, so that the object can be moved or placed elsewhere meanwhile.
static Story shake(DisplayObject* object, std::vector<Point> shifts) {
    const Point start{object->pivotX, object->pivotY}, size{object->scaleX, object->scaleY};
    const auto moved = [&](double seconds, Point to) {
        return Wait([=](Owner& owner, Resume resume) {
            owner.tween(seconds).to(object->pivotX, to.x).to(object->pivotY, to.y).then(resume);
        });
    };
    // The pivot counts in the object's own unscaled units, so a shift of 10 pixels at scale 2
    // takes 5 off it. Lowering the pivot moves the picture the way of the shift.
    for (const Point shift : shifts)
        co_await moved(Util::randomRangeInt(10, 50) / 1000.0, start - Point{shift.x / size.x, shift.y / size.y});
    co_await moved(joltReturnTime, start);
}

void Util::jolt(Owner& owner, DisplayObject& object, int count, int shiftMin, int shiftMax) {
    std::vector<Point> shifts;
    for (int i = 0; i < count; ++i) {
        const int length = randomRangeInt(shiftMin, shiftMax);
        shifts.push_back(getMoveVector(length, randomRangeInt(0, 360)));
    }
    owner.play(shake(&object, std::move(shifts)));
}

/// Grey gradient noise whose edges fit together.
static Picture distortionNoise() {
    std::mt19937 random(noiseSeed);
    std::vector<double> heights(noiseWidth * noiseHeight);
    // The second round has 8 by 40 cells instead of 4 by 20, and its heights are divided by 2.
    for (int octave = 0; octave < noiseOctaves; ++octave) {
        const double scale = 1 << octave;
        const auto columns = static_cast<int>(noiseWidth / waveWidth * scale);
        const auto rows = static_cast<int>(noiseHeight / waveHeight * scale);
        std::vector<Point> slopes;
        for (int i = 0; i < columns * rows; ++i) slopes.push_back(Util::getMoveVector(1, random() % 360));
        // Flat at 0 and 1, so that neighbouring cells join without a crease.
        const auto ease = [](double t) { return t * t * t * (t * (t * 6 - 15) + 10); };
        for (int i = 0; i < noiseWidth * noiseHeight; ++i) {
            const double x = i % noiseWidth * scale / waveWidth, y = i / noiseWidth * scale / waveHeight;
            const int column = static_cast<int>(x), row = static_cast<int>(y);
            const auto corner = [&](int right, int down) {
                // The remainders make the last cell share its far corners with the first: at pixel
                // 799 x is 3.995, and the corner to the right of column 3 is column 0 again.
                const Point slope = slopes[(row + down) % rows * columns + (column + right) % columns];
                return slope.x * (x - column - right) + slope.y * (y - row - down);
            };
            const double top = std::lerp(corner(0, 0), corner(1, 0), ease(x - column));
            const double bottom = std::lerp(corner(0, 1), corner(1, 1), ease(x - column));
            heights[i] += std::lerp(top, bottom, ease(y - row)) / scale;
        }
    }
    Picture picture{noiseWidth, noiseHeight, {}};
    for (const double height : heights) {
        // Height 0 becomes the middle grey 128; the clamp is needed as 1 would give 256.
        const auto grey = static_cast<std::uint8_t>(std::clamp(128 + 128 * height, 0.0, 255.0));
        picture.rgba.insert(picture.rgba.end(), {grey, grey, grey, 255});
    }
    return picture;
}

void Util::addDistortionTo(Owner& owner, DisplayObject& target, double strengthX, double strengthY, double speed) {
    // Weak, so that the filters share one texture while any of them lives, and it is made anew
    // after the last is gone.
    static std::weak_ptr<Texture> shared;
    auto map = shared.lock();
    if (!map) shared = map = std::make_shared<Texture>(distortionNoise(), true);
    const auto filter = std::make_shared<DisplacementFilter>();
    filter->map = std::move(map);
    filter->strengthX = strengthX;
    filter->strengthY = strengthY;
    target.filter = filter;
    // Holds the filter weakly: once the target drops it, the function ends by itself. The wrap at
    // noiseHeight doesn't show, because the noise repeats without a seam.
    owner.everyTickUntil([weak = std::weak_ptr(filter), speed] {
        const auto filter = weak.lock();
        if (filter) filter->mapY = std::fmod(filter->mapY + speed / ticksPerSecond, noiseHeight);
        return !filter;
    });
}

Film* Util::playVideo(Owner& owner, Container& layer, Point at, const std::string& path, std::function<void()> then,
                      bool isBack) {
    auto* film = owner.make<Film>(owner, Stage::current().mixer, inApplicationFolder(path));
    film->setPosition(at);
    // The number of children is read when the first picture comes, so a film in front lies above
    // what was added meanwhile. The layer must still exist then.
    film->onFirstPicture([=, &layer] { layer.insert(film, isBack ? 0 : layer.children().size()); });
    film->onEnd([film, then = std::move(then)] {
        film->close();
        if (then) then();
    });
    return film;
}
