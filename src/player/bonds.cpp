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

const FetterCsv* next_bond_level(int32_t bond) {
    const int32_t level = bonds().level(bond);  // as the server says: there may be none above it
    return level < INT32_MAX ? get_fetter_data(bond, level + 1) : nullptr;
}

bool checkIsNeedHero(int32_t unit, int32_t grade) {
    const FetterCsv* next = next_bond_level(get_last_fetter_of(unit));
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
