#include "device/settings.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/files.h"
#include "base/log.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device_test.h"

TEST(Settings, OutliveRestartsAndDamage) {
    const TestStorage storage;
    LCSetUserCfgInt("LastUserID", 9'007'199'254'740'993);  // more than a double holds
    LCSetUserCfgStr("nick", "小\"城主\"", "Role12");
    LCSetCurCfgGroup("Role12");
    EXPECT_EQ(LCGetUserCfgStr("nick"), "小\"城主\"");
    EXPECT_EQ(LCGetUserCfgInt("LastUserID", 5), 5);  // the role's group has none
    save_settings();
    LCSetUserCfgBool("music", true, "");
    save_settings();

    storage.restart();
    EXPECT_EQ(LCGetUserCfgInt("LastUserID"), 9'007'199'254'740'993);  // the device's group again
    EXPECT_TRUE(LCGetUserCfgBool("music"));

    write_file(storage.folder / "settings.json", "{\"\":{\"LastUser");  // the battery died
    const LogCapture log;
    storage.restart();
    EXPECT_EQ(LCGetUserCfgInt("LastUserID"), 9'007'199'254'740'993);
    EXPECT_FALSE(LCGetUserCfgBool("music"));  // the last change is lost, no more
    LCSetUserCfgBool("music", true);
    save_settings();
    storage.restart();
    EXPECT_TRUE(LCGetUserCfgBool("music"));
}

TEST(Settings, SayWhetherTheyAreOnTheDiskAndGetThereAsSoonAsTheyCan) {
    const TestStorage storage;
    const LogCapture log;
    LCSetUserCfgInt("key", 1);
    EXPECT_TRUE(save_settings());
    const std::filesystem::path in_the_way = storage.folder / "settings.json.new/x";
    std::filesystem::create_directories(in_the_way);
    LCSetUserCfgInt("key", 2);
    for (int second = 0; second < 12; ++second, game_clock().step(1)) EXPECT_FALSE(save_settings());
    EXPECT_EQ(log.lines(), 1) << log.text();

    std::filesystem::remove_all(in_the_way.parent_path());
    game_clock().step(5);
    EXPECT_TRUE(save_settings()) << "though nothing has been set since";
    storage.restart();
    EXPECT_EQ(LCGetUserCfgInt("key"), 2);
}

TEST(Storage, IsOneClientsAlone) {
    const TestStorage storage;
    std::filesystem::create_directories(storage.folder);
    EXPECT_TRUE(take_storage());
    EXPECT_FALSE(take_storage()) << "a second client would write its own account over the first one's";
    EXPECT_EQ(std::filesystem::status(storage.folder).permissions(), std::filesystem::perms::owner_all);
}

TEST(Browser, LearnsNothingOfTheClientsKeys) {
    const TestStorage storage;
    const std::filesystem::path told = storage.folder / "told";
    write_file(storage.folder / "xdg-open", "#!/bin/sh\nenv > '" + told.string() + ".new'; mv '" + told.string() +
                                                ".new' '" + told.string() + "'\n");
    std::filesystem::permissions(storage.folder / "xdg-open", std::filesystem::perms::owner_all);
    const std::string path = std::getenv("PATH");
    setenv("PATH", (storage.folder.string() + ":" + path).c_str(), 1);
    setenv("CASTLE_SIGN_KEY", "secret", 1);
    EXPECT_TRUE(browser_open_url("https://news.example/"));
    EXPECT_TRUE(let_work_until([&] { return std::filesystem::exists(told); }));
    setenv("PATH", path.c_str(), 1);
    unsetenv("CASTLE_SIGN_KEY");
    EXPECT_NE(read_file(told).find("PATH="), std::string::npos);
    EXPECT_EQ(read_file(told).find("secret"), std::string::npos);
}

TEST(SettingsDeathTest, AreWrittenBeforeTheProgramIsStartedAnew) {
    GTEST_FLAG_SET(death_test_style, "threadsafe");
    const auto change_and_relaunch = [] {
        const TestStorage storage;
        LCSetUserCfgInt("LastMoment", 1);
        std::string shell = "sh", option = "-c", folder = storage.folder.string();
        std::string script = R"(grep -q LastMoment "$0/settings.json" && rm -r "$0" && exit 7)";
        char* const command[] = {shell.data(), option.data(), script.data(), folder.data(), nullptr};
        relaunch(command);
    };
    EXPECT_EXIT(change_and_relaunch(), testing::ExitedWithCode(7), "");
}
