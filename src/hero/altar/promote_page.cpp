// One hero stands on the altar with what his next grade takes. While anybody is listed, somebody stands there.
#include <algorithm>

#include "common/cells/hero_grid.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "hero/altar/material_row.h"
#include "hero/altar/pages.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/details.h"
#include "hero/events.h"
#include "player/battle_bag.h"

namespace {

struct PromotePageLayout {
    static constexpr auto kLayout = "altar/up_panel";
    Node *shown, *stage, *material, *link, *nobody;
    HeroNode* hero;
    Button *promote, *one_key;
    void bind(Binder& b) {
        b("showNode", shown)("info_node", stage)("xian", material)("showNode_2", link)("nullTip", nobody);
        b("item0", hero)("btn_up", promote)("btn_up1", one_key);
    }
};

/// The lowest grade of which more than one hero can rise; empty where there is none.
std::vector<Promotion> offered_plan() {
    for (const int32_t grade : {HGID_2, HGID_3}) {
        if (auto plan = altar_model().getBatchHeroUpData(grade); plan.size() > 1) return plan;
    }
    return {};
}

class PromotePage : public AltarPage {
public:
    explicit PromotePage(AltarDesk& desk)
        : AltarPage(desk),
          ui_(load<PromotePageLayout>(Fit::Own)),
          stage_(put_into(*ui_.stage, make_node<AltarStage>())),
          material_(put_into(*ui_.material, make_material_row(*ui_.promote))) {
        ui_.hero->getTouchNode().on_click([this] { onGoToDetail(hero_); });
        ui_.one_key->on_click([] {
            if (auto plan = offered_plan(); !plan.empty()) openAKeyUpView(std::move(plan));
        });
        listen(HERO_LOCK_EVENT, [this] { ui_.one_key->set_visible(!offered_plan().empty()); });
    }

    void look_again() override {
        const HeroIds& listed = desk_.grid.seen();
        show(std::ranges::count(listed, desk_.keepSelID) > 0 ? desk_.keepSelID : listed.empty() ? 0 : listed[0]);
    }

    void choose(int64_t hero) override {
        if (hero != hero_) show(hero);
    }

    NodeState mark_of(int64_t hero) const override { return hero == hero_ ? NS_SELELCT : NS_NORMAL; }

private:
    void show(int64_t id) {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(hero_ = id);
        const bool linking = hero && is_void_hero(*hero);
        ui_.nobody->set_visible(!hero);
        ui_.shown->set_visible(hero && !linking);
        ui_.link->set_visible(linking);
        if (!hero) return;
        desk_.keepSelID = id;
        if (linking) return link_panel().show(id);
        stage_.show(hero->shown());
        ui_.hero->updateView(hero->shown(), LV_TYPE_VHA);
        material_.show(id);
        ui_.one_key->set_visible(!offered_plan().empty());
    }

    LinkPanel& link_panel() {
        if (!link_) link_ = &put_into(*ui_.link, make_link_panel());
        return *link_;
    }

    PromotePageLayout ui_;
    AltarStage& stage_;
    MaterialRow& material_;
    LinkPanel* link_ = nullptr;  // few players ever see it
    int64_t hero_ = 0;
};

}  // namespace

void onGoToDetail(int64_t hero) {
    if (!get_battle_bag().get_bag_hero(hero)) return show_pop_tips("尚未获得此英雄");
    createRoleDetailView(hero);
}

Owned<AltarPage> make_promote_page(AltarDesk& desk) { return make_node<PromotePage>(desk); }
