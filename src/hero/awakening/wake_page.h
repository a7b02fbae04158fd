#pragma once

#include "app/view.h"

struct QvBagHERO;

/// The last page of a hero who has the highest grade: how often he has been woken up, and the way to the next time.
class PageJueX : public BaseNode {
public:
    virtual void update_juex_page(const QvBagHERO& hero) = 0;
};
Owned<PageJueX> create_juex_page();
