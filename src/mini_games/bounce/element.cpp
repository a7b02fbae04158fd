#include "mini_games/bounce/element.h"

#include <numbers>

#include "app/screen.h"
#include "app/sounds.h"
#include "engine/action.h"
#include "engine/skeleton.h"
#include "mini_games/bounce/numbers.h"
#include "mini_games/play/game_view.h"

namespace {

constexpr auto kEffects = "mygame/ziridiv/txires/ttxani/";
constexpr int kMostMarks = 12, kDigitStyle = 2, kPulse = 667789;
constexpr float kHitEffectSize = 125;

template <class T>
T& add_centred(Node& parent, Owned<T> child, int z, Vec2 at = {}) {
    child->set_anchor({0.5, 0.5});
    child->set_position(at);
    return parent.add(std::move(child), z);
}

Image& add_mark_layer(Node& mark, const std::string& name, int z, Vec2 at) {
    return add_centred(mark, make_node<Image>("mygame/ziridiv/txires/" + name + ".png"), z, at);
}

}  // namespace

Owned<Node> NtfCreateArmatureOf(const std::string& name, const std::string& folder) {
    Owned<Skeleton> armature = NtfCreateAtlasOf(folder + name);
    if (armature) armature->setAnimation(0, "idle", true);
    return armature;
}

void play_bounce_sound(const std::string& file) { play_sfx_sound("mygame/ziridiv/txires/txisfx/" + file); }

TXiNdObj::TXiNdObj(const BounceRules::Element& element)
    : kind_(get_ttxi_inf(element.record.mResID)), radius_(static_cast<float>(element.record.mRadius)) {
    const JxTTXiObj& record = element.record;
    set_name("TXiNdObj" + std::to_string(record.mObjID));
    set_position({static_cast<float>(record.mPos.x), static_cast<float>(record.mPos.y)});
    if (kind_) add_looks(*kind_);
    if (kind_ && record.mHitN <= kMostMarks) add_marks(record.mHitN);
    if (record.mbomG > 0) add_explode_core(record.mbomG);
    if (element.card != 0) add_card_picture(*this, element.card, {100, 100}, {}).set_z(200);
}

void TXiNdObj::add_looks(const JxTTXiInf& kind) {
    const std::vector<std::string> pictures = kind.get_img_arry("xiaoheichendi.png");
    if (pictures.empty()) {
        if (auto armature = NtfCreateArmatureOf(kind.mAnim, kEffects)) add(std::move(armature), 10);
        return;
    }
    Node& looks = add(make_node<Node>(), 10);
    const Size back = add_centred(looks, make_node<Image>(pictures.front()), 5).size();
    if (pictures.size() > 1) front_ = &add_centred(looks, make_node<Image>(pictures.back()), 10);
    looks.set_scale(2 * radius_ / std::max({back.w, back.h, 1.f}));
}

/// The first at the top, the others clockwise.
void TXiNdObj::add_marks(int count) {
    for (int i = 0; i < count; ++i) {
        const float turn = static_cast<float>(i) / static_cast<float>(count);
        const float radians = turn * 2 * std::numbers::pi_v<float>;
        Node& mark = add(make_node<Node>(), 200);
        const float width = add_mark_layer(mark, "xiaobianchendi", 10, {-2, 0}).size().w;
        add_mark_layer(mark, "xiaobianhui", 20, {-4, 0});
        lights_.push_back(&add_mark_layer(mark, "xiaobianliang", 30, {-3, -0.5}));
        lights_.back()->set_name("lit");
        lights_.back()->set_visible(false);
        mark.set_position(Vec2{std::sin(radians), std::cos(radians)} * (radius_ + width / 2));
        mark.set_rotation(turn * 360 - 90);
    }
}

void TXiNdObj::add_explode_core(double points) {
    Node& label = add_centred(*this, number_to_10km_img_with(kDigitStyle, points, ""), 1100);
    NtfScaleNodeMin(label, {2 * radius_, 24});
    label.set_position({0, label.bounding_box().h - radius_});
}

void TXiNdObj::play_hit_sfx() const { play_bounce_sound(kind_ ? kind_->mSfx : kPlainHitSound); }

void TXiNdObj::hit_by_ttxi_bullet(const HitReport& hit) {
    run_scale_eff();
    for (int i = 0; Node * light : lights_) light->set_visible(i++ < std::ssize(lights_) - hit.m_LeftHit);
    if (hit.m_bDie) {
        show_txstar_explode();
    } else {
        show_hit_eff();
    }
    if (hit.m_fScore != 0) show_hit_score(hit.m_fScore);
}

void TXiNdObj::run_scale_eff() {
    if (!front_ || front_->runs_action(kPulse)) return;
    front_->run(sequence({scale_to(0.1, 1.2f), scale_to(0.1, 1.f)}), kPulse);
}

Node* TXiNdObj::add_effect(const std::string& name, const std::string& animation, double seconds) {
    Owned<Skeleton> effect = name.empty() ? nullptr : NtfCreateAtlasOf(kEffects + name);
    if (!effect) return nullptr;
    effect->setAnimation(0, animation, false);
    effect->set_position(position());
    effect->run(sequence({wait(seconds), remove_self()}));
    return &parent()->add(std::move(effect), z() + 100);
}

void TXiNdObj::show_hit_eff() {
    if (hit_effect_) hit_effect_->remove();
    hit_effect_ = kind_ ? add_effect(kind_->mhitAnim, "hong_pengzhuang", 1.1) : nullptr;
    if (hit_effect_) hit_effect_->set_scale(2 * radius_ / kHitEffectSize);
}

void TXiNdObj::show_txstar_explode() {
    if (kind_) add_effect(kind_->mExplode, "jinbizha", 1.5);
    run(sequence({wait(0.1), fade_to(0.2, 0), wait(1.2), remove_self()}));
    play_bounce_sound("bombing.mp3");
}

void TXiNdObj::show_hit_score(double points) {
    Node& label = add_centred(*parent(), number_to_km_img_with(kDigitStyle, points, points > 0 ? "+" : ""), z() + 200,
                              position() + Vec2{0, radius_ + 36});
    NtfScaleNodeMin(label, {2 * radius_, 72});
    let_rise(label);
}
