#pragma once

#include "stage/geometry.h"

#include <string_view>
#include <vector>

/// The ways of a walkable place: points joined by straight edges, all of which can be walked both ways.
class PathMap {
public:
    struct WayPoint {
        int id;
        stage::Point at;
        std::vector<int> connections{};  ///< places in wayPoints()
    };
    /// A point of the map and what it lies on: one way point, or the two ends of an edge.
    struct Place {
        stage::Point point;
        std::vector<int> wayPoints;
    };

    /// {"wayPoints": [{"id", "x", "y"}...], "edges": [{"wayPoint1", "wayPoint2"}...]}
    explicit PathMap(std::string_view json);
    /// A single way from the first point to the last.
    explicit PathMap(const std::vector<stage::Point>& way);

    const std::vector<WayPoint>& wayPoints() const { return wayPoints_; }
    Place getNearestPathPoint(stage::Point p) const;
    /// The points to walk, nothing if there is no way. It ends on the map's nearest point for the target, or `exactly`
    /// on the target.
    std::vector<stage::Point> getPathBetweenPoints(stage::Point from, stage::Point to, bool exactly = false) const;
    /// The shortest way between two way points, both included.
    std::vector<int> findPath(int from, int to) const;

private:
    struct Search;

    stage::Point at(int wayPoint) const { return wayPoints_[static_cast<std::size_t>(wayPoint)].at; }
    int nearest(const std::vector<int>& wayPoints, stage::Point p) const;
    void search(Search& search, int wayPoint, double length) const;

    std::vector<WayPoint> wayPoints_;
};
