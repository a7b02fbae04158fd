#include "battle/world/borns.h"

#include <algorithm>

#include "tables/formation.h"

Vec2 JexBornDT::get_born_center() const {
    if (places.empty()) return {};
    const auto [left, right] = std::ranges::minmax(places, {}, &Vec2::x);
    const auto [low, high] = std::ranges::minmax(places, {}, &Vec2::y);
    return {(left.x + right.x) / 2, (low.y + high.y) / 2};
}

Vec2 JexBornDT::get_born_point(int32_t number) const {
    return number >= 1 && number <= get_born_count() ? places[static_cast<size_t>(number - 1)] : get_born_center();
}

std::optional<JexBornDT> create_born_data(std::string_view name) {
    const std::optional<QvBornDT> file = load_born_points(name);
    const std::vector<QvBrnPNT>* points = file ? file->get_borns_of(BORN_END) : nullptr;
    if (!points) return std::nullopt;
    JexBornDT borns;
    for (const QvBrnPNT& point : *points) borns.places.push_back({point.mPos.x, point.mPos.y});
    return borns;
}
