#include "tavern/result/card.h"

#include "app/sounds.h"
#include "common/cells/hero_half.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/skeleton.h"
#include "tables/hero_grade.h"

namespace {

constexpr int32_t kTurnSound = 2031001, kRareTurnSound = 2031002;

const char* colour_of(const HeroDT& hero) {
    const HeroGrade* grade = get_grade_of(hero.mColor);
    if (!grade) return nullptr;
    return grade->mGradeColor == GCO_PURPLE ? "zise" : grade->mGradeColor == GCO_ORANGE ? "chengse" : nullptr;
}

}  // namespace

PubCard::PubCard(const HeroDT& hero) : hero_(hero), colour_(colour_of(hero)) {
    set_size(HeroHalf::kSize);
    set_anchor({0.5, 0.5});
    face_ = &add(make_node<HeroHalf>());
    paibei_ = &add(make_node<Image>("pub/paibei.png"));
    paibei_->set_name("paibei");
    for (const Owned<Node>& side : children()) {
        side->set_anchor({0.5, 0.5});
        side->set_position({size().w / 2, size().h / 2});
    }
    HeroDT shown = hero;
    shown.mHeroLv = 0;  // the title takes the level's place
    face_->updateView(shown);
    face_->showTitle();
    face_->showRace(true);
    face_->getTouchNode().set_touch_enabled(false);
    face_->set_visible(false);
    if (colour_) glow_ = &play("kabei", true, -1);
}

Skeleton& PubCard::play(const char* what, bool loop, int z) {
    Skeleton& played =
        add(make_skeleton(std::string("atlres/uiskle/lucky_") + what + "_" + (colour_ ? colour_ : "pt")), z);
    played.set_position(paibei_->position());
    played.setAnimation(0, "play", loop);
    return played;
}

void PubCard::addOpenAni(bool animated, std::function<void()> face, std::function<void()> ended) {
    on_face_ = std::move(face);
    on_end_ = std::move(ended);
    if (glow_) glow_->remove();
    if (!animated) return onDirectShow();

    play_sfx_audio(colour_ ? kRareTurnSound : kTurnSound);
    paibei_->set_visible(false);  // the animation has a back of its own
    turn_ = &play("fanpai", false, 2);
    turn_->on_cue([this](const std::string& cue) {
        if (cue != "next") return;
        face_->set_scale({0, 1});
        face_->run(ease_back_out(scale_to(0.22, 1)));
        show_face();
    });
    turn_->on_complete([this](const std::string&) { end(); });
}

void PubCard::onDirectShow() {
    if (turn_) turn_->remove();
    end();
    show_face();
}

void PubCard::show_face() {
    finished_ = true;
    paibei_->set_visible(false);
    face_->set_visible(true);
    if (const auto tell = std::exchange(on_face_, {})) tell();
}

void PubCard::end() {
    if (colour_ && !glow_) glow_ = &play("xunhuan", true, -1);
    if (const auto tell = std::exchange(on_end_, {})) tell();
}
