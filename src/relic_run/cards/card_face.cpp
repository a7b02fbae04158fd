#include "relic_run/cards/card_face.h"

#include "app/effects.h"
#include "common/cells/hero_half.h"
#include "common/kit/table_nodes.h"
#include "engine/skeleton.h"
#include "hero/skill_note.h"
#include "relic_run/model/run.h"
#include "tables/hero_grade.h"
#include "tables/skill.h"
#include "tables/unit.h"

namespace {

constexpr Vec2 kFaceMiddle{CardFace::kSize.w / 2, CardFace::kSize.h / 2};

void show_if_any(Image& image, const std::string& picture) {
    image.set_visible(!picture.empty());
    if (!picture.empty()) image.set_picture(picture);
}

}  // namespace

void CardFace::bind(Binder& b) {
    b.self(whole)("name", name)("del", out_of_play);
    b("Card", unit_side)("Card/card", portrait)("Card/frm", frame)("Card/race", race)("Card/job", job);
    b("lv", level)("stars", stars);
    b("Prop", property_side)("Prop/frm", ground)("Prop/card", icon)("curse", curse)("Prop/race", target);
    b("Prop/job", badge)("pin", grade)("prop", effect);
}

void CardFace::show(const QvYJCardCFG* card, FaceStyle style, std::optional<bool> as_unit) {
    const bool unit = as_unit.value_or(!card || !card->is_card_of(YJ_CRD_PROP));
    unit_side->set_visible(unit);
    property_side->set_visible(!unit);
    if (!card) return;

    look_ = card->get_prop_card_inf();
    harms_ = card->is_jinwu_card();
    name->set_text(card->get_yj_crd_title());
    name->set_color(unit ? Color{} : look_.mColor);  // a unit's grade is told by its frame
    out_of_play->set_visible(card->is_card_lock());
    show_selected(style == FaceStyle::Detail || style == FaceStyle::Gained);
    if (unit) {
        show_unit(*card, style);
    } else {
        show_property(*card, style);
    }
}

void CardFace::show_unit(const QvYJCardCFG& card, FaceStyle style) {
    show_if_any(*portrait, card.get_card_img());
    show_if_any(*frame, style == FaceStyle::Prize    ? get_grade_QYX_half_frame(card.get_card_grade())
                        : style == FaceStyle::Gained ? card.get_QYX_frm_img()
                                                     : card.get_bag_frm_img());
    show_if_any(*race, card.is_show_race() ? card.get_card_race_icon() : "");
    show_half_stars(*stars, card.get_card_stars());
    if (style == FaceStyle::Prize) return;

    show_rank(card, true);
    const QvGradeUnit* framed = card.get_inf_grade();
    const HeroGrade* hero_grade = framed ? framed->get_hero_grade() : nullptr;
    if (Owned<Skeleton> rainbow = hero_grade ? create_cai_quantu(*hero_grade) : nullptr)
        unit_side->add(std::move(rainbow), 1).set_position(kFaceMiddle);
}

void CardFace::show_rank(const QvYJCardCFG& card, bool shown) const {
    const JXUnitDT* hero = card.is_card_of(YJ_CRD_HERO) ? card.get_card_unit() : nullptr;
    level->set_visible(shown && card.is_show_lv());
    level->set_text("Lv" + std::to_string(card.mCardLv + relic_run().levels().mAddLvH));
    show_if_any(*job, shown && hero ? hero->get_job_res() : "");
}

void CardFace::show_property(const QvYJCardCFG& card, FaceStyle style) {
    grade->set_text(look_.mName);
    grade->set_color(look_.mColor);
    effect->set_text(card.get_yj_crd_desc1());
    show_if_any(*icon, harms_ ? "" : card.get_card_img());
    curse->set_visible(harms_);
    show_if_any(*target, style == FaceStyle::Bag ? "" : look_.mRaceImg);
    if (style != FaceStyle::Bag) return;
    grade->set_font_size(TITLE_YJ_FNT_SZ1);
    effect->set_font_size(DESC_YJ_FNT_SZ1 / whole->scale().x);
}

void CardFace::show_selected(bool selected) {
    name->set_font_size(selected ? TITLE_YJ_FNT_SZ2 : TITLE_YJ_FNT_SZ1);
    grade->set_font_size(selected ? PNAME_YJ_FNT_SZ2 : PNAME_YJ_FNT_SZ1);
    if (is_unit()) return;
    show_if_any(*badge, selected ? look_.mJob2Img : look_.mJob1Img);
    show_if_any(*ground, selected && !harms_ ? std::string(kRoomPictures) + "shuxingSel.png" : look_.mCrdBkgs);
}

namespace {

struct CardSkill {
    static constexpr auto kTemplate = "sklItm";
    Widget* whole;
    Image* icon;
    Label* level;
    void bind(Binder& b) { b.self(whole)("icon", icon)("lv1", level); }
};

}  // namespace

void show_card_skills(Widget& row, const QvYJCardCFG* card) {
    row.remove_children();
    const auto skills = card && card->show_props_on_view() ? card->get_unit_skill() : std::vector<QvPanelSkl>{};
    row.set_visible(!skills.empty());
    for (const QvPanelSkl& skill : skills) {
        const CardSkill& item = row.add(make_row<CardSkill>(row)).row;
        item.icon->set_picture(get_skill_icon(skill.mId));
        item.level->set_text(std::to_string(skill.mLv));
        item.whole->set_swallow(true);
        item.whole->on_click([skill, unit = card->mUnitID] { openSkillNote(skill, unit); });
    }
}

void show_card_selection(Node& holder, const Node& card, std::string_view effect) {
    if (Node* before = holder.child("SelEff")) before->remove();
    Skeleton& light =
        holder.add(CreateSkeletonAnimation(std::string(kRoomPictures) + std::string(effect), "kaishi"), card.z() + 1);
    light.addAnimation(0, "xunhuan", true);
    light.set_name("SelEff");
    light.set_position(card.position());
    light.set_scale(card.scale());
}

void CardStory::show(const QvYJCardCFG* card) const {
    words->set_text(card ? card->get_yj_crd_desc2() : "");
    panel->set_visible(!words->text().empty());
}
