// The arena itself: the player above three opponents, the week's chests, and the ways to everything else.

#include <algorithm>
#include <ranges>

#include "arena/ladder/duel.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/normal/tickets.h"
#include "arena/normal/views.h"
#include "base/server_name.h"
#include "battle/course/reports.h"
#include "common/cells/chest.h"
#include "common/guide/guide.h"
#include "common/hub/hub.h"
#include "common/hub/points.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "device/settings.h"
#include "engine/check_box.h"
#include "engine/progress.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/shop/ids.h"

namespace {

constexpr std::string_view kSkipSetting = "FastAreBAT";
constexpr int32_t kChallengesBeforeSkipping = 10;
constexpr int GUIDE_STEP954 = 954;  // the guide has him challenge somebody for the first time: the weakest
constexpr float kChestPlaces[] = {0.1f, 0.2f, 0.4f, 0.6f, 0.8f, 1};  // along the week's bar

/// Before his first battle here the player has no team for it; that one will be a copy of his main one.
int64_t attacking_power() {
    return get_team_battle_power(get_battle_bag().get_battle_team(BAT_KND_PvP1) ? BAT_KND_PvP1 : BAT_KND_MAIN);
}

struct Duellist {
    Widget* whole;
    PlayerIconNode* head;
    Label *name, *score, *power;
    void bind(Binder& b) { b.self(whole)("Panel_10", head)("Label_12", name)("Label_14", score)("Label_15", power); }
};

struct OpponentRow {
    Duellist who;
    Button* challenge;
    Label* action;
    Widget* cost;
    void bind(Binder& b) { b("", who)("Button_25", challenge)("Label_26", action)("cost", cost); }

    void show(const ArenaUser& opponent, int64_t own_power, bool free) {
        const int64_t power = power_of_opponent(opponent);
        show_head(*who.head, head_of(opponent.mHead, opponent.mFrame), opponent.mUid);
        who.name->set_text(opponent.mName + " " + make_svr_name(opponent.mUid));
        who.score->set_text(std::to_string(opponent.mWinPoint));
        who.power->set_text(duel_power_text(power));
        who.power->set_color(theme_color(power > own_power ? "#ff6a55" : "sky"));
        challenge->set_grey(!has_try());
        action->set_text(free ? get_game_text(1323, "免费") : "挑战");
        cost->set_visible(!free);
    }
};

struct OpponentsLayout {
    static constexpr auto kLayout = "arena/ArenaView1";
    Duellist own;
    std::array<OpponentRow, 3> opponents;
    Label *rank, *week, *free_tries;
    Progress* bar;
    TicketCounter tickets;
    CheckBox* skip;
    Button *team, *records, *others, *ranking, *rewards, *shop;
    void bind(Binder& b) {
        b("Panel_8", own)("pItem{n}", opponents)("Label_13", rank)("tip", week)("Label_38", free_tries);
        b("ProgressBar_3/bar", bar)("tickets", tickets)("CheckBox_39", skip)("Button_22", team)("Button_23", records);
        b("Button_39", others)("Button_27", ranking)("Button_27_0", rewards)("Button_27_1", shop);
    }
};

class ArenaViewNormal : public QVBaseUI {
public:
    ArenaViewNormal() : ui_(load<OpponentsLayout>()) {
        hide_during_duels(*this);
        attach_exit_call([] {
            if (auto* duels = session().find<ArenaDuels>()) duels->forget();
        });
        place_chests();
        connect_buttons();
        for (const auto* news : {&ARENA_NOR_UPDATE, &NOR_PLAYER_UPDATE, &RANK_LIST_UPDATE, &BOX_STATE_STATE,
                                 &BACK_FROM_FIELD, &BAG_UPDATE})
            listen(*news, [this] { updateView(); });

        if (!arena_model().is_asked_for()) {
            arena_model().sendArenaReq();
            arena_model().sendABriefReq();
        }
        sendPointGet(PKIND_ARENA);
        updateView();
        guide_target(*this, GUIDE_STEP954, [this] { return easiest_challenge(); });
    }

private:
    GuideAnswer easiest_challenge() const {
        const auto opponents = arena_model().get_arePlayers() | std::views::take(ui_.opponents.size());
        const auto weakest = std::ranges::min_element(opponents, {}, power_of_opponent);
        if (weakest == opponents.end()) return {};
        return ui_.opponents.at(static_cast<size_t>(weakest - opponents.begin())).challenge;
    }

    void place_chests() {
        const size_t count = std::min(get_point_data_with_kind(PKIND_ARENA).size(), std::size(kChestPlaces));
        for (size_t i = 0; i < count; ++i) {
            BoxNode& chest = ui_.bar->add(make_node<BoxNode>());
            chest.set_name("chest" + std::to_string(i + 1));
            chest.setBoxScale(0.56f);
            chest.set_anchor({0.5f, 0.5f});
            chest.set_position({ui_.bar->size().w * kChestPlaces[i] - (kChestPlaces[i] == 1 ? 20.f : 0.f), 30});
            chests_.push_back(&chest);
        }
    }

    void connect_buttons() {
        ui_.tickets.serve();
        ui_.team->on_click([] { arena_duels().edit_defence(BAT_KND_PvP1); });
        ui_.records->on_click([] { createArenaBatRecord(BAT_KND_PvP1); });
        ui_.ranking->on_click([] { createArenaRankView(BAT_KND_PvP1, RankPage::RANK); });
        ui_.rewards->on_click([] { createArenaRankView(BAT_KND_PvP1, RankPage::AWARD); });
        ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10206); });
        ui_.others->on_click([this] { refresh_.send(JxMsgAUserRefreshReq{}); });
        ui_.skip->set_selected(LCGetUserCfgBool(kSkipSetting));
        ui_.skip->on_change([this](bool skip) { choose_skipping(skip); });
    }

    void updateView() {
        const ArenaModel& arena = arena_model();
        const int64_t own_power = attacking_power();
        show_own_row(own_power);
        for (size_t i = 0; i < ui_.opponents.size(); ++i) {
            OpponentRow& row = ui_.opponents[i];
            row.who.whole->set_visible(i < arena.get_arePlayers().size());
            if (!row.who.whole->visible()) continue;
            row.show(arena.get_arePlayers()[i], own_power, arena.get_areFreeNum() > 0);
            row.challenge->on_click([this, opponent = arena.get_arePlayers()[i]] { challenge(opponent); });
        }
        ui_.week->set_text(format_game_text(1235, "本周已挑战次数：%d/%d", {arena.get_areNNum(), weekly_goal()}));
        ui_.bar->set_percent(100.f * static_cast<float>(arena.get_areNNum()) /
                             static_cast<float>(std::max(weekly_goal(), 1)));
        ui_.free_tries->set_text(format_game_text(1236, "今日免费挑战次数: %d", {arena.get_areFreeNum()}));
        const auto& rows = get_point_data_with_kind(PKIND_ARENA);
        for (size_t i = 0; i < std::min(chests_.size(), rows.size()); ++i) chests_[i]->updateView(*rows[i]);
    }

    void show_own_row(int64_t power) {
        const int32_t rank = arena_model().get_rankId();
        show_head(*ui_.own.head, own_head(), get_role_id());
        ui_.own.name->set_text(get_battle_bag().mNick);
        ui_.own.score->set_text(std::to_string(arena_model().get_areNScore()));
        ui_.own.power->set_text(duel_power_text(power));
        ui_.rank->set_text(rank > 0 ? get_game_text(1238, "排行：") + std::to_string(rank)
                                    : get_game_text(1237, "排行：未上榜"));
    }

    void choose_skipping(bool skip) {
        const int32_t missing = kChallengesBeforeSkipping - arena_model().get_join_count();
        if (!skip || missing <= 0) return LCSetUserCfgBool(kSkipSetting, skip);
        ui_.skip->set_selected(false);
        show_tips_pop(format_text("完成 %d 次挑战方可勾选跳过战斗", {missing}));
    }

    void challenge(const ArenaUser& opponent) {
        arena_duels().forget();
        if (!has_try_or_says(1239) || leave_to_server(opponent)) return;
        arena_duels().challenge(BAT_KND_PvP1, opponent);
    }

    /// False where the player wants to fight himself, or has no team yet that could do it for him.
    bool leave_to_server(const ArenaUser& opponent) {
        if (!LCGetUserCfgBool(kSkipSetting)) return false;
        const QvBatTeam* team = get_battle_bag().get_battle_team(BAT_KND_PvP1);
        if (!team) {
            show_tips_pop("PvP编队异常");
            return false;
        }
        const ArenCSJump quick{.mMyFormID = team->mTeamID, .mDstUid = opponent.mUid};
        if (quick_.send(quick)) post_to_report(quick, arena_model().get_join_count(), BAT_KND_PvP1);
        return true;
    }

    OpponentsLayout ui_;
    std::vector<BoxNode*> chests_;
    RequestButton refresh_{{ui_.others}};
    RequestButton quick_{{ui_.opponents[0].challenge, ui_.opponents[1].challenge, ui_.opponents[2].challenge},
                         TouchLock::Battle};
};

}  // namespace

void createArenaViewN() { open_one<ArenaViewNormal>(); }
