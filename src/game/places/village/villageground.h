#pragma once

#include "game/places/village/lakeside.h"

// The ground of the village. Points are the middle of an actor, 60 above his feet; ways lie under the feet.
namespace village {

// 0 to 4 from the coast, 5 and 6 to the herbalist, 7 to 9 behind the obelisk to the farmer, 10 to 13 before it, 14 to
// 20 over the bridge to the garden, 21 to 24 up to the chief, 25 to 27 through the garden.
inline const std::vector<stage::Point> points = {
    {-51, 886},  {130, 885},  {320, 900},  {500, 905},  {610, 900},   {585, 815},   {604, 735},
    {665, 850},  {740, 812},  {814, 784},  {700, 935},  {801, 945},   {930, 935},   {1043, 920},
    {540, 1010}, {640, 1065}, {800, 1080}, {950, 1075}, {1080, 1040}, {1200, 1030}, {1423, 1055},
    {1152, 927}, {1211, 850}, {1279, 792}, {1357, 739}, {1554, 1048}, {1700, 1040}, {1806, 985}};
inline const PathMap way(points, {{0, 1, 2, 3, 4, 5, 6},
                                  {4, 7, 8, 9},
                                  {4, 10, 11, 12, 13, 21},
                                  {3, 14, 15, 16, 17, 18, 19, 20},
                                  {18, 21, 22, 23, 24},
                                  {20, 25, 26, 27}});
/// The villagers stand around the obelisk.
inline const PathMap wayAfterEndScene(
    points,
    {{0, 1, 2, 3, 4, 5, 6}, {4, 7, 8, 9}, {3, 14, 15, 16, 17, 18, 19, 20}, {18, 21, 22, 23, 24}, {20, 25, 26, 27}});
inline const PathMap driadaWay({{-45, 861},
                                {130, 865},
                                {320, 880},
                                {500, 890},
                                {610, 885},
                                {700, 920},
                                {801, 930},
                                {930, 920},
                                {1043, 905},
                                {1152, 890},
                                {1180, 861},
                                {540, 1000},
                                {640, 1050},
                                {800, 1063},
                                {950, 1060},
                                {1080, 1025},
                                {1200, 1020},
                                {1423, 1048}},
                               {{0, 1, 2, 3, 4, 5, 6, 7, 8, 9, 10}, {3, 11, 12, 13, 14, 15, 16, 17}, {9, 15}});
inline const PathMap chiefsRoom({{1449, 677}, {1530, 660}, {1620, 655}, {1720, 640}, {1820, 600}, {1911, 562}});

inline const std::vector<stage::Rect> floor = {
    {0, 833, 648, 200},   {637, 803, 420, 160}, {515, 997, 420, 160}, {908, 941, 520, 200}, {527, 676, 162, 160},
    {923, 757, 108, 71},  {1098, 891, 108, 71}, {1127, 848, 108, 71}, {1157, 814, 108, 71}, {1191, 782, 108, 71},
    {1225, 756, 108, 71}, {1259, 727, 108, 71}, {1295, 684, 108, 78}};
inline const Ground ground{way, driadaWay, floor, {{96, 812}, {-132, 824}, {-215, 812}}, 687, 852, 0.9};

}  // namespace village
