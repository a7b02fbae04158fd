/*
 * Lets callers fill the clipboard without including SDL themselves.
 */
#pragma once

#include <string>

void LCSetClicpBoardTxt(const std::string& text);
