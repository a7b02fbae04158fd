#include "hero/collection/hero_tab.h"

#include "common/cells/hero_grid.h"
#include "common/cells/tab_bar.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/gem_box.h"
#include "engine/button.h"
#include "engine/list.h"
#include "hero/collection/book.h"
#include "hero/collection/milestones.h"
#include "hero/collection/teams.h"
#include "hero/details.h"
#include "hero/events.h"
#include "hero/guide_steps.h"
#include "hero/roster.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/game_text.h"
#include "tables/hero/ids.h"

namespace {

enum HeroTabPage { H_ARDYHAVE = 1, H_DRAWINGS = 2 };
constexpr int32_t kOwnedPageRed = 501001, kCollectionPageRed = 501002;

struct HeroTabLayout {
    static constexpr auto kLayout = "hero/BattleAdv";
    TabBar* pages;
    RaceBar* races;
    HeroGrid* heroes;
    List* collection;
    Node *room, *empty;
    Label *count, *empty_words;
    Button *more_room, *milestones, *teams;
    void bind(Binder& b) {
        b("pages", pages)("races", races)("heroes", heroes)("list", collection)("empty", empty)("txt_empty",
                                                                                                empty_words);
        b("Image_heroNum", room)("Label_heroNum", count)("Btn_addNum", more_room)("BtnReward", milestones);
        b("BtnTeam", teams);
        CollectionBook::bind_rows(b);
    }
};

class QvMainAdvace : public TabScene {
public:
    QvMainAdvace();
    void defaultShow() override { show_page(H_ARDYHAVE); }

private:
    void refresh_data() override { show_list(); }
    void bind_buttons();
    void hear_changes();
    Node* card_of(const QvBagHERO* hero);
    void show_page(HeroTabPage page);
    void show_list();
    void show_count();
    void onClickNumBtn();

    HeroTabLayout ui_;
    HeroTabPage pageTag = H_ARDYHAVE;
    CollectionBook book_{*ui_.collection};
    RequestButton buy_room_{{ui_.more_room}};
};

QvMainAdvace::QvMainAdvace() : ui_(load<HeroTabLayout>()) {
    ui_.empty_words->set_text(get_game_text(1194, "你的英雄背包空空如也！"));
    bind_buttons();
    hear_changes();
    show_page(H_ARDYHAVE);
    guide_target(*this, GUIDE_STEP041, [this] { return card_of(get_battle_bag().get_hero_by_cfg(GUIDE41_HERO_ID)); });
    for (const int step : {GUIDE_STEP827, GUIDE_STEP822}) {
        guide_target(*this, step, [this] {
            return card_of(get_battle_bag().get_bag_hero(guide_stronger_hero().GUIDE_STRONG_HERO_ID));
        });
    }
}

void QvMainAdvace::bind_buttons() {
    ui_.pages->set_tabs({{H_ARDYHAVE, "英雄"}, {H_DRAWINGS, "图鉴"}}, H_ARDYHAVE, [this](int page) {
        if (page != pageTag) show_page(static_cast<HeroTabPage>(page));
    });
    ui_.races->on_choice([this](int32_t) {
        show_list();
        if (!ui_.heroes->seen().empty()) ui_.heroes->jump_to(ui_.heroes->seen().front());
    });
    ui_.heroes->on_hero([this](int64_t hero) { createRoleDetailView(hero, ui_.heroes->seen()); });
    ui_.heroes->show_free_places();
    ui_.heroes->dress_by([](Cell& card, int64_t hero) { update_red_func2(card.getTouchNode(), RID_HERO_50103, hero); });
    ui_.more_room->on_click([this] { onClickNumBtn(); });
    ui_.milestones->on_click(create_tujian_reward_view);
    ui_.teams->on_click(create_view_default_team);

    update_red_func2(*ui_.pages->tab(H_ARDYHAVE), kOwnedPageRed);
    update_red_func2(*ui_.pages->tab(H_DRAWINGS), kCollectionPageRed);
    update_red_func2(*ui_.milestones, RID_HERO_50105);
}

/// The order stays while a hero is being raised; only his card follows at once.
void QvMainAdvace::hear_changes() {
    listen(HERO_ATTR_EVENT, [this](const JexMsgHeroUpdate& change) { ui_.heroes->refresh(change.mLogicId); });
    for (const auto* change : {&HERO_BAG_EVENT, &HERO_NUM_UPDATE}) {
        listen(*change, [this] {
            if (visible()) show_list();
        });
    }
    listen(HERO_DRAW_SHOW, [this] {
        if (pageTag == H_DRAWINGS) show_list();
    });
    on_message(*this, [](const JexMsgBagAddBack& bought) {
        if (bought.mRet == 0) show_tips_pop(1193, "购买成功");
    });
}

/// For the guide, who points at him wherever he is in the list.
Node* QvMainAdvace::card_of(const QvBagHERO* hero) {
    if (!hero || pageTag != H_ARDYHAVE) return nullptr;
    if (!ui_.heroes->cell_of(hero->mDbID)) ui_.heroes->jump_to(hero->mDbID);
    return ui_.heroes->cell_of(hero->mDbID);
}

void QvMainAdvace::show_page(HeroTabPage page) {
    pageTag = page;
    ui_.pages->choose(page);
    ui_.races->choose(RACE_ALL);
    for (Node* owned : std::initializer_list<Node*>{ui_.heroes, ui_.room}) owned->set_visible(page == H_ARDYHAVE);
    ui_.collection->set_visible(page == H_DRAWINGS);
    ui_.milestones->set_visible(page == H_DRAWINGS);
    show_list();
    if (page == H_DRAWINGS) JexSendMsgToS(JexMsgHeroDrawingsGet{get_role_id()});
}

void QvMainAdvace::show_list() {
    if (pageTag == H_ARDYHAVE) {
        ui_.heroes->show(getHeroSortedList(ui_.races->race()));
        show_count();
    } else {
        book_.show(ui_.races->race());
    }
    ui_.empty->set_visible(pageTag == H_ARDYHAVE && ui_.heroes->seen().empty());
}

void QvMainAdvace::show_count() {
    const BatOBJBag& bag = get_battle_bag();
    ui_.count->set_text(std::to_string(bag.mHerosCount) + "/" + std::to_string(bag.mHBagULimit));
}

void QvMainAdvace::onClickNumBtn() {
    const ConstCsv *offer = get_const_of(CHERO_BAGADD), *most = get_const_of(CHERO_BAG_MAX);
    if (!offer || !most || buy_room_.waits()) return;
    if (get_battle_bag().mHerosCount >= most->mCstValue) return show_tips_pop(1195, "背包已达最大上限");
    const auto price = static_cast<int32_t>(offer->mCstValue), places = static_cast<int32_t>(offer->mCstValue2);
    ask_to_spend_gems(format_text(get_text_of(22000001).mDesc, {price, places}), price,
                      [tab = Weak(this), price, places] {
                          if (tab) tab->buy_room_.send(JexMsgBagAdd{get_role_id(), price, places});
                      });
}

}  // namespace

Owned<TabScene> create_main_advace() { return make_node<QvMainAdvace>(); }
