#include "common/hub/red_rule.h"
#include "ranking/rank_ctrl.h"

void add_ranking_reds() {
    for (const RankBoard& board : monument_boards()) {
        add_red_rule(
            {.id = board.redID, .lit = [&board] { return !get_rank_ctrl().getAllCanGetList(board.iType).empty(); }});
    }
}
