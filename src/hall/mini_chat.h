#pragma once

#include "hall/sliding_bar.h"

/// Where the chat shows its newest lines, above the city's tabs.
class MiniChatPlace : public SlidingBar {
public:
    MiniChatPlace();

    /// It is seen where it is wished, once the chat is open to the player.
    void checkIsShow(bool show);

private:
    bool wished_ = false;
};
