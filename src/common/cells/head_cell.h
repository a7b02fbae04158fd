#pragma once

#include <string_view>

#include "app/view.h"
#include "base/hand_down.h"
#include "common/cells/cell_kinds.h"

class Image;
class Label;

/// How a player wants to be seen.
struct HeadDT {
    int32_t mCfgID = 1101;     // the unit whose head it is
    int32_t mFrameId = 10001;  // round it
    int32_t mLv = 0;
};

/// A player's round picture wherever players are listed. In layouts it is a widget: {"kind": "player_icon"}.
class PlayerIconNode : public BaseNode {
public:
    PlayerIconNode();

    void updateView(const HeadDT& head);
    void setHeadTexture(int32_t unit);
    void showDefaultView();  // nobody's head
    void clearPlayerInfo();  // a place where nobody is
    void showLvInfo(bool show);
    Image& getHeadFrame() { return *frame_; }

    /// Whose card a touch opens.
    void setUserUID(int64_t player) { player_ = player; }
    void setIsCanClick(bool on);

private:
    Image *head_ = nullptr, *frame_ = nullptr, *badge_ = nullptr;
    Label* level_ = nullptr;
    int64_t player_ = 0;
};

Owned<PlayerIconNode> create_empty_player_icon();
Owned<PlayerIconNode> create_player_icon(int32_t unit, int32_t frame, int64_t player = 0, bool clickable = false);

/// Somebody who says why a whole screen is empty. Small lists have the kit's "empty_hint".
Owned<Node> create_content_empty(std::string_view text = "这里还什么都没有");

/// Opens the card of a player whose picture was touched.
inline constexpr HandDown<void(int64_t player)> SHOW_PLAYER_INFO;
