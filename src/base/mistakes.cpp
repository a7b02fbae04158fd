#include "base/mistakes.h"

#include <algorithm>
#include <numeric>
#include <utility>

namespace {

/// How many letters have to be added, taken away or changed to make one word of another.
size_t distance(std::string_view from, std::string_view to) {
    std::vector<size_t> row(to.size() + 1);
    std::iota(row.begin(), row.end(), 0);
    for (size_t i = 0; i < from.size(); ++i) {
        size_t before = std::exchange(row[0], i + 1);
        for (size_t j = 0; j < to.size(); ++j) {
            const size_t changed = before + (from[i] == to[j] ? 0 : 1);
            before = row[j + 1];
            row[j + 1] = std::min({changed, before + 1, row[j] + 1});
        }
    }
    return row.back();
}

}  // namespace

std::string suggest(std::string_view written, const std::vector<std::string_view>& names) {
    size_t least = std::max<size_t>(written.size() / 3, 1) + 1;
    std::string_view meant;
    for (const auto name : names) {
        if (const size_t changes = distance(written, name); changes < least) least = changes, meant = name;
    }
    return meant.empty() ? "" : ". Is it '" + std::string(meant) + "'?";
}
