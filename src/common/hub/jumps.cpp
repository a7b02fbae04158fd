#include "common/hub/jumps.h"

#include <algorithm>

#include "tables/arena/ids.h"
#include "tables/battle_config.h"
#include "tables/castle/ids.h"
#include "tables/gifts/ids.h"
#include "tables/guild/ids.h"
#include "tables/hero/ids.h"
#include "tables/instances/ids.h"
#include "tables/ranking/ids.h"
#include "tables/relic_run/ids.h"
#include "tables/shop/ids.h"
#include "tables/social/ids.h"
#include "tables/system.h"
#include "tables/system_ids.h"
#include "tables/tasks/ids.h"
#include "tables/tavern/ids.h"
#include "tables/temple/ids.h"
#include "tables/territory/ids.h"

namespace {

constexpr Jump kJumps[] = {
    {MODULE_MAIN, SUBMOD_SET, 0},
    {MODULE_MAIN, SUBMOD_SHOP, SID_SHOP},
    {MODULE_MAIN, SUBMOD_PUB, SID_PUB},
    {MODULE_MAIN, SUBMOD_BUILD, SID_BUILD},
    {MODULE_MAIN, SUBMOD_TRAIN, SID_TRAIN},
    {MODULE_MAIN, SUBMOD_MINE, SID_MINE},
    {MODULE_MAIN, SUBMOD_LIBRARY, SID_QYST},
    {MODULE_MAIN, SUBMOD_TEMPLE, SID_YLSD},
    {MODULE_MAIN, SUBMOD_ALTAR, SID_ALTAR, 1},
    {MODULE_MAIN, SUBMOD_RANK, SID_WZFB},
    {MODULE_MAIN, SUBMOD_UNION, SID_UNION},

    {MODULE_LAND, SUBMOD_SKY, SID_SKY},
    {MODULE_LAND, SUBMOD_YJYJ, SID_CSD},
    {MODULE_LAND, SUBMOD_CHALL, SID_CHAL},
    {MODULE_LAND, SUBMOD_TRIAL, SID_TEST},
    {MODULE_LAND, SUBMOD_WXGK, 0},
    {MODULE_LAND, SUBMOD_FIVEB, SID_FIVE},
    {MODULE_LAND, SUBMOD_LDZ, 0},
    {MODULE_LAND, SUBMOD_JJC, SID_SKILL},  // page 1: straight to the opponents
    {MODULE_LAND, SUBMOD_XS, SID_TASK},
    {MODULE_LAND, SUBMOD_LAND, 0},  // the tab is all there is to it
    {MODULE_LAND, SUBMOD_TITLE, SID_LAND_TITLE},
    {MODULE_LAND, SUBMOD_JFZC, SID_SCORE},  // page 1: straight to the opponents
    {MODULE_LAND, SUBMOB_KF, SID_KING},
    {MODULE_LAND, SUBMOD_INN, SID_INN},
    {MODULE_LAND, SUBMOD_CHAMPION, SID_CHAMPION},
    {MODULE_LAND, SUBMOD_TDBAT, BAT_KND_TOWERD},

    {MODULE_BATTLE, 0, 0},
    {MODULE_HERO, 0, 0},

    {MODULE_LEFT, SUBMOD_FULI, F_FULI_ID},
    {MODULE_LEFT, SUBMOD_ONLINE, G_ZSJL_SYS_ID},
    {MODULE_LEFT, SUBMOD_ZUAN, SID_MAll_ZS},

    {MODULE_RIGHT, SUBMOD_TASK, SID_TASK_ID},
    {MODULE_RIGHT, SUBMOD_MAIL, SID_MAIL},
    {MODULE_RIGHT, SUBMOD_FRIEND, SID_FRIEND},
};

}  // namespace

std::span<const Jump> all_jumps() { return kJumps; }

std::optional<Jump> find_jump(const SystemCsv& system) {
    const auto found = std::ranges::find_if(kJumps, [&](const Jump& jump) {
        return jump.module == system.mRoot1 && (jump.sub == 0 || jump.sub == system.mRoot2);
    });
    return found == std::end(kJumps) ? std::nullopt : std::optional(*found);
}

int32_t get_tab_of_module(int32_t module) {
    switch (module) {
        case MODULE_LAND: return SID_LAND;
        case MODULE_BATTLE: return SID_BATTLE;
        case MODULE_HERO: return SID_HERO;
        default: return 0;
    }
}
