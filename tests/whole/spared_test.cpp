// What the client chooses by itself is never what the player would miss. One row for each button that chooses.

#include "hero/details.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "protocol/rune.h"
#include "standin/hero/changes.h"
#include "standin/heroes.h"
#include "standin/territory/land.h"
#include "tables/battle_config.h"
#include "tables/castle/ids.h"
#include "tables/hero/ids.h"
#include "tables/rune.h"
#include "tables/tavern/ids.h"
#include "tables/territory/ids.h"
#include "tests/game_test.h"

namespace {

constexpr int32_t kWatchman = 10101, kLegend = 10106, kSailor = 10201;  // nearly all are alike, so anybody would do
constexpr int64_t kFighters[] = {11, 12}, kBare = 14, kDressed = 15;
constexpr int64_t kLow = 101, kHigher = 102, kHighest = 103, kOffered = 104, kKept = 200, kFree = 300;
constexpr int32_t kSword = 501010, kFang = 511090, kWhetstone = 111001, kBead = 90001, kWater = 3;

class Spared : public GameTest {
protected:
    int64_t add(int64_t id, int32_t grade, HeroBagRecord record = {}) {
        record.mLogicId = id, record.mColor = grade, record.mHeroId = kWatchman;
        record.mHeroLv = std::max(record.mHeroLv, 1);
        account.heroes.push_back(record);
        return id;
    }

    /// One for each reason to keep him, in both grades that others are made of.
    void add_kept_heroes() {
        int64_t id = kKept;
        for (const int32_t grade : {3, 4}) {
            HeroBagRecord& fighter = *find_hero(account, kFighters[grade - 3]);
            fighter.mHeroId = kWatchman, fighter.mColor = grade;
            add(++id, grade, {.mIsLock = 1});
            add(++id, grade, {.mTerrAppoint = 1});
            add(++id, grade, {.mTerrtask = 1});
            add(++id, grade, {.mHeroLv = 41});  // a priest
            account.temple_cells[grade - 3].mHeroID = add(++id, grade);
            account.formations.push_back({.mKindID = grade == 3 ? BAT_KND_PvP1 : BAT_SKND_PvP1,
                                          .mstrHero = "1," + std::to_string(add(++id, grade)) + ",10101,1,4|",
                                          .mTeamType = TEAM_FOR_DEFEN});
            const int64_t void_hero = grade == 3 ? kVoidHero : kOtherVoidHero;
            find_hero(account, void_hero)->mSoulConnID = ++id;
            add(id, grade, {.mSoulConnID = void_hero});
        }
        find_hero(account, add(++id, 5))->mHeroId = kLegend;
    }

    void enter_with_a_few_of_all() {
        enter([&] {
            std::erase_if(account.heroes, [](const HeroBagRecord& one) {
                return one.mLogicId > kDressed && one.mLogicId != kVoidHero && one.mLogicId != kOtherVoidHero;
            });
            add_kept_heroes();
            for (const auto& [id, grade] : {std::pair(kLow, 5), {kHigher, 6}, {kHighest, 15}, {kOffered, 5}})
                add(id, grade);
            int64_t id = kFree;
            for (const int32_t grade : {3, 3, 3, 3, 4, 4, 4, 4, 4, 5}) add(++id, grade);
            find_hero(account, add(++id, 3))->mHeroId = kSailor;  // by whom nobody here could rise
            account.of<BountyBoard>().bounties = {{{1, 102}}};    // for one of their race

            std::erase_if(account.items, [](const auto& held) {  // equipment, and what makes it stronger
                return held.first / 100'000 == 5 || held.first / 1'000 == kWhetstone / 1'000;
            });
            account.items[kSword] = account.items[kFang] = 1;
            account.items[kWhetstone] = 15;  // a little less than the next star of his sword takes
            account.gems = {{kBead, 1, 1, kDressed, 1, 1}, {kBead, 2, 1, 0, 1, 1}};
            worn_by(*find_hero(account, kDressed), ETYPE_EQUIPDMD, 0) = {ETYPE_EQUIPDMD, kBead, 1};
            account.runes[kWater] = {{get_rune_kind_item(kWater, 4)->mCfgID, 1, 1, {}, 3}};
            account.rune_slots[kWater].mCurLogicId = 1;
        });
    }

    /// Who is there and what he does and wears; the sword for later, the gem for a bare hero, the rune in its slot.
    std::string kept() {
        std::string all;
        for (const HeroBagRecord& hero : account.heroes) {
            if (hero.mLogicId > kBare && (hero.mLogicId < kKept || hero.mLogicId > kFree)) continue;
            all += std::to_string(hero.mLogicId) + (hero.mTerrtask ? " is away" : "");
            for (const HeroEquip& worn : hero.mEquip) all += " " + std::to_string(worn.mCfgID);
            all += "\n";
        }
        return all + std::to_string(owned(kFang)) + " fang, " + std::to_string(account.gems.size()) + " gems, " +
               std::to_string(account.runes[kWater].size()) + " rune";
    }
};

TEST_F(Spared, NothingThatThePlayerNeedsIsChosenForHim) {
    const struct {
        const char* chooses;
        std::function<void()> play;
    } rows[] = {
        {"promotion by one key",
         [&] {
             open(SID_ALTAR);
             tap("btn_up1"), tap("btn_ok");
             EXPECT_TRUE(close_rewards());
         }},
        {"the first slot of a promotion",
         [&] {
             open(SID_ALTAR, kLow);
             EXPECT_EQ(text("xian/item1/selectNum"), "1/1");
             tap("btn_up"), tap("btn_ok");
             pass(4), tap_outside();
         }},
        {"the other slots",
         [&] {
             open(SID_ALTAR, kHigher);
             for (const char* slot : {"xian/item2", "xian/item3"}) tap(slot), tap("btn_cancel"), tap("btn_ok");
             tap("btn_up"), tap("btn_ok");
             pass(4), tap_outside();
         }},
        {"awakening",
         [&] {
             createRoleDetailView(kHighest, {}, Page_Skill);
             pass(1);
             tap("icnInf/wake"), tap("JueXHero/wake");
             EXPECT_TRUE(wait_for("HeroTipWake"));
             tap_outside(), go_back(), go_back();
         }},
        {"a bounty",
         [&] {
             open(SID_TASK);
             tap("Button_dispatch"), tap("LandCityDispatch/Button_oneKey"), tap("LandCityDispatch/Button_dispatch");
             EXPECT_EQ(toast(), "派遣成功");
             go_back();
         }},
        {"dressing a hero",
         [&] {
             createRoleDetailView(kHigher, {}, Page_Equip);
             pass(1);
             tap("btn_yjzhuanbei");
             EXPECT_EQ(get_battle_bag().get_equiped_id(kHigher, EP_WEAPON), kSword);
             go_back();
         }},
        {"decomposing",
         [&] {
             open(SID_ALTAR_MOD3);
             tap("btn_select"), tap("btn_fenjie");
             EXPECT_TRUE(close_rewards());
         }},
        {"strengthening",
         [&] {
             createStrengthTip(kDressed, EP_WEAPON);
             tap("btn_tianchong"), tap("btn_strength");
             EXPECT_EQ(toast(), "选中道具积分不足");
             go_back();
         }},
        {"a gem's next grade",
         [&] {
             show_dmd_grade_view(1);
             tap("btn_raise");
             EXPECT_EQ(toast(), "条件不足");
             go_back();
         }},
        {"a stack of runes",
         [&] {
             open(SID_BUILD);
             tap("Button_rune"), tap("slot_3"), tap("Button_bag"), tap("rune_1");
             tap("Button_resolve"), tap("Button_resolve");
             EXPECT_EQ(toast(), "分解成功");
         }},
    };
    enter_with_a_few_of_all();
    open(SID_PUB_RACE);
    tap("Image_btn/@英雄置换"), tap("hero_" + std::to_string(kOffered)), tap("Button_zh");
    go_back();
    for (const auto& [chooses, play] : rows) {
        const std::string before = kept();
        play();
        EXPECT_EQ(kept(), before) << chooses;
        EXPECT_TRUE(find_hero(account, kOffered)) << chooses;
    }
}

}  // namespace
