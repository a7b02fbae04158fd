#include "tables/instances/dragon.h"

#include "app/bubble.h"
#include "app/countdown.h"
#include "app/layers.h"
#include "base/log.h"
#include "base/times.h"
#include "common/hub/new_day.h"
#include "common/hub/server_day.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "common/popups/gem_box.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "instances/copy_view.h"
#include "instances/windows.h"
#include "player/battle_bag.h"
#include "protocol/daily_battles.h"
#include "protocol/territory.h"
#include "tables/battle_copy.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"
#include "tables/skill.h"
#include "tables/territory/sites.h"
#include "tables/unit.h"

namespace {

/// A dragon's skills side by side; a touch tells what each does.
void show_dragon_skills(Node& row, const DragonEntryCsv& dragon) {
    row.remove_children();
    for (const int32_t skill : dragon.mSkillId) {
        Image& icon = row.add(NtfCreateSprite(get_skill_icon(skill)));
        icon.set_size({120, 120});
        if (const SkillCsv* first = get_skill_cfg_data2(skill, 1))
            add_base_tip3(&icon, first->get_skill_desc(), first->get_skill_name());
    }
}

struct NextDragonLayout {
    static constexpr auto kLayout = "instances/FiveBossNext";
    Label *name, *story;
    Image* picture;
    Widget* skills;
    Button* ok;
    void bind(Binder& b) {
        b("txt_title", name)("Label_bossDesc", story)("Image_boss", picture)("Panel_skill", skills)("Button_sure", ok);
    }
};

const DragonEntryCsv* dragon_of_today() { return get_dragon_csv(DRAGON_OFF + get_dragon_turn(get_server_day())); }

class FiveBossNext : public BaseTip {
public:
    FiveBossNext() : ui_(load<NextDragonLayout>()) {
        ui_.ok->on_click([this] { onClose(); });
        listen(EVN_NEW_DAY, [this] { show(); });
        show();
    }

private:
    void show() {
        const DragonEntryCsv* today = dragon_of_today();
        const DragonEntryCsv* next = today ? get_next_dragon(today->mDragonKND) : nullptr;
        if (!next) return;
        ui_.name->set_text(next->mChalName);
        ui_.story->set_text(next->mDragonDesc);
        ui_.picture->set_picture(next->getDragonPic());
        show_dragon_skills(*ui_.skills, *next);
    }

    NextDragonLayout ui_;
};

struct DragonLayout {
    static constexpr auto kLayout = "instances/FiveBossMain";
    Image *ground, *dragon, *race, *coin;
    Label *name, *rank, *harm, *tries, *time, *bonus, *price;
    Widget *skills, *bonus_tip, *cost;
    Button *help, *fight, *ranks, *rewards, *next;
    TopThree best;
    void bind(Binder& b) {
        b("Image_bg", ground)("Image_boss", dragon)("txt_title", name)("Panel_skill", skills)("Panel_rank", best);
        b("Image_race", race)("Image_addTips", bonus_tip)("Label_addTips", bonus);
        b("Label_rank", rank)("Label_heightAtt", harm)("Label_challengeNum", tries)("Label_endTime", time);
        b("btn_help", help)("Button_rank", ranks)("Button_reward", rewards)("Button_next", next);
        b("Button_challenge", fight)("cost", cost)("Image_dia", coin)("Label_num", price);
    }
};

int64_t try_price() { return static_cast<int64_t>(get_const_value2(BOSS_CHALLENGE_PROP)); }

/// As his lair on the map says, or else that of the player's main stage.
double dragon_strength(int32_t dragon) {
    const auto& lairs = get_territory_data_by_type(LAND_TYPE_DRAGON);
    const auto lair = std::ranges::find(lairs, dragon, &JXTerritoryCsv::mTerrConfigId);
    if (lair != lairs.end() && (*lair)->mCopyDiff > 0) return (*lair)->mCopyDiff;
    const int32_t stage = get_battle_bag().get_main_cur_wave();
    const MainBatCsv* campaign = get_bat_main_data(stage);
    return campaign ? campaign->get_prop_coef(stage, 0).mCfgDif : 1;
}

/// The dragon whose turn it is. Nobody beats him: what counts is the most damage in one fight.
class FiveBossMain : public CopyView {
public:
    FiveBossMain();

private:
    void ask_server() { asking_.end(), asking_.send(JexGetDragonInfoMsg{}); }
    void show_dragon();
    void take_info(const JexGetDragonInfoMsgAck& info);
    void touch_fight();
    void start_battle();
    void back_from_battle(bool) override { info_.reset(), ask_server(); }

    DragonLayout ui_;
    DragonEntryCsv dragon_;
    std::optional<JexGetDragonInfoMsgAck> info_;
    BestThree best_{ui_.best, RANK_DRAGON, dealt_score, [] { open_dragon_ranking(REWARD); }};
    RequestButton asking_{{ui_.fight}};
};

FiveBossMain::FiveBossMain() : ui_(load<DragonLayout>()) {
    show_dragon();
    ui_.help->on_click([] { openRuleDescView(SID_FIVE); });
    ui_.ranks->on_click([] { open_dragon_ranking(HURT); });
    ui_.rewards->on_click([] { open_dragon_ranking(REWARD); });
    ui_.next->on_click([] { add_to_main_center(make_node<FiveBossNext>()); });
    ui_.race->on_click([this] { ui_.bonus_tip->set_visible(!ui_.bonus_tip->visible()); });
    ui_.fight->on_click([this] { touch_fight(); });
    on_message(*this, [this](const JexGetDragonInfoMsgAck& info) { take_info(info); });
    listen(EVN_NEW_DAY, [this] { ask_server(); });  // and nobody fights yesterday's meanwhile
    ask_server();
}

void FiveBossMain::show_dragon() {
    const DragonEntryCsv* today = dragon_of_today();
    if (!today || today->mDragonKND == dragon_.mDragonKND) return;
    dragon_ = *today;
    ui_.name->set_text(dragon_.mChalName);
    ui_.ground->set_picture(dragon_.getDragonBg());
    ui_.dragon->set_picture(dragon_.getDragonPic());
    show_dragon_skills(*ui_.skills, dragon_);
}

void FiveBossMain::take_info(const JexGetDragonInfoMsgAck& info) {
    if (info.mRet != 0) return log_line("on_msg_912", {{"Ret", info.mRet}});
    info_ = info;
    show_dragon();
    ui_.rank->set_text(info.mRank > 0 ? format_game_text(1249, "当前排行：%d", {info.mRank})
                                      : get_game_text(30001017, "未上榜"));
    ui_.harm->set_text(format_game_text(1250, "您本期最高伤害：%d", {info.mMaxDamage}));
    ui_.tries->set_text(format_game_text(1251, "剩余挑战次数：%d", {info.mFreeTimes}));
    ui_.bonus->set_text(format_game_text(1252, "%s的英雄对boss造成的伤害提升%d%%",
                                         {get_race_name_with_id(info.mRaceId), dragon_.mDamageBonus}));
    ui_.race->set_picture(race_icon(info.mRaceId));
    ui_.fight->set_grey(info.mFreeTimes <= 0 && info.mPaidTimes <= 0);
    ui_.cost->set_visible(info.mFreeTimes <= 0 && info.mPaidTimes > 0);
    ui_.coin->set_picture(getItemIconByCfgID(get_const_whole(BOSS_CHALLENGE_PROP)));
    ui_.price->set_text(std::to_string(try_price()));
    count_down(*ui_.time, {.end = get_local_time() + info.mTimeEnd - get_server_time(),
                           .words =
                               [](int64_t left) {
                                   return format_game_text(1253, "%d小时%0.2d分", {left / 3600, left / 60 % 60});
                               },
                           .at_zero = [this] { ask_server(); }});
    best_.ask();
}

void FiveBossMain::touch_fight() {
    if (!info_) return ask_server();  // the answer was lost
    if (info_->mFreeTimes > 0) return start_battle();
    if (info_->mPaidTimes <= 0) return show_tips_pop(1254, "本轮剩余挑战次数不足");
    if (!has_gems_or_tell(try_price())) return;
    ask_to_buy_try("KEY_1002", format_game_text(1255, "是否花费%d钻石购买一次挑战", {try_price()}),
                   [self = Weak<FiveBossMain>(this)] {
                       if (FiveBossMain* view = self.get()) view->start_battle();
                   });
}

void FiveBossMain::start_battle() {
    QvBatArg battle = create_challenge_arg();
    battle.mBatDesc = dragon_.mChalName;
    battle.mStageID = 1, battle.mCopyID = dragon_.mCopyId, battle.mClockSec = dragon_.mClockSec;
    battle.mAtrCoef = dragon_strength(dragon_.mDragonKND);
    battle.mBossCfg = dragon_.mBossCFG, battle.mBehvCfg = dragon_.mBehvCFG;
    battle.mRaceId = info_ ? info_->mRaceId : 0, battle.mHurtAdd = dragon_.mDamageBonus;
    fight(std::move(battle));
}

}  // namespace

void open_five_dragons() { open_one<FiveBossMain>(); }
