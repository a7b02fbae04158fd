#pragma once

#include <functional>
#include <string>

#include "castle/runes/rune_ctrl.h"

/// Decomposes one rune of a stack without a pop-up of its own: the player sees at most the question.
void decompose_one_rune(RuneRef rune, const std::string& question);

/// At once where there is no question.
void after_question(const std::string& question, std::function<void()> then);
void tell_rune_decomposed();
