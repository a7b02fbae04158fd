#include "hero/gear/equip_page.h"

#include "app/effects.h"
#include "base/format.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/item_card.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/skeleton.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "hero/guide_steps.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"

namespace {

constexpr std::string_view kPointer = "circleNode";

struct GearSlot {
    Widget* place;
    ItemNode* cell;
    Image *shape, *lock;
    void bind(Binder& b) { b.self(place)("ENode", cell)("shape", shape)("lockTag", lock); }

    void remove_pointer() const {
        if (Node* pointer = place->child(kPointer)) pointer->remove();
    }
};

struct EquipPageLayout {
    static constexpr auto kLayout = "gear/equipment";
    std::array<GearSlot, EPOS_ALLNUM> slots;
    Button *all_on, *all_off;
    void bind(Binder& b) { b("item{n}", slots)("btn_yjzhuanbei", all_on)("btn_yjtuoxia", all_off); }
};

void tell_slot_grade(int32_t slot) {
    const int32_t constant = slot == EP_JEWELTY ? CID_4701 : slot == EP_ARTIFACT ? CID_4702 : CID_4705;
    const HeroGrade* grade = get_grade_inf(get_const_whole(constant));
    show_pop_tips(format_game_text(3062, "3062>>%s", {grade ? grade->mGradeName : ""}));
}

void choose_for_slot(int64_t hero, int32_t slot) {
    if (slot == EP_DMDEQUIP) return show_dmd_select(hero);
    if (slot != EP_ARTIFACT) return openEquipSelectView(hero, slot);
    if (get_battle_bag().mArtifacts.empty()) {
        open_artifact_catalogue(hero);
    } else {
        openArtifactSelect(hero);
    }
}

class SlotsPage : public EquipPage {
public:
    SlotsPage() : ui_(load<EquipPageLayout>(Fit::Own)) {
        set_name("equipment");
        for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
            slot_of(slot).place->on_click([this, slot] { OnClickItemBTN(slot); });
            slot_of(slot).shape->set_picture("gear/slot_" + std::to_string(slot) + ".png");
            slot_of(slot).cell->getTouchNode().set_touch_enabled(false);
        }
        ui_.all_on->on_click([this] { OnClickZBBTN(); });
        ui_.all_off->on_click([this] { OnClickTXBTN(); });
        for (const auto* change : {&HERO_EQUIP_UPDATE, &MDM_HERO_UPDATE, &HERO_DETAIL_UPDATE, &RED_EQUIP_UPDATE})
            listen(*change, [this] { updateEquipPage(); });
        listen(EQUIP_SHOW_CIRCLE, [this](int32_t slot) { equip_show_circle(slot); });
        guide_target(*this, GUIDE_STEP823, [this] {
            return getAutoEquipDataByHeroId(hero_).empty() ? GuideAnswer::already() : GuideAnswer();
        });
        guide_target(*this, GUIDE_STEP824, [this]() -> GuideAnswer {
            const int32_t slot = guide_stronger_hero().GUIDE_STRONG_SLOT_ID;
            if (slot < 1 || slot > EPOS_ALLNUM) return nullptr;
            const bool useless = get_battle_bag().get_equiped_id(hero_, slot) > 0 && !can_strengthen_worn(hero_, slot);
            return useless ? GuideAnswer::already() : slot_of(slot).place;
        });
    }

    void show(int64_t hero) override {
        hero_ = hero;
        updateEquipPage();
    }

private:
    GearSlot& slot_of(int32_t slot) { return ui_.slots[static_cast<size_t>(slot) - 1]; }
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(hero_); }

    bool wears_anything() const {
        for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
            if (get_battle_bag().get_equiped_id(hero_, slot) > 0) return true;
        }
        return false;
    }

    void updateEquipPage() {
        if (!hero()) return;
        for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
            const GearSlot& shown = slot_of(slot);
            const auto worn = get_worn_thing(*hero(), slot);
            shown.lock->set_visible(!hero()->get_equip_state(slot));
            if (worn) {
                shown.cell->updateView(*worn);
            } else {
                shown.cell->clear();
            }
            shown.cell->setItemNumVisible(false);
            shown.cell->setRaceAnimShow(hero()->get_unit_race());
            if (!worn) shown.remove_pointer();
        }
        ui_.all_on->set_grey(getAutoEquipDataByHeroId(hero_).empty());
        ui_.all_off->set_grey(!wears_anything());
        updateRedView();
    }

    void updateRedView() {
        for (int32_t slot = 1; slot <= EP_ARTIFACT; ++slot)
            update_red_func2(*slot_of(slot).place, RID_HERO_50108 + slot - 1, hero_);
        update_red_func2(*slot_of(EP_DMDEQUIP).place, RID_HERO_50131, hero_);
        update_red_func2(*ui_.all_on, RID_HERO_50114, hero_);
    }

    void OnClickItemBTN(int32_t slot) {
        slot_of(slot).remove_pointer();
        if (!hero()) return;
        if (!hero()->get_equip_state(slot)) return tell_slot_grade(slot);
        const auto worn = get_worn_thing(*hero(), slot);
        if (!worn) return choose_for_slot(hero_, slot);
        openItemDetailsView({.thing = *worn, .view = VTYPE_HEROPT, .hero = hero_, .slot = slot});
    }

    void OnClickZBBTN() {
        if (asking_.waits()) return;
        const int last = send_put_on(hero_, getAutoEquipDataByHeroId(hero_));
        if (last != 0) {
            asking_.begin(last);
            return;
        }
        const int32_t level = get_level_for_better(hero_);
        show_pop_tips(level > 0 ? format_text("背包里有更好的装备，英雄升到%d级就能换上", {level})
                                : "没有更好的装备可以换上");
    }

    void OnClickTXBTN() {
        if (asking_.waits()) return;
        if (!wears_anything()) return show_pop_tips("没有可以卸下的装备");
        const int last =
            send_take_off(hero_, {EP_WEAPON, EP_CUIRASS, EP_HELMET, EP_SHOES, EP_JEWELTY, EP_ARTIFACT, EP_DMDEQUIP});
        if (last != 0) asking_.begin(last);
    }

    void equip_show_circle(int32_t slot) {
        if (slot < 1 || slot > EPOS_ALLNUM || slot_of(slot).place->child(kPointer)) return;
        Widget& place = *slot_of(slot).place;
        Skeleton& pointer = place.add(CreateSkeletonAnimation("A00Help/zhishi_shouzhi", "yuanquan", true), 500);
        pointer.set_name(kPointer);
        pointer.set_position({place.size().w / 2, place.size().h / 2});
    }

    EquipPageLayout ui_;
    int64_t hero_ = 0;
    RequestButton asking_{{ui_.all_on, ui_.all_off}};
};

}  // namespace

Owned<EquipPage> make_equip_page() { return make_node<SlotsPage>(); }
