#pragma once

#include "common/head_cell.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "hall/sliding_bar.h"

/// A label whose number runs to a new value, so that the player sees what he has gained.
class RollingNumber {
public:
    void show_on(Label& label, int32_t kind) { label_ = &label, kind_ = kind; }
    void set(int64_t number);
    int64_t value() const { return number_; }

private:
    Label* label_ = nullptr;
    int32_t kind_ = 0;
    int64_t number_ = 0;
    bool known_ = false;  // the first one is simply there
};

struct TopBarLayout {
    static constexpr auto kLayout = "MainTop";
    Label *nick, *curLvl, *exp, *txtGold, *txtGems;
    Progress* lvlProg;
    Node* power;
    Widget *hdIcn, *GoldInf, *GemInf;
    Button *btnGold, *btnGem;
    Image *goldIcn, *gemIcn;
    void bind(Binder& b) {
        b("nick", nick)("curLvl", curLvl)("exp", exp)("lvlProg", lvlProg)("power", power)("hdIcn", hdIcn);
        b("GoldInf", GoldInf)("GoldInf/txt_count", txtGold)("GoldInf/btn_more", btnGold)("GoldInf/icon_count", goldIcn);
        b("GemInf", GemInf)("GemInf/txt_count", txtGems)("GemInf/btn_more", btnGem)("GemInf/icon_count", gemIcn);
    }
};

/// The strip along the top: the player's head, name, level and combat power, his gold and his gems. All of it follows
/// the store.
class QvMasterInf : public SlidingBar {
public:
    QvMasterInf();

    void updatePowerInfo();
    void showHeadIconAnim();  // something that was won has arrived there

    // Where flying rewards go, in the world's space
    Vec2 get_gold_fly() const { return position() + ui_.GoldInf->position(); }
    Vec2 get_gems_fly() const { return position() + ui_.GemInf->position(); }
    Vec2 get_exp_fly() const;

private:
    void update_master_inf();
    void update_exp();
    void update_currencies();
    void update_head();

    TopBarLayout ui_;
    RollingNumber gold_, gems_;
    PlayerIconNode* headNode = nullptr;
};

/// Whoever changed something that the combat power depends on says so; the top bar counts it anew.
void dispatch_update_main_power();
