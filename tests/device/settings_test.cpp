#include "device/settings.h"

#include <gtest/gtest.h>

#include "base/files.h"
#include "base/log.h"
#include "device/app_life.h"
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
