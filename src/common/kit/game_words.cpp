#include "common/kit/game_words.h"

#include "base/text.h"

std::vector<RichElement> read_game_words(std::string_view text, const TextStyle& style) {
    const size_t open = text.find('{'), close = text.find('}', open);
    const bool described = close != text.npos && StrToTable(text.substr(open, close + 1 - open));
    return described ? read_descriptors(text, style) : read_color_runs(text, style);
}
