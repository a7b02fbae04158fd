#include "tavern/tavern.h"

#include "app/root_node.h"
#include "protocol/tavern.h"
#include "standin/server.h"
#include "standin/tavern/tavern.h"
#include "tables/tavern/ids.h"
#include "tavern/pages/window.h"
#include "tavern/rules.h"
#include "tools/tours/tour.h"

namespace {

// The wishes are in the account before the system is opened, so that whatever is read on opening
// finds them. Assigning the whole list also replaces what an earlier visit left there.
void open_tavern(int32_t system) {
    stand_in().account.of<Tavern>().wished = {{PUB_HIGH, 10107}, {PUB_CHERI, 10505}, {PUB_WISH, 10306}};
    open_system(system);
}

void open_exchange() {
    open_tavern(SID_PUB_RACE);
    tap("Image_btn/@英雄置换");
}

/// Heroes who have been met, so that nobody steps forward before the rare ones at the end.
JexMsgRecruitBack ten_heroes() {
    JexMsgRecruitBack draw{.mPubId = PUB_HIGH, .mRecruitNum = 10};
    // The third value alternates between 1 and 2 with the id: 10101 is odd and gets 2, 10202 is
    // even and gets 1.
    for (const int32_t unit : {10101, 10202, 10303, 10404, 10501, 10601, 10104, 10203})
        draw.mHeroData.push_back({unit, 1, unit % 2 + 1});
    // With the eight above, these two make up the ten that mRecruitNum announces. Their third
    // values, 5 and 7, stand out from the others' 1 and 2.
    draw.mHeroData.push_back({10306, 1, 5});
    draw.mHeroData.push_back({10505, 1, 7});
    return draw;
}

// The array is there for its initialisers: evaluating them at start-up adds the visits, in the
// order written.
const bool tavern_visits[] = {
    tour.visit("tavern", [] { open_tavern(SID_PUB); }),
    tour.visit("tavern_high", [] { open_tavern(SID_PUB_HIGH); }),
    tour.visit("tavern_hope", [] { open_tavern(SID_PUB_HOPE); }),
    tour.visit("tavern_rates", [] { open_tavern(SID_PUB_HIGH), tap("Button_133"); }),
    tour.visit("tavern_choice", [] { open_tavern(SID_PUB_HOPE), tap("Image_icon"); }),
    tour.visit(
        "tavern_one",
        [] {
            open_tavern(SID_PUB), stand_in().push(JexMsgRecruitBack{
                                      .mPubId = PUB_NORMAL, .mRecruitNum = 1, .mHeroData = {{10302, 1, 2}}});
            pass(0.3);
            take_picture("tavern_one_turning");
        },
        2),
    tour.visit("tavern_ten",
               [] {
                   open_tavern(SID_PUB_HIGH);
                   stand_in().push(ten_heroes());
                   // The waits add up from the push: the pictures are taken after 1.1, 2.5 and 3.3
                   // seconds.
                   pass(1.1);
                   take_picture("tavern_ten_door");
                   pass(1.4);
                   take_picture("tavern_ten_turning");
                   pass(0.8);
                   take_picture("tavern_ten_steps_forward");
                   // Each try taps, lets 1.2 seconds pass and only then looks for the button; the
                   // comma operator makes that last look the result. So the heroes still to come
                   // are tapped through one after another.
                   wait_until([] { return tap_outside(), pass(1.2), find("btn_continue"); }, 12);
                   tap_outside();
               }),
    tour.visit("tavern_card_show",
               [] {
                   std::vector<HeroDT> heroes;
                   // The loop's range is a member of the returned temporary, which keeps the whole
                   // message alive until the loop ends.
                   for (const RecruitHero& hero : ten_heroes().mHeroData)
                       heroes.push_back({hero.mHeroId, 1, hero.mColor});
                   show_view(Layer::Main, make_card_show({true, [] {}}))->updateView(PUB_FRIEND, 10, heroes);
               }),
    tour.visit("tavern_call", [] { open_tavern(SID_PUB_RACE), tap("item_4"); }),
    tour.visit("tavern_call_reward", [] { open_tavern(SID_PUB_RACE), tap("Button_call"); }),
    tour.visit("tavern_energy", [] { open_tavern(SID_PUB_RACE), tap("item_0"), tap("item_1"); }),
    tour.visit("tavern_exchange", open_exchange),
    tour.visit(
        "tavern_exchange_offer",
        [] {
            open_exchange();
            // The widget's name is built from the first candidate's id, so the visit follows
            // whoever the account can exchange. With no candidate, first_of ends it here.
            tap("hero_" + std::to_string(first_of(exchange_candidates())));
            tap("Button_zh");
        },
        2),
    tour.visit("tavern_wish", [] { open_tavern(SID_PUB_WISH); }),
    tour.visit("tavern_wish_ball", [] { open_tavern(SID_PUB_WISH), tap("Button_one"); }),
    tour.visit(
        "tavern_wish_crack",
        [] {
            open_tavern(SID_PUB_WISH), tap("Button_one");
            pass(1);
            tap("Image_qiu");
        },
        0.2),
    tour.visit_as_newcomer("tavern_wish_early", [] { createPubUI(SID_PUB_WISH); }),
};

}  // namespace
