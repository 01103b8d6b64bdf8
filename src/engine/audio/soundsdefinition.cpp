/*
 * Reads a scene's JSON data once, in the constructor, into plain lists of sounds, listeners,
 * surfaces and random sequences, from which the create methods later build live objects. These
 * methods leave the lists as they are, so one description can serve many objects, and have the
 * manager's owner make them. Sounds and step surfaces look up their listeners by name while they
 * are made, so the listeners have to be created first.
 */
#include "engine/audio/soundsdefinition.h"

#include "engine/audio/scenerecord.h"

#include <algorithm>
#include <utility>

// An unknown name is noticed by turning the ease back into its name: if the two differ, that is
// reported, and the ease that byCurve gave is used all the same.
static stage::Ease readEase(const SceneRecord& record, const char* key) {
    const auto name = record.get<std::string>(key, "Power0.easeNone");
    const stage::Ease ease = stage::ease::byCurve(name);
    if (stage::ease::curveName(ease) != name) record.complain("no curve \"" + name + "\"");
    return ease;
}

// The listener stays null, since the file gives it by name; it is set when a sound is made or a
// step is played. The standard values are radii 0 and 300 with both relative flags on, unlike
// those of a SceneSound without a place, where both are off.
static RelativeSoundData readPlace(const SceneRecord& info) {
    const RelativeSoundData standard;
    return {.x = info.get<double>("x"),
            .y = info.get<double>("y"),
            .minRadius = info.get("minRadius", standard.minRadius),
            .maxRadius = info.get("maxRadius", standard.maxRadius),
            .volumeEase = readEase(info, "volumeEaseName"),
            .panEase = readEase(info, "panEaseName"),
            .relativeVolume = info.get("relativeVolume", standard.relativeVolume),
            .relativePan = info.get("relativePan", standard.relativePan)};
}

static RandomRange readRange(const SceneRecord& record, const char* min, const char* max) {
    return {record.get<double>(min), record.get<double>(max)};
}

// The sound gets neither volume nor group here: ActorStepsSurface::step draws the volume from the
// range and sets the group each time. It also replaces the x and y of the place.
static StepSoundVariant readStep(const SceneRecord& record) {
    const SceneRecord variant = record.object("stepSoundVariant");
    const SceneRecord info = variant.object("soundInfo");
    return {.chance = variant.get<double>("chance"),
            .volume = readRange(variant, "volumeMin", "volumeMax"),
            .sound = {.key = info.get<std::string>("key"), .pan = info.get<double>("pan"), .name = info.name()},
            .place = readPlace(info),
            .listenerName = info.get<std::string>("listenerName")};
}

// Each complaint returns before the shape is added, so a faulty one is left out. The position is
// the centre of a rectangle, so x 100 and width 40 cover 80 to 120; a polygon's points are offsets
// from it.
static void readShape(const SceneRecord& record, std::vector<SurfaceShape>& shapes) {
    SurfaceShape shape{.at = {record.get<double>("x"), record.get<double>("y")}};
    const auto type = record.get<std::string>("type");
    if (type == "rect") {
        shape.size = {record.get<double>("width"), record.get<double>("height")};
    } else if (type == "polygon") {
        for (const SceneRecord& point : record.list("points"))
            shape.points.push_back({point.get<double>("x"), point.get<double>("y")});
        if (shape.points.size() < 3) return record.complain("a polygon has at least three points");
    } else {
        return record.complain("unknown type \"" + type + "\"");
    }
    shapes.push_back(std::move(shape));
}

static std::vector<RandomSoundsSequenceData::Delay> readDelays(const SceneRecord& record, const char* key) {
    std::vector<RandomSoundsSequenceData::Delay> delays;
    for (const SceneRecord& delay : record.list(key))
        delays.push_back({delay.get<double>("chance"), readRange(delay, "delayMin", "delayMax"),
                          delay.getIfAny("isDelayFromStart", false)});
    return delays;
}

// Designated initializers have to follow the order of the struct's fields, so a new field must go
// in at its place.
static RandomSoundsSequenceData readSequence(const SceneRecord& record) {
    RandomSoundsSequenceData sequence{
        .name = record.get<std::string>("name"),
        .startEvent = record.get<std::string>("startEvent"),
        .stopEvent = record.getIfAny<std::string>("stopEvent", "none"),
        .isStartDelay = record.getIfAny("isStartDelay", true),
        .sounds = {},
        .counts = {},
        .soundDelays = readDelays(record, "panelsSoundDelay"),
        .groupDelays = readDelays(record, "panelsGroupDelay"),
    };
    for (const SceneRecord& sound : record.list("panelsSounds"))
        sequence.sounds.push_back({sound.get<double>("chance"), sound.get<std::string>("soundName"),
                                   readRange(sound, "volumeMin", "volumeMax"), readRange(sound, "panMin", "panMax")});
    for (const SceneRecord& count : record.list("panelsSoundsCount"))
        sequence.counts.push_back({count.get<double>("chance"), readRange(count, "countMin", "countMax")});
    return sequence;
}

// An Image is passed over silently, while other unknown types are reported. A listener takes its
// position from "transform", a RelativeSound from "soundInfo".
void SoundsDefinition::readObject(const SceneRecord& record) {
    const auto name = record.get<std::string>("name");
    const auto type = record.get<std::string>("type");
    if (type == "AudioListener") {
        const SceneRecord transform = record.object("transform");
        listeners_.push_back({name, {transform.get<double>("x"), transform.get<double>("y")}});
    } else if (type == "SingleSound" || type == "RelativeSound") {
        const SceneRecord info = record.object("soundInfo");
        SceneSound sound{.name = name,
                         .hasPlace = type == "RelativeSound",
                         .sound = {.key = record.object("asset").get<std::string>("name"),
                                   .volume = info.get<double>("volume", 1),
                                   .pan = info.get<double>("pan"),
                                   .name = record.name()}};
        // A SingleSound keeps the place that SceneSound starts with, so createRelativeSound can
        // still make one from it that's heard everywhere.
        if (sound.hasPlace) {
            sound.place = readPlace(info);
            // With -1 the name stays empty, and createRelativeSound then neither looks for a
            // listener nor reports one missing.
            if (info.get<double>("listenerId") != -1) sound.listenerName = info.get<std::string>("listenerName");
        }
        sounds_.push_back(std::move(sound));
    } else if (type != "Image") {
        record.complain("unknown type \"" + type + "\"");
    }
}

SoundsDefinition::Surface SoundsDefinition::readSurface(const SceneRecord& record) {
    Surface surface{.name = record.get<std::string>("name"), .shapes = {}, .steps = {}};
    for (const SceneRecord& shape : record.list("shapes")) readShape(shape, surface.shapes);
    for (const SceneRecord& steps : record.list("steps")) {
        // The order of the file is kept because createStepsSurfaces lets the last entry for a
        // target win.
        surface.steps.push_back({steps.get<std::string>("target"), {}});
        for (const SceneRecord& sound : steps.list("sounds")) surface.steps.back().variants.push_back(readStep(sound));
    }
    return surface;
}

// Registers with the manager last, so if reading throws, no pointer to a half-built definition
// stays behind. The member is written this->name because the parameter has been moved from.
SoundsDefinition::SoundsDefinition(SoundManager& manager, const nlohmann::json& file, std::string name)
    : name(std::move(name)), manager_(manager) {
    const SceneRecord record(file, this->name);
    for (const SceneRecord& object : record.object("sceneData").list("objects")) readObject(object);
    if (record.has("surfacesData"))
        for (const SceneRecord& surface : record.object("surfacesData").list("surfaces"))
            surfaces_.push_back(readSurface(surface));
    if (record.has("randomSoundsSequencesData"))
        for (const SceneRecord& sequence : record.object("randomSoundsSequencesData").list("panelsRandomSequences"))
            sequences_.push_back(readSequence(sequence));
    manager.definitions_.push_back(this);
}

// Works on a copy, so the group chosen here doesn't stick to the description. An unknown "door" is
// reported and becomes the asset "door" without a place. The definition's group is read at this
// moment; changing it later affects just the sounds made afterwards.
SoundsDefinition::SceneSound SoundsDefinition::findSound(const SceneSoundData& data) const {
    const auto found = std::ranges::find(sounds_, data.sceneKey, &SceneSound::name);
    SceneSound sound{.name = data.sceneKey, .sound = {.key = data.sceneKey, .name = name}};
    if (found != sounds_.end())
        sound = *found;
    else
        stage::report("sound", stage::text(name, ": no sound object \"", data.sceneKey, "\""));
    sound.sound.group = data.group.empty() ? group : data.group;
    return sound;
}

SingleSound* SoundsDefinition::createSound(const SceneSoundData& data) {
    const SceneSound sound = findSound(data);
    return sound.hasPlace ? createRelativeSound(sound, data) : SingleSound::create(manager_, sound.sound, data.play);
}

// An object without a place is reported, yet made: with its relative flags off, neither distance
// nor side changes it.
RelativeSound* SoundsDefinition::createRelativeSound(const SceneSoundData& data) {
    const SceneSound sound = findSound(data);
    if (!sound.hasPlace) stage::report("sound", stage::text(name, ": \"", data.sceneKey, "\" has no place"));
    return createRelativeSound(sound, data);
}

// Takes the description already found, so createSound doesn't search and report twice. If the
// listener is missing, the sound is still made, but stays silent until it gets one or
// relativeVolume is turned off.
RelativeSound* SoundsDefinition::createRelativeSound(const SceneSound& sound, const SceneSoundData& data) {
    RelativeSoundData place = sound.place;
    if (!sound.listenerName.empty()) {
        place.listener = manager_.getAudioListener(sound.listenerName);
        if (!place.listener)
            stage::report("sound", stage::text(sound.sound.name, ": no listener \"", sound.listenerName, "\""));
    }
    return RelativeSound::create(manager_, sound.sound, place, data.play);
}

bool SoundsDefinition::has(const std::string& sceneKey) const {
    return std::ranges::find(sounds_, sceneKey, &SceneSound::name) != sounds_.end();
}

// The manager is asked anew for each entry, so a name that stands twice in the file is made once,
// at the position of the first entry.
void SoundsDefinition::createAudioListeners() {
    for (const Listener& listener : listeners_)
        if (!manager_.getAudioListener(listener.name)) createAudioListener(listener.name);
}

// Makes a new listener with each call, while the manager goes on answering with the first of that
// name. One that the file lacks keeps its position 0, 0.
AudioListener* SoundsDefinition::createAudioListener(const std::string& sceneKey) {
    auto* listener = manager_.owner().make<AudioListener>(manager_, sceneKey);
    const auto found = std::ranges::find(listeners_, sceneKey, &Listener::name);
    if (found != listeners_.end()) {
        listener->x = found->at.x;
        listener->y = found->at.y;
    } else {
        stage::report("sound", stage::text(name, ": no listener \"", sceneKey, "\""));
    }
    return listener;
}

// Surfaces without steps for the target are left out, so the result may be empty. Each call makes
// objects of its own, so disabling one actor's surface leaves those of others alone. A listener
// that doesn't exist yet becomes null without a report.
std::vector<ActorStepsSurface*> SoundsDefinition::createStepsSurfaces(const std::string& target) {
    std::vector<ActorStepsSurface*> made;
    for (const Surface& surface : surfaces_) {
        // The last entry for an actor holds.
        const auto steps = std::find_if(surface.steps.rbegin(), surface.steps.rend(),
                                        [&](const Surface::Steps& s) { return s.target == target; });
        if (steps != surface.steps.rend())
            made.push_back(
                manager_.owner().make<ActorStepsSurface>(manager_, surface.name, surface.shapes, steps->variants));
    }
    return made;
}

std::vector<RandomSoundsSequence*> SoundsDefinition::createAllRandomSoundsSequences(const std::string& audioGroup) {
    std::vector<RandomSoundsSequence*> made;
    for (const RandomSoundsSequenceData& sequence : sequences_)
        made.push_back(manager_.owner().make<RandomSoundsSequence>(manager_, sequence, audioGroup));
    return made;
}

RandomSoundsSequence* SoundsDefinition::createRandomSoundsSequence(const std::string& sequenceName,
                                                                   const std::string& audioGroup) {
    const auto found = std::ranges::find(sequences_, sequenceName, &RandomSoundsSequenceData::name);
    if (found != sequences_.end()) return manager_.owner().make<RandomSoundsSequence>(manager_, *found, audioGroup);
    stage::report("sound", stage::text(name, ": no random sequence \"", sequenceName, "\""));
    // An unknown name still gives the caller an object, built from default data.
    return manager_.owner().make<RandomSoundsSequence>(manager_, RandomSoundsSequenceData{}, audioGroup);
}
