// The find game: remember where the target lies, follow the swaps, turn it up.

#include "app/sounds.h"
#include "base/game_text.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "mini_games/play/game_view.h"
#include "mini_games/rules/find.h"

namespace {

constexpr Size kFindCard{220, 220};
constexpr float kFindGap = 6, kRowIndent = 10.8f;
constexpr int kSwaps = 5;
constexpr double kSwapSeconds = 0.25, kSwapPause = 0.1, kShuffleLock = 2;

struct FindGameLayout {
    static constexpr auto kLayout = "mini_games/FindGame";
    Node *target, *board;
    Label* steps;
    Button* start;
    void bind(Binder& b) { b("Panel_show", target)("Panel_59", board)("Label_step", steps)("Button_began", start); }
};

// The board lies like a table: rows further up are smaller, and begin further in.

float scale_of_row(size_t row) { return 0.88f + 0.03f * static_cast<float>(row); }

Vec2 middle_of_place(size_t place, float top) {
    const size_t row = place / FindRules::kColumns;
    for (size_t above = 0; above < row; ++above) top -= kFindCard.h * scale_of_row(above) + kFindGap;
    const float scale = scale_of_row(row), width = kFindCard.w * scale;
    const float left = static_cast<float>(FindRules::kRows - 1 - row) * kRowIndent;
    const auto column = static_cast<float>(place % FindRules::kColumns);
    return {left + column * (width + kFindGap) + width / 2, top - kFindCard.h * scale / 2};
}

/// Every column has its own colour, so that a card can't be followed by its back.
class FindCard : public Image {
public:
    FindCard(int32_t card, size_t place) : place_(place) {
        set_picture(art("002"));
        set_size(kFindCard);
        set_anchor({0.5, 0.5});
        set_scale(scale_of_row(place / FindRules::kColumns));
        highlight_ = &add(make_node<Image>(art("006")));
        highlight_->set_anchor({0, 0});
        highlight_->set_size(kFindCard);
        highlight_->set_visible(false);
        picture_ = &add_card_picture(*this, card, {170, 170}, {kFindCard.w / 2, kFindCard.h / 2});
    }

    size_t place() const { return place_; }

    void showBackCard() { show_side(false); }
    void showFrontCard() {
        show_side(true);
        picture_->set_scale(0.4f);
        picture_->run(ease_back_out(scale_to(0.2, 1.f)), 1);
    }
    void updatePos(size_t place) {
        place_ = place;
        set_scale(scale_of_row(place / FindRules::kColumns));
        showBackCard();
    }

private:
    std::string art(const char* side) const {
        return "mygame/findgame/ka_0" + std::to_string(place_ % FindRules::kColumns + 1) + "_" + side + ".png";
    }
    void show_side(bool front) {
        set_picture(art(front ? "002" : "001"));
        picture_->set_visible(front);
        highlight_->set_visible(front);
        set_touch_enabled(!front);
    }

    size_t place_;
    Image *highlight_, *picture_;
};

class FindGame : public GameView {
public:
    FindGame() : GameView(Leaving::AtOnce), ui_(load<FindGameLayout>()), rules_(get_game_card_data(GT_FIND)) {
        set_name("FindGame");
        add_card_picture(*ui_.target, rules_.target(), {160, 160}, {100, 100}).set_rotation(-10);
        for (size_t place = 0; place < cards_.size(); ++place) {
            FindCard& card = ui_.board->add(make_node<FindCard>(rules_.card_at(place), place));
            card.set_position(middle_of_place(place, ui_.board->size().h));
            card.on_click([this, &card] { turn(card); });
            cards_[place] = &card;
        }
        ui_.start->on_click([this] { changeCardPos(); });
        updateStep();
    }

private:
    void updateStep() { ui_.steps->set_text(get_game_text(2203, "步数：") + std::to_string(rules_.steps())); }

    void turn(FindCard& card) {
        if (shuffles_ || rules_.is_over()) return;
        const bool found = rules_.turn(card.place());
        card.showFrontCard();
        updateStep();
        play_sfx_sound(found ? "gamesfx/card_rare.mp3" : "gamesfx/card_turn.mp3");
        if (!found) return;
        ui_.start->set_visible(false);
        add_flash(*ui_.board, card.position());
        show_tips_pop(2204, "恭喜你找到了！！");
        finish(rules_.play());
    }

    void changeCardPos() {
        ui_.start->set_visible(false);
        for (FindCard* card : cards_) card->showBackCard();
        shuffles_ = true;
        lock_world_touch(kShuffleLock);
        swap_cards(kSwaps);
    }

    void swap_cards(int left) {
        shuffles_ = left > 0;
        if (!shuffles_) return;
        const auto [one, other] = rules_.swap_two();
        std::swap(cards_[one], cards_[other]);
        for (const size_t place : {one, other}) {
            FindCard& card = *cards_[place];
            card.set_z(1 + kSwaps - left);
            card.run(sequence({move_to(kSwapSeconds, middle_of_place(place, ui_.board->size().h)),
                               call([&card, place] { card.updatePos(place); })}));
        }
        play_sfx_sound("gamesfx/card_turn.mp3");
        run(sequence({wait(kSwapSeconds + kSwapPause), call([this, left] { swap_cards(left - 1); })}));
    }

    FindGameLayout ui_;
    FindRules rules_;
    std::array<FindCard*, FindRules::kPlaces> cards_{};  // by their places
    bool shuffles_ = false;
};

}  // namespace

Owned<GameView> make_find_game() { return make_node<FindGame>(); }
