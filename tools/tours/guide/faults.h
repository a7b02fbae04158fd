#pragma once

#include <string>
#include <vector>

// What a player would find wrong with a screen. Each fault is one line that names its widget.

/// Of all texts that are shown: those that the tables don't have, that still hold a placeholder, or that leave their
/// button, their box or the screen. What moves may be on its way in or out, so a tick passes to tell that.
std::vector<std::string> faults_of_texts();

/// The lines of a log that tell of a widget, a picture, an animation, a sound or a row that isn't there.
std::vector<std::string> faults_in_log(const std::string& log);
