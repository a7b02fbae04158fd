#pragma once

#include "app/view.h"
#include "battle/course/more_atr.h"

class BattleWorld;
class Label;

/// The plate in the castle's yard with its life and armour. While the line-up is edited a larger one takes its place,
/// which tells what the heroes add and counts along with every change.
class CastleFigures : public BaseNode {
public:
    CastleFigures();

    void show(const BattleWorld& world, bool animate);  // the player's castle, with the heroes of this world
    void fader_castle_life(bool fade_in);  // false: the editor opens

    void tick(double dt) override;

private:
    struct Layout {
        static constexpr auto kLayout = "battle/CastleAtr";
        Node *plain, *detailed;
        Label *castleHP, *castleDF, *txthp, *difHP, *txtdef, *difDF;
        void bind(Binder& b);
    };

    Layout ui_;
    QvMoreAtr mHPCastle, mDFCastle;
    bool mbOut = false;  // the larger plate goes once it has counted to the end
};
