#pragma once

#include "app/view.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "mini_games/rules/deck.h"

inline constexpr EventKey<> EVN_CLOSE_SMALL_GAME{"closeSmallGame"};

/// What the four games share: they cover the screen, tell the server once how they ended, and go with their result.
class GameView : public QVBaseUI {
public:
    void onClose() override;

protected:
    enum class Leaving { AtOnce, AfterQuestion };
    explicit GameView(Leaving leaving) : leaving_(leaving) {}

    /// The layout has a "Button_back".
    template <class Widgets>
    Widgets load() {
        Widgets widgets = QVBaseUI::load<Widgets>();
        take_the_screen();
        return widgets;
    }

    void count_down_to(double start);  // "3, 2, 1" in the last seconds before it
    void finish(const Play& play);
    void finish_after_cheer(const Play& play);

private:
    void take_the_screen();
    void show_signal(const std::string& animation, double seconds);

    Leaving leaving_;
    bool finished_ = false;
};

/// The seconds that are left, in a ring that empties.
struct GameClock {
    Node* face;
    Progress* ring;
    Label* seconds;
    void bind(Binder& b) { b("", face)("progx", ring)("Label_20", seconds); }
    void show(double left, double all, double written);
};

/// A card's picture with its middle at that place; an empty one for a card that no table knows.
Image& add_card_picture(Node& parent, int32_t card, Size size, Vec2 at);
/// What is seen for a moment where something was won or hit.
void add_flash(Node& parent, Vec2 at, const std::string& path = "mygame/ziridiv/txires/ttxani/zha",
               const std::string& animation = "jinbizha");
void show_score(Label& label, const std::string& score);  // and lets it swell
/// It rises, fades and goes.
void let_rise(Node& points);

// None where the game can't be played.
Owned<GameView> make_catch_game();
Owned<GameView> make_find_game();
Owned<GameView> make_frame_game();
Owned<GameView> create_ttxi_scene();
