// The tournament itself: four tabs below a bar of buttons, and the tab of the player's own match.

#include "arena/champion/bracket.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "arena/ladder/duel.h"
#include "arena/ladder/views.h"
#include "common/cells/tab_bar.h"
#include "common/hub/hub.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "social/chat/chat.h"
#include "tables/arena/ids.h"
#include "tables/shop/ids.h"

namespace {

enum TournamentTab { TAB_FINAL = 7, TAB_GROUPS = 8, TAB_BETTING = 9, TAB_OWN = 10 };

struct OwnBattleLayout {
    static constexpr auto kLayout = "arena/SSMyBattle";
    Widget* battle;
    Versus match;
    PhaseClock clock;
    SSUnopen cover;
    void bind(Binder& b) { b("battle", battle)("match", match)("phase", clock)("unopened", cover); }
};

class SSMyBattle : public ChampionTab {
public:
    explicit SSMyBattle(std::function<void()> go_betting) : ui_(load<OwnBattleLayout>(Fit::Own)) {
        ui_.cover.go_betting->on_click(std::move(go_betting));
    }

    void updateView() override {
        const ChampionMatch* match = champion_model().are_rounds_on() ? champion_model().own_match() : nullptr;
        ui_.battle->set_visible(match != nullptr);
        ui_.cover.whole->set_visible(!match);
        if (!match) return ui_.cover.show(SSUnopen::Over::OwnBattles);
        ui_.match.show(*match);
        ui_.clock.show();
    }

private:
    OwnBattleLayout ui_;
};

struct TournamentLayout {
    static constexpr auto kLayout = "arena/ChampionMain";
    Label *round, *coins;
    Widget *page, *chat;
    TabBar* tabs;
    Button *rules, *bets, *rewards, *ranking, *shop, *reports, *team;
    void bind(Binder& b) {
        b("txt_title", round)("txt_count", coins)("page", page)("chat", chat)("tabs", tabs)("btn_help", rules);
        b("Button_myGuess", bets)("Button_reward", rewards)("Button_rank", ranking)("Button_shop", shop);
        b("Button_report", reports)("Button_team", team);
    }
};

class ChampionMain : public QVBaseUI {
public:
    ChampionMain() : ui_(load<TournamentLayout>()) {
        hide_during_duels(*this);
        ui_.rules->on_click([] { openRuleDescView(SID_CHAMPION); });
        ui_.bets->on_click(createMyGuess);
        ui_.rewards->on_click(createSSReward);
        ui_.ranking->on_click(createSSRank);
        ui_.shop->on_click([] { get_main_ctrl().onGoToMoudle(SID_SHOP_10206); });
        ui_.reports->on_click(createSSReport);
        ui_.team->on_click([] { arena_duels().edit_champion_team(); });
        fill_place(*ui_.chat, create_chat_panel());
        ui_.tabs->set_tabs(
            {{TAB_OWN, "我的比赛"}, {TAB_BETTING, "竞猜"}, {TAB_GROUPS, "64强赛"}, {TAB_FINAL, "冠军赛"}}, TAB_OWN,
            [this](int tag) { initBtnView(tag); });
        initBtnView(TAB_OWN);
        updateTopInfo();

        watch_champion(*this, [this] {
            ask_about_season();
            updateTopInfo();
            curView->updateView();
        });
        ask_about_season();  // a push may have been missed
    }

private:
    template <class Part>
    static Part& fill_place(Node& place, Owned<Part> part) {
        part->set_anchor({});
        part->set_position({});
        return place.add(std::move(part));
    }

    /// Who has come in a hurry doesn't know yet which one it is.
    void ask_about_season() {
        const ChampionModel& model = champion_model();
        if (!model.is_known() || std::exchange(asked_, model.state().mSeasonId) == model.state().mSeasonId) return;
        model.ask_for_matches();
        model.ask_for_bets();
    }

    void updateTopInfo() {
        ui_.round->set_text(round_name(champion_model().state().mMatchRate));
        ui_.coins->set_text(std::to_string(champion_model().bet_coins()));
    }

    void initBtnView(int tag) {
        ChampionTab*& tab = tabs_[tag];
        if (!tab) tab = &fill_place(*ui_.page, make_tab(tag));
        if (tab == curView) return;
        if (curView) curView->set_visible(false);
        ui_.tabs->choose(tag);
        curView = tab;
        tab->set_visible(true);
        tab->chosen();
    }

    Owned<ChampionTab> make_tab(int tag) {
        const auto go_betting = [this] { initBtnView(TAB_BETTING); };
        if (tag == TAB_BETTING) return make_betting_tab();
        return tag == TAB_OWN ? make_own_battle_tab(go_betting) : make_bracket_tab(tag == TAB_FINAL, go_betting);
    }

    TournamentLayout ui_;
    std::map<int, ChampionTab*> tabs_;
    ChampionTab* curView = nullptr;
    std::optional<int32_t> asked_;  // about this season
};

}  // namespace

Owned<ChampionTab> make_own_battle_tab(std::function<void()> go_betting) {
    return make_node<SSMyBattle>(std::move(go_betting));
}

void createCHampionMain() { open_one<ChampionMain>(); }

void removeChampionMain() { close_one<ChampionMain>(); }
