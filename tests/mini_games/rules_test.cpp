#include "mini_games/bounce/rules.h"

#include "mini_games/bounce/numbers.h"
#include "mini_games/rules/catch.h"
#include "mini_games/rules/frame.h"
#include "tables/mini_games/pools.h"
#include "tests/game_test.h"

namespace {

using Ids = std::vector<int32_t>;
constexpr double kTick = 1.0 / 60;
constexpr Vec2 kUp{0, 1}, kDown{0, -1};

bool is_near(Vec2 a, Vec2 b) { return (a - b).length() < 0.01f; }

/// The tables and the pictures are there once the player is in the game.
struct GameRulesTest : GameTest {
    GameRulesTest() { enter(); }
};

TEST_F(GameRulesTest, PointsOpenThePoolAndItsCardsComeFirst) {
    table_of<GameIlluPointsCsv>().load_text("Pool1ID,IlluPoints\n1,5\n2,10\n3,30\n");
    for (const auto& [points, level] : {std::pair{4, 0}, {5, 1}, {9, 1}, {10, 2}, {29, 2}, {1000, 3}}) {
        const GameIlluPointsCsv* row = get_illu_point_cfg(points);
        EXPECT_EQ(row ? row->mPool1ID : 0, level) << points;
    }
    table_of<GameIlluCsv>().load_text("IlluId,IlluType\n1,3\n2,3\n3,4\n4,3\n5,3\n6,3\n7,3\n8,3\n");
    EXPECT_EQ(get_pool1_list(GT_FRAME, 1, {1, 2}), Ids{});
    EXPECT_EQ(get_pool1_list(GT_FRAME, 20, {1, 2, 4, 5, 6, 7}), Ids{8});

    Deck deck(GT_FRAME, {2}, {8, 7});
    deck.fix_my_card_list();
    EXPECT_EQ(deck.cards(), (Ids{2, 8, 1, 4, 5}));
    EXPECT_EQ(deck.get_card_index(), 7);
    EXPECT_EQ(std::ranges::count(deck.cards(), deck.get_card_index()), 1);
}

TEST_F(GameRulesTest, TheTubTakesOnlyWhatFallsOverItsMiddle) {
    for (const auto& [beside, caught] : {std::pair{39.f, true}, {40.f, false}}) {
        CatchRules rules(get_game_card_data(GT_DROP), {540, 300}, 175);
        CatchRules::News news;
        while (news.caught.empty() && news.missed.empty()) {
            news = rules.tick(kTick);
            if (!rules.falling().empty()) rules.move_tub(rules.falling()[0].at.x + beside);
        }
        EXPECT_EQ(!news.caught.empty(), caught);
    }
}

TEST(FrameRules, TheFrameSnapsToTheNearestCornerOfFourCards) {
    using Block = FrameRules::Block;
    EXPECT_EQ(FrameRules::nearest_block({22.5f + 170 + 85, 25 + 170 + 85}), (Block{4, 0}));
    EXPECT_EQ(FrameRules::nearest_block({22.5f + 170 + 86, 25 + 170 + 86}), (Block{3, 1}));
    EXPECT_EQ(FrameRules::nearest_block({2000, 2000}), (Block{0, 3}));
    EXPECT_EQ(FrameRules::nearest_block(FrameRules::place_of({2, 2})), (Block{2, 2}));
}

TEST(BounceCollision, AStepEndsBeforeTheWall) {
    const JxHitUtl walls({0, 0}, {1080, 1920});
    const struct {
        float from, step, to;
        Vec2 direction;
    } steps[] = {
        {1795, 100, 1855, kDown}, {1765, 100, 1865, kUp}, {1855.5, 100, 1859.5, kDown}, {1850, 200, 2050, kDown}};
    for (const auto& step : steps) {
        const StepResult result = walls.move_foreward({{540, step.from}, kUp, step.step, 60});
        EXPECT_TRUE(is_near(result.mpos, {540, step.to}) && is_near(result.mdir, step.direction)) << step.from;
    }
}

TEST(BounceCollision, ColoursDecideBeforeTheRectangleAndOnlyAgainstWhatComesIn) {
    const struct {
        Color pixel;
        Vec2 point, direction;
        std::optional<Vec2> turned;
    } cases[] = {
        {{131, 2, 255}, {540, 900}, kUp, Vec2{1, 0}},
        {{134, 2, 255}, {540, 900}, kUp, {}},
        {{252, 251, 250}, {540, 1950}, kUp, {}},
        {{0, 0, 0}, {540, 1950}, kUp, kDown},
        {{0, 0, 0}, {540, 1950}, kDown, {}},
        {{0, 0, 0}, {1080, 1920}, kUp, {}},
        {{0, 0, 0}, {5, 1930}, {-0.6f, 0.8f}, Vec2{0.6f, 0.8f}},
        {{0, 0, 0}, {1085, 1000}, {0.6f, 0.8f}, Vec2{-0.6f, 0.8f}},
        {{0, 0, 0}, {540, -5}, kDown, kUp},
    };
    for (const auto& [pixel, point, direction, turned] : cases) {
        JxHitUtl walls({0, 0}, {1080, 1920});
        walls.add_hit_color({128, 0, 255}, {1, -1});
        walls.attach_hit_image({1, 1, {char(pixel.r), char(pixel.g), char(pixel.b), char(255)}}, point);
        const std::optional<Vec2> got = walls.is_hit_color(point, direction);
        EXPECT_TRUE(got && turned ? is_near(*got, *turned) : !got && !turned) << point.x << " " << point.y;
    }
}

TEST(BounceCollision, OfSeveralElementsTheNearestCentreIsStruck) {
    const JxHitUtl walls({0, 0}, {1080, 1920});
    const Motion motion{{540, 800}, kUp, 100, 60};
    const StepResult struck = walls.move_foreward(motion, {{1, {{540, 1200}, 300}}, {2, {{540, 1000}, 48}}});
    EXPECT_EQ(struck.mobj, 2);
    EXPECT_TRUE(is_near(struck.mpos, {540, 895}) && is_near(struck.mdir, kDown));
    EXPECT_FALSE(walls.move_foreward(motion, {{1, {{600, 1000}, 48}}, {2, {{540, 1000}, 48, true}}}).mobj);
}

TEST_F(GameRulesTest, NoShotEscapesOrSticks) {
    load_ttxi_tables();
    constexpr int kHalfASecond = 30;  // in a corner it rattles for a few ticks
    const JxHitUtl walls = make_field_walls(read_pixels(kFieldWalls));
    const Rect field{20, 200, 1040, 1470};
    for (int aimed = 0; aimed < 112; ++aimed) {
        BounceRules rules(get_game_card_data(GT_TTXI), *get_ttxi_level(0), *get_game_skill_inf(1), {540, 340});
        ASSERT_TRUE(rules.init_ttxi_space());
        for (int tick = 0; tick < aimed; ++tick) rules.tick(kTick, walls);
        rules.fire();
        int still = 0;
        for (Vec2 before = rules.missile().position; !rules.tick(kTick, walls).shot_over;) {
            const Vec2 at = rules.missile().position;
            still = (at - std::exchange(before, at)).length() < 5 ? still + 1 : 0;
            ASSERT_TRUE(field.contains(at) && still < kHalfASecond) << aimed << ": " << at.x << " " << at.y;
        }
    }
}

TEST_F(GameRulesTest, ElementsPayByTheirTypeAndTheScoreIsRoundedOnce) {
    const auto element = [](int32_t id, TTXiType type, int32_t hits) {
        return std::pair{id,
                         JxTTXiObj{.mObjID = id, .mType = type, .mHitN = hits, .mHitM = hits, .mhitG = 3, .mbomG = 10}};
    };
    BounceRules rules({GT_TTXI, {}, {680001, 680009}}, {}, {.mJbiMul = 0.5}, {},
                      BounceRules::Chain{TYPE_TTXI_GUARD, TYPE_TTXI_STAR});
    rules.lay_out({element(1, TYPE_TTXI_STAR, 0), element(2, TYPE_TTXI_GEMS, 2), element(3, TYPE_TTXI_GUARD, 1)});
    EXPECT_FALSE(rules.lay_out({}));
    for (const int32_t id : {1, 1, 1, 2, 2, 2, 9}) rules.send_hit_star(id);
    EXPECT_EQ(rules.play().score, 28);  // 3 × 4.5 + 15
    EXPECT_EQ(rules.play().cards, Ids{680009});
    EXPECT_EQ(rules.send_hit_star(3).size(), 2u);
    EXPECT_EQ(rules.play().score, 43);
}

TEST(BounceNumbers, AreShortenedInThreeWays) {
    const std::pair<double, const char*> cases[] = {
        {12.5, "12.5 12.5 12.5"},         {1000, "1.00K 1K 1000"}, {9999, "10.00K 10K 9999"},
        {999999, "1000.00K 1000K 1000K"}, {1e6, "1.00M 1M 1000K"}, {-1500, "-1.50K -1.5K -1500"},
    };
    for (const auto& [n, texts] : cases)
        EXPECT_EQ(number_as_km(n) + " " + number_to_k_m(n) + " " + number_to_10k(n), texts);
}

}  // namespace
