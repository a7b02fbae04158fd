#pragma once

#include <optional>

#include "common/cells/head_cell.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "hall/sliding_bar.h"

/// A number that runs to its new value, so that the player sees what he has gained. The first one is simply there.
class RollingNumber {
public:
    /// It rolls as an action of `host`.
    RollingNumber(Node& host, std::function<void(double)> show) : host_(host), show_(std::move(show)) {}
    RollingNumber(Label& label, int32_t kind);

    void set(int64_t number);

private:
    Node& host_;
    std::function<void(double)> show_;
    std::optional<int64_t> goal_;
    double shown_ = 0;
};

struct TopBarLayout {
    static constexpr auto kLayout = "hall/MainTop";
    Label *nick, *curLvl, *exp, *txtGold, *txtGems;
    Progress* lvlProg;
    Node *power, *red;
    Widget *hdIcn, *GoldInf, *GemInf;
    Button *btnGold, *btnGem;
    Image *goldIcn, *gemIcn;
    void bind(Binder& b) {
        b("nick", nick)("curLvl", curLvl)("exp", exp)("lvlProg", lvlProg)("power", power)("hdIcn", hdIcn);
        b("hdIcn/red", red);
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
    Vec2 get_gold_fly() const { return middle_of(*ui_.goldIcn); }
    Vec2 get_gems_fly() const { return middle_of(*ui_.gemIcn); }
    Vec2 get_exp_fly() const { return middle_of(*ui_.hdIcn); }

private:
    void update_master_inf();
    void update_nick();
    void update_exp(bool short_numbers);
    void show_power(double power);
    void update_currencies();
    void update_head();

    TopBarLayout ui_;
    RollingNumber gold_, gems_, power_;
    PlayerIconNode* headNode = nullptr;
};
