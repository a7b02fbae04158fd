#pragma once

#include <filesystem>
#include <set>
#include <string>
#include <string_view>
#include <vector>

/// One voice of a sound: a shape that sounds from one time on for a while.
struct Voice {
    std::string shape;               // sine, triangle, square, saw, noise, wind, or an instrument of the music
    double pitch = 440;              // in Hz, at its beginning
    double pitch_end = 440;          // where it glides to
    double start = 0, length = 0.1;  // seconds
    double loud = 0.2;
    double soft = 0.002;       // how long it takes to come in
    double low = 0, high = 0;  // cuts what lies above and below, in Hz; 0 doesn't
};

/// Something to be heard: voices, and the room that they sound in.
struct Score {
    std::string name;
    std::string recipe;  // the lines that it was read from
    double level = -24;  // how loud the whole is, in dB: all sounds are brought to theirs
    double room = 0;     // how much of it is echo
    double drive = 0;    // from 1 on, it growls: low sounds get tones that phones can play
    double takes = 1;    // how many are made, for what is heard often
    double tempo = 0;    // beats a minute, of music
    double length = 0;   // of music that begins again at its end; 0 for a sound that just ends
    std::vector<Voice> voices;
};

/// Reads a folder's recipes; content/sounds explains how they are written. A fault names the file and its line.
std::vector<Score> read_scores(const std::filesystem::path& folder, std::set<std::string>& faults);
