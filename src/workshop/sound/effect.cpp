/*
 * Makes a finished sound from an entry of a sound sheet. makeEffect reads the settings of the
 * whole, lets addLayer mix in one recipe or several layers, adds the room, trims and fades the
 * ends and sets the loudness. A loop takes another way at several steps: its length is fixed
 * before the first layer, and its ends are neither cut nor faded, because they have to join. All
 * chance comes from one Random seeded by seedOf, so the same entry and name draw the same numbers.
 */
#include "workshop/sound/effect.h"

#include "workshop/fault.h"
#include "workshop/sound/kit.h"
#include "workshop/sound/room.h"

#include <algorithm>

namespace workshop::sound {

namespace {

constexpr double effectLoudness = -17;  // dB, at the loudest moment
constexpr double loopLoudness = -25;    // dB, throughout
constexpr double longest = 60;          // seconds
constexpr double seam = 0.5;            // seconds over which a steady sound's end becomes its beginning
constexpr double roomMemory = 4;        // seconds
constexpr double quietEnd = 7e-4;       // what comes below this at a sound's end is cut off

/// Lays the overlap over the beginning. The sum keeps its loudness, whether both are alike or strangers.
void closeLoop(Signal& signal, size_t length) {
    const size_t overlap = signal.size() - length;
    // The tiny start values keep silence from dividing by zero.
    double together = 0, one = 1e-12, other = 1e-12;
    for (size_t i = 0; i < overlap; ++i) {
        const double a = signal[i], b = signal[length + i];
        together += a * b, one += a * a, other += b * b;
    }
    // 0 for strangers, 1 for equals. Opposed signals count as strangers, because at -1 the root
    // below would reach zero halfway.
    const double alike = std::max(0.0, together / std::sqrt(one * other));
    for (size_t i = 0; i < overlap; ++i) {
        // At i = 0 the overlap alone is heard, which is what followed the last kept sample, so the
        // jump back to the start is seamless. Halfway, `in` and `out` are 0.5: strangers are
        // raised by 1.41, equals by 1.
        const double in = static_cast<double>(i) / static_cast<double>(overlap), out = 1 - in;
        const double norm = 1 / std::sqrt(in * in + out * out + 2 * alike * in * out);
        signal[i] = static_cast<float>((signal[i] * in + signal[length + i] * out) * norm);
    }
    signal.resize(length);
}

// Draws straight lines between the points. The first level also holds before its point and the
// last one after it. With [[0, 0], [2, 1]] the factor is 0.25 at 0.5 seconds and stays 1 from 2
// seconds on.
void applyEnvelope(Signal& signal, const Json& points) {
    double fromAt = 0, from = 1;
    size_t done = 0;
    // One round more than there are points, to hold the last level to the end.
    for (size_t k = 0; k <= points.size(); ++k) {
        const bool last = k == points.size();
        if (!last && (!points[k].is_array() || points[k].size() != 2))
            throw Fault("envelope: must be a list of [seconds, level]");
        const double toAt = last ? 1e6 : points[k][0].get<double>();
        const double to = last ? from : points[k][1].get<double>();
        if (toAt < fromAt) throw Fault("envelope: the seconds must grow");
        if (k == 0) from = to;
        // `done` goes on from the previous stretch. Two points at the same second leave no samples
        // between them, so the level jumps and the division by zero isn't reached.
        for (; done < signal.size() && static_cast<double>(done) < toAt * sampleRate; ++done) {
            const double at = (static_cast<double>(done) / sampleRate - fromAt) / (toAt - fromAt);
            signal[done] *= static_cast<float>(from + (to - from) * at);
        }
        fromAt = toAt, from = to;
    }
}

struct Layer {
    Dials& dials;
    const Recipe& recipe;
    double pitch, vary, lowest, highest, fadeIn, fadeOut;
    Json envelope;

    Signal make(Random random, double period) const {
        const double tune = semitones(pitch + vary * random.about(0, 1));
        Take take{dials, random, tune, period, period > 0 ? seam : 0};
        Signal out = recipe.make(take);
        if (lowest > 0) lowCut(out, lowest);
        if (highest > 0) highCut(out, highest);
        // The seam is closed before the fades, and a signal that was closed gets no fade at its
        // end, which would be heard in each round. Others fade for at least 4 ms.
        if (take.overlap > 0) closeLoop(out, out.size() - samples(seam));
        fadeEnds(out, fadeIn, take.overlap > 0 ? 0 : std::max(fadeOut, 0.004));
        if (!envelope.empty()) applyEnvelope(out, envelope);
        return out;
    }
};

/// Adds one layer; `place` is where its keys are told apart from those of the whole sound.
void addLayer(Audio& mix, Dials& dials, Random& random) {
    const Recipe& recipe = recipeNamed(dials.text("kit", ""));
    const double at = dials.number("at", 0, 0, longest), gain = decibels(dials.number("gain", 0, -60, 24));
    const double pan = dials.number("pan", 0, -1, 1);
    const int repeat = static_cast<int>(dials.number("repeat", 1, 1, 500));
    const double every = dials.number("every", 0.5, 0.01, longest), uneven = dials.amount("uneven", 0);
    const Layer layer{dials,
                      recipe,
                      dials.number("pitch", 0, -48, 48),
                      dials.number("vary", repeat > 1 ? 0.5 : 0, 0, 24),
                      dials.number("low_cut", 0, 0, 20000),
                      dials.number("high_cut", 0, 0, 20000),
                      dials.number("fade_in", 0, 0, longest),
                      dials.number("fade_out", 0, 0, longest),
                      dials.list("envelope")};
    // Within a loop, what is shorter than it comes and goes as an event; the rest runs through without an end.
    const bool runsThrough =
        mix.loop && recipe.steady && samples(dials.number("length", 0, 0.01, longest)) == mix.size();
    // In seconds; 0 marks an event. A missing length reads as 0 samples above and so never equals
    // the loop.
    const double period = runsThrough ? static_cast<double>(mix.size()) / sampleRate : 0;
    double even = 0;
    for (int i = 0; i < repeat; ++i) {
        // Both are drawn even where the right one goes unused, so the later draws don't depend on
        // the kind of recipe.
        const Random left(random.bits()), right(random.bits());
        Audio part;
        part.left = layer.make(left, period);
        // Wide sounds come to each ear on their own ways, but not as two strangers.
        part.right = recipe.steady ? layer.make(right, period) : part.left;
        if (recipe.steady) {
            for (size_t k = 0; k < part.size(); ++k) {
                // Copies, because each new side needs both old values. For unrelated sides of
                // equal power the sum keeps about 0.81 + 0.16 = 0.97 of it.
                const float l = part.left[k], r = part.right[k];
                part.left[k] = 0.9F * l + 0.4F * r, part.right[k] = 0.9F * r + 0.4F * l;
            }
        }
        // Measured on the first repeat and kept for the others, so that their natural differences
        // remain. A loudest moment of -12 dB is lowered by 8 dB.
        if (i == 0) even = decibels(-20 - loudestMoment(part));
        const double level = even * gain * (i ? random.between(0.7, 1) : 1);
        // The first repeat stays exactly at `at`. Without unevenness, at 1 and every 0.5 put the
        // third one at 2 seconds.
        const size_t place = samples(at + every * (i + uneven * random.about(0, 0.5) * (i ? 1 : 0)));
        const size_t end = place + part.size();
        if (!mix.loop && mix.size() < end) mix.left.resize(end), mix.right.resize(end);
        // Pan just lowers the far side: 0.5 gives the left 0.5 and the right 1.
        add(mix.left, part.left, place, level * std::min(1.0, 1 - pan), mix.loop);
        add(mix.right, part.right, place, level * std::min(1.0, 1 + pan), mix.loop);
    }
}

void addRoom(Audio& mix, const Room& room, double amount) {
    if (!mix.loop) {
        // Makes space for the room to fade away after the last sample.
        const size_t length = mix.size() + samples(room.fade);
        mix.left.resize(length), mix.right.resize(length);
    }
    // In samples here, unlike the period in addLayer, which is in seconds.
    const double period = mix.loop ? static_cast<double>(mix.size()) : 0;
    Audio wet = mix;
    treat(wet, roomMemory, [&](Audio& sent, double start) { reverberate(sent, room, start, period); });
    add(mix.left, wet.left, 0, amount);
    add(mix.right, wet.right, 0, amount);
}

void cutSilence(Audio& mix) {
    size_t end = mix.size();
    // Relative to the louder side's peak, about 63 dB below it. In a silent mix this is 0, and the
    // comparison with <= then cuts down to the one sample that is kept.
    const double least = quietEnd * std::max(peak(mix.left), peak(mix.right));
    while (end > 1 && std::abs(mix.left[end - 1]) <= least && std::abs(mix.right[end - 1]) <= least) --end;
    mix.left.resize(end), mix.right.resize(end);
}

}  // namespace

std::uint64_t seedOf(Dials& dials, const std::string& name) {
    std::uint64_t hash = 1469598103934665603ull;
    // The cast gives the same hash whether char is signed or not. Another constant here would
    // change every sound without a seed.
    for (char c : name) hash = (hash ^ static_cast<unsigned char>(c)) * 1099511628211ull;
    return dials.has("seed") ? static_cast<std::uint64_t>(dials.number("seed", 0, 0, 1e9)) : hash;
}

Audio makeEffect(const Json& entry, const std::string& name) {
    Dials dials(entry);
    Random random(seedOf(dials, name));
    Audio mix;
    mix.loop = dials.flag("loop");
    const double level = dials.number("level", 0, -40, 12);
    const double wet = dials.amount("reverb", 0.12);
    const Room& room = roomNamed(dials.word("room", roomNames()));
    if (mix.loop && !dials.has("length")) throw Fault("length: a loop needs its length in seconds");
    // The least length of a loop, 1 second, leaves space for the seam of 0.5 seconds within it.
    const double length = dials.number("length", 0, mix.loop ? 2 * seam : 0.02, longest);
    if (mix.loop) mix.left.resize(samples(length)), mix.right.resize(samples(length));
    if (dials.has("layers")) {
        const Json& layers = dials.list("layers");
        for (size_t i = 0; i < layers.size(); ++i) {
            at("layer " + std::to_string(i + 1), [&] {
                // A copy, since a length may be added. A steady layer without one gets the loop's
                // own length, by which addLayer recognises that it runs through.
                Json layer = layers[i];
                const bool fills = mix.loop && layer.is_object() && !layer.contains("length");
                if (fills && recipeNamed(layer.value("kit", "")).steady) layer["length"] = length;
                // The layers draw from the shared Random in turn, so inserting one changes the
                // draws of those after it.
                Dials own(layer);
                addLayer(mix, own, random);
                own.close();
            });
        }
    } else {
        addLayer(mix, dials, random);
    }
    dials.close();
    if (wet > 0) addRoom(mix, room, wet);
    if (!mix.loop) {
        // With layers, the length is that of the whole sound and may cut the room's end. Without
        // them it is left to the recipe.
        if (dials.has("layers") && length > 0) mix.left.resize(samples(length)), mix.right.resize(samples(length));
        cutSilence(mix);
        // After the cut, so that the fades lie on the ends that remain.
        for (Signal* side : {&mix.left, &mix.right}) fadeEnds(*side, 0.001, 0.03);
    }
    // Comes last, so that the room and the cut are part of what is measured. A loop with level -3
    // aims at -28 dB.
    master(mix, mix.loop ? loudnessThroughout(mix) : loudestMoment(mix),
           (mix.loop ? loopLoudness : effectLoudness) + level);
    return mix;
}

}  // namespace workshop::sound
