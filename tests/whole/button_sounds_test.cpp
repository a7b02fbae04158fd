// A touch makes one sound: the button's, or in its place what its work plays.

#include "standin/guild/guild.h"
#include "tables/guild/ids.h"
#include "tables/instances/ids.h"
#include "tables/sfx.h"
#include "tables/tavern/ids.h"
#include "tests/game_test.h"

namespace {

struct ButtonSounds : GameTest {
    /// What a touch plays once, by its numbers.
    std::string heard(const std::string& button) {
        static int touches = 0;
        const std::string nobody_has = "touch" + std::to_string(++touches) + "-";  // so the log names each file
        std::string sounds = "SfxID,SoundSFX1\n";
        for (const QvSfxCsv& sound : table_of<QvSfxCsv>().rows()) {
            const std::string id = std::to_string(sound.mSfxID);
            if (!sound.mbLoop) sounds += id + "," + nobody_has + id + "\n";
        }
        table_of<QvSfxCsv>().load_text(sounds);
        const LogCapture log;
        tap(button);
        std::string ids;
        for (size_t at = 0; (at = log.text().find(nobody_has, at)) != std::string::npos; at += nobody_has.size()) {
            ids += log.text().substr(at + nobody_has.size(), 7) + " ";
        }
        return ids;
    }
};

TEST_F(ButtonSounds, AreHeardOnceOrNotAtAll) {
    enter([&] { account.of<Guilds>().mine()->members.pop_back(), account.of<Guilds>().own = 0; });
    const struct {
        int32_t system;
        const char *button, *sounds;
    } cases[] = {
        {0, "btmLst/#0", "1010001 "},         // each tab has its own
        {0, "bagBTN", ""},                    // its layout says so
        {SID_PUB, "Button_133", "2010002 "},  // opens a pop-up,
        {0, "btn_back", "2030020 "},          // beside which this one lies
        {0, "btn_back", "2030008 "},          // and now it leads out
        {SID_UNION, "btn_look", "2012008 "},  // with nothing to look for
        {SID_SKY, "Panel_1", "2070001 "},     // a door,
        {0, "selectTip", "2070001 "},         // another one
        {0, "btn_play", "2010001 "},          // and the horn
    };
    for (const auto& [system, button, sounds] : cases) {
        if (system > 0) open(system);
        EXPECT_EQ(heard(button), sounds) << button;
    }
}

TEST_F(ButtonSounds, TheGuildsHousesAreSilentButItsShopIsnt) {
    enter();
    open(SID_UNION);
    for (const std::string entry : {"btn_info", "btn_list", "btn_dungeon", "btn_box"}) {
        EXPECT_EQ(heard(entry), "") << entry;
        go_back(), pass(0.5);
    }
    EXPECT_EQ(heard("btn_manage"), "2010002 ");
    EXPECT_EQ(heard("btn_shop"), "2010002 ");
    go_back(), pass(0.5);
    EXPECT_EQ(heard("btn_close"), "");
}

}  // namespace
