#include "score.h"

#include <algorithm>
#include <cmath>
#include <iterator>
#include <map>

#include "base/files.h"
#include "base/mistakes.h"
#include "base/text.h"
#include "synth.h"

namespace {

using Words = std::vector<std::string>;

Words words_of(std::string_view line) {
    Words words;
    for (const auto word : string_split(line, ' ')) {
        if (!trim(word).empty()) words.emplace_back(trim(word));
    }
    return words;
}

/// What a word sets in a voice or in a score.
template <class T>
struct Setting {
    std::string_view word;
    double T::*value;
};

constexpr Setting<Voice> kVoice[] = {{"at", &Voice::start},  {"for", &Voice::length}, {"loud", &Voice::loud},
                                     {"soft", &Voice::soft}, {"low", &Voice::low},    {"high", &Voice::high}};
constexpr Setting<Score> kScore[] = {{"level", &Score::level},
                                     {"room", &Score::room},
                                     {"drive", &Score::drive},
                                     {"takes", &Score::takes},
                                     {"tempo", &Score::tempo}};

class Reader {
public:
    explicit Reader(std::set<std::string>& faults) : faults_(faults) {}

    void read(const std::filesystem::path& file) {
        file_ = file.string();
        line_ = 0;
        const size_t before = scores.size();
        const std::string text = read_file(file);
        for (const auto line : string_split(text, '\n')) {
            ++line_;
            const Words words = words_of(line);
            if (words.empty() || words[0].starts_with('#')) continue;
            if (words[0] == "sound" || words[0] == "music") {
                begin(words);
            } else if (scores.size() == before) {
                tell("'" + words[0] + "' stands before the first sound");
                continue;
            } else if (scores.back().tempo > 0) {
                add_line(scores.back(), words);
            } else {
                scores.back().voices.push_back(read_voice(words));
            }
            scores.back().recipe += std::string(trim(line)) + "\n";
        }
    }

    std::vector<Score> scores;

private:
    void tell(const std::string& fault) { faults_.insert(file_ + ":" + std::to_string(line_) + ": " + fault); }

    double number(const std::string& word) {
        const auto value = to_number(word);
        if (!value) tell("'" + word + "' is no number");
        return value.value_or(0);
    }

    /// "A4", "F#3" or "Bb2" as a frequency; a number is one already.
    double pitch(const std::string& word) {
        if (const auto hertz = to_number(word)) return *hertz;
        constexpr std::string_view kNames = "C.D.EF.G.A.B";
        const size_t step = word.size() < 2 || word[0] == '.' ? kNames.npos : kNames.find(word[0]);
        const char sign = step == kNames.npos ? ' ' : word[1];
        const int sharp = sign == '#' ? 1 : sign == 'b' ? -1 : 0;
        const auto octave = step == kNames.npos ? std::nullopt : to_integer(word.substr(sharp ? 2 : 1));
        if (!octave) {
            tell("'" + word + "' is no note. Notes are such as A4, F#3 or Bb2");
            return 440;
        }
        return 440 * std::pow(2, static_cast<double>(*octave) - 4 + (static_cast<double>(step) + sharp - 9) / 12);
    }

    std::string shape(const std::string& word) {
        const auto known = voice_shapes();
        if (std::ranges::find(known, word) == known.end()) {
            tell("there is no instrument '" + word + "'" + suggest(word, known));
        }
        return word;
    }

    /// Pairs of a word and a number.
    template <class T, size_t N>
    void set(T& target, const Setting<T> (&settings)[N], const Words& words, size_t from) {
        for (size_t i = from; i < words.size(); i += 2) {
            const auto* known = std::ranges::find(settings, words[i], &Setting<T>::word);
            if (known == std::end(settings)) {
                std::vector<std::string_view> names;
                for (const auto& setting : settings) names.push_back(setting.word);
                tell("'" + words[i] + "' sets nothing" + suggest(words[i], names));
            } else if (i + 1 == words.size()) {
                tell("behind '" + words[i] + "' a number is missing");
            } else {
                target.*known->value = number(words[i + 1]);
            }
        }
    }

    void begin(const Words& words) {
        Score& score = scores.emplace_back();
        ends_.clear();
        if (words.size() < 2) return tell("this " + words[0] + " has no name");
        score.name = words[1];
        for (const auto name : string_split(score.name, ',')) {
            const auto [first, is_new] = names_.emplace(name, file_ + ":" + std::to_string(line_));
            if (!is_new) tell("'" + std::string(name) + "' is taken by " + first->second);
        }
        set(score, kScore, words, 2);
    }

    /// shape PITCH [to PITCH] and its settings.
    Voice read_voice(const Words& words) {
        Voice voice{.shape = shape(words[0])};
        if (words.size() > 1) voice.pitch = voice.pitch_end = pitch(words[1]);
        const bool glides = words.size() > 3 && words[2] == "to";
        if (glides) voice.pitch_end = pitch(words[3]);
        set(voice, kVoice, words, glides ? 4 : 2);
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
                const double times = i + 1 < words.size() ? number(words[++i]) : 1;
                for (int again = 1; again < times; ++again) notes.insert(notes.end(), part.begin(), part.end());
            } else if (words[i] != "|") {
                notes.push_back(words[i]);
            }
        }
        return notes;
    }

    /// instrument LOUDNESS BEATS notes: goes on where the instrument's last line ended.
    void add_line(Score& score, const Words& words) {
        if (words.size() < 4) return tell("a line of music is an instrument, its loudness, beats and notes");
        const std::string instrument = shape(words[0]);
        const double loud = number(words[1]), beat = 60 / score.tempo * number(words[2]);
        double& time = ends_[instrument];
        size_t sounding = 0;  // voices of the note that "." goes on with
        for (const auto& note : unfold(words, 3)) {
            if (note == ".") {
                for (size_t i = 0; i < sounding; ++i) score.voices[score.voices.size() - 1 - i].length += beat;
            } else if (note == "-") {
                sounding = 0;
            } else {
                const auto keys = string_split(note, '+');
                for (const auto key : keys) {
                    const double tone = pitch(std::string(key));
                    score.voices.push_back({.shape = instrument,
                                            .pitch = tone,
                                            .pitch_end = tone,
                                            .start = time,
                                            .length = beat,
                                            .loud = loud});
                }
                sounding = keys.size();
            }
            time += beat;
        }
        score.length = std::max(score.length, time);
    }

    std::string file_;
    std::set<std::string>& faults_;
    int line_ = 0;
    std::map<std::string, std::string> names_;  // with their places
    std::map<std::string, double> ends_;        // of each instrument's last line
};

}  // namespace

std::vector<Score> read_scores(const std::filesystem::path& folder, std::set<std::string>& faults) {
    Reader reader(faults);
    for (const auto& entry : std::filesystem::directory_iterator(folder)) {
        if (entry.path().extension() == ".txt") reader.read(entry.path());
    }
    return std::move(reader.scores);
}
