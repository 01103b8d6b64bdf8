// Recipes for water, air, fire and everything that lives.

#include "workshop/sound/kit.h"

#include <algorithm>
#include <array>

namespace workshop::sound {

namespace {

// A tick of noise with a bubble 12 ms later, then a fainter one at 55 ms and 1.45 times the pitch.
// Both bubbles share one random pitch, so their interval stays the same from drip to drip.
Signal drip(Take& t) {
    Signal out(t.length(0.35));
    const double hz = 950 * t.tune * t.random.about(1, 0.15);
    burst(out, 0, {3500, 0.12, 0.008}, t.random);
    bubble(out, samples(0.012), hz, 0.8);
    bubble(out, samples(0.055), hz * 1.45, 0.2);
    return out;
}

/// Bubbles that rise: a pot, a flask, mud.
Signal bubbles(Take& t) {
    const double rate = t.dials.number("rate", 14, 0.2, 400);
    const double size = t.dials.amount("size", 0.5);
    Signal out(t.length(2));
    scatter(out.size(), rate, t.random, [&](size_t at) {
        // The power turns size into equal steps of pitch: size 0 centres on 1500 Hz, 0.5 on about
        // 541 and 1 on 195, before the random factor and the tune.
        bubble(out, at, 1500 * std::pow(0.13, size) * t.random.between(0.6, 1.7) * t.tune, t.random.between(0.1, 0.7));
    });
    return out;
}

/// Running water: from a trickle to a river.
Signal stream(Take& t) {
    const double size = t.dials.amount("size", 0.4);
    Signal out(t.length(6));
    scatter(out.size(), 50 + 90 * size, t.random, [&](size_t at) {
        // The random part is an exponent, so the spread is even in pitch: -0.5 halves the
        // frequency and 0.5 doubles it.
        const double hz = (1500 - 900 * size) * std::pow(4, t.random.about(0, 0.5)) * t.tune;
        bubble(out, at, hz, 0.3 * std::pow(t.random.unit(), 2) + 0.03);
    });
    Signal wash = noise(out.size(), t.random);
    Filter body((900 - 400 * size) * t.tune, 0.5);
    Wander flow(t.random, 2.5);
    for (float& x : wash) x = body.band(x) * static_cast<float>(0.7 + 0.3 * flow.next());
    add(out, wash, 0, 0.04 + 0.2 * size);
    return out;
}

// Splits one noise into three bands. Size scales the deep band alone, so at size 0 only the middle
// and the spray are left.
Signal waterfall(Take& t) {
    const double size = t.dials.amount("size", 0.6);
    Signal out = noise(t.length(6), t.random);
    Filter deep(180 * t.tune, 0.5), middle(700 * t.tune, 0.4), spray(3200 * t.tune, 0.4);
    Wander mass(t.random, 3);
    for (float& x : out) {
        // Drawn once per sample and shared, so deep and spray swell together over a middle band
        // that holds steady.
        const auto swell = static_cast<float>(1 + 0.25 * mass.next());
        x = deep.band(x) * static_cast<float>(1.5 * size) * swell + middle.band(x) * 0.5F +
            spray.band(x) * 0.22F * swell;
    }
    return out;
}

// A thump and a burst at the start, a higher burst 40 ms later, then a shower of bubbles. Size
// lowers the thump, lengthens the bursts and raises the bubble count from 8 to 48.
Signal splash(Take& t) {
    const double size = t.dials.amount("size", 0.5);
    Signal out(t.length(0.7 + 0.9 * size));
    const double last = 0.25 + 0.6 * size;
    thump(out, 0, (150 - 80 * size) * t.tune, 0.6 * size, 0.15);
    burst(out, 0, {1100 * t.tune, 0.8, last, 0.008 + 0.02 * size, 0.4}, t.random);
    burst(out, samples(0.04), {3800 * t.tune, 0.35, last * 1.2, 0.03, 0.5}, t.random);
    const int count = static_cast<int>(8 + 40 * size);
    for (int i = 0; i < count; ++i) {
        // The product of two draws crowds the bubbles towards the start, and later ones are
        // softer. At size 1 the last can start at 0.03 + 0.85 + 0.4 = 1.28 s, within the 1.6 s
        // asked for above.
        const double late = t.random.unit() * t.random.unit();
        bubble(out, samples(0.03 + late * (last + 0.4)), t.random.between(350, 1500) * t.tune, 0.3 * (1.1 - late));
    }
    return out;
}

/// A calm shore: wavelets that come up and run back.
Signal waves(Take& t) {
    Signal out(t.length(12));
    const double step = t.stroke(t.dials.number("rate", 0.25, 0.03, 2));
    // With a period set the jitter is 0, so the wavelets keep an even step; otherwise each gap
    // varies. The gap must stay above zero, or the loop would not end.
    for (double at = 0; at < seconds(out); at += step * t.random.about(1, t.period > 0 ? 0 : 0.2)) {
        // Longer than the step, so each wavelet runs on under the next: a 4 s step gives 5.2 s, an
        // overlap of 1.2 s.
        const double last = step * 1.3, size = t.random.between(0.5, 1);
        burst(out, samples(at), {420 * t.tune, size, last, last * 0.35, 0.5}, t.random);
        burst(out, samples(at + last * 0.1), {2400 * t.tune, 0.28 * size, last * 0.9, last * 0.3, 0.5}, t.random);
        for (int i = 0; i < 12; ++i) {
            bubble(out, samples(at + last * t.random.between(0.1, 0.7)), t.random.between(400, 1400) * t.tune, 0.1);
        }
    }
    return out;
}

// Near drops are single ticks, the far ones a steady hiss, and a few bubbles stand for puddles.
// Heavier rain brings more ticks and a louder hiss, but no more bubbles.
Signal rain(Take& t) {
    const double heavy = t.dials.amount("heavy", 0.5);
    Signal out = ticks(t.length(6), 300 + 3000 * heavy, t.random);
    keepBand(out, 4200 * t.tune, 0.5);
    Signal hiss = noise(out.size(), t.random);
    Filter far(2200 * t.tune, 0.35), low(350 * t.tune, 0.5);
    // The low band grows with heavy here and again in the mix below: its share is 0.25 * 0.4 = 0.1
    // at heavy 0.5, but 0.5 * 0.65 = 0.325 at 1.
    for (float& x : hiss) x = far.band(x) + 0.5F * static_cast<float>(heavy) * low.band(x);
    add(out, hiss, 0, 0.15 + 0.5 * heavy);
    scatter(out.size(), 12, t.random, [&](size_t at) { bubble(out, at, t.random.between(900, 2600) * t.tune, 0.12); });
    return out;
}

// One noise runs through three filters, and a wandering force steers both their loudness and their
// pitch, so a gust gets louder and higher at once.
Signal wind(Take& t) {
    const double strength = t.dials.amount("strength", 0.4);
    const double howl = t.dials.amount("howl", 0.3);
    Signal out = noise(t.length(8), t.random);
    Filter low(250), body(500), whistle(900);
    Wander gust(t.random, 0.35), flutter(t.random, 1.7), pitch(t.random, 0.5);
    double force = 0.5, f = 1;
    for (size_t i = 0; i < out.size(); ++i) {
        const double g = gust.next(), flit = flutter.next(), p = pitch.next();
        // Sample 0 passes this test, so the starting values of force, f and the filters are
        // replaced before use. The wanders are stepped outside it because they must advance on
        // every sample; inside, they would run 32 times slower.
        if (i % 32 == 0) {
            force = 0.5 + 0.35 * g + 0.12 * flit;
            // With all three wanders at 0, force is 0.5 and f is the plain tune; strength 0.4 then
            // puts the body at 530 Hz and the whistle at 760.
            f = (0.6 + 0.8 * force + 0.15 * p) * t.tune;
            low.set(170 * f, 0.6);
            body.set((350 + 450 * strength) * f, 0.7);
            whistle.set((620 + 350 * strength) * f, 14);
        }
        const float x = out[i];
        // The whistle follows the square of the force and the rest follows it directly, so the
        // howl stands out in strong gusts and sinks away in lulls.
        out[i] = static_cast<float>(force) * (0.9F * low.band(x) + 0.7F * body.band(x)) +
                 static_cast<float>(2.2 * howl * force * force) * whistle.band(x);
    }
    return out;
}

// Three layers: separate snaps, a fine dust of ticks and a flickering roar. A bigger fire snaps
// more often and roars louder and lower.
Signal fire(Take& t) {
    const double size = t.dials.amount("size", 0.4);
    Signal out(t.length(6));
    scatter(out.size(), 9 + 14 * size, t.random, [&](size_t at) {
        // Cubing keeps most snaps small: a draw of 0.5 gives 0.125 and a level of 0.325, while a
        // draw near 1 comes close to 1.55.
        const double snap = std::pow(t.random.unit(), 3);
        burst(out, at, {t.random.between(900, 4500) * t.tune, 0.15 + 1.4 * snap, t.random.between(0.004, 0.02), 0.0005},
              t.random);
    });
    Signal dust = ticks(out.size(), 90, t.random);
    keepBand(dust, 3800, 0.6);
    add(out, dust, 0, 0.16);
    Signal roar = noise(out.size(), t.random);
    Filter body((190 - 80 * size) * t.tune, 0.6);
    Wander flame(t.random, 7);
    for (float& x : roar) x = body.band(x) * static_cast<float>(0.6 + 0.4 * flame.next());
    add(out, roar, 0, 0.35 + 0.5 * size);
    return out;
}

// Seven overlapping claps, each lower, softer and shorter than the one before. Above near 0.5 a
// sharp crack comes first and the claps start 0.04 s later.
Signal thunder(Take& t) {
    const double near = t.dials.amount("near", 0.4);
    Signal out(t.length(5));
    const double last = seconds(out);
    if (near > 0.5) burst(out, 0, {1800, near, 0.35, 0.002, 0.35}, t.random);
    double at = near > 0.5 ? 0.04 : 0;
    for (int clap = 0; clap < 7; ++clap) {
        const double way = clap / 7.0;
        burst(
            out, samples(at),
            {(130 - 70 * way) * t.tune, 1.3 * (1 - 0.75 * way), last * (0.5 - 0.25 * way) + 0.3, 0.03 + 0.2 * way, 0.6},
            t.random);
        // The gaps scale with the length, 0.28 to 0.7 s for 5 s. Six of them come to at most 0.84
        // of the length, which leaves the last clap room to start inside the signal.
        at += t.random.between(0.08, 0.2) * last * 0.7;
    }
    // Done last so that it dulls the crack and the claps alike: the limit is 2500 Hz at near 0.4
    // and 5500 at 1.
    highCut(out, 500 + 5000 * near);
    return out;
}

/// The ground shakes, or a rocket burns.
Signal rumble(Take& t) {
    Signal out = noise(t.length(3), t.random);
    const double rough = t.dials.amount("rough", 0.4);
    Filter low(70 * t.tune, 0.8), mid(260 * t.tune, 0.5);
    Wander shake(t.random, 11);
    for (float& x : out)
        x = (2 * low.band(x) + static_cast<float>(rough) * mid.band(x)) *
            static_cast<float>(0.75 + 0.25 * shake.next());
    return out;
}

// Each kind has its own way of placing notes, and crow is the final else. One slight random shift
// of pitch, f, holds for the whole call, so the intervals within it stay true.
Signal bird(Take& t) {
    const std::string kind = t.dials.word("kind", {"tit", "warbler", "thrush", "cuckoo", "owl", "crow"});
    Signal out(t.length(kind == "warbler" || kind == "thrush" ? 1.6 : 1.1));
    const double end = seconds(out);
    const double f = t.tune * t.random.about(1, 0.04);
    if (kind == "tit") {  // two clear notes, over and over
        for (double at = 0; at + 0.28 < end; at += 0.34) {
            glide(out, samples(at), {4700 * f, 4500 * f, 0.12, 0.6, 0.15});
            glide(out, samples(at + 0.15), {3500 * f, 3450 * f, 0.14, 0.5, 0.15});
        }
    } else if (kind == "warbler") {
        double hz = 3400 * f;
        for (double at = 0; at + 0.1 < end;) {
            const double last = t.random.between(0.04, 0.11), to = t.random.between(2600, 5600) * f;
            glide(out, samples(at), {hz, to, last, t.random.between(0.3, 0.7), 0.2, 0, 60, 0.02});
            // The next note starts close to where this one ended, which ties the separate glides
            // into one line.
            hz = to * t.random.about(1, 0.12);
            at += last + t.random.between(0.005, 0.05);
        }
    } else if (kind == "thrush") {  // a little phrase, said twice
        std::array<double, 4> phrase{};
        for (double& hz : phrase) hz = t.random.between(1900, 3600) * f;
        double at = 0;
        // The step is chosen after i has gone up, so the long pause follows the fourth note: the
        // starts are 0, 0.15, 0.3, 0.45, then 0.77, 0.92, 1.07 and 1.22 s.
        for (int i = 0; i < 8 && at + 0.2 < end; ++i, at += i % 4 ? 0.15 : 0.32) {
            const double hz = phrase[static_cast<size_t>(i % 4)];
            glide(out, samples(at), {hz, hz * (i % 2 ? 0.8 : 1.2), 0.13, 0.6, 0.2, 0.05, 35, 0.03});
        }
    } else if (kind == "cuckoo") {
        // From 700 down to 560 Hz is a ratio of 5 to 4, a falling major third.
        glide(out, 0, {700 * f, 680 * f, 0.2, 0.7, 0.2, 0.05});
        glide(out, samples(0.34), {560 * f, 545 * f, 0.34, 0.7, 0.15, 0.05});
    } else if (kind == "owl") {
        glide(out, 0, {390 * f, 370 * f, 0.25, 0.5, 0.3, 0.04});
        glide(out, samples(0.42), {400 * f, 350 * f, 0.65, 0.8, 0.25, 0.04, 7, 0.012});
        burst(out, samples(0.42), {800, 0.03, 0.5, 0.2}, t.random);
    } else {
        for (double at = 0; at + 0.3 < end; at += 0.42) {
            Signal caw(samples(0.3));
            glide(caw, 0, {620 * f, 480 * f, 0.28, 1, 0.15, 1, 75, 0.12});
            Filter throat(1500 * f, 1.5);
            // A new random level for every sample roughens the tone before the throat filter
            // shapes it. The caw has a signal of its own so that this touches no other caw.
            for (float& x : caw) x = throat.band(x * static_cast<float>(t.random.between(0.4, 1)));
            add(out, caw, samples(at), 1);
        }
    }
    return out;
}

// The cricket is built from separate chirps; the cicada and the fly are computed sample by sample
// from a running phase.
Signal insect(Take& t) {
    const std::string kind = t.dials.word("kind", {"cricket", "cicada", "fly"});
    Signal out(t.length(3));
    const double f = t.tune;
    if (kind == "cricket") {
        const double hz = 4300 * f * t.random.about(1, 0.05), beat = t.stroke(1.6);
        for (double at = t.random.between(0, 0.2); at < seconds(out); at += beat) {
            // Three chirps of 45 ms start 55 ms apart, leaving 10 ms of rest between them, and
            // grow from 0.3 to 0.6 in level.
            for (int i = 0; i < 3; ++i)
                glide(out, samples(at + 0.055 * i), {hz, hz * 0.985, 0.045, 0.3 + 0.15 * i, 0.4});
        }
    } else if (kind == "cicada") {
        Filter body(5200 * f, 5);
        Wander swell(t.random, 0.4);
        const double saw = t.hz(85) / sampleRate;
        double phase = 0;
        for (float& x : out) {
            phase += saw;
            // The cube narrows the sine to short strokes: its peak stays 1, but its midpoint falls
            // from 0.5 to 0.125.
            const double stroke = std::pow(0.5 + 0.5 * std::sin(turn * phase), 3);
            x = body.band(static_cast<float>(t.random.about(0, 1) * stroke * (0.65 + 0.35 * swell.next())));
        }
    } else {  // wings that hum, nearer and farther
        Wander way(t.random, 1.1);
        double phase = 0;
        for (float& x : out) {
            const double near = 0.5 + 0.5 * way.next();
            // Adding up the phase keeps the wave unbroken while its pitch moves. At tune 1, near 0
            // gives about 170 Hz at a tenth of the level, and near 1 about 200 Hz at full level.
            phase += 185 * f * (0.92 + 0.16 * near) / sampleRate;
            const double s = std::sin(turn * phase);
            x = static_cast<float>((s + 0.6 * std::sin(2 * turn * phase + 1) + 0.4 * std::tanh(4 * s)) *
                                   (0.1 + 0.9 * near * near));
        }
        lowCut(out, 250);
    }
    return out;
}

// Each croak is made on its own and added 0.34 s after the last, every second one softer. A broken
// number of croaks is cut down, so 2.7 gives 2.
Signal frog(Take& t) {
    const int croaks = static_cast<int>(t.dials.number("croaks", 2, 1, 30));
    Signal out(t.length(0.34 * croaks + 0.1));
    for (int i = 0; i < croaks; ++i) {
        // A row of throat pulses; the bag of the mouth opens while they run.
        Signal croak(samples(0.26));
        Filter throat(600), mouth(1500);
        double wait = 0;
        for (size_t k = 0; k < croak.size(); ++k) {
            const double way = static_cast<double>(k) / static_cast<double>(croak.size());
            if (k % 32 == 0) throat.set((420 + 420 * way) * t.tune, 5), mouth.set((1150 + 700 * way) * t.tune, 6);
            // The countdown starts at 0, so the first sample pulses at once. Each pulse then sets
            // the wait for the next: 48 a second at the start of the croak and nearly 88 at its
            // end, at tune 1.
            const float push = --wait <= 0 ? 10.0F : 0.0F;
            if (push > 0) wait = sampleRate / ((48 + 40 * way) * t.tune);
            // The root moves the peak of the sine to a quarter of the way, for a quick swell and a
            // long fade.
            croak[k] = (throat.band(push) + 0.6F * mouth.band(push)) *
                       static_cast<float>(std::sin(std::numbers::pi * std::sqrt(way)));
        }
        add(out, croak, samples(0.34 * i), i % 2 ? 0.8 : 1);
    }
    return out;
}

// Every beat is a low push and a higher rustle 0.3 of a beat later. Their times are all divided by
// rate, so fast wings keep the same proportions, and the level sinks from 1 towards 0.4 as if
// flying off.
Signal wings(Take& t) {
    const double rate = t.dials.number("rate", 5, 0.5, 40);
    const double size = t.dials.amount("size", 0.5);
    Signal out(t.length(1.6));
    for (double at = 0; at < seconds(out); at += t.random.about(1, 0.06) / rate) {
        const double level = 1 - 0.6 * at / seconds(out);
        burst(out, samples(at), {(900 - 600 * size) * t.tune, level, 0.8 / rate, 0.25 / rate, 0.7}, t.random);
        burst(out, samples(at + 0.3 / rate), {(3200 - 1400 * size) * t.tune, 0.3 * level, 0.4 / rate, 0.08 / rate, 0.6},
              t.random);
    }
    return out;
}

/// Somebody talks, without words. The throat's size goes with the pitch.
Signal voice(Take& t) {
    const std::string feeling = t.dials.word("feeling", {"calm", "happy", "sad", "angry", "asking", "afraid"});
    const double pace = t.dials.number("pace", feeling == "sad" ? 3.2 : 5, 0.5, 15);
    const double rough = t.dials.amount("rough", feeling == "angry" ? 0.5 : 0.12);
    Signal out(t.length(1.4));
    const double end = seconds(out);
    // Each row gives the centres, in hertz, of the three mouth filters for one vowel.
    constexpr double vowels[][3] = {
        {730, 1090, 2440}, {530, 1840, 2480}, {390, 1990, 2550}, {570, 840, 2410}, {440, 1020, 2240}};
    const double middle = 165 * t.tune;
    // The root lets the mouth move half as far as the pitch, counted in octaves: tune 4 raises the
    // voice two octaves but the filters only one.
    const double throat = std::sqrt(t.tune);
    const double lively = feeling == "happy" ? 0.35 : feeling == "sad" ? 0.08 : 0.18;
    Filter mouth[3];
    double phase = 0, at = 0;
    const double* vowel = vowels[t.random.below(5)];
    while (at + 0.08 < end) {
        // Cut to the time left, so the last syllable still fades out before the signal ends.
        const double last = std::min(t.random.about(1, 0.3) / pace, end - at);
        const double* next = vowels[t.random.below(5)];
        const double way = at / end;
        double hz = middle * (1.12 - 0.25 * way + t.random.about(0, lively));
        if (feeling == "asking" && at + 1.6 * last > end) hz *= 1.25;
        // The factor the pitch reaches by the end of a syllable: above 1 it rises, below 1 it
        // falls. A question turns upwards only after 60% of the way.
        const double bend = feeling == "asking" && way > 0.6 ? 1.35
                            : feeling == "afraid"            ? 1.15
                            : feeling == "sad"               ? 0.82
                                                             : 0.95;
        const size_t from = samples(at), count = samples(last);
        if (t.random.unit() < 0.5) burst(out, from, {t.random.between(1800, 4500), 0.06, 0.03, 0.004}, t.random);
        for (size_t i = 0; i < count && from + i < out.size(); ++i) {
            const double w = static_cast<double>(i) / static_cast<double>(count);
            if (i % 32 == 0) {
                for (int k = 0; k < 3; ++k) mouth[k].set((vowel[k] + (next[k] - vowel[k]) * w) * throat, 5 + 2 * k);
            }
            const double shiver = feeling == "afraid" ? 1 + 0.05 * std::sin(turn * 11 * (at + w * last)) : 1;
            phase += hz * std::pow(bend, w) * shiver * (1 + rough * t.random.about(0, 0.5)) / sampleRate;
            // Keeps the phase within one cycle, as the test on open below needs. It carries over
            // between syllables, so the tone does not restart.
            phase -= std::floor(phase);
            const double open = phase / 0.6;  // the throat opens slowly and shuts at once
            // The pulse rises to 1/3 at open 1/3, falls to -1 at open 1 and jumps back to 0; that
            // jump gives the voice its bright edge. Its rise and fall cancel over a cycle, so it
            // adds no steady offset.
            const double push = (open < 1 ? 2 * open - 3 * open * open : 0) + 0.03 * t.random.about(0, 1);
            // The syllable starts at about 0.37 of full level, not from silence. The min keeps the
            // sine from going negative, where a power of 0.6 would give NaN.
            const auto x =
                static_cast<float>(push * std::pow(std::sin(std::numbers::pi * std::min(1.0, w * 0.94 + 0.06)), 0.6));
            out[from + i] += 1.3F * mouth[0].band(x) + 1.0F * mouth[1].band(x) + 0.5F * mouth[2].band(x) + 0.15F * x;
        }
        // The next syllable glides on from the vowel reached here, so the filters make no jump.
        vowel = next;
        // About one syllable in seven is followed by a pause of half its own length.
        at += last * (t.random.unit() < 0.15 ? 1.5 : 1.02);
    }
    return out;
}

/// Slow breathing: sleep, or something big that waits.
Signal breath(Take& t) {
    const double snore = t.dials.amount("snore", 0);
    Signal out(t.length(4));
    // Without a period a breath takes 4 s, or the whole signal if that is shorter, so a short
    // sound still holds one full breath in and out.
    const double round = t.period > 0 ? t.stroke(0.25) : std::min(4.0, seconds(out));
    for (double at = 0; at + 0.1 < seconds(out); at += round) {
        burst(out, samples(at), {900 * t.tune, 0.5, round * 0.42, round * 0.2, 1.2}, t.random);
        // Breathing out starts just after breathing in ends: in a 4 s round, in lasts 1.68 s and
        // out begins at 1.84.
        burst(out, samples(at + round * 0.46), {520 * t.tune, 0.7, round * 0.5, round * 0.12, 1.2}, t.random);
        if (snore > 0) {
            Signal rattle(samples(round * 0.36));
            double wait = 0;
            for (float& x : rattle) {
                // Single pulses, roughly 34 a second at tune 1. Each wait is drawn anew, so the
                // rattle stays uneven.
                if (--wait <= 0) x = 6, wait = sampleRate / (34 * t.tune * t.random.about(1, 0.12));
            }
            keepBand(rattle, 330 * t.tune, 3);
            pluckShape(rattle, round * 0.15, round * 0.5);
            add(out, rattle, samples(at), snore * 1.5);
        }
    }
    return out;
}

}  // namespace

// The recipes above are local to this file, so a new one can be reached only through a row here.
// The table is built on the first call and lives until the program ends, so the reference stays
// valid.
const std::vector<Recipe>& natureRecipes() {
    static const std::vector<Recipe> all = {
        {"drip", drip},           {"bubbles", bubbles, true},
        {"stream", stream, true}, {"waterfall", waterfall, true},
        {"splash", splash},       {"waves", waves, true},
        {"rain", rain, true},     {"wind", wind, true},
        {"fire", fire, true},     {"thunder", thunder},
        {"rumble", rumble, true}, {"bird", bird},
        {"insect", insect, true}, {"frog", frog},
        {"wings", wings},         {"voice", voice},
        {"breath", breath, true},
    };
    return all;
}

}  // namespace workshop::sound
