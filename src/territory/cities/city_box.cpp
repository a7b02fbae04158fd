// A city: what it takes to capture it, and once it is the player's, to raise it.

#include "base/game_text.h"
#include "base/level_text.h"
#include "base/log.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/cells/reward_row.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/territory_city.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/race_job.h"
#include "tables/territory/ids.h"
#include "territory/cities/site_sheet.h"
#include "territory/site_popup.h"
#include "territory/windows.h"
#include "territory/yields.h"

namespace {

std::string amount_text(double amount) {
    return get_num_show_by_type(static_cast<double>(whole_part(amount)), NUM_SHOW_TYPE9);
}

/// What a governor adds or would add, to go behind the city's description.
std::string governor_lines(const JXCityCsv& city, Governor governor) {
    std::string lines;
    const auto add = [&](double ratio, std::string_view text) {
        if (ratio > 0)
            lines += "\n\n" +
                     format_text(text, {whole_percent(ratio), amount_text(city.get_base_yield(ITM_MY_GOLD) * ratio)});
    };
    const GovernorRatios ratios = city.get_yield_more_ratio();
    add(ratios.mRatio1, governor == Governor::None ? "{0xb3a695任命加成：+%d%%(+%s/天)  (未激活)}"
                                                   : "{0x84694a任命加成：}{0xa60fdb+%d%%(+%s/天)}");
    add(ratios.mRatio3, governor != Governor::OfItsRace ? "{0xb3a695种族加成：+%d%%(+%s/天)  (未激活)}"
                                                        : "{0x84694a种族加成：}{0xa60fdb+%d%%(+%s/天)}");
    return lines;
}

struct CityBoxLayout {
    static constexpr auto kLayout = "territory/LandCityChallenge";
    SiteSheet sheet;
    Node *frame, *challenge_panel, *upgrade_panel, *paper, *star, *cost_box, *seat;
    RewardRow* rewards;
    Label *tax_line, *bounty_line, *level, *level_bonus;
    Image* race;
    HaveNeed cost;
    HeroNode* governor;
    Button *challenge, *upgrade;
    void bind(Binder& b) {
        b("", sheet)("frame", frame)("Panel_challenge", challenge_panel)("Panel_up", upgrade_panel)("Image_race", race);
        b("paper", paper)("rewards", rewards)("Label_tax", tax_line)("Label_task", bounty_line)("Image_star", star);
        b("Label_level", level)("Label_levelAdd", level_bonus)("cost", cost_box)("cost", cost);
        b("Image_heroFrame", seat)("heroNode", governor)("Button_challenge", challenge)("Button_up", upgrade);
    }
};

class LandCityBox : public SitePopup {
public:
    explicit LandCityBox(const LandItemData& city);
    void onExit() override {
        if (!has_fought()) resume_lord_guide();
    }

private:
    void redraw() override;
    void fit_paper();
    void show_challenge();
    void show_upgrade();
    void show_cost();
    std::optional<ItemCount> cost() const { return get_city_up_cost(city_.mCityId, site.level()); }
    void upgrade();

    const JXCityCsv& city_;
    CityBoxLayout ui_;
    float spare_ = 0;  // what the frame loses in height as soon as the city is the player's
    RequestButton upgrade_{{ui_.upgrade}};
};

LandCityBox::LandCityBox(const LandItemData& city) : SitePopup(city), city_(*city.city()), ui_(load<CityBoxLayout>()) {
    set_name("LandCityBox");
    ui_.challenge->on_click([this] { fight(); });
    ui_.upgrade->on_click([this] { upgrade(); });
    listen(BAG_UPDATE, [this] { show_cost(); });
    on_message(*this, [this](const JxCityOpMsgAck& done) {
        catch_up();
        if (done.mRet != 0) return log_line("error", {{"ret", done.mRet}});
        if (done.mCityOptType == TERRITORY_CITY_LVUP) show_tips_pop(1210, "升级成功");
    });
    fit_paper();
    open(site.is_captured() ? Asks::ForDetails : Asks::Nothing);
}

/// It has room for both of a governor's lines. Where there is less to tell, the window is lower.
void LandCityBox::fit_paper() {
    constexpr float kLine = 70;
    const GovernorRatios ratios = city_.get_yield_more_ratio();
    spare_ = kLine * static_cast<float>((ratios.mRatio1 <= 0) + (ratios.mRatio3 <= 0));
    ui_.paper->set_size({ui_.paper->size().w, ui_.paper->size().h - spare_});
}

void LandCityBox::redraw() {
    ui_.sheet.show(site);
    for (size_t i = 0; i < ui_.sheet.other_taxes.size(); ++i) {
        const SiteSheet::Tax& slot = ui_.sheet.other_taxes[i];
        slot.whole->set_visible(i + 1 < city_.mCityTax.size());
        if (!slot.whole->visible()) continue;
        slot.icon->set_picture(getItemIconByCfgID(city_.mCityTax[i + 1].mCfgID));
        slot.value->set_text(amount_text(static_cast<double>(city_.mCityTax[i + 1].mCount)) + "/天");
    }
    ui_.challenge_panel->set_visible(!site.is_captured());
    ui_.upgrade_panel->set_visible(site.is_captured());
    ui_.race->set_visible(!site.is_captured() && city_.mRecomAppoint > 0);
    if (site.is_captured()) {
        ui_.frame->set_size({ui_.frame->size().w, ui_.frame->size().h - std::exchange(spare_, 0)});
        show_upgrade();
    } else {
        show_challenge();
    }
}

void LandCityBox::show_challenge() {
    ui_.rewards->show(site.mCfgData.mChallengeRew);
    ui_.sheet.tax->set_text(format_game_text(1214, "%d/天", {city_.mCityTax1}));
    ui_.tax_line->set_text(format_game_text(1213, "城市税收：%d/天", {city_.mCityTax1}));
    ui_.bounty_line->set_text(site.mCfgData.mTaskDesc);
    ui_.star->set_visible(!site.mCfgData.mTaskDesc.empty());
    if (ui_.race->visible()) ui_.race->set_picture(get_race_of(city_.mAppointRace).getRaceIcon());
}

void LandCityBox::show_upgrade() {
    const CityYield gold = get_yield_build(site);
    ui_.sheet.tax_caption->set_text("基础税收");
    ui_.sheet.tax->set_text(amount_text(city_.get_base_yield(ITM_MY_GOLD)) + "/天");
    ui_.sheet.kind_caption->set_text(get_game_text(46000012, "等级"));
    ui_.sheet.kind->set_text(format_text("%d/%d", {site.level(), city_.mCityLevel}));
    write_on_paper(*ui_.sheet.words,
                   site.mCfgData.mTerritoryDesc + governor_lines(city_, governor_of(city_, site.governor())));
    ui_.level->set_text(level_text(site.level()));
    ui_.level_bonus->set_text(
        format_text("等级加成：+%d%%", {whole_percent(get_const_value(CIDEnum::buildLvAdd) * site.level())}) +
        (gold.mAddL > 0 ? "(+" + amount_text(gold.mAddL) + "/天)" : ""));
    ui_.seat->set_visible(city_.mRecomAppoint > 0);
    const QvBagHERO* governor = get_battle_bag().get_bag_hero(site.governor());
    ui_.governor->UpdateByBagHero(governor);
    show_cost();
}

void LandCityBox::show_cost() {
    const std::optional<ItemCount> price = cost();
    ui_.cost_box->set_visible(price.has_value());
    if (price) ui_.cost.show(*price);
    ui_.upgrade->set_title(price || !site.has_record() ? "升级" : "MAX");
    ui_.upgrade->set_touch_enabled(price.has_value());
    ui_.upgrade->set_grey(!price || !can_afford(*price) || !is_current());
}

void LandCityBox::upgrade() {
    const std::optional<ItemCount> price = cost();
    if (!price) return;
    if (!can_afford(*price)) return show_tips_pop(46000001, "道具不足");
    spend(upgrade_, JxCityOpMsg{site.id(), TERRITORY_CITY_LVUP, {{}}});
}

}  // namespace

void create_land_city_box(const LandItemData& city) {
    if (city.city()) add_to_main_center(make_node<LandCityBox>(city));
}
