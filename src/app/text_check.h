#pragma once

#include <string>

#include "base/subscription.h"
#include "device/text_filter.h"

/// Asks the filter about something that a player wrote: a name, a chat line. The answer comes soon and once, unless the
/// subscription has ended: whether something was found, and the text to use, with `replace` the found words starred
/// out. A filter that says nothing for a second has found nothing. Until then nothing can be touched.
///
///     hold(text_safe_check(name, [this](bool dirty, const std::string& text) { … }));
Subscription text_safe_check(const std::string& text, FilterAnswer callback, bool replace = false);
