#include "player/little_game.h"
#include "tables/hero/ids.h"
#include "tables/temple_kinds.h"

namespace {

CellStruct cell(int32_t position, int64_t hero) { return {.mState = CELL_OPEN, .mPos = position, .mHeroID = hero}; }

}  // namespace

/// The weakest priest's level is that of every hero in a cell, whatever comes first.
TEST_F(LittleGame, TempleLendsItsLevel) {
    int reds = 0;
    const Subscription built =
        events().on(RED_INIT, [&](const RedSystem& what) { reds += what.systemId == SID_HEROBAG; });
    receive(JexGetHeroTempleMsgAck{.mPriestList = {1, 2}, .mCellList = {cell(0, 3)}});
    receive(JexGetHeroTempleMsgAck{.mPriestList = {1, 2}, .mCellList = {cell(1, 4), cell(2, 0)}, .mIsEnd = 1});
    receive(JexMsgHeroBagInit{.mHeros = {hero(1, ELF, 60, 3), hero(2, ELF, 50, 3), hero(3, ORC, 1, 1),
                                         hero(4, ORC, 2, 1), hero(5, ORC, 3, 1)}});
    receive(JexMsgHeroBagInit{.mIsEnd = 1});  // some lists end with an empty page
    const auto level = [this](int64_t id) { return bag.get_bag_hero(id)->mHeroUseLv; };
    EXPECT_EQ(level(3), 50);
    EXPECT_EQ(level(4), 50);
    EXPECT_EQ(level(5), 3);
    EXPECT_EQ(bag.mVahaCellNum, 3);
    EXPECT_EQ(reds, 1);

    note(ALTAR_USELV_UPDATE);
    note(POWER_UPDATE);
    // Two heroes change places, a third leaves and another comes: one word about all of them.
    receive(JexHeroInfoChangeAck{1, TempleCells{{cell(0, 4), cell(1, 3), cell(2, 5)}}, E_HT_TYPE::ADDHERO, 1});
    EXPECT_EQ(level(3), 50);
    EXPECT_EQ(level(5), 50);
    EXPECT_EQ(heard, "ATTAR_USELV_UPDATE POWER_UPDATE ");
    receive(JexHeroInfoChangeAck{1, TempleCells{{cell(2, 0)}}, E_HT_TYPE::REMOVEHERO, 1});
    EXPECT_EQ(level(5), 3);

    receive(JexMsgHeroUpdate{.mLogicId = 2, .mOptType = HERO_PRO_LVUP, .mBody = HeroLevelled{.mHeroLv = 55}});
    EXPECT_EQ(level(3), 55);

    receive(JexHeroInfoChangeAck{3, TempleLevel{70}, E_HT_TYPE::LVUP, 1});
    EXPECT_EQ(level(3), 70);
    receive(JexHeroInfoChangeAck{2, TemplePriests{{1, 2}}, E_HT_TYPE::LVUP, 1});
    EXPECT_EQ(level(3), 70);  // the priests don't count any more
    receive(JexGetHeroTempleMsgAck{.mSpiritLv = 80, .mCellList = {cell(0, 5)}, .mIsEnd = 1});
    EXPECT_EQ(level(3), 1);  // not in the list any more
    EXPECT_EQ(level(5), 80);
}

/// The castle is no unit, yet its constellation makes every team stronger.
TEST_F(LittleGame, TheCastlesStarsAreNewsOfPower) {
    note(POWER_UPDATE);
    receive(JexLightStarMsgAck{.mSignType = TEMPLE_STAR_CASTLE});
    EXPECT_EQ(std::exchange(heard, ""), "POWER_UPDATE ");
    receive(JexGetStarTempleMsgAck{});
    pass(1);
    EXPECT_EQ(heard, "POWER_UPDATE ");
}
