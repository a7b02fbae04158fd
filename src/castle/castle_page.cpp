#include <array>
#include <cmath>

#include "app/effects.h"
#include "app/sounds.h"
#include "base/log.h"
#include "base/numbers.h"
#include "battle/course/race_bonus.h"
#include "battle/course/recipe.h"
#include "battle/world/object.h"
#include "battle/world/world.h"
#include "castle/pages.h"
#include "castle/sounds.h"
#include "common/cells/held_counter.h"
#include "common/cells/hero_cell.h"
#include "common/cells/upgrade_panel.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "tables/castle/ids.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/growth.h"
#include "tables/module_rules.h"
#include "tables/temple/ids.h"

namespace {

constexpr int GUIDE_STEP926 = 926;  // the guide has the castle raised for the first time, if the player can pay for it

struct CastleLayout {
    struct Total {
        Label *whole, *added;
        void bind(Binder& b) { b("txt_front", whole)("txt_add", added); }
    };
    struct Guard {
        Widget* column;
        HeroNode* head;
        Label *name, *life, *defence;
        void bind(Binder& b) {
            b.self(column)("Panel_head", head)("txt_name", name)("txt_life", life)("txt_defence", defence);
        }
    };

    static constexpr auto kLayout = "castle/CastleUpGrade";
    Label* level;
    Total life, defence;
    std::array<Guard, MAX_GUARD> guards;
    Image* castle;
    Widget *step, *gold, *bricks;
    void bind(Binder& b) {
        b("panel_info_1/txt_name", level)("panel_info_2", life)("panel_info_3", defence)("guard_{n}", guards);
        b("castle", castle)("step", step)("gold", gold)("bricks", bricks);
    }
};

/// The castle's level, how much it bears with the heroes on its wall, and its next level.
class CastleUpGrade : public QVBaseUI {
public:
    CastleUpGrade();

private:
    void show_guards();
    void refresh();
    static std::string limit_words();
    void celebrate(int32_t level);

    CastleLayout ui_;
    UpgradePanel& step_ = add_upgrade_panel(*ui_.step);
    QvBagHERO::CastleAddition by_guards_;
};

CastleUpGrade::CastleUpGrade() : ui_(load<CastleLayout>()) {
    set_name("CastleUpGrade");
    follow_held_item(*ui_.gold, get_const_whole(CASTLE_UP_PID));
    follow_held_item(*ui_.bricks, get_const_whole(CASTLE_ADV_PID), {.comma = true});
    update_red_func2(step_.button(), RID_BUILD_309005);
    refresh();
    listen(EVN_REF_CAST, [this] { refresh(); });
    listen(POWER_UPDATE, [this] { refresh(); });  // the castle has risen, or runes beside this tab help the guards
    guide_target(*this, GUIDE_STEP926, [this]() -> GuideAnswer {
        const int32_t level = get_battle_bag().get_castle_level();
        if (level > 1 || !castle_step(level).ready()) return GuideAnswer::already();
        return &step_.button();
    });
    on_message(*this, [this](const JexCastleUpMsgAck& done) {
        if (done.mRet != 0) return log_line("CastleUpGrade", {{"mRet", done.mRet}}, "msg error .. ");
        if (done.mNewLv != 0) celebrate(done.mNewLv);
    });
}

const QvBagHERO* guard_in_slot(int32_t slot) {
    const BatOBJBag& bag = get_battle_bag();
    const QvBatTeam* team = bag.get_main_bat_team();
    return team && team->mHero.contains(slot) ? bag.get_bag_hero(team->mHero.at(slot).mDbID) : nullptr;
}

/// What he lends to the wall, with all that helps him there: his company and his own skills.
QvBagHERO::CastleAddition lent_by(QvBagHERO hero, const BattleObj& on_wall) {
    for (const int32_t property : {PROP_MaxHP, PROP_Armor, PROP_DefenseAdd})
        hero.set_cur_atr(property, on_wall.get_own_prop(property));
    return hero.attrAddToCastle();
}

void CastleUpGrade::show_guards() {
    BattleWorld wall(BAT_KND_AUTO, "CastleUpGrade");
    std::array<BattleObj*, MAX_GUARD> on_wall{};
    for (size_t i = 0; i < on_wall.size(); ++i) {
        const QvBagHERO* hero = guard_in_slot(static_cast<int32_t>(i) + 1);
        on_wall[i] = hero ? make_battle_unit(wall, *hero) : nullptr;
        if (on_wall[i]) on_wall[i]->apply_obj_init(OBJ_ST_IDLE);
    }
    if (const QvBatTeam* team = get_battle_bag().get_main_bat_team()) push_team_expend_atrs(true, team->mHero, wall);

    by_guards_ = {};
    for (size_t i = 0; i < on_wall.size(); ++i) {
        const CastleLayout::Guard& guard = ui_.guards[i];
        if (!on_wall[i]) {
            guard.head->clear();
            set_Opacity_Ex(*guard.column, 128);
            continue;
        }
        const QvBagHERO& hero = *guard_in_slot(static_cast<int32_t>(i) + 1);
        reload_hero_equips(*on_wall[i], hero);  // as the camp does
        const QvBagHERO::CastleAddition before = by_guards_, lent = lent_by(hero, *on_wall[i]);
        by_guards_.hp += lent.hp, by_guards_.armor += lent.armor;
        // In whole numbers that add up to what is shown of all of them
        const double life = std::round(by_guards_.hp) - std::round(before.hp);
        const double defence = std::round(by_guards_.armor) - std::round(before.armor);
        guard.head->UpdateByBagHero(hero);
        guard.head->showLevel(false);
        guard.name->set_text(hero.get_hero_name());
        guard.life->set_text("+" + get_num_show_by_type(life, NUM_SHOW_TYPE1));
        guard.defence->set_text("+" + std::to_string(static_cast<int64_t>(defence)));
    }
}

/// Until the hall opens, its level is that of the weakest of his best heroes.
std::string CastleUpGrade::limit_words() {
    if (get_modoule_openSt(SID_YLSD)) return "英灵神殿达到%s可继续强化";
    return std::to_string(get_const_whole(CIDEnum::crystalPriestCount)) + "名英雄达到%s可继续强化";
}

void CastleUpGrade::refresh() {
    show_guards();
    const int32_t level = get_battle_bag().get_castle_level();
    QvBagHERO castle(UNIT_CASTLE, UNIT_CASTLE);
    castle.mHeroLv = level;
    castle.rebuild_props();
    ui_.level->set_text(get_game_text(44001001, "城堡等级：") + std::to_string(level));
    ui_.life.whole->set_text(
        get_num_show_by_type(std::round(castle.get_cur_atr(PROP_MaxHP) + by_guards_.hp), NUM_SHOW_TYPE1));
    ui_.life.added->set_text(format_text("(+%s)", {get_num_show_by_type(std::round(by_guards_.hp), NUM_SHOW_TYPE9)}));
    ui_.defence.whole->set_text(
        get_num_show_by_type(std::round(castle.get_cur_atr(PROP_Armor) + by_guards_.armor), NUM_SHOW_TYPE9));
    ui_.defence.added->set_text(
        format_text("(+%s)", {get_num_show_by_type(std::round(by_guards_.armor), NUM_SHOW_TYPE1)}));
    if (const InstituteCsvCastle* stage = get_level_data_of_castle(level)) {
        ui_.castle->set_picture("institute/" + stage->mAvatar + ".png");
    }
    step_.show({.step = castle_step(level),
                .action = get_castle_data(level) ? "突破" : get_game_text(1617, "升级"),
                .send = [](RequestButton& request) { request.send(JexCastleUpMsg{}); },
                .top_words = get_game_text(2009, "城堡已满级"),
                .limit_words = limit_words()});
}

void CastleUpGrade::celebrate(int32_t level) {
    const auto gain = [level](int64_t (*value_at)(int32_t)) {
        return "+" + std::to_string(value_at(level) - value_at(level - 1));
    };
    show_tips_no_bg(get_game_text(44001001, "城堡等级：") + "+1\n" + get_game_text(44001010, "生命：") +
                        gain(get_castle_life_value) + "\n" + get_game_text(44001011, "防御：") +
                        gain(get_castle_defense_Value),
                    1200);
    play_sfx_audio(kSoundRaised);
    ui_.castle->run(sequence({scale_to(0.08, 1.04f), ease_back_out(scale_to(0.25, 1))}), 1);
    Skeleton& burst = ui_.castle->add(CreateSkeletonAnimation("atlres/uiskle/tubiao_bao", "tubiao_bao"));
    burst.set_position({ui_.castle->size().w / 2, ui_.castle->size().h * 0.4f});
    burst.set_scale(2);
    burst.remove_at_end();
}

}  // namespace

Owned<Node> make_castle_page() { return make_node<CastleUpGrade>(); }
