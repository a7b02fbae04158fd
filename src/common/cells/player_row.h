#pragma once

#include "base/numbers.h"
#include "common/cells/head_cell.h"
#include "engine/layout.h"

struct FriendsInfoStruct;

/// Faces as messages name them: what is no number is the usual head, or the usual frame.
HeadDT head_of(std::string_view icon, std::string_view frame = {});
HeadDT head_of(const FriendsInfoStruct& card);
HeadDT own_head();

/// "小明", or "小明 [S12]" for somebody of another server; whatever the name holds, it is one short line.
std::string name_of(const FriendsInfoStruct& card);

/// The kit's "player_row": face, name, power and when the player was last seen. A touch on the face opens his card.
/// A list adds its own buttons, and holds this in its row type:
///
///     "member": {"kind": "player_row", "widgets": [{"kind": "button", "name": "btn_expel", …}]}
///     void bind(Binder& b) { player.bind(b); b("btn_expel", expel); }
struct PlayerRow {
    Widget* root;
    PlayerIconNode* head;
    Label *name, *power, *line;
    NumShowType power_style = NUM_SHOW_TYPE2;
    void bind(Binder& b);

    /// From the cache of cards, now or as soon as the card comes; the list asks for it.
    void show(int64_t player);
    void show(const FriendsInfoStruct& card);
};
