// The dots on a hero's slots: something could be put in there, made stronger, or given for a better one.
#include <algorithm>
#include <map>
#include <memory>

#include "common/hub/red_rule.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/spare_gear.h"
#include "tables/artifact.h"
#include "tables/hero/ids.h"

namespace {

bool can_fill_slot(int64_t hero, int32_t slot) { return get_battle_bag().get_equip_pos_state(hero, slot); }
bool can_fill_or_better(int64_t hero, int32_t slot) {
    return can_fill_slot(hero, slot) || can_replace_worn(hero, slot);
}

struct SlotRed {
    int32_t id;
    bool (*lit)(int64_t hero, int32_t slot);
    int32_t slot;
};

constexpr SlotRed kSlotReds[] = {
    {RID_HERO_50115, can_fill_or_better, EP_WEAPON},    {RID_HERO_50116, can_strengthen_worn, EP_WEAPON},
    {RID_HERO_50117, can_fill_or_better, EP_CUIRASS},   {RID_HERO_50118, can_strengthen_worn, EP_CUIRASS},
    {RID_HERO_50119, can_fill_or_better, EP_HELMET},    {RID_HERO_50120, can_strengthen_worn, EP_HELMET},
    {RID_HERO_50121, can_fill_or_better, EP_SHOES},     {RID_HERO_50122, can_strengthen_worn, EP_SHOES},
    {RID_HERO_50123, can_fill_slot, EP_JEWELTY},        {RID_HERO_50124, can_strengthen_worn, EP_JEWELTY},
    {RID_HERO_50125, can_replace_worn, EP_JEWELTY},     {RID_HERO_50126, can_fill_slot, EP_ARTIFACT},
    {RID_HERO_50127, can_strengthen_worn, EP_ARTIFACT}, {RID_HERO_50128, can_replace_worn, EP_ARTIFACT},
};

/// Whether a piece can be strengthened doesn't depend on who wears it: one look through the bag serves all who do.
RedRule strengthen_rule(int32_t id, int32_t slot) {
    struct Known {
        int64_t points = 0;
        std::map<int32_t, bool> by_piece;
    };
    const auto known = std::make_shared<Known>();
    const auto lit = [known, slot](int64_t hero) {
        const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero);
        if (!wearer || !wearer->get_equip_state(slot)) return false;
        const int32_t worn = wearer->mEquip[static_cast<size_t>(slot) - 1].mCfgID;
        const auto [answer, first] = known->by_piece.try_emplace(worn);
        if (first) answer->second = QvBagEQUIP(0, worn).isCanStrength(known->points);
        return answer->second;
    };
    return {.id = id, .keys_of = RID_HERO_50103, .lit = lit, .prepare = [known] {
                *known = {.points = spare_strength_points()};
            }};
}

RedRule gem_rule() {
    const auto chances = std::make_shared<GemChances>();
    return {.id = RID_HERO_50132,
            .keys_of = RID_HERO_50103,
            .lit = [chances](int64_t hero) { return chances->can_better_gem_of(hero); },
            .prepare = [chances] { *chances = find_gem_chances(); }};
}

RedTest while_closed(int32_t slot) {
    return [slot](int64_t hero) {
        const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero);
        return !wearer || !wearer->get_equip_state(slot);
    };
}

bool can_compose_any_artifact() {
    return std::ranges::any_of(get_artifact_list(),
                               [](const ArtifactCsv* row) { return isCanComplex(row->mArtifactID); });
}

}  // namespace

void add_gear_reds() {
    for (const int32_t id : {RID_HERO_50108, RID_HERO_50109, RID_HERO_50110, RID_HERO_50111, RID_HERO_50114}) {
        add_red_rule({.id = id, .keys_of = RID_HERO_50103});
    }
    add_red_rule({.id = RID_HERO_50112, .keys_of = RID_HERO_50103, .locked = while_closed(EP_JEWELTY)});
    add_red_rule({.id = RID_HERO_50113, .keys_of = RID_HERO_50103, .locked = while_closed(EP_ARTIFACT)});
    add_red_rule({.id = RID_HERO_50131, .keys_of = RID_HERO_50103, .locked = while_closed(EP_DMDEQUIP)});
    for (const SlotRed& red : kSlotReds) {
        const auto lit = [red](int64_t hero) { return red.lit(hero, red.slot); };
        const bool by_piece = red.lit == can_strengthen_worn && red.slot < EP_ARTIFACT;
        add_red_rule(by_piece ? strengthen_rule(red.id, red.slot)
                              : RedRule{.id = red.id, .keys_of = RID_HERO_50103, .lit = lit});
    }
    add_red_rule(gem_rule());
    const auto composable = std::make_shared<bool>();  // the same for every hero who needs one
    const auto lit = [composable](int64_t hero) {
        return *composable && get_battle_bag().get_equiped_id(hero, EP_ARTIFACT) == 0;
    };
    const auto look = [composable] { *composable = can_compose_any_artifact(); };
    add_red_rule({.id = RID_HERO_50129, .keys_of = RID_HERO_50103, .lit = lit, .prepare = look});
    for (const auto* change : {&BAG_UPDATE, &MDM_BAG_UPDATE, &HERO_EQUIP_UPDATE})
        refresh_reds_on(*change, {RID_HERO_50132});
}
