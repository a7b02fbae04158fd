#include "battle/course/results/damage_panels.h"

#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/power_num.h"
#include "common/cells/tab_bar.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "player/battle_bag.h"
#include "tables/castle.h"

namespace {

struct OutBar {
    Progress* bar;
    Label* text;
    void bind(Binder& b) { b("ProgCur", bar)("OutText", text); }
    void show(double percent, const std::string& number) const {
        bar->run_to(static_cast<float>(percent), 0.6);
        text->set_text(number);
    }
};

struct OutSlotLayout {
    static constexpr auto kLayout = "battle/BatOutSlot";
    Node *mvp, *nobody;
    HeroNode* unit;
    OutBar harm, kills, healing;
    void bind(Binder& b) {
        b("icnMvp", mvp)("nobody", nobody)("icnHero", unit)("outHarm", harm)("outkill", kills)("outTrat", healing);
    }
};

void update_hero_batinf(const OutSlotLayout& slot, const QvBatOutScale& scale, const QvBatInf& unit) {
    slot.nobody->set_visible(false);
    slot.unit->updateView({.mCfgID = unit.mUnitID, .mHeroLv = unit.mUnitLv, .mColor = unit.mColor});
    slot.harm.show(unit.mDmgAll * scale.mfPerDmg, get_num_show_by_type(unit.mDmgAll, NUM_SHOW_TYPE9));
    slot.kills.show(unit.mKillNum * scale.mfPerKil, std::to_string(unit.mKillNum));
    slot.healing.show(unit.mCureOut * scale.mfPerTra, get_num_show_by_type(unit.mCureOut, 0));
}

/// Whose side it is, how strong, and whether it has won.
struct OutTop {
    Label* nick;
    PlayerIconNode* head;
    Node* power;
    Image* flag;
    void bind(Binder& b) { b("nick", nick)("head", head)("power", power)("flag", flag); }
    void show(bool won, const ArenaResultSide& player, double all_power) const {
        nick->set_text(player.mName);
        if (player.headDt.mCfgID > 0) {
            head->updateView(player.headDt);
        } else {
            head->showDefaultView();
        }
        Node& number = power->add(show_power_num(all_power));
        number.set_scale(0.6f);
        number.set_anchor({0, 0.5f});
        number.set_position({0, power->size().h / 2});
        flag->set_picture(won ? "batres/shutj/sjtj_s_2.png" : "batres/shutj/sjtj_b_2.png");
    }
};

ArenaResultSide own_side() {
    const BatOBJBag& bag = get_battle_bag();
    return {.mName = bag.mNick, .headDt = {.mCfgID = bag.mIconUrl, .mFrameId = bag.mFrameUrl}};
}

bool counts_as_won(BattleOutcome result) { return result == BATTLE_RESULT_WIN || result == BATTLE_RESULT_END; }

struct OutPvELayout {
    static constexpr auto kLayout = "battle/BatOutPvE";
    OutTop top;
    Node *heros, *lead, *arch, *army, *build;
    void bind(Binder& b) { b("topInf", top)("heros", heros)("Lead", lead)("Arch", arch)("Army", army)("build", build); }
};

class QvBatOutPvE : public BaseTip {
public:
    explicit QvBatOutPvE(const QvBatOutArgs& battle) {
        const auto ui = load<OutPvELayout>();
        set_name("PvEOut");
        const QvBatOutSum& sum = battle.mMinAll;
        const bool won = counts_as_won(battle.mResult);
        ui.top.show(won, own_side(), sum.allPwr);
        show_out_slots(*ui.heros, MAX_GUARD, sum.heroInf, sum.PerInf, won);
        show_out_slots(*ui.lead, 1, sum.leadInf, sum.PerInf);
        show_out_slots(*ui.arch, 1, sum.archInf, sum.PerInf);
        show_out_slots(*ui.army, MAX_ARMY, sum.armyInf, sum.PerInf);
        show_out_slots(*ui.build, MAX_BUILD, sum.builInf, sum.PerInf);
    }
};

struct OutSide {
    OutTop top;
    Node* units;
    void bind(Binder& b) { b("topInf", top)("units", units); }
};

struct OutPvPLayout {
    static constexpr auto kLayout = "battle/BatOutPvP";
    OutSide left, right;
    TabBar* kinds;
    void bind(Binder& b) { b("PlyLeft", left)("PlyRight", right)("kinds", kinds); }
};

class QvBatOutPvP : public BaseTip {
public:
    explicit QvBatOutPvP(const QvBatOutArgs& battle) : ui_(load<OutPvPLayout>()), battle_(battle) {
        set_name("PvPOut");
        const bool won = counts_as_won(battle.mResult);
        ui_.left.top.show(won, own_side(), battle.mMinAll.allPwr);
        ui_.right.top.show(!won, battle.mPlyTgT.value_or(ArenaResultSide()), battle.mOthAll.allPwr);
        ui_.kinds->set_tabs({{kHeroes, "英雄"}, {2, "领军"}, {1, "远征军"}, {3, "弓手"}, {4, "建筑"}}, kHeroes,
                            [this](int kind) { show_out_of(kind); });
        show_out_of(kHeroes);
    }

private:
    static constexpr int kHeroes = 5;

    void show_out_of(int kind) {
        constexpr std::vector<QvBatInf> QvBatOutSum::*kLists[] = {&QvBatOutSum::armyInf, &QvBatOutSum::leadInf,
                                                                  &QvBatOutSum::archInf, &QvBatOutSum::builInf,
                                                                  &QvBatOutSum::heroInf};
        if (std::exchange(mCurSel, kind) == kind) return;
        show_out_slots(*ui_.left.units, MAX_GUARD, battle_.mMinAll.*kLists[kind - 1], battle_.mMinAll.PerInf);
        show_out_slots(*ui_.right.units, MAX_GUARD, battle_.mOthAll.*kLists[kind - 1], battle_.mOthAll.PerInf);
    }

    OutPvPLayout ui_;
    QvBatOutArgs battle_;
    int mCurSel = 0;
};

struct OpenOuts {
    ViewSlot<BaseTip> panel;
};

}  // namespace

void show_out_slots(Node& row, size_t slots, std::span<const QvBatInf> units, const QvBatOutScale& scale, bool mvp) {
    row.remove_children();
    for (size_t i = 0; i < slots; ++i) {
        Bound<OutSlotLayout> slot = load_bound<OutSlotLayout>();
        slot.node->set_name("item" + std::to_string(i + 1));
        if (i < units.size()) update_hero_batinf(slot.widgets, scale, units[i]);
        slot->mvp->set_visible(mvp && i == 0 && !units.empty());
        row.add(std::move(slot.node));
    }
}

void create_battle_outs(const QvBatOutArgs& battle, std::function<void()> closed) {
    Owned<BaseTip> panel;
    if (battle.mbPlyPK)
        panel = make_node<QvBatOutPvP>(battle);
    else
        panel = make_node<QvBatOutPvE>(battle);
    panel->attach_exit_call(std::move(closed));
    session().get<OpenOuts>().panel.open(Layer::Main, [&] { return std::move(panel); });
}
