// Eight players, and who of them went on: a group, or the final of the groups' winners.

#include <cmath>

#include "arena/champion/bracket.h"
#include "arena/champion/formation.h"
#include "arena/champion/model.h"
#include "arena/champion/views/parts.h"
#include "arena/champion/views/views.h"
#include "arena/ladder/duel.h"
#include "common/kit/request_button.h"
#include "engine/theme.h"
#include "net/login_inf.h"

namespace {

constexpr float kLineWidth = 8;

Vec2 middle_of(const Node& node) {
    const Vec2 anchor = node.anchor();
    return node.position() + Vec2{(0.5f - anchor.x) * node.size().w, (0.5f - anchor.y) * node.size().h};
}

/// Across, then up or down.
Node& add_way(Node& board, Vec2 from, Vec2 to, std::string_view colour, int z) {
    Node& way = board.add(make_node<Node>(), z);
    const Vec2 corner{to.x, from.y};
    for (const Vec2 end : {from, to}) {
        Image& leg = way.add(make_node<Image>("kit/white.png"));
        leg.set_color(theme_color(colour));
        leg.set_size({std::abs(end.x - corner.x) + kLineWidth, std::abs(end.y - corner.y) + kLineWidth});
        leg.set_anchor({0.5f, 0.5f});
        leg.set_position({(end.x + corner.x) / 2, (end.y + corner.y) / 2});
    }
    return way;
}

struct BracketSlot {
    Widget *place, *player;
    PlayerIconNode* head;
    Label* name;
    void bind(Binder& b) { b.self(place)("player", player)("IconNode", head)("Label_name", name); }
};

struct BracketLayout {
    static constexpr auto kLayout = "arena/SSEightView";
    Widget* board;
    std::array<BracketSlot, 15> slots;
    std::array<Button*, 7> results;
    Button *before, *next, *bet;
    Label* title;
    PhaseClock clock;
    void bind(Binder& b) {
        b("board", board)("Panel_item{n}", slots)("Button_result{n}", results)("Button_guess", bet);
        b("Button_left", before)("Button_right", next)("Label_bigGroup", title)("phase", clock);
    }
};

class SSEightView : public ChampionTab {
public:
    SSEightView(bool final, std::function<void()> go_betting) : ui_(load<BracketLayout>(Fit::Own)), final_(final) {
        for (const auto [a, b, winner] : G_INDEX) {
            for (const size_t from : {a, b}) {
                const Vec2 start = middle_of(*ui_.slots[from - 1].place), end = middle_of(*ui_.slots[winner - 1].place);
                add_way(*ui_.board, start, end, "#5a4f80", -2);
                win_lines_[from] = &add_way(*ui_.board, start, end, "sun", -1);
            }
        }
        ui_.before->on_click([this] { show_group(mCurGroup - 1); });
        ui_.next->on_click([this] { show_group(mCurGroup + 1); });
        ui_.bet->on_click(std::move(go_betting));
    }

    void chosen() override { show_group(1); }

    void updateView() override {
        const bool mSingle = final_ || champion_model().state().mMatchRate >= kFirstFinalRound;
        ui_.before->set_visible(!mSingle && mCurGroup > 1);
        ui_.next->set_visible(!mSingle && mCurGroup < kChampionGroups);
        ui_.title->set_text(mSingle ? "八强决赛" : "第" + std::to_string(mCurGroup) + "组");
        ui_.clock.show();

        for (BracketSlot& slot : ui_.slots) slot.player->set_visible(false);
        for (const auto& [slot, line] : win_lines_) line->set_visible(false);
        for (Button* result : ui_.results) result->set_visible(false);
        ui_.bet->set_visible(false);
        const std::vector<ChampionMatch> matches = champion_model().getPkListByGroup(mCurGroup, mSingle);
        for (size_t i = 0; i < matches.size(); ++i) show_match(matches[i], G_INDEX[i], *ui_.results[i]);
    }

private:
    void show_group(int32_t group) {
        mCurGroup = group;
        updateView();
    }

    void show_match(const ChampionMatch& match, BracketSlots at, Button& result) {
        fill_slot(at.a, match.mPlayerA, match);
        fill_slot(at.b, match.mPlayerB, match);
        fill_slot(at.winner, match.mWiner, match);
        win_lines_[at.a]->set_visible(match.mWiner > 0 && match.mWiner == match.mPlayerA);
        win_lines_[at.b]->set_visible(match.mWiner > 0 && match.mWiner == match.mPlayerB);
        result.set_visible(match.mPlayerA > 0 && match.mPlayerB > 0 && match.mWiner > 0);
        result.on_click([match] { show_match_result(match); });

        const ChampionState& season = champion_model().state();
        if (match.mPkId != season.mGuessPkId || season.mMatchState != ROUND_GUESS) return;
        ui_.bet->set_visible(true);
        ui_.bet->set_position(result.position());
    }

    void fill_slot(size_t number, int64_t player, const ChampionMatch& match) {
        if (player <= 0) return;
        BracketSlot& slot = ui_.slots[number - 1];
        slot.player->set_visible(true);
        show_contestant(*slot.head, *slot.name, player);
        slot.name->set_color(theme_color(player == get_role_id() ? "sun" : "white"));
        slot.head->set_grey(match.mWiner > 0 && match.mWiner != player);
        slot.player->on_click([this, ask = champion_model().team_request(match.mPkId, player)] {
            looking_.send(ask, [](const JexMsg_S2C_1140& team) {
                if (team.mResult == 0) arena_duels().look_at(contestant_team(team.mPlayerId, team.mFormation));
            });
        });
    }

    BracketLayout ui_;
    bool final_;
    int32_t mCurGroup = 1;
    RequestButton looking_{{}, TouchLock::Battle};
    std::map<size_t, Node*> win_lines_;  // by the slot where they begin
};

}  // namespace

Owned<ChampionTab> make_bracket_tab(bool final, std::function<void()> go_betting) {
    return make_node<SSEightView>(final, std::move(go_betting));
}
