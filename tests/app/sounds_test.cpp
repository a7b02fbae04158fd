#include "app/sounds.h"

#include <gtest/gtest.h>

#include "base/log.h"
#include "device/settings.h"
#include "engine/audio.h"
#include "tables/sfx.h"
#include "tests/device/device_test.h"

TEST(Sounds, OneMusicAtATimeAndTheWayBack) {
    const TestStorage storage;
    table_of<QvSfxCsv>().load_text("SfxID,Loop,Volume,SoundSFX1\n1,1,0.5,hall\n2,1,,battle\n3,0,,hit\n");
    const auto plays = [] { return audio().music().file; };
    play_sfx_music("gamesfx/space_bg.mp3");
    play_sfx_audio(1);
    EXPECT_EQ(plays(), "gamesfx/hall.mp3");
    const int id = audio().music().id;
    play_sfx_audio(1);
    play_sfx_audio(3);
    play_sfx_audio(99);
    EXPECT_EQ(audio().music().id, id);  // goes on

    play_sfx_audio(2);
    EXPECT_EQ(plays(), "gamesfx/battle.mp3");
    play_pre_music();
    EXPECT_EQ(plays(), "gamesfx/hall.mp3");
    play_pre_music();
    EXPECT_EQ(plays(), "gamesfx/battle.mp3");
    play_sfx_music("gamesfx/boss.mp3");
    play_sfx_audio(2);
    EXPECT_EQ(plays(), "gamesfx/battle.mp3");

    EXPECT_TRUE(sfx_stop_before_play(3));
    LCSetUserCfgBool("openSound", false, "");
    EXPECT_FALSE(sfx_stop_before_play(3));
}

TEST(Sounds, ButtonsSoundLikeWhatTheyDo) {
    const TestStorage storage;
    table_of<QvSfxCsv>().load_text("SfxID,Loop,Volume,SoundSFX1\n");
    const auto asks_for = [](const char* sound, const char* name) {  // no table has it: the log tells its number
        const LogCapture log;
        answer_button({.sound = name, .done = false});
        answer_button({.sound = name, .done = true});
        return log.has(sound);
    };
    for (const char* name : {"btn_back", "backBTN", "Button_close", "btn_cancel"})
        EXPECT_TRUE(asks_for("2030008", name)) << name;
    for (const char* name : {"ok", "Button_sure"}) EXPECT_TRUE(asks_for("2012008", name)) << name;
    for (const char* name : {"", "btn_look", "Button_callback", "pickbtn"})
        EXPECT_TRUE(asks_for("2010002", name)) << name;
}
