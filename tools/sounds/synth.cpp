#include "synth.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <random>

namespace {

constexpr double kTurn = 2 * M_PI;

/// A filter of one pole: what is left of a signal above a frequency is gone.
class Smoother {
public:
    explicit Smoother(double cut) : share_(1 - std::exp(-kTurn * cut / kRate)) {}
    double operator()(double in) { return value_ += (in - value_) * share_; }

private:
    double share_, value_ = 0;
};

/// How an instrument sounds: its partials with their loudness, and how it comes and goes.
struct Instrument {
    std::string_view name;
    std::array<double, 6> partials;  // loudness of the 1st, 2nd, 3rd …
    double stretch;                  // 1 for strings; bells have partials that are no multiples
    double soft, fade;               // seconds to come in, and to ring on after the end
    double decay;                    // how fast it fades while it is held; 0 doesn't
    double waver;                    // depth of its vibrato
};

constexpr Instrument kInstruments[] = {
    {"bell", {1, 0.55, 0.3, 0.18, 0.08, 0}, 1.38, 0.002, 0.05, 5.5, 0},
    {"pluck", {1, 0.5, 0.3, 0.2, 0.1, 0.05}, 1, 0.001, 0.02, 22, 0},
    {"pad", {1, 0.42, 0.2, 0.1, 0.05, 0.02}, 1, 0.9, 1.4, 0, 0.0022},
    {"harp", {1, 0.42, 0.16, 0.08, 0.03, 0.01}, 1, 0.003, 1.1, 2.6, 0},
    {"flute", {1, 0.16, 0.1, 0.02, 0.01, 0}, 1, 0.09, 0.28, 0, 0.0045},
    {"bass", {1, 0.4, 0.1, 0.03, 0, 0}, 1, 0.02, 0.35, 1.1, 0},
};

const Instrument* instrument(std::string_view name) {
    const auto* found = std::ranges::find(kInstruments, name, &Instrument::name);
    return found == std::end(kInstruments) ? nullptr : found;
}

double shape_at(std::string_view shape, double phase) {
    const double part = phase / kTurn - std::floor(phase / kTurn);
    if (shape == "triangle") return 1 - 4 * std::abs(part - 0.5);
    if (shape == "square") return part < 0.5 ? 0.7 : -0.7;
    if (shape == "saw") return 1 - 2 * part;
    return std::sin(phase);
}

/// Comes in over `soft` seconds, and is gone at its end.
double envelope(const Voice& voice, double time) {
    const double in = std::min(1.0, time / std::max(voice.soft, 1e-4));
    const double rest = std::max(0.0, 1 - time / voice.length);
    return in * rest * rest;
}

class Player {
public:
    explicit Player(const Score& score) : score_(score) {
        double end = score.length;
        for (const Voice& voice : score.voices) {
            if (score.length == 0) end = std::max(end, voice.start + voice.length + 0.05 + score.room * 2.5);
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

    void add_instrument(const Voice& voice, const Instrument& how) {
        const auto start = static_cast<size_t>(voice.start * kRate);
        const auto count = static_cast<size_t>((voice.length + how.fade) * kRate);
        const double side = side_of(voice.pitch), late = chance_(dice_) * 0.012;
        std::array<double, 6> phases{}, steps{}, loud = how.partials, fading{};
        for (size_t p = 0; p < phases.size(); ++p) {
            const double pitch = voice.pitch * std::pow(static_cast<double>(p + 1), how.stretch);
            steps[p] = kTurn * pitch / kRate;
            fading[p] = std::exp(-how.decay * (1 + 0.7 * static_cast<double>(p)) / kRate);
            if (pitch > kRate * 0.4) loud[p] = 0;
        }
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / kRate;
            const double waver =
                how.waver == 0 ? 1
                               : 1 + how.waver * std::sin(kTurn * 4.8 * time + late * 400) * std::min(1.0, time * 2);
            double value = 0;
            for (size_t p = 0; p < phases.size() && loud[p] > 1e-5; ++p) {
                phases[p] += steps[p] * waver;
                value += std::sin(phases[p]) * loud[p];
                loud[p] *= fading[p];
            }
            const double in = std::min(1.0, time / how.soft),
                         out = std::min(1.0, (voice.length + how.fade - time) / how.fade);
            const double at = std::max(0.0, static_cast<double>(start + i) + std::trunc(late * kRate));  // or early
            put(static_cast<size_t>(at), value * in * out * out * voice.loud, side);
        }
    }

    void add_shape(const Voice& voice) {
        Smoother low(voice.low), high(voice.high);
        double phase = 0;
        const auto start = static_cast<size_t>(voice.start * kRate), count = static_cast<size_t>(voice.length * kRate);
        for (size_t i = 0; i < count; ++i) {
            const double time = static_cast<double>(i) / kRate;
            phase += kTurn * voice.pitch * std::pow(voice.pitch_end / std::max(1.0, voice.pitch), time / voice.length) /
                     kRate;
            double value =
                voice.shape == "noise" || voice.shape == "shaker" ? chance_(dice_) : shape_at(voice.shape, phase);
            if (voice.shape == "shaker") value *= std::exp(-time * 60);
            if (voice.low > 0) value = low(value);
            if (voice.high > 0) value -= high(value);
            put(start + i, value * envelope(voice, time) * voice.loud, 0);
        }
    }

    void add_drum(const Voice& voice) {
        Smoother skin(900);
        double phase = 0;
        for (size_t i = 0; i < kRate / 2; ++i) {
            const double time = static_cast<double>(i) / kRate;
            phase += kTurn * voice.pitch * (0.8 + 1.6 * std::exp(-time * 30)) / kRate;
            const double value = std::sin(phase) * std::exp(-time * 9) + skin(chance_(dice_)) * std::exp(-time * 55);
            put(static_cast<size_t>(voice.start * kRate) + i, value * voice.loud, 0);
        }
    }

    /// An echo of many walls: combs that ring, then passes that blur them. Music goes through twice, so that the echo
    /// of its end lies under its beginning.
    void add_room() {
        constexpr std::array kCombs = {1557, 1617, 1491, 1422, 1277, 1356};
        constexpr std::array kPasses = {225, 556, 441};
        for (int channel = 0; channel < 2; ++channel) {
            auto& dry = channel == 0 ? sound_.left : sound_.right;
            std::vector<float> wet(dry.size());
            for (const int comb : kCombs) {
                std::vector<double> line(static_cast<size_t>(comb + channel * 23));
                Smoother walls(3400);
                size_t at = 0;
                for (int round = score_.length > 0 ? 0 : 1; round < 2; ++round) {
                    for (size_t i = 0; i < dry.size(); ++i) {
                        const double back = line[at];
                        line[at] = dry[i] + walls(back) * 0.86;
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
    std::mt19937 dice_{7};  // the same sound every time
    std::uniform_real_distribution<double> chance_{-1, 1};
};

}  // namespace

Sound play(const Score& score) {
    Sound sound = Player(score).play();
    // Nothing is cut off where many voices meet: loud moments are bent softly.
    for (auto* channel : {&sound.left, &sound.right}) {
        for (float& value : *channel) value = static_cast<float>(std::tanh(value) * score.loud);
    }
    return sound;
}
