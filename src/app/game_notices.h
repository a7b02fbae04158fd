#pragma once

#include "protocol/login.h"

/// What the server announces to those who play: maintenance, events. Each notice has a window of time and shows in it
/// as a box, at even distances. The world hears of them, and looks whether one is due whenever the player has an eye
/// for it.
void add_notice_items(const JxMsgNoticeSC& news);
void upadte_all_notice_items();
