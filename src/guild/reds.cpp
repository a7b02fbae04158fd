#include "common/hub/red_rule.h"
#include "guild/model.h"
#include "tables/battle_config.h"
#include "tables/guild/ids.h"

namespace {

/// The server tells only officers of an application, so before the position is known it counts.
bool applications_wait() {
    const UnionCsvPosition* rights = union_model().rights();
    return !union_model().getApplyPlayerList().empty() && (!rights || rights->isCanApprove());
}

/// The elite lair's record outlasts the week for which it was opened.
bool lair_waits(int64_t lair) {
    if (lair == BAT_KND_BOSS2 && !union_model().getSDEnable()) return false;
    return union_model().getRedStByCopyId(static_cast<int32_t>(lair));
}

}  // namespace

void add_guild_reds() {
    add_red_rule({.id = RID_UNION_302002, .lit = [] { return union_model().getUDAState(); }});
    add_red_rule({.id = RID_UNION_302003, .lit = applications_wait});
    add_red_rule({.id = RID_UNION_302006,
                  .keys =
                      [] {
                          return RedKeys{BAT_KND_BOSS1, BAT_KND_BOSS2};
                      },
                  .lit = lair_waits});
    add_red_rule(
        {.id = RID_UNION_302007,
         .keys = [] { return RedKeys{BAT_KND_BOSS3}; },
         .lit = [] { return union_model().getRedStByCopyId(BAT_KND_BOSS3) || union_model().has_mow_prize(); }});
}
