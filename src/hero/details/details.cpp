#include "hero/details.h"

#include <algorithm>

#include "app/events.h"
#include "base/game_text.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/item_card.h"
#include "engine/button.h"
#include "hero/awakening/wake_page.h"
#include "hero/collection/story.h"
#include "hero/details/grade_page.h"
#include "hero/details/hero_rank.h"
#include "hero/details/hero_stage.h"
#include "hero/details/level_page.h"
#include "hero/details/level_rules.h"
#include "hero/details/level_tip.h"
#include "hero/events.h"
#include "hero/gear/equip_page.h"
#include "hero/roster.h"
#include "player/battle_bag.h"
#include "player/handbook.h"
#include "player/hero_share.h"
#include "player/profile.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

constexpr float Touch_Move_X = 100, Touch_Move_Y = 50;  // a swipe goes further across, and less far up or down
constexpr std::array kDetailPages = {Page_LevelUp, Page_Equip, Page_Skill, Page_JueXinG};

struct DetailsTab {
    Button* button;
    Node* light;
    void bind(Binder& b) { b("", button)("on", light); }
};

struct DetailsLayout {
    static constexpr auto kLayout = "hero/BattleHero";
    Widget* backdrop;
    Node *pages, *tab_bar, *tabs_row, *own_buttons, *grade_lock, *locked, *rank_plate, *hint, *fresh;
    Label* rank;
    Button *left, *right, *story, *reset, *share, *lock, *ranking;
    std::array<DetailsTab, 4> tabs;  // as kDetailPages
    void bind(Binder& b) {
        b("backdrop", backdrop)("icnInf", pages)("btnBg", tab_bar)("tabs", tabs_row)("Panel_16/tip", hint);
        b("btnUpL", tabs[0])("btnEquip", tabs[1])("btnUpS", tabs[2])("btnJueX", tabs[3])("btnUpS/lock", grade_lock);
        b("btnLeft", left)("btnRight", right)("btnStory", story)("newType", fresh)("own", own_buttons);
        b("btn_altar", reset)("btnShare", share)("btnLock", lock)("btnLock/on", locked);
        b("btnRank", ranking)("RankBg", rank_plate)("rankTip", rank);
    }
};

/// What the three kinds of details share: the stage, the first page, the story, and the way through a list.
class ScnRolePage : public QVBaseUI {
public:
    void onExit() override {
        if (!find_battle_bag()) return;  // the session ends
        setItemDetailsHide();
        events().raise(HERO_BAG_EVENT);
        events().raise(HERO_PUB_EVENT);
        events().raise(HERO_DETAIL_CLOSE);
    }
    virtual int64_t own_hero() const { return 0; }

protected:
    ScnRolePage() : ui_(load<DetailsLayout>()) {
        set_name("ScnRolePage");
        ui_.left->on_click([this] { walk(-1); });
        ui_.right->on_click([this] { walk(1); });
        ui_.story->on_click([this] { openHeroStory(unit_, grade_); });
        ui_.backdrop->on_touch([this](const Touch& touch) { swipe(touch); });
    }

    /// The hero at a place of the list takes the stage.
    virtual void go_to(size_t) {}

    void present(const QvBagHERO& hero) {
        unit_ = hero.mCfgID;
        grade_ = hero.mColor;
        stage_.step_in(hero);
        update_red_func2(*ui_.story, RID_HERO_50130, unit_);
    }

    /// A hero of no bag, at the highest level of a grade.
    void present_copy(int32_t unit, int32_t grade, HeroPageTag mode) {
        const HeroGrade* row = get_grade_of(grade);
        QvBagHERO copy(0, unit, false);
        copy.init_from_net({.mHeroLv = row ? row->mMaxLv : 0, .mColor = grade});
        copy.rebuild_props(false);
        present(copy);
        level_page_.show_copy(copy, mode);
    }

    void set_place(size_t place, size_t count) {
        place_ = std::min(place, std::max<size_t>(count, 1) - 1);
        ui_.left->set_visible(place_ > 0);
        ui_.right->set_visible(place_ + 1 < count);
    }

    DetailsLayout ui_;
    HeroStage& stage_ = ui_.backdrop->add(make_node<HeroStage>());
    LevelPage& level_page_ = ui_.pages->add(make_level_page());
    size_t place_ = 0;

private:
    void walk(int way) {
        if ((way < 0 ? ui_.left : ui_.right)->visible()) go_to(way < 0 ? place_ - 1 : place_ + 1);
    }

    void swipe(const Touch& touch) {
        if (touch.phase != TouchPhase::Ended) return;
        const Vec2 way = from_world(touch.now) - from_world(touch.start);
        if (std::abs(way.x) > Touch_Move_X && std::abs(way.y) < Touch_Move_Y) walk(way.x > 0 ? -1 : 1);
    }

    int32_t unit_ = 0, grade_ = 0;
};

// A hero who steps forward --------------------------------------------------------------------------------------------

class HeroOnShow : public ScnRolePage {
public:
    HeroOnShow(const HeroDT& hero, const JXUnitDT& unit, bool greet) {
        constexpr double kEarliestClose = 1;
        present_copy(hero.mCfgID, hero.mColor > 0 ? hero.mColor : unit.mMaxGrade, Page_Pub);
        stage_.hide_power();
        stage_.keep_touches();
        ui_.tab_bar->set_visible(false);
        ui_.fresh->set_visible(greet && getHeroAwardState(hero.mCfgID) == -1);
        after(kEarliestClose, [this] {
            ui_.hint->set_visible(true);
            ui_.backdrop->on_click([this] { onClose(); });
        });
    }
};

// The kinds of the collection -----------------------------------------------------------------------------------------

class HeroKindDetails : public ScnRolePage {
public:
    HeroKindDetails(int32_t unit, std::vector<int32_t> units) : units_(std::move(units)) {
        if (std::ranges::count(units_, unit) == 0) units_ = {unit};
        go_to(static_cast<size_t>(std::ranges::find(units_, unit) - units_.begin()));
    }

private:
    void go_to(size_t place) final {
        set_place(place, units_.size());
        if (const JXUnitDT* unit = get_unit_data(units_[place_]))
            present_copy(unit->mUnitID, unit->mMaxGrade, Page_TuJian);
    }

    std::vector<int32_t> units_;
};

// The player's own ----------------------------------------------------------------------------------------------------

class OwnHeroDetails : public ScnRolePage {
public:
    OwnHeroDetails(int64_t hero, std::vector<int64_t> heroes, HeroPageTag page);
    int64_t own_hero() const override { return hero_; }

private:
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(hero_); }
    void bind_buttons();
    void hear_changes();
    void go_to(size_t place) final;
    void refresh();
    void show_lock();
    void show_page(const QvBagHERO& hero);
    void onSwitchPage(HeroPageTag page);
    void drop_lost_heroes();
    void show_levels_gained(const JexMsgHeroUpdate& change);
    void leave_for_altar(int32_t page);

    std::vector<int64_t> mHeroList;
    int64_t hero_ = 0;
    HeroPageTag pageTag;
    // Each is made when it is first shown
    EquipPage* equip_page_ = nullptr;
    GradePage* grade_page_ = nullptr;
    PageJueX* wake_page_ = nullptr;
};

OwnHeroDetails::OwnHeroDetails(int64_t hero, std::vector<int64_t> heroes, HeroPageTag page)
    : mHeroList(std::move(heroes)), pageTag(std::ranges::count(kDetailPages, page) > 0 ? page : Page_LevelUp) {
    std::erase_if(mHeroList, [](int64_t id) { return !get_battle_bag().get_bag_hero(id); });
    if (std::ranges::count(mHeroList, hero) == 0) mHeroList = {hero};
    for (Node* own : std::initializer_list<Node*>{ui_.own_buttons, ui_.tabs_row}) own->set_visible(true);
    bind_buttons();
    hear_changes();
    go_to(static_cast<size_t>(std::ranges::find(mHeroList, hero) - mHeroList.begin()));
}

void OwnHeroDetails::bind_buttons() {
    for (size_t i = 0; i < kDetailPages.size(); ++i) {
        ui_.tabs[i].button->on_click([this, i] { onSwitchPage(kDetailPages[i]); });
    }
    const auto on_click = [this](Button* button, std::function<void(const QvBagHERO&)> act) {
        button->on_click([this, act = std::move(act)] {
            if (const QvBagHERO* own = hero()) act(*own);
        });
    };
    on_click(ui_.reset, [this](const QvBagHERO&) { leave_for_altar(SID_ALTAR_MOD2); });
    on_click(ui_.share, chat_share_hero);
    on_click(ui_.lock, [](const QvBagHERO& own) { sendHeroLockMsg(own.mDbID, own.IsHeroUnlock() ? 1 : 0); });
    on_click(ui_.ranking, [](const QvBagHERO& own) { openHeroRank(own.mCfgID); });
}

void OwnHeroDetails::hear_changes() {
    for (const auto* change : {&HERO_DETAIL_UPDATE, &REF_HERO_PROP, &HERO_EQUIP_UPDATE, &MDM_HERO_UPDATE}) {
        listen(*change, [this] { refresh(); });
    }
    listen(HERO_ALTAR_EVENT, [this] { drop_lost_heroes(); });
    listen(HERO_ALTAR_INIT, [this] { drop_lost_heroes(); });
    listen(HERO_LOCK_EVENT, [this] { show_lock(); });
    listen(HERO_PAGE_SWITCH, [this](const HeroPageTag& page) { onSwitchPage(page); });
    listen(HERO_ATTR_EVENT, [this](const JexMsgHeroUpdate& change) { show_levels_gained(change); });
    listen(HERO_LVUP_CONTINUE, [this] {
        stage_.celebrate_level();
        after(
            0.2, [this] { level_page_.continueLevelUp(); }, "next level");
    });
}

void OwnHeroDetails::go_to(size_t place) {
    set_place(place, mHeroList.size());
    hero_ = mHeroList[place_];
    const QvBagHERO* own = hero();
    if (!own) return;
    present(*own);
    update_red_func2(*ui_.tabs[1].button, RID_HERO_50106, hero_);
    update_red_func2(*ui_.tabs[2].button, RID_HERO_50107, hero_);
    refresh();
}

/// One who was used up while he was shown stays on the stage as he was.
void OwnHeroDetails::refresh() {
    const QvBagHERO* own = hero();
    if (!own) return;
    stage_.refresh(*own);
    ui_.reset->set_grey(!can_be_reset(*own));
    ui_.reset->set_touch_enabled(can_be_reset(*own));
    show_lock();
    ui_.rank_plate->set_visible(own->mRank > 0);
    const std::string rank = std::to_string(own->mRank);
    ui_.rank->set_text(format_game_text(46000117, "46000117:%s", {rank.size() == 1 ? "  " + rank + "  " : rank}));

    ui_.tabs[2].button->set_visible(!can_awaken(*own));
    ui_.tabs[3].button->set_visible(can_awaken(*own));
    ui_.grade_lock->set_visible(!has_next_grade(*own));
    pageTag = page_for(*own, pageTag);
    show_page(*own);
}

void OwnHeroDetails::show_lock() {
    if (const QvBagHERO* own = hero()) ui_.locked->set_visible(!own->IsHeroUnlock());
}

void OwnHeroDetails::show_page(const QvBagHERO& hero) {
    if (pageTag == Page_Equip && !equip_page_) equip_page_ = &ui_.pages->add(make_equip_page());
    if (pageTag == Page_Skill && !grade_page_) grade_page_ = &ui_.pages->add(make_grade_page());
    if (pageTag == Page_JueXinG && !wake_page_) wake_page_ = &ui_.pages->add(create_juex_page());
    const std::array<Node*, 4> pages = {&level_page_, equip_page_, grade_page_, wake_page_};
    for (size_t i = 0; i < pages.size(); ++i) {
        ui_.tabs[i].light->set_visible(kDetailPages[i] == pageTag);
        if (pages[i]) pages[i]->set_visible(kDetailPages[i] == pageTag);
    }
    if (pageTag != Page_LevelUp) level_page_.hideShipBtn();
    switch (pageTag) {
        case Page_Equip: return equip_page_->show(hero_);
        case Page_Skill: return grade_page_->show(hero);
        case Page_JueXinG: return wake_page_->update_juex_page(hero);
        default: return level_page_.show(hero);
    }
}

void OwnHeroDetails::onSwitchPage(HeroPageTag page) {
    const QvBagHERO* own = hero();
    if (!own) return;
    if (page == Page_Skill && own->get_unit_race() == LINK_RACE) return leave_for_altar(SID_ALTAR_MOD1);
    if (page == Page_Skill && !has_next_grade(*own)) return show_tips_pop(55000035, "55000035");
    if (page == pageTag) return;
    if (page == Page_Skill) set_star_tip(hero_, false);
    pageTag = page_for(*own, page);
    show_page(*own);
}

void OwnHeroDetails::drop_lost_heroes() {
    std::erase_if(mHeroList, [](int64_t id) { return !get_battle_bag().get_bag_hero(id); });
    const auto shown = std::ranges::find(mHeroList, hero_);
    set_place(shown == mHeroList.end() ? place_ : static_cast<size_t>(shown - mHeroList.begin()), mHeroList.size());
    refresh();
}

void OwnHeroDetails::show_levels_gained(const JexMsgHeroUpdate& change) {
    const auto* levels = std::get_if<HeroLevelled>(&change.mBody);
    const QvBagHERO* own = hero();
    if (!levels || !own || change.mLogicId != hero_) return;
    if (level_page_.take_level_tip(levels->mHeroLv)) return openLevelTip(*own);
    stage_.float_gains(*own, levels->mHeroLv - levels->mOriLv);
}

void OwnHeroDetails::leave_for_altar(int32_t page) {
    if (get_main_ctrl().onGoToMoudle(page, hero_)) onClose();
}

ViewSlot<ScnRolePage>& open_details() { return session().get<ViewSlot<ScnRolePage>>(); }

template <class View, class... Args>
bool replace_details(Args&&... args) {
    return open_details().open(Layer::Main, [&] { return make_node<View>(std::forward<Args>(args)...); },
                               {.hide_before = true}) != nullptr;
}

bool put_on_show(const HeroDT& hero, bool greet) {
    const JXUnitDT* unit = get_unit_data(hero.mCfgID);
    return unit && replace_details<HeroOnShow>(hero, *unit, greet);
}

}  // namespace

void createRoleDetailView(int64_t hero, std::vector<int64_t> list, HeroPageTag page) {
    if (get_battle_bag().get_bag_hero(hero)) replace_details<OwnHeroDetails>(hero, std::move(list), page);
}

void show_hero_kind(int32_t unit, std::vector<int32_t> list) {
    if (get_unit_data(unit)) replace_details<HeroKindDetails>(unit, std::move(list));
}

bool showHeroDetail(const HeroDT& hero) { return put_on_show(hero, false); }
bool show_hero_offer(const HeroDT& hero) { return put_on_show(hero, true); }

bool showDetail(const HeroDT& hero, bool isNotNew) {
    if (!put_on_show(hero, !isNotNew)) return false;
    setHeroGotRecord(hero.mCfgID);
    return true;
}

void removeRoleDetailView() { open_details().close(); }
int64_t getCurrentHeroId() { return open_details().get() ? open_details().get()->own_hero() : 0; }
