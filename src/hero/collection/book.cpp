#include "hero/collection/book.h"

#include <algorithm>

#include "base/game_text.h"
#include "base/log.h"
#include "common/hub/red_dot.h"
#include "common/kit/fit.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/panel.h"
#include "hero/details.h"
#include "hero/roster.h"
#include "player/handbook.h"
#include "tables/display_res.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

KindsByRarity getDrawingsData(int32_t race) {
    constexpr std::array<int32_t, 3> kTopGrades = {OMAX_LEGEND, OMAX_EPIC, OMAX_NORMAL};
    std::vector<const JXUnitDT*> units = get_unit_kind_data(OBJT_HERO);
    std::ranges::stable_sort(units, {}, &JXUnitDT::mUnitRace);
    KindsByRarity kinds;
    for (const JXUnitDT* unit : units) {
        const auto rarity = std::ranges::find(kTopGrades, unit->mMaxGrade);
        if (rarity == kTopGrades.end()) {
            log_line("RoleModel:initHeroDrawList()", {{"MaxGradeEr", unit->mMaxGrade}});
        } else if (race == RACE_ALL || unit->mUnitRace == race) {
            kinds[static_cast<size_t>(rarity - kTopGrades.begin())].push_back(unit->mUnitID);
        }
    }
    return kinds;
}

std::vector<int32_t> getDrawingsList(int32_t race) {
    std::vector<int32_t> row;
    for (const std::vector<int32_t>& kinds : getDrawingsData(race)) row.insert(row.end(), kinds.begin(), kinds.end());
    return row;
}

int32_t getDrawHeroIdx(int32_t unit, int32_t race) {
    const std::vector<int32_t> row = getDrawingsList(race);
    const auto found = std::ranges::find(row, unit);
    return found == row.end() ? 0 : static_cast<int32_t>(found - row.begin()) + 1;
}

struct CollectionBook::Card {
    static constexpr auto kTemplate = "item_tj";
    Widget* card;
    Image *figure, *frame, *race;
    Label *title, *name;
    Node* unknown;
    int32_t kind = 0;
    void bind(Binder& b) {
        b.self(card)("hicn", figure)("frm", frame)("race", race)("name1", title)("name2", name)("Image_fg", unknown);
    }

    void show(const JXUnitDT& unit) {
        kind = unit.mUnitID;
        card->set_name("kind_" + std::to_string(kind));
        if (const JXRWuCsv* looks = unit.get_unit_res()) figure->set_picture(looks->get_book_icon());
        if (const HeroGrade* grade = get_grade_of(unit.mMaxGrade)) frame->set_picture(grade->get_opacity_tj());
        race->set_picture(unit.get_race_res());
        title->set_text(unit.get_unit_title());
        name->set_text(unit.get_unit_name());
        for (Label* words : {title, name}) fit_width(*words, card->size().w - 24);
        update_red_func2(*card, RID_HERO_50104, kind);
    }

    void show_whether_met() const {
        const bool met = getHeroAwardState(kind) != -1;
        unknown->set_visible(!met);
        for (Image* picture : {figure, frame}) picture->set_opacity(met ? 1 : 100 / 255.f);
    }
};

namespace {

constexpr Size kCard{186, 268};
constexpr float kCardGap = 12, kEdge = 16;

struct RarityHeading {
    static constexpr auto kTemplate = "item_type";
    Label* title;
    void bind(Binder& b) { b("Label_type", title); }
};

}  // namespace

void CollectionBook::bind_rows(Binder& b) { b.row<Card>().row<RarityHeading>(); }

void CollectionBook::show(int32_t race) {
    if (std::exchange(race_, race) != race) {
        cards_.clear();
        list_.clear();
        for (const std::vector<int32_t>& kinds : getDrawingsData(race)) {
            if (!kinds.empty()) add_section(kinds);
        }
    }
    for (const Card* card : cards_) card->show_whether_met();
}

void CollectionBook::add_section(const std::vector<int32_t>& kinds) {
    const HeroGrade* top = get_grade_of(get_unit_data(kinds.front())->mMaxGrade);
    const std::string title = format_game_text(1198, "%s级英雄", {top ? top->mGradeName : std::string()});
    list_.add_row<RarityHeading>().title->set_text(title);
    // A wide screen has more of them side by side, and a little larger.
    const float room = list_.size().w - 2 * kEdge;
    const auto in_row = static_cast<size_t>((room + kCardGap) / (kCard.w + kCardGap));
    const float pitch = (room + kCardGap) / static_cast<float>(in_row), scale = (pitch - kCardGap) / kCard.w;
    Node* shelf = nullptr;
    for (size_t i = 0; i < kinds.size(); ++i) {
        if (i % in_row == 0) shelf = &list_.push(make_node<Panel>(Size{room, kCard.h * scale}));
        auto& made = shelf->add(make_row<Card>(list_));
        made.set_anchor({});
        made.set_scale(scale);
        made.set_position({pitch * static_cast<float>(i % in_row), 0});
        made.row.show(*get_unit_data(kinds[i]));
        made.row.card->on_click([unit = kinds[i], kinds] { show_hero_kind(unit, kinds); });
        cards_.push_back(&made.row);
    }
}
