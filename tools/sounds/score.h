#pragma once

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
    double level = -24;  // how loud the whole is, in dB: all sounds are brought to theirs
    double room = 0;     // how much of it is echo
    double drive = 0;    // from 1 on, it growls: low sounds get tones that phones can play
    int takes = 1;       // how many are made, for what is heard often
    double length = 0;   // of music that begins again at its end; 0 for a sound that just ends
    std::vector<Voice> voices;
};

/// Reads recipes; content/sounds explains how they are written. Faults are told on the standard error output.
std::vector<Score> read_scores(std::string_view text);
