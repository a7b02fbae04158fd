// The catch game: the finger drags a tub under what falls.

#include <map>

#include "app/sounds.h"
#include "base/random.h"
#include "engine/action.h"
#include "mini_games/play/game_view.h"
#include "mini_games/rules/catch.h"

namespace {

constexpr Size kFallingCard{150, 150};

struct DropGameLayout {
    static constexpr auto kLayout = "mini_games/DropGame";
    Node *area, *tub;
    Widget* front;
    GameClock clock;
    Label *score, *ready;
    void bind(Binder& b) {
        b("Image_bg", area)("Image_tub", tub)("Image_beforeTub", front)("Image_clockBg", clock);
        b("Label_score", score)("Label_ready", ready);
    }
};

Owned<Image> make_falling_card(const CatchRules::Falling& card) {
    auto node = make_node<Image>("mygame/dropgame/ka_" + std::to_string(static_cast<int>(card.colour)) + ".png");
    node->set_name(card.isBomb() ? "bomb" : "CardNode");
    node->set_size(kFallingCard);
    node->set_anchor({0.5, 0.5});
    if (!card.isBomb()) add_card_picture(*node, card.card, {116, 116}, {kFallingCard.w / 2, kFallingCard.h / 2});
    node->set_rotation(-8);
    node->run(repeat_forever(sequence({rotate_to(0.6, 8), rotate_to(0.6, -8)})));
    return node;
}

class DropGame : public GameView {
public:
    DropGame()
        : GameView(Leaving::AtOnce),
          ui_(load<DropGameLayout>()),
          rules_(get_game_card_data(GT_DROP), ui_.front->position(), (ui_.front->size().h + kFallingCard.h) / 2,
                 size().h + kFallingCard.h) {
        set_name("DropGame");
        ui_.front->on_touch([this](const Touch& touch) {
            if (touch.phase == TouchPhase::Moved) move_tub(ui_.area->from_world(touch.now).x);
        });
        updateTopInfo();
    }

    void tick(double dt) override {
        const CatchRules::News news = rules_.tick(dt);
        for (const auto& card : news.released) cards_[card.number] = &ui_.area->add(make_falling_card(card), 0);
        for (const auto& card : news.missed) cards_.extract(card.number).mapped()->remove();
        for (const auto& caught : news.caught) show_catch(*cards_.extract(caught.what.number).mapped(), caught);
        for (const auto& card : rules_.falling()) cards_[card.number]->set_position(card.at);
        updateTopInfo();
        if (rules_.is_over()) finish(rules_.play());
    }

private:
    void move_tub(float x) {
        const float half = ui_.tub->size().w / 2;
        x = std::clamp(x, half, kDesignSize.w - half);
        for (Node* part : std::array<Node*, 2>{ui_.tub, ui_.front}) part->set_position({x, part->position().y});
        rules_.move_tub(x);
    }

    void updateTopInfo() {
        const bool waits = rules_.ready_left() > 0;
        ui_.ready->set_visible(waits);
        if (waits) ui_.ready->set_text(std::to_string(static_cast<int>(std::ceil(rules_.ready_left()))));
        ui_.clock.face->set_visible(!waits);
        ui_.clock.show(rules_.clock(), rules_.all_time(), std::ceil(rules_.clock()));
    }

    void show_catch(Node& card, const CatchRules::Caught& caught) {
        show_score(*ui_.score, std::to_string(rules_.play().score));
        show_points(caught);
        add_flash(*ui_.area, caught.what.at);
        if (caught.what.isBomb()) {
            play_sfx_sound("mygame/ziridiv/txires/txisfx/bombing.mp3");
            ui_.area->run(sequence({move_by(0.04, {18, 0}), move_by(0.08, {-36, 0}), move_by(0.04, {18, 0})}));
            return card.remove();
        }
        play_sfx_sound("gamesfx/coins.mp3");
        card.stop_actions();
        ui_.tub->add(card.detach(), 5).set_name("caught");
        card.set_position({ui_.tub->size().w / 2, ui_.tub->size().h / 2 + 80});
        card.set_rotation(static_cast<float>(LCRandAB(-45, 45)));
    }

    void show_points(const CatchRules::Caught& caught) {
        const bool loss = caught.points < 0;
        const std::string digits = loss ? "Number5/N5" : "Number2/N2";
        Node& points = ui_.area->add(make_node<DigitImage>("mygame/ziridiv/txires/publics/" + digits,
                                                           (loss ? "" : "+") + std::to_string(caught.points)),
                                     20);
        points.set_anchor({0.5, 0.5});
        points.set_scale(1.8f);
        points.set_position(caught.what.at + Vec2{0, 90});
        let_rise(points);
    }

    DropGameLayout ui_;
    CatchRules rules_;
    std::map<int, Node*> cards_;  // those that fall, by their numbers
};

}  // namespace

Owned<GameView> make_catch_game() { return make_node<DropGame>(); }
