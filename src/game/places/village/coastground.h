/*
 * Describes where one can walk on the coast and how one leaves it, bound together in one Ground.
 * That Ground keeps references to both ways and the floor, so they must be defined before it and
 * outlive it.
 */
#pragma once

#include "game/places/village/lakeside.h"

// The ground of the coast. Points are the middle of an actor, 60 above his feet; ways lie under the feet.
namespace coast {

// The points come first, then chains of their indices. An index in two chains is a junction: 2
// joins the shore to the upper chain, 3 leads up to 9, and 11 goes over 14 down to 5.
inline const PathMap way({{440, 1053},
                          {640, 1040},
                          {850, 1015},
                          {1050, 1000},
                          {1211, 986},
                          {1400, 965},
                          {1580, 940},
                          {1758, 921},
                          {850, 926},
                          {985, 915},
                          {1144, 884},
                          {1320, 852},
                          {1460, 820},
                          {1564, 781},
                          {1395, 905}},
                         {{0, 1, 2, 3, 4, 5, 6, 7}, {2, 8, 9, 10, 11, 12, 13}, {3, 9}, {11, 14, 5}});
inline const PathMap driadaWay({{440, 1040},
                                {640, 1025},
                                {850, 1000},
                                {1050, 985},
                                {1211, 970},
                                {1400, 950},
                                {1580, 925},
                                {1758, 905},
                                {2050, 834}});
inline const std::vector<stage::Rect> floor = {
    {110, 980, 1100, 200}, {660, 850, 1300, 200}, {830, 755, 800, 150}, {1560, 705, 200, 150}};
// farScale stays 1 here, so updateScene keeps the actors at full size.
inline const Ground ground{.way = way,
                           .driadaWay = driadaWay,
                           .floor = floor,
                           .gate = {{1819, 847}, {2145, 782}, {2232, 774}},
                           .flowers = true};

}  // namespace coast
