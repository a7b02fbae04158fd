// The guild's dungeon: its two doors, and the boss behind each.

#include "app/countdown.h"
#include "base/numbers.h"
#include "battle/course/entry.h"
#include "common/cells/reward_row.h"
#include "common/hub/red_dot.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/popups/desc_view.h"
#include "double_reward/double_reward.h"
#include "engine/action.h"
#include "guild/events.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/guild/dungeons.h"
#include "tables/guild/ids.h"
#include "tables/system.h"

namespace {

struct DungeonPageLayout {
    static constexpr auto kLayout = "guild/UnionDungeon";
    Button *hunt, *lair;
    void bind(Binder& b) { b("btn_hunt", hunt)("btn_lair", lair); }
};

class UnionDungeon : public QVBaseUI {
public:
    UnionDungeon() {
        const auto ui = load<DungeonPageLayout>();
        ui.hunt->on_click([] { createDungeonPreview(UTAG_MWSN); });
        ui.lair->on_click([] { createDungeonPreview(UTAG_YACXN); });
        update_red_func2(*ui.hunt, RID_UNION_302007, BAT_KND_BOSS3);
        update_red_func2(*ui.lair, RID_UNION_302005);
    }
};

struct GuildBossLayout {
    static constexpr auto kLayout = "guild/UnionDunPreview";
    Image *ground, *boss;
    Label *title, *tries, *line, *damage, *countdown;
    Widget *tries_row, *band, *hunt_buttons, *hunt_panel, *lair_panel, *award_dot, *fight_dot;
    RewardRow* rewards;
    Button *rule, *next, *last, *fight, *sweep, *rank, *award, *report;
    PriceButton activate;
    void bind(Binder& b) {
        b("Image_bg", ground)("Image_boss", boss)("txt_title", title)("btn_help", rule)("btn_next", next)("btn_last",
                                                                                                          last);
        b("Label_tries", tries)("tries", tries_row)("Image_wave", band)("Label_wave", line);
        b("Panel_lair", lair_panel)("rewards", rewards)("Panel_hunt", hunt_panel)("Label_hurt", damage)("Label_time",
                                                                                                        countdown);
        b("hunt_buttons", hunt_buttons)("btn_rank", rank)("btn_award", award)("award_dot", award_dot)("btn_report",
                                                                                                      report);
        b("btn_battle", fight)("fight_dot", fight_dot)("btn_sweep", sweep)("btn_open", activate);
    }
};

bool may_activate() {
    const UnionCsvPosition* rights = union_model().rights();
    return rights && rights->isCanOpenBoss();
}

class DungeonPreview : public QVBaseUI, BattleHost {
public:
    explicit DungeonPreview(GuildCopyKind type);

private:
    int32_t duneCfgId() const { return BAT_KND_BOSS1 + (vType - UTAG_YACXN); }
    bool isCanBat() const { return union_model().getRedStByCopyId(duneCfgId()); }
    int32_t wave() const;

    void updateView(GuildCopyKind type);
    void show_lair();
    void show_hunt();
    void onOpen();
    void onBattle();
    void onSaoDang();

    GuildBossLayout ui_;
    GuildCopyKind vType = UTAG_YACXN;
    RequestButton asking_{{ui_.activate.button, ui_.sweep, ui_.fight}};
};

DungeonPreview::DungeonPreview(GuildCopyKind type) : ui_(load<GuildBossLayout>()) {
    ui_.rule->on_click([this] { openRuleDescView(duneCfgId()); });
    ui_.next->on_click([this] { updateView(UTAG_YACXS); });
    ui_.last->on_click([this] { updateView(UTAG_YACXN); });
    ui_.activate.button->on_click([this] { onOpen(); });
    ui_.fight->on_click([this] { onBattle(); });
    ui_.sweep->on_click([this] { onSaoDang(); });
    ui_.rank->on_click(createDungeonRankList);
    update_red_func2(*ui_.next, RID_UNION_302006, BAT_KND_BOSS2);
    update_red_func2(*ui_.last, RID_UNION_302006, BAT_KND_BOSS1);
    ui_.award->on_click([] { createDunAwardOrReport(HuntList::Award); });
    ui_.report->on_click([] { createDunAwardOrReport(HuntList::Report); });
    ui_.boss->run(repeat_forever(sequence({scale_to(1.5, {1.02f, 1.05f}), scale_to(1.5, 1)})));  // it breathes
    for (const auto* change : {&DUNE_INFO_UPDATE, &ACT_DOUBLE_UPDATE}) listen(*change, [this] { updateView(vType); });
    updateView(type);
}

int32_t DungeonPreview::wave() const {
    const GuildDungeon* record = union_model().getUDune(duneCfgId());
    return record && vType != UTAG_MWSN ? static_cast<int32_t>(record->mPara) : 0;
}

void DungeonPreview::updateView(GuildCopyKind type) {
    vType = type;
    const SystemCsv* system = get_system_cfg(duneCfgId());
    ui_.title->set_text(system ? system->mSystemNa : "");
    ui_.ground->set_picture(format_text("union/bj0%d.png", {static_cast<int>(vType)}));
    ui_.boss->set_picture(format_text("union/mowang0%d.png", {static_cast<int>(vType)}));
    if (const auto tries = union_model().get_tries(duneCfgId()))
        ui_.tries->set_text(format_text("%d/%d", {tries->left, tries->allowed}));

    const bool normal = vType == UTAG_YACXN, elite = vType == UTAG_YACXS, hunt = vType == UTAG_MWSN;
    const bool closed = elite && !union_model().getSDEnable();
    ui_.next->set_visible(normal);
    ui_.last->set_visible(elite);
    ui_.tries_row->set_visible(!elite);
    ui_.band->set_visible(normal && wave() > 0);
    ui_.lair_panel->set_visible(!hunt);
    ui_.hunt_panel->set_visible(hunt);
    ui_.hunt_buttons->set_visible(hunt);
    ui_.fight->set_visible(!closed);
    ui_.fight->set_grey(!isCanBat());
    ui_.fight_dot->set_visible(isCanBat());
    ui_.activate.button->set_visible(closed);
    ui_.activate.button->set_grey(!may_activate());
    ui_.sweep->set_visible(normal && isCanBat() && wave() > 0 &&
                           get_battle_bag().mPlyLvl >= get_const_value(UID_SD_OPEN));
    if (hunt) {
        show_hunt();
    } else {
        show_lair();
    }
}

void DungeonPreview::show_lair() {
    const CopyCsvFunc* boss = get_CopyFunc_of(duneCfgId());
    ui_.rewards->show(boss ? boss->getReward() : std::vector<ItemCount>{});
    ui_.line->set_text(format_text("当前波次: %d", {wave()}));
    ui_.activate.icon->set_picture(getItemIconByCfgID(get_const_whole(UID_DUNE_OPEN)));
    const double collected = union_model().getUnionContri(), needed = get_const_value2(UID_DUNE_OPEN);
    ui_.activate.price->set_text(get_num_show(needed) + "/" + get_num_show(collected));
    show_enough(*ui_.activate.price, collected >= needed);
}

void DungeonPreview::show_hunt() {
    ui_.award_dot->set_visible(union_model().has_mow_prize());
    ui_.damage->set_text(get_num_show(static_cast<double>(union_model().getMWUHurt()), {.comma = true}));
    onTimerSchedule2(ui_.countdown, get_module_remain_refreshTime1(SID_UNION_11103));
    show_double_tip(*this, SID_UNION_11103, layout().z() + 1);
}

void DungeonPreview::onOpen() {
    if (!may_activate()) return show_tips_pop(2145, "没有权限");
    if (asking_.begin(JexMsgUnSetSend::kId)) sendBaseSetReq(USET_ACTIVE, GuildDungeonOpen{BAT_KND_BOSS2});
}

void DungeonPreview::onBattle() {
    if (!isCanBat()) return show_tips_pop(2256, "没有挑战次数");
    std::optional<QvBatArg> battle = make_guild_battle(duneCfgId(), wave());
    if (!battle || asking_.waits()) return;
    const auto back = [](auto&&...) {
        showUnionCopy(true);
        sendSelfReq();
    };
    if (run_challenge_battle(std::move(*battle), this, back)) showUnionCopy(false);
}

void DungeonPreview::onSaoDang() {
    if (!isCanBat()) return show_tips_pop(2256, "没有挑战次数");
    if (asking_.begin(JexMsgDuneSend::kId)) sendBatReq(duneCfgId());
}

}  // namespace

Owned<BaseView> make_union_dungeon() { return make_node<UnionDungeon>(); }

void createDungeonPreview(GuildCopyKind vType) { open_guild_window<DungeonPreview>(GuildWindow::Boss, vType); }
