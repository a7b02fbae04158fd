// A new player's first three days, by touches alone and with nothing but what the game gives him. Where this fails
// after a change of content, a player would stick too.
//
//     NEWCOMER_DIARY=1 test_whole    says how he fares
//     NEWCOMER_SEED=7                gives him other luck
//     MOOD=7                         and three days on another bad server

#include "tests/whole/newcomer.h"

#include <gtest/gtest-spi.h>

#include <functional>
#include <stdexcept>
#include <utility>
#include <vector>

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
        for (; met_ < std::size(kFeatures) && kFeatures[met_].stage <= cleared(); ++met_)
            unused_.push_back(&kFeatures[met_]);
        std::erase_if(unused_, [this](const Feature* feature) {
            const int64_t before = times_done(feature->deed);
            const bool used = patiently([&] {
                if (times_done(feature->deed) == before) (this->*feature->use)();
                const std::string heard = toast();
                go_home();
                EXPECT_GT(times_done(feature->deed), before)
                    << "what opens with stage " << feature->stage << " gave him nothing. " << heard;
            });
            note("used " + std::to_string(static_cast<int>(feature->deed)));
            return used;
        });
    }

    /// On a bad server, what goes wrong is tried again; before the last time, like everybody, he starts the game anew.
    bool patiently(const std::function<void()>& step) {
        if (!servers.trouble.bad) return step(), true;
        for (int tries = 1; tries <= 3; ++tries) {
            if (tries == 3) start_anew();
            testing::TestPartResultArray faults;
            const testing::ScopedFakeTestPartResultReporter ignored(
                testing::ScopedFakeTestPartResultReporter::INTERCEPT_ONLY_CURRENT_THREAD, &faults);
            try {
                step();
            } catch (const std::runtime_error& lack) {
                ADD_FAILURE() << lack.what();
            }
            if (faults.size() == 0) return true;
            note(faults.GetTestPartResult(0).message());
        }
        return false;
    }

    void start_anew() {
        const Trouble trouble = std::exchange(servers.trouble, {});
        enter_again();
        find_web_service();
        servers.trouble = trouble;
    }

    void grow() {
        patiently([this] { claim_stage_gifts(); });
        use_what_has_opened();
        patiently([this] { claim_tasks(); });
        patiently([this] { follow_journey(); });
        patiently([this] { promote_heroes(); });
        patiently([this] { draw_heroes(); });
        patiently([this] { fill_the_wall(); });
        patiently([this] { raise_heroes(); });
        patiently([this] { raise_in("jzJianZ", 5); });
        patiently([this] { raise_in("jzXunL", 6); });
        patiently([this] { go_home(); });
        note("grown");
    }

    /// He fights on until growing no longer helps, or he has had enough for the day.
    void play_a_day(int32_t enough) {
        patiently([this] { read_mail(); });
        patiently([this] { collect_idle_rewards(); });
        patiently([this] { collect_taxes(); });
        grow();
        for (int defeats = 0; cleared() < enough && defeats < 3 && !HasFatalFailure();) {
            bool won = false;
            patiently([&] { won = win_a_stage(); });
            defeats += !won;
            if (!won) collect_idle_rewards();
            if (!won || cleared() % 5 == 2) grow();
        }
        patiently([this] { follow_journey(); });
    }

    void sleep_until_tomorrow() {
        pass_time(servers, 24 * 3'600);
        start_anew();
    }

    size_t met_ = 0;                      // features
    std::vector<const Feature*> unused_;  // of those
};

}  // namespace

/// Servers that dawdle, refuse and forget keep nobody from getting as far as on good ones.
TEST_F(FirstDays, AreNoShorterOnABadServer) {
    enter_as_newcomer();
    take_a_name();
    const char* seed = std::getenv("MOOD");
    servers.trouble = {.mood = seed ? static_cast<uint32_t>(std::atoi(seed)) : 3, .bad = true};
    hands::await_answers([this] { return !in_a_hurry_; });
    const std::vector<int32_t> days = seed ? std::vector{17, 29, 41} : std::vector{17};
    for (const int32_t enough : days) {
        play_a_day(enough);
        sleep_until_tomorrow();
    }
    EXPECT_GE(cleared(), days.back());
    for (int more = 0; more < 3 && !unused_.empty(); ++more) grow();
    for (const Feature* feature : unused_) ADD_FAILURE() << "never used what opens with stage " << feature->stage;
}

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
