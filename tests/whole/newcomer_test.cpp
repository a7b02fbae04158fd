// A new player's first three days, by touches alone and with nothing but what the game gives him. Where this fails
// after a change of content, a player would stick too.
//
//     NEWCOMER_DIARY=1 test_whole    says how he fares
//     NEWCOMER_SEED=7                gives him other luck

#include "tests/whole/newcomer.h"
#include "standin/resets.h"

namespace {

class FirstDays : public Newcomer {
protected:
    /// What opens on his way, from which stage on, and the deed by which the servers know that he has used it.
    struct Feature {
        int32_t stage;
        Deed deed;
        void (Newcomer::*use)();
    };
    static constexpr Feature kFeatures[] = {
        {3, Deed::SignedIn, &FirstDays::sign_in},
        {6, Deed::LeaderRaised, &FirstDays::appoint_leader},
        {8, Deed::GoodsBought, &FirstDays::buy_something},
        {9, Deed::FriendMade, &FirstDays::find_friends},
        {10, Deed::CashCowShaken, &FirstDays::shake_the_tree},
        {10, Deed::ItemGained, &FirstDays::join_an_event},
        {14, Deed::ArmyRaised, &FirstDays::hire_an_army},
        {15, Deed::HeroPromoted, &FirstDays::promote_heroes},
        {20, Deed::TrialDone, &FirstDays::pass_a_trial},
        {20, Deed::ItemGained, &FirstDays::honour_the_first},
        {22, Deed::GuildFought, &FirstDays::live_in_a_guild},
        {24, Deed::ChallengeDone, &FirstDays::take_a_challenge},
        {28, Deed::RelicRoomPassed, &FirstDays::ride_to_the_relics},
        {30, Deed::TowerFloorWon, &FirstDays::climb_a_tower},
        {32, Deed::MiniGamePlayed, &FirstDays::play_little_games},
        {34, Deed::ItemGained, &FirstDays::cook_for_a_guest},
        {35, Deed::StarLit, &FirstDays::honour_the_heroes},
        {38, Deed::TowerDefenceWon, &FirstDays::defend_first_road},
        {40, Deed::RaceDraw, &FirstDays::call_a_countryman},
        {40, Deed::ItemGained, &FirstDays::draw_his_lords_pay},
        {41, Deed::Paid, &FirstDays::treat_himself},
    };

    void use_what_has_opened() {
        for (; used_ < std::size(kFeatures) && kFeatures[used_].stage <= cleared(); ++used_) {
            const Feature& feature = kFeatures[used_];
            const int64_t before = times_done(feature.deed);
            (this->*feature.use)();
            const std::string heard = toast();
            go_home();
            EXPECT_GT(times_done(feature.deed), before)
                << "what opens with stage " << feature.stage << " gave him nothing. " << heard;
            note("used " + std::to_string(static_cast<int>(feature.deed)));
        }
    }

    void grow() {
        claim_stage_gifts();
        use_what_has_opened();
        claim_tasks();
        follow_journey();
        promote_heroes();
        draw_heroes();
        fill_the_wall();
        raise_heroes();
        raise_in("jzJianZ", 5);
        raise_in("jzXunL", 6);
        go_home();
        note("grown");
    }

    /// He fights on until growing no longer helps, or he has had enough for the day.
    void play_a_day(int32_t enough) {
        read_mail();
        collect_idle_rewards();
        collect_taxes();
        grow();
        for (int defeats = 0; cleared() < enough && defeats < 3 && !HasFatalFailure();) {
            const bool won = win_a_stage();
            defeats += !won;
            if (!won) collect_idle_rewards();
            if (!won || cleared() % 5 == 2) grow();
        }
        follow_journey();
    }

    void sleep_until_tomorrow() {
        pass_time(servers, 24 * 3'600);
        enter_again();
    }

    size_t used_ = 0;  // features
};

}  // namespace

TEST_F(FirstDays, AreFullOfNextSteps) {
    enter_as_newcomer();
    take_a_name();
    EXPECT_EQ(account.nick, "守夜人");

    for (const int32_t enough : {17, 29, 41}) {
        play_a_day(enough);
        if (HasFatalFailure()) return;
        EXPECT_TRUE(find("TaskAdven")) << "the journey names his next step";
        sleep_until_tomorrow();
    }
    EXPECT_GE(cleared(), 41);
    EXPECT_GE(chapter(), 6);
    say_hello();
    grow();
}
