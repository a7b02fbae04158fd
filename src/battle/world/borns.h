#pragma once

#include <optional>
#include <string_view>
#include <vector>

#include "engine/geometry.h"

/// A formation's standing places, for those who put soldiers on the field by hand.
struct JexBornDT {
    std::vector<Vec2> places;

    int32_t get_born_count() const { return static_cast<int32_t>(places.size()); }
    Vec2 get_born_center() const;
    Vec2 get_born_point(int32_t number) const;  // from 1; the middle for any other
};
std::optional<JexBornDT> create_born_data(std::string_view name);  // such as "yzj/my11"
