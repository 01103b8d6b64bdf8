/*
 * Finds ways over a net of points joined by straight edges. A request is first brought onto the
 * map at both ends, then findPath searches between one way point of each end, and the result is
 * trimmed so that the walk doesn't double back. The search tries the branches one after another
 * and drops those that are already too long, which suits small maps: its cost grows fast with the
 * number of connections.
 */
#include "game/core/actors/pathmap.h"

#include "stage/log.h"

#include <algorithm>
#include <limits>
#include <numeric>

using stage::Point;

static bool holds(const std::vector<int>& list, int wayPoint) {
    return std::find(list.begin(), list.end(), wayPoint) != list.end();
}

PathMap::PathMap(const std::vector<Point>& points, std::vector<std::vector<int>> ways) {
    for (const Point& at : points) wayPoints_.push_back({at});
    const int count = static_cast<int>(points.size());
    if (ways.empty()) {
        // Without ways the points are joined in their order: four of them give 0, 1, 2, 3.
        ways.emplace_back(count);
        std::iota(ways.front().begin(), ways.front().end(), 0);
    }
    for (const auto& way : ways)
        for (std::size_t i = 1; i < way.size(); ++i) connect(way[i - 1], way[i]);
}

void PathMap::connect(int a, int b) {
    const int count = static_cast<int>(wayPoints_.size());
    // A wrong number costs only its own edge; the rest of the map is still built.
    if (std::min(a, b) < 0 || std::max(a, b) >= count)
        return stage::report("path map",
                             stage::text("a way from ", a, " to ", b, ", but there are ", count, " points"));
    for (const auto& [from, to] : {std::pair(a, b), {b, a}}) {
        auto& connections = wayPoints_[static_cast<std::size_t>(from)].connections;
        // Two ways may share an edge, which is then entered once.
        if (!holds(connections, to)) connections.push_back(to);
    }
}

PathMap::Place PathMap::getNearestPathPoint(Point p) const {
    Place best;
    double least = std::numeric_limits<double>::infinity();
    const auto offer = [&](Point point, std::vector<int> wayPoints) {
        const double away = distance(point, p);
        // On a tie the earlier offer stays. Way points are offered first, so a place on the end of
        // an edge counts as that way point.
        if (away >= least) return;
        least = away;
        best = {point, std::move(wayPoints)};
    };
    const int count = static_cast<int>(wayPoints_.size());
    for (int i = 0; i < count; ++i) offer(at(i), {i});
    for (int i = 0; i < count; ++i)
        for (const int k : wayPoints_[static_cast<std::size_t>(i)].connections) {
            // An edge is listed at both its ends and is looked at only from the lower number.
            if (k <= i) continue;
            const Point a = at(i), edge = at(k) - a;
            const double length = edge.x * edge.x + edge.y * edge.y;
            // The foot of the perpendicular as a share of the edge: from (0, 0) to (100, 0), the
            // point (30, 40) gives 0.3 and so (30, 0). Outside 0 to 1 an end is nearer, and that
            // has been offered already. Two ends in the same place give 0 / 0, which fails both
            // comparisons.
            const double part = (edge.x * (p.x - a.x) + edge.y * (p.y - a.y)) / length;
            if (part >= 0 && part <= 1) offer(a + edge * part, {i, k});
        }
    return best;
}

int PathMap::nearest(const std::vector<int>& wayPoints, Point p) const {
    // The list must not be empty.
    return *std::min_element(wayPoints.begin(), wayPoints.end(),
                             [&](int a, int b) { return distance(at(a), p) < distance(at(b), p); });
}

std::vector<Point> PathMap::getPathBetweenPoints(Point from, Point to, bool exactly) const {
    if (wayPoints_.empty()) return {};
    const Place start = getNearestPathPoint(from), end = getNearestPathPoint(to);
    const Point last = exactly ? to : end.point;
    const auto onEnd = [&end](int wayPoint) { return holds(end.wayPoints, wayPoint); };
    // The start lies on the target's edge or on one of its ends, so he can go straight there
    // without a search.
    if (std::all_of(start.wayPoints.begin(), start.wayPoints.end(), onEnd))
        return exactly ? std::vector{to} : std::vector{start.point, last};

    // The end is chosen first, because the start's way point is the one nearest to it.
    const int endPoint = nearest(end.wayPoints, to), startPoint = nearest(start.wayPoints, at(endPoint));
    std::vector<int> path = findPath(startPoint, endPoint);
    if (path.empty()) return {};
    // From an edge the way goes straight to the end that it leads over, and it leaves the map where the target's place
    // begins.
    if (path.size() > 1 && start.wayPoints.size() > 1 &&
        holds(path, start.wayPoints[start.wayPoints[0] == startPoint ? 1 : 0]))
        path.erase(path.begin());
    // With the target on the edge from 3 to 4 and 4 as end point, the way 1, 3, 4 is cut to 1, 3;
    // going on to 4 would overshoot and come back.
    const auto left = std::find_if(path.begin(), path.end(), onEnd);
    if (left != path.end()) path.erase(left + 1, path.end());

    std::vector<Point> points{start.point};
    for (const int wayPoint : path) points.push_back(at(wayPoint));
    points.push_back(last);
    return points;
}

// Shared by all levels of one search: path is the branch being tried, best the shortest complete
// one so far, and length belongs to best.
struct PathMap::Search {
    int to;
    std::vector<int> path{};
    std::vector<int> best{};
    double length = std::numeric_limits<double>::infinity();
};

std::vector<int> PathMap::findPath(int from, int to) const {
    Search s{to};
    search(s, from, 0);
    return s.best;
}

void PathMap::search(Search& s, int wayPoint, double length) const {
    if (!s.path.empty()) length += distance(at(s.path.back()), at(wayPoint));
    // Also ends branches of equal length, so the first of several shortest ways wins. It returns
    // before the push, which keeps path balanced with the pop below.
    if (length >= s.length) return;
    s.path.push_back(wayPoint);
    if (wayPoint == s.to) {
        s.best = s.path;
        s.length = length;
    } else {
        // Points already on the branch are left out, so a ring in the map can't keep the search
        // going forever.
        for (const int next : wayPoints_[static_cast<std::size_t>(wayPoint)].connections)
            if (!holds(s.path, next)) search(s, next, length);
    }
    s.path.pop_back();
}
