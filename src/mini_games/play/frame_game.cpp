// The frame game: against the clock, the finger lays a frame over the four cards that are shown above the board.

#include "app/sounds.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "mini_games/play/game_view.h"
#include "mini_games/rules/frame.h"
#include "tables/constant.h"
#include "tables/mini_games/ids.h"

namespace {

constexpr double kFrameReady = 6, kLastSeconds = 5;
constexpr Vec2 kTargetsMargin{15, 15};

struct FrameGameLayout {
    static constexpr auto kLayout = "mini_games/FrameGame";
    Node *board, *targets, *hint, *warning;
    Widget* frame;
    Button* confirm;
    GameClock clock;
    Label* score;
    void bind(Binder& b) {
        b("Panel_frame", board)("Panel_showFrame", targets)("hint", hint)("warning", warning)("Image_select", frame);
        b("Button_sure", confirm)("Image_clockBg", clock)("Label_score", score);
    }
};

/// New cards slide into a panel from above and push the old ones out.
void drop_cards(Node& panel, const std::vector<int32_t>& cards, size_t columns, Vec2 margin, double seconds) {
    constexpr float kSide = FrameRules::kCard;
    const float height = panel.size().h;
    for (const auto& old : panel.children()) {
        old->set_name("gone");
        old->run(sequence({move_to(seconds, {0, -height}), remove_self()}), 1);
    }
    Node& deal = panel.add(make_node<Node>());
    deal.set_name("deal");
    for (size_t i = 0; i < cards.size(); ++i) {
        const Vec2 cell{static_cast<float>(i % columns) + 0.5f, static_cast<float>(i / columns) + 0.5f};
        add_card_picture(deal, cards[i], {kSide, kSide},
                         {margin.x + cell.x * kSide, height - margin.y - cell.y * kSide});
    }
    deal.set_position({0, height});
    deal.run(move_to(seconds, {0, 0}), 1);
}

class FrameGame : public GameView {
public:
    FrameGame() : GameView(Leaving::AfterQuestion), ui_(load<FrameGameLayout>()), rules_(get_game_card_data(GT_FRAME)) {
        set_name("FrameGame");
        ui_.frame->set_position(FrameRules::place_of(block_));
        ui_.frame->on_touch([this](const Touch& touch) { selectTouchEvent(touch); });
        ui_.confirm->on_click([this] { confirm(); });
        show_tools(false);
        initShowFish();
        count_down_to(kFrameReady);
    }

    void tick(double dt) override {
        if (state_ == State::Over) return;
        if (state_ == State::Ready) {
            ready_ -= dt;
            if (ready_ > 0) return;
            begin();
        }
        dropping_ -= dt;
        clock_ = std::max(0.0, clock_ - dt);
        ui_.clock.show(clock_, all_time_, std::ceil(clock_));
        ui_.warning->set_visible(clock_ > 0 && clock_ <= kLastSeconds);
        if (clock_ == 0) time_out();
    }

private:
    enum class State { Ready, Playing, Over };

    void show_tools(bool shown) {
        for (Node* tool : std::array<Node*, 3>{ui_.clock.face, ui_.confirm, ui_.frame}) tool->set_visible(shown);
    }

    void begin() {
        state_ = State::Playing;
        ui_.hint->set_visible(false);
        show_tools(true);
        initAllFish();
    }

    void initShowFish() {
        rules_.deal_targets();
        drop_cards(*ui_.targets, rules_.targets(), 2, kTargetsMargin, get_const_value(FRAME_DROP_TIME1));
    }

    void initAllFish() {
        rules_.deal_board();
        dropping_ = get_const_value(FRAME_DROP_TIME2);
        drop_cards(*ui_.board, rules_.board(), FrameRules::kColumns, FrameRules::kMargin, dropping_);
    }

    bool takes_touches() const { return state_ == State::Playing && dropping_ <= 0; }

    void selectTouchEvent(const Touch& touch) {
        if (touch.phase == TouchPhase::Began) return;
        if (touch.phase != TouchPhase::Moved) {
            block_ = FrameRules::nearest_block(ui_.frame->position());
            return ui_.frame->set_position(FrameRules::place_of(block_));
        }
        if (!takes_touches()) return;
        const Vec2 at = ui_.board->from_world(touch.now);
        const Size frame = ui_.frame->size(), board = ui_.board->size();
        ui_.frame->set_position({std::clamp(at.x, frame.w / 2, board.w - frame.w / 2),
                                 std::clamp(at.y, frame.h / 2, board.h - frame.h / 2)});
    }

    bool try_block() {
        if (!rules_.culScore(block_)) return false;
        add_flash(*ui_.frame, {ui_.frame->size().w / 2, ui_.frame->size().h / 2});
        play_sfx_sound("gamesfx/reward.mp3");
        show_score(*ui_.score, std::to_string(rules_.play().score));
        return true;
    }

    void confirm() {
        if (!takes_touches()) return;
        if (try_block()) {
            initShowFish();
            return initAllFish();
        }
        show_tips_pop(31005002, "选择错误");
        std::vector<Action> shake;
        for (const float degrees : {10.f, 0.f, -10.f, 0.f, 10.f, 0.f}) shake.push_back(rotate_to(0.02, degrees));
        ui_.frame->run(sequence(std::move(shake)), 1);
    }

    /// What lies under the frame still counts.
    void time_out() {
        state_ = State::Over;
        try_block();
        ui_.confirm->set_visible(false);
        after(1, [this] { finish_after_cheer(rules_.play()); });
    }

    FrameGameLayout ui_;
    FrameRules rules_;
    FrameRules::Block block_;
    State state_ = State::Ready;
    const double all_time_ = get_const_value(FRAME_GAME_TIME);
    double ready_ = kFrameReady, clock_ = all_time_, dropping_ = 0;
};

}  // namespace

Owned<GameView> make_frame_game() { return make_node<FrameGame>(); }
