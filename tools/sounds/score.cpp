#include "score.h"

#include <cmath>
#include <cstdio>

#include "base/text.h"

namespace {

using Words = std::vector<std::string>;

Words words_of(std::string_view line) {
    Words words;
    for (const auto word : string_split(line, ' ')) {
        if (!trim(word).empty()) words.emplace_back(trim(word));
    }
    return words;
}

double number(const std::string& word) { return to_number(word).value_or(0); }

/// "A4", "F#3" or "Bb2" as a frequency; a number is one already.
double pitch_of(const std::string& word) {
    if (const auto hertz = to_number(word)) return *hertz;
    constexpr std::string_view kNames = "C.D.EF.G.A.B";
    const size_t step = kNames.find(word.empty() ? '?' : word[0]);
    if (step == std::string_view::npos || word.size() < 2) {
        std::fprintf(stderr, "sounds: '%s' is no note\n", word.c_str());
        return 440;
    }
    const int sharp = word[1] == '#' ? 1 : word[1] == 'b' ? -1 : 0;
    const double octave = number(word.substr(sharp ? 2 : 1));
    return 440 * std::pow(2, octave - 4 + (static_cast<double>(step) + sharp - 9) / 12);
}

/// shape PITCH [to PITCH] and pairs of a word and a number.
Voice read_voice(const Words& words) {
    Voice voice{.shape = words[0]};
    if (words.size() > 1) voice.pitch = voice.pitch_end = pitch_of(words[1]);
    for (size_t i = 2; i + 1 < words.size(); i += 2) {
        const std::string& what = words[i];
        if (what == "to") {
            voice.pitch_end = pitch_of(words[i + 1]);
            continue;
        }
        const double value = number(words[i + 1]);
        if (what == "at") voice.start = value;
        if (what == "for") voice.length = value;
        if (what == "loud") voice.loud = value;
        if (what == "soft") voice.soft = value;
        if (what == "low") voice.low = value;
        if (what == "high") voice.high = value;
    }
    return voice;
}

/// Writes out what stands in brackets as often as the number behind them says.
Words unfold(const Words& words, size_t from) {
    Words notes;
    size_t open = 0;
    for (size_t i = from; i < words.size(); ++i) {
        if (words[i] == "[") {
            open = notes.size();
        } else if (words[i] == "]") {
            const Words part(notes.begin() + static_cast<std::ptrdiff_t>(open), notes.end());
            for (int again = 1; i + 1 < words.size() && again < number(words[i + 1]); ++again) {
                notes.insert(notes.end(), part.begin(), part.end());
            }
            ++i;
        } else if (words[i] != "|") {
            notes.push_back(words[i]);
        }
    }
    return notes;
}

/// instrument LOUDNESS BEATS notes: goes on where the instrument's last line ended.
void add_line(Score& score, const Words& words, double tempo, std::vector<std::pair<std::string, double>>& ends) {
    if (words.size() < 4) return;
    const double beat = 60 / tempo * number(words[2]);
    double* time = nullptr;
    for (auto& [instrument, end] : ends) {
        if (instrument == words[0]) time = &end;
    }
    if (!time) time = &ends.emplace_back(words[0], 0).second;

    size_t sounding = 0;  // voices of the note that "." goes on with
    for (const auto& note : unfold(words, 3)) {
        if (note == ".") {
            for (size_t i = 0; i < sounding; ++i) score.voices[score.voices.size() - 1 - i].length += beat;
        } else if (note == "-") {
            sounding = 0;
        } else {
            sounding = 0;
            for (const auto key : string_split(note, '+')) {
                const double pitch = pitch_of(std::string(key));
                score.voices.push_back({.shape = words[0],
                                        .pitch = pitch,
                                        .pitch_end = pitch,
                                        .start = *time,
                                        .length = beat,
                                        .loud = number(words[1])});
                ++sounding;
            }
        }
        *time += beat;
    }
    score.length = std::max(score.length, *time);
}

}  // namespace

std::vector<Score> read_scores(std::string_view text) {
    std::vector<Score> scores;
    std::vector<std::pair<std::string, double>> ends;  // of each instrument's last line
    double tempo = 0;
    for (const auto line : string_split(text, '\n')) {
        const Words words = words_of(line);
        if (words.empty() || words[0].starts_with('#')) continue;
        if (words.size() > 1 && (words[0] == "sound" || words[0] == "music")) {
            scores.push_back({.name = words[1]});
            ends.clear();
            tempo = 0;
            for (size_t i = 2; i + 1 < words.size(); i += 2) {
                if (words[i] == "tempo") tempo = number(words[i + 1]);
                if (words[i] == "level") scores.back().level = number(words[i + 1]);
                if (words[i] == "drive") scores.back().drive = number(words[i + 1]);
                if (words[i] == "takes") scores.back().takes = static_cast<int>(number(words[i + 1]));
                if (words[i] == "room") scores.back().room = number(words[i + 1]);
            }
        } else if (!scores.empty() && tempo > 0) {
            add_line(scores.back(), words, tempo, ends);
        } else if (!scores.empty()) {
            scores.back().voices.push_back(read_voice(words));
        }
    }
    return scores;
}
