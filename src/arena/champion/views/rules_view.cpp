// Who takes part, how the rounds go, and how bets are paid.

#include "arena/champion/bracket.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "arena/normal/model.h"
#include "base/format.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/kit/view_slot.h"

namespace {

struct ChampionRulesLayout {
    static constexpr auto kLayout = "arena/SSRule";
    TabBar* tabs;
    std::array<Widget*, 3> pages;
    Label *rank, *times, *odds;
    Button* arena;
    RewardRow* coin;
    void bind(Binder& b) {
        b("tabs", tabs)("Panel_{n}", pages)("Label_rank", rank)("times", times)("odds", odds);
        b("Button_skill", arena)("Panel_node2", coin);
    }
};

class SSRule : public BaseTip {
public:
    SSRule() : ui_(load<ChampionRulesLayout>()) {
        const ChampionRules rules = champion_rules();
        show_rank();
        for (const auto* news : {&ARENA_BRIEF_UPDATE, &RANK_LIST_UPDATE}) listen(*news, [this] { show_rank(); });
        ui_.times->set_text(format_text("开赛%d分钟后进入第一轮。\n每轮先竞猜%d分钟，再比赛%d分钟。",
                                        {rules.WAIT_TIME, rules.GUESS_TIME, rules.BATTLE_TIME}));
        ui_.odds->set_text(format_text("每轮有一场比赛可以竞猜，最多押%d枚竞猜币。\n猜中得到%s倍，猜错返还%s%%。",
                                       {rules.MAX_BET, coins_text(rules.WIN_MUL), coins_text(rules.LOST_BACK * 100)}));
        ui_.coin->show(std::vector<ItemCount>{{rules.SPORTS_ID, 0}});
        ui_.arena->on_click([this] {
            onClose();
            leave_for_arena();
        });
        ui_.tabs->set_tabs({{1, "参赛资格"}, {2, "赛程"}, {3, "竞猜与奖励"}}, 1, [this](int tag) { show_page(tag); });
        show_page(1);
    }

private:
    void show_rank() const {
        const int32_t rank = arena_model().get_rankId();
        ui_.rank->set_text(rank > 0 ? std::to_string(rank) : "还未参与比赛");
    }

    void show_page(int tag) {
        for (int number = 0; Widget * page : ui_.pages) page->set_visible(++number == tag);
    }

    ChampionRulesLayout ui_;
};

}  // namespace

void createSSRule() { open_one<SSRule>(); }
