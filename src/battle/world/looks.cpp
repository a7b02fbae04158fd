#include "battle/world/looks.h"

#include <algorithm>

#include "tables/battle_skill.h"
#include "tables/property.h"

namespace {

constexpr Color kWhite{}, kHot = Color::hex(0xffb070), kSick = Color::hex(0xb8f08a), kCold = Color::hex(0x9fd8ff),
                          kDazed = Color::hex(0xfff0a0), kDark = Color::hex(0xc8a8f0);

constexpr SkillLook kLooks[] = {
    {"", "battle/missile_bolt.png", "battle/hit_slash.png", "", "", kWhite},
    {"attack", "battle/missile_arrow.png", "battle/hit_slash.png", "", "", kWhite},
    {"strike", "battle/missile_star.png", "battle/hit_burst.png", "battle/light_gold.png", "", kWhite},
    {"pierce", "battle/missile_knife.png", "battle/hit_slash.png", "battle/light_white.png", "", kWhite},
    {"blast", "battle/missile_stone.png", "battle/hit_burst.png", "battle/light_red.png", "battle/ring_foe.png",
     kWhite},
    {"rain", "", "battle/hit_light.png", "battle/light_blue.png", "battle/ring_own.png", kWhite},
    {"chain", "battle/missile_bolt.png", "battle/hit_light.png", "battle/light_blue.png", "", kWhite},
    {"execute", "battle/missile_axe.png", "battle/hit_claw.png", "battle/light_red.png", "", kWhite},
    {"drain", "battle/missile_bone.png", "battle/hit_dark.png", "battle/light_purple.png", "", kWhite},
    {"burn", "battle/missile_fire.png", "battle/hit_fire.png", "battle/light_red.png", "battle/ring_foe.png", kHot},
    {"poison", "battle/missile_poison.png", "battle/hit_poison.png", "battle/light_green.png", "battle/ring_heal.png",
     kSick},
    {"knock", "", "battle/hit_burst.png", "battle/light_gold.png", "battle/ring_buff.png", kWhite},
    {"stun", "battle/missile_stone.png", "battle/hit_burst.png", "battle/light_gold.png", "", kDazed},
    {"freeze", "battle/missile_ice.png", "battle/hit_ice.png", "battle/light_blue.png", "battle/ring_own.png", kCold},
    {"slow", "battle/missile_leaf.png", "battle/hit_ice.png", "battle/light_blue.png", "battle/ring_own.png", kCold},
    {"silence", "battle/missile_light.png", "battle/hit_dark.png", "battle/light_purple.png", "battle/ring_foe.png",
     kDark},
    {"fear", "", "battle/hit_dark.png", "battle/light_purple.png", "battle/ring_foe.png", kDark},
    {"weaken", "battle/missile_poison.png", "battle/hit_claw.png", "battle/light_purple.png", "battle/ring_foe.png",
     kDark},
    {"taunt", "", "", "battle/light_gold.png", "battle/ring_buff.png", kWhite},
    {"heal", "", "battle/hit_light.png", "battle/light_green.png", "battle/ring_heal.png", kWhite},
    {"mend", "", "", "battle/light_green.png", "battle/ring_heal.png", kWhite},
    {"cleanse", "", "", "battle/light_white.png", "battle/ring_heal.png", kWhite},
    {"shield", "", "", "battle/light_blue.png", "battle/ring_own.png", kWhite},
    {"ward", "", "", "battle/light_gold.png", "battle/ring_own.png", kWhite},
    {"rally", "", "", "battle/light_red.png", "battle/ring_buff.png", kWhite},
    {"haste", "", "", "battle/light_gold.png", "battle/ring_buff.png", kWhite},
    {"spark", "", "", "battle/light_blue.png", "battle/ring_own.png", kWhite},
};

constexpr MissileFlight kFlights[] = {
    {"", 0, 0},
    {"battle/missile_arrow.png", -90, 0},
    {"battle/missile_bolt.png", -45, 0},
    {"battle/missile_fire.png", -45, 0},
    {"battle/missile_ice.png", -45, 0},
    {"battle/missile_knife.png", -45, 0},
    {"battle/missile_leaf.png", 45, 0},
    {"battle/missile_star.png", 0, 540},
    {"battle/missile_bone.png", 0, 720},
    {"battle/missile_axe.png", 0, 900},
    {"battle/missile_stone.png", 0, 240},
};

}  // namespace

const MissileFlight& flight_of(std::string_view missile) {
    const auto found = std::ranges::find(kFlights, missile, &MissileFlight::picture);
    return found == std::end(kFlights) ? kFlights[0] : *found;
}

std::string_view missile_of(int32_t job, int32_t race) {
    static constexpr std::string_view magic[] = {
        "battle/missile_bolt.png", "battle/missile_star.png",  "battle/missile_bolt.png",  "battle/missile_leaf.png",
        "battle/missile_fire.png", "battle/missile_light.png", "battle/missile_poison.png"};
    switch (job) {
        case JOBT_ZSHI: return "battle/missile_axe.png";
        case JOBT_FASHI: return magic[race > 0 && race < 7 ? race : 0];
        case JOBT_FUZHU: return "battle/missile_star.png";
        default: return "battle/missile_arrow.png";
    }
}

const SkillLook& look_of(std::string_view kind) {
    const auto found = std::ranges::find(kLooks, kind, &SkillLook::kind);
    return found == std::end(kLooks) ? kLooks[0] : *found;
}

const SkillLook& look_of_skill(int32_t skill) {
    const BatSkillCsv* row = table_of<BatSkillCsv>().find(skill);
    return look_of(row ? row->mLook : "attack");
}

Color tint_of_status(int32_t status) {
    // The statuses of the battle tables, in their order from 1001.
    static constexpr std::string_view kinds[] = {"burn", "poison",  "stun", "freeze",
                                                 "slow", "silence", "fear", "weaken"};
    const int32_t place = status - 1001;
    return place >= 0 && place < static_cast<int32_t>(std::size(kinds)) ? look_of(kinds[place]).tint : kWhite;
}
