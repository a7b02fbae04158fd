// What heroes wear: the lists to choose from, the two ways to strengthen, and the forge.
#include "hero/details.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "tables/item_kinds.h"
#include "tools/tours/tour.h"

namespace {

constexpr int64_t kDressedHero = 15, kBareHero = 14;

void open_worn_artifact() {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(kDressedHero);
    const QvBagArtifact* worn =
        hero ? get_battle_bag().get_equip_artifact(hero->mEquip[EP_ARTIFACT - 1].mDbID) : nullptr;
    if (worn) openArtifactUI(worn->shown(), kDressedHero);  // a wrong server may have taken it
    pass(0.3);
}

void open_new_artifact(int32_t kind) {
    openArtifactUI({.mCfgID = kind, .mKind = POL_ARTI}, 0);
    pass(0.3);
}

const bool gear_visits[] = {
    tour.visit("gear_page", [] { createRoleDetailView(kDressedHero, {}, Page_Equip); }),
    tour.visit("gear_page_bare", [] { createRoleDetailView(11, {}, Page_Equip); }),
    tour.visit("gear_card",
               [] {
                   createRoleDetailView(kDressedHero, {}, Page_Equip);
                   pass(0.3);
                   tap("item5");
               }),
    tour.visit("gear_pieces", [] { openEquipSelectView(kBareHero, EP_WEAPON); }),
    tour.visit("gear_gems", [] { show_dmd_select(kBareHero); }),
    tour.visit("gear_artifacts", [] { openArtifactSelect(kDressedHero); }),
    tour.visit("gear_artifacts_none_worn", [] { openArtifactSelect(kBareHero); }),
    tour.visit("gear_catalogue", [] { open_artifact_catalogue(kBareHero); }),
    tour.visit_as_newcomer("gear_nothing_to_wear", [] { openEquipSelectView(11, EP_WEAPON); }),
    tour.visit("gear_strengthen",
               [] {
                   createStrengthTip(kDressedHero, EP_CUIRASS);
                   pass(0.3);
                   tap("btn_tianchong");
               }),
    tour.visit("gear_trinket", [] { createTrinketStrengthView(kDressedHero); }),
    tour.visit("gear_forge", open_worn_artifact),
    tour.visit("gear_forge_note",
               [] {
                   open_worn_artifact();
                   tap("btn_note");
               }),
    tour.visit("gear_forge_new", [] { open_new_artifact(610006); }),
    tour.visit("gear_relic", [] { openRelicCompose(600021); }),
    tour.visit("gear_relic_of_fragments", [] { openRelicCompose(600001); }),
    tour.visit("gear_forged",
               [] {
                   open_new_artifact(610003);
                   tap("btn_ok");
               }),
    tour.visit("gear_forged_higher", [] { openArtifactTip(QvBagArtifact(1, 610003, 3)); }),
};

}  // namespace
