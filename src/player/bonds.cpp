#include "player/bonds.h"

#include "net/message_node.h"
#include "player/events.h"
#include "player/messages.h"
#include "protocol/bond.h"
#include "tables/bond.h"
#include "tables/hero/ids.h"

std::vector<const FetterCsv*> bond_levels_of(int32_t unit) {
    std::vector<const FetterCsv*> levels;
    for (const int32_t bond : get_fetter_by_cfg(unit)) {
        for (const auto& [level, row] : get_fetter_kind_of(bond)) {
            if (level > 0 && level <= bonds().level(bond)) levels.push_back(row);
        }
    }
    return levels;
}

bool checkIsNeedHero(int32_t unit, int32_t grade) {
    const int32_t bond = get_last_fetter_of(unit);
    const FetterCsv* next = bond > 0 ? get_fetter_data(bond, bonds().level(bond) + 1) : nullptr;
    return next && next->mFettersGrade <= grade;
}

void hear_bond_messages(QvMsgNode& world) {
    world.on([](const JexFettersGet& all) {
        if (all.mRet != 0) return;
        for (const FetterLevel& bond : all.mFetters) bonds().reached[bond.mFettersKind] = bond.mFettersLv;
        init_red_dots(RID_QYST_308003);
    });
    world.on([](const JexFetterUpGet& raised) {
        if (raised.mRet != 0) return;
        bonds().reached[raised.mFettersKind] = raised.mFettersLv;
        update_red_dot(RID_QYST_308003);
    });
}
