// One leaderboard: the best three on a podium, all others in a list, and where the player stands.

#include "app/view.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/button.h"
#include "player/events.h"
#include "ranking/ranking.h"
#include "ranking/windows.h"

namespace {

struct OwnScores {
    std::map<int32_t, std::function<int64_t()>> by_type;
};

struct BoardLayout {
    static constexpr auto kLayout = "ranking/RankDetail";
    Label* title;
    Button *rewards, *rules;
    Podium podium;
    RankingList list;
    void bind(Binder& b) {
        b("txt_title", title)("Button_reward", rewards)("Button_tip", rules)("top_node", podium)("ranks", list);
    }
};

class RankDetail : public QVBaseUI {
public:
    explicit RankDetail(const RankBoard& board);

private:
    void updateRankDetailView(Ranking ranking);

    BoardLayout ui_;
    RankBoard board_;
    RankingCollector collector_{board_.iType, [this](const Ranking& ranking) { updateRankDetailView(ranking); }};
};

RankDetail::RankDetail(const RankBoard& board) : ui_(load<BoardLayout>()), board_(board) {
    ui_.title->set_text(board.title());
    ui_.list.marks = board.marks;
    ui_.rules->set_visible(board.systemID > 0);
    ui_.rules->on_click([this] { openRuleDescView(board_.systemID); });
    ui_.rewards->set_visible(board.rewardType != 0);
    ui_.rewards->on_click([this] { createRankRewardUI(board_); });
    update_red_func2(*ui_.rewards, board.redID);
    const auto ask = [this] { collector_.ask(board_.count); };
    for (const auto* growth : {&POWER_UPDATE, &HERO_NUM_UPDATE}) {
        listen(*growth, [this, ask] { after(1, ask, "ask"); });  // he may stand higher by now
    }
    ask();
}

void RankDetail::updateRankDetailView(Ranking ranking) {
    const auto& own_scores = session().get<OwnScores>().by_type;
    if (const auto own = own_scores.find(board_.iType); own != own_scores.end()) ranking.own_point = own->second();
    ranking.own_rank = ranking.listed_rank();
    ui_.podium.show(ranking, *board_.score);
    ui_.list.show(ranking, *board_.score, static_cast<int32_t>(ui_.podium.steps.size()) + 1);
}

}  // namespace

void open_board(const RankBoard& board) { open_one<RankDetail>(board); }

void createRackDetailUI(int32_t type) {
    const RankBoard* board = getRankConfigByType(type);
    open_board(board ? *board : RankBoard{.iType = type});
}

void set_own_score(int32_t type, std::function<int64_t()> score) {
    session().get<OwnScores>().by_type[type] = std::move(score);
}
