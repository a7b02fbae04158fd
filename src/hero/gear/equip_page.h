#pragma once

#include <cstdint>

#include "app/view.h"

/// The page of a hero's details on which he is dressed: his seven slots, and two buttons that do it all at once. It is
/// 1000 × 600, has no ground of its own, and follows every change of what the hero wears by itself.
class EquipPage : public BaseNode {
public:
    virtual void show(int64_t hero) = 0;
};
Owned<EquipPage> make_equip_page();

/// A hand points at this slot (EP_*) until it is touched.
inline constexpr EventKey<int32_t> EQUIP_SHOW_CIRCLE{"equipShowCircle"};
