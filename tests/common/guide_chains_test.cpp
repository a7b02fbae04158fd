#include "common/guide/chains.h"

#include "tables/player_facts.h"
#include "tables/system.h"
#include "tests/common/windows_test.h"

namespace {

struct OpenFrom : PlayerFacts {
    ModuleFacts facts;
    ModuleFacts module_facts() const override { return facts; }
};

/// A first guide of five steps in two stretches, one for a system that opens with stage 14, and one after a defeat.
struct GuideChains : WindowsTest {
    std::shared_ptr<OpenFrom> facts = std::make_shared<OpenFrom>();

    GuideChains() {
        session().put<PlayerFacts>(facts);
        write("tables/Config_System.csv", "SystemID,OpenCdt,OpenPara\n30200,12,0\n20000,12,14\n40100,12,0\n");
        write("tables/A10Help/Config_Guide.csv",
              "GuideID,GuideType,NextStep,ExpTo,RecordStep,Finish,AutoNext,Param,SubKey\n"
              "1,1,2,1,0,1,0,0,\n2,2,7,1,0,1,0,0,\n7,4,8,1,1,1,1,0,30200\n8,2,6,8,0,1,0,1,\n6,2,0,8,1,2,1,3,10102\n"
              "130,2,131,130,0,1,0,0,\n131,2,0,130,1,2,0,0,\n821,2,0,821,1,2,0,0,\n");
        write("tables/A10Help/Config_SystemGuide.csv",
              "SystemID,BStep,EStep,BLv,ELv,EventName\n30200,1,6,0,5,\n20000,130,131,14,24,\n40100,821,821,3,90,"
              "defeat\n");
        load_system_cfg();
        load_guide_table();
        load_system_guide();
    }

    int32_t due(GuideRecord record, int32_t passed, std::string_view event = {}) {
        facts->facts.stage = passed;
        const SystemGuideCsv* guide = find_due_guide(record, passed, event);
        return guide ? guide->mSID : 0;
    }
};

TEST_F(GuideChains, OneIsDueAtItsStagesUntilItHasBeenSeen) {
    EXPECT_EQ(due({}, 0), 30200);
    EXPECT_EQ(due({}, 6), 0) << "far beyond, the first one counts as over";
    EXPECT_EQ(due({}, 14), 20000);
    EXPECT_EQ(due({.marks = {20000}}, 14), 0);
    EXPECT_EQ(due({}, 25), 0);
    EXPECT_EQ(due({}, 14, "defeat"), 40100);
}

TEST_F(GuideChains, TheWordsOfARowSayHowItEnds) {
    EXPECT_TRUE(waits_for_battle(*get_guide_of(7)) && !waits_for_battle(*get_guide_of(6)));
    EXPECT_TRUE(waits_for_screen(*get_guide_of(6)) && !waits_for_screen(*get_guide_of(8)));
    EXPECT_EQ(stage_before(*get_guide_of(8)), 1);
    EXPECT_EQ(stage_before(*get_guide_of(6)), 0) << "there the number is a place on the wall";
    EXPECT_EQ(end_of_stretch(*get_guide_of(1)).mGuideID, 7);
    EXPECT_EQ(get_guide_with(6)->mSID, 30200);
    EXPECT_EQ(get_guide_with(999), nullptr);
}

TEST_F(GuideChains, MarksAreReadWhateverStandsBetweenThem) {
    EXPECT_EQ(read_guide_marks("30200,,x,-4, ,20000,30200"), (std::set<int32_t>{20000, 30200}));
    EXPECT_EQ(write_guide_marks({20000, 30200}), "20000,30200");
}

TEST_F(GuideChains, TwoMemoriesBecomeOne) {
    const auto joined = [](GuideRecord here, GuideRecord server) { return join_guide_records(here, server); };
    EXPECT_EQ(joined({.step = 8}, {.step = 2}).step, 8) << "of one guide the further step counts";
    EXPECT_EQ(joined({.step = 2}, {.step = 8}).step, 8);
    EXPECT_EQ(joined({.step = 8}, {.step = 131}).step, 131) << "of two the server's";
    EXPECT_EQ(joined({.step = 8}, {.step = 131, .marks = {20000}}).step, 8) << "but not one that is over";
    EXPECT_EQ(joined({.step = 77}, {.step = 1}).step, 0) << "an older table's step leads nowhere";
    EXPECT_EQ(joined({.marks = {931}}, {.marks = {20000}}).marks, (std::set<int32_t>{931, 20000}));
}

}  // namespace
