#pragma once

#include "tables/attribute.h"

struct QvBagHERO;

/// Applies one bonus to a unit's current attributes. Each sees what those before it have left.
void apply_attr_to(const JXAttrExe& operation, QvBagHERO& unit, double factor = 1);
/// The same for a share of a bonus that is worn already: it has no second value.
void apply_sub_attr_to(const JXAttrExe& operation, QvBagHERO& unit, double factor);
void apply_all_to(const AttrOperations& operations, QvBagHERO& unit);
/// A text of operations. Of several for the same property only the last one counts.
void apply_text_to(std::string_view text, QvBagHERO& unit);

/// The second value of an operation for a unit that stands in no battle: whatever only battles know is 0.
double get_atr_rh(const JXAttrExe& operation, const QvBagHERO& unit);
