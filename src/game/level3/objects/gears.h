/*
 * Holds the layout of the gear boards and the two distance rules that decide the puzzle. Minigame
 * turns each row into images, asks fits() whether a gear may be put on a point, and asks meshes()
 * whether rotation passes from one gear to another.
 */
#pragma once

#include "stage/geometry.h"

#include <vector>

/// A board of gears as it's laid out around its middle. Loose gears wait on the tray for the free points.
struct GearBoard {
    stage::Point start, end;  ///< of the two motors
    // The order counts: where a pointer is near several free points, Minigame::freePoint() takes
    // the last in this list.
    std::vector<stage::Point> points;
    std::vector<stage::Point> small, medium;  ///< on the tray
};

/// A gear at its place, and how it gets on with another one.
struct GearPlace {
    stage::Point at;
    double radius;

    // Tolerance in both directions. With radii of 20 and 30, gears fit from a distance of 45 and
    // mesh below 55, so in between they do both. Without it, hardly a pair would fit and mesh at
    // once.
    static constexpr double play = 5;

    bool fits(const GearPlace& other) const { return distance(at, other.at) >= radius + other.radius - play; }
    bool meshes(const GearPlace& other) const { return distance(at, other.at) < radius + other.radius + play; }
};

// Console makes a Minigame from each row in this order, and the row's number, from 1, picks the
// background image. Minigame keeps a reference to its row, so the rows must stay where they are.
inline const std::vector<GearBoard> gearBoards = {
    {.start = {-1.45, 111.55},
     .end = {0.75, -111.2},
     .points = {{-47.05, 65.55}, {-46.05, 1.3}, {0, -45.45}},
     .small = {{-209.5, -70.45}, {-209.5, 70.55}},
     .medium = {{-209.5, 0.05}}},

    {.start = {9.25, 109.3},
     .end = {-5.75, -101.2},
     .points = {{30.3, -47.45},
                {-15.05, -25.95},
                {-12.65, 15.05},
                {25.25, -5.65},
                {54.15, 24.45},
                {54.15, 64.3},
                {-36.5, 49.05},
                {-53.3, 86.55}},
     .small = {{-208.6, -13.55}, {-208.6, -64.55}, {-208.6, 37.45}, {-208.6, 88.45}},
     .medium = {}},

    {.start = {-62.35, 136.95},
     .end = {39.15, -132.95},
     .points = {{15.75, -74.4},
                {-75.15, -78.4},
                {4.85, -49.3},
                {63.95, -71.4},
                {-0.2, 106.7},
                {-76.85, 5.6},
                {-72.35, 68.6},
                {47.5, 63.85},
                {7.9, 13.7}},
     .small = {{-210.8, -117.05}, {-210.8, 113.95}},
     .medium = {{-210.8, -46.55}, {-210.8, 43.45}}},

    {.start = {-69.8, 142.2},
     .end = {41.2, -138},
     .points = {{55.9, -49.25},
                {-91.15, 34.65},
                {-26.6, 66.75},
                {-12.15, 31.9},
                {50.85, 34.65},
                {25.9, 101.5},
                {-15.05, 104.2},
                {-76.4, 75.8},
                {-74.85, 13.3},
                {23.4, -22.5},
                {86.45, -60.95},
                {21.65, -73.7},
                {-23.6, -64.5},
                {-76.4, -52.55},
                {-51.35, -111.85}},
     .small = {{-210.6, 8.75}, {-232.6, -31.25}, {-186.6, -31.25}},
     .medium = {{-210.1, -98.05}, {-210.1, 79.95}}},
};
