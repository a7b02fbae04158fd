#include <gtest/gtest.h>

#include "app/base_config.h"
#include "app/events.h"
#include "app/update_check.h"
#include "app/version_file.h"
#include "device/app_life.h"
#include "device/browser.h"
#include "device/digest.h"
#include "device/installed.h"
#include "device/settings.h"
#include "login/download_progress.h"
#include "protocol/login.h"
#include "tests/device/make_zip.h"
#include "tests/login/login_test.h"

TEST(VersionFile, OffersWhatThisBuildLacks) {
    const auto read = [](const std::string& rows) {
        return read_version_file("AppVer,ResVer,ResUrl,AppUrl\n" + rows, "1.0", 100).value();
    };
    const auto offer = read("1.0,101,a,\n1.0,103,c,\n2.0,109,x,\n1.0,100,x,\n1.0,102,b,\n");
    ASSERT_EQ(offer.packages.size(), 3u);
    EXPECT_EQ(offer.packages[0].url + offer.packages[1].url + offer.packages[2].url, "abc");
    EXPECT_FALSE(read("1.0,99,x,\n2.0,109,x,http://b/\n").any());
    EXPECT_EQ(read("1.0,101,a,\n1.0,102,,http://b/\n1.0,103,c,\n").app_page, "http://b/");
    EXPECT_TRUE(read("1.0,101,a,\n1.0,102,,http://b/\n").packages.empty());
    EXPECT_FALSE(read_version_file("<html>Bad gateway</html>", "1.0", 100));
    const auto young = read_version_file("AppVer,ResVer,ResUrl\n1.0,101,a\n", "1.0", 100);  // no newer build yet
    EXPECT_TRUE(young && young->packages.size() == 1);
    const auto empty = read_version_file("\n", "1.0", 100);
    EXPECT_TRUE(empty && !empty->any());
}

TEST(DownloadProgress, EachPackageFillsTwoEqualHalves) {
    DownloadProgress progress(2);
    EXPECT_EQ(progress.report(false, 50), 12.5);
    EXPECT_EQ(progress.report(true, 90), 12.5);  // not its turn
    EXPECT_EQ(progress.report(false, 100), 25);
    EXPECT_EQ(progress.report(false, 100), 25);
    EXPECT_EQ(progress.report(true, 100), 50);
    EXPECT_EQ(progress.count(), "下载: 1/2");
    progress.finish_package();
    progress.finish_package();
    EXPECT_EQ(progress.count(), "下载: 2/2");

    EXPECT_EQ(make_down_size(1536) + make_down_size(1024) + make_down_speed(1536), "1.50kB1024.00B2kB");
    EXPECT_EQ(make_speed_desc(R"({"CurSpd": 2048, "DownSz": 1048576, "TotalSz": 3221225472})"),
              "2kB/秒, [1024.00kB/3.00G]");
    EXPECT_EQ(make_speed_desc("part.zip"), "");
}

namespace {

struct UpdateTest : LoginTest {
    UpdateTest() {
        downloads = true;
        patience = 300;
    }
    std::string versions = "AppVer,ResVer,ResUrl,AppUrl,Sha256\n";

    void offer(int version, const std::string& zip, const std::string& hash = "") {
        const std::string name = "v" + std::to_string(version) + ".zip";
        web.set_file(name, zip);
        versions += "1.0.0," + std::to_string(version) + "," + web.address() + "files/" + name + ",," +
                    (hash.empty() ? sha256(zip) : hash) + "\n";
        web.set_file("VerInf.csv", versions);
    }
    bool ready() const {
        return wait_for([&] { return find("curServer"); });
    }
};

}  // namespace

TEST_F(UpdateTest, NewerResourcesAreThereAfterOneRestart) {
    offer(102, make_zip({{"tables/new.txt", "102"}}));
    offer(101, make_zip({{"tables/new.txt", "101"}, {"tables/old.txt", "101"}}));
    start();
    ASSERT_TRUE(ready());
    EXPECT_EQ(sessions, 2);
    EXPECT_EQ(text("VerLabel"), "V1.0.0.102");
    EXPECT_EQ(resource_files().read("tables/new.txt") + resource_files().read("tables/old.txt"), "102101");

    client.reset();
    storage.restart();
    resource_files().add_folder(files, true);
    start();
    ASSERT_TRUE(ready());
    EXPECT_EQ(sessions, 3);  // nothing more to do
    EXPECT_EQ(resource_files().read("tables/new.txt"), "102");
}

TEST_F(UpdateTest, DamagedResourcesAreRefusedAndTheClientGoesOnWithWhatItHas) {
    offer(101, make_zip({{"tables/new.txt", "101"}}));
    offer(102, make_zip({{"tables/new.txt", "102"}}), sha256("something else"));
    start();
    for (int session = 1; session <= 2; ++session) {  // the good one is installed first, and then counts
        ASSERT_TRUE(wait_for_box("资源更新异常"));
        EXPECT_EQ(get_cur_res_ver(), 101);
        press(0);  // once more
        ASSERT_TRUE(wait_for_box("资源更新异常"));
        events().raise(EVN_IN_BACKGROUND, false);  // he has looked whether the network is on, and the client for news
        pass(0.5);
        press(1);  // as it is
    }
    ASSERT_TRUE(ready());
    show_update_msg();
    EXPECT_TRUE(shown->boxes.empty()) << "it can't be had";
    EXPECT_EQ(sessions, 2);
    EXPECT_EQ(text("VerLabel"), "V1.0.0.101");
    EXPECT_EQ(resource_files().read("tables/new.txt"), "101");
}

TEST_F(UpdateTest, PartsOfTheClientComeBeforeTheGameOrWhileItIsPlayed) {
    LCSetUserCfgBool("AgreeQv", true, "");
    configure("PackUrl," + web.address() + "files/parts.csv\n");
    web.set_file("parts.csv", "<html>Bad gateway</html>");
    start();
    pass(0.9);
    EXPECT_EQ(web.asked("parts.csv").size(), 1u);  // the second try waits for the splash
    ASSERT_TRUE(wait_for_box("获取资源配置失败"));
    press();
    ASSERT_TRUE(wait_for_box("获取资源配置失败"));
    EXPECT_EQ(web.asked("parts.csv").size(), 4u);
    web.set_file("town.zip", make_zip({{"tables/town.txt", "here"}}));
    web.set_file("land.zip", make_zip({{"tables/land.txt", "here"}}));
    const std::string packages = web.address() + "files/";
    web.set_file("parts.csv", "Name,Wait,Url\n领地,0," + packages + "land.zip\n城镇,1," + packages + "town.zip\n");
    press();
    ASSERT_TRUE(tap("Adventure"));
    EXPECT_EQ(sessions, 1);
    EXPECT_EQ(resource_files().read("tables/town.txt") + resource_files().read("tables/land.txt"), "here");
    ASSERT_TRUE(in_game());
    EXPECT_TRUE(wait_for([] { return resource_files().read("tables/land.txt") == "here"; }));
}

/// What an update says of itself and of the servers may be wrong, and only the next update can mend it.
TEST_F(UpdateTest, NoUpdateCutsTheClientOffFromTheNextOne) {
    offer(101, make_zip({{"dororu.csv", "qvkey,value\nCurResVer,999\nVerInfUrl," + web.address() + "nowhere\nPackUrl," +
                                            web.address() + "nowhere\n"}}));
    start();
    ASSERT_TRUE(ready());  // the other addresses still hold
    EXPECT_EQ(text("VerLabel"), "V1.0.0.101");
    offer(102, make_zip({{"dororu.csv", "qvkey,value\nChatCmd,mended\n"}}));
    start();
    ASSERT_TRUE(ready());
    EXPECT_EQ(text("VerLabel"), "V1.0.0.102");
    EXPECT_EQ(get_base_cfg_value("ChatCmd"), "mended");
}

TEST_F(UpdateTest, UpdateWhoseNumberCantBeWrittenIsFetchedOnce) {
    std::filesystem::create_directories(storage.folder / (std::string(kInstalledVersion) + ".new/in the way"));
    offer(101, make_zip({{"tables/new.txt", "101"}}));
    start();
    ASSERT_TRUE(ready());
    EXPECT_EQ(sessions, 1);
    EXPECT_EQ(web.asked("v101.zip").size(), 1u);
    ASSERT_EQ(shown->toasts.size(), 1u);
    try_update_check();
    pass(0.5), show_update_msg();
    EXPECT_TRUE(shown->boxes.empty()) << "he would only fetch it again";
}

TEST_F(UpdateTest, SpoiltTablesOfAnUpdateAreFetchedAnew) {
    offer(101, make_zip({{"tables/Config_Item.csv", "x"}}));
    start();
    ASSERT_TRUE(wait_for_box("游戏资源不完整"));
    versions = "AppVer,ResVer,ResUrl,AppUrl,Sha256\n";
    offer(101, make_zip({{"tables/new.txt", "101"}}));  // as it was before the disk spoilt it
    press();
    ASSERT_TRUE(ready());
    EXPECT_EQ(resource_files().read("tables/new.txt"), "101");
}

TEST_F(UpdateTest, TooOldAClientIsSentToTheNewOne) {
    std::string opened;
    set_browser([&](const std::string& url) { opened += url; });
    web.set_file("VerInf.csv", "AppVer,ResVer,ResUrl,AppUrl\n1.0.0,200,,https://new.example/\n");
    start();
    ASSERT_TRUE(wait_for_box("请下载新版本"));
    press();
    EXPECT_EQ(opened, "https://new.example/");
    press();  // he has closed the page too early
    EXPECT_EQ(opened, "https://new.example/https://new.example/");
    EXPECT_FALSE(wait_for([&] { return find("OptLGN"); }, 2));
}

/// The version file had nothing against this build at the start; the game server has.
TEST_F(UpdateTest, ClientThatTheGameServerFindsTooOldIsSentToTheNewOne) {
    LCSetUserCfgBool("AgreeQv", true, "");
    std::string opened;
    set_browser([&](const std::string& url) { opened = url; });
    servers.on([](const JxMsgLgnBlockCS&) { return JxMsgLgnBlockSC{.mRet = -3}; });
    start();
    const std::pair<std::string, std::string> kPages[] = {
        {"1.0.0,100,,https://ours.example/\n0.9,100,,https://other.example/\n", "https://ours.example/"},
        {"0.9,100,,https://other.example/\n1.0.0,100,x,\n", "https://other.example/"},
        {"", web.address() + "notice?channel=desk"},
    };
    for (const auto& [rows, page] : kPages) {
        web.set_file("VerInf.csv", "AppVer,ResVer,ResUrl,AppUrl\n" + rows);
        ASSERT_TRUE(tap("Adventure"));
        ASSERT_TRUE(wait_for_box("请下载最新版本"));
        press();
        ASSERT_TRUE(wait_for([&, before = sessions] { return sessions > before; }));
        EXPECT_EQ(opened, page);
    }
}
