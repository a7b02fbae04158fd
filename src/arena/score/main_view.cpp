#include "app/countdown.h"
#include "arena/ladder/duel.h"
#include "arena/ladder/views.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "arena/score/views.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/progress.h"
#include "net/packet_mgr.h"
#include "ranking/rank_parts.h"
#include "tables/arena/ids.h"

namespace {

struct ScoreLayout {
    static constexpr auto kLayout = "arena/ArenaView2";
    Podium leaders;
    Image* badge;
    Label *stage, *way, *rank, *timer;
    Progress* bar;
    Button *rules, *match, *team, *records, *ranking, *rank_rewards, *stage_rewards, *heroes, *pass;
    void bind(Binder& b) {
        b("top", leaders)("lvIcon", badge)("lvTip", stage)("txt_bar", way)("myRank", rank)("timeVal", timer)("bar",
                                                                                                             bar);
        b("btn_help", rules)("match", match)("team", team)("report", records)("rank", ranking);
        b("Button_61", rank_rewards)("Button_60", stage_rewards)("heroScBtn", heroes)("Button_59", pass);
    }
};

Ranking as_ranking(const std::vector<ArenaUser>& players) {
    Ranking ranking;
    for (const ArenaUser& one : players)
        ranking.places.push_back({BAT_SKND_PvP1, one.mUid, one.mWinPoint, one.mName, one.mHead, one.mFrame});
    return ranking;
}

class ArenaViewScore : public QVBaseUI {
public:
    ArenaViewScore() : ui_(load<ScoreLayout>()) {
        hide_during_duels(*this);
        ui_.rules->on_click([] { openRuleDescView(SID_SCORE); });
        ui_.match->on_click([] {
            JexSendMsgToS(JxMsgSCMacthReq{});
            createMatchView();
        });
        ui_.team->on_click([] { arena_duels().edit_defence(BAT_SKND_PvP1); });
        ui_.records->on_click([] { createArenaBatRecord(BAT_SKND_PvP1); });
        ui_.ranking->on_click([] { createArenaRankView(BAT_SKND_PvP1, RankPage::RANK); });
        ui_.rank_rewards->on_click([] { createArenaRankView(BAT_SKND_PvP1, RankPage::AWARD); });
        ui_.stage_rewards->on_click(createArenaStageAward);
        ui_.heroes->on_click(createArenaHeroScore);
        ui_.pass->on_click([] { show_tips_pop(1977, "暂未开放，敬请期待"); });
        ui_.pass->set_grey(true);
        listen(SCORE_UI_UPDATE, [this] { updateView(); });
        listen(ARENA_SC_UPDATE, [this] { updateView(); });

        if (!score_model().is_asked_for()) {
            score_model().sendBriefReq();
            score_model().sendSCPVPReq();
        }
        updateView();
    }

private:
    void updateView() {
        const ScoreModel& arena = score_model();
        onTimerSchedule2(ui_.timer, arena.get_scoreEndTime());
        show_stage(arena.get_areScore());
        ui_.leaders.show(as_ranking(arena.get_rankings()), {.of_nobody = false});
        ui_.rank->set_text(get_game_text(1257, "我的排名：") + rank_or_none(arena.get_scoreRank()));
    }

    void show_stage(int32_t points) {
        ui_.stage->set_text(getScoreStageName(points));
        ui_.badge->set_picture(getScoreStageImg(points));
        const auto [begin, next] = stage_span(points);
        const double done = static_cast<double>(points) - begin;
        ui_.way->set_text(next ? format_text("%.0f/%d", {done, *next - begin}) : std::to_string(points));
        ui_.bar->set_percent(next ? static_cast<float>(100 * done / (*next - begin)) : 100);
    }

    ScoreLayout ui_;
};

}  // namespace

void createArenaViewSc() { open_one<ArenaViewScore>(); }
