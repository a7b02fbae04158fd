#pragma once

#include <cstdint>

#include "app/view.h"

class Button;

/// The up to three slots with what a hero's next grade takes, 560 × 230. Copies of the hero fill their slot by
/// themselves, a touch on a slot opens the chooser. The altar and the hero's grade page both have one.
class MaterialRow : public BaseNode {
public:
    /// Late news about the same grade only take away who is gone or no longer fits: what the player has chosen, or
    /// emptied, stays so.
    virtual void show(int64_t hero) = 0;
};
/// `promote` goes the whole way to the next grade: the warnings, the confirmation, the request and its result. It is
/// grey while a slot isn't full.
Owned<MaterialRow> make_material_row(Button& promote);
