// Gifts of the server's making: a ladder for each hero who grows, or one shelf of materials.

#include <algorithm>
#include <array>

#include "base/game_text.h"
#include "common/cells/reward_row.h"
#include "common/hub/red_dot.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "engine/theme.h"
#include "gifts/gift_list.h"
#include "gifts/parts/frame.h"
#include "gifts/records/dynamic_gifts.h"
#include "gifts/windows.h"
#include "purchase/price.h"
#include "tables/display_res.h"
#include "tables/gifts/ids.h"
#include "tables/hero_grade.h"
#include "tables/item_kinds.h"
#include "tables/unit.h"

namespace {

struct MaterialLook {
    const char *bRes, *colour;
    int32_t heroID;
};
constexpr std::array<MaterialLook, 2> showRes{
    {{"libao/XS_BJ04.png", "fire", 1302}, {"libao/XS_BJ03.png", "royal", 1105}}};

template <class Rune>
std::vector<Reward> rewards_in(const GiftContents<Rune>& contents) {
    std::vector<Reward> all;
    const auto add = [&all](const auto& things, PoolKind kind) {
        for (const auto& thing : things) {
            if (thing.mCfgID > 0) all.push_back({ItemDT{thing.mCfgID, thing.mCount, kind}});
        }
    };
    for (const GiftHero& hero : contents.mHeroes) {
        if (hero.mLogicID > 0) all.push_back({HeroDT{.mCfgID = hero.mLogicID, .mColor = hero.mQa}});
    }
    add(contents.mItems, POL_NONE);
    add(contents.mRunes, POL_RUNE);
    add(contents.mArtifacts, POL_ARTI);
    add(contents.mRelics, POL_RELI);
    return all;
}

const JXUnitDT* hero_of_gift(const DynamicGift& gift) { return get_unit_data(number_at(gift.mCdParams, 0)); }

std::string growth_title(const DynamicGift& gift, bool first) {
    const JXUnitDT* hero = hero_of_gift(gift);
    if (!hero) return gift.mName;
    const std::string& name = hero->get_unit_title();
    const int32_t value = number_at(gift.mCdParams, 1);
    if (gift.mCdType == GIFT_FOR_LEVEL) return format_game_text(1609, "%s达到%d级", {name, value});
    const HeroGrade* grade = gift.mCdType == GIFT_FOR_GRADE ? get_grade_of(value) : nullptr;
    if (!grade) return gift.mName;
    return first ? format_game_text(1607, "获得%s的%s", {grade->mNameGrade, name})
                 : format_game_text(1608, "%s品质达到%s", {name, grade->mNameGrade});
}

struct DynamicGiftRow {
    static constexpr auto kTemplate = "item1";
    Label *title, *left, *list_price, *unlock;
    RewardRow *free, *paid;
    Button* button;
    float own_height = 0;
    void bind(Binder& b) {
        b("Label_day", title)("Label_buy", left)("Label_yj", list_price)("txt_unlock", unlock);
        b("free", free)("paid", paid)("Button_get", button);
    }

    /// Only as wide as its cells, as far as there is room, so that the paid part follows the free one.
    static void show_part(RewardRow& row, const std::vector<Reward>& rewards, size_t room, NodeState mark) {
        const float side = row.size().h, cells = static_cast<float>(std::clamp<size_t>(rewards.size(), 1, room));
        row.set_visible(!rewards.empty());
        row.set_size({cells * (side + 12) - 11, side});
        row.set_state(mark);
        row.show(rewards);
        if (mark == NS_LOCK) show_small_locks(row);
    }

    void show(const DynamicGift& gift, const Purchase& offer, bool running) const {
        const DynamicGiftState state(gift);
        const bool sold = state.price > 0, claims = state.free_left > 0;
        const bool paid_out = sold ? state.paid_left == 0 : state.is_done();
        const auto for_free = rewards_in(gift.mFreeItems);
        show_part(*free, for_free, 2, claims ? NS_NORMAL : NS_GOT);
        show_part(*paid, rewards_in(gift.mPaidItems), 5 - std::min<size_t>(for_free.size(), 2),
                  paid_out                              ? NS_GOT
                  : !state.unlocked || (sold && claims) ? NS_LOCK
                                                        : NS_NORMAL);
        left->set_text(
            format_game_text(1606, "限购%d次", {sold && gift.mMaxTimes > 0 ? state.paid_left : state.free_left}));
        unlock->set_visible(sold && claims);  // what the locked part will cost
        show_price(*unlock, offer, format_game_text("Oth102", "%d元解锁", {state.price}));
        const std::string words = !claims ? get_game_text(1901, "已领取")
                                  : sold  ? get_game_text(1902, "领取")
                                          : get_game_text(1323, "免费");
        show_offer_button(*button, words, claims && !sold, running && state.unlocked && !state.is_done());
        if (sold && !claims) show_price(*button, offer);
    }
};

struct GrowthHeroButton {
    static constexpr auto kTemplate = "img_btn";
    Widget *whole, *glow;
    Image *head, *ring;
    Label* name;
    void bind(Binder& b) { b.self(whole)("Image_23", glow)("Image_60", head)("Image_66_0", ring)("btn_name", name); }

    void show(const JXUnitDT* hero, bool chosen) const {
        if (hero && hero->get_unit_res()) head->set_picture(hero->get_unit_res()->get_head_icon());
        name->set_text(hero ? hero->get_unit_title() : "");
        name->set_color(theme_color(chosen ? "sun" : "mist"));
        ring->set_picture(chosen ? "libao/YX_DT_xuanZ01.png" : "libao/YX_DT_xuanZ02.png");
        glow->set_visible(chosen);
    }
};

struct DynamicGiftsLayout {
    static constexpr auto kLayout = "gifts/ActDynamicGiftUI";
    GiftFrame frame;
    Widget *figure, *bar;
    List *heroes, *growth, *materials;
    void bind(Binder& b) {
        b("frame", frame)("Image_16", figure)("Image_btns", bar)("ListView_btn", heroes).row<GrowthHeroButton>();
        b("ListView_1", growth)("ListView_2", materials).row<DynamicGiftRow>();
    }
};

class DynamicGiftMainUI : public QVBaseUI {
public:
    explicit DynamicGiftMainUI(DynamicGiftType type) : ui_(load<DynamicGiftsLayout>()), actType(type) {
        ui_.bar->set_visible(is_growth());
        ui_.growth->set_visible(is_growth());
        ui_.materials->set_visible(!is_growth());
        ui_.frame.keep_stock_below(list());
        dress();
        ui_.frame.show_balance();
        listen(EVN_DYNAMIC_GIFTS, [this](const int32_t& action) {
            if (is_growth()) show_hero_buttons();
            if (!shown_ || shown_->mActID == action) updateSubView();
        });
        listen(EVN_GIFT_LIST, [this] { updateSubView(); });
        updateSubView();
        if (getDynamicGiftList(actType).empty()) sendDynamicGiftListMsg();
    }

private:
    bool is_growth() const { return actType == DYNAMIC_GIFT_HERO; }
    List& list() const { return is_growth() ? *ui_.growth : *ui_.materials; }

    void dress() {
        if (is_growth())
            return ui_.frame.dress(
                {"libao/head_growth.png", "wine", get_game_text(2109, "成长礼包"), "英雄每进一步，都有一份贺礼"});
        const auto actions = getDynamicGiftList(actType);
        const MaterialLook& look = showRes[!actions.empty() && actions.front().mShowType == 2];
        ui_.frame.dress(
            {look.bRes, look.colour, get_game_text(2110, "材料礼包"), actions.empty() ? "" : actions.front().mActName});
        show_figure(*ui_.figure, look.heroID);
    }

    /// Those whose gifts have come.
    std::vector<DynamicActivity> actions() const {
        auto all = getDynamicGiftList(actType);
        std::erase_if(all, [](const DynamicActivity& action) { return !getDynamicGiftDataByActID(action.mActID); });
        return all;
    }

    void show_hero_buttons() {
        const auto all = actions();
        const auto show = [this, all](size_t place) {
            const int32_t id = all[place].mActID;
            const GrowthHeroButton& button = row_at<GrowthHeroButton>(*ui_.heroes, place);
            button.show(get_unit_data(hero_of_action(id)), shown_ && shown_->mActID == id);
            button.whole->on_click([this, id] { updateSubView(id); });
            update_red_func2(*button.ring, RID_GIFT_604911, id);
        };
        fill_list(*ui_.heroes, all.size(), show, 0, all.size());
    }

    /// The wanted action, or the one that is shown, or the first.
    void updateSubView(std::optional<int32_t> wanted = {}) {
        const auto all = actions();
        if (all.empty()) return updateListView();
        const int32_t before = shown_ ? shown_->mActID : 0;
        const auto found = std::ranges::find(all, wanted.value_or(before), &DynamicActivity::mActID);
        shown_ = found == all.end() ? all.front() : *found;
        if (shown_->mActID != before) {
            list().clear();
            first_open_ = 0;
            if (is_growth()) {
                show_hero();
            } else {
                dress();
            }
        }
        ui_.frame.count_to_end(shown_->mEndTime, [this] { updateListView(); });
        updateListView();
    }

    void show_hero() {
        const JXUnitDT* hero = get_unit_data(hero_of_action(shown_->mActID));
        show_figure(*ui_.figure, hero ? hero->mUnitResID : 0);
        show_hero_buttons();
    }

    void updateListView() {
        if (!shown_) return;
        const std::vector<DynamicGift> gifts = *getDynamicGiftDataByActID(shown_->mActID);
        const auto open =
            std::ranges::find_if(gifts, [](const auto& gift) { return !DynamicGiftState(gift).is_done(); });
        const int first = open == gifts.end() ? 0 : static_cast<int>(open - gifts.begin());
        const bool jumps = std::exchange(first_open_, first) != first && first >= 3;
        const auto show = [=, this](size_t place) {
            share_height(list(), place, gifts.size(), row_at<DynamicGiftRow>(list(), place).own_height);
            show_gift(gifts[place], place);
            if (jumps && place + 1 == gifts.size()) list().jump_to(first);
        };
        fill_list(list(), gifts.size(), show, 0.03);
    }

    void show_gift(const DynamicGift& gift, size_t place) {
        const DynamicGiftRow& row = row_at<DynamicGiftRow>(list(), place);
        row.title->set_text(is_growth() ? growth_title(gift, place == 0) : gift.mName);
        row.list_price->set_visible(!is_growth() && gift.mShowPrice > 0);
        const Purchase offer = offer_of(gift);
        const int32_t list_price = gift.mShowPrice / 100;
        show_full_price(*row.list_price, offer, list_price, format_game_text(1619, "原价: %d元", {list_price}));
        row.show(gift, offer, checkIsOpenDTGift(*shown_));
        row.button->on_click([this, gift, offer] { onClickGetBtn(gift, offer); });
    }

    Purchase offer_of(const DynamicGift& gift) const {
        const JXUnitDT* hero = is_growth() ? hero_of_gift(gift) : nullptr;
        const std::string name = hero ? format_text("%s成长礼包", {hero->get_unit_title()}) : gift.mName;
        return {
            .product = gift.mGiftID, .price = DynamicGiftState(gift).price, .name = name.empty() ? "动态礼包" : name};
    }

    void onClickGetBtn(const DynamicGift& gift, const Purchase& offer) {
        const DynamicGiftState state(gift);
        if (!checkIsOpenDTGift(*shown_) || state.is_done()) return;
        if (!state.unlocked) return show_pop_tips(growth_title(gift, false) + "后开启");
        if (state.free_left > 0) return void(claiming_.send(JexMsgDTGiftGetMsg{shown_->mActID, gift.mGiftID}));
        JexSendMsgToS(JexMsgDTGiftDataMsg{shown_->mActID});  // the server sets its price, and may have raised it
        buy_mall_gift(offer);
    }

    DynamicGiftsLayout ui_;
    DynamicGiftType actType;
    std::optional<DynamicActivity> shown_;
    int first_open_ = 0;  // the list goes there whenever it is another gift
    RequestButton claiming_{{}};
};

}  // namespace

void createDynamicGiftView(DynamicGiftType actType) { open_one<DynamicGiftMainUI>(actType); }
