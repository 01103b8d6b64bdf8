// Recipes for what hands and feet do: steps, knocks, doors, levers, paper, cloth, bells.

#include "workshop/sound/kit.h"

#include <algorithm>

namespace workshop::sound {

namespace {

/// What a foot meets: the weight, a struck body, and the loose stuff between.
struct Ground {
    const char* name;
    double thumpHz, thump;
    // Null on ground that gives no tone of its own; the step then skips the strike and bodyHz and
    // bodyLevel go unused.
    const char* body;
    double bodyHz, bodyLevel;
    double looseHz, loose, looseSeconds, looseRate;  ///< crackle under the sole
};

const std::vector<Ground> grounds = {
    {"wood", 105, 0.45, "wood", 235, 0.85, 1700, 0.45, 0.035, 900},
    {"stone", 85, 0.5, "stone", 420, 0.35, 2600, 0.5, 0.06, 700},
    {"metal", 115, 0.4, "metal", 340, 0.38, 3400, 0.4, 0.03, 900},
    {"grass", 75, 0.28, nullptr, 0, 0, 3300, 0.7, 0.14, 1400},
    {"sand", 70, 0.35, nullptr, 0, 0, 1700, 0.9, 0.13, 5000},
    {"snow", 70, 0.3, nullptr, 0, 0, 1300, 1.0, 0.17, 420},
    {"leaves", 75, 0.22, nullptr, 0, 0, 4300, 1.0, 0.2, 260},
    {"water", 80, 0.2, nullptr, 0, 0, 1500, 0.5, 0.16, 6000},
};

Signal step(Take& t) {
    const Ground& g = t.dials.oneOf("ground", grounds);
    const double weight = t.dials.amount("weight", 0.5);
    Signal out(t.length(0.42));
    // The heel comes first, then the ball of the foot, lighter.
    size_t at = samples(0.004);
    double level = 1;
    // Both parts run through the same layers. The second comes 70 to 100 ms after the first at
    // 0.45 of its level, with the thump 1.25 times and the body 1.12 times as high.
    for (int part = 0; part < 2; ++part) {
        // A weight of 0.5 makes the last factor 1. The weight acts on the thump alone, so a
        // heavier step is deeper rather than louder all over.
        thump(out, at, g.thumpHz * t.tune * (part ? 1.25 : 1), g.thump * level * (0.5 + weight), 0.09);
        if (g.body)
            strike(out, at, materialNamed(g.body), g.bodyHz * t.tune * (part ? 1.12 : 1), g.bodyLevel * level, t.random,
                   0.7);
        // The crackle is made a little longer than its nominal time, because the envelope below
        // first spends a quarter of that time rising.
        Signal loose = ticks(samples(g.looseSeconds * 1.4), g.looseRate, t.random);
        keepBand(loose, g.looseHz * t.tune * t.random.about(1, 0.1), 0.6);
        pluckShape(loose, g.looseSeconds * 0.25, g.looseSeconds * 1.3);
        tame(loose);
        add(out, loose, at, g.loose * level * 1.6);
        // Wet ground adds five bubbles for each part of the foot, 20 to 200 ms after it lands,
        // softer for the second part.
        if (g.name == std::string("water")) {
            for (int i = 0; i < 5; ++i) {
                bubble(out, at + samples(t.random.between(0.02, 0.2)), t.random.between(450, 1300) * t.tune,
                       0.25 * level);
            }
        }
        at += samples(t.random.between(0.07, 0.1));
        level = 0.45;
    }
    return out;
}

Signal hit(Take& t) {
    const Material& material = t.material();
    const double size = t.dials.amount("size", 0.4);
    // Pitch falls by a constant ratio as size grows: with a tune of 1, size 0 gives 900 Hz, 0.4
    // about 385 Hz and 1 gives 108 Hz.
    const double hz = 900 * std::pow(0.12, size) * t.tune;
    Signal out(t.length(0.35 + 0.5 * size + material.fade));
    strike(out, 0, material, hz, 0.7, t.random, 1 + size);
    // A third of the body's pitch, but not under 45 Hz: size 1 would otherwise ask for 36 Hz.
    thump(out, 0, std::max(45.0, hz / 3), 0.3 + 0.9 * size, 0.08 + 0.2 * size);
    if (size > 0.6) burst(out, 0, {180, size, 0.5 * size, 0.002, 0.5}, t.random);
    return out;
}

Signal click(Take& t) {
    const Material& material = t.material();
    Signal out(t.length(0.16));
    strike(out, 0, material, 1100 * t.tune, 0.5, t.random, 0.4);
    // The second contact follows 28 ms later, higher and at less than half the level, so the two
    // are heard as one small mechanism.
    strike(out, samples(0.028), material, 1500 * t.tune, 0.22, t.random, 0.3);
    thump(out, 0, 160 * t.tune, 0.35, 0.05);
    return out;
}

/// Something dry that sticks and slips; each slip strikes the body.
void creakInto(Signal& out, size_t at, double seconds, double hz, double level, const Material& body, Random& random) {
    // The extra 0.1 seconds let the last slips ring out. Callers must count it in when they fit a
    // creak into a given length.
    Signal part(samples(seconds + 0.1));
    Wander pressure(random, 5);
    const size_t end = samples(seconds);
    for (size_t i = 0; i < end;) {
        const double way = static_cast<double>(i) / static_cast<double>(end);
        const double press = 0.5 + 0.5 * pressure.next();
        for (int k = 0; k < 3; ++k) pressure.next();
        // Swells from nothing to the middle and sinks again. The very first slip has strength 0,
        // so its rings return without a sound.
        const double strength = std::sin(std::numbers::pi * way) * (0.3 + press);
        ring(part, i, {hz * 2.9 * random.about(1, 0.01), strength, 0.03});
        ring(part, i, {hz * 4.7 * random.about(1, 0.01), strength * 0.6, 0.02});
        ring(part, i, {hz * 7.3, strength * 0.3, 0.012});
        // The time to the next slip. Slips get denser along the way: at 210 Hz and a press of 0.5
        // they go from about 34 to 69 a second. The fixed 0.11 keeps the divisor away from zero
        // when way and press are both 0.
        i += samples(1 / (hz * (0.11 + 0.17 * way + 0.1 * press) * random.about(1, 0.06)));
    }
    // Brings out the region round the middle ring, which lies at 4.7 times the pitch. It is done
    // before the strike so that the body isn't coloured too.
    Filter edge(hz * 5, 0.8);
    for (float& x : part) x = 0.6F * x + edge.band(x);
    strike(part, 0, body, hz, 0.04, random);
    add(out, part, at, level);
}

Signal creak(Take& t) {
    const Material& material = t.material();
    Signal out(t.length(0.9));
    const double last = seconds(out);
    // Leaves 0.1 seconds for the tail that creakInto adds; a very short sound still gets a creak
    // of 0.05 seconds.
    creakInto(out, 0, std::max(0.05, last - 0.1), 210 * t.tune, 0.6, material, t.random);
    return out;
}

/// A door on hinges: the latch, the hinges, and where it stops.
Signal door(Take& t) {
    const bool opens = t.dials.word("action", {"open", "close"}) == "open";
    const Material& material = t.material();
    const double dry = t.dials.amount("creak", 0.4);
    Signal out(t.length(1.4));
    const double last = seconds(out);
    // Two metal contacts 45 ms apart, the second lower and louder, like a bolt that moves and then
    // seats.
    const auto latch = [&](double at, double level) {
        strike(out, samples(at), materialNamed("metal"), 1300 * t.tune, 0.3 * level, t.random, 0.15);
        strike(out, samples(at + 0.045), materialNamed("metal"), 950 * t.tune, 0.45 * level, t.random, 0.12);
    };
    // The other times hang on this. In a sound of 1.4 seconds the swing lasts 0.77: an opening
    // door clicks at 0.01, creaks from 0.14 and stops at 0.93; a closing one creaks from 0.02,
    // hits the frame at 0.82 and latches from 0.83.
    const double swing = last * 0.55;
    if (opens) latch(0.01, 1);
    creakInto(out, samples(opens ? 0.14 : 0.02), swing, 190 * t.tune, 0.5 * dry, material, t.random);
    burst(out, samples(0.12), {350, 0.12, swing * 1.4, swing * 0.5, 0.5}, t.random);
    const size_t stop = samples(opens ? 0.16 + swing : 0.05 + swing);
    // A closing door hits its frame at three times the level of an opening one that merely comes
    // to rest.
    strike(out, stop, material, 130 * t.tune, opens ? 0.3 : 0.9, t.random, 1.3);
    thump(out, stop, 75 * t.tune, opens ? 0.3 : 1.0, 0.16);
    if (!opens) latch(0.06 + swing, 0.8);
    return out;
}

Signal lever(Take& t) {
    const int notches = static_cast<int>(t.dials.number("notches", 4, 0, 40));
    const Material& material = t.material("metal");
    Signal out(t.length(0.75));
    const double pull = seconds(out) * 0.5;
    // Each notch sits near the middle of its equal share of the pull: with 4 notches in 0.75
    // seconds, near 0.05, 0.14, 0.23 and 0.33. The pitch climbs by 25 Hz a notch. With 0 notches
    // the loop and its division are skipped, and the end stop alone is heard.
    for (int i = 0; i < notches; ++i) {
        strike(out, samples(pull * (i + t.random.about(0.5, 0.12)) / notches), material, (700 + 25 * i) * t.tune, 0.25,
               t.random, 0.12);
    }
    strike(out, samples(pull), material, 240 * t.tune, 0.8, t.random, 0.4);
    thump(out, samples(pull), 90 * t.tune, 0.8, 0.12);
    return out;
}

/// Teeth that go by: gears, winches, wind-up keys.
Signal gears(Take& t) {
    const double step = t.stroke(t.dials.number("rate", 9, 0.5, 60)) * sampleRate;
    const Material& material = t.material();
    Signal out(t.length(1.5));
    int tooth = 0;
    // The position is kept as a fraction, so a tooth spacing that isn't a whole number of samples
    // doesn't drift.
    for (double at = 0; at < static_cast<double>(out.size()); at += step, ++tooth) {
        const double level = tooth % 4 == 0 ? 0.6 : 0.4;
        // A tooth comes up to 8% of a step late. The delay isn't carried into `at`, so the beat
        // itself stays even.
        const auto place = static_cast<size_t>(at + step * t.random.between(0, 0.08));
        strike(out, place, material, (tooth % 2 ? 620 : 540) * t.tune, level, t.random, 0.3);
        if (tooth % 4 == 0) thump(out, place, 110 * t.tune, 0.25, 0.07);
    }
    return out;
}

/// Something small falls and bounces until it lies.
Signal drop(Take& t) {
    const Material& material = t.material();
    // The factor 0.85 keeps an amount of 1 below a full bounce, so the loop below still comes to
    // an end.
    const double bounce = t.dials.amount("bounce", 0.55) * 0.85;
    Signal out(t.length(1.3));
    double at = 0, pause = 0.3, level = 0.9;
    const double hz = 1150 * t.tune;
    // Pause and level shrink by the same ratio. With a bounce of 0.55 the ratio is 0.4675, and
    // five hits fall at about 0, 0.3, 0.44, 0.51 and 0.54 seconds; the sixth would have level 0.02
    // and is left out.
    while (level > 0.03 && pause > 0.008) {
        strike(out, samples(at), material, hz * t.random.about(1, 0.04), level, t.random, 0.7);
        thump(out, samples(at), 170 * t.tune, level * 0.4, 0.05);
        at += pause;
        pause *= bounce;
        level *= bounce;
    }
    return out;
}

/// Rubbing fibres: thin ticks and hiss that swell and sink.
Signal rustle(size_t length, double hz, double stiffness, Random& random) {
    // Stiff material crackles sparsely, soft material runs together: 200 ticks a second and no
    // hiss at stiffness 1, 2480 at 0.4.
    Signal out = ticks(length, 200 + 3800 * (1 - stiffness), random);
    Signal hiss = noise(length, random);
    add(out, hiss, 0, 0.25 * (1 - stiffness));
    Filter body(hz, 0.5);
    Wander hand(random, 9);
    // The gain moves between 0.1 and 1, so the rubbing never stops altogether or changes sign.
    for (float& x : out) x = body.band(x) * static_cast<float>(0.55 + 0.45 * hand.next());
    return out;
}

Signal page(Take& t) {
    const double stiffness = t.dials.amount("stiffness", 0.4);
    Signal out(t.length(0.6));
    const double last = seconds(out);
    // The sheet is lifted, swings over, and lands.
    Signal lift = rustle(samples(last * 0.75), 3600 * t.tune, stiffness, t.random);
    pluckShape(lift, last * 0.3, last * 0.9);
    add(out, lift, 0, 0.9);
    burst(out, samples(last * 0.2), {1100 * t.tune, 0.5, last * 0.7, last * 0.3, 0.7}, t.random);
    // Shares its start with the thump below so that the two make one landing, at about 0.4 seconds
    // in a page of 0.6. The lifting rustle still runs under it.
    burst(out, samples(last * 0.66), {700 * t.tune, 0.7, 0.09, 0.004, 0.6}, t.random);
    thump(out, samples(last * 0.66), 120 * t.tune, 0.16, 0.06);
    return out;
}

Signal book(Take& t) {
    const bool opens = t.dials.word("action", {"open", "close"}) == "open";
    Signal out(t.length(0.9));
    Signal leaves = rustle(samples(0.45), 3000 * t.tune, 0.25, t.random);
    pluckShape(leaves, 0.12, 0.42);
    // An opening book moves its cover first and its leaves 0.1 seconds later. A closing one starts
    // with the leaves, and the cover claps shut on them at 0.36.
    add(out, leaves, samples(opens ? 0.12 : 0), 0.8);
    const size_t cover = samples(opens ? 0.02 : 0.36);
    thump(out, cover, 95 * t.tune, opens ? 0.35 : 0.9, 0.12);
    burst(out, cover, {420 * t.tune, opens ? 0.4 : 1.0, 0.08, 0.002, 0.7}, t.random);
    if (opens) creakInto(out, samples(0.04), 0.16, 420 * t.tune, 0.12, materialNamed("wood"), t.random);
    return out;
}

Signal cloth(Take& t) {
    Signal out(t.length(0.5));
    const double last = seconds(out);
    // Stiffness 0.05 gives almost the densest ticks and hiss, so hardly any single crackle stands
    // out.
    Signal rub = rustle(out.size(), 1500 * t.tune, 0.05, t.random);
    pluckShape(rub, last * 0.35, last);
    add(out, rub, 0, 1);
    return out;
}

/// Something that goes by fast.
Signal whoosh(Take& t) {
    Signal out(t.length(0.6));
    const double sharp = t.dials.amount("sharp", 0.3);
    const Signal air = noise(out.size(), t.random);
    Filter near(800, 1 + 3 * sharp);
    for (size_t i = 0; i < out.size(); ++i) {
        const double way = static_cast<double>(i) / static_cast<double>(out.size());
        // The power of 0.8 moves the height of the bow forward to about 42% of the length, so it
        // comes on faster than it goes.
        const double bow = std::sin(std::numbers::pi * std::pow(way, 0.8));
        // Setting the filter costs a tangent, so it is done every 16 samples. The first round
        // already replaces the starting 800 Hz before a sample passes through.
        if (i % 16 == 0) near.set((300 + 900 * bow) * (1 + sharp) * t.tune, 1 + 3 * sharp);
        out[i] = near.band(air[i]) * static_cast<float>(bow * bow);
    }
    return out;
}

Signal bell(Take& t) {
    const double size = t.dials.amount("size", 0.5);
    // Size 0 gives 1400 Hz, 0.5 about 524 Hz and 1 gives 196 Hz at a tune of 1; larger bells also
    // ring longer, 3.2 seconds at 0.5.
    const double hz = 1400 * std::pow(0.14, size) * t.tune;
    const double fade = 1.2 + 4 * size;
    Signal out(t.length(fade));
    // Hum, prime, minor third, fifth and nominal, as bells are cast.
    const double partials[][3] = {{0.5, 0.5, 1}, {1, 0.8, 0.8},     {1.19, 0.6, 0.6},  {1.5, 0.3, 0.45},
                                  {2, 0.8, 0.4}, {2.52, 0.3, 0.25}, {3.01, 0.35, 0.2}, {4.1, 0.2, 0.12}};
    // The columns are pitch ratio, level and share of the fade. High partials die first, which
    // leaves the hum at the end.
    for (const auto& [ratio, level, last] : partials) {
        ring(out, 0, {hz * ratio, level * 0.3, fade * last});
        // A second, slightly sharp ring beats against the first, a little under once a second for
        // the prime at 524 Hz.
        ring(out, 0, {hz * ratio * 1.0017, level * 0.2, fade * last});
    }
    burst(out, 0, {hz * 5, 0.12, 0.02}, t.random);
    return out;
}

/// A row of small clear bells. "notes" counts steps of a bright scale from the first one.
Signal chime(Take& t) {
    const std::string notes = t.dials.text("notes", "1 3 5 8");
    const double pause = t.dials.number("pause", 0.09, 0, 5);
    const double fade = t.dials.number("fade", 1.1, 0.05, 10);
    const double soft = t.dials.amount("soft", 0.5);
    std::vector<double> pitches;
    for (size_t at = 0; at < notes.size(); ++at) {
        if (notes[at] == ' ') continue;
        size_t used = 0;
        // Up to two digits are read, so "10" is the tenth step. Steps count from 0 inside: "1 3 5
        // 8" becomes 0, 2, 4 and 7. A letter gives -1 without reaching stoi, and "0" gives -1 as
        // well, so both end in the same message.
        const int step =
            std::isdigit(static_cast<unsigned char>(notes[at])) ? std::stoi(notes.substr(at, 2), &used) - 1 : -1;
        if (step < 0)
            throw std::invalid_argument("notes: must be numbers from 1 on with spaces between, not \"" + notes + "\"");
        pitches.push_back(openScale(step));
        at += used;
    }
    // Asks for one pause per note plus a full fade, 1.46 seconds for four notes at 0.09 and 1.1,
    // so the last bell can die away.
    Signal out(t.length(pause * static_cast<double>(pitches.size()) + fade));
    for (size_t i = 0; i < pitches.size(); ++i) {
        const size_t at = samples(pause * static_cast<double>(i));
        const double hz = 587.33 * semitones(pitches[i]) * t.tune;
        ring(out, at, {hz, 0.5, fade});
        ring(out, at, {hz * 1.002, 0.25, fade * 0.9});
        // Softness takes away the upper partials, the highest most: at 1 this one keeps a level of
        // 0.032 and the one at 5.4 times the pitch falls silent.
        ring(out, at, {hz * 2.01, 0.16 * (1.2 - soft), fade * 0.5});
        ring(out, at, {hz * 2.76, 0.24 * (1.1 - soft), fade * 0.35});
        ring(out, at, {hz * 5.4, 0.12 * (1 - soft), fade * 0.15});
        burst(out, at, {2500, 0.04, 0.01}, t.random);
    }
    return out;
}

}  // namespace

const std::vector<Recipe>& thingRecipes() {
    // Built on the first call and kept, so the returned reference stays valid.
    static const std::vector<Recipe> all = {
        {"step", step},   {"hit", hit},           {"click", click}, {"creak", creak}, {"door", door},
        {"lever", lever}, {"gears", gears, true}, {"drop", drop},   {"page", page},   {"book", book},
        {"cloth", cloth}, {"whoosh", whoosh},     {"bell", bell},   {"chime", chime},
    };
    return all;
}

}  // namespace workshop::sound
