#include "relic_run/cards/card_view.h"

#include "base/numbers.h"
#include "common/kit/locks.h"
#include "relic_run/cards/card_face.h"
#include "relic_run/model/run.h"

namespace {

struct CardViewLayout {
    static constexpr auto kLayout = "relic_run/YJiCard";
    Widget *holder, *info, *values, *skills;
    Label *level, *attack, *life, *defence;
    CardStory story;
    void bind(Binder& b) {
        b("choiceNd", holder)("CrdInf", info)("lvlNd", values)("sklInf", skills)("DescNd", story);
        b("iconLv/num", level)("iconAtk/num", attack)("iconHp/num", life)("iconDv/num", defence);
        b.row<CardFace>();
    }
};

class QvYJCrdView : public BaseTip {
public:
    QvYJCrdView(const QvYJCardCFG& card, RunScreen& screen, bool to_bag);
    void onClose() override;

private:
    void show_values(const std::optional<CardValues>& values);

    CardViewLayout ui_;
    RunScreen& screen_;
    RowNode<CardFace>& face_;
    bool mbBag;
};

QvYJCrdView::QvYJCrdView(const QvYJCardCFG& card, RunScreen& screen, bool to_bag)
    : ui_(load<CardViewLayout>()),
      screen_(screen),
      face_(ui_.holder->add(make_row<CardFace>(*ui_.holder), 260)),
      mbBag(to_bag) {
    face_.set_name("ViewCrd");
    face_.set_anchor({0.5f, 0.5f});
    face_.set_position({ui_.holder->size().w / 2, ui_.holder->size().h / 2});
    face_.set_scale(1.3f);
    face_.set_swallow(true);
    face_.row.show(&card, to_bag ? FaceStyle::Gained : FaceStyle::Detail);
    const bool plain = face_.row.is_unit() && !to_bag && !card.is_card_of(YJ_CRD_HERO);
    show_card_selection(*ui_.holder, face_, plain ? "xuanzhong2" : "shuxingxuan");

    if (card.show_props_on_view()) {
        show_values(card.get_unit_props(relic_run().levels(), relic_run().castle()));
        show_card_skills(*ui_.skills, &card);
    }
    ui_.info->set_visible(ui_.values->visible() || ui_.skills->visible());
    ui_.story.show(&card);
}

void QvYJCrdView::show_values(const std::optional<CardValues>& values) {
    if (!values) return;
    ui_.values->set_visible(true);
    ui_.level->set_text(get_num_show1(values->mHeroLv));
    ui_.attack->set_text(get_num_show1(values->mHeroAtk));
    ui_.life->set_text(get_num_show1(values->mHeroHP));
    ui_.defence->set_text(get_num_show1(values->mHeroDef));
}

void QvYJCrdView::onClose() {
    if (mbBag) {
        lock_world_touch();  // of several cards each gets its flight
        face_.row.name->set_visible(false);
        screen_.fly_to_bag(face_, face_.row.is_unit());
    }
    remove();
}

}  // namespace

void create_yij_card_view(RunScreen& screen, int64_t id) {
    const QvYJCardCFG* held = relic_run().pool().get_yij_card(id);
    if (!held) return;
    screen.open(make_node<QvYJCrdView>(*held, screen, false), RunScreen::kCardView,
                [&screen, id] { create_yij_card_view(screen, id); });
}

void show_gained_card(RunScreen& screen, const QvYJCardCFG& card) {
    screen.open(make_node<QvYJCrdView>(card, screen, true), RunScreen::kCardView);
}
