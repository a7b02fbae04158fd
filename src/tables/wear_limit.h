#pragma once

#include <cstdint>
#include <string>
#include <vector>

/// The hero whom a piece of equipment asks for at least.
struct WearLimit {
    int32_t grade = 0;
    int32_t level = 0;

    WearLimit() = default;
    explicit WearLimit(const std::vector<int32_t>& cell);
    bool allows(int32_t hero_grade, int32_t hero_level) const { return hero_grade >= grade && hero_level >= level; }
    std::string text() const;  // "紫  30级", or that there is none
};
