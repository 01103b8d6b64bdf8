#pragma once

#include "stage/display.h"

#include <string>
#include <vector>

/// A band of large pictures that drift across the screen.
struct LevelFogData {
    std::vector<std::string> images;
    int count;
    double from, to;            ///< where the pictures lie at first
    bool left;                  ///< the way they drift
    double minY, maxY;          ///< of their middles
    double minSpeed, maxSpeed;  ///< pixels a frame
    double scale = 1;
    bool fades = false;  ///< toward the left
    double scrolls = 0;  ///< how far its layer goes to the left with the hero

    static const LevelFogData level5Far, level5Near, level9_2Front, level9_2Back, level10, level12Far, level12Near;
};

class LevelFog {
public:
    LevelFog(stage::Container* layer, const LevelFogData& data);

private:
    struct Fog {
        stage::Image* img;
        double speed = 0;
    };
    void draw(Fog& fog) const;  ///< height and speed by chance
    void update();
    void comeAgain(Fog& fog) const;

    const LevelFogData data_;
    std::vector<Fog> fogs_;
};
