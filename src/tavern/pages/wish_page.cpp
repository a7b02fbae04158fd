#include "app/sounds.h"
#include "base/game_text.h"
#include "base/random.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "common/kit/markup.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "player/hand_downs.h"
#include "purchase/haste.h"
#include "purchase/vip.h"
#include "tables/item.h"
#include "tables/item_pool.h"
#include "tables/module_rules.h"
#include "tables/tavern/ids.h"
#include "tavern/draw.h"
#include "tavern/pages/pieces.h"
#include "tavern/pages/window.h"
#include "tavern/state.h"

namespace {

constexpr double kFlyIn = 0.5;
constexpr int32_t kCrackSound = 2031005;

struct BallLayout {
    static constexpr auto kLayout = "tavern/PubWishAnimUI";
    Widget *ball, *hint;
    Node* full;
    void bind(Binder& b) { b("Image_qiu", ball)("full", full)("hint", hint); }
};

/// The ball, full of a wish. It waits for the player's touch, cracks twice, and lets the rewards out.
class PubWishAnimUI : public BaseNode {
public:
    explicit PubWishAnimUI(DrawnRewards& drawn) : ui_(load<BallLayout>()), reveal_(drawn.hold_for(*this)) {
        add_touch_layout(false);
        layout().set_visible(false);
        after(kFlyIn, [this] { layout().set_visible(true); });
        ui_.ball->on_touch([this](const Touch& touch) {
            if (touch.phase == TouchPhase::Began && ui_.hint->visible()) burst();
        });
    }

private:
    void burst() {
        ui_.hint->set_visible(false);
        play_sfx_audio(kCrackSound);
        play_once_on(*ui_.ball, "XLD_baodian", "animation", "next", [this] { crack(); }).set_scale(3.5f);
    }
    void crack() {
        play_once_on(*ui_.ball, "J_DSJzha", "zhakai", "next", [this] {
            ui_.full->set_visible(false);
            Skeleton& second = play_once_on(*ui_.ball, "J_DSJzha", "zhakai", "next2", reveal_);
            second.set_scale({-1, 1});
            second.on_complete([this](const std::string&) { remove(); });
        });
    }

    BallLayout ui_;
    std::function<void()> reveal_;
};

struct Bubble {
    Image* picture;
    ItemNode* thing;
    Skeleton* ring;
    void bind(Binder& b) { b("", picture)("thing", thing)("ring", ring); }

    void show(const ItemPoolsCsv* entry) {
        const float way = LCRandAB(0, 1) == 0 ? 20 : -20;
        picture->run(repeat_forever(sequence({move_by(3, {0, way}), wait(0.5), move_by(3, {0, -way}), wait(0.5)})));
        if (!entry) return thing->clear();
        thing->updateView({entry->mRewardID, entry->mRewardNum});
        thing->isCanClick(true);
        const JXItemCsv* item = get_item_of(entry->mRewardID);
        if (!item) return;

        static constexpr const char* kColours[] = {"lv", "lan", "zi", "cheng", "hong"};
        const int32_t colour = std::clamp((item->mItemColor - 1) / 2, 0, 4);
        picture->set_picture(std::string("pub/JG_") + kColours[colour] + "qipao.png");
        ring->setAnimation(0, colour >= 3 ? kColours[colour] : "lvlanzi", true);
        ring->set_visible(true);
    }
};

struct WishLayout {
    static constexpr auto kLayout = "tavern/PubWish";
    std::array<Bubble, 9> bubbles;
    WishSlot wished;
    Widget *ball, *counts, *closed, *prompt;
    Label *by_coins, *by_gems;
    RichText* condition;
    Button *choose, *rules;
    DrawButton one, ten;
    void bind(Binder& b) {
        for (size_t i = 0; i < bubbles.size(); ++i) b("icon_bg" + std::to_string(i + 1), bubbles[i]);
        b("Image_icon", wished)("Image_qiu", ball)("counts", counts)("Image_op", closed)("opRichText", condition);
        b("Image_tip2/Label_tip1", by_coins)("Image_tip3/Label_tip1", by_gems)("sel_log", prompt);
        b("Button_sel", choose)("Button_tip", rules)("Button_one", one)("Button_ten", ten);
    }
};

/// The well, with what it may give floating above it.
class PubWishView : public PubPage {
public:
    PubWishView();

private:
    void updateView();
    void update_counts();
    void choose_hero();
    void wish(int32_t count, const DrawPrice& shown);
    void updatePubWishResult(DrawnRewards& drawn);
    void fly_in(const Node& from, Owned<Node> twin);

    WishLayout ui_;
    DrawPrice one_, ten_;
    Weak<PubWishAnimUI> result_;
    RequestButton wishing_{{ui_.one.button, ui_.ten.button}};
};

PubWishView::PubWishView() : ui_(load<WishLayout>()) {
    const auto& pool = getPubWishRewardTbl();
    for (size_t i = 0; i < ui_.bubbles.size(); ++i) ui_.bubbles[i].show(i < pool.size() ? pool[i] : nullptr);
    ui_.wished.hero->isCanClick(true);
    ui_.wished.slot->on_click([this] { choose_hero(); });
    ui_.choose->on_click([this] { choose_hero(); });
    ui_.rules->on_click([] { openRuleDescView(SID_PUB_WISH); });
    ui_.one.button->on_click([this] { wish(RECRUIT_ONE, one_); });
    ui_.ten.button->on_click([this] { wish(RECRUIT_TEN, ten_); });
    PLAY_WISH.answer([page = Weak(this)](DrawnRewards& drawn) {
        if (page) page->updatePubWishResult(drawn);
    });
    on_purse_change(*this, [this] { updateView(); });
    listen(EVN_VIP_DATA, [this] { updateView(); });
    updateView();
    wishing_.resume(JexMsgRecruit::kId);
}

void PubWishView::updateView() {
    const int32_t wished = pub_model().getPubSelHero(PUB_WISH);
    ui_.wished.show(wished);
    ui_.wished.slot->set_touch_enabled(wished <= 0);
    ui_.prompt->set_visible(checkIsOpen(PUB_WISH) && wished <= 0 && pub_model().getWishSelLog());

    one_ = wish_price(RECRUIT_ONE), ten_ = wish_price(RECRUIT_TEN);
    for (auto [button, price] : {std::pair{ui_.one, one_}, {ui_.ten, ten_}}) {
        button.button->set_grey(!price.can_pay);
        button.show_price(price);
        button.button->set_visible(!result_);
    }
    update_counts();
}

void PubWishView::update_counts() {
    const bool open = checkIsOpen(PUB_WISH);
    const WishLimits limits = wish_limits();
    ui_.counts->set_visible(open && !result_);
    ui_.by_coins->set_text(format_text(get_game_text(33000019, "今日已许愿: %d/%d次"),
                                       {pub_model().getRecruitNum(PUB_WISH), limits.items}));
    ui_.by_gems->set_text(format_text("今日钻石已许愿: %d/%d次", {pub_model().getGemDrawNum(PUB_WISH), limits.gems}));

    ui_.closed->set_visible(!open);
    const std::string condition =
        format_text("主线通关<#e8ff93>[%d/%d]<!>关，或达到名望特权<#e8ff93>[%d/%d]<!>级开启",
                    {get_battle_bag().get_main_cur_wave(), module_opens_at(SID_PUB_WISH, RULE_ID_12).value_or(0),
                     VIP_LEVEL.ask(), wishes_from_vip()});
    ui_.condition->set(read_tags(condition, theme_text("name")));
}

void PubWishView::choose_hero() {
    pub_model().setWishSelLog(false);
    ui_.prompt->set_visible(false);
    createPubSelView(PUB_WISH);
}

void PubWishView::wish(int32_t count, const DrawPrice& shown) {
    if (!shown.can_pay) return show_pop_tips("道具不足无法许愿");
    if (pub_model().getGemDrawNum(PUB_WISH) > wish_limits().gems) return show_pop_tips("今日钻石许愿次数已用完");
    if (shown.cost.mCfgID == ITM_MY_GEMS && is_hasty()) return;
    onPubRecurit({PUB_WISH, count}, true, wishing_);
}

void PubWishView::updatePubWishResult(DrawnRewards& drawn) {
    if (!shown() || result_) return;
    for (const Bubble& bubble : ui_.bubbles) fly_in(*bubble.picture, create_com_node_item(bubble.thing->getItemData()));
    fly_in(*ui_.wished.slot, create_com_node_hero(ui_.wished.hero->getData()));

    Node& window = *parent()->parent();  // above its bars, which rest meanwhile
    result_ = &window.add(make_node<PubWishAnimUI>(drawn), 100);
    result_->attach_exit_call([page = Weak(this)] {
        if (page) page->after(0, [page] { page->updateView(); });
    });
    updateView();
}

void PubWishView::fly_in(const Node& from, Owned<Node> twin) {
    const auto middle = [this](const Node& node) {
        return from_world(node.to_world({node.size().w / 2, node.size().h / 2}));
    };
    Node& flying = add(std::move(twin), 100);
    flying.set_anchor({0.5, 0.5});
    flying.set_position(middle(from));
    flying.set_scale(0.4f);
    flying.run(sequence(
        {parallel({ease_back_in(move_to(kFlyIn, middle(*ui_.ball))), scale_to(kFlyIn, 0.6f)}), remove_self()}));
}

}  // namespace

Owned<PubPage> make_wish_page() { return make_node<PubWishView>(); }
