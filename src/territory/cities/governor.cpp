// Who governs a city: the player picks a hero and appoints him, or dismisses the one in office.

#include <algorithm>

#include "base/game_text.h"
#include "base/log.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/kit/markup.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "protocol/territory_city.h"
#include "tables/hero_grade.h"
#include "tables/race_job.h"
#include "territory/guide_steps.h"
#include "territory/site_popup.h"
#include "territory/territory_news.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

/// The best first. Who governs another city isn't among them.
std::vector<int64_t> who_may_govern(const JXCityCsv& city, int64_t in_office) {
    std::vector<const QvBagHERO*> heroes = get_battle_bag().get_units_by_kind(OBJT_HERO);
    std::erase_if(heroes, [&](const QvBagHERO* hero) {
        return hero->mColor < city.mAppointGrade || (hero->mTerrAppoint > 0 && hero->get_db_id() != in_office);
    });
    std::ranges::stable_sort(heroes, std::greater{}, [](const QvBagHERO* hero) {
        return std::tuple(hero->mColor, hero->mHeroUseLv, hero->get_unit_race());
    });
    std::vector<int64_t> ids;
    for (const QvBagHERO* hero : heroes) ids.push_back(hero->get_db_id());
    return ids;
}

struct GovernorEffect {
    Image* sign;
    RichText* words;
    void bind(Binder& b) { b("sign", sign)("richText", words); }

    void show(const std::string& text, bool holds) {
        TextStyle style = theme_text("strong");
        style.color = Color::hex(0x72523d);
        words->set(read_tags(text, style));
        sign->set_opacity(holds ? 1 : 0.5f);
    }
};

struct GovernorLayout {
    static constexpr auto kLayout = "territory/LandCityPalace";
    Label* city;
    HeroNode* portrait;
    Node *art, *vacancy;
    Button* decide;
    GovernorEffect by_grade, by_race;
    HeroGrid* heroes;
    RaceBar* races;
    void bind(Binder& b) {
        b("Label_city", city)("art", art)("heroNode", portrait)("Button_add", vacancy)("Button_leave", decide);
        b("Image_effect1", by_grade)("Image_effect2", by_race)("heroes", heroes)("races", races);
    }
};

class LandCityPalace : public SitePopup {
public:
    explicit LandCityPalace(const LandItemData& city);
    void onExit() override { resume_lord_guide(); }

private:
    void redraw() override { seat(site.governor()); }
    void seat(int64_t governor);
    void pick(int64_t hero);
    void updateSelectInfo();
    void updateEffectInfo();
    void take(const JxCityOpMsgAck& done);

    const JXCityCsv& city_;
    GovernorLayout ui_;
    int64_t in_office_ = 0, picked_ = 0;
    RequestButton decide_{{ui_.decide}};
};

LandCityPalace::LandCityPalace(const LandItemData& city)
    : SitePopup(city), city_(*city.city()), ui_(load<GovernorLayout>()) {
    set_name("LandCityPalace");
    ui_.city->set_text(site.mCfgData.mTerritoryName);
    show_site_art(*ui_.art, site);
    if (const HeroGrade* grade = get_grade_of(city_.mAppointGrade))
        ui_.by_grade.sign->set_picture(grade->get_opacity_tag());
    if (city_.mAppointRace > 0) ui_.by_race.sign->set_picture(get_race_of(city_.mAppointRace).getRaceIcon());
    ui_.heroes->mark_by([this](int64_t hero) { return hero == picked_ ? NS_SELELCT : NS_NORMAL; });
    ui_.heroes->dress_by([this](Cell& cell, int64_t hero) { cell.showKuang(hero == in_office_); });
    ui_.heroes->on_hero([this](int64_t hero) {
        if (in_office_ > 0) {
            show_tips_pop(35000124, "已委任");
        } else {
            pick(hero == picked_ ? 0 : hero);
        }
    });
    ui_.heroes->follow(*ui_.races);
    ui_.portrait->getTouchNode().on_click([this] {
        if (in_office_ == 0) pick(0);
    });
    ui_.decide->on_click([this] {
        decide_.send(in_office_ > 0 ? JxCityOpMsg{site.id(), TERRITORY_CITY_UNAPPOINT, {{}}}
                                    : JxCityOpMsg{site.id(), TERRITORY_CITY_APPOINT, {{picked_}}});
    });
    on_message(*this, [this](const JxCityOpMsgAck& done) { take(done); });
    open(Asks::Nothing);
    guide_target(*this, GUIDE_STEP145, [this]() -> GuideAnswer {
        return ui_.heroes->seen().empty() ? nullptr : ui_.heroes->cell_of(ui_.heroes->seen().front());
    });
}

/// A pick outlasts news that change nothing.
void LandCityPalace::seat(int64_t governor) {
    if (std::exchange(in_office_, governor) != governor) picked_ = governor;
    ui_.heroes->list_by([this] { return who_may_govern(city_, in_office_); });
    pick(picked_);
}

void LandCityPalace::pick(int64_t hero) {
    picked_ = hero;
    ui_.heroes->refresh();
    updateSelectInfo();
    updateEffectInfo();
}

void LandCityPalace::updateSelectInfo() {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(picked_);
    ui_.portrait->UpdateByBagHero(hero);
    ui_.vacancy->set_visible(!hero);
    ui_.decide->set_touch_enabled(picked_ > 0);
    const auto dress = [this](const std::string& title, const char* picture) {
        ui_.decide->set_picture(picture);
        ui_.decide->set_title(title);
    };
    if (in_office_ > 0) return dress(get_game_text(1222, "卸任"), "A01Btns/button_4_3.png");
    if (picked_ > 0) return dress(get_game_text(35000023, "委任"), "A01Btns/button_4_2.png");
    dress(get_game_text(35000098, "未委任"), "A01Btns/button_4_4.png");
}

void LandCityPalace::updateEffectInfo() {
    const HeroGrade* grade = get_grade_of(city_.mAppointGrade);
    const GovernorRatios ratios = city_.get_yield_more_ratio();
    const bool anybody = picked_ > 0, of_its_race = governor_of(city_, picked_) == Governor::OfItsRace;
    const std::string for_grade = anybody ? get_game_text(1227, "<#72523d>任命<#FF0000>%s<#72523d>英雄税收+%d%%")
                                          : get_game_text(1225, "<#b3a695>任命%s英雄税收+%d%%");
    const std::string for_race = of_its_race
                                     ? get_game_text(1228, "<#72523d>任命<#FF0000>%s<#72523d>种族英雄税收额外+%d%%")
                                     : get_game_text(anybody ? 1229 : 1226, "<#b3a695>任命%s种族英雄税收额外+%d%%");
    ui_.by_grade.show(format_text(for_grade, {grade ? grade->mGNameEx : "", whole_percent(ratios.mRatio1)}), anybody);
    ui_.by_race.show(format_text(for_race, {get_race_of(city_.mAppointRace).mRaceName, whole_percent(ratios.mRatio3)}),
                     of_its_race);
}

void LandCityPalace::take(const JxCityOpMsgAck& done) {
    if (done.mTerritoryId != site.id()) return;
    ask_for_details(site.id());  // or the next news of the city would seat whom its record still names
    if (done.mRet != 0) return log_line("error", {{"ret", done.mRet}});
    if (done.mCityOptType == TERRITORY_CITY_APPOINT && !done.mOptParaList.empty()) {
        seat(done.mOptParaList.front().mHeroLoginID);
        show_tips_pop(35000122, "委任");
    } else if (done.mCityOptType == TERRITORY_CITY_UNAPPOINT) {
        seat(0);
        show_tips_pop(35000123, "卸任");
    }
}

}  // namespace

void show_governor_window(const LandItemData& city) {
    if (city.city()) add_to_main_center(make_node<LandCityPalace>(city));
}
