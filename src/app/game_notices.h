#pragma once

#include "protocol/login.h"

/// What the server announces to those who play: maintenance, events. Each notice has a window of time and shows in it
/// as a box, at even distances.
void add_notice_items(const JxMsgNoticeSC& news);
bool is_notice_due();
void upadte_all_notice_items();  // shows one that is due
