#include "common/cells/player_row.h"

#include "base/server_name.h"
#include "base/text.h"
#include "base/times.h"
#include "common/hub/player_cards.h"
#include "common/kit/text_entry.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "player/battle_bag.h"

HeadDT head_of(std::string_view icon, std::string_view frame) {
    const HeadDT usual;
    return {.mCfgID = static_cast<int32_t>(to_integer(icon).value_or(usual.mCfgID)),
            .mFrameId = static_cast<int32_t>(to_integer(frame).value_or(usual.mFrameId))};
}

HeadDT head_of(const FriendsInfoStruct& card) {
    return {.mCfgID = card.mIcon, .mFrameId = head_of({}, card.mFrame).mFrameId, .mLv = card.mUserLv};
}

HeadDT own_head() {
    const BatOBJBag& bag = get_battle_bag();
    return {.mCfgID = bag.mIconUrl, .mFrameId = bag.mFrameUrl, .mLv = bag.mPlyLvl};
}

std::string name_of(const FriendsInfoStruct& card) {
    const std::string server = make_svr_name(card.mUid);
    return plain_line(card.mStrNick) + (server.empty() ? "" : " " + server);
}

void PlayerRow::bind(Binder& b) {
    b.self(root)("IconNode", head)("Label_name", name)("Label_power", power)("Label_line", line);
}

void PlayerRow::show(int64_t player) {
    if (const FriendsInfoStruct* card = player_cards().find(player)) {
        show(*card);
    } else {
        head->updateView({});
        head->setUserUID(player);
        head->setIsCanClick(true);
        for (Label* text : {name, power, line}) text->set_text("…");
    }
    root->listen(PLAYER_CARDS, [this, player](const CardNews& news) {
        if (news.has(player)) show(*player_cards().find(player));
    });
}

void PlayerRow::show(const FriendsInfoStruct& card) {
    head->updateView(head_of(card));
    head->setUserUID(card.mUid);
    head->setIsCanClick(true);
    name->set_text(name_of(card));
    power->set_text(get_num_show_by_type(static_cast<double>(card.mPower), power_style));
    line->set_text(get_off_line_str(card.mOffLineTime));
    line->set_color(theme_text(card.mOffLineTime <= 0 ? "good" : "note").color);
}
