#include "engine/skeleton.h"

#include <gtest/gtest.h>

#include "base/clock.h"
#include "base/log.h"
#include "engine/node_tree.h"

namespace {

/// Plays a rig and writes down what it tells.
struct Player {
    NodeTree tree;
    Skeleton& skeleton;
    std::string told;

    explicit Player(std::string_view rig)
        : skeleton(tree.root().add(make_node<Skeleton>(rig.empty() ? nullptr : read_rig(rig, "test"), "test"))) {
        skeleton.on_cue([this](const std::string& cue) { told += cue + " "; });
        skeleton.on_complete([this](const std::string& animation) { told += "<" + animation + "> "; });
    }
    std::string after(double seconds) {
        told.clear();
        tree.tick(seconds);
        NodeTree::end_frame();
        return told;
    }
};

constexpr auto kRig = R"({"parts": [{"name": "a"}], "animations": {
    "open|chufa*": {"length": 1, "cues": {"next": 0.5, "boom": 0.2}},
    "spin": {"length": 0.5, "cues": {"round": 0}}, "still": {"length": 1e-30}}})";

}  // namespace

TEST(Skeleton, CuesAndEndsComeOnceAndInOrder) {
    Player player(kRig);
    player.skeleton.setAnimation(0, "chufa2", false);
    player.skeleton.addAnimation(0, "spin", true);
    EXPECT_EQ(player.after(0.1), "next1 next2 ");  // it has none of its own, and somebody may wait for them
    EXPECT_EQ(player.after(0.5), "boom next ");
    EXPECT_EQ(player.after(1.0), "<chufa2> round <spin> round ");
    player.skeleton.pause();
    EXPECT_EQ(player.after(5), "");
    player.skeleton.resume();
    EXPECT_EQ(player.after(1.05), "<spin> round <spin> round ");
}

TEST(Skeleton, NobodyWaitsForWhatIsMissing) {
    for (const char* rig : {"", kRig, "{}"}) {
        const LogCapture log;
        Player player(rig);
        player.skeleton.setAnimation(0, "unknown", true);
        EXPECT_EQ(player.after(0.01), "next1 next2 next <unknown> ");
        EXPECT_EQ(player.after(1), "");
        EXPECT_LE(log.lines(), 1);
    }
    Player player(kRig);
    player.skeleton.setAnimation(0, "still", true);
    EXPECT_EQ(player.after(1), "<still> ");

    static int runs = 0;  // a name is missed aloud only once
    const std::string name = "nobody/drew/this" + std::to_string(++runs);
    const LogCapture log;
    EXPECT_EQ(NtfCreateAtlasOf(name), nullptr);
    EXPECT_TRUE(log.has("lostAtlas = " + name));
}

TEST(Skeleton, DecorationRestsTogether) {
    constexpr auto kGlint =
        R"({"parts": [{"name": "a"}], "animations": {"glint": {"length": 4, "cues": {"rest": 1}}}})";
    Player early(kGlint), late(kGlint);
    const auto after = [&](double seconds) {
        game_clock().step(seconds);
        return early.after(seconds) + "| " + late.after(seconds);
    };
    game_clock() = {};
    early.skeleton.setAnimation(0, "glint", true);
    EXPECT_EQ(after(1.5), "rest | ");
    late.skeleton.set_speed(0.9f);
    late.skeleton.setAnimation(0, "glint", true);
    EXPECT_EQ(after(2.4), "| rest ");
    EXPECT_EQ(after(0.2), "<glint> | <glint> ");
    EXPECT_EQ(after(3.8), "rest | rest ");
    EXPECT_EQ(after(0.2), "<glint> | <glint> ");
}

TEST(Skeleton, HandlersMayDoAnything) {
    Player player(kRig);
    Skeleton& skeleton = player.skeleton;
    int opened = 0;
    skeleton.on_cue([&](const std::string& cue) {
        if (cue != "boom") return;
        ++opened;
        skeleton.on_cue(nullptr);
        skeleton.setAnimation(0, "spin", false);
    });
    skeleton.setAnimation(0, "open", false);
    EXPECT_EQ(player.after(1), "");
    EXPECT_EQ(opened, 1);
    skeleton.on_complete([&](const std::string&) { skeleton.remove(); });
    player.after(1);
    EXPECT_TRUE(player.tree.root().children().empty());

    Skeleton& once = player.tree.root().add(make_node<Skeleton>(read_rig(kRig, "test"), "test"));
    once.remove_at_end();
    once.setAnimation(0, "open", false);
    for (int i = 0; i < 70; ++i) player.after(1 / 60.);
    EXPECT_TRUE(player.tree.root().children().empty());
}

TEST(Skeleton, ABrokenRigKeepsWhatIsSound) {
    const LogCapture log;
    const auto rig = read_rig(R"({"parts": [{"name": "a", "in": "a"}, 5, {"name": "b", "in": "a"}],
        "animations": {"x": {"length": 1e99, "parts": {"nobody": {}, "b": {"wink": [[0, 1]], "at": [[], [1, 5], 7, "x"]}}}}})",
                              "test");
    ASSERT_TRUE(rig);
    EXPECT_EQ(rig->parts[2].in, 0);
    ASSERT_TRUE(rig->find("x"));
    EXPECT_EQ(rig->find("x")->moves.size(), 1u);
    EXPECT_EQ(log.lines(), 3);
    EXPECT_EQ(read_rig("{", "test"), nullptr);
}
