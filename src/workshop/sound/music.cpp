/*
 * Turns a music entry of a sheet into finished stereo sound. The entry is laid over its mood and
 * read into a piece of chords, themes and sections; then each instrument's player writes events in
 * beats for the sections whose force lies in its span. The clock turns beats into seconds, the
 * instrument plays them into a track, and the track is mixed in by its measured loudness. Echoes,
 * room, a lift of the highs and the final level follow, and that order matters. Chance starts from
 * one seed, so an added or moved draw changes what is drawn after it.
 */
#include "workshop/sound/music.h"

#include "workshop/fault.h"
#include "workshop/sound/effect.h"
#include "workshop/sound/instrument.h"
#include "workshop/sound/melody.h"
#include "workshop/sound/room.h"

#include <algorithm>
#include <map>
#include <sstream>

namespace workshop::sound {

extern const char* const moodsText;  // moods.json

namespace {

constexpr double musicLoudness = -22;  // dB, throughout
constexpr double roomMemory = 7;       // seconds that a room and its echoes still remember
constexpr double slowing = 0.05;       // how much slower a section's last bar is
constexpr double unevenness = 0.008;   // seconds that a player comes early or late
// The square of 1.3 is 1.69, a lift of about 4.6 dB.
constexpr double airHz = 2200;         // above it the mix is lifted a little,
constexpr float air = 1.3F;            // by the square of this factor
constexpr double evenness = 0.4;       // how much of the difference between soft and strong sections is taken away
constexpr int strongest = 9;           // of a section's force

// Absolute pitches in half tones, on the same scale as a piece's key. Most players subtract the
// key from them, because chords count from the key's first note.
constexpr int figureLow = 52, bassLow = 36, chordsLow = 50, chordsHigh = 70, counterLow = 53, sparkleLow = 76;

struct Section {
    char letter;
    int force;  ///< 0 to 9: who plays, and how strongly
    int pass;   ///< how often the letter was heard before
    double from;
    // Points into the piece's own map of chords. Moving the piece keeps the map's entries in
    // place, but a copy's sections would still point into the original.
    const std::vector<Chord>* chords;
    Melody theme;

    double force01() const { return static_cast<double>(force) / strongest; }
};

// Beats count from the start of the piece, not of the section, so that the clock can place an
// event without knowing its section.
struct Event {
    double beat, beats;
    Tone tone;
    double late = 0;  ///< seconds
};

struct Piece {
    Scale scale;
    int key;
    double beats;  ///< in a bar
    double tempo;
    std::map<char, std::vector<Chord>> chords;
    std::vector<Section> sections;
    double end = 0;  ///< in beats

    Ground ground(const Section& section) const { return {scale, *section.chords, beats}; }
};

/// Where each beat falls: a section's end takes its time.
class Clock {
public:
    explicit Clock(const Piece& piece) : times_{0} {
        for (const Section& section : piece.sections) {
            const auto bars = static_cast<double>(section.chords->size());
            for (int i = 0; i < static_cast<int>(bars * piece.beats) * parts; ++i) {
                // Bars left until the section ends, measured from the middle of this quarter beat.
                // Above 1 nothing slows; within the last bar the extra time grows from almost 0 to
                // almost 5 percent.
                const double left = bars - (i + 0.5) / parts / piece.beats;
                times_.push_back(times_.back() + 60 / piece.tempo / parts * (1 + slowing * std::max(0.0, 1 - left)));
            }
        }
    }
    double at(double beat) const {
        const double place = std::clamp(beat * parts, 0.0, static_cast<double>(times_.size() - 1));
        // At the very end `place` is the last index, and stepping back by one keeps `whole + 1`
        // inside. This needs two entries at least, which is why a form without sections is
        // refused.
        const auto whole = std::min(static_cast<size_t>(place), times_.size() - 2);
        return times_[whole] + (times_[whole + 1] - times_[whole]) * (place - static_cast<double>(whole));
    }
    double end() const { return times_.back(); }

private:
    static constexpr int parts = 4;  // of a beat
    std::vector<double> times_;
};

// ---- What the players play. Each writes the events of one section.

struct Player {
    std::string play;
    std::unique_ptr<Instrument> instrument;
    int from, to, octave;
    double gain, pan, room, echo;
    std::vector<std::vector<std::string>> pattern;  ///< words by bar
    // Relative to the key. They outlive a section, so the first chord of the player's next one is
    // led on from here.
    std::vector<int> voices;                        ///< where the last chord lay
};

/// A good singer swells to the middle of a phrase and leans on the beat.
double strength(const Section& section, const Piece& piece, double beat, Random& random) {
    const double phrase = std::fmod(beat, 4 * piece.beats) / (4 * piece.beats);
    const double lean = std::fmod(beat + 1e-6, piece.beats) < 0.01 ? 0.08 : 0;
    // At full force, on the first beat of a phrase's third bar, this gives 0.42 + 0.32 + 0.09 +
    // 0.08 = 0.91 before chance has its say.
    return std::clamp(
        0.42 + 0.32 * section.force01() + 0.09 * std::sin(std::numbers::pi * phrase) + lean + random.about(0, 0.04),
        0.1, 1.0);
}

void playTheme(const Piece& piece, const Section& section, const Player& player, std::vector<Event>& out,
               Random& random) {
    const bool below = player.play == "second";
    for (size_t i = 0; i < section.theme.size(); ++i) {
        const MelodyNote& note = section.theme[i];
        // There is no limit on this index: the theme has to end within its chords, which readPiece
        // and composeMelody see to.
        const Chord& chord = (*section.chords)[static_cast<size_t>(note.beat / piece.beats + 1e-6)];
        int pitch = chord.bend(piece.scale.semitonesOf(note.degree));
        if (below) {  // a third or a sixth under the long notes
            // The second voice leaves out short notes, so its events don't match the theme's notes
            // one by one.
            if (note.length < 1) continue;
            pitch -= 3;
            while (!chord.has(pitch)) --pitch;
        }
        Event event{section.from + note.beat, note.length * 0.97, {}};
        event.tone.pitch = piece.key + pitch + 12 * player.octave;
        event.tone.strength = strength(section, piece, note.beat, random);
        const bool slurred = i > 0 && note.beat - section.theme[i - 1].beat - section.theme[i - 1].length < 0.01;
        // The last event is the note before only because the theme skips none. The second voice
        // does, and so it doesn't slide. In both, a section's first note starts fresh.
        if (slurred && !below) event.tone.from = out.back().tone.pitch;
        out.push_back(event);
    }
}

/// One slow voice that moves from chord to chord by the shortest way and likes the thirds.
void playCounter(const Piece& piece, const Section& section, Player& player, std::vector<Event>& out, Random& random) {
    const int low = counterLow + 12 * player.octave - piece.key;
    for (size_t bar = 0; bar < section.chords->size(); ++bar) {
        const Chord& chord = (*section.chords)[bar];
        const double beat = static_cast<double>(bar) * piece.beats;
        int best = low;
        double least = 1e9;
        // Fourteen half tones hold more than an octave, so each tone of the chord turns up at
        // least once.
        for (int pitch = low; pitch < low + 14; ++pitch) {
            if (!chord.has(pitch)) continue;
            // The first chord is drawn to the middle of the span, later ones to the note sung
            // last. The chord's first tone costs 1.5 more, and doubling the theme at the start of
            // the bar costs 2, so a longer way to another tone can win.
            double cost = player.voices.empty() ? std::abs(pitch - low - 7) : std::abs(pitch - player.voices[0]);
            if ((pitch - chord.tones[0]) % 12 == 0) cost += 1.5;
            for (const MelodyNote& note : section.theme) {
                if (std::abs(note.beat - beat) < 0.01 && (piece.scale.semitonesOf(note.degree) - pitch) % 12 == 0)
                    cost += 2;
            }
            if (cost < least) least = cost, best = pitch;
        }
        // An unchanged note is held through odd bars and struck again on even ones, so none lasts
        // longer than two bars.
        if (!player.voices.empty() && player.voices[0] == best && bar % 2 == 1 && !out.empty()) {
            out.back().beats += piece.beats;
        } else {
            Event event{section.from + beat, piece.beats, {}};
            event.tone.pitch = piece.key + best;
            event.tone.strength = strength(section, piece, beat, random) * 0.9;
            if (bar > 0) event.tone.from = out.back().tone.pitch;
            out.push_back(event);
        }
        player.voices = {best};
    }
}

/// Held chords. A note that two chords share stays.
void playChords(const Piece& piece, const Section& section, Player& player, std::vector<Event>& out, Random& random) {
    // From a pitch to its event's place in `out`. A place stays right when the vector grows, where
    // a pointer would not.
    std::map<int, size_t> held;
    const int low = chordsLow + 12 * player.octave - piece.key;
    for (size_t bar = 0; bar < section.chords->size(); ++bar) {
        const double beat = static_cast<double>(bar) * piece.beats;
        player.voices = voiced((*section.chords)[bar], player.voices, low, low + chordsHigh - chordsLow, 4);
        std::map<int, size_t> now;
        for (size_t i = 0; i < player.voices.size(); ++i) {
            const int pitch = player.voices[i];
            // On each fourth bar all notes are struck again, so that no tone is held for more than
            // four bars.
            if (const auto same = held.find(pitch); same != held.end() && bar % 4 != 0) {
                out[same->second].beats += piece.beats;
                now[pitch] = same->second;
                continue;
            }
            // Each voice comes 18 ms after the one before, as if the chord were rolled: the fourth
            // is 54 ms late.
            Event event{section.from + beat, piece.beats, {}, 0.018 * static_cast<double>(i)};
            event.tone.pitch = piece.key + pitch;
            event.tone.strength = strength(section, piece, beat, random) * 0.8;
            event.tone.pan = 0.3 * (static_cast<double>(i) - 1.5) / 1.5;
            now[pitch] = out.size();
            out.push_back(event);
        }
        // Replaced as a whole, so a note that was missing for a bar is struck anew instead of
        // having its old event lengthened across the gap.
        held = now;
    }
}

/// The key's first note and its fifth, below everything.
void playDrone(const Piece& piece, const Section& section, const Player& player, std::vector<Event>& out) {
    const auto bars = static_cast<double>(section.chords->size());
    for (double bar = 0; bar < bars; bar += 4) {
        for (int interval : {0, 7}) {
            // Struck again after four bars, and the last one is cut to the section: six bars give
            // one of four and one of two.
            Event event{section.from + bar * piece.beats, std::min(4.0, bars - bar) * piece.beats, {}};
            // Brings the key into the octave above `bassLow`: a key of 62 gives 36 + 26 % 12 = 38,
            // and its fifth lies at 45.
            event.tone.pitch = bassLow + 12 * player.octave + (piece.key - bassLow) % 12 + interval;
            event.tone.strength = (interval ? 0.35 : 0.6) * (0.7 + 0.3 * section.force01());
            out.push_back(event);
        }
    }
}

/// Broken chords, bass lines and drums: words of a pattern, bar by bar.
void playPattern(const Piece& piece, const Section& section, const Player& player, std::vector<Event>& out,
                 Random& random) {
    const bool drum = player.play == "beat", bass = player.play == "bass";
    const size_t bars = section.chords->size();
    for (size_t bar = 0; bar < bars; ++bar) {
        const Chord& chord = (*section.chords)[bar];
        const auto& words = player.pattern[bar % player.pattern.size()];
        // The words share the bar evenly, so their number sets the speed: eight in a bar of four
        // beats are half a beat each. An empty bar would divide by zero, but readPattern lets none
        // through.
        const double step = piece.beats / static_cast<double>(words.size());
        const bool lastBar = bar + 1 == bars;
        for (size_t i = 0; i < words.size(); ++i) {
            const std::string& word = words[i];
            if (word == "." || word == "-") continue;
            // The last bar lets the figure run out, and a drum leaves a light stroke out now and then.
            if (!drum && !bass && lastBar && i * 2 >= words.size() && words.size() > 4 && i % 2 == 1) continue;
            // The strong stroke stays and draws no chance, so the beat keeps its ground while the
            // lighter ones vary.
            if (drum && word != "X" && random.unit() < 0.12) continue;
            const double beat = static_cast<double>(bar) * piece.beats + static_cast<double>(i) * step;
            // Each dash lengthens the word before it by one step. After a dot it only prolongs the
            // pause, since both are skipped above.
            size_t held = 1;
            while (i + held < words.size() && words[i + held] == "-") ++held;
            Event event{section.from + beat, static_cast<double>(held) * step, {}};
            event.tone.strength = strength(section, piece, beat, random);
            if (drum) {
                // For a drum the pitch says which stroke is meant: 0, 1 or 2.
                event.tone.pitch = word == "X" ? 0 : word == "x" ? 1 : 2;
                event.tone.strength *= word == "X" ? 1 : word == "x" ? 0.7 : 0.4;
            } else {
                int low = figureLow + 12 * player.octave - piece.key;
                // Lifts the low end to the chord's bass. The remainder may be negative, hence the
                // second + 12: with a key of 62 and a bass of 0, low goes from -26 up by 2 to -24,
                // which is pitch 38.
                if (bass) low = bassLow + 12 * player.octave - piece.key, low += ((chord.bass - low) % 12 + 12) % 12;
                event.tone.pitch = piece.key + chordNote(chord, low, std::stoi(word) - 1);
                event.tone.strength *= i == 0 ? 0.95 : 0.75;
                event.tone.pan = bass ? 0 : std::clamp((event.tone.pitch - 64) / 40, -0.5, 0.5);
                // Broken chords ring on to the end of the bar like held strings, whereas a bass
                // note keeps its written length.
                if (!bass) event.beats = std::max(event.beats, piece.beats - static_cast<double>(i) * step);
            }
            out.push_back(event);
        }
    }
}

/// Now and then a few high notes of the chord, where the theme holds its breath.
void playSparkle(const Piece& piece, const Section& section, const Player& player, std::vector<Event>& out,
                 Random& random) {
    for (size_t bar = 0; bar < section.chords->size(); ++bar) {
        const double from = static_cast<double>(bar) * piece.beats + piece.beats / 2;
        // Only notes that start in or just before the second half of the bar count; one held over
        // from earlier doesn't keep the sparkle away.
        const bool sung = std::ranges::any_of(section.theme, [&](const MelodyNote& note) {
            return note.beat > from - 0.3 && note.beat < from + piece.beats / 2 - 0.1;
        });
        if (random.unit() > (sung ? 0.12 : 0.65)) continue;
        const int count = 1 + random.below(3), start = random.below(4), way = random.unit() < 0.5 ? 1 : -1;
        for (int i = 0; i < count; ++i) {
            Event event{section.from + from + 0.5 * i, 1, {}};
            const int low = sparkleLow + 12 * player.octave - piece.key;
            // A falling run stops at the lowest note instead of leaving the chord: start 1 with
            // three notes downward plays 1, 0, 0.
            event.tone.pitch = piece.key + chordNote((*section.chords)[bar], low, std::max(0, start + way * i));
            event.tone.strength = strength(section, piece, from, random) * (0.8 - 0.15 * i);
            event.tone.pan = random.about(0, 0.6);
            out.push_back(event);
        }
    }
}

/// How loud each role stands in the mix, in dB below the theme.
double stand(const std::string& play) {
    static const std::map<std::string, double> all = {{"theme", 0},   {"second", -6},  {"counter", -7},
                                                      {"figure", -4}, {"chords", -11}, {"bass", -6},
                                                      {"drone", -13}, {"beat", -10},   {"sparkle", -10}};
    // Throws for an unknown role, so a new one in readPlayer needs its place here too.
    return all.at(play);
}

std::vector<std::vector<std::string>> readPattern(const std::string& text, bool drum) {
    std::vector<std::vector<std::string>> bars(1);
    std::istringstream words(text);
    for (std::string word; words >> word;) {
        if (word == "|") {
            bars.emplace_back();
            continue;
        }
        // At most two digits pass, so playPattern can hand the word to std::stoi without a failure
        // or an overflow.
        const bool number = word.size() <= 2 && word.find_first_not_of("0123456789") == std::string::npos;
        const bool stroke = word == "X" || word == "x" || word == "o";
        if (word != "." && word != "-" && !(drum ? stroke : number)) {
            throw Fault("pattern: \"" + word + "\" must be " + (drum ? "X, x, o" : "a number") + ", . or -");
        }
        bars.back().push_back(word);
    }
    // A stroke opens a new bar at once, so one at the start, at the end or next to another leaves
    // an empty bar and is refused here.
    if (std::ranges::any_of(bars, [](const auto& bar) { return bar.empty(); })) throw Fault("pattern: a bar is empty");
    return bars;
}

Player readPlayer(const Json& json) {
    Dials dials(json);
    Player player;
    player.play =
        dials.word("play", {"theme", "second", "counter", "figure", "chords", "bass", "drone", "beat", "sparkle"});
    player.instrument = Instrument::named(dials.text("with", ""));
    player.from = static_cast<int>(dials.number("from", 0, 0, strongest));
    player.to = static_cast<int>(dials.number("to", strongest, 0, strongest));
    player.octave = static_cast<int>(dials.number("octave", 0, -3, 3));
    player.gain = dials.number("gain", 0, -30, 12);
    player.pan = dials.number("pan", 0, -1, 1);
    player.room = dials.amount("room", player.play == "bass" ? 0.08 : 0.3);
    player.echo = dials.amount("echo", 0);
    player.pattern = readPattern(dials.text("pattern", player.play == "beat" ? "X . x ." : "1"), player.play == "beat");
    dials.close();
    return player;
}

/// One of several texts where the sheet gives a choice.
std::string chosen(const Json& texts, Random& random) {
    // A number is drawn only for a list, so turning a single text into a list also changes what is
    // drawn later. An empty list falls through and is refused as not being a text.
    const Json& text = texts.is_array() && !texts.empty()
                           ? texts[static_cast<size_t>(random.below(static_cast<int>(texts.size())))]
                           : texts;
    if (!text.is_string()) throw Fault("must be a text, or a list of texts to choose from");
    return text;
}

Piece readPiece(Dials& dials, Random& random) {
    Piece piece;
    piece.scale = scaleNamed(dials.word("scale", scaleNames()));
    piece.key = at("key", [&] { return keyNamed(dials.text("key", "D")); });
    // Whole beats only, since bars are compared and counted by them.
    piece.beats = std::round(dials.number("beats", 4, 2, 6));
    piece.tempo = dials.number("tempo", 80, 30, 220);
    for (const auto& [letter, text] : dials.object("chords").items()) {
        piece.chords[letter[0]] =
            at("chords: " + letter, [&] { return readChords(chosen(text, random), piece.scale); });
    }
    const Json& rhythms = dials.list("rhythms");
    const Json& themes = dials.object("themes");
    std::map<char, Melody> melodies;
    for (auto& [letter, chords] : piece.chords) {
        const Ground ground{piece.scale, chords, piece.beats};
        const std::string key(1, letter);
        double beats = 0;
        Melody motif;
        if (themes.contains(key)) {
            at("themes: " + key, [&] {
                motif = readMelody(chosen(themes[key], random), beats);
                // Refused here because playTheme looks up the chord under each note without
                // checking the end.
                if (beats > piece.beats * static_cast<double>(chords.size())) throw Fault("is longer than its chords");
            });
        }
        const std::vector<double> rhythm =
            at("rhythms", [&] { return readRhythm(chosen(rhythms, random), 2 * piece.beats); });
        // One melody for each letter, however often the form repeats it, so that a section is
        // known again when it returns.
        melodies[letter] = composeMelody(ground, rhythm, motif, random);
    }
    std::istringstream form(dials.text("form", "A3 A6 B5 A8"));
    std::map<char, int> passes;
    for (std::string word; form >> word;) {
        const char letter = word[0];
        if (word.size() != 2 || !std::isdigit(static_cast<unsigned char>(word[1])) || !piece.chords.contains(letter)) {
            throw Fault("form: \"" + word + "\" must be a letter of \"chords\" and a force from 0 to 9");
        }
        const std::vector<Chord>& chords = piece.chords.at(letter);
        // The pass is counted up after it is read, so the first time is 0. The section starts at
        // the old end of the piece, which moves on only below.
        Section section{letter, word[1] - '0', passes[letter]++, piece.end, &chords, melodies.at(letter)};
        // The first two times are sung alike: in "A3 A6 B5 A8" only the last A is varied.
        if (section.pass > 1) section.theme = ornamented(section.theme, {piece.scale, chords, piece.beats}, random);
        piece.end += static_cast<double>(chords.size()) * piece.beats;
        piece.sections.push_back(std::move(section));
    }
    if (piece.sections.empty()) throw Fault("form: there are no sections");
    return piece;
}

Audio silence(size_t length) {
    return {Signal(length), Signal(length), true};
}

void mix(Audio& to, const Audio& part, double gain) {
    add(to.left, part.left, 0, gain);
    add(to.right, part.right, 0, gain);
}

/// Echoes in time with the music, from ear to ear.
void echo(Audio& sent, double seconds) {
    const size_t delay = samples(seconds);
    Filter cover[2] = {{2400, 0.6}, {2400, 0.6}}, floor[2] = {{250, 0.6}, {250, 0.6}};
    Signal left(sent.size()), right(sent.size());
    for (size_t i = delay; i < sent.size(); ++i) {
        // Each ear feeds on the other's earlier echo. A sound on the left comes back left after
        // one delay, right after two at 0.45 and left again after three at about 0.2, less what
        // the filters take, so it dies away.
        const float l = cover[0].low(sent.left[i - delay] + 0.45F * right[i - delay]);
        const float r = cover[1].low(0.3F * sent.right[i - delay] + 0.45F * left[i - delay]);
        left[i] = floor[0].high(l), right[i] = floor[1].high(r);
    }
    // What remains is the echoes alone, silent for the first delay; the direct sound is already in
    // the dry mix.
    sent.left = std::move(left), sent.right = std::move(right);
}

}  // namespace

Json withMood(const Json& entry) {
    static const Json moods = Json::parse(moodsText);
    std::vector<std::string> names;
    for (const auto& [name, mood] : moods.items()) names.push_back(name);
    Dials dials(entry);
    Json whole = moods.at(dials.word("mood", names));
    // A merge patch joins objects key by key but replaces lists whole: an entry can change one
    // letter of the chords, while its own instruments take the place of all the mood's. A null
    // removes a key.
    whole.merge_patch(entry);
    whole.erase("mood");
    return whole;
}

Audio makeMusic(const Json& entry, const std::string& name) {
    const Json whole = withMood(entry);
    Dials dials(whole);
    Random random(seedOf(dials, name));
    const Piece piece = readPiece(dials, random);
    const Room& room = roomNamed(dials.word("room", {"hall", "room", "cave", "forest", "pipe"}));
    const double level = dials.number("level", 0, -40, 12);
    const Json& instruments = dials.list("instruments");
    const Clock clock(piece);
    const size_t length = samples(clock.end());

    Audio dry = silence(length), echoed = silence(length), roomed = silence(length), track = silence(length);
    for (size_t i = 0; i < instruments.size(); ++i) {
        Player player = at("instrument " + std::to_string(i + 1), [&] { return readPlayer(instruments[i]); });
        // Each player gets its own chance from a single draw, so however much one draws, the
        // players after it stay the same.
        Random hand(random.bits());
        // The track is shared by all players and has to be emptied, or the one before would be
        // mixed in again.
        std::ranges::fill(track.left, 0.0F);
        std::ranges::fill(track.right, 0.0F);
        for (const Section& section : piece.sections) {
            if (section.force < player.from || section.force > player.to) continue;
            std::vector<Event> events;
            if (player.play == "theme" || player.play == "second") playTheme(piece, section, player, events, hand);
            if (player.play == "counter") playCounter(piece, section, player, events, hand);
            if (player.play == "chords") playChords(piece, section, player, events, hand);
            if (player.play == "drone") playDrone(piece, section, player, events);
            if (player.play == "figure" || player.play == "bass" || player.play == "beat")
                playPattern(piece, section, player, events, hand);
            if (player.play == "sparkle") playSparkle(piece, section, player, events, hand);
            for (Event& event : events) {
                const double from = clock.at(event.beat);
                // Taken as the difference of two times on the clock, so notes stretch with the
                // slowing at a section's end. Very short ones still get 0.08 s.
                event.tone.seconds = std::max(0.08, clock.at(event.beat + event.beats) - from);
                event.tone.pan = std::clamp(event.tone.pan + player.pan, -1.0, 1.0);
                // The unevenness only adds, from 0 to 16 ms, so an event isn't moved ahead of its
                // beat or before the start of the track.
                player.instrument->play(track, from + event.late + hand.between(0, 2 * unevenness), event.tone, hand);
            }
        }
        // Brings the track from its measured loudness to its place in the mix: a counter voice
        // aims at -20 - 7 = -27 dB, so one measured at -33 is raised by 6.
        const double gain = decibels(-20 + stand(player.play) + player.gain - loudnessThroughout(track));
        mix(dry, track, gain);
        mix(roomed, track, gain * player.room);
        if (player.echo > 0) mix(echoed, track, gain * player.echo);
    }
    dials.close();

    // 45 / tempo is three quarters of a beat in seconds, 0.56 s at a tempo of 80. The echoes are
    // made before the room because they are also sent into it below.
    treat(echoed, roomMemory, [&](Audio& sent, double) { echo(sent, 45 / piece.tempo); });
    mix(dry, echoed, 1);
    mix(roomed, echoed, 0.4);
    treat(roomed, roomMemory,
          [&](Audio& sent, double start) { reverberate(sent, room, start, static_cast<double>(length)); });
    mix(dry, roomed, 1);
    treat(dry, 1, [](Audio& mixed, double) {
        // A filter remembers what went through it, so each ear needs its own.
        Filter left(airHz), right(airHz);
        for (float& x : mixed.left) x = left.shelf(x, air);
        for (float& x : mixed.right) x = right.shelf(x, air);
    });
    evenOut(dry, evenness);
    // Measured only now, after the lift and the evening out, because both change how loud the mix
    // is.
    master(dry, loudnessThroughout(dry), musicLoudness + level);
    return dry;
}

}  // namespace workshop::sound
