#include "battle/course/race_bonus.h"

#include <algorithm>
#include <array>
#include <cmath>
#include <map>

#include "app/layers.h"
#include "base/game_text.h"
#include "battle/world/world.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/attribute_show.h"
#include "tables/battle_scene.h"

namespace {

constexpr size_t kRaces = 6;

/// The races of the crown and of chaos also have a group of their own, with a row for each number of heroes.
constexpr std::pair<size_t, int32_t> kGroupOfRace[] = {{5, 7}, {6, 8}};

/// What is added to a share is a share itself.
std::string gain_text(const JXAttrExe& gain) {
    const AtrCsvConst* shown = get_attr_of(gain.mPropID);
    const bool share = shown && shown->isShowPer == 1 && gain.mMethod == MTHD_ADD_TO;
    return get_attr_name(gain.mPropID) + "  " +
           (share ? "+" + percent_txt_out_zero(gain.mAttVal) : gain.get_val_desc());
}

struct BonusRow {
    static constexpr auto kTemplate = "bonus";
    Image* icon;
    Node* glow;
    RichText* desc;
    std::array<Label*, 2> gains;
    void bind(Binder& b) { b("UpIcn/Q02", icon)("lit", glow)("desc", desc)("Atr{n}", gains); }

    void show(const AtrTeamCsv& row, bool lit) {
        constexpr Color kLit = Color::hex(0x9fed7b);
        icon->set_picture(row.mIcnFile);
        icon->set_grey(!lit);
        glow->set_visible(lit);
        TextStyle words = theme_text("strong");
        words.size = 34;
        words.color = lit ? kLit : Color::hex(0xfeeac6);
        make_rich_text(*desc, get_game_text(row.mTextID, row.mAtrDes), words);
        for (size_t i = 0; i < gains.size(); ++i) {
            JXAttrExe gain;
            const bool there = i < row.mAtrAdd.size() && gain.init_from_str(row.mAtrAdd[i]);
            gains[i]->set_text(there ? gain_text(gain) : "");
            gains[i]->set_color(lit ? kLit : Color::hex(0xffffff));
        }
    }
};

struct BonusPanelLayout {
    static constexpr auto kLayout = "battle/BattleTeamAtr";
    List* list;
    void bind(Binder& b) { b("list", list).row<BonusRow>(); }
};

class QvAtrTeam : public BaseTip {
public:
    explicit QvAtrTeam(const RaceBonus& active) {
        constexpr int kRowsSeen = 7;
        List& list = *load<BonusPanelLayout>().list;
        set_name("QvAtrTeam");
        for (const auto& [group, rows] : std::map(get_all_team_atr().begin(), get_all_team_atr().end())) {
            const bool lit = std::ranges::count(active, group, &AtrTeamCsv::mAtrType) > 0;
            if (!rows.empty()) list.add_row<BonusRow>().show(*rows.front(), lit);
        }
        list.set_bounce(list.count() > kRowsSeen);
        listen(EVN_TEAM_ATR, [this] { remove(); });
    }
};

struct BonusButtonLayout {
    static constexpr auto kLayout = "battle/BattleAtrButton";
    Widget* button;
    Image* icon;
    void bind(Binder& b) { b("button", button)("Q02", icon); }
};

}  // namespace

RaceBonus race_bonus_of(const std::vector<int32_t>& races) {
    std::array<int32_t, kRaces + 1> heroes{};
    int32_t points = 0;
    for (size_t race = 1; race <= kRaces; ++race) {
        heroes[race] = static_cast<int32_t>(std::ranges::count(races, static_cast<int32_t>(race)));
        points += static_cast<int32_t>(std::pow(3, std::min(heroes[race], 12)));
    }
    RaceBonus active{get_atr6_team(points)};
    for (const auto& [race, group] : kGroupOfRace) active.push_back(get_atr7_team(heroes[race], group));
    std::erase(active, nullptr);
    return active;
}

RaceBonus push_team_expend_atrs(bool own, const TeamGroup& members, BattleWorld& world,
                                const std::function<const QvBagHERO*(int64_t)>& find_unit) {
    std::vector<int32_t> races;
    for (const auto& [slot, member] : members) {
        const QvBagHERO* hero = find_unit ? find_unit(member.mDbID) : get_battle_bag().get_bag_hero(member.mDbID);
        if (hero) races.push_back(hero->get_unit_race());
    }
    const RaceBonus active = race_bonus_of(races);
    std::vector<std::string> attributes;
    for (const AtrTeamCsv* row : active) attributes.insert(attributes.end(), row->mAtrAdd.begin(), row->mAtrAdd.end());
    world.set_team_atrs(own, attributes);
    return active;
}

void create_bat_team_atr(const RaceBonus& active) { add_to_main_center(make_node<QvAtrTeam>(active)); }

RaceBonusButton::RaceBonusButton() {
    const auto ui = load<BonusButtonLayout>(Fit::Own);
    icon_ = ui.icon;
    ui.button->on_click([this] { create_bat_team_atr(active_); });
}

void RaceBonusButton::show(RaceBonus active) {
    active_ = std::move(active);
    icon_->set_picture(active_.empty() ? "batscn/ZD_None.png" : active_.front()->mIcnFile);
}
