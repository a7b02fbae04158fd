#include "battle/world/looks.h"

#include <algorithm>

#include "battle/sim/book.h"

namespace {

using Way = SkillLook::Way;
using Sign = SkillLook::Sign;
using Bits = SkillLook::Bits;

constexpr SkillLook kSkillLooks[] = {
    {"", Color::hex(0xffe8b0), Way::missile, Sign::none, Bits::out, "bit_star"},
    {"strike", Color::hex(0xffc82a), Way::missile, Sign::bursts, Bits::out, "bit_star"},
    {"pierce", Color::hex(0x5ae8ff), Way::beam, Sign::none, Bits::out, "bit_shard"},
    {"blast", Color::hex(0xff7a1a), Way::missile, Sign::bursts, Bits::out, "bit_flame", "", true},
    {"rain", Color::hex(0x4ab0ff), Way::none, Sign::none, Bits::down, "comet", "", true},
    {"chain", Color::hex(0x7a9aff), Way::lightning, Sign::none, Bits::out, "bit_bolt"},
    {"execute", Color::hex(0xff2a3a), Way::missile, Sign::drops, Bits::out, "bit_drop"},
    {"drain", Color::hex(0xe82a7a), Way::missile, Sign::bursts, Bits::home, "bit_drop"},
    {"burn", Color::hex(0xff5a1a), Way::missile, Sign::none, Bits::up, "bit_flame", "sprout_flame", true},
    {"poison", Color::hex(0x8ae01a), Way::missile, Sign::none, Bits::up, "bit_bubble", "sprout_mushroom", true},
    {"knock", Color::hex(0xe8b060), Way::none, Sign::none, Bits::out, "bit_chip", "sprout_rock"},
    {"stun", Color::hex(0xffe82a), Way::missile, Sign::drops, Bits::out, "bit_star"},
    {"freeze", Color::hex(0x6ad8ff), Way::missile, Sign::none, Bits::out, "bit_shard", "sprout_ice", true},
    {"slow", Color::hex(0x1ac8b8), Way::missile, Sign::whirls, Bits::inward, "bit_drop", "", true},
    {"silence", Color::hex(0xa86aff), Way::missile, Sign::whirls, Bits::inward, "bit_note"},
    {"fear", Color::hex(0x7a3ae0), Way::none, Sign::rises, Bits::up, "bit_skull", "", true},
    {"weaken", Color::hex(0xd8905a), Way::missile, Sign::drops, Bits::out, "bit_chip"},
    {"taunt", Color::hex(0xff4a2a), Way::none, Sign::rises, Bits::out, "bit_note"},
    {"heal", Color::hex(0x4ae86a), Way::none, Sign::rises, Bits::up, "bit_cross"},
    {"mend", Color::hex(0x4ae86a), Way::none, Sign::rises, Bits::up, "bit_cross"},
    {"cleanse", Color::hex(0xc8fff0), Way::none, Sign::rises, Bits::up, "bit_feather"},
    {"shield", Color::hex(0x4ab8ff), Way::none, Sign::rises, Bits::inward, "bit_bubble"},
    {"ward", Color::hex(0xffd05a), Way::none, Sign::rises, Bits::inward, "bit_star"},
    {"rally", Color::hex(0xff5a3a), Way::none, Sign::rises, Bits::up, "bit_up"},
    {"haste", Color::hex(0xffe83a), Way::none, Sign::rises, Bits::up, "bit_feather"},
    {"spark", Color::hex(0x4aa0ff), Way::none, Sign::rises, Bits::up, "bit_bolt"},
    {"call", Color::hex(0xffb85a), Way::none, Sign::rises, Bits::out, "bit_star"},
    {"guards", Color::hex(0x5ad8e0), Way::none, Sign::none, Bits::up, "bit_chip"},
};

}  // namespace

const SkillLook& look_of(std::string_view kind) {
    const auto found = std::ranges::find(kSkillLooks, kind, &SkillLook::kind);
    return found == std::end(kSkillLooks) ? kSkillLooks[0] : *found;
}

MissileLook missile_of(const FighterPlan& who) {
    static constexpr Color lights[] = {Color::hex(0xffd84a), Color::hex(0xa87aff), Color::hex(0x5ac8ff),
                                       Color::hex(0x8ae85a), Color::hex(0xff7a2a), Color::hex(0xffd84a),
                                       Color::hex(0xff7ad8)};
    const Color light = who.kind == OBJT_GUAI ? Color::hex(0xd85aff) : lights[who.race < 7 ? std::max(who.race, 0) : 0];
    const float size = who.boss ? 1.6f : who.kind == OBJT_HERO || who.kind == OBJT_LEAD ? 1 : 0.7f;
    if (who.job == JOBT_ZSHI && who.kind == OBJT_HERO) return {"thrown_axe", 62, {}, true};
    if (who.job == JOBT_FUZHU && who.kind == OBJT_HERO) return {"bit_star", 64, light, true, true};
    if (who.job == JOBT_FASHI || who.damage == DAM_AP) return {"comet", 110 * size, light, false, true, 0.3f};
    if (who.damage == DAM_QX || who.boss) return {"thrown_stone", 70 * size, {}, true, false, 3};
    return {"arrow", 84 * size};
}

StatusLook look_of_status(const StatusPlan& status) {
    if (status.prepares()) return {"battle/state_ready.png", Color::hex(0xff9a6a)};
    // The statuses of the battle tables, in their order from 1001.
    static constexpr StatusLook looks[] = {
        {"battle/state_burn.png", Color::hex(0xffb880)},
        {"battle/state_poison.png", Color::hex(0xb8f08a)},
        {"battle/state_stun.png", Color::hex(0xfff0a0)},
        {"battle/state_freeze.png", Color::hex(0xa8dcff), true},
        {"battle/state_slow.png", Color::hex(0xa8e8e0)},
        {"battle/state_silence.png", Color::hex(0xd8c0f8)},
        {"battle/state_fear.png", Color::hex(0xc0a8f0)},
        {"battle/state_weaken.png", Color::hex(0xf0d8c0)},
        {"battle/state_taunt.png", {}},
        {"battle/state_ward.png", {}},
        {"battle/state_rally.png", {}},
        {"battle/state_haste.png", {}},
    };
    // What the warrior's, the shooter's and the mage's blows leave, and what the support spreads.
    static constexpr std::string_view jobs[] = {"battle/job_stagger.png", "battle/job_mark.png", "battle/job_melt.png",
                                                "battle/job_cheer.png"};
    if (const int32_t job = status.id - 1111; job >= 0 && job < std::ssize(jobs))
        return {.sign = jobs[job], .job = true};
    const int32_t place = status.id - 1001;
    return place >= 0 && place < static_cast<int32_t>(std::size(looks)) ? looks[place] : StatusLook{};
}

Color faded(Color tint, float part) {
    tint.a = static_cast<uint8_t>(static_cast<float>(tint.a) * std::clamp(part, 0.f, 1.f));
    return tint;
}

Color lighter(Color colour, float part) {
    for (uint8_t* channel : {&colour.r, &colour.g, &colour.b})
        *channel = static_cast<uint8_t>(static_cast<float>(*channel) + static_cast<float>(255 - *channel) * part);
    return colour;
}
