#pragma once

#include "engine/node.h"
#include "tables/enemy_team.h"

class BattleWorld;
class CastleBar;
class QvBatMgr;

/// The other side's castle at the field's far end, out of whose gate its leader and armies come.
class EnemyCastle : public Node {
public:
    /// `wall`: where it is attacked. It belongs into `field`, which also gets its bar.
    EnemyCastle(const PvETeamCsv& team, Node& field, float wall);

    void init_top_pve_army(QvBatMgr& manager) const;
    void show_life(double percent, const BattleWorld* world);
    void reset();  // unharmed, and without a bar until the world tells of it

private:
    PvETeamCsv mTeamPvE;
    float wall_;
    CastleBar* mCastle2 = nullptr;
};
