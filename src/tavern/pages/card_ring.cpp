#include "tavern/pages/card_ring.h"

#include <algorithm>
#include <cmath>

#include "app/sounds.h"
#include "common/hub/red_dot.h"
#include "engine/action.h"
#include "engine/image.h"
#include "tables/tavern/ids.h"

namespace {

constexpr Size kDrawCard{360, 548};
constexpr float kRingStep = 350, kSwipe = 20, kBeside = 0.84f;
constexpr double kSlide = 0.25;

Image& add_draw_card(Node& ring, const PubCommonProp& draw) {
    Image& card = ring.add(make_node<Image>(std::string(draw.nRes) + "_m.png"));
    card.set_size(kDrawCard);
    card.set_anchor({0.5, 0.5});
    card.set_cascade_opacity(true);  // its red dot is seen as little as itself
    return card;
}

}  // namespace

DrawRing::DrawRing() {
    for (size_t i = 0; i < cards_.size(); ++i) {
        Image& card = *(cards_[i] = &add_draw_card(*this, kPubCommonProps[i]));
        card.set_name("Image_item" + std::to_string(i + 1));
        card.set_visible(false);
        card.on_touch([this, &card](const Touch& touch) { touched_card(card, touch); });
        if (kPubCommonProps[i].red) update_red_func2(card, RID_PUB_301011, kPubCommonProps[i].pubID);
    }
}

void DrawRing::show(std::vector<const PubCommonProp*> draws, int32_t wanted_system) {
    if (draws == draws_) return;
    draws_ = std::move(draws);
    const auto wanted = std::ranges::find(draws_, wanted_system, &PubCommonProp::sysID);
    sub_tag = wanted == draws_.end() ? 0 : static_cast<size_t>(wanted - draws_.begin());
    for (Image* card : cards_) {
        card->stop_actions();
        card->set_visible(false);
    }
    for (size_t i = 0; i < draws_.size(); ++i) {
        card_of(i).set_visible(true);
        card_of(i).set_position({offset_of(i), 0});
        card_of(i).set_scale(i == sub_tag ? 1 : kBeside);
        dress(i);
    }
}

Image& DrawRing::card_of(size_t draw) const {
    return *cards_[static_cast<size_t>(draws_[draw] - kPubCommonProps.data())];
}

/// The card that would lie farthest away lies on the empty side instead.
float DrawRing::offset_of(size_t draw) const {
    const int apart = static_cast<int>(draw) - static_cast<int>(sub_tag);
    if (apart == 0 || std::abs(apart) <= std::ssize(draws_) - 2) return kRingStep * static_cast<float>(apart);
    return sub_tag == 0 ? -kRingStep : kRingStep;
}

void DrawRing::dress(size_t draw) {
    card_of(draw).set_picture(std::string(draws_[draw]->nRes) + (draw == sub_tag ? ".png" : "_m.png"));
    card_of(draw).set_z(draw == sub_tag ? 1 : 0);
    card_of(draw).set_opacity(shown_part(draw));
}

/// Only the neighbours lie beside the chosen card. Wide screens would show half of the next one.
float DrawRing::shown_part(size_t draw) const { return std::abs(offset_of(draw)) > kRingStep ? 0.f : 1.f; }

void DrawRing::touched_card(const Image& card, const Touch& touch) {
    if (touch.phase != TouchPhase::Ended && touch.phase != TouchPhase::Cancelled) return;
    if (turning_ || draws_.size() < 2 || !running()) return;
    if (&card != &card_of(sub_tag)) return turn(card.position().x < 0 ? 1 : -1);

    const float moved = from_world(touch.now).x - from_world(touch.start).x;
    if (std::abs(moved) < kSwipe) return;
    turn((draws_.size() == 2 ? sub_tag == 0 : moved > 0) ? 1 : -1);
}

void DrawRing::turn(int way) {
    const Vec2 slide{kRingStep * static_cast<float>(way), 0};
    const size_t before = sub_tag;
    card_of(before).set_opacity(0.6f);
    sub_tag = (sub_tag + draws_.size() - static_cast<size_t>(way)) % draws_.size();
    card_of(sub_tag).set_z(2);
    for (size_t i = 0; i < draws_.size(); ++i) {
        Image& card = card_of(i);
        const Vec2 start = Vec2{offset_of(i), 0} - slide;
        if (std::abs(start.x - card.position().x) > 1) {  // it goes round the back, while its double leaves
            Image& twin = add_draw_card(*this, *draws_[i]);
            twin.set_position(card.position());
            twin.set_scale(card.scale());
            twin.set_opacity(card.opacity());
            card.set_opacity(0);
            twin.run(sequence({parallel({ease_sine_out(move_by(kSlide, slide)), fade_to(kSlide, 0)}), remove_self()}));
        }
        card.set_position(start);
        std::vector<Action> moves = {ease_sine_out(move_by(kSlide, slide)),
                                     scale_to(kSlide, i == sub_tag ? 1 : kBeside)};
        if (i != before) moves.push_back(fade_to(kSlide, shown_part(i)));
        card.run(sequence({parallel(std::move(moves)), call([this, i] { dress(i); })}));
    }
    turning_ = true;
    after(kSlide, [this] { turning_ = false; });
    play_public_click_sound();
    if (on_turn) on_turn();
}
