#include "battle/course/castle_bar.h"

#include <cmath>

#include "app/shared_values.h"
#include "base/numbers.h"
#include "battle/world/land.h"
#include "battle/world/world.h"
#include "engine/action.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "tables/battle_scene.h"

struct CastleBar::Parts {
    static constexpr auto kLayout = "battle/CastleBar";
    Progress *life, *lost;
    Label* text;
    void bind(Binder& b) { b("BarHP", life)("BarLost", lost)("txtHP", text); }
};

CastleBar::CastleBar(bool own, Node& field, float wall)
    : ui_(std::make_unique<Parts>(load<Parts>(Fit::Own))), own_(own), field_(&field), wall_(wall) {
    set_name(own ? "WallHP" : "tWallHP");
    set_anchor({0.5f, 0.5f});
    if (!own) ui_->life->set_picture("kit/bar_red.png");
    show_life(100);
}
CastleBar::~CastleBar() = default;

void CastleBar::onCleanup() {
    show_damage(nullptr, true);
    if (field_ && percent_ <= 0) show_wall(*field_.get(), own_, true);
}

void CastleBar::show_life(double percent, const BattleWorld* world) {
    constexpr int kFlash = 1;
    constexpr double kWeak = 30;
    const double before = std::exchange(percent_, percent);
    if (percent < kWeak && before >= kWeak) expect_ruins(own_);
    if (percent < before) run(change(0.2, [](Node& bar, float part) { bar.set_white(0.5f * (1 - part)); }), kFlash);
    ui_->life->set_percent(static_cast<float>(percent));
    ui_->lost->run_to(static_cast<float>(percent), 0.6);
    show_numbers(world);
    layout().set_visible(percent > 0);
    show_damage(get_eff_castle(percent), percent > 0);
    if (field_ && (before > 0) != (percent > 0)) show_wall(*field_.get(), own_, percent > 0);
}

void CastleBar::show_numbers(const BattleWorld* world) {
    std::string text = own_ ? "城墙" : "敌方城墙";
    if (const BattleObj* castle = world ? world->get_castle_obj(own_) : nullptr) {
        const double most = castle->get_obj_prop(PROP_MaxHP);
        const auto number = [](double life) { return get_num_show(std::round(life)); };
        text += " " + number(most * percent_ / 100) + " / " + number(most);
        // The plate in the yard doesn't count the leader; what it shows and this add up to the whole.
        const double by_leader = std::round(most) - std::round(castle->get_own_prop(PROP_MaxHP));
        if (by_leader >= 1) text += " (+" + number(by_leader) + ")";
    }
    ui_->text->set_text(text);
}

/// From one look to the next the same fire only grows, so what burns already doesn't go out.
void CastleBar::show_damage(const CsvEffCastle* look, bool stands) {
    if (!look || look->mAnima.empty()) {
        mEfCastle = nullptr;
        if (damage_) damage_->remove();
        return;
    }
    if (!field_ || look->is_same_cfg(std::exchange(mEfCastle, look))) return;
    if (!damage_) {
        damage_ = &field_->add(make_skeleton(UIAniPath + look->mAtlNm), MAX_Z_ORDER);  // behind who stands there
        damage_->set_name(own_ ? "Castle1DamageEff" : "Castle2DamageEff");
        damage_->set_position({kDesignSize.w / 2, wall_});
    }
    damage_->setAnimation(0, look->mAnima, stands);
    if (stands) return;
    damage_->remove_at_end();
    const auto quake = [](float way) { return move_by(0.05, {way, 0}); };
    field_->run(repeat(sequence({quake(-12), quake(24), quake(-12)}), 4));
}
