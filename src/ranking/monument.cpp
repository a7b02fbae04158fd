// The monument in the town: a stone for each board, with whoever leads it.

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/player_row.h"
#include "common/hub/city_windows.h"
#include "common/hub/red_dot.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "engine/action.h"
#include "engine/button.h"
#include "ranking/rank_ctrl.h"
#include "ranking/windows.h"
#include "tables/ranking/ids.h"

namespace {

struct MonumentTile {
    Widget* root;
    PlayerIconNode* head;
    Label* name;
    RankScore score;
    void bind(Binder& b) {
        score.bind(b);
        b.self(root)("headView", head)("Label_name", name);
    }

    void show(const RankBoard& board) {
        const RankItem* leader = get_rank_ctrl().getRankFirstData(board.iType);
        if (!leader || leader->id <= 0) {
            head->clearPlayerInfo();
            name->set_text(get_game_text(2077, "暂无"));
            return score.show(0, plain_score);
        }
        head->updateView(head_of(leader->strIcon));
        name->set_text(rank_name(*leader));
        score.show(leader->point, *board.score);
    }
};

struct MonumentLayout {
    static constexpr auto kLayout = "ranking/RankMain";
    std::array<MonumentTile, 8> tiles;
    Button* rules;
    void bind(Binder& b) { b("item_{n}", tiles)("Button_tip", rules); }
};

class RankMain : public TownCover {
public:
    RankMain();

private:
    void updateRankItem();

    MonumentLayout ui_;
};

RankMain::RankMain() : ui_(load<MonumentLayout>()) {
    ui_.rules->on_click([] { openRuleDescView(SID_WZFB); });
    for (size_t i = 0; i < ui_.tiles.size(); ++i) {
        const RankBoard& board = monument_boards()[i];
        Widget& tile = *ui_.tiles[i].root;
        tile.on_click([&tile, &board] {
            tile.run(sequence({scale_to(0.1, 1.05f), scale_to(0.1, 1.f), call([&board] { open_board(board); })}));
        });
        update_red_func2(tile, board.redID);
    }
    listen(RANK_LEADERS, [this] { updateRankItem(); });
    updateRankItem();
    get_rank_ctrl().sendRankDataReq();
}

void RankMain::updateRankItem() {
    for (size_t i = 0; i < ui_.tiles.size(); ++i) ui_.tiles[i].show(monument_boards()[i]);
}

}  // namespace

void createRankMainUI() { open_one<RankMain>(); }
