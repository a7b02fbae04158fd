// The castle's manager in a scene that has nothing else.

#include "battle/wall/manager.h"

#include "app/layers.h"
#include "battle/course/race_bonus.h"
#include "battle/course/recipe.h"
#include "battle/wall/editing.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/skill_banners.h"
#include "battle/wall/slots.h"
#include "battle/wall/strength.h"
#include "battle/world/world.h"
#include "engine/progress.h"
#include "player/change_bag.h"
#include "tables/battle_copy.h"
#include "tables/battle_scene.h"
#include "tests/game_test.h"

namespace {

class BareScene : public Widget, public WallScene {
public:
    BareScene(int32_t kind, int32_t copy) : kind_(kind), copy_(copy) {
        set_name("bare");
        set_size(kDesignSize);
        set_touch_enabled(true);
        world().attach_battle_scene(this);
        world().attach_event_call([this](const BattleNews& news) {
            if (const auto* hero = std::get_if<EnergyNews>(&news)) manager->ref_mp_prog(hero->object);
        });
        manager = create_qv_bat_mgr(*this);
        manager->man_castle();
    }

    void start(double first_wave = 0) {
        fights_ = true;
        manager->man_castle();
        world().prepare({.strength = 1000, .enemies = {{.time = first_wave, .unit = 30004, .count = 3, .speed = 5}}});
        manager->arm_for_battle();
        world().start_battle_world();
    }
    BattleWorld& world() const { return *world_; }
    int64_t count(int32_t kind, FighterState state) const {
        const BattleField& field = world().sim().field;
        return std::ranges::count_if(
            field.fighters, [&](const Fighter& one) { return one.state == state && field.plan(one).kind == kind; });
    }

    void tick(double dt) override { manager->update_bat_ctrl(dt); }
    Node& get_battle_ui() override { return *this; }
    BattleWorld* get_cpp_world() const override { return GetBattleWorld("bare"); }
    int32_t get_sysid_bat() const override { return kind_; }
    const CopyBatCsv* get_copy_data() const override { return copy_ ? get_bat_copy_data(copy_) : nullptr; }
    bool is_battle_mode() const override { return fights_; }
    bool is_battle_run() const override { return fights_; }

    std::unique_ptr<QvBatMgr> manager;

private:
    int32_t kind_, copy_;
    BattleWorld* world_ = CreateBattleWorld(kind_, "bare");
    bool fights_ = false;
};

struct ManagerTest : GameTest {
    static BareScene& show_scene(int32_t kind, int32_t copy = 0) {
        return *add_to_main_center(make_node<BareScene>(kind, copy));
    }
};

}  // namespace

TEST_F(ManagerTest, ACopyEditsItsOwnLineUpWithinItsLimitsAndTellsItAtTheStart) {
    constexpr int32_t kTowerOfTheSky = 20103;  // for race 2 alone
    enter();
    const int before = asked<JxCSTeamMdy>();
    QvBatMgr& manager = *show_scene(kTowerOfTheSky, kTowerOfTheSky).manager;
    pass(0.1);
    EXPECT_EQ(asked<JxCSTeamMdy>(), before + 1) << "its first line-up is the main one, without those who may not";
    EXPECT_TRUE(manager.get_my_team().mHero.empty());

    manager.editing().create_unit_change(OBJT_HERO);
    pass(0.5);
    EXPECT_TRUE(dimmed("race/btn_1"));
    EXPECT_FALSE(dimmed("race/btn_2"));
    const auto cell_of = [](int32_t race) {
        return "TeamChange/hero_" + std::to_string(get_battle_bag().get_hero_of_race(race).front()->get_db_id());
    };
    EXPECT_FALSE(find(cell_of(1)));
    tap(cell_of(2));
    drag("bare/guard01", "bare/guard04");
    tap("bare/build01");
    EXPECT_EQ(text("TeamChange/name"), "建筑") << "here every slot can be touched through the mask";
    manager.editing().remove_unit_change(false);
    pass(0.1);
    EXPECT_TRUE(manager.get_my_team().get_team_hero(4, TEAM_TYPE_HERO));
    EXPECT_TRUE(get_battle_bag().get_battle_team(kTowerOfTheSky)->mHero.empty());
    EXPECT_EQ(asked<JxCSTeamMdy>(), before + 1);

    manager.ref_server_team();
    pass(0.1);
    EXPECT_EQ(asked<JxCSTeamMdy>(), before + 2);
    EXPECT_TRUE(manager.get_my_team().is_send_lock());
}

TEST_F(ManagerTest, LeaderAndArmiesTakeTheirOnlookersPlacesOneAfterTheOther) {
    without_mood();
    enter();
    change_battle_bag().get_main_bat_team()->remove_from_mbr(TEAM_TYPE_EXFORCE, 2);  // leaves no gap
    BareScene& scene = show_scene(BAT_KND_MAIN);
    scene.start(10);
    EXPECT_FALSE(find("bare/MyLead"));
    EXPECT_TRUE(find("bare/build01/bkg")) << "a building keeps its tower";
    pass(0.4);
    for (const auto& [leaders, soldiers] : {std::pair{0, 0}, {1, 0}, {1, 10}, {1, 20}}) {
        EXPECT_EQ(scene.count(OBJT_LEAD, FighterState::ready), leaders);
        EXPECT_EQ(scene.count(OBJT_YJUN, FighterState::ready), soldiers);
        EXPECT_LE(scene.count(OBJT_YJUN, FighterState::onlooker), 20 - soldiers);
        pass(1);
    }
}

TEST_F(ManagerTest, AFullBarIsReleasedByHandAndBringsABanner) {
    enter();
    BareScene& scene = show_scene(BAT_KND_MAIN);
    scene.world().set_auto_mode(false);
    scene.start();
    tap("bare/guard02");
    EXPECT_TRUE(find("bare/guard02/lacks"));
    drag("bare/guard02", "bare/guard06");
    EXPECT_TRUE(scene.manager->get_my_team().get_team_hero(2, TEAM_TYPE_HERO)) << "nobody moves in a battle";

    Fighter& hero = *scene.world().sim().field.find(scene.manager->slots().heroes()[1]->get_obj_id());
    hero.energy = hero.max_energy();
    pass(0.1);
    EXPECT_EQ(find_as<Progress>("bare/guard02/MPProg")->percent(), 100);
    EXPECT_TRUE(find("bare/guard02/BaoQiAni"));
    tap("bare/guard02");
    ASSERT_TRUE(wait_for("QvSklShow"));
    EXPECT_TRUE(wait_until([] { return text("QvSklShow/damage") != "?"; }, 3));
    EXPECT_FALSE(find("bare/guard02/BaoQiAni"));
}

TEST_F(ManagerTest, BannersQueueAndRise) {
    enter();
    Node& field = *add_to_main_center(make_node<Node>());
    SkillBanners banners(field);
    const auto heights_after = [&](double seconds) {
        for (int i = 0; i < seconds * 100; ++i) banners.update_all_skill_show(0.01);
        std::vector<int> heights;
        for (const auto& banner : field.children())
            heights.push_back(static_cast<int>(std::lround(banner->position().y / 20)) * 20);
        return heights;
    };
    const QvBagHERO hero(1, 10101);
    banners.push_skill_show(1, hero, 101011);
    banners.ref_skill_show(1, 0, false), pass(1);
    EXPECT_EQ(text("QvSklShow/damage"), "0") << "he has hit nobody";
    banners.ref_skill_show(1, 0, true);
    EXPECT_EQ(text("QvSklShow/damage"), "") << "nobody was to be hit";
    EXPECT_EQ(heights_after(0.9), std::vector{580});
    banners.push_skill_show(2, hero, 101011);
    banners.push_skill_show(3, hero, 101011);
    EXPECT_EQ(heights_after(1), (std::vector{580, 580, 780})) << "the first makes room at once, above the others";
    EXPECT_EQ(heights_after(3.3), (std::vector{580, 1100, 1440})) << "the last has its second once there is room";
    EXPECT_EQ(heights_after(8), std::vector<int>{});
}

TEST_F(ManagerTest, HeroesOfOneRaceEarnABonus) {
    enter();
    const std::pair<std::vector<int32_t>, std::vector<int32_t>> cases[] = {{{}, {}},
                                                                           {{1, 2, 3, 4, 0, 0}, {}},
                                                                           {{1, 1, 1, 2}, {1}},
                                                                           {{1, 1, 1, 2, 2, 2}, {3}},
                                                                           {{4, 4, 4, 4, 4, 4}, {6}},
                                                                           {{5, 5, 5, 6}, {1, 7, 8}}};
    for (const auto& [races, groups] : cases) {
        std::vector<int32_t> earned;
        for (const AtrTeamCsv* row : race_bonus_of(races)) earned.push_back(row->mAtrType);
        EXPECT_EQ(earned, groups) << testing::PrintToString(races);
    }

    BareScene& scene = show_scene(BAT_KND_MAIN);
    const double supply = scene.world().get_heroes_supply().mAddHP;
    ASSERT_FALSE(scene.manager->strength().get_expend_atr().empty());
    create_bat_team_atr(scene.manager->strength().get_expend_atr());
    EXPECT_EQ(rows("QvAtrTeam/list"), 8);
    EXPECT_TRUE(find("QvAtrTeam/lit"));
    push_team_expend_atrs(true, {}, scene.world());
    EXPECT_LT(scene.world().get_heroes_supply().mAddHP, supply);
}

TEST_F(ManagerTest, EveryLevelOfALeaderMakesHimStronger) {
    enter();
    for (int32_t level = 1; level < 150; ++level) {
        const UnitProps now = leader_props(2002, 1, level), next = leader_props(2002, 1, level + 1);
        for (size_t i = 0; i < now.size(); ++i)
            ASSERT_GT(next[i].second, now[i].second) << level << ": " << now[i].first;
    }
}
