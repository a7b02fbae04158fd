#pragma once

#include <functional>
#include <string>

/// Looks for words that don't belong in a name or a chat line. The answer comes later, on the main thread, once:
/// whether something was found, and the text as it may be shown.
using FilterAnswer = std::function<void(bool dirty, const std::string& text)>;

void IsSafeText(const std::string& text, FilterAnswer answer);
void ReplaceSafeText(const std::string& text, const std::string& with, FilterAnswer answer);
