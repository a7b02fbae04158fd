#pragma once

#include <vector>

#include "engine/node.h"

class CastleFigures;
class QvBatMgr;
struct AtrTeamCsv;

/// What the line-up makes of the castle: its life and armour, which stand in the yard, and the race bonus.
class CastleStrength {
public:
    explicit CastleStrength(QvBatMgr& manager);
    ~CastleStrength();

    void update_castle_atr(bool animate);  // after every change of the line-up
    void show_castle_atr(bool show);
    void fader_castle_life(bool fade_in);  // false: the editor opens

    void init_expend_atrs();
    const std::vector<const AtrTeamCsv*>& get_expend_atr() const { return mExAtrM; }

private:
    QvBatMgr& manager_;
    Weak<CastleFigures> figures_;
    std::vector<const AtrTeamCsv*> mExAtrM;
};
