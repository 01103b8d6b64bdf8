/*
 * Loads animated clips from an archive and plays them. TimelineBundle::read() unpacks the sheets
 * and timelines, then uploadNext() is called until it returns true: it makes the textures bit by
 * bit and finally ties the parts' picture names to regions. A Clip only points to its timeline and
 * enters itself in the clock's list while it plays. advance() moves its frame, and draw() poses
 * the parts anew only when the frame has changed.
 */
#include "stage/clip.h"

#include "stage/archive.h"
#include "stage/log.h"
#include "stage/painter.h"

#include <algorithm>
#include <cmath>
#include <future>
#include <nlohmann/json.hpp>

namespace stage {

using Json = nlohmann::json;

static constexpr int mostFrames = 1'000'000;
static constexpr std::size_t mostParts = 10'000;

static std::unique_ptr<Timeline> readTimeline(const Json& json, const std::string& id) {
    auto timeline = std::make_unique<Timeline>();
    timeline->id = id;
    timeline->frames = json.at("frames").get<int>();
    timeline->rate = json.value("rate", 30);
    if (timeline->frames < 1 || timeline->frames > mostFrames) throw std::runtime_error("impossible number of frames");
    const auto bounds = json.at("bounds").get<std::array<double, 4>>();
    timeline->bounds = {bounds[0], bounds[1], bounds[2], bounds[3]};
    const Json& parts = json.at("parts");
    if (parts.size() > mostParts) throw std::runtime_error("too many parts");
    for (const Json& p : parts) {
        Part part;
        part.parent = p.value("parent", -1);
        // A parent must come earlier in the list, because pose() goes through it once and needs
        // the parent's matrix by then; -1 means no parent.
        if (part.parent < -1 || part.parent >= static_cast<int>(timeline->parts.size()))
            throw std::runtime_error(text("part ", timeline->parts.size(), " hangs on a later one"));
        part.names = p.value("regions", std::vector<std::string>());
        const auto pivot = p.value("pivot", std::array<double, 2>{0, 0});
        part.pivotX = pivot[0];
        part.pivotY = pivot[1];
        part.picture = Channel::read(p, "picture", 0);
        part.x = Channel::read(p, "x", 0);
        part.y = Channel::read(p, "y", 0);
        part.scaleX = Channel::read(p, "scaleX", 1);
        part.scaleY = Channel::read(p, "scaleY", 1);
        part.rotation = Channel::read(p, "rotation", 0);
        part.skewX = Channel::read(p, "skewX", 0);
        part.alpha = Channel::read(p, "alpha", 1);
        part.tint = Channel::read(p, "tint", 0xFFFFFF);
        if (const auto blend = p.find("blend"); blend != p.end()) part.blend = Blend::find(blend->get<std::string>());
        timeline->parts.push_back(std::move(part));
    }
    return timeline;
}

std::unique_ptr<TimelineBundle> TimelineBundle::read(std::shared_ptr<const Bytes> file, const std::string& name) {
    const auto archive = Archive::open(std::move(file), name);
    if (!archive) return nullptr;
    auto bundle = std::make_unique<TimelineBundle>();
    std::vector<std::future<Upload>> pictures;  // of the sheets; large ones take long
    for (const std::string& entry : archive->entries()) {
        const std::size_t dot = entry.rfind('.');
        const std::string stem = entry.substr(0, dot), kind = dot == std::string::npos ? "" : entry.substr(dot);
        const std::string place = name + ": " + entry;
        if (kind == ".webp") {
            auto picture = archive->read(entry);
            auto xml = archive->read(stem + ".xml");
            // A missing half costs only this sheet: the bundle goes on loading, but is no longer
            // whole.
            bundle->whole_ = bundle->whole_ && picture && xml;
            if (!picture || !xml) continue;
            bundle->sheets_.push_back({name + ": " + stem, Upload(), std::move(*xml)});
            // The thread owns the picture's bytes and its label, so it doesn't depend on the
            // archive or on this turn of the loop.
            pictures.push_back(std::async(std::launch::async, [picture = std::move(*picture), place] {
                return Upload(readPicture(picture, place));
            }));
        } else if (kind == ".json") {
            const auto json = archive->read(entry);
            bundle->whole_ = bundle->whole_ && json;
            if (!json) continue;
            try {
                // An error in one timeline is caught here, so the others are still read.
                bundle->timelines_.push_back(readTimeline(Json::parse(*json), stem));
            } catch (const std::exception& error) {
                report("file", text(place, ": ", error.what()));
                bundle->whole_ = false;
            }
        }
    }
    // Sheets and pictures were added in pairs, so they share an index. This has to happen before
    // unreadable sheets are erased, which would shift the indices. get() waits for the thread.
    for (std::size_t i = 0; i < pictures.size(); ++i) bundle->sheets_[i].picture = pictures[i].get();
    if (std::erase_if(bundle->sheets_, [](const Sheet& sheet) { return !sheet.picture; })) bundle->whole_ = false;
    return bundle;
}

// Each call does one step for the front sheet, and false asks for another call. With the last
// sheet done, or with none at all, the same call goes on to the names.
bool TimelineBundle::uploadNext() {
    if (!sheets_.empty()) {
        Sheet& sheet = sheets_.front();
        auto texture = sheet.picture.next();
        if (!texture) return false;
        atlases_.push_back(std::make_unique<TextureAtlas>(std::move(texture), sheet.xml, sheet.name));
        whole_ = whole_ && atlases_.back()->whole();
        sheets_.erase(sheets_.begin());
        if (!sheets_.empty()) return false;
    }
    const auto find = [this](const Timeline& timeline, const std::string& name) -> const Region* {
        // The first atlas that has the name wins.
        for (const auto& atlas : atlases_)
            if (const Region* region = atlas->region(name)) return region;
        report("asset", text("clip ", timeline.id, ": no picture ", name));
        return nullptr;
    };
    for (const auto& timeline : timelines_)
        for (Part& part : timeline->parts) {
            part.regions.clear();
            // A name that isn't found still takes its place as null, since the "picture" channel
            // counts by position.
            for (const std::string& name : part.names) part.regions.push_back(find(*timeline, name));
        }
    return true;
}

void TimelineBundle::free() {
    for (const auto& atlas : atlases_) atlas->texture()->free();
}

Clip::Clip(Clock& clock, const Timeline* timeline)
    : rate(timeline ? timeline->rate : 30), clock_(clock), timeline_(timeline) {}

Clip::~Clip() {
    // The clock's list holds bare pointers, so a clip must leave it before it's gone.
    stop();
    if (alive_) *alive_ = false;
}

std::shared_ptr<const bool> Clip::alive() {
    // The flag is made at the first request and shared, so whoever holds it can still read false
    // after the clip's end.
    if (!alive_) alive_ = std::make_shared<bool>(true);
    return alive_;
}

int Clip::totalFrames() const {
    return timeline_ ? timeline_->frames : 1;
}

Rect Clip::ownBounds() const {
    return timeline_ ? timeline_->bounds : Rect();
}

void Clip::play() {
    // A clip that already plays keeps its frame and its timing.
    if (playing()) return;
    place_ = static_cast<int>(clock_.clips_.size());
    clock_.clips_.push_back(this);
    stay();
}

void Clip::stop() {
    if (!playing()) return;
    // The last clip takes the freed place, so nothing else has to move: of A, B, C, stopping A
    // leaves C, B. If this clip is the last, it just replaces itself, which is why place_ is reset
    // at the very end.
    Clip* last = clock_.clips_.back();
    clock_.clips_[static_cast<std::size_t>(place_)] = last;
    last->place_ = place_;
    clock_.clips_.pop_back();
    place_ = -1;
}

void Clip::playFrom(int frame) {
    setFrame(frame);
    play();
}

void Clip::stopAt(int frame) {
    stop();
    setFrame(frame);
}

// Too high a frame is logged and becomes the last one; below 1 it silently becomes 1. Without a
// timeline the only frame is 1.
int Clip::within(int frame) const {
    if (timeline_ && frame > totalFrames())
        report("frame", text(timeline_->id, " has ", totalFrames(), " frames, but ", frame, " is asked for"));
    return std::clamp(frame, 1, totalFrames());
}

void Clip::setFrame(int frame) {
    frame_ = within(frame);
    ++turns_;
    stay();
}

void Clip::stay() {
    // In the part of a tick before the clips move, this tick already counts for the frame.
    due_ = clock_.clipsMoved_ ? 0 : -std::min(rate, ticksPerSecond);
}

void Clip::advance() {
    // due_ gathers the rate until it makes up a whole second's ticks. At half of ticksPerSecond
    // the frame changes in every second tick, at two thirds in two of three, since the remainder
    // is kept. The cap allows one frame a tick at most.
    due_ += std::min(rate, ticksPerSecond);
    if (due_ < ticksPerSecond) return;
    due_ -= ticksPerSecond;
    const int next = frame_ + (backwards ? -1 : 1);
    if (next >= 1 && next <= totalFrames())
        frame_ = next;
    else if (loop)
        frame_ = backwards ? totalFrames() : 1;
    else
        stop();
}

/// What a frame shows. Most clips stand still or change in every other tick, so this is kept.
void Clip::pose(int frame) {
    struct Place {
        Matrix matrix;
        double alpha;
    };
    // Kept between calls to save allocations. It gets an entry for each part, even an invisible
    // one, because children find their parent by index.
    static thread_local std::vector<Place> places;
    places.clear();
    shown_.clear();
    posed_ = frame;
    for (const Part& part : timeline_->parts) {
        const double rotation = part.rotation.at(frame), skew = part.skewX.at(frame);
        // Skew turns only the vertical axis; without it both axes share one direction.
        const Point across = direction(rotation), down = skew == 0 ? across : direction(rotation + skew);
        const double sx = part.scaleX.at(frame), sy = part.scaleY.at(frame);
        Place place{{sx * across.x, sx * across.y, -sy * down.y, sy * down.x, part.x.at(frame), part.y.at(frame)},
                    part.alpha.at(frame)};
        if (part.parent >= 0) {
            const Place& parent = places[static_cast<std::size_t>(part.parent)];
            // Place and alpha are handed down, so 0.5 in a parent with 0.5 gives 0.25. Tint and
            // blend are the part's own.
            place = {parent.matrix * place.matrix, parent.alpha * place.alpha};
        }
        places.push_back(place);
        // A negative number turns into a huge one here, so -1 fails the size check below and hides
        // the part.
        const auto picture = static_cast<std::size_t>(static_cast<int>(part.picture.at(frame)));
        if (place.alpha <= 0 || picture >= part.regions.size() || !part.regions[picture]) continue;
        // The pivot is moved to the origin first, so the part turns and scales around it.
        shown_.push_back({part.regions[picture], place.matrix * Matrix::moved(-part.pivotX, -part.pivotY), place.alpha,
                          static_cast<std::uint32_t>(part.tint.at(frame)), part.blend});
    }
}

// Unites what is drawn over the whole timeline by posing each frame, so its cost grows with the
// length. It leaves the last frame posed; draw() notices by posed_ and poses the current one
// again.
Rect Clip::drawnBounds() {
    Rect bounds;
    for (int frame = 1; timeline_ && frame <= timeline_->frames; ++frame) {
        pose(frame);
        for (const Shown& part : shown_) {
            const Region& picture = *part.region;
            bounds = bounds.united(
                part.place.apply(Rect{-picture.frame.x, -picture.frame.y, picture.area.width, picture.area.height}));
        }
    }
    return bounds;
}

void Clip::draw(Painter& painter) {
    if (!timeline_) return;
    if (posed_ != frame_) pose(frame_);
    for (const Shown& part : shown_) painter.drawRegion(*part.region, part.place, part.tint, part.alpha, part.blend);
}

}  // namespace stage
