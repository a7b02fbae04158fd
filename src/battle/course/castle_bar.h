#pragma once

#include <memory>

#include "app/view.h"

class BattleWorld;
class Skeleton;
struct CsvEffCastle;

/// What is left of a castle: its bar, and the smoke and fire on its wall. The scene puts the bar where it likes.
class CastleBar : public BaseNode {
public:
    /// The damage shows in `field`, along this height.
    CastleBar(bool own, Node& field, float wall);
    ~CastleBar() override;

    /// As the world tells it. With a world the bar also says how much life that is.
    void show_life(double percent, const BattleWorld* world = nullptr);
    /// Auras change how much life it can have, and the world tells nobody.
    void show_numbers(const BattleWorld* world);
    void onCleanup() override;

private:
    void show_damage(const CsvEffCastle* look, bool stands);

    struct Parts;
    std::unique_ptr<Parts> ui_;
    bool own_;
    Weak<Node> field_;
    float wall_;
    double percent_ = 100;
    const CsvEffCastle* mEfCastle = nullptr;
    Weak<Skeleton> damage_;
};
