#include "app/layers.h"
#include "common/cells/item_cell.h"
#include "engine/button.h"
#include "engine/list.h"
#include "mini_games/game_data.h"
#include "mini_games/open_games.h"
#include "mini_games/play/game_view.h"
#include "mini_games/popups/popups.h"
#include "player/popups.h"
#include "tables/constant.h"
#include "tables/mini_games/ids.h"

namespace {

constexpr auto kNotToBePlayed = "这个游戏暂时不能玩";

struct GoldLine {
    Node* line;
    Label* value;
    void bind(Binder& b) { b("", line)("Label_goldValue", value); }
    void show(int32_t gold, int32_t cap) {
        line->set_visible(true);
        value->set_text(std::to_string(gold) + "/" + std::to_string(static_cast<int64_t>(get_const_value(cap))));
    }
};

struct LandGameBoxLayout {
    static constexpr auto kLayout = "mini_games/LandGameBox";
    Label *title, *description;
    Image* banner;
    Node* prizes;
    GoldLine day, week;
    Button* challenge;
    void bind(Binder& b) {
        b("txt_title", title)("Label_text2", description)("banner", banner)("ListView_27", prizes);
        b("Label_goldTips1", day)("Label_goldTips2", week)("Button_challenge", challenge);
    }
};

Owned<GameView> make_game(MiniGame game) {
    if (!has_cards_to_play(game)) return nullptr;
    switch (game) {
        case GT_TTXI: return create_ttxi_scene();
        case GT_FRAME: return make_frame_game();
        case GT_FIND: return make_find_game();
        case GT_DROP: return make_catch_game();
        default: return nullptr;
    }
}

class LandGameBox : public BaseTip {
public:
    explicit LandGameBox(const GameBase& game) {
        set_name("LandGameBox");
        auto ui = load<LandGameBoxLayout>();
        ui.title->set_text(get_game_name(game.mGameType));
        ui.banner->set_picture(get_cards_banner(game.mGameType));
        ui.description->set_text(get_game_description(game.mGameType));
        if (game.mDayCalc < get_const_value(CIDEnum::getPropTimes)) {
            const auto prize = get_const_whole(CIDEnum::getPropShowId);
            ui.prizes->add(create_click_node_item({.mCfgID = prize}));
        } else {
            ui.day.show(game.mDayGold, CIDEnum::goldDayLimit);
            ui.week.show(get_game_data_mgr().getWeekGold(), CIDEnum::goldWeekLimit);
        }
        ui.challenge->on_click([this, type = game.mGameType] { start(type); });
    }

private:
    void start(MiniGame type) {
        Owned<GameView> game = make_game(type);
        if (!game) return show_tips_pop(kNotToBePlayed);
        add_to_main_center(std::move(game));
        remove();
    }
};

}  // namespace

void show_game_challenge(int32_t game) {
    if (!check_game_is_open(game)) return show_tips_pop(kNotToBePlayed);
    add_to_main_center(make_node<LandGameBox>(*get_game_data_mgr().getItemData(game)));
}
