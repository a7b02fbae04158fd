#include "device/download.h"

#include <gtest/gtest.h>

#include "base/json.h"
#include "base/log.h"
#include "device/archive.h"
#include "device/client_files.h"
#include "device/installed.h"
#include "device/package_list.h"
#include "device_test.h"
#include "make_zip.h"
#include "standin/web.h"

namespace {

class Downloads : public testing::Test {
protected:
    /// Downloads these files and gives what was heard: "3:101" for version 101 installed.
    std::string run(const std::vector<PackageFile>& files) {
        std::string heard;
        bool ended = false;
        JexDwnResThrd thread;
        for (PackageFile file : files) {
            file.url = web.address() + "files/" + file.url;
            thread.AddDwnItemZip(file);
        }
        thread.AttachHandler([&](int event, int value, const std::string&) {
            if (event == VALT_REF_VERS || event == VALT_ERR_CODE)
                heard += std::to_string(event) + ":" + std::to_string(value) + " ";
            ended = event == VALT_ERR_CODE || (event == VALT_DOWN_LOAD && value == 0);
        });
        thread.StartDownLoad();
        EXPECT_TRUE(let_work_until([&] { return ended; }));
        return heard;
    }

    const TestStorage storage;
    WebService web;
    LogCapture log;
};

}  // namespace

TEST_F(Downloads, HighestVersionWinsWhateverTheOrder) {
    web.set_file("a.zip", make_zip({{"tables/hero.csv", "from 103"}}));
    web.set_file("b.zip", make_zip({{"tables/hero.csv", "from 102"}, {"tables/other.csv", "x"}}));
    EXPECT_EQ(run({{103, "a.zip"}, {102, "b.zip"}}), "3:102 3:103 ");
    EXPECT_EQ(resource_files().read("tables/hero.csv"), "from 103");
    EXPECT_EQ(resource_files().read("tables/other.csv"), "x");
    storage.restart();
    open_installed_packages();
    EXPECT_EQ(resource_files().read("tables/hero.csv"), "from 103");
}

TEST_F(Downloads, BadPackagesAreRefusedAndTheOldOneStays) {
    const std::string good = make_zip({{"tables/part.csv", "good"}});
    web.set_file("part.zip", good);
    ASSERT_EQ(run({{0, "part.zip", sha256(good), good.size()}}), "3:0 ");

    const std::vector<std::pair<const char*, std::string>> bad = {
        {"leads out", make_zip({{"tables/part.csv", "bad"}, {"../../evil.csv", "bad"}})},
        {"absolute", make_zip({{"/tmp/castle-evil.csv", "bad"}})},
        {"link", make_zip({{"tables", "/etc", true}, {"tables/part.csv", "bad"}})},
        {"cut off", good.substr(0, good.size() / 2)},
        {"no zip", "<html>404</html>"},
        {"empty", ""},
    };
    for (const auto& [what, content] : bad) {
        web.set_file("part.zip", content);
        EXPECT_EQ(run({{0, "part.zip"}}), "4:1 ") << what;
    }
    web.set_file("part.zip", make_zip({{"tables/part.csv", "bad"}}));
    EXPECT_EQ(run({{0, "part.zip", sha256(good)}}), "4:1 ");
    EXPECT_EQ(run({{0, "part.zip", "", 7}}), "4:1 ");
    EXPECT_EQ(run({{0, "missing.zip"}}), "4:1 ");
    EXPECT_EQ(resource_files().read("tables/part.csv"), "good");
}

TEST_F(Downloads, PartsArriveWhileThePlayerPlays) {
    web.set_file("one.zip", make_zip({{"one.txt", "1"}}));
    web.set_file("two.res.zip", make_zip({{"two.txt", "2"}}));
    const std::string at = web.address() + "files/";
    const std::string list = "Name,Wait,Url\nFirst,1," + at + "login.zip\nTwo,0," + at + "two.res.zip\nOne,-1," + at +
                             "one.zip\nTwo again,0," + at + "two.res.zip\n";
    {
        QvPckDwnMgr packages;
        packages.parse_base_pack_inf(list);
        ASSERT_EQ(packages.get_down_list().size(), 2u);  // one entry a part, although the list names one twice
        EXPECT_EQ(packages.get_down_list()[0].mfile, "one");
        EXPECT_EQ(packages.get_login_list().size(), 1u);
        packages.start_dwn_thread(30);
        packages.update(29);
        packages.update(1.5);
        EXPECT_TRUE(let_work_until([&] { return packages.get_local_list().size() == 2; })) << log.text();
        EXPECT_FALSE(packages.has_down_list());
        EXPECT_EQ(resource_files().read("two.txt"), "2");
    }
    QvPckDwnMgr next_start;
    next_start.parse_base_pack_inf(list);
    EXPECT_FALSE(next_start.has_down_list());
    EXPECT_FALSE(next_start.parse_base_pack_inf("<html>Bad gateway</html>"));
    EXPECT_EQ(next_start.get_local_list().size(), 2u);
    next_start.parse_base_pack_inf("Name,Wait,Url\n");  // nothing is offered any more, so nothing is remembered
    EXPECT_EQ(read_stored("MyPackInf.jsn"), "[]");
}

TEST_F(Downloads, APackageThatStaysBrokenKeepsNoOtherAwayAndIsAskedForEverMoreSeldom) {
    web.set_file("bad.zip", "no zip");
    web.set_file("good.zip", make_zip({{"good.txt", "1"}}));
    const std::string at = web.address() + "files/";
    QvPckDwnMgr packages;
    packages.parse_base_pack_inf("Name,Wait,Url\nBad,-1," + at + "bad.zip\nGood,0," + at + "good.zip\n");
    const auto has_failed = [&](int times) {
        return let_work_until([&] { return packages.get_pack_inf("bad")->failures == times; });
    };
    packages.start_dwn_thread(0);
    packages.update(0.1);
    ASSERT_TRUE(has_failed(1));
    packages.update(31);
    ASSERT_TRUE(has_failed(2));
    EXPECT_EQ(resource_files().read("good.txt"), "1");
    packages.update(59);
    EXPECT_EQ(web.asked("bad.zip").size(), 2u);
    packages.update(2);
    EXPECT_TRUE(has_failed(3));
}

TEST_F(Downloads, TheOnlyPackageThatIsMissingIsAskedForAgainAfterHalfAMinute) {
    web.set_file("part.zip", "no zip");
    QvPckDwnMgr packages;
    packages.parse_base_pack_inf("Name,Wait,Url\nPart,0," + web.address() + "files/part.zip\n");
    packages.start_dwn_thread(0);
    packages.update(0.1);
    ASSERT_TRUE(let_work_until([&] { return packages.get_pack_inf("part")->failures == 1; }));
    web.set_file("part.zip", make_zip({{"part.txt", "1"}}));
    packages.update(31);
    EXPECT_TRUE(let_work_until([&] { return !packages.has_down_list(); }));
}

TEST_F(Downloads, AFewBytesDontMakeThousandsOfFolders) {
    std::string deep;
    for (int i = 0; i < 50; ++i) deep += "a/";
    write_file(storage.folder / "zip", make_zip({{deep + "x", "1"}}));
    const auto unpack = [&](int folders) {
        return unpack_archive(storage.folder / "zip", storage.folder / std::to_string(folders),
                              [](double) { return true; }, {.folders = folders});
    };
    EXPECT_EQ(unpack(50), "");
    EXPECT_EQ(unpack(49), "too many folders");
}

TEST_F(Downloads, PackagesThatAPowerCutHasEmptiedAreFetchedAnew) {
    web.set_file("part.zip", make_zip({{"part.txt", "new"}}));
    web.set_file("101.zip", make_zip({{"hero.txt", "101"}}));
    web.set_file("102.zip", make_zip({{"hero.txt", "102"}}));
    ASSERT_EQ(run({{0, "part.zip"}, {101, "101.zip"}, {102, "102.zip"}}), "3:0 3:101 3:102 ");
    write_stored(kInstalledVersion, "102");
    const auto start_again = [&] {
        storage.restart();
        open_client_files();
        return resource_files().read("part.txt") + resource_files().read("hero.txt") + read_stored(kInstalledVersion);
    };
    EXPECT_EQ(start_again(), "new102102");
    write_file(storage.folder / "packages/version-101/hero.txt", "");
    EXPECT_EQ(start_again(), "new");
    write_file(storage.folder / "packages/part-part/part.txt", "");
    EXPECT_EQ(start_again(), "");
}

TEST_F(Downloads, WhatAnotherBuildHasFetchedHidesNothingOfThisOne) {
    web.set_file("town.zip", make_zip({{"town.txt", "old"}}));
    web.set_file("101.zip", make_zip({{"hero.txt", "old"}}));
    ASSERT_EQ(run({{0, "town.zip"}, {101, "101.zip"}}), "3:0 3:101 ");
    write_stored("MyPackInf.jsn", R"([{"mfile": "town"}])");
    EXPECT_EQ(QvPckDwnMgr().get_local_list().size(), 1u);

    write_stored("packages/build.txt", "0.9.0");
    open_installed_packages();
    EXPECT_EQ(resource_files().read("town.txt") + resource_files().read("hero.txt"), "");
    EXPECT_TRUE(QvPckDwnMgr().get_local_list().empty());  // so it is fetched anew
}
