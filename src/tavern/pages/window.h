#pragma once

#include "app/view.h"

/// Opens the tavern, in place of an open one: on a tab, or on one of the four draws.
void createPubUI(int32_t system);
void removePubUI();

/// What lies behind one of its tabs. A page is made when it is first wanted, and follows the state by itself.
class PubPage : public BaseNode {
public:
    virtual void setShow(bool show) { set_visible(show); }
};
Owned<PubPage> make_common_page(int32_t first_system);
Owned<PubPage> make_call_page();
Owned<PubPage> make_exchange_page();  // the call page's second half
Owned<PubPage> make_wish_page();

// Its pop-ups, each in place of an open one of its kind
void openRuleTip(int32_t draw);
void createPubPowerView();
void createPubSelView(int32_t draw);
