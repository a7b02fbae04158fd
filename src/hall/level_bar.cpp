#include "hall/level_bar.h"

#include "app/bubble.h"
#include "base/numbers.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"

struct LevelBarLayout {
    static constexpr auto kLayout = "hall/BattleLvlTOP";
    std::array<Label*, 5> txt;
    std::array<Image*, 5> icn;
    Button *LvBat, *help;
    Node* difUp;
    Label* dif_txt;
    void bind(Binder& b) {
        b("LvNd{n}/txt", txt)("LvNd{n}/icn", icn)("LvBat", LvBat)("difUp", difUp)("difUp/txt", dif_txt)("difUp/help",
                                                                                                        help);
    }
};

namespace {

constexpr Color kBrown{87, 52, 10};
struct LevelLook {
    Color text, outline;
    float opacity;
};

/// `place` is 0 to 4; the player stands at 2.
LevelLook look_of(int place, bool fifth) {
    constexpr float kOpacity[] = {160 / 255.f, 200 / 255.f, 1, 200 / 255.f, 160 / 255.f};
    if (place < 2) return {{186, 162, 117}, kBrown, kOpacity[place]};
    if (place == 2) return {{255, 255, 255}, kBrown, 1};
    if (fifth) return {{226, 192, 56}, kBrown, kOpacity[place]};
    return {{187, 238, 255}, {35, 77, 76}, kOpacity[place]};
}

/// Under its button, where it hides none of the levels. Any touch closes it.
void create_main_jump_help(const Node& button) {
    Node* tip =
        add_base_tip(button, "你走在了世界等级的前面，所以关卡会更难一些。世界等级每天凌晨4点提高。", "世界难度");
    if (!tip) return;
    tip->set_name("HelpJup");
    const Rect box = tip->bounding_box();
    const float top = tip->parent()->from_world(button.to_world({0, 0})).y - 20;
    tip->set_position(tip->position() + Vec2{0, top - (box.y + box.h)});
}

}  // namespace

LevelBar::LevelBar() : ui_(std::make_unique<LevelBarLayout>(load<LevelBarLayout>(Fit::Own))) {
    set_name("BatLvTOP");
    ui_->help->on_click([this] { create_main_jump_help(*ui_->help); });
    update_lv_top();
}
LevelBar::~LevelBar() = default;

void LevelBar::on_retry(std::function<void()> callback) { ui_->LvBat->on_click(std::move(callback)); }

void LevelBar::update_lv_top() {
    const BatOBJBag& bag = get_battle_bag();
    const int32_t passed = bag.get_main_cur_wave();
    for (int place = 0; place < 5; ++place) {
        const int32_t level = passed - 2 + place;
        const bool there = level > 0 && get_bat_main_data(level);
        const bool fifth = there && level % 5 == 0;
        const LevelLook look = look_of(place, fifth);
        Label& txt = *ui_->txt[static_cast<size_t>(place)];
        txt.set_text(there ? std::to_string(level) : level == 0 && place == 2 ? "0" : "");
        txt.set_color(look.text);
        txt.set_outline(2, look.outline);
        txt.set_opacity(look.opacity);
        const int when = place < 2 ? 1 : place == 2 ? 2 : 3;
        ui_->icn[static_cast<size_t>(place)]->set_picture("batres/Lv" + std::to_string(fifth ? 2 : 1) +
                                                          std::to_string(when) + ".png");
    }
    ui_->LvBat->set_visible(bag.mBatCount > 0);
    set_visible(passed > 0);
}

void LevelBar::show_difficulty(const LevelSkip& next) {
    ui_->dif_txt->set_text(get_num_show_by_type(next.mAddDif, NUM_SHOW_TYPE4));
    ui_->difUp->set_visible(next.mNextLv - 1 > get_battle_day_diff(next.mDaySvr) && next.mAddDif > 0);
}
