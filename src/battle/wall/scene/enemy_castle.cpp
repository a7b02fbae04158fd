#include "battle/wall/scene/enemy_castle.h"

#include <cmath>

#include "app/effects.h"
#include "battle/course/castle_bar.h"
#include "battle/wall/manager.h"
#include "device/settings.h"
#include "tables/race_job.h"

namespace {

constexpr int kEnemyWallZ = 60, kEnemyBarZ = 7200;  // behind all fighters; before their numbers
constexpr float kWallFace = 60;                     // so much of the wall lies before the line where it is attacked

struct BattleCastleLayout {
    static constexpr auto kLayout = "battle/BattleCastle";
    void bind(Binder&) {}
};

}  // namespace

EnemyCastle::EnemyCastle(const PvETeamCsv& team, Node& field, float wall) : mTeamPvE(team), wall_(wall) {
    set_name("tWall01");
    set_z(kEnemyWallZ);
    const auto wings = static_cast<int>(std::ceil(screen().dw / 2 / kDesignSize.w)) + 1;  // one more for the zoom
    for (int i = -wings; i <= wings; ++i) {
        Node& piece = add(load_bound<BattleCastleLayout>().node);
        piece.set_anchor({0, 0});
        piece.set_position({kDesignSize.w * static_cast<float>(i), wall - kWallFace});
    }
    NtfRunfadeIn(*this, 0, 1.3);
    mCastle2 = &field.add(make_node<CastleBar>(false, field, wall + 30), kEnemyBarZ);
    mCastle2->set_position({kDesignSize.w / 2, wall + 186 - get_ios_top()});
    mCastle2->set_scale(0.84f);
    reset();
}

void EnemyCastle::init_top_pve_army(QvBatMgr& manager) const {
    const auto formation = static_cast<int32_t>(LCGetUserCfgInt("MYform", MY_DEF_FORM));  // the player's own
    const Vec2 gate{kDesignSize.w / 2, wall_};
    if (const auto& leader = mTeamPvE.mLeadDT) {
        manager.add_bat_evn({.mEvnID = BAT_EVN_LEAD,
                             .mDelay = 0.5,
                             .mbSelf = false,
                             .mEnter = formation,
                             .mCmdLv = leader->mLeaderLv,
                             .mUnit = leader->mCfgID,
                             .mHeroLv = leader->mHeroLv,
                             .mPlace = gate});
    }
    for (int32_t slot = 1; slot <= MAX_ARMY; ++slot) {
        const auto& army = mTeamPvE.mArmY[static_cast<size_t>(slot - 1)];
        if (!army) continue;
        manager.add_bat_evn({.mEvnID = BAT_EVN_ARMY,
                             .mDelay = slot - 0.5,
                             .mbSelf = false,
                             .mEnter = formation,
                             .mform = slot,
                             .mCount = get_army_counts(army->mCfgID),
                             .mUnit = army->mCfgID,
                             .mHeroLv = army->mHeroLv,
                             .mPlace = gate - Vec2{0, 100}});
    }
}

void EnemyCastle::show_life(double percent, const BattleWorld* world) {
    mCastle2->set_visible(true);
    mCastle2->show_life(percent, world);
}

void EnemyCastle::reset() {
    mCastle2->show_life(100);
    mCastle2->set_visible(false);
}
