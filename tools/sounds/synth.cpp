#include "synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>
#include <ranges>

namespace {

constexpr double kTurn = 2 * M_PI;

/// A sine by table: music consists of many thousands of them.
double wave(double turns) {
    static const auto kTable = [] {
        std::array<double, 4097> table{};
        for (size_t i = 0; i < table.size(); ++i) table[i] = std::sin(kTurn * static_cast<double>(i) / 4096);
        return table;
    }();
    const double at = (turns - std::floor(turns)) * 4096;
    const auto i = static_cast<size_t>(at);
    return kTable[i] + (kTable[i + 1] - kTable[i]) * (at - static_cast<double>(i));
}

/// A filter of one pole: what is left of a signal above a frequency is gone.
class Smoother {
public:
    explicit Smoother(double cut) : share_(1 - std::exp(-kTurn * cut / kRate)) {}
    double operator()(double in) { return value_ += (in - value_) * share_; }

private:
    double share_, value_ = 0;
};

/// Lets through what lies around a frequency, which may change: noise becomes wind, breath or a blade.
class Band {
public:
    double operator()(double in, double middle) {
        const double step = 2 * std::sin(M_PI * std::min(middle, kRate / 7.0) / kRate);
        low_ += step * band_;
        band_ += step * (in - low_ - kWidth * band_);
        return band_ * kWidth * 2;
    }

private:
    static constexpr double kWidth = 0.45;
    double low_ = 0, band_ = 0;
};

/// How an instrument sounds: its partials with their loudness, and how it comes and goes.
struct Instrument {
    std::string_view name;
    std::array<double, 8> partials;  // loudness of the 1st, 2nd, 3rd …
    double stretch;                  // 1 for strings; bells and wood have partials that are no multiples
    double soft, fade;               // seconds to come in, and to ring on after the end
    double decay;                    // how fast it fades while it is held; 0 doesn't
    double waver = 0;                // depth of its vibrato
    double apart = 0;                // by how much its three players are out of tune; 0: there is only one
    double breath = 0;               // noise around its pitch
};

constexpr Instrument kInstruments[] = {
    {"bell", {1, 0.24, 0.10, 0.03}, 1.47, 0.002, 0.25, 4.5},
    {"wood", {1, 0.30, 0.07}, 2, 0.001, 0.04, 16},
    {"pluck", {1, 0.5, 0.3, 0.2, 0.1, 0.05}, 1, 0.001, 0.08, 9},
    {"harp", {1, 0.42, 0.18, 0.09, 0.04, 0.02}, 1, 0.003, 1.1, 2.4},
    {"bass", {1, 0.5, 0.25, 0.12, 0.05}, 1, 0.012, 0.3, 1.3},
    {"pad", {1, 0.42, 0.2, 0.1, 0.05, 0.02}, 1, 0.8, 1.3, 0, 0.002, 0.0025},
    {"strings", {1, 0.6, 0.4, 0.28, 0.18, 0.1, 0.06, 0.03}, 1, 0.12, 0.4, 0, 0.003, 0.003},
    {"horn", {0.8, 1, 0.7, 0.4, 0.2, 0.1, 0.05, 0.02}, 1, 0.05, 0.22, 0.25, 0.0015, 0.0018},
    {"flute", {1, 0.2, 0.1, 0.03, 0.01}, 1, 0.06, 0.25, 0, 0.004, 0, 0.12},
};

const Instrument* instrument(std::string_view name) {
    const auto* found = std::ranges::find(kInstruments, name, &Instrument::name);
    return found == std::end(kInstruments) ? nullptr : found;
}

double shape_at(std::string_view shape, double phase) {
    const double part = phase - std::floor(phase);
    if (shape == "triangle") return 1 - 4 * std::abs(part - 0.5);
    if (shape == "square") return part < 0.5 ? 0.7 : -0.7;
    if (shape == "saw") return 1 - 2 * part;
    return wave(phase);
}

/// Comes in over `soft` seconds, and is gone at its end.
double envelope(const Voice& voice, double time) {
    const double in = std::min(1.0, time / std::max(voice.soft, 1e-3));
    const double rest = std::max(0.0, 1 - time / voice.length);
    return in * rest * rest;
}

class Player {
public:
    Player(const Score& score, int take) : score_(score), dice_(static_cast<uint32_t>(7 + take)) {
        if (take > 0) tuned_ = std::exp2(chance_(dice_) * 0.06);  // up to a semitone
        double end = score.length;
        for (const Voice& voice : score.voices) {
            if (score.length > 0) continue;
            const auto* known = instrument(voice.shape);
            end = std::max(end, voice.start + voice.length + (known ? known->fade : 0) + 0.02 + score.room * 2);
        }
        sound_.left.resize(static_cast<size_t>(end * kRate));
        sound_.right.resize(sound_.left.size());
    }

    Sound play() {
        for (const Voice& voice : score_.voices) {
            if (voice.shape == "drum") {
                add_drum(voice);
            } else if (const auto* known = instrument(voice.shape)) {
                add_instrument(voice, *known);
            } else {
                add_shape(voice);
            }
        }
        if (score_.room > 0) add_room();
        if (score_.length == 0) let_go();
        return std::move(sound_);
    }

private:
    void put(size_t at, double value, double side) {
        if (at >= sound_.left.size()) {
            if (score_.length == 0) return;
            at %= sound_.left.size();
        }
        sound_.left[at] += static_cast<float>(value * (1 - side));
        sound_.right[at] += static_cast<float>(value * (1 + side));
    }

    /// Low notes lie left, high ones right, as on a piano.
    static double side_of(double pitch) { return std::clamp(std::log2(pitch / 330) * 0.12, -0.35, 0.35); }

    /// Nobody plays music like a machine: each note comes a little late, and a little louder or softer.
    void add_instrument(const Voice& voice, const Instrument& how) {
        const bool music = score_.length > 0;
        const double late = music ? (chance_(dice_) + 1) * 0.006 : 0;
        const double loud = voice.loud * (music ? 1 + chance_(dice_) * 0.12 : 1);
        const double side = side_of(voice.pitch);
        for (int player = how.apart > 0 ? -1 : 0; player <= (how.apart > 0 ? 1 : 0); ++player) {
            Voice one = voice;
            one.start += late;
            one.pitch *= tuned_ * (1 + player * how.apart);
            one.loud = how.apart > 0 ? loud * 0.55 : loud;
            add_player(one, how, side + player * 0.3);
        }
    }

    void add_player(const Voice& voice, const Instrument& how, double side) {
        const auto start = static_cast<size_t>(voice.start * kRate);
        const auto count = static_cast<size_t>((voice.length + how.fade) * kRate);
        const double sway = chance_(dice_);
        std::array<double, 8> phases{}, steps{}, loud = how.partials, fading{};
        for (size_t p = 0; p < phases.size(); ++p) {
            const double pitch = voice.pitch * std::pow(static_cast<double>(p + 1), how.stretch);
            phases[p] = how.apart > 0 ? chance_(dice_) : 0;
            steps[p] = pitch / kRate;
            fading[p] = std::exp(-how.decay * (1 + 0.9 * static_cast<double>(p)) / kRate);
            if (pitch > 11000) loud[p] = 0;
        }
        Band breath;
        Smoother air(voice.pitch * 3);
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / kRate;
            const double waver =
                how.waver == 0 ? 1 : 1 + how.waver * wave(4.8 * time + sway) * std::min(1.0, time * 1.5);
            double value = 0;
            for (size_t p = 0; p < phases.size() && loud[p] > 1e-5; ++p) {
                phases[p] += steps[p] * waver;
                value += wave(phases[p]) * loud[p];
                loud[p] *= fading[p];
            }
            if (how.breath > 0) value += air(breath(chance_(dice_), voice.pitch * 2)) * how.breath;
            const double in = std::min(1.0, time / how.soft),
                         out = std::min(1.0, (voice.length + how.fade - time) / how.fade);
            put(start + i, value * in * out * out * voice.loud, side);
        }
    }

    void add_shape(const Voice& voice) {
        Smoother low(voice.low), high(voice.high);
        Band band;
        double phase = 0;
        const auto start = static_cast<size_t>(voice.start * kRate), count = static_cast<size_t>(voice.length * kRate);
        const double glide = std::log(voice.pitch_end / std::max(1.0, voice.pitch));
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / kRate;
            const double pitch = voice.pitch * tuned_ * std::exp(glide * time / voice.length);
            phase += pitch / kRate;
            double value = 0;
            if (voice.shape == "wind") {
                value = band(chance_(dice_), pitch);
            } else if (voice.shape == "noise" || voice.shape == "shaker") {
                value = chance_(dice_);
            } else {
                value = shape_at(voice.shape, phase);
            }
            if (voice.shape == "shaker") value = band(value, 5200) * std::exp(-time * 45);
            if (voice.low > 0) value = low(value);
            if (voice.high > 0) value -= high(value);
            put(start + i, value * envelope(voice, time) * voice.loud, 0);
        }
    }

    void add_drum(const Voice& voice) {
        Smoother skin(1400);
        double phase = 0;
        const double loud = voice.loud * (1 + chance_(dice_) * 0.1);
        for (size_t i = 0; i < kRate / 2; ++i) {
            const double time = static_cast<double>(i) / kRate, rest = 1 - 2 * time;
            phase += voice.pitch * (0.9 + 1.8 * std::exp(-time * 35)) / kRate;
            const double tone = wave(phase) + 0.35 * wave(phase * 1.6);
            const double value = tone * std::exp(-time * 9) + skin(chance_(dice_)) * 1.4 * std::exp(-time * 50);
            put(static_cast<size_t>(voice.start * kRate) + i, value * loud * rest, 0);
        }
    }

    /// An echo of many walls: combs that ring, then passes that blur them. Music goes through twice, so that the echo
    /// of its end lies under its beginning. Low tones have none: they would become mud.
    void add_room() {
        constexpr std::array kCombs = {1557, 1617, 1491, 1422, 1277, 1356};
        constexpr std::array kPasses = {225, 556, 441};
        for (int channel = 0; channel < 2; ++channel) {
            auto& dry = channel == 0 ? sound_.left : sound_.right;
            std::vector<float> heard = dry, wet(dry.size());
            Smoother mud(240);
            for (float& value : heard) value -= static_cast<float>(mud(value));
            for (const int comb : kCombs) {
                std::vector<double> line(static_cast<size_t>(comb + channel * 23));
                Smoother walls(3400);
                size_t at = 0;
                for (int round = score_.length > 0 ? 0 : 1; round < 2; ++round) {
                    for (size_t i = 0; i < dry.size(); ++i) {
                        const double back = line[at];
                        line[at] = heard[i] + walls(back) * 0.86;
                        at = (at + 1) % line.size();
                        if (round == 1) wet[i] += static_cast<float>(back / kCombs.size());
                    }
                }
            }
            for (const int pass : kPasses) blur(wet, static_cast<size_t>(pass + channel * 23));
            for (size_t i = 0; i < dry.size(); ++i) {
                dry[i] = static_cast<float>(dry[i] * (1 - score_.room * 0.5) + wet[i] * score_.room * 2);
            }
        }
    }

    /// A sound ends where nobody hears it any more, and what still echoes there doesn't break off.
    void let_go() {
        const auto size = [](float value) { return std::abs(value); };
        const float most = std::ranges::max(sound_.left | std::views::transform(size));
        while (sound_.left.size() > 1 && size(sound_.left.back()) < most * 0.002f) sound_.left.pop_back();
        sound_.right.resize(sound_.left.size());
        const size_t count = std::min<size_t>(sound_.left.size(), kRate / 20);
        for (size_t i = 0; i < count; ++i) {
            const auto rest = static_cast<float>(i) / static_cast<float>(count);
            sound_.left[sound_.left.size() - 1 - i] *= rest;
            sound_.right[sound_.right.size() - 1 - i] *= rest;
        }
    }

    void blur(std::vector<float>& wet, size_t length) const {
        std::vector<double> line(length);
        size_t at = 0;
        const std::vector<float> before = wet;
        for (int round = score_.length > 0 ? 0 : 1; round < 2; ++round) {
            for (size_t i = 0; i < wet.size(); ++i) {
                const double back = line[at];
                line[at] = before[i] + back * 0.5;
                at = (at + 1) % length;
                wet[i] = static_cast<float>(back - before[i] * 0.5);
            }
        }
    }

    const Score& score_;
    Sound sound_;
    std::mt19937 dice_;  // the same sound every time
    std::uniform_real_distribution<double> chance_{-1, 1};
    double tuned_ = 1;
};

/// How loud it seems on a phone, which gives back little below 300 Hz: of music all, of a sound its loudest 0.2 s.
double loudness(const Sound& sound, bool music) {
    constexpr size_t kPart = kRate / 50, kParts = 10;
    std::vector<double> parts(sound.left.size() / kPart + kParts);
    for (const auto* channel : {&sound.left, &sound.right}) {
        Smoother first(200), second(200);
        for (size_t i = 0; i < channel->size(); ++i) {
            double value = (*channel)[i];
            value -= first(value);
            value -= second(value);
            parts[i / kPart] += value * value / kPart;
        }
    }
    const size_t window = music ? parts.size() : kParts;
    double most = 1e-12;
    for (size_t at = 0; at + window <= parts.size(); ++at) {
        double sum = 0;
        for (size_t i = 0; i < window; ++i) sum += parts[at + i];
        most = std::max(most, sum / static_cast<double>(window));
    }
    return 10 * std::log10(most);
}

/// Nothing is cut off where many voices meet: loud moments are bent softly.
double bend(double value) {
    constexpr double kStraight = 0.5, kRest = 0.4;
    const double size = std::abs(value);
    if (size <= kStraight) return value;
    return std::copysign(kStraight + kRest * std::tanh((size - kStraight) / kRest), value);
}

}  // namespace

std::vector<std::string_view> voice_shapes() {
    std::vector<std::string_view> shapes{"sine", "triangle", "square", "saw", "noise", "wind", "shaker", "drum"};
    for (const Instrument& instrument : kInstruments) shapes.push_back(instrument.name);
    return shapes;
}

Sound play(const Score& score, int take) {
    Sound sound = Player(score, take).play();
    if (score.drive > 0) {
        for (auto* channel : {&sound.left, &sound.right}) {
            for (float& value : *channel) value = static_cast<float>(std::tanh(value * score.drive));
        }
    }
    const double gain = std::pow(10, (score.level - loudness(sound, score.length > 0)) / 20);
    for (auto* channel : {&sound.left, &sound.right}) {
        for (float& value : *channel) value = static_cast<float>(bend(value * gain));
    }
    return sound;
}
