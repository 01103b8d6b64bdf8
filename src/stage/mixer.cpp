/*
 * Mixes up to 256 sounds into one stereo stream, where the game's clock and not the device decides
 * how far each sound has come. Playing a sound makes a voice, which holds the game's position and
 * wishes, and gives it a slot, which holds what has really been heard. Ticks move the voices on;
 * the device's thread renders the slots, lets them follow their voices in short glides, and limits
 * the sum. The threads take no lock: a slot passes between them through its use field, and what
 * one changes while the other reads is atomic.
 */
#include "stage/mixer.h"

#include "stage/clock.h"
#include "stage/log.h"

#include <SDL2/SDL.h>

#include <algorithm>
#include <array>
#include <atomic>
#include <cmath>
#include <limits>
#include <utility>

namespace stage {

namespace {

constexpr int deviceRate = 44100;
constexpr int deviceFrames = 1024;  ///< that the device asks for at a time

constexpr int voicesHeard = 256;
// At 44,100 frames a second this is about 6 milliseconds.
constexpr int glideFrames = 256;      ///< for a change of volume from one end to the other
constexpr double driftAllowed = 0.1;  ///< seconds between what is heard and the game
/// Endless sounds are music and surroundings. There a jump is worse than a place that's a little off.
constexpr double driftAllowedEndless = 2;
constexpr int ticksToFadeOut = ticksPerSecond;  ///< after these nobody is listening

constexpr float limiterRelease = 1.0f / (deviceRate / 4);  ///< full volume is back after a quarter of a second
constexpr float softFrom = 0.9f;                           ///< samples above are bent towards 1

double held(double value, double low, double high) {
    return value > low ? std::min(value, high) : low;  // low for what isn't a number, too
}

}  // namespace

/// Places are counted from the start of the first loop, in sixtieths of a sample frame: a tick is `rate` of them.
struct SoundChannel::Voice {
    // At 44,100 a tick is 735 sample frames, or 44,100 sixtieths. Whole numbers keep the position
    // exact however long a sound plays, also at rates that 60 doesn't divide.
    std::int64_t rate;
    std::int64_t length;  ///< of one loop
    std::int64_t end;     ///< of the last one
    // Belongs to the game's thread alone; the device's thread goes by `stopped` and `place`.
    bool playing = true;

    // What the device's thread follows.
    std::atomic<std::int64_t> place;
    std::atomic<bool> stopped{false};
    std::atomic<float> volume;
    std::atomic<float> pan;

    // For the game the voice ends at once, while the device's thread still fades it out.
    void stop() {
        playing = false;
        stopped = true;
    }
};

bool SoundChannel::playing() const {
    return voice_ && voice_->playing;
}

double SoundChannel::position() const {
    if (!voice_) return 0;
    const std::int64_t place = voice_->place;
    // At the end the remainder would be 0, as if the sound were at its start again, so the full
    // length is given. This also spares a sound of length 0 the division, since its end is 0.
    const std::int64_t inLoop = place >= voice_->end ? voice_->length : place % voice_->length;
    return 1000.0 * static_cast<double>(inLoop) / static_cast<double>(voice_->rate * ticksPerSecond);
}

void SoundChannel::stop() {
    if (playing()) voice_->stop();
}

void SoundChannel::setVolume(double volume) {
    if (voice_) voice_->volume = static_cast<float>(held(volume, 0, 1));
}

void SoundChannel::setPan(double pan) {
    // Held alone would turn a NaN into -1, which is far left; the middle is taken instead.
    if (voice_) voice_->pan = static_cast<float>(std::isnan(pan) ? 0 : held(pan, -1, 1));
}

struct Mixer::State {
    using Voice = SoundChannel::Voice;

    /// A voice as the device's thread plays it. The game's thread fills and empties a slot, the device's thread has it
    /// while it renders; each leaves alone what the other one has.
    struct Slot {
        // Playing a sound turns free into waiting. Mixing turns waiting into rendering and then
        // back into waiting, or into finished when nothing more will be heard. The game's thread
        // makes a slot free again from finished or waiting, but not from rendering.
        enum class Use { free, waiting, rendering, finished };
        std::atomic<Use> use{Use::free};

        std::shared_ptr<Voice> voice;
        std::shared_ptr<Sound> sound;
        // Counted by the game's thread, so that slots come back even if no device ever renders
        // them.
        int ticksSinceEnd = 0;

        // Set once the first samples have been heard; until then an endless sound has to keep to
        // the narrow drift, too.
        bool begun = false;
        bool astray = false;  ///< fading out to go on where the game is
        // No place is negative, so -1 makes the first rendering count as a move of the game.
        std::int64_t lastPlace = -1;
        double heard = 0;  ///< sample frames since the start of the first loop
        // Loudness reached at the end of the last step. Only when both are 0 may the sound jump or
        // end without a click.
        float left = 0, right = 0;

        bool render(float* stereo, int frames, bool suspended);
        bool samplesThere(double frames) const;
        void add(float* stereo, int frames, float toLeft, float toRight);
        void fetch(std::int64_t first, std::int64_t count, float* stereo) const;
    };

    Slot* freeSlot();
    void freeSlots(int patience);

    std::vector<std::shared_ptr<Voice>> voices;
    std::array<Slot, voicesHeard> slots;
    std::atomic<bool> suspended{false};
    float limit = 1;
    SDL_AudioDeviceID device = 0;
};

namespace {

// A full step of 256 frames can cross the whole range from 0 to 1; a remainder of 64 frames gets
// at most 0.25 further.
float glide(float from, float to, int frames) {
    const float most = static_cast<float>(frames) / glideFrames;
    return from + std::clamp(to - from, -most, most);
}

/// Third-order curve through four neighbours, from the second to the third.
float between(float a, float b, float c, float d, float t) {
    // Each slope is taken from the neighbours on both sides, so consecutive pieces join without a
    // kink. The curve gives b at t = 0 and c at t = 1.
    const float slopeB = (c - a) / 2, slopeC = (d - b) / 2;
    return b + t * (slopeB + t * (3 * (c - b) - 2 * slopeB - slopeC + t * (2 * (b - c) + slopeB + slopeC)));
}

float softened(float sample) {
    const float size = std::abs(sample);
    if (size <= softFrom) return sample;
    constexpr float room = 1 - softFrom;
    // The curve leaves 0.9 with slope 1, so there's no edge, and doesn't pass 1: a sample of 1.0
    // becomes about 0.976.
    return std::copysign(softFrom + room * std::tanh((size - softFrom) / room), sample);
}

/// Turns everything down while it's too loud.
void limitLoudness(float* stereo, int frames, float& volume) {
    for (int done = 0; done < frames; done += glideFrames) {
        const int count = std::min(glideFrames, frames - done);
        float* samples = stereo + 2 * done;
        // Starting from 1 keeps the volume from rising above 1 in quiet passages.
        float peak = 1;
        for (int i = 0; i < 2 * count; ++i) peak = std::max(peak, std::abs(samples[i]));
        // Goes down within one step but comes back slowly. A peak of 2 gives 0.5 at once; each
        // later quiet step adds 256 / 11025, about 0.023, so full volume takes 22 steps.
        const float next = std::min(1 / peak, volume + static_cast<float>(count) * limiterRelease);
        const float step = (next - volume) / static_cast<float>(count);
        for (int i = 0; i < count; ++i) {
            volume += step;
            // At the start of a step the volume may not be low enough yet, and the softening
            // catches what still sticks out.
            samples[2 * i] = softened(samples[2 * i] * volume);
            samples[2 * i + 1] = softened(samples[2 * i + 1] * volume);
        }
        // Drops the rounding errors of the many small additions.
        volume = next;
    }
}

}  // namespace

/// False when there's nothing more to hear.
bool Mixer::State::Slot::render(float* stereo, int frames, bool suspended) {
    const std::int64_t gamePlace = voice->place;
    const double place = static_cast<double>(gamePlace) / ticksPerSecond;
    const double end = static_cast<double>(voice->end) / ticksPerSecond;
    const bool endless = voice->end == std::numeric_limits<std::int64_t>::max();
    // In sample frames of the sound: at 44,100 these are 4,410, or 88,200 for an endless sound
    // that has begun.
    const double allowed = (endless && begun ? driftAllowedEndless : driftAllowed) * sound->rate;
    const double step = static_cast<double>(sound->rate) / deviceRate;
    const float volume = voice->volume, pan = voice->pan;
    // While the game hangs its sounds go on, and meet it again when it moves.
    const bool gameMoved = std::exchange(lastPlace, gamePlace) != gamePlace;
    // Only marks the drift. The loop below first fades to silence, then jumps to the game's place
    // and fades in again.
    if (gameMoved && !suspended && std::abs(heard - place) > allowed) astray = true;

    for (int done = 0; done < frames;) {
        const int count = std::min(glideFrames, frames - done);
        const bool silent = left == 0 && right == 0;
        // The order counts: a stopped voice ends before it could jump, and a jump is made before
        // the end is checked, as it may lead there.
        if (voice->stopped && silent) return false;
        if (astray && silent) heard = place, astray = false;
        if (heard >= end) return false;

        // Asks for twice the step, so that if samples run short at the next one, enough are left
        // to fade out with.
        const bool playing = !voice->stopped && !suspended && !astray && samplesThere(2 * count * step);
        // Panning only lowers the far side: at 0.5 the left plays at half volume and the right at
        // full, in the middle both are full.
        const float toLeft = playing ? volume * std::min(1.0f, 1 - pan) : 0;
        const float toRight = playing ? volume * std::min(1.0f, 1 + pan) : 0;
        if (playing && !begun) {
            begun = true;
            // A sound that starts further in does glide, since its first sample can be far from 0.
            if (heard == 0) left = toLeft, right = toRight;  // a sound's own beginning isn't softened
        }
        // Keeps the slot without moving `heard`. If the game goes on meanwhile, the drift is
        // noticed and the sound catches up.
        if (!playing && silent) return true;
        add(stereo + 2 * done, count, glide(left, toLeft, count), glide(right, toRight, count));
        heard += count * step;
        done += count;
    }
    return heard < end;
}

// True when the samples for so many frames are already there. While the sound is incomplete, 2
// more are asked for because the curve reads ahead: 512 frames from the start need at least 515.
bool Mixer::State::Slot::samplesThere(double frames) const {
    const std::int64_t ready = sound->ready.load(std::memory_order_acquire);
    return ready == sound->length || std::fmod(heard, static_cast<double>(sound->length)) + frames + 2 < ready;
}

void Mixer::State::Slot::add(float* stereo, int frames, float toLeft, float toRight) {
    const float leftStep = (toLeft - left) / static_cast<float>(frames);
    const float rightStep = (toRight - right) / static_cast<float>(frames);
    float l = left, r = right;
    // The new loudness is stored before the early return, while l and r go on from the old one.
    left = toLeft, right = toRight;
    if (l == 0 && r == 0 && toLeft == 0 && toRight == 0) return;

    constexpr int around = 4;  // neighbours for a sample in between
    // Lies on the stack with room for the highest rate, so the device's thread needn't allocate.
    std::array<float, 2 * (glideFrames * Sound::highestRate / deviceRate + 1 + around)> source;
    const double step = static_cast<double>(sound->rate) / deviceRate;
    const auto first = static_cast<std::int64_t>(heard);
    double at = heard - static_cast<double>(first);
    // Starts one frame early, since the curve needs a neighbour before the first sample.
    fetch(first - 1, static_cast<std::int64_t>(at + frames * step) + around, source.data());

    // At the device's own rate and on a whole frame no curve is needed. The + 2 skips the
    // neighbour fetched in front.
    if (sound->rate == deviceRate && at == 0) {
        for (int i = 0; i < frames; ++i) {
            stereo[2 * i] += source[2 * i + 2] * (l += leftStep);
            stereo[2 * i + 1] += source[2 * i + 3] * (r += rightStep);
        }
        return;
    }
    for (int i = 0; i < frames; ++i, at += step) {
        const int whole = static_cast<int>(at);
        const auto part = static_cast<float>(at - whole);
        // With `heard` at 10.5 the fetch begins at frame 9, so s[0], s[2], s[4] and s[6] are the
        // left samples of frames 9 to 12, and the result lies midway between 10 and 11.
        const float* s = &source[2 * whole];
        stereo[2 * i] += between(s[0], s[2], s[4], s[6], part) * (l += leftStep);
        stereo[2 * i + 1] += between(s[1], s[3], s[5], s[7], part) * (r += rightStep);
    }
}

/// Reads samples across the loops; there are none before the first and after the last one.
void Mixer::State::Slot::fetch(std::int64_t first, std::int64_t count, float* stereo) const {
    constexpr float scale = 1.0f / 32768;
    const std::int64_t end = voice->end / ticksPerSecond;
    while (count > 0) {
        // A sound of length 0 has its end at 0 and stays in this branch, so the division by its
        // length isn't reached.
        if (first < 0 || first >= end) {
            *stereo++ = 0;
            *stereo++ = 0;
            ++first, --count;
            continue;
        }
        const std::int64_t inLoop = first % sound->length;
        // Reads up to the end of the loop at most; the next round goes on at the loop's start.
        const std::int64_t run = std::min(count, sound->length - inLoop);
        const std::int16_t* samples = sound->samples.data() + inLoop * sound->channels;
        // With one channel this is 0, and both sides get the same sample.
        const int toRight = sound->channels - 1;
        for (std::int64_t i = 0; i < run; ++i, samples += sound->channels) {
            *stereo++ = static_cast<float>(samples[0]) * scale;
            *stereo++ = static_cast<float>(samples[toRight]) * scale;
        }
        first += run, count -= run;
    }
}

// Returns null when all slots belong to voices that are still playing. Before that it takes back
// slots of ended voices at once, even if their fading out is cut short.
Mixer::State::Slot* Mixer::State::freeSlot() {
    const auto isFree = [](const Slot& slot) { return !slot.voice; };
    auto slot = std::ranges::find_if(slots, isFree);
    if (slot == slots.end()) {
        freeSlots(0);
        slot = std::ranges::find_if(slots, isFree);
    }
    return slot == slots.end() ? nullptr : &*slot;
}

/// Takes back what has been heard, and what nobody has listened to for so many ticks after its end.
void Mixer::State::freeSlots(int patience) {
    for (Slot& slot : slots) {
        // A voice that still plays for the game keeps its slot, even if the device has already
        // finished it.
        if (!slot.voice || slot.voice->playing) continue;
        auto waiting = Slot::Use::waiting;
        // The exchange succeeds only from waiting, so a slot being rendered is left for a later
        // tick. A finished one needs no exchange, because mixing passes it by.
        const bool free =
            slot.use == Slot::Use::finished ||
            (slot.ticksSinceEnd >= patience && slot.use.compare_exchange_strong(waiting, Slot::Use::free));
        if (!free) continue;
        // The last reference may go here, on the game's thread, which keeps the freeing of memory
        // away from the device's thread.
        slot.voice.reset();
        slot.sound.reset();
        slot.use = Slot::Use::free;
    }
}

Mixer::Mixer() : state_(std::make_unique<State>()) {}

Mixer::~Mixer() {
    // Closing waits for a running callback, so none can use the state while it's being destroyed.
    close();
    // Channels may outlive the mixer; after this they no longer claim to be playing.
    stopAll();
}

SoundChannel Mixer::play(std::shared_ptr<Sound> sound, double position, int loops, double volume, double pan) {
    SoundChannel channel;
    if (!sound) return channel;
    hurrySound(*sound);

    auto voice = std::make_shared<SoundChannel::Voice>();
    voice->rate = sound->rate;
    voice->length = sound->length * ticksPerSecond;
    const bool endless = loops < 0 && sound->length > 0;
    // A count of 0 plays once, like 1; a negative one is endless, except for a sound without
    // samples, which ends at the next tick.
    voice->end = endless ? std::numeric_limits<std::int64_t>::max() : voice->length * std::max(loops, 1);
    // Rounded to a whole sample frame: 500 milliseconds at 44,100 are frame 22,050, or place
    // 1,323,000.
    voice->place = std::llround(held(position, 0, sound->milliseconds()) / 1000 * sound->rate) * ticksPerSecond;
    channel.voice_ = voice;
    channel.setVolume(volume);
    channel.setPan(pan);
    state_->voices.push_back(voice);

    // Without a slot the voice isn't heard, but its position moves and ends as usual.
    if (State::Slot* slot = state_->freeSlot()) {
        slot->heard = static_cast<double>(voice->place / ticksPerSecond);
        slot->begun = slot->astray = false;
        slot->lastPlace = -1;
        slot->left = slot->right = 0;
        slot->ticksSinceEnd = 0;
        slot->voice = std::move(voice);
        slot->sound = std::move(sound);
        // Comes last: from here on the device's thread may take the slot, so everything else has
        // to be filled in.
        slot->use = State::Slot::Use::waiting;
    }
    return channel;
}

// The voices stay in the list until the next tick removes them.
void Mixer::stopAll() {
    for (const auto& voice : state_->voices)
        if (voice->playing) voice->stop();
}

int Mixer::playingCount() const {
    return static_cast<int>(std::ranges::count_if(state_->voices, [](const auto& voice) { return voice->playing; }));
}

void Mixer::tick() {
    auto& voices = state_->voices;
    for (const auto& voice : voices) {
        if (!voice->playing) continue;
        // Held at the end, so that the position of a finished sound is exactly its length.
        voice->place = std::min(voice->place + voice->rate, voice->end);
        voice->playing = voice->place < voice->end;
    }
    std::erase_if(voices, [](const auto& voice) { return !voice->playing; });

    for (State::Slot& slot : state_->slots)
        if (slot.voice && !slot.voice->playing) ++slot.ticksSinceEnd;
    // Gives the device a second to fade out before the slot is taken back.
    state_->freeSlots(ticksToFadeOut);
}

void Mixer::suspend(bool suspended) {
    state_->suspended = suspended;
}

bool Mixer::open() {
    if (state_->device) return true;
    SDL_AudioSpec wanted{};
    wanted.freq = deviceRate;
    wanted.format = AUDIO_F32SYS;
    wanted.channels = 2;
    wanted.samples = deviceFrames;
    // The device keeps this address, so the mixer has to stay where it is while the device is
    // open.
    wanted.userdata = this;
    wanted.callback = [](void* mixer, Uint8* samples, int bytes) {
        // A frame is two floats, or 8 bytes, so 8,192 bytes are 1,024 frames.
        static_cast<Mixer*>(mixer)->mix(reinterpret_cast<float*>(samples), bytes / static_cast<int>(2 * sizeof(float)));
    };
    if (SDL_InitSubSystem(SDL_INIT_AUDIO) == 0) {
        // With no changes allowed SDL converts for the hardware, and the callback can rely on the
        // format asked for.
        state_->device = SDL_OpenAudioDevice(nullptr, 0, &wanted, nullptr, 0);
        if (!state_->device) SDL_QuitSubSystem(SDL_INIT_AUDIO);
    }
    if (!state_->device) {
        report("sound", text("no sound device, the game plays in silence: ", SDL_GetError()));
        return false;
    }
    // SDL opens devices paused; 0 sets this one going.
    SDL_PauseAudioDevice(state_->device, 0);
    return true;
}

void Mixer::close() {
    if (!state_->device) return;
    SDL_CloseAudioDevice(state_->device);
    SDL_QuitSubSystem(SDL_INIT_AUDIO);
    state_->device = 0;
}

void Mixer::mix(float* stereo, int frames) {
    std::fill_n(stereo, 2 * frames, 0.0f);
    // Read once, so that all slots of this buffer agree.
    const bool suspended = state_->suspended;
    for (State::Slot& slot : state_->slots) {
        auto use = State::Slot::Use::waiting;
        // Takes only waiting slots; the others are free, finished or just being filled by the
        // game's thread.
        if (!slot.use.compare_exchange_strong(use, State::Slot::Use::rendering)) continue;
        const bool more = slot.render(stereo, frames, suspended);
        slot.use = more ? State::Slot::Use::waiting : State::Slot::Use::finished;
    }
    // Works on the sum, as many quiet sounds together can be too loud.
    limitLoudness(stereo, frames, state_->limit);
}

}  // namespace stage
