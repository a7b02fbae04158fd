#pragma once

#include <array>

#include "common/cells/head_cell.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "tower_defence/battle/rules.h"

struct TdLeaderIcon {
    Widget* icon;
    PlayerIconNode* head;
    Image *chosen, *mask;
    Progress *revival, *life, *experience;
    Label* level;
    void bind(Binder& b) {
        b("", icon)("Crds", head)("Img1", chosen)("mask", mask);
        b("LifeCd", revival)("hpProg", life)("expProg", experience)("LvTx", level);
    }
    void show(const TdRevival& wait) const {
        revival->set_percent(wait.percent_left());
        revival->set_visible(wait.runs());
        mask->set_visible(wait.runs());
    }
};

struct TdSkillIcon {
    Widget* icon;
    Image *chosen, *mask;
    Progress* charge;
    void bind(Binder& b) { b("", icon)("flag", chosen)("mask", mask)("CdBar", charge); }
    void show(const TdSkill& skill) const {
        charge->set_percent(100 - skill.percent());
        charge->set_visible(!skill.is_ready());
        mask->set_visible(!skill.is_ready());
    }
};

/// What lies over the map during a battle.
struct TdHud {
    static constexpr auto kLayout = "tdbat/TdBatTop";
    Label *level, *wave, *gold, *lives;
    Button *pause, *fast;
    Widget* tools;
    TdLeaderIcon leader;
    std::array<TdSkillIcon, 2> skills;
    void bind(Binder& b) {
        b("TxtLv", level)("Wave/txt", wave)("Gold/txt", gold)("Life/txt", lives)("btnPause", pause)("btnFast", fast);
        b("tools", tools)("lead", leader)("SklIcn{n}", skills);
    }
};
