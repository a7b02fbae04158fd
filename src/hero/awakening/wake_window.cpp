#include "hero/awakening/wake_window.h"

#include <algorithm>
#include <cmath>

#include "app/effects.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "hero/altar/popups.h"
#include "hero/events.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/spare_hero.h"
#include "tables/attribute_show.h"
#include "tables/growth.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

WakeCopies copies_to_awaken(const QvBagHERO& hero) {
    std::vector<const QvBagHERO*> copies = get_battle_bag().get_hero_color_of(hero.mCfgID, HGID_4);
    std::ranges::sort(copies, {}, [](const QvBagHERO* copy) {
        return std::tuple(!duties_of(*copy).empty(), get_battle_bag().is_in_standing_team(copy->mDbID),
                          copy->get_sort_order(), copy->mHeroLv, copy->mDbID);
    });
    WakeCopies found;
    for (const QvBagHERO* copy : copies) {
        if (copy->mDbID == hero.mDbID) continue;
        if (copy->IsHeroUnlock()) {
            found.usable.push_back(copy->mDbID);
        } else {
            found.locked = copy->mDbID;
        }
    }
    return found;
}

std::string why_no_awakening(const QvBagHERO* hero) {
    if (!hero) return get_game_text("ShX102", "觉醒英雄错误");
    return is_wake_full(hero->mLvWake) ? get_game_text("ShX103", "英雄觉醒等级已到最高级") : "";
}

namespace {

struct WakeAttributeRow {
    Widget* row;
    Label* name;
    RichText* value;
    void bind(Binder& b) { b.self(row)("Name", name)("Props", value); }
};

struct WakeWindowLayout {
    static constexpr auto kLayout = "hero/RoleJueL";
    Node *stage, *arrow;
    Label *now, *next, *copies;
    std::array<WakeAttributeRow, 6> attributes;
    HeroNode* copy;
    ItemNode* gold;
    Button* wake;
    void bind(Binder& b) {
        b("atlNd", stage)("LvTxt1", now)("ToLv", arrow)("LvTxt2", next)("Prop{n}", attributes);
        b("Used1/HeroIcn", copy)("Used1/CostNum", copies)("Used2", gold)("wake", wake);
    }
};

std::string percent_words(double share) { return remove_last_zero(format_text("%.01f", {share * 100})) + "%"; }

/// "12% (+340)": the share that the level gives, and what that is worth.
std::string words_of_awakening(const JXAttrExe& gain, const QvBagHERO& hero, const BaseAttributes& base) {
    std::string plus;
    if (gain.mPropID == PROP_DefenseAdd) {
        const QvWakeLv* reached = get_cfg_wake(hero.mLvWake);
        const JXAttrExe* so_far = reached ? reached->get_wake_prop(PROP_DefenseAdd) : nullptr;
        plus = percent_words(gain.mAttVal - (so_far ? so_far->mAttVal : 0));
    } else {
        const auto own = base.find(gain.mPropID);
        const double worth = own == base.end() ? 0 : gain.mAttVal * static_cast<double>(own->second);
        plus = get_num_show_by_type(std::floor(worth), NUM_SHOW_TYPE9);
    }
    return percent_words(gain.mAttVal) + " ({0x00ff00+" + plus + "})";
}

class JueXHero : public QVBaseUI {
public:
    explicit JueXHero(const QvBagHERO& hero) : ui_(load<WakeWindowLayout>()), hero_(hero.mDbID) {
        set_name("JueXHero");
        const JXUnitDT* unit = hero.get_hero_cfg();
        if (const JXRWuCsv* looks = unit ? unit->get_unit_res() : nullptr) {
            if (auto figure = create_view_anima(*looks)) ui_.stage->add(std::move(figure));
        }
        ui_.copy->isCanClick(true);
        ui_.gold->isCanClick(true);
        ui_.wake->on_click([this] { press(); });
        listen(HERO_WAKE_UPDATE, [this] { celebrate(); });
        for (const auto* change : {&REF_HERO_PROP, &BAG_UPDATE, &HERO_LOCK_EVENT, &HERO_ALTAR_INIT})
            listen(*change, [this] { show_wake_contents(); });
        show_wake_contents();
    }

private:
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(hero_); }

    void show_wake_contents() {
        const QvBagHERO* own = hero();
        if (!own) return;
        const bool full = is_wake_full(own->mLvWake);
        const int32_t next = full ? own->mLvWake : own->mLvWake + 1;
        ui_.now->set_text(full ? get_game_text("ShX100", "满级") : level_text(own->mLvWake));
        ui_.next->set_text(level_text(next));
        ui_.next->set_visible(!full);
        ui_.arrow->set_visible(!full);
        ui_.wake->set_touch_enabled(!full);

        const QvWakeLv* row = get_cfg_wake(next);
        show_attributes(*own, row ? row->mAtrAry.list : std::vector<JXAttrExe>{});
        if (row) show_price(*own, *row);
        ui_.wake->set_grey(full);
    }

    void show_attributes(const QvBagHERO& hero, const std::vector<JXAttrExe>& gains) {
        const BaseAttributes base = make_base_atr_of_hero(hero.get_hero_cfg(), hero.mHeroLv, hero.mColor);
        for (size_t i = 0; i < ui_.attributes.size(); ++i) {
            const WakeAttributeRow& shown = ui_.attributes[i];
            shown.row->set_visible(i < gains.size());
            if (i >= gains.size()) continue;
            shown.name->set_text(gains[i].get_prop_name() + ": ");
            make_rich_text(*shown.value, words_of_awakening(gains[i], hero, base), 30, {255, 239, 152});
        }
    }

    void show_price(const QvBagHERO& hero, const QvWakeLv& row) {
        const WakeCopies copies = copies_to_awaken(hero);
        const auto usable = std::ssize(copies.usable);
        ui_.copy->updateView({.mCfgID = hero.mCfgID, .mColor = HGID_4, .mHideLv = true});
        if (usable < row.mNedNum) {
            ui_.copy->setGray();
        } else {
            ui_.copy->setNormal();
        }
        ui_.copy->showSuo(copies.only_locked());
        ui_.copies->set_text(ui_.copy->is_locked() ? "已锁定"
                                                   : std::to_string(usable) + "/" + std::to_string(row.mNedNum));
        mNedGold = static_cast<int64_t>(row.mCoins);
        ui_.gold->updateView({.mCfgID = ITM_MY_GOLD, .mCount = mNedGold});
        ui_.gold->getItemNum().set_color(has_gold() ? Color{} : theme_text("bad").color);
    }

    bool has_gold() const { return mNedGold && get_battle_bag().get_my_unique_item(ITM_MY_GOLD) >= *mNedGold; }

    WakeCopies copies() const { return hero() && mNedGold ? copies_to_awaken(*hero()) : WakeCopies{}; }

    /// "" where the button leads on.
    std::string refusal() const {
        if (hero() && copies().usable.empty()) return get_game_text("ShX101", "觉醒英雄缺少本体");
        if (hero() && !has_gold()) return get_game_text(46000002, "金币不足");
        return why_no_awakening(hero());
    }

    void press() {
        if (request_.waits()) return;
        const WakeCopies copies = this->copies();
        if (copies.only_locked()) return offer_to_unlock(copies.locked);
        if (const std::string why_not = refusal(); !why_not.empty()) return show_tips_pop(why_not);
        choose_on_duty(copies.usable.front(), [view = Weak(this), copy = copies.usable.front()] {
            if (view) view->awaken_with(copy);
        });
    }

    void awaken_with(int64_t copy) {
        const QvBagHERO* own = hero();
        if (own && std::ranges::count(copies_to_awaken(*own).usable, copy) > 0)
            request_.send(JexMsgHeroSendOPT{get_role_id(), hero_, HERO_PRO_WAKEUP, HeroListOpt{{copy}}});
    }

    void celebrate() {
        Skeleton& burst = ui_.stage->add(CreateSkeletonAnimation("atlres/uiskle/Z_shuzha", "animation"));
        burst.set_position({0, 220});
        burst.remove_at_end();
        show_wake_contents();
        if (const QvBagHERO* own = hero()) show_hero_wake_tip(*own);
    }

    WakeWindowLayout ui_;
    int64_t hero_;
    std::optional<int64_t> mNedGold;
    RequestButton request_{{ui_.wake}};
};

}  // namespace

void create_juex_view(int64_t hero) {
    const QvBagHERO* own = get_battle_bag().get_bag_hero(hero);
    if (own) show_view(Layer::Main, make_node<JueXHero>(*own), {.hide_before = true});
}
