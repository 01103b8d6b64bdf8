// Recipes for engines, electricity, robots and magic.

#include "workshop/sound/kit.h"

#include <algorithm>

namespace workshop::sound {

namespace {

/// From 0 to 1 while something starts, and back while it stops. A loop just runs.
double running(const Take& t, double at, double end, double start, double stop) {
    // In a loop the end meets the start again, so a ramp at either side would be heard as a dip at
    // each turn.
    if (t.period > 0) return 1;
    const double up = start > 0 ? std::clamp(at / start, 0.0, 1.0) : 1;
    const double down = stop > 0 ? std::clamp((end - at) / stop, 0.0, 1.0) : 1;
    // The lower ramp wins, so a take shorter than both ramps together doesn't reach full speed:
    // with 0.35 s each way and 0.5 s in all, x peaks at 0.71, which the curve below turns into
    // 0.80.
    const double x = std::min(up, down);
    return x * x * (3 - 2 * x);
}

// Adds a distorted coil tone and a band of noise for the air, and lets the single value `run`
// steer pitch, filters and loudness, so that they rise and fall together.
Signal motor(Take& t) {
    const double start = t.dials.number("start", 0.35, 0, 20);
    const double stop = t.dials.number("stop", 0.35, 0, 20);
    const double rough = t.dials.amount("rough", 0.3);
    Signal out(t.length(2));
    const double hz = t.hz(92), flutter = t.hz(11);
    Signal air = noise(out.size(), t.random);
    Filter wind(900), cover(1500, 0.7);
    Wander load(t.random, 4);
    // Both phases are summed up sample by sample because their speed changes with `run`; a plain
    // product of frequency and time would bend the pitch wrongly during the ramps.
    double phase = 0, beat = 0;
    for (size_t i = 0; i < out.size(); ++i) {
        const double run = running(t, static_cast<double>(i) / sampleRate, seconds(out), start, stop);
        // `run` moves slowly, so new filter settings once in 32 samples are enough. Index 0 is
        // among them, which sets both filters before their first sample.
        if (i % 32 == 0) wind.set((350 + 900 * run) * t.tune, 1.5), cover.set(400 + 1500 * run, 0.7);
        phase += hz * (0.3 + 0.7 * run) / sampleRate;
        beat += flutter * (0.3 + 0.7 * run) / sampleRate;
        const double coil = std::tanh(2.5 * std::sin(turn * phase)) + 0.5 * std::sin(turn * 2 * phase) +
                            0.4 * std::sin(turn * 3 * phase + 1) + 0.25 * std::sin(turn * 6 * phase);
        const double shake = 1 - rough * (0.3 + 0.3 * std::sin(turn * beat) + 0.2 * load.next());
        out[i] = cover.low(static_cast<float>(coil * shake * 0.5)) +
                 static_cast<float>(0.25 + rough) * 0.5F * wind.band(air[i]);
        // The root lets the loudness run ahead of the speed: at a quarter of `run` the motor
        // already has half its level, and at 0 it is silent.
        out[i] *= static_cast<float>(std::sqrt(run));
    }
    return out;
}

/// A machine that works in time: strokes, valves, a deep hum.
Signal machine(Take& t) {
    const double step = t.stroke(t.dials.number("rate", 2, 0.2, 20));
    const Material& material = t.material("metal");
    Signal out(t.length(4));
    for (double at = 0; at < seconds(out); at += step) {
        thump(out, samples(at), 70 * t.tune, 0.9, 0.14);
        strike(out, samples(at + 0.01), material, 210 * t.tune, 0.25, t.random, 0.25);
        // The hiss and the second strike are placed by shares of `step`, so they keep their place
        // in the stroke at any rate: with a step of 0.5 s they come at 0.225 s and 0.25 s.
        burst(out, samples(at + step * 0.45), {2600 * t.tune, 0.25, step * 0.4, step * 0.06, 0.7}, t.random);
        strike(out, samples(at + step * 0.5), material, 330 * t.tune, 0.16, t.random, 0.2);
    }
    const double hz = t.hz(55);
    for (size_t i = 0; i < out.size(); ++i) {
        const double phase = turn * hz * static_cast<double>(i) / sampleRate;
        out[i] += static_cast<float>(0.12 * std::sin(phase) + 0.07 * std::sin(2 * phase) + 0.03 * std::sin(5 * phase));
    }
    return out;
}

/// A door that slides: air, a gliding motor, and where it stops.
Signal slide(Take& t) {
    const bool opens = t.dials.word("action", {"open", "close"}) == "open";
    const double heavy = t.dials.amount("heavy", 0.4);
    Signal out(t.length(1.1));
    // What is left for the travel once the stop has its time to ring: 1.1 s with a `heavy` of 0.4
    // gives 1.1 - 0.25 - 0.1 = 0.75 s. The lower limit keeps very short takes from a travel of
    // zero or less.
    const double way = std::max(0.05, seconds(out) - 0.25 - 0.25 * heavy);
    const double low = (150 - 70 * heavy) * t.tune, high = low * 2.1;
    burst(out, 0, {2300 * t.tune, 0.6, 0.2 + way * 0.3, 0.01, 0.5}, t.random);
    glide(out, samples(0.03), {opens ? low : high, opens ? high : low, way, 0.3, 0.3, 0.5, 27, 0.01});
    burst(out, samples(0.04), {700 * t.tune, 0.45, way * 1.2, way * 0.5, 0.9}, t.random);
    // The same 0.03 s at which the glide begins, plus its travel, so that thump and metal land
    // just as the motor ends.
    const size_t stop = samples(0.03 + way);
    thump(out, stop, (110 - 50 * heavy) * t.tune, 0.5 + 0.6 * heavy, 0.12 + 0.12 * heavy);
    strike(out, stop, materialNamed("metal"), (420 - 240 * heavy) * t.tune, 0.25 + 0.2 * heavy, t.random, 0.3);
    return out;
}

Signal steam(Take& t) {
    Signal out = noise(t.length(0.9), t.random);
    Filter pipe(3000 * t.tune, 0.6);
    Wander press(t.random, 20);
    for (float& x : out) x = pipe.band(x) * static_cast<float>(0.8 + 0.2 * press.next());
    // Only a single take gets an envelope; in a loop it would leave a gap at each turn.
    if (t.period == 0) pluckShape(out, 0.02, seconds(out) * 1.1);
    return out;
}

// `bright` works twice: it drives the tones up to four times harder into the tanh, which adds
// overtones, and it raises the low-pass from 250 to 3750 Hz, which lets them through.
Signal hum(Take& t) {
    const double bright = t.dials.amount("bright", 0.3);
    Signal out(t.length(4));
    const double hz = t.hz(100), fifth = t.hz(150), slow = t.hz(0.6 / t.tune);
    Filter cover(250 + 3500 * bright, 0.7);
    for (size_t i = 0; i < out.size(); ++i) {
        const double at = static_cast<double>(i) / sampleRate;
        const double wave = std::sin(turn * hz * at) + 0.5 * std::sin(turn * fifth * at);
        out[i] = cover.low(
            static_cast<float>(std::tanh((1 + 3 * bright) * wave) * (0.85 + 0.15 * std::sin(turn * slow * at))));
    }
    return out;
}

// Builds each discharge in a buffer of its own, so that filter and envelope touch that arc alone,
// and then adds it where `scatter` puts it.
Signal spark(Take& t) {
    const double rate = t.dials.number("rate", 22, 0.5, 300);
    Signal out(t.length(0.7));
    scatter(out.size(), rate, t.random, [&](size_t at) {
        const double last = t.random.between(0.006, 0.05);
        Signal arc(samples(last));
        double wait = 0;
        for (float& x : arc) {
            x = static_cast<float>(t.random.about(0, 0.2));
            // `wait` counts samples down to the next click. It starts at 0, so each arc opens with
            // a click, and later ones follow after 1.4 to 5.6 ms.
            if (--wait <= 0) x += 3, wait = sampleRate / t.random.between(180, 700);
        }
        keepBand(arc, t.random.between(2200, 6500) * t.tune, 0.8);
        pluckShape(arc, 0.002, last * 1.5);
        tame(arc);
        add(out, arc, at, t.random.between(0.3, 1));
    });
    return out;
}

/// Small electronic tones in a row. "notes" are steps of a scale without half tones; "." is a pause.
Signal beep(Take& t) {
    const std::string notes = t.dials.text("notes", "1 5");
    const double pause = t.dials.number("pause", 0.08, 0.01, 3);
    const double edge = t.dials.amount("edge", 0.25);
    const double slip = t.dials.number("slip", 0, -24, 24);
    // One step for each word, counted by the spaces between, and a tail for the last tone: "1 5"
    // at a pause of 0.08 s gives 2 * 0.08 + 0.12 = 0.28 s.
    Signal out(t.length(pause * (static_cast<double>(std::ranges::count(notes, ' ')) + 1) + 0.12));
    double at = 0;
    for (size_t i = 0; i < notes.size(); ++i) {
        if (notes[i] == ' ') continue;
        if (std::isdigit(static_cast<unsigned char>(notes[i]))) {
            size_t used = 0;
            // Takes one or two digits, and `used` says how many, so that the loop skips the
            // second. "12" becomes step 11, and "0" is raised to the first step.
            const int step = std::max(1, std::stoi(notes.substr(i, 2), &used)) - 1;
            i += used - 1;
            const double hz = 523.25 * semitones(openScale(step)) * t.tune;
            glide(out, samples(at), {hz, hz * semitones(slip), pause * 0.9 + 0.06, 0.5, 0.06, edge});
            glide(out, samples(at), {hz * 2.005, hz * 2.005 * semitones(slip), pause * 0.6, 0.12, 0.04});
        } else if (notes[i] != '.') {
            throw std::invalid_argument("notes: must be numbers from 1 on and dots with spaces between, not \"" +
                                        notes + "\"");
        }
        at += pause;
    }
    return out;
}

/// A robot says something: chirps, whistles and crackling syllables.
Signal robot(Take& t) {
    const std::string feeling = t.dials.word("feeling", {"calm", "happy", "sad", "asking"});
    const double pace = t.dials.number("pace", 8, 1, 30);
    Signal out(t.length(1));
    int step = 3;
    for (double at = 0; at + 0.06 < seconds(out);) {
        const double way = at / seconds(out);
        const double last = std::min(t.random.between(0.5, 1.3) / pace, seconds(out) - at);
        // Happy climbs from step 2 to 6 over the take, sad sinks from 5 to 1, and the other
        // feelings stay about 3. The draw below then moves the step by up to two either way.
        const int wish = feeling == "happy" ? 2 + static_cast<int>(5 * way)
                         : feeling == "sad" ? 5 - static_cast<int>(5 * way)
                                            : 3;
        step = std::clamp(wish + t.random.below(5) - 2, 0, 7);
        const double hz = 620 * semitones(openScale(step)) * t.tune;
        const double bend = feeling == "asking" && way > 0.6 ? 1.5
                            : feeling == "sad"               ? 0.8
                                                             : t.random.between(0.85, 1.25);
        if (t.random.unit() < 0.3) {  // a crackling syllable
            glide(out, samples(at), {hz * 0.5, hz * 0.5 * bend, last, 0.35, 0.1, 1, 45, 0.25});
        } else {
            glide(out, samples(at), {hz, hz * bend, last, 0.5, 0.1, 0.15, 24, 0.01});
        }
        at += last * t.random.between(0.9, 1.3);
    }
    return out;
}

Signal zap(Take& t) {
    Signal out(t.length(0.5));
    glide(out, 0, {2600 * t.tune, 160 * t.tune, seconds(out) * 0.8, 0.7, 0.01, 0.6, 50, 0.05});
    burst(out, 0, {3000 * t.tune, 0.5, 0.15, 0.001, 0.6}, t.random);
    thump(out, 0, 90 * t.tune, 0.5, 0.12);
    return out;
}

/// Two tones that call again and again.
Signal alarm(Take& t) {
    const double step = t.stroke(t.dials.number("rate", 1.5, 0.2, 10));
    Signal out(t.length(2));
    // A call begins only if its second tone can still start within the take.
    for (double at = 0; at + step * 0.5 < seconds(out); at += step) {
        glide(out, samples(at), {620 * t.tune, 640 * t.tune, step * 0.48, 0.5, 0.08, 0.5});
        glide(out, samples(at + step * 0.5), {470 * t.tune, 460 * t.tune, step * 0.45, 0.5, 0.08, 0.5});
    }
    return out;
}

/// Glitter that rises or falls, with a breath of air.
Signal magic(Take& t) {
    const std::string way = t.dials.word("way", {"up", "down", "around"});
    const double density = t.dials.number("rate", 26, 1, 150);
    Signal out(t.length(1.6));
    const double end = seconds(out), last = std::min(1.2, end * 0.6);
    const auto shine = [&](size_t at) {
        const double x = static_cast<double>(at) / static_cast<double>(out.size());
        const double place = way == "up" ? x : way == "down" ? 1 - x : t.random.unit();
        const int step = static_cast<int>(14 * place) + t.random.below(4);
        const double hz = 587.33 * semitones(openScale(step)) * t.tune;
        // A single take fades as it goes; a loop can't, since its end has to match its start.
        const double level = t.random.between(0.1, 0.4) * (t.period > 0 ? 1 : 1 - 0.6 * x);
        ring(out, at, {hz, level, last});
        ring(out, at, {hz * 1.004, level * 0.6, last * 0.8});
        ring(out, at, {hz * 2.76, level * 0.2, last * 0.3});
    };
    // The last 35 percent of a single take stay free of new tones so that the glitter can ring
    // out.
    scatter(t.period > 0 ? out.size() : samples(end * 0.65), density, t.random, shine);
    if (t.period == 0) {
        burst(out, 0, {(way == "down" ? 1800 : 2800) * t.tune, 0.12, end * 0.9, end * 0.4, 1.5}, t.random);
    }
    return out;
}

/// Something glows: soft tones that beat against each other.
Signal glow(Take& t) {
    Signal out(t.length(4));
    const double tones[][2] = {{1, 0.5}, {1.4983, 0.3}, {2, 0.3}, {2.9966, 0.16}, {4, 0.08}};
    for (const auto& [ratio, level] : tones) {
        // The partner is asked for 0.3 percent and 0.4 Hz higher, so upper tones beat faster:
        // about 1.3 times a second at 294 Hz and 3.9 times at four times that.
        const double hz = t.hz(294 * ratio), other = t.hz(294 * ratio * 1.003 + 0.4),
                     sway = t.hz(t.random.between(0.3, 0.9) / t.tune);
        const double start = t.random.unit();
        for (size_t i = 0; i < out.size(); ++i) {
            const double at = static_cast<double>(i) / sampleRate;
            out[i] += static_cast<float>(level * (0.7 + 0.3 * std::sin(turn * (sway * at + start))) *
                                         (std::sin(turn * hz * at) + 0.7 * std::sin(turn * other * at)));
        }
    }
    return out;
}

}  // namespace

// The table is built at the first call and lives as long as the program, so callers may keep the
// reference. The recipes above can be reached from outside only through it.
const std::vector<Recipe>& machineRecipes() {
    static const std::vector<Recipe> all = {
        {"motor", motor, true}, {"machine", machine, true}, {"slide", slide},       {"steam", steam, true},
        {"hum", hum, true},     {"spark", spark, true},     {"beep", beep},         {"robot", robot},
        {"zap", zap},           {"alarm", alarm, true},     {"magic", magic, true}, {"glow", glow, true},
    };
    return all;
}

}  // namespace workshop::sound
