#pragma once

#include <algorithm>
#include <array>
#include <vector>

struct Rune {
    int type;  ///< 1 to 6
    bool lit = false;
};

struct RuneRing {
    int circle;
    int n;           ///< from the inside, from 1
    int startAngle;  ///< of its first rune; degrees, clockwise from the right
    std::vector<Rune> runes;

    int step() const { return 360 / static_cast<int>(runes.size()); }
    double radius() const { return 20 + 40.0 * n; }
};

/// The runes of the three stone circles. Each ring turns by itself, rune by rune; gates read the runes that stand at an
/// angle, and light runs between two gates that read the same.
class RuneRings {
public:
    struct Gate {
        int circle, angle;
    };

    static constexpr int ringCount = 9;
    /// A circle's rings stand together, the outermost first.
    static inline const std::array<RuneRing, ringCount> rings{{
        {0, 2, -90, {{6, true}, {4}, {1, true}, {2, true}, {3}}},
        {0, 1, -90, {{4, true}, {3, true}, {5}}},
        {1, 3, -90, {{3, true}, {3}, {2, true}, {5, true}, {6, true}}},
        {1, 2, -90, {{4}, {2}, {5, true}, {3}, {2, true}, {6}, {1, true}, {6, true}}},
        {1, 1, -90, {{6}, {3, true}, {2, true}, {1}, {4, true}}},
        {2, 4, 90, {{3}, {6, true}, {1}, {3, true}, {1, true}, {4}, {5, true}, {2, true}}},
        {2, 3, 45, {{4}, {1}, {6, true}, {2}, {6}, {3, true}}},
        {2, 2, 90, {{6}, {5, true}, {4}, {2}, {3, true}}},
        {2, 1, 45, {{2, true}, {4, true}, {6, true}}},
    }};
    static constexpr std::array<std::array<Gate, 2>, 3> paths{{
        {{{0, -90}, {1, -162}}},
        {{{1, -162}, {2, 90}}},
        {{{1, -90}, {2, 45}}},
    }};

    std::array<int, ringCount> turns{};  ///< from the start, of each ring

    void turn(int ring, int steps = 1) {
        auto& turned = turns[static_cast<std::size_t>(ring)];
        turned = (turned + steps) % static_cast<int>(of(ring).runes.size());
    }

    /// What stands on the ring at the angle, or null.
    const Rune* at(int ring, int angle) const {
        const RuneRing& r = of(ring);
        const int count = static_cast<int>(r.runes.size());
        const int away = ((angle - r.startAngle) % 360 + 360) % 360;
        if (away % r.step()) return nullptr;
        return &r.runes[static_cast<std::size_t>((away / r.step() - turns[static_cast<std::size_t>(ring)] + count) %
                                                 count)];
    }
    static bool reads(const Gate& gate, int ring) {
        return of(ring).circle == gate.circle && (gate.angle - of(ring).startAngle) % of(ring).step() == 0;
    }
    /// Both ends of the path read the same runes, all of them lit.
    bool joined(int path) const { return alike(path) && darkRunes(path).empty(); }
    /// Both ends of the path read the same signs, lit or not.
    bool alike(int path) const {
        const auto& [one, other] = paths[static_cast<std::size_t>(path)];
        return std::ranges::equal(read(one), read(other), {}, &Rune::type, &Rune::type);
    }
    /// Those that its ends read.
    std::vector<const Rune*> darkRunes(int path) const {
        std::vector<const Rune*> dark;
        for (const Gate& gate : paths[static_cast<std::size_t>(path)])
            for (const Rune* rune : read(gate))
                if (!rune->lit) dark.push_back(rune);
        return dark;
    }
    bool solved() const { return joined(0) && joined(1) && joined(2); }

    static const RuneRing& of(int ring) { return rings[static_cast<std::size_t>(ring)]; }

private:
    std::vector<const Rune*> read(const Gate& gate) const {
        std::vector<const Rune*> runes;
        for (int ring = 0; ring < ringCount; ++ring)
            if (reads(gate, ring)) runes.push_back(at(ring, gate.angle));
        return runes;
    }
};
