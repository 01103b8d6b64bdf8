/*
 * Puts stereo sound into a space and brings loops and mixes to an even level. A loop goes through
 * treat, which runs the work on a copy with the loop's own tail in front and then drops that tail;
 * master does its low cut, gain and limiting this way. The loudness functions and evenOut share
 * one measure, the power of overlapping blocks after a filter shaped like hearing. reverberate
 * replaces the sound with its echoes alone, so a caller who wants both must keep the dry sound.
 */
#include "workshop/sound/room.h"

#include <algorithm>
#include <array>
#include <numeric>

namespace workshop::sound {

namespace {

constexpr double deepest = 28;                     // Hz; what lies below only moves the loudspeaker
constexpr double ceiling = -1.5;                   // dB; leaves the packing some way to overshoot
constexpr double mostSqueezed = 7;                 // dB that the limiter may take from a peak
constexpr double turnDown = 0.005, turnUp = 0.15;  // seconds, of the limiter
constexpr double rideTime = 2.5;                   // seconds before and after that count
constexpr double block = 0.2, hop = 0.1;           // seconds, of the loudness measure

const std::vector<Room> rooms = {
    {"room", 0.35, 0.5, 4500},  {"hall", 1.0, 2.4, 5000},  {"cave", 1.15, 3.6, 2600},
    {"forest", 0.9, 1.1, 3200}, {"pipe", 0.28, 1.8, 3500},
};

constexpr size_t lines = 8;
constexpr std::array<int, lines> lineLengths = {1433, 1601, 1867, 2053, 2251, 2399, 2617, 2797};
constexpr std::array<int, 4> smearLengths = {142, 379, 107, 277};

/// Delays all frequencies alike, but not by the same time: one tap becomes many.
class Smear {
public:
    explicit Smear(int length) : memory_(static_cast<size_t>(length)) {}
    float next(float x) {
        float& old = memory_[at_];
        // An impulse of 1 comes out as -0.62 at once, 0.616 one length later, 0.382 after two, and
        // so on, with its total energy unchanged. The slot is a reference, so it must be read here
        // before the next line overwrites it.
        const float out = old - 0.62F * x;
        old = x + 0.62F * out;
        if (++at_ == memory_.size()) at_ = 0;
        return out;
    }

private:
    Signal memory_;
    size_t at_ = 0;
};

/// Weighs frequencies as the ear does.
class Ear {
public:
    // The shelf lifts the treble by 1.26 squared, about 4 dB.
    float heard(float x) { return bass_.high(treble_.shelf(x, 1.26F)); }

private:
    Filter treble_{1900, 0.7}, bass_{60, 0.5};
};

/// The power of each block.
std::vector<double> powers(const Audio& audio) {
    const size_t step = samples(hop);
    std::vector<double> steps;
    Ear left, right;
    for (size_t from = 0; from < audio.size(); from += step) {
        float sum = 0;
        for (size_t i = from; i < std::min(from + step, audio.size()); ++i) {
            const float l = left.heard(audio.left[i]), r = right.heard(audio.right[i]);
            sum += l * l + r * r;
        }
        steps.push_back(sum);
    }
    std::vector<double> out;
    constexpr auto together = static_cast<size_t>(block / hop + 0.5);
    // Two steps make a block, so neighbours overlap by half. The last block has one step but is
    // still divided by two, as if silence followed. The 1e-12 keeps the logarithm finite.
    for (size_t i = 0; i < steps.size(); ++i) {
        double sum = 0;
        for (size_t k = i; k < std::min(i + together, steps.size()); ++k) sum += steps[k];
        out.push_back(sum / static_cast<double>(together * step) + 1e-12);
    }
    return out;
}

double level(double power) {
    return 10 * std::log10(power) - 0.7;
}

void limit(Audio& audio) {
    const auto top = static_cast<float>(decibels(ceiling));
    Signal gain(audio.size(), 1);
    for (size_t i = 0; i < audio.size(); ++i) {
        const float size = std::max(std::abs(audio.left[i]), std::abs(audio.right[i]));
        // Both channels share one gain, taken from the louder, so the stereo image doesn't shift.
        if (size > top) gain[i] = top / size;
    }
    // Turned down shortly before each peak, and slowly up again after it.
    const auto down = static_cast<float>(1 / (turnDown * sampleRate)),
               up = static_cast<float>(1 / (turnUp * sampleRate));
    // Runs backwards so that a peak pulls down what comes before it: a gain of 0.5 starts about
    // 110 samples early. Both passes can only lower a gain, so the ceiling still holds afterwards.
    for (size_t i = gain.size(); i-- > 1;) gain[i - 1] = std::min(gain[i - 1], gain[i] + down);
    // Aims at 1.05 rather than 1, because an approach to 1 itself would never quite arrive. From
    // 0.5 it takes about 0.12 seconds.
    for (size_t i = 1; i < gain.size(); ++i) gain[i] = std::min(gain[i], gain[i - 1] + up * (1.05F - gain[i - 1]) * 3);
    for (size_t i = 0; i < gain.size(); ++i) audio.left[i] *= gain[i], audio.right[i] *= gain[i];
}

}  // namespace

// The name must be one that roomNames() lists. The reference points into the constant table and
// stays valid.
const Room& roomNamed(const std::string& name) {
    return *std::ranges::find(rooms, name, [](const Room& r) { return std::string(r.name); });
}

std::vector<std::string> roomNames() {
    std::vector<std::string> names;
    for (const Room& room : rooms) names.emplace_back(room.name);
    return names;
}

void treat(Audio& audio, double memory, const std::function<void(Audio&, double)>& work) {
    if (!audio.loop) return work(audio, 0);
    const size_t length = audio.size(), before = samples(memory);
    Audio longer;
    for (auto [from, to] : {std::pair(&audio.left, &longer.left), std::pair(&audio.right, &longer.right)}) {
        to->resize(before + length);
        // Filled from the seam backwards, going round again if the memory is longer than the loop:
        // a loop "abcd" with 6 samples before it becomes "cdabcd" and then "abcd".
        for (size_t i = 0; i < before; ++i) (*to)[before - 1 - i] = (*from)[length - 1 - i % length];
        std::ranges::copy(*from, to->begin() + static_cast<long>(before));
    }
    work(longer, -static_cast<double>(before));
    for (auto [from, to] : {std::pair(&longer.left, &audio.left), std::pair(&longer.right, &audio.right)}) {
        to->assign(from->begin() + static_cast<long>(before), from->end());
    }
}

void reverberate(Audio& sent, const Room& room, double start, double period) {
    std::array<Signal, lines> memory;
    std::array<float, lines> keep{}, cover{}, out{};
    std::array<size_t, lines> at{};
    for (size_t k = 0; k < lines; ++k) {
        const double length = lineLengths[k] * room.size;
        // The 40 spare samples leave space for the reading point, which moves up to 17 places
        // ahead of the writing point.
        memory[k].resize(static_cast<size_t>(length) + 40);
        // The loss of one pass, chosen so that all passes within `fade` add up to 60 dB. In "room"
        // the first line is 501.55 samples long and keeps 0.855.
        keep[k] = static_cast<float>(std::pow(1e-3, length / sampleRate / room.fade));
    }
    const auto soft = static_cast<float>(1 - std::exp(-turn * room.cover / sampleRate));
    std::vector<Smear> smears;
    for (int side = 0; side < 2; ++side) {
        for (int length : smearLengths) smears.emplace_back(length + 23 * side);
    }
    // Two walls sway a little, in whole turns for each loop, so that no tone rings on its own.
    const double sway = period > 0 ? std::round(0.7 * period / sampleRate) / period : 0.7 / sampleRate;
    float offset = 8;
    for (size_t i = 0; i < sent.size(); ++i) {
        // The place in the loop, not the index, sets the phase, so the sway meets itself at the
        // seam. A loop of 3 seconds gets 2 turns; one shorter than about 0.71 seconds gets none,
        // and the offset rests at 8.
        if (i % 64 == 0) offset = 8 + 7 * static_cast<float>(std::sin(turn * sway * (start + static_cast<double>(i))));
        float in[2] = {sent.left[i], sent.right[i]};
        for (size_t k = 0; k < 4; ++k) in[0] = smears[k].next(in[0]), in[1] = smears[k + 4].next(in[1]);
        float sum = 0;
        for (size_t k = 0; k < lines; ++k) {
            const Signal& line = memory[k];
            const float back = 1 + (k % 4 == 0 ? offset : 16 - offset);
            const auto whole = static_cast<size_t>(back);
            const float part = back - static_cast<float>(whole);
            size_t here = at[k] + whole;
            if (here >= line.size()) here -= line.size();
            const size_t next = here + 1 == line.size() ? 0 : here + 1;
            cover[k] += soft * (line[here] + part * (line[next] - line[here]) - cover[k]);
            out[k] = cover[k] * keep[k];
            sum += out[k];
        }
        // Taking a quarter of the sum from each output mixes the lines without changing their
        // energy: a lone 1 becomes 0.75 and seven times -0.25. Thus only `keep` and `cover` make
        // the echo die, and it can't build up.
        sum *= 2.0F / lines;
        for (size_t k = 0; k < lines; ++k) {
            memory[k][at[k]] = in[k % 2] + out[k] - sum;
            if (++at[k] == memory[k].size()) at[k] = 0;
        }
        sent.left[i] = 0.5F * (out[0] - out[2] + out[4] - out[6]);
        sent.right[i] = 0.5F * (out[1] - out[3] + out[5] - out[7]);
    }
}

double loudestMoment(const Audio& audio) {
    return level(std::ranges::max(powers(audio)));
}

double loudnessThroughout(const Audio& audio) {
    const std::vector<double> all = powers(audio);
    // Averages the blocks that reach a threshold. The first round leaves out near silence, the
    // second whatever lies more than 10 dB below the first average, so pauses don't pull the
    // result down.
    const auto middle = [&](double least) {
        double sum = 0, count = 0;
        for (double power : all) {
            if (power >= least) sum += power, ++count;
        }
        return count > 0 ? sum / count : 1e-12;
    };
    return level(middle(middle(1e-7) / 10));
}

void evenOut(Audio& loop, double part) {
    const std::vector<double> all = powers(loop);
    const size_t count = all.size(), step = samples(hop), reach = samples(rideTime) / step;
    const double middle = std::accumulate(all.begin(), all.end(), 0.0) / static_cast<double>(count);
    std::vector<double> gains;
    for (size_t i = 0; i < count; ++i) {
        double around = 0;
        // The window wraps round the loop; adding count * reach first keeps the unsigned index
        // from going below zero.
        for (size_t k = 0; k <= 2 * reach; ++k) around += all[(i + k + count * reach - reach) % count];
        around /= static_cast<double>(2 * reach + 1);
        // Halving the exponent turns a power ratio into a gain. Where the surroundings have four
        // times the average power, a part of 1 gives 0.5 and a part of 0 changes nothing.
        gains.push_back(std::pow(middle / around, part / 2));
    }
    for (size_t i = 0; i < loop.size(); ++i) {
        const double place = static_cast<double>(i) / static_cast<double>(loop.size()) * static_cast<double>(count);
        const auto whole = std::min(static_cast<size_t>(place), count - 1);
        const double next = gains[(whole + 1) % count];
        const auto gain =
            static_cast<float>(gains[whole] + (next - gains[whole]) * (place - static_cast<double>(whole)));
        loop.left[i] *= gain, loop.right[i] *= gain;
    }
}

void master(Audio& audio, double loudness, double target) {
    treat(audio, 1, [&](Audio& mix, double) {
        for (Signal* side : {&mix.left, &mix.right}) lowCut(*side, deepest);
        const double most = std::max({peak(mix.left), peak(mix.right), 1e-9});
        // Peaks may end up at most 7 dB over the ceiling, so a mix with a peak of 1 is raised by
        // no more than 1.88, even if it then misses the target.
        const double gain = std::min(decibels(target - loudness), decibels(ceiling + mostSqueezed) / most);
        for (Signal* side : {&mix.left, &mix.right}) scale(*side, gain);
        limit(mix);
    });
}

}  // namespace workshop::sound
