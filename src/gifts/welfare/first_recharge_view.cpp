#include <algorithm>

#include "app/bubble.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/guide/guide.h"
#include "common/kit/names.h"
#include "common/kit/table_nodes.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "gifts/events.h"
#include "gifts/menu_news.h"
#include "gifts/welfare/first_recharge.h"
#include "gifts/welfare/welfare.h"
#include "hero/details.h"
#include "purchase/price.h"
#include "tables/activity/welfare.h"
#include "tables/display_res.h"
#include "tables/gifts/ids.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/unit.h"

namespace {

/// The first hero among an offer's rewards, whole or in fragments.
std::optional<HeroDT> featured_hero(const FirstRechargeOffer& offer) {
    for (const ActCsvFirstRecharge* day : offer) {
        for (const auto& gain : day->mReward) {
            if (gain.is_hero) return HeroDT{.mCfgID = gain.id, .mColor = gain.value};
            if (const JXItemCsv* item = get_item_of(gain.id); item && item->is_hero_frag())
                return HeroDT{.mCfgID = item->get_frag_unit(), .mColor = item->mItemLv};
        }
    }
    return {};
}

const ActCsvFirstRecharge* first_day_in(const FirstRechargeOffer& offer, RewardState state) {
    const auto day =
        std::ranges::find(offer, state, [](const auto* row) { return get_first_recharge_state(row->mID); });
    return day == offer.end() ? nullptr : *day;
}

/// "紫色", but "紫+1".
std::string grade_in_words(const HeroGrade& grade) {
    const bool is_plain = grade.mGradeName.find('+') == std::string::npos;
    return grade.mGradeName + (is_plain ? "色" : "");
}

struct RechargeDay {
    Widget* slot;
    Label* name;
    RewardRow* rewards;
    void bind(Binder& b) { b.self(slot)("Label_day", name)("rewards", rewards); }

    void show(const ActCsvFirstRecharge& row, int32_t number) const {
        constexpr size_t kMostShown = 2;
        name->set_text(format_game_text("Oth112", "第%d天领取", {number}));
        std::vector<Reward> shown;
        for (const auto& gain : row.mReward) {
            if (shown.size() == kMostShown) break;
            shown.push_back(gain.is_hero ? Reward{HeroDT{.mCfgID = gain.id, .mColor = gain.value}}
                                         : Reward{ItemDT{gain.id, gain.value}});
        }
        const RewardState state = get_first_recharge_state(row.mID);
        rewards->set_state(state == REWARD_TAKEN ? NS_SELELCT : NS_NORMAL);
        rewards->show(shown);
        for (int i = 0; Cell* cell = rewards->cell(i); ++i) cell->showAnimKuang(state == REWARD_READY);
    }
};

struct RechargeTab {
    Button* button;
    Widget *chosen, *dot;
    Label* name;
    void bind(Binder& b) { b("", button)("Image_30", chosen)("dot", dot)("btn_name", name); }

    void show(const FirstRechargeOffer& offer, bool current) const {
        name->set_text(format_game_text("Oth113", "%d元赠礼", {get_gift_price(offer.front()->mGiftID)}));
        name->set_color(theme_color(current ? "ink" : "lilac"));
        chosen->set_visible(current);
        button->set_touch_enabled(!current);
        dot->set_visible(first_day_in(offer, REWARD_READY));
    }
};

struct FirstRechargeLayout {
    static constexpr auto kLayout = "welfare/ActFirstRechargeView";
    Image *ground, *race;
    Node* stage;
    Label *promise, *hero_name, *held;
    Widget* balance;
    std::array<RechargeDay, 3> days;
    std::array<RechargeTab, 2> tabs;
    Button* details;
    ClaimButton* get;
    void bind(Binder& b) {
        b("Image_1", ground)("promise", promise)("Image_race", race)("stage", stage)("hero_name", hero_name);
        b("item_{n}", days)("btn_{n}", tabs)("Button_det", details)("Button_get", get)("balance", balance);
        b("txt_balance", held);
    }
};

class FirstRecharge : public BaseTip {
public:
    explicit FirstRecharge(int32_t offer) : ui_(load<FirstRechargeLayout>()) {
        for (size_t i = 0; i < ui_.tabs.size(); ++i) {
            ui_.tabs[i].button->set_visible(i < offers_.size());
            ui_.tabs[i].button->on_click([this, i] { show_offer(i); });
        }
        ui_.details->on_click([this] {
            if (hero_) showHeroDetail(*hero_);
        });
        show_balance(*ui_.balance, *ui_.held);
        if (offers_.empty()) return;
        listen(EVN_FIRST_PAY, [this] { updateView(); });
        show_offer(offer == 2 && offers_.size() > 1 ? 1 : 0);
        ask_menu_news(SID_SCHD);
    }

private:
    void show_offer(size_t place) {
        shown_ = place;
        ui_.ground->set_picture("activity/sctj/SC_bg" + std::to_string(place + 1) + ".png");
        hero_ = featured_hero(offers_[place]);
        show_hero(hero_ ? get_unit_data(hero_->mCfgID) : nullptr);
        updateView();
    }

    void show_hero(const JXUnitDT* unit) {
        add_base_tip3(ui_.race, unit ? get_race_name_with_id(unit->mUnitRace) : get_game_text(23000088, "未知"));
        ui_.hero_name->set_text(unit ? unit->get_unit_name() : "");
        const HeroGrade* grade = unit ? get_grade_of(hero_->mColor, unit->get_unit_grade_type()) : nullptr;
        ui_.promise->set_text("首充即送\n" + (grade ? grade_in_words(*grade) : "") + "英雄");
        ui_.stage->remove_children();
        if (!unit) return;
        ui_.race->set_picture(unit->get_race_res());
        const JXRWuCsv* look = unit->get_unit_res();
        if (Owned<Skeleton> figure = look ? create_view_anima(*look) : nullptr) ui_.stage->add(std::move(figure));
    }

    void updateView() {
        for (size_t i = 0; i < std::min(offers_.size(), ui_.tabs.size()); ++i)
            ui_.tabs[i].show(offers_[i], i == shown_);
        const FirstRechargeOffer& offer = offers_[shown_];
        for (size_t i = 0; i < ui_.days.size(); ++i) {
            ui_.days[i].slot->set_visible(i < offer.size());
            if (i < offer.size()) ui_.days[i].show(*offer[i], static_cast<int32_t>(i + 1));
        }
        show_button(offer);
    }

    void show_button(const FirstRechargeOffer& offer) {
        ui_.get->set_visible(is_first_recharge_known());
        if (const ActCsvFirstRecharge* waiting = first_day_in(offer, REWARD_READY)) {
            ui_.get->claims_by(JexMsgRechargeGiftGetMsg{waiting->mID});
            return ui_.get->show(Claim::Ready);
        }
        if (first_day_in(offer, REWARD_TAKEN)) return ui_.get->show(Claim::Taken);
        const Purchase gift{.product = offer.front()->mGiftID};
        ui_.get->on_go([gift] { buy_mall_gift(gift); });
        ui_.get->show(Claim::Go);
        show_price(*ui_.get, gift, format_game_text("Oth114", "%d元激活", {gift.yuan()}));
        ui_.get->set_picture("kit/button_orange.png");
    }

    FirstRechargeLayout ui_;
    std::vector<FirstRechargeOffer> offers_ = cfg_first_recharge_data();
    size_t shown_ = 0;
    std::optional<HeroDT> hero_;
};

}  // namespace

void create_view_first_pay(int32_t offer) {
    close_recharge_view();
    if (!get_guide_instance().g_guide_show()) open_one<FirstRecharge>(offer);
}
void close_recharge_view() { close_one<FirstRecharge>(); }
