#pragma once

#include "stage/geometry.h"

#include <vector>

/// The ways of a walkable place: points joined by straight edges, all of which can be walked both ways.
class PathMap {
public:
    struct WayPoint {
        stage::Point at;
        std::vector<int> connections{};  ///< places in wayPoints()
    };
    /// A point of the map and what it lies on: one way point, or the two ends of an edge.
    struct Place {
        stage::Point point;
        std::vector<int> wayPoints;
    };

    /// The ways lead from point to point, numbered from 0 as they are listed: {{0, 1, 2, 3}, {1, 4}}. Without any
    /// there's a single one from the first to the last.
    explicit PathMap(const std::vector<stage::Point>& points, std::vector<std::vector<int>> ways = {});

    const std::vector<WayPoint>& wayPoints() const { return wayPoints_; }
    Place getNearestPathPoint(stage::Point p) const;
    /// The points to walk, nothing if there is no way. It ends on the map's nearest point for the target, or `exactly`
    /// on the target.
    std::vector<stage::Point> getPathBetweenPoints(stage::Point from, stage::Point to, bool exactly = false) const;
    /// The shortest way between two way points, both included.
    std::vector<int> findPath(int from, int to) const;

private:
    struct Search;

    void connect(int a, int b);
    stage::Point at(int wayPoint) const { return wayPoints_[static_cast<std::size_t>(wayPoint)].at; }
    int nearest(const std::vector<int>& wayPoints, stage::Point p) const;
    void search(Search& search, int wayPoint, double length) const;

    std::vector<WayPoint> wayPoints_;
};
