// The tournament's lists: the player's bets and matches, the last season's ranking, and what ranks are paid.

#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "arena/ladder/reward_rows.h"
#include "base/format.h"
#include "common/kit/fill_list.h"
#include "common/kit/share_height.h"
#include "common/kit/view_slot.h"
#include "net/login_inf.h"
#include "protocol/champion_team.h"

namespace {

struct MatchRow {
    static constexpr auto kTemplate = "Panel_taskItem";
    Versus players;
    Label *round, *coins;
    Widget* stake;
    Image* outcome;
    void bind(Binder& b) {
        b("", players)("Label_affair", round)("Label_propNum", coins)("stake", stake)("Image_result", outcome);
    }

    void show(const ChampionBet& bet) {
        const bool settled = bet.mRwd == BET_RIGHT || bet.mRwd == BET_WRONG, right = bet.mRwd == BET_RIGHT;
        const ChampionRules rules = champion_rules();
        round->set_text(round_name(champion_round(bet.mPkId)));
        players.left.show(bet.mGuessWiner, {}, settled ? std::optional(right) : std::nullopt);
        players.right.show(bet.mLoser, {}, settled ? std::optional(!right) : std::nullopt);
        outcome->set_picture(!settled ? "stepserver/waiting.png"
                             : right  ? "stepserver/KF_jcTips_font1.png"
                                      : "stepserver/KF_jcTips_font2.png");
        coins->set_text(!settled ? std::to_string(bet.mBetNum)
                        : right  ? "+" + coins_text(rules.gain_of(bet.mBetNum))
                                 : "-" + coins_text(rules.loss_of(bet.mBetNum)));
    }

    /// The player stands on the left.
    void show(const ChampionMatch& match) {
        const int64_t own = get_role_id();
        round->set_text(round_name(champion_round(match.mPkId)));
        players.left.show(own);
        players.right.show(match.mPlayerA == own ? match.mPlayerB : match.mPlayerA);
        stake->set_visible(false);
        outcome->set_picture(match.mWiner <= 0     ? "stepserver/waiting.png"
                             : match.mWiner == own ? "stepserver/KF_jcTips_sl.png"
                                                   : "stepserver/KF_jcTips_sb.png");
    }
};

struct MatchListLayout {
    static constexpr auto kLayout = "arena/SSMatchList";
    Label *title, *hint;
    List* list;
    Widget *window, *empty;
    void bind(Binder& b) {
        b("window", window)("txt_title", title)("txt_empty", hint)("ListView_27", list)("empty", empty).row<MatchRow>();
    }

    template <class Entry>
    void show(const std::vector<Entry>& entries) {
        constexpr float kRowHeight = 232, kHint = 600, kMost = 1400;
        empty->set_visible(entries.empty());
        const float least = entries.empty() ? kHint : 0;
        fit_height(*window, *list, kRowHeight * static_cast<float>(entries.size()), least, kMost);
        fill_list(*list, entries.size(),
                  [rows = list, entries](size_t at) { row_at<MatchRow>(*rows, at).show(entries[at]); });
    }
};

class SSMyGuess : public BaseTip {
public:
    SSMyGuess() : ui_(load<MatchListLayout>()) {
        ui_.title->set_text("我的竞猜");
        ui_.hint->set_text("当前还未进行竞猜");
        ui_.show(champion_model().bets());
        watch_champion(*this, [this] { ui_.show(champion_model().bets()); });
        champion_model().ask_for_bets();
    }

private:
    MatchListLayout ui_;
};

class SSReport : public BaseTip {
public:
    SSReport() : ui_(load<MatchListLayout>()) {
        ui_.title->set_text("我的战报");
        ui_.hint->set_text("当前还未进行比赛");
        ui_.show(champion_model().getReportData());
        watch_champion(*this, [this] { ui_.show(champion_model().getReportData()); });
    }

private:
    MatchListLayout ui_;
};

struct SeasonRankLayout {
    static constexpr auto kLayout = "arena/SSRank";
    Podium best;
    RankingList others;
    void bind(Binder& b) { b("top_node", best)("ranks", others); }
};

const ScoreStyle kWinsScore{[](int64_t wins) { return format_text("晋级赛胜%d场", {wins}); }, nullptr, false};

class SSRank : public BaseTip {
public:
    SSRank() : ui_(load<SeasonRankLayout>()) {
        ui_.others.marks = ServerMarks::None;
        ui_.others.least_places = 0;
        updateView();
        watch_champion(*this, [this] { updateView(); });
    }

private:
    void updateView() {
        const Ranking ranking = last_season_ranking();
        ui_.best.show(ranking, kWinsScore);
        ui_.others.show(ranking, kWinsScore, 4);
        if (ranking.own_rank == 0) ui_.others.own.score.text->set_text("未进晋级赛");
    }

    SeasonRankLayout ui_;
};

struct SeasonRewardLayout {
    static constexpr auto kLayout = "arena/SSReward";
    List* list;
    void bind(Binder& b) { b("ListView_46", list).row<RankRewardRow>(); }
};

struct SSReward : BaseTip {
    static constexpr int32_t kThisServer = 1;
    SSReward() {
        list_rank_rewards(*load<SeasonRewardLayout>().list, champion_ranges(get_cp_rwd_rank(kThisServer)), true);
    }
};

}  // namespace

void createMyGuess() { open_one<SSMyGuess>(); }
void createSSReport() { open_one<SSReport>(); }
void createSSRank() { open_one<SSRank>(); }
void createSSReward() { open_one<SSReward>(); }
