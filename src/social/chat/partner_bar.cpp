#include "social/chat/partner_bar.h"

#include <algorithm>
#include <set>

#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "engine/button.h"
#include "social/chat/chat_ctrl.h"

namespace {

struct PartnerItem {
    static constexpr auto kTemplate = "item_sl";
    Widget* root;
    PlayerIconNode* head;
    Node *somebody, *nobody, *chosen, *dot;
    Label* name;
    Button* end_talk;
    void bind(Binder& b) {
        b.self(root)("head", head)("somebody", somebody)("Image_jia", nobody)("Image_kuang", chosen)("Image_hd", dot);
        b("Label_name", name)("Button_rem", end_talk);
    }

    void show(int64_t partner, bool selected) {
        const FriendsInfoStruct* card = player_cards().find(partner);
        head->set_visible(card);
        if (card) head->updateView(head_of(*card));
        name->set_text(card ? plain_line(card->mStrNick) : "");
        chosen->set_visible(selected);
        dot->set_visible(get_chat_ctrl().getChatPrivateUnreadNum(partner) > 0);
    }
};

}  // namespace

void PartnerBar::name_rows(Binder& b) { b.row<PartnerItem>(); }

/// Behind the last one it says how to get more.
PartnerBar::PartnerBar(Node& place, std::function<void(int64_t)> on_touch) : on_touch_(std::move(on_touch)) {
    const auto show = [this](PartnerItem& item, int index) {
        const int64_t partner = index < std::ssize(partners_) ? partners_[static_cast<size_t>(index)] : 0;
        item.somebody->set_visible(partner > 0);
        item.nobody->set_visible(partner == 0);
        item.root->on_click([this, partner] {
            if (partner > 0 && partner != selected_) on_touch_(partner);
        });
        item.end_talk->on_click([partner] { get_chat_ctrl().sendChatPrivateRemMsg(partner); });
        item.show(partner, partner == selected_);
    };
    table_ = &add_row_table<PartnerItem>(place, show, 4, Direction::Horizontal);
    listen(CHAT_UNREAD, [this] { table_->refill(); });
    listen(PLAYER_CARDS, [this] { table_->refill(); });
    show_all();
}

void PartnerBar::show_all() { table_->updateView(static_cast<int>(partners_.size()) + 1); }

void PartnerBar::addNewPrivatePlayer(int64_t partner) {
    if (partner <= 0) return;
    if (std::ranges::find(partners_, partner) == partners_.end()) {
        partners_.insert(partners_.begin(), partner);
        show_all();
    }
    player_cards().want({partner}, MSG_CHAT_S2C_5008, CHAT_PRIVATE);
}

void PartnerBar::append(const std::vector<int64_t>& partners) {
    std::set<int64_t> known(partners_.begin(), partners_.end());
    for (const int64_t partner : partners) {
        if (partner > 0 && known.insert(partner).second) partners_.push_back(partner);
    }
    show_all();
}

void PartnerBar::drop(int64_t partner) {
    std::erase(partners_, partner);
    show_all();
}

void PartnerBar::select(int64_t partner) {
    selected_ = partner;
    table_->refill();
    table_->jumpToIndex(static_cast<int>(std::ranges::find(partners_, partner) - partners_.begin()));
}
