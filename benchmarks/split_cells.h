#pragma once

#include <string_view>
#include <vector>

/// What a plain loop makes of a table: its cells, and nothing else.
inline std::vector<std::string_view> split_cells(std::string_view text) {
    std::vector<std::string_view> cells;
    size_t begin = 0;
    for (size_t i = 0; i < text.size(); ++i) {
        if (text[i] != ',' && text[i] != '\n') continue;
        cells.push_back(text.substr(begin, i - begin));
        begin = i + 1;
    }
    return cells;
}
