#pragma once

#include <functional>
#include <string>

#include "base/subscription.h"
#include "engine/layout.h"

class EditBox;

// Words that players write: on their way to the server, and on their way back to the screen.

/// What a text must be like, and what the player is told where it isn't. An empty refusal says nothing.
struct TextRule {
    size_t most_bytes = 0;  // 0: any length
    std::string empty, too_long;
    std::string dirty;  // without it, what the filter finds is starred out and the text goes on
};

bool meets_rule(std::string_view text, const TextRule& rule);  // not empty and not too long, or the player is told

/// Checks a text by the rule and by the filter, and hands on what may be sent.
///
///     hold(accept_text(ui_.name.text(), kRule, [](const std::string& name) { JexSendMsgToS(…); }));
Subscription accept_text(const std::string& text, const TextRule& rule, std::function<void(const std::string&)> send);

/// The kit's "input".
struct TextEntry {
    EditBox* edit;
    void bind(Binder& b);

    std::string text() const;  // without blanks at its ends
    void trim_while_typing();  // for names and codes
};

/// What another player wrote as one line of sound UTF-8, of so many characters at most: a longer one ends in "…".
std::string plain_line(std::string_view text, size_t most = 24);
/// The same for a longer text, which keeps its line ends.
std::string plain_text(std::string_view text, size_t most);
