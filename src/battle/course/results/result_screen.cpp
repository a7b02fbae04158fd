#include "battle/course/results/result_screen.h"

#include <cmath>
#include <ranges>

#include "app/effects.h"
#include "app/sounds.h"
#include "base/game_text.h"
#include "battle/course/battle_signs.h"
#include "battle/course/results/damage_panels.h"
#include "battle/course/results/result_parts.h"
#include "battle/world/card.h"
#include "common/guide/guide.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/game_world.h"
#include "common/kit/toast.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"
#include "tables/castle.h"

namespace {

constexpr double OVER_NEXT_TM = 5;    // seconds until the next stage
constexpr int32_t main_next_on = 25;  // from this passed stage on it may follow by itself
constexpr int32_t kVictoryTune = 9500002, kDefeatTune = 9500003;

struct NextStageChoice {
    NextOption g_main_opt = NXT_OPT_OPEN;
};

struct OverTotalParts {
    Widget *panel, *tips, *help;
    Node* heroes;
    Label* beaten;
    RichText* hint;
    Button* go;
    void bind(Binder& b) {
        b.self(panel)("heroes", heroes)("tips", tips)("tips3", beaten)("help", help)("hint", hint)("GoBtn", go);
    }
};

struct NextBoxParts {
    Widget *box, *click;
    Node *tick, *finger;
    Label* text;
    void bind(Binder& b) { b.self(box)("click", click)("Img2", tick)("ZhAtl", finger)("txt", text); }
};

struct BatOverLayout {
    static constexpr auto kLayout = "battle/BatOver";
    Image* ground;
    Skeleton *banner, *lost, *stars;
    Widget *middle, *prizes, *advice, *base;
    Label *line, *first_time;
    List* list;
    std::array<Widget*, 3> growths;  // by GrowBy
    Widget* line_up;
    OverTotalParts total;
    Button* statistics;
    NextBoxParts next;
    Image* wall;  // with those who stand on it
    Widget* team;
    Skeleton* others;
    void bind(Binder& b) {
        b("bkgOver", ground)("AnimND", banner)("lost", lost)("TdStarAni", stars)("middle", middle);
        b("prizes", prizes)("line", line)("TdPzTip", first_time)("list", list);
        b("OptND", advice)("UpLv", growths[0])("UpEqp", growths[1])("UpHro", growths[2])("ChTeam", line_up);
        b("OverTotal", total)("BaseND", base)("dtBTN", statistics)("ToNxt", next);
        b("wall", wall)("team", team)("others", others);
    }
};

/// What a reward is, while the player reads it.
bool is_tip_open() { return !get_dororu_scene()->layer(Layer::Bubble).children().empty(); }

class QvBatOver : public ResultScreen {
public:
    QvBatOver(const BattleResultSheet& sheet, BattleOutcome outcome, std::function<void(const Closing&)> closed);

    void show_prize_items(const std::vector<Reward>& rewards) override;
    void show_scores(const ArenaResultScores& scores) override;
    void tick(double dt) override;
    void onClose() override;

private:
    void show_banner();
    void show_defeat();
    void show_panel();
    void show_advice();
    void show_totals();
    void show_team();
    void show_next_stage();
    void run_node_fadein();
    void hear_touches();
    void wait_for_calm();

    void enable_close_timer();
    void ref_next_flag();
    void switch_next_option();
    void open_statistics();
    void stop_exit_timer(bool stop);
    void close_bat_over(bool go, std::function<void()> then = {});

    bool is_bat_win() const { return mBatRLT == BATTLE_RESULT_WIN; }
    bool is_lost() const { return !is_bat_win() && mBatRLT != BATTLE_RESULT_END; }
    bool is_stage_won() const { return sheet_.kind == BAT_KND_MAIN && is_bat_win(); }

    BatOverLayout ui_;
    BattleResultSheet sheet_;
    BattleOutcome mBatRLT;
    std::function<void(const Closing&)> closed_;
    ArenaResultPanel* arenaUI = nullptr;
    List* mRewList = nullptr;  // none after an ordinary defeat
    std::optional<HeroDT> heroData;
    std::optional<ArenaResultSide> mPlyInf2;
    NextOption mCurOpt = NXT_OPT_GOON;
    std::optional<double> mLeftTM;  // until the next stage
    bool mbTchLk = true, mbTchMv = false, mbTmPause = false;
    bool put_tip_away_ = false;  // by this touch, which does nothing else
};

QvBatOver::QvBatOver(const BattleResultSheet& sheet, BattleOutcome outcome, std::function<void(const Closing&)> closed)
    : ui_(load<BatOverLayout>()), sheet_(sheet), mBatRLT(outcome), closed_(std::move(closed)) {
    set_name(is_bat_win() ? "OverVictory" : is_lost() ? "OverDefeat" : "OverFinish");
    if (is_stage_won() && get_battle_bag().get_main_cur_wave() >= main_next_on)
        mCurOpt = session().get<NextStageChoice>().g_main_opt;
    if (is_lost()) {
        show_defeat();
    } else {
        show_banner();
    }
    show_panel();
    show_totals();
    show_team();
    ref_next_flag();
    run_node_fadein();
    hear_touches();
    wait_for_calm();
    play_sfx_audio(is_lost() ? kDefeatTune : kVictoryTune);
    attach_exit_call([this] {
        if (get_dororu_scene()) closed_({});  // else the session ends
    });
}

// What it shows -------------------------------------------------------------------------------------------------------

void QvBatOver::show_banner() {
    const bool arena = is_copy_pvp_mode(sheet_.kind);
    const std::string way = !is_bat_win() ? "" : is_language_zh() ? (arena ? "4hanzi" : "3hanzi") : arena ? "2" : "";
    ui_.banner->set_visible(true);
    ui_.banner->setAnimation(0, "start" + way, false);
    ui_.banner->addAnimation(0, "loop" + way, true);
    if (!is_bat_win()) ui_.banner->setAnimation(1, "finish", true);  // with other words
    ui_.banner->on_complete([this](const std::string& animation) {
        if (!animation.starts_with("start")) return;
        enable_close_timer();
        ui_.total.go->set_visible(true);  // and it leads on at once: a touch through it would close the screen
        NtfRunfadeIn(*ui_.total.go, 0, 0.5);
    });
    if (!is_bat_win() || sheet_.mStar.value_or(0) <= 0) return;
    ui_.stars->parent()->set_visible(true);
    ui_.stars->setAnimation(0, format_text("%02d", {*sheet_.mStar}), false);
}

void QvBatOver::show_defeat() {
    ui_.ground->set_picture("batscn/JM_shibaiBG.png");
    ui_.wall->set_picture("battle/wall_fallen.png");
    ui_.lost->set_visible(true);
    ui_.lost->setAnimation(0, "start", false);
    ui_.lost->addAnimation(0, "loop", true);
    after(1, [this] { enable_close_timer(); });
}

void QvBatOver::show_panel() {
    if (is_copy_pvp_mode(sheet_.kind) && mBatRLT != BATTLE_RESULT_END) {
        arenaUI = &ui_.middle->add(make_node<ArenaResultPanel>(sheet_.kind == BAT_SKND_PvP1));
        mRewList = &arenaUI->rewards();
    } else if (is_lost()) {
        show_advice();
    } else {
        ui_.prizes->set_visible(true);
        mRewList = ui_.list;
        if (!sheet_.line.empty()) ui_.line->set_text(sheet_.line);
    }
}

/// Only what he can follow. Where he fights elsewhere, he changes his line-up before he tries again.
void QvBatOver::show_advice() {
    ui_.advice->set_visible(true);
    const auto lead = [this](Widget& row, std::function<void()> there) {
        row.on_touch([&row](const Touch& touch) { RunBTNClickAnima(row, touch); });
        row.on_click([this, there = std::move(there)] { close_bat_over(false, there); });
    };
    constexpr float kRow = 130;
    for (size_t i = 0; i < ui_.growths.size(); ++i) {
        if (const auto there = WAY_TO_GROW.ask(static_cast<GrowBy>(i))) {
            lead(*ui_.growths[i], there);
        } else {
            ui_.growths[i]->set_visible(false);
            ui_.advice->set_size({ui_.advice->size().w, ui_.advice->size().h - kRow});
        }
    }
    lead(*ui_.line_up, [main = sheet_.kind == BAT_KND_MAIN] {
        if (CampaignTab* campaign = get_auto_battle_scene(); campaign && main) campaign->change_line_up();
    });
}

void QvBatOver::show_totals() {
    const bool counted = sheet_.mInfAll1 && sheet_.statistics;
    ui_.statistics->set_visible(counted);
    if (!counted || !sheet_.hero_rows) return;
    ui_.total.panel->set_visible(true);
    show_out_slots(*ui_.total.heroes, MAX_GUARD, sheet_.mInfAll1->heroInf, sheet_.mInfAll1->PerHero, !is_lost());
    if (is_stage_won()) show_next_stage();
}

/// The heroes who fought stand below on the wall, and cheer or sit down. Where nobody knows who did, others cheer.
void QvBatOver::show_team() {
    if (!sheet_.mInfAll1 || sheet_.mInfAll1->heroInf.empty()) return ui_.others->set_visible(!is_lost());
    for (const QvBatInf& hero : sheet_.mInfAll1->heroInf | std::views::take(MAX_GUARD)) {
        Node& place = ui_.team->add(make_node<Node>());
        place.set_size({150, 150});
        JexNdCard& card = place.add(make_card(hero.mUnitID));
        card.set_position({75, 10});
        card.set_scale(0.85f);
        card.play(is_lost() ? "rest" : "cheer", true);
        card.set_speed(0.8f + 0.05f * static_cast<float>(ui_.team->children().size()));  // not in step
    }
}

void QvBatOver::show_next_stage() {
    if (const std::optional<int> beaten = players_beaten(sheet_.mInfOther)) {
        ui_.total.tips->set_visible(true);
        ui_.total.beaten->set_text(std::to_string(*beaten) + "%");
    }
    const int32_t stage = get_battle_bag().get_main_next_wave();
    ui_.total.help->set_visible(true);
    make_rich_text(*ui_.total.hint, get_help_tips(stage), theme_text("name"));
    Button& go = *ui_.total.go;
    if (const BatConfirm* look = get_bat_confirm(stage)) {  // something has opened that he should see first
        go.set_picture(look->mImage);
        go.set_title(look->mTitle);
        go.on_click([this] { onClose(); });
    } else {
        go.on_click([this] {
            if (mbTchLk) {
                show_pop_tips("请稍后再进行下一关");
            } else {
                close_bat_over(true);
            }
        });
    }
}

void QvBatOver::run_node_fadein() {
    NtfRunfadeIn(*ui_.ground, 0, 0.25, [this] { hold(hide_hall()); });
    NtfRunfadeIn(*ui_.base, 0, 2);
    double turn = 0;
    for (const auto& panel : ui_.middle->children()) {
        if (panel->visible()) NtfRunfadeIn(*panel, 0.2 * ++turn, 0.3);
    }
}

void QvBatOver::show_prize_items(const std::vector<Reward>& rewards) {
    if (!mRewList) return;
    constexpr float kTwoRows = 430;  // a won stage has no room for them
    if (!is_stage_won() && rewards.size() > kPrizesInRow) ui_.prizes->set_size({ui_.prizes->size().w, kTwoRows});
    heroData = show_result_prizes(*mRewList, rewards);
    const bool first_time = sheet_.mStar && is_bat_win() && !rewards.empty();
    ui_.first_time->set_visible(first_time);
    ui_.line->set_visible(!first_time);
    // Some loot comes by a way of its own, after this screen.
    if (!arenaUI) ui_.prizes->set_visible(!rewards.empty() || !sheet_.line.empty());
}

void QvBatOver::show_scores(const ArenaResultScores& scores) {
    if (!arenaUI) return;
    arenaUI->show(scores);
    mPlyInf2 = scores.other;
}

// How it closes -------------------------------------------------------------------------------------------------------

void QvBatOver::hear_touches() {
    add(make_node<TouchCatcher>(), -1).on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) put_tip_away_ = is_tip_open();
        if (touch.phase == TouchPhase::Ended && !mbTchMv && !put_tip_away_) onClose();
        mbTchMv = touch.phase == TouchPhase::Moved;
    });
    ui_.statistics->on_click([this] { open_statistics(); });
    ui_.next.click->on_click([this] { switch_next_option(); });
}

/// Fingers that are still at the battle don't close what they haven't read.
void QvBatOver::wait_for_calm() {
    constexpr double kCalm = 1, kAtMost = 4;  // seconds
    auto& guard = add(make_node<TouchCatcher>(), 1000);
    const auto open = [&guard] { guard.set_visible(false); };
    after(kCalm, open, "calm");
    after(kAtMost, open);
    guard.on_touch([this, open](const Touch&) { after(kCalm, open, "calm"); });
}

void QvBatOver::onClose() {
    play_sfx_space_close();
    close_bat_over(false);
}

void QvBatOver::enable_close_timer() {
    mbTchLk = false;
    mLeftTM = mCurOpt == NXT_OPT_AUTO ? std::optional(OVER_NEXT_TM) : std::nullopt;
    ref_next_flag();
}

void QvBatOver::ref_next_flag() {
    const bool ticked = mCurOpt == NXT_OPT_AUTO;
    const auto seconds = static_cast<int>(std::ceil(mLeftTM.value_or(OVER_NEXT_TM)));
    ui_.next.box->set_visible(mCurOpt != NXT_OPT_GOON);
    ui_.next.tick->set_visible(ticked);
    ui_.next.finger->set_visible(get_battle_bag().get_main_cur_wave() == main_next_on);
    ui_.next.text->set_text(!ticked       ? "点击开启自动挑战"
                            : seconds > 0 ? format_game_text(2172, "%d秒后进入下一关", {seconds})
                                          : get_game_text(2173, "即将开始"));
}

void QvBatOver::switch_next_option() {
    mCurOpt = session().get<NextStageChoice>().g_main_opt = mCurOpt == NXT_OPT_AUTO ? NXT_OPT_OPEN : NXT_OPT_AUTO;
    enable_close_timer();
}

/// Nobody is led on while he reads what a reward is, or has opened a window over this one.
void QvBatOver::tick(double dt) {
    if (!mLeftTM || mbTmPause || is_text_box_open()) return;
    const std::vector<BaseView*> windows = windows_over_hall();
    const bool is_covered = windows.empty() || windows.back() != this;
    if (is_covered || is_tip_open()) return;
    const double before = std::ceil(*mLeftTM);
    if (std::ceil(*mLeftTM -= dt) != before) ref_next_flag();
    if (*mLeftTM <= 0) close_bat_over(true);
}

void QvBatOver::open_statistics() {
    const QvBatOutArgs battle{mBatRLT, arenaUI != nullptr, *sheet_.mInfAll1, sheet_.mInfAll2.value_or(QvBatOutSum()),
                              mPlyInf2};
    create_battle_outs(battle, [screen = Weak<QvBatOver>(this)] {
        if (screen) screen->stop_exit_timer(false);
    });
    stop_exit_timer(true);
}

/// While the statistics lie over the screen, its own panels make room.
void QvBatOver::stop_exit_timer(bool stop) {
    mbTmPause = stop;
    for (Widget* part : {ui_.team, ui_.middle, ui_.base}) part->set_visible(!stop);
}

void QvBatOver::close_bat_over(bool go, std::function<void()> then) {
    if (std::exchange(mbTchLk, true)) return;
    attach_exit_call({});
    remove();
    closed_({go, heroData, std::move(then)});
}

}  // namespace

Owned<ResultScreen> create_qvbat_over(const BattleResultSheet& sheet, BattleOutcome outcome,
                                      std::function<void(const ResultScreen::Closing&)> closed) {
    return make_node<QvBatOver>(sheet, outcome, std::move(closed));
}
