#include "instances/copy_view.h"

#include "app/remind_once.h"
#include "base/numbers.h"
#include "battle/course/entry.h"
#include "player/popups.h"
#include "ranking/ranking.h"

constinit const ScoreStyle dealt_score{[](int64_t damage) { return get_num_show1(static_cast<double>(damage)); }};

void CopyView::fight(QvBatArg battle, std::string_view folder) {
    const auto back = [this](BattleOutcome outcome, auto&&...) {
        fighting_.end();
        back_from_battle(outcome == BATTLE_RESULT_WIN);
    };
    const bool runs = battle.mbChall ? run_challenge_battle(std::move(battle), this, back)
                                     : run_copy_battle(std::move(battle), this, back, folder);
    if (runs) fighting_ = hide();
}

BestThree::BestThree(TopThree& panel, int32_t type, const ScoreStyle& style, std::function<void()> more)
    : collector_(type, [&panel, &style](const Ranking& best) { panel.show(best, style); }) {
    panel.panel->on_click(more ? std::move(more) : [type] { createRackDetailUI(type); });
}

void ask_to_buy_try(std::string_view key, std::string question, std::function<void()> buy) {
    if (is_tip_skip(key)) return buy();
    popups().openTipBox({.text = std::move(question),
                         .buttons = {{get_game_text(1013, "确定"), std::move(buy)}, {get_game_text(1016, "取消")}},
                         .memory = create_skip_args(key)});
}
