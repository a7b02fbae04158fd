#include "app/layers.h"
#include "app/view.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "engine/label.h"
#include "instances/copy_view.h"
#include "instances/windows.h"
#include "ranking/rank_parts.h"
#include "tables/instances/dragon.h"

namespace {

struct BandRow {
    static constexpr auto kTemplate = "band_row";
    RankPlace place;
    RewardRow* rewards;
    void bind(Binder& b) { b("", place)("rewards", rewards); }
};

struct HurtLayout {
    static constexpr auto kLayout = "instances/RankHurtMain";
    TabBar* tabs;
    Widget *hurt_page, *reward_page, *no_battle;
    RankingList ranks;
    List* bands;
    BandRow own;
    void bind(Binder& b) {
        b("tabs", tabs)("ranks", hurt_page)("ranks", ranks)("reward_page", reward_page)("own_band", own)(
            "Label_noBattle", no_battle);
        b("ListView_reward", bands).row<BandRow>();
    }
};

/// Who has hurt the dragon most, and what each rank gets when he leaves.
class RankHurtMain : public BaseTip {
public:
    explicit RankHurtMain(S_TYPE tab) : ui_(load<HurtLayout>()) {
        ui_.tabs->set_tabs({{HURT, "伤害排行"}, {REWARD, "排行奖励"}}, tab, [this](int chosen) { choose(chosen); });
        int32_t place = 0;
        for (const DragonRankCsv& band : get_dragon_rank_cfg()) {
            BandRow& row = ui_.bands->add_row<BandRow>();
            row.place.show(++place, band.mRankStr);
            row.rewards->show(band.mRewards);
        }
        ui_.ranks.marks = ServerMarks::Strangers;
        show({});
        choose(tab);
        ranking_.ask();
    }

private:
    void choose(int tab) { ui_.hurt_page->set_visible(tab == HURT), ui_.reward_page->set_visible(tab == REWARD); }

    void show(Ranking ranking) {
        const DragonRankCsv* band = ranking.own_rank > 0 ? get_dragon_rank_of(ranking.own_rank) : nullptr;
        ui_.own.place.show(ranking.own_rank);
        if (ranking.own_rank <= 0) ui_.own.place.number->set_text("");  // the words beside it say why
        ui_.own.rewards->show(band ? band->mRewards : std::vector<ItemCount>{});
        ui_.no_battle->set_visible(ranking.own_rank <= 0);
        if (ranking.own_rank > std::ssize(ranking.places)) ranking.own_rank = 0;
        ui_.ranks.show(ranking, dealt_score);
    }

    HurtLayout ui_;
    RankingCollector ranking_{RANK_DRAGON, [this](const Ranking& ranking) { show(ranking); }};
};

}  // namespace

void open_dragon_ranking(S_TYPE tab) { add_to_main_center(make_node<RankHurtMain>(tab)); }
