// The tournament's gate, with the last season's best three.

#include "app/countdown.h"
#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "arena/ladder/duel.h"
#include "arena/ladder/views.h"
#include "common/hub/player_cards.h"
#include "common/kit/request_button.h"
#include "common/kit/table_nodes.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/skeleton.h"
#include "tables/unit.h"

namespace {

struct Laureate {
    Widget *stand, *dot;
    Label *name, *likes;
    Button* like;
    void bind(Binder& b) {
        b("stand", stand)("NdRed", dot)("Label_name", name)("Label_likeNum", likes)("Button_good", like);
    }

    void show(const ChampionRank* place, bool may_like, float size) {
        const FriendsInfoStruct* card = place ? player_cards().find(place->mUId) : nullptr;
        name->set_text(!place ? "虚位以待" : card ? card->mStrNick : "");
        show_figure(card ? card->mIcon : 0, size);
        like->set_visible(place != nullptr);
        like->set_grey(!may_like);
        dot->set_visible(may_like);
        if (place) likes->set_text(std::to_string(place->mLikeNum));
    }

    void show_figure(int32_t unit, float size) {
        if (stand->child(unit)) return;
        stand->remove_children();
        const JXUnitDT* row = get_unit_data(unit);
        const JXRWuCsv* looks = row ? row->get_unit_res() : nullptr;
        Owned<Skeleton> figure = looks ? create_view_anima(*looks) : nullptr;
        if (!figure) return;
        figure->set_name("heroAni");
        figure->set_scale(figure->scale() * size);
        stand->add(std::move(figure), 0, unit);
    }
};

struct GateLayout {
    static constexpr auto kLayout = "arena/ChampionEnter";
    std::array<Laureate, 3> best;
    Label *season, *rank, *hours, *time_left;
    Widget* coming;
    Button *enter, *team, *rules;
    void bind(Binder& b) {
        b("Panel_rankItem{n}", best)("Label_txt1", season)("Label_txt2", rank)("Label_txt4", hours)("coming", coming);
        b("Label_txt4_time", time_left)("Button_enter", enter)("Button_team", team)("btn_help", rules);
    }
};

std::string time_until_season(int64_t left) {
    const std::string words = champion_time_left(left);
    return left >= 3600 ? "(剩余" + words + ")" : words;
}

class ChampionEnter : public QVBaseUI {
public:
    ChampionEnter() : ui_(load<GateLayout>()) {
        hide_during_duels(*this);
        ui_.enter->on_click(createCHampionMain);
        ui_.team->on_click([] { arena_duels().edit_champion_team(); });
        ui_.rules->on_click(createSSRule);
        watch_champion(*this, [this] { updateView(); });
        champion_model().ask_for_state();
    }

private:
    void updateView() {
        const ChampionModel& model = champion_model();
        if (!model.is_known()) return;
        const bool closed = model.state().mSeasonState == SEASON_CLOSED;
        const int32_t rank = model.own_rank().mRankNum;
        ui_.season->set_text(closed ? "当前赛季：未开始" : "当前赛季：进行中");
        ui_.rank->set_text("上届排名：" + (rank > 0 ? std::to_string(rank) : "暂未上榜"));
        ui_.coming->set_visible(closed);
        ui_.hours->set_text(season_hours(model.state().mStartTime));
        count_down(*ui_.time_left, {model.state().mStartTime, time_until_season});

        for (size_t i = 0; i < ui_.best.size(); ++i) {
            const ChampionRank* place = i < model.getRankData().size() ? &model.getRankData()[i] : nullptr;
            ui_.best[i].show(place, model.likes_left() > 0, i == 0 ? 0.5f : 0.4f);
            if (place) ui_.best[i].like->on_click([this, player = place->mUId] { like(player); });
        }
    }

    void like(int64_t player) {
        if (champion_model().likes_left() <= 0) return show_pop_tips("今日点赞次数已用完！");
        liking_.send(JexMsg_C2S_1143{player});
    }

    GateLayout ui_;
    RequestButton liking_{{ui_.best[0].like, ui_.best[1].like, ui_.best[2].like}};
};

struct ServersGateLayout {
    static constexpr auto kLayout = "arena/StepServerEnter";
    void bind(Binder&) {}
};

struct StepServerEnter : QVBaseUI {
    StepServerEnter() { load<ServersGateLayout>(); }
};

}  // namespace

void createChampionEnter() { open_one<ChampionEnter>(); }

void removeChampionEnter() { close_one<ChampionEnter>(); }

void createSSEnter() { open_one<StepServerEnter>(); }
