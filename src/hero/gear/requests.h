#pragma once

#include <vector>

#include "base/cells.h"
#include "protocol/gem.h"
#include "protocol/hero_change.h"

struct QvBagArtifact;
struct QvBagDmD;

// What the player asks the server about a hero's gear. Slots are EP_*.

struct SlotPiece {
    int32_t mPosType = 0, mCfgID = 0;
};

/// `type` is HERO_PRO_EQUIP or HERO_PRO_UNEQUIP.
JexMsgHeroSendOPT equip_message(int64_t hero, HERO_UPDATE_TYPE type, const std::vector<SlotPiece>& pieces);
/// `wearer` has the new piece now; 0: it lies in the bag.
JexMsgHeroSendOPT replace_message(int64_t hero, SlotPiece piece, int64_t wearer = 0);
/// The piece that he wears in the slot becomes `target`.
JexMsgHeroSendOPT equip_up_message(int64_t hero, SlotPiece target, const std::vector<ItemCount>& material);

/// Onto an empty slot, or in place of what he wears; from the bag, or from another hero.
JexHeroArtifactOPTSend wear_artifact_message(int64_t hero, const QvBagArtifact& artifact);
JexHeroArtifactOPTSend take_artifact_off_message(int64_t hero);
CSDmdEqip wear_gem_message(int64_t hero, const QvBagDmD& gem);
CSDmdEqip take_gem_off_message(int64_t hero);

/// Takes off what he wears in these slots, with as few requests as it can. The id of the last one; 0 where none left.
int send_take_off(int64_t hero, const std::vector<int32_t>& slots);

/// What one press puts on him from the bag: at least as good as what one press has taken off.
struct AutoEquip {
    std::vector<SlotPiece> put_on;   // into empty slots
    std::vector<SlotPiece> replace;  // better than what he wears
    int64_t artifact = 0, gem = 0;   // into their own slots, where those are empty

    bool empty() const { return put_on.empty() && replace.empty() && artifact == 0 && gem == 0; }
};
int send_put_on(int64_t hero, const AutoEquip& choice);  // the same way

std::vector<CfgCountPair> as_pairs(const std::vector<ItemCount>& things);
