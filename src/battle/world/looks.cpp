#include "battle/world/looks.h"

#include <algorithm>

#include "tables/battle_skill.h"
#include "tables/property.h"

namespace {

constexpr std::string_view kComet = "battle/comet.png", kBurst = "battle/burst.png", kSlash = "battle/slash.png",
                           kClaw = "battle/claw.png";
constexpr std::string_view kFlame = "battle/bit_flame.png", kDrop = "battle/bit_drop.png",
                           kShard = "battle/bit_shard.png", kCross = "battle/bit_cross.png",
                           kArrow = "battle/bit_up.png", kStar = "battle/bit_star.png", kSkull = "battle/bit_skull.png",
                           kBolt = "battle/bit_bolt.png", kFeather = "battle/bit_feather.png",
                           kBubble = "battle/bit_bubble.png", kNote = "battle/bit_note.png",
                           kChip = "battle/bit_chip.png";

constexpr SkillLook kLooks[] = {
    {"", Color::hex(0xffffff), "", "", kSlash},
    {"attack", Color::hex(0xffffff), "", "battle/arrow.png", ""},
    {"strike", Color::hex(0xffd24a), kStar, kComet, kBurst, SkillLook::out},
    {"pierce", Color::hex(0xf4f8ff), "", kComet, kSlash},
    {"blast", Color::hex(0xff8a3a), kChip, kComet, kBurst, SkillLook::out},
    {"rain", Color::hex(0x8ad8ff), kComet, "", kBurst, SkillLook::down},
    {"chain", Color::hex(0x9ab8ff), kBolt, "", kBurst, SkillLook::none, true},
    {"execute", Color::hex(0xff3a4a), kSkull, kComet, kClaw, SkillLook::up},
    {"drain", Color::hex(0xe04a9a), kDrop, kComet, kClaw, SkillLook::inward},
    {"burn", Color::hex(0xff7a2a), kFlame, kComet, kBurst, SkillLook::up},
    {"poison", Color::hex(0x9fe84a), kBubble, kComet, "", SkillLook::up},
    {"knock", Color::hex(0xe8c890), kChip, "", kBurst, SkillLook::out},
    {"stun", Color::hex(0xfff04a), kStar, kComet, kBurst, SkillLook::up},
    {"freeze", Color::hex(0x9ae8ff), kShard, kComet, kBurst, SkillLook::out},
    {"slow", Color::hex(0x5ad8c8), kDrop, kComet, "", SkillLook::down},
    {"silence", Color::hex(0xb88aff), kNote, kComet, "", SkillLook::inward},
    {"fear", Color::hex(0x8a5ae8), kSkull, "", "", SkillLook::up},
    {"weaken", Color::hex(0xd0a080), kChip, kComet, "", SkillLook::down},
    {"taunt", Color::hex(0xff6a4a), kNote, "", "", SkillLook::out},
    {"heal", Color::hex(0x7af08a), kCross, "", "", SkillLook::up},
    {"mend", Color::hex(0x7af08a), kCross, "", "", SkillLook::up},
    {"cleanse", Color::hex(0xf0fff4), kFeather, "", "", SkillLook::up},
    {"shield", Color::hex(0x6ac8ff), kBubble, "", "", SkillLook::inward},
    {"ward", Color::hex(0xffd87a), kStar, "", "", SkillLook::inward},
    {"rally", Color::hex(0xff7a5a), kArrow, "", "", SkillLook::up},
    {"haste", Color::hex(0xffe85a), kFeather, "", "", SkillLook::up},
    {"spark", Color::hex(0x6ab8ff), kBolt, "", "", SkillLook::up},
    {"call", Color::hex(0xffc87a), kStar, "", "", SkillLook::out},
    {"guards", Color::hex(0x7ae0e8), kChip, "", "", SkillLook::up},
};

}  // namespace

const SkillLook& look_of(std::string_view kind) {
    const auto found = std::ranges::find(kLooks, kind, &SkillLook::kind);
    return found == std::end(kLooks) ? kLooks[0] : *found;
}

const SkillLook& look_of_skill(int32_t skill) {
    const BatSkillCsv* row = table_of<BatSkillCsv>().find(skill);
    return look_of(row ? row->mLook : "attack");
}

MissileLook missile_of(int32_t job, int32_t race) {
    static constexpr Color lights[] = {Color::hex(0xffe08a), Color::hex(0xb89aff), Color::hex(0x8ad8ff),
                                       Color::hex(0xa8f08a), Color::hex(0xff9a4a), Color::hex(0xffe08a),
                                       Color::hex(0xff9ae0)};
    const Color light = lights[race > 0 && race < 7 ? race : 0];
    switch (job) {
        case JOBT_ZSHI: return {"battle/thrown_axe.png", {}, true};
        case JOBT_FASHI: return {kComet, light};
        case JOBT_FUZHU: return {kStar, light, true};
        default: return {"battle/arrow.png", {}};
    }
}

StatusLook look_of_status(int32_t status) {
    // The statuses of the battle tables, in their order from 1001.
    static constexpr StatusLook looks[] = {
        {"battle/state_burn.png", Color::hex(0xffb070)},
        {"battle/state_poison.png", Color::hex(0xb8f08a)},
        {"battle/state_stun.png", Color::hex(0xfff0a0)},
        {"battle/state_freeze.png", Color::hex(0x8ad0ff)},
        {"battle/state_slow.png", Color::hex(0xa8e8e0)},
        {"battle/state_silence.png", Color::hex(0xc8a8f0)},
        {"battle/state_fear.png", Color::hex(0xb090e8)},
        {"battle/state_weaken.png", Color::hex(0xe0c0a8)},
        {"battle/state_taunt.png", {}},
        {"battle/state_ward.png", {}},
        {"battle/state_rally.png", {}},
        {"battle/state_haste.png", {}},
    };
    const int32_t place = status - 1001;
    return place >= 0 && place < static_cast<int32_t>(std::size(looks)) ? looks[place] : StatusLook{};
}
