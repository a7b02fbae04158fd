#include "tower_defence/screens/team_screen.h"

#include <algorithm>

#include "app/layers.h"
#include "base/format.h"
#include "battle/course/start_request.h"
#include "battle/course/unit_grid.h"
#include "battle/sim/ground.h"
#include "battle/sim/tower_map.h"
#include "battle/sim/waves.h"
#include "battle/world/tower_land.h"
#include "common/cells/hero_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "tower_defence/battle/battle.h"
#include "tower_defence/screens/card_pool.h"
#include "tower_defence/screens/entry.h"
#include "tower_defence/screens/level_map.h"
#include "tower_defence/tower_progress.h"

namespace {

constexpr int kPoolZ = 2100;
constexpr size_t kFoesShown = 8;

struct TdLevelDataLayout {
    static constexpr auto kLayout = "tdbat/TdLevelData";
    RewardRow* rewards;
    void bind(Binder& b) { b("icon", rewards); }
};

/// No server tells a level's best players, so their three places stay vacant.
class TdLevelDataView : public BaseTip {
public:
    explicit TdLevelDataView(const QvTdLvCFG& level) {
        load<TdLevelDataLayout>().rewards->show(level.get_first_rewards());
    }
};

struct TdTeamPlace {
    Widget* place;
    HeroNode* unit;
    Label* caption;
    int32_t kind = OBJT_HERO;  // the page that a touch opens
    void bind(Binder& b) { b("", place)("unit", unit)("kind", caption); }

    void show(const TdTeamMbr* member, int32_t vacant_kind) {
        const QvBagHERO* held = member ? member->get_bag_hero() : nullptr;
        kind = held ? held->get_unit_kind() : vacant_kind;
        unit->UpdateByBagHero(held);
        unit->isCanClick(false);
        caption->set_text(!held && kind == OBJT_HERO ? "英雄/建筑" : get_team_name(kind));
    }
};

struct TdFoeFace {
    static constexpr auto kTemplate = "td_foe";
    Image* face;
    void bind(Binder& b) { b("face", face); }
};

struct TdTeamLayout {
    static constexpr auto kLayout = "tdbat/TdEditTeam";
    Button *back, *info, *pool, *start;
    Image* banner;
    Label *title, *lives, *gold, *count, *goals;
    TdStarRow stars;
    std::array<TdTeamPlace, get_td_max_mbrs()> places;
    Node *preview, *foes, *flyers;
    RewardRow* rewards;
    void bind(Binder& b) {
        b("back", back)("btnInfo", info)("btnPool", pool)("btnStart", start)("banner", banner)("banner/title", title);
        b("Life/txt", lives)("Gold/txt", gold)("count", count)("goals", goals)("stars", stars)("place{n}", places);
        b("preview", preview)("foes", foes)("flyers", flyers)("rewards", rewards).row<TdFoeFace>();
    }
};

class TdEditTeam : public QVBaseUI {
public:
    TdEditTeam(const QvTdLvCFG& level, const QvTdChapCFG& chapter, TdEntry& entry)
        : ui_(load<TdTeamLayout>()), level_(level), entry_(&entry), cards_(get_td_pool(level.mPool)) {
        set_name("tdTeam");
        team_.copy_td_team_from(entry.get_td_team());
        team_.mType = level.mHardLvl;
        for (const int32_t kind : {OBJT_LEAD, OBJT_YJUN, OBJT_HERO, OBJT_BUILD}) team_.add_used_kind(kind);
        team_.remove_limit_mbrs({&cards_, 1});

        ui_.banner->set_picture(chapter.cell_picture());
        show_level();
        show_land();
        show_foes();
        show_td_team();
        ui_.back->on_click([this] { remove(); });
        ui_.info->on_click([this] { add_to_scene_tip(make_node<TdLevelDataView>(level_)); });
        ui_.pool->on_click([this] { show_td_pol(team_.get_empty_kind(cards_).value_or(cards_.get_first_kind())); });
        ui_.start->on_click([this] { start(); });
        for (TdTeamPlace& place : ui_.places) place.place->on_click([this, &place] { show_td_pol(place.kind); });
    }

private:
    void show_level() {
        const char* hard = level_.mHardLvl > TD_HARD_COM ? "（困难）" : "";
        ui_.title->set_text(level_.number() + " " + level_.mName + hard);
        ui_.stars.show(level_);
        ui_.lives->set_text(std::to_string(level_.mLifes));
        ui_.gold->set_text(std::to_string(level_.mGolds));
        ui_.goals->set_text(format_text("一星：守住道路\n二星：剩余生命不少于 %d\n三星：剩余生命不少于 %d",
                                        {level_.lives_for(2), level_.lives_for(3)}));
        ui_.rewards->show(level_.get_first_rewards());
        ui_.rewards->set_state(level_.get_my_stars(get_td_stars()) > 0 ? NS_GOT : NS_NORMAL);
    }

    void show_land() {
        TowerMap map;
        BattleGround ground;
        if (!map.load(level_.map_file(), ground)) return;
        const auto [w, h] = ui_.preview->size();
        const float scale = h / TD_SCN_H;  // from the cave to the gate
        const float beyond = std::max((w / scale - kDesignSize.w) / 2, 0.f);
        Node& land = ui_.preview->add(make_tower_land(map, {kDesignSize.w, TD_SCN_H}, beyond));
        land.set_scale(scale);
        NtfCenterNode(land, *ui_.preview);
    }

    void show_foes() {
        std::set<int32_t> shown;
        for (const WaveItem& wave : read_wave_file(level_.wave_file())) {
            const JXUnitDT* foe = get_unit_data(wave.unit);
            if (foe && foe->mUnitMove == UMVT_SKY) ui_.flyers->set_visible(true);
            if (foe && shown.size() < kFoesShown && shown.insert(wave.unit).second)
                ui_.foes->add(make_row<TdFoeFace>(*ui_.foes)).row.face->set_picture(foe->get_unit_icon());
        }
    }

    /// The leader, the army, then heroes and buildings.
    void show_td_team() {
        const auto only = [this](int32_t kind) { return team_.get_kind_mbrs(kind).data(); };
        ui_.places[0].show(only(OBJT_LEAD), OBJT_LEAD);
        ui_.places[1].show(only(OBJT_YJUN), OBJT_YJUN);
        const std::vector<TdTeamMbr*> guards = team_.guards();
        for (size_t i = 0; i + 2 < ui_.places.size(); ++i)
            ui_.places[i + 2].show(i < guards.size() ? guards[i] : nullptr, OBJT_HERO);
        ui_.count->set_text(format_text("出战队伍 %d/%d", {team_.get_mbr_counts(), get_td_max_mbrs()}));
    }

    void show_td_pol(int32_t kind) {
        if (!pool_) {
            const auto changed = [this] {
                show_td_team();
                if (entry_) entry_->apply_team_obj(team_);
            };
            const auto saved = [this] { show_pop_tips("队伍已保存"); };
            pool_ = &add(make_node<TdCrdPolUI>(cards_, team_, TdCrdPolUI::Calls{changed, saved}), kPoolZ);
        }
        pool_->sim_touch_tab_btn(kind);
    }

    void start() {
        if (team_.guards().empty()) {
            show_pop_tips("请先带上英雄或建筑");
            return show_td_pol(OBJT_HERO);
        }
        if (!can_read_level(level_)) return;
        const QvBatTeam* stored = get_battle_bag().get_battle_team(BAT_KND_TOWERD);
        request_.send(td_battle_of(level_), stored ? stored->get_team_id() : 0, [this](const BatMsgSCStart& accepted) {
            // After a defeat the screen stays, for another try.
            create_towerd_main(&level_, team_, accepted, [screen = Weak<>(this)](BattleOutcome result, auto&&...) {
                if (screen && result == BATTLE_RESULT_WIN) screen->remove();
            });
        });
    }

    TdTeamLayout ui_;
    const QvTdLvCFG& level_;
    Weak<TdEntry> entry_;
    QvTdPolCrd cards_;
    QvTeamTd team_;
    Weak<TdCrdPolUI> pool_;
    BattleStartRequest request_{{ui_.start, ui_.back}};
};

}  // namespace

Owned<Node> create_td_team(const QvTdLvCFG& level, const QvTdChapCFG& chapter, TdEntry& entry) {
    return make_node<TdEditTeam>(level, chapter, entry);
}
