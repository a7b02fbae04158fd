#pragma once

#include <functional>
#include <string>

/// Asks the filter about something that a player wrote: a name, a chat line. The answer comes soon and once: whether
/// something was found, and the text to use, with `replace` the found words starred out. A filter that says nothing for
/// a second has found nothing. Until the answer nothing can be touched.
void text_safe_check(const std::string& text, std::function<void(bool dirty, const std::string& text)> callback,
                     bool replace = false);
