// An arena's ranking, and what its ranks are paid.

#include "arena/ladder/duel.h"
#include "arena/ladder/reward_rows.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "base/numbers.h"
#include "common/cells/tab_bar.h"
#include "common/kit/fill_list.h"
#include "common/kit/fit.h"
#include "common/kit/kit_parts.h"
#include "common/kit/row_table.h"
#include "common/kit/view_slot.h"
#include "player/battle_bag.h"

namespace {

constexpr size_t kLeastPlaces = 10;
const ScoreStyle kArenaScore{[](int64_t point) { return get_num_show1(static_cast<double>(point)); }, nullptr, false};

/// Longer bands get smaller, as far as they are common.
float band_font_size(std::string_view band) {
    switch (band.size()) {
        case 6: return 36;
        case 7: return 34;
        case 8: return 32;
        default: return 40;
    }
}

struct LadderRow {
    static constexpr auto kTemplate = "ladder_row";
    Widget* whole;
    RankRow row;
    Image *stage, *stage_ground;
    Label* stage_name;
    void bind(Binder& b) {
        b.self(whole)("", row)("Image_level", stage)("Image_21", stage_ground)("Label_level", stage_name);
    }

    void show(int32_t rank, const RankItem& entry, bool with_stage) {
        if (with_stage) {
            row.show(rank, entry, {.of_nobody = false}, ServerMarks::None);
        } else {
            row.show(rank, entry, kArenaScore, ServerMarks::Strangers);
        }
        stage->set_visible(with_stage && entry.id != 0);
        if (!stage->visible()) return;
        show_head(*row.head, head_of(entry.strIcon, entry.strFrame), entry.id);
        stage->set_picture(getScoreStageImg(entry.point));
        stage_ground->set_picture(getScoreStageNImg(entry.point));
        stage_name->set_text(getScoreStageName(entry.point));
    }
};

struct LadderLayout {
    static constexpr auto kLayout = "arena/RankList";
    Widget *ranks_page, *rewards_page, *ranks, *own_rewards_place;
    List* rewards;
    LadderRow own;
    RankRewardRow own_rewards;
    Label* not_fought;
    TabBar* tabs;
    void bind(Binder& b) {
        b("Panel_rand", ranks_page)("Panel_reward", rewards_page)("Panel_rand/listView", ranks);
        b("Panel_reward/listView", rewards)("my_item", own)("my_item_1", own_rewards)("my_item_1", own_rewards_place);
        b("Label_tip", not_fought)("tabs", tabs).row<LadderRow>().row<RankRewardRow>();
    }
};

class ArenaRankView : public BaseTip {
public:
    ArenaRankView(int32_t arena, RankPage page)
        : ui_(load<LadderLayout>()),
          scored_(arena == BAT_SKND_PvP1),
          ranges_(scored_ ? get_arenaRank_stages_of() : get_arenaN_stages_of()),
          collector_(arena, [this](const Ranking& whole) { take(whole); }) {
        arena_duels().forget();
        table_ = &add_row_table<LadderRow>(*ui_.ranks, [this](LadderRow& row, int index) {
            const auto& ranking = collector_.ranking();
            row.show(index + 1, ranking ? ranking->at(static_cast<size_t>(index)) : RankItem{}, scored_);
        });
        table_->updateView(kLeastPlaces);
        ui_.tabs->set_tabs({{1, get_game_text(1242, "排行榜")}, {2, get_game_text(1243, "排行奖励")}},
                           static_cast<int>(page), [this](int) { switchPage(); });
        collector_.ask();
        switchPage();
    }

private:
    bool shows_ranks() const { return ui_.tabs->selectTag() == static_cast<int>(RankPage::RANK); }
    bool has_fought() const { return (scored_ ? score_model().get_mBatCnt() : arena_model().get_mBatCnt()) > 0; }

    void take(const Ranking& ranking) {
        if (scored_) {
            score_model().set_scoreRank(ranking.own_rank);
        } else {
            arena_model().set_rankId(ranking.own_rank);
        }
        table_->updateView(static_cast<int>(std::max(ranking.places.size(), kLeastPlaces)));
        switchPage();
    }

    void switchPage() {
        ui_.ranks_page->set_visible(shows_ranks());
        ui_.rewards_page->set_visible(!shows_ranks());
        if (!shows_ranks() && ui_.rewards->count() == 0) list_rank_rewards(*ui_.rewards, ranges_);
        const bool has_own_row = shows_ranks() ? show_own_place() : show_own_rewards();
        ui_.not_fought->set_visible(!has_own_row && !has_fought());
    }

    bool show_own_place() {
        const auto& ranking = collector_.ranking();
        const bool known = ranking || (scored_ && has_fought());
        ui_.own.whole->set_visible(known);
        if (known) ui_.own.show(ranking ? ranking->own_rank : 0, ranking.value_or(Ranking{}).own(), scored_);
        return known;
    }

    bool show_own_rewards() {
        const int32_t rank = std::max(scored_ ? score_model().get_scoreRank() : arena_model().get_rankId(), 0);
        const RankRange* range = rank > 0 ? range_of_rank(ranges_, rank) : nullptr;
        ui_.own_rewards.show(rank, {}, range ? range->mReward : std::vector<ItemCount>{});
        ui_.own_rewards_place->set_visible(rank > 0 || has_fought());
        return ui_.own_rewards_place->visible();
    }

    LadderLayout ui_;
    bool scored_;
    RankRanges ranges_;
    RankingCollector collector_;
    TableView* table_ = nullptr;
};

}  // namespace

void RankRewardRow::show(int32_t rank, std::string_view band, const std::vector<ItemCount>& items) {
    constexpr float kRoom = 140;
    place.show(rank, band);
    if (!band.empty()) place.number->set_font_size(band_font_size(band));
    fit_width(*place.number, kRoom);
    rewards->show(items);
}

void list_rank_rewards(List& list, RankRanges ranges, bool by_rank) {
    const size_t rows = ranges.size();
    fill_list(list, rows, [&list, by_rank, ranges = std::move(ranges)](size_t place) {
        const RankRange& range = ranges[place];
        const int32_t rank = by_rank ? range.minRank : static_cast<int32_t>(place) + 1;
        row_at<RankRewardRow>(list, place).show(rank, range.rankStr, range.mReward);
    });
}

void createArenaRankView(int32_t arena, RankPage page) { open_one<ArenaRankView>(arena, page); }
