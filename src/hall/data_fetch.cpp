#include "hall/data_fetch.h"

#include "activity/festival.h"
#include "app/timers.h"
#include "net/heartbeat.h"
#include "net/login_inf.h"
#include "protocol/artifact.h"
#include "protocol/bag.h"
#include "protocol/bond.h"
#include "protocol/building.h"
#include "protocol/champion.h"
#include "protocol/formation.h"
#include "protocol/friends.h"
#include "protocol/gem.h"
#include "protocol/good_gift.h"
#include "protocol/hero.h"
#include "protocol/idle_reward.h"
#include "protocol/investment.h"
#include "protocol/journey.h"
#include "protocol/login.h"
#include "protocol/mine.h"
#include "protocol/mini_game.h"
#include "protocol/pass_card.h"
#include "protocol/player_info.h"
#include "protocol/recharge.h"
#include "protocol/red_dot.h"
#include "protocol/relic_run.h"
#include "protocol/rune.h"
#include "protocol/server_setting.h"
#include "protocol/shop.h"
#include "protocol/small_activities.h"
#include "protocol/star_plan.h"
#include "protocol/statue.h"
#include "protocol/task.h"
#include "protocol/temple.h"
#include "protocol/territory_city.h"
#include "protocol/territory_tax.h"
#include "protocol/tower_defence.h"
#include "protocol/training.h"
#include "tables/module_rules.h"
#include "tables/territory/ids.h"

void send_init_rune_msg(double slots, double lists) {
    for (int32_t type = 1; type <= 5; ++type) {
        send_staged({{slots, JexSlotGetMsg{type}}, {lists, JexRuneInfoMsg{type}}});
    }
}

void fetch_all_data() {
    const int64_t role = get_role_id();
    send_heartbeat();
    JexSendMsgToS(JexArtifactInit{});
    send_staged({
        {0.10, JexMagicDetailMsg{}},
        {0.12, JexGetStarTempleMsg{}},
        {0.12, MsgCSChLi{}},
        {0.12, CSPCAllSQ{}},
        {0.12, CSShxREQ{}},
        {0.13, JexMsgDailyRechargeDataMsg{RECH_TYPE_PAYFAN}},
        {0.14, JexMsgPlayerInfo{role}},
        {0.10, JexGetTrainingEntityMsg{role, TrainingType::LEAD}},
        {0.13, JexGetTrainingEntityMsg{role, TrainingType::ARMY}},
        {0.16, JexGetTrainingEntityMsg{role, TrainingType::ARCHER}},
        {0.16, JexGetBuildMsg{}},
        {0.16, JexGetCastleMsg{role}},
        {0.20, JexFettersSend{}},
        {0.20, JexMsgHeroBagGet{role}},
        {0.22, JexRelicInit{}},
        {0.22, JexMsgTowerDefDataMsg{}},
        {0.22, QvYJCSInit{}},
        {0.24, JexGetHeroTempleMsg{role}},
        {0.24, JxGetTitleInfoMsg{role}},
        {0.24, GJMsgCSGet{}},
        {0.25, JxGetBagMsg{role}},
        {0.25, JexMsgSettingDataMsg{}},
        {0.25, JexMsgActChaosGiftMsg{}},
        {0.25, JxGetTotalTaskMsg{}},
        {0.26, JexMsgHeroDrawingsGet{role}},
        {0.30, JxGetFriendsListMsg{}},
        {0.30, JxGetBlackListMsg{}},
        {0.30, JexMsgHeadFrameReq{}},
        {0.30, JexRedDataReq{}},
        {0.30, JexMsgCommonTaskDataMsg{}},
        {0.30, JexMsgMainTaskDataMsg{}},
        {0.32, JexMsg_C2S_1147{}},
        {0.34, JexMsgKFKHDataMsg{}},
        {0.35, JexMsgShopSend{role}},
        {0.35, JexMineInitSend{}},
        {0.35, JexMygameGetInfo{role}},
        {0.35, JexGetIlluListMsg{}},
        {0.37, MsgCSDayBUY{}},
        {0.38, JexMsgDailyRechargeDataMsg{RECH_TYPE_DDPAY}},
        {0.38, CSRnkUseGET{}},
        {0.40, JxMsgCSTeam{role}},  // last: formations are looked at together with the units in them
    });
    send_init_rune_msg();
    if (get_modoule_openSt(SID_MINE)) JexSendMsgToS(JexMineInitSend{});
    JexSendMsgToS(FastMsgCSReq{});
}

void msg_after_enter_game() {
    send_staged({
        {0.10, JexMsgPassCardDataMsg{}},
        {0.15, CSPlanCaiJF{}},
        {0.18, CSYJiuCrd{}},
        {0.18, CSSuperTQ{}},
        {0.20, AdvnMsgCSGet{}},
        {0.22, JexMsgTouZiDataMsg{1}},
        {0.22, JexMsgTouZiDataMsg{2}},
        {0.24, CSDmdREQ{}},
        {1.20, JxMsgNoticeCS{}},
    });
    send_lum_init_msg();
}

void fetch_data_after_break() {
    const int64_t role = get_role_id();
    JexSendMsgToS(JexArtifactInit{});
    JexSendMsgToS(JxGetBagMsg{role});
    JexSendMsgToS(JexMsgHeroBagGet{role});
    send_staged({
        {0.02, JxMsgCSTeam{role}},
        {0.04, JexGetTrainingEntityMsg{role, TrainingType::LEAD}},
        {0.07, JexGetTrainingEntityMsg{role, TrainingType::ARMY}},
        {0.10, JexGetTrainingEntityMsg{role, TrainingType::ARCHER}},
        {0.08, JexGetBuildMsg{}},
        {0.08, JexGetCastleMsg{role}},
        {0.10, JexMagicDetailMsg{}},
        {0.10, JexGetStarTempleMsg{}},
        {0.10, JexGetHeroTempleMsg{role}},
        {0.12, CSShxREQ{}},
        {0.12, CSDmdREQ{}},
        {0.14, JexRelicInit{}},
        {0.20, JexFettersSend{}},
        {0.20, JexMsgPlayerInfo{role}},
        {0.25, JexMygameGetInfo{role}},
        {0.25, JexGetIlluListMsg{}},
        {0.30, JxGetFriendsListMsg{}},
        {0.30, JxGetBlackListMsg{}},
        {0.30, JexMsgHeroDrawingsGet{role}},
    });
    send_init_rune_msg(0.22, 0.14);
}

bool is_last_after_break(int request) { return request == JexMsgHeroDrawingsGet::kId; }
