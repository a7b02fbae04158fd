// How a match, a bet or a season has ended. Several of these may lie on each other.

#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "base/format.h"
#include "protocol/champion_team.h"
#include "ranking/rank_parts.h"

namespace {

struct ChampionResultLayout {
    static constexpr auto kLayout = "arena/SSResult";
    Label *title, *line, *next;
    Widget *duel, *finish;
    Versus match;
    Podium best;
    void bind(Binder& b) {
        b("txt_title", title)("Label_result", line)("Label_next", next)("match", duel)("match", match);
        b("Image_finish", finish)("Image_finish", best);
    }
};

class SSResult : public BaseTip {
public:
    explicit SSResult(std::string_view title) : ui(load<ChampionResultLayout>()) { ui.title->set_text(title); }
    ChampionResultLayout ui;
};

ChampionResultLayout& open_result(std::string_view title) {
    return show_view(Layer::Main, make_node<SSResult>(title))->ui;
}

}  // namespace

void show_match_result(const ChampionMatch& match) {
    ChampionResultLayout& ui = open_result("比赛结果");
    ui.duel->set_visible(true);
    ui.match.show(match);
    ui.line->set_text(round_name(champion_round(match.mPkId)));
}

void show_bet_result(const GuessContent& bet) {
    ChampionResultLayout& ui = open_result("竞猜结果");
    const bool right = bet.mBetRet == 1;
    ui.line->set_text(format_text(right ? "竞猜成功，赢得%d竞猜币" : "竞猜失败，返还%d竞猜币", {bet.mBalanceCoin}));
    ui.next->set_visible(champion_model().state().mMatchRate < kChampionRounds);
    const ChampionMatch* known = champion_model().getPkDataById(bet.mPkId);
    if (!known) return;
    ChampionMatch match = *known;  // the bet may tell of its end before the bracket does
    match.mWiner = right == (match.mPlayerA == bet.mWiner) ? match.mPlayerA : match.mPlayerB;
    ui.duel->set_visible(true);
    ui.match.show(match);
}

void show_season_result() {
    ChampionResultLayout& ui = open_result("赛季结束");
    ui.finish->set_visible(true);
    ui.best.show(last_season_ranking(), {[](int64_t) { return std::string(); }});
}
