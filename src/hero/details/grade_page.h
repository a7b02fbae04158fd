#pragma once

#include "app/view.h"

struct QvBagHERO;

/// What a hero's next grade brings and takes. The materials, and all that follows the button, are the altar's.
class GradePage : public BaseNode {
public:
    virtual void show(const QvBagHERO& hero) = 0;
};
Owned<GradePage> make_grade_page();
