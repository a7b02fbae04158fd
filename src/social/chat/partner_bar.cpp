#include "social/chat/partner_bar.h"

#include <algorithm>

#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/text_entry.h"
#include "engine/button.h"
#include "engine/list.h"
#include "social/chat/chat_ctrl.h"

namespace {

struct PartnerItem {
    static constexpr auto kTemplate = "item_sl";
    Widget* root;
    PlayerIconNode* head;
    Node *chosen, *dot;
    Label* name;
    Button* end_talk;
    void bind(Binder& b) {
        b.self(root)("head", head)("Image_kuang", chosen)("Image_hd", dot)("Label_name", name)("Button_rem", end_talk);
    }

    void show(int64_t partner) {
        const FriendsInfoStruct* card = player_cards().find(partner);
        if (!card) return;
        head->updateView(head_of(*card));
        name->set_text(plain_line(card->mStrNick));
    }
};

}  // namespace

void PartnerBar::name_rows(Binder& b) { b.row<PartnerItem>(); }

PartnerBar::PartnerBar(List& list, std::function<void(int64_t)> on_touch)
    : list_(list), on_touch_(std::move(on_touch)) {
    listen(CHAT_UNREAD, [this] { show_marks(); });
}

void PartnerBar::addNewPrivatePlayer(int64_t partner) {
    insert(partner, 0);
    player_cards().want({partner}, MSG_CHAT_S2C_5008, CHAT_PRIVATE);
}

void PartnerBar::append(const std::vector<int64_t>& partners) {
    for (const int64_t partner : partners) insert(partner, partners_.size());
}

void PartnerBar::insert(int64_t partner, size_t place) {
    if (partner <= 0 || std::ranges::find(partners_, partner) != partners_.end()) return;
    partners_.insert(partners_.begin() + static_cast<std::ptrdiff_t>(place), partner);
    PartnerItem& item = list_.add_row<PartnerItem>(static_cast<int>(place));
    item.show(partner);
    item.root->listen(PLAYER_CARDS, [&item, partner] { item.show(partner); });
    item.root->on_click([this, partner] {
        if (partner != selected_) on_touch_(partner);
    });
    item.end_talk->on_click([partner] { get_chat_ctrl().sendChatPrivateRemMsg(partner); });
    show_marks();
}

void PartnerBar::drop(int64_t partner) {
    const auto found = std::ranges::find(partners_, partner);
    if (found == partners_.end()) return;
    list_.remove_row(static_cast<int>(found - partners_.begin()));
    partners_.erase(found);
}

void PartnerBar::select(int64_t partner) {
    selected_ = partner;
    show_marks();
    list_.jump_to(static_cast<int>(std::ranges::find(partners_, partner) - partners_.begin()), 0.5f);
}

void PartnerBar::show_marks() {
    for (size_t i = 0; i < partners_.size(); ++i) {
        PartnerItem& item = static_cast<RowNode<PartnerItem>*>(list_.row(static_cast<int>(i)))->row;
        item.chosen->set_visible(partners_[i] == selected_);
        item.dot->set_visible(get_chat_ctrl().getChatPrivateUnreadNum(partners_[i]) > 0);
    }
}
