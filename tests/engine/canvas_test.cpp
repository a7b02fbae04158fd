#include <gtest/gtest.h>

#include "base/files.h"
#include "base/log.h"
#include "engine/picture_file.h"
#include "engine/texture.h"
#include "engine/window.h"

using namespace std::string_literals;

namespace {

/// A frame of 100 × 100 pixels that a test paints and then looks at.
class CanvasTest : public testing::Test {
protected:
    Window window{"test", 100, 100};
    GlCanvas& canvas = window.begin(Color::hex(0x000000));

    Pixels result() {
        canvas.end();
        return window.read();
    }
    /// Counted like the canvas: upwards.
    static Color at(const Pixels& pixels, int x, int y) { return pixels.at(x, pixels.h - 1 - y); }

    static Picture halves(Insets insets = {}) {  // red on the left, clear on the right
        const auto texture = std::make_shared<Texture>(Pixels{2, 1, std::string("\xff\0\0\xff\0\0\0\0", 8)});
        return {texture, {0, 0, 2, 1}, {20, 10}, insets};
    }
};

constexpr Color kRed{255, 0, 0, 255}, kBlue{0, 0, 255, 255}, kBlack{0, 0, 0, 255};

}  // namespace

TEST_F(CanvasTest, ClipsLieInEachOther) {
    canvas.clip({10, 10, 50, 50});
    canvas.clip(halves(), {0, 0, 60, 100});  // leaves the left of it
    canvas.clip(halves(), {20, 0, 200, 200});
    canvas.fill({0, 0, 100, 100}, kRed);
    canvas.unclip();
    canvas.unclip();
    canvas.fill({0, 0, 100, 20}, kBlue);
    canvas.unclip();
    canvas.fill({90, 90, 10, 10}, kBlue);

    const Pixels seen = result();
    EXPECT_EQ(at(seen, 30, 40), kRed);
    EXPECT_EQ(at(seen, 15, 40), kBlack);  // outside the inner stencil
    EXPECT_EQ(at(seen, 55, 40), kBlack);  // outside the outer one
    EXPECT_EQ(at(seen, 30, 70), kBlack);  // outside the box
    EXPECT_EQ(at(seen, 55, 15), kBlue);
    EXPECT_EQ(at(seen, 5, 15), kBlack);
    EXPECT_EQ(at(seen, 95, 95), kBlue);
}

TEST_F(CanvasTest, MoreTexturesThanABatchHoldsKeepTheirOrder) {
    for (int i = 0; i < 20; ++i) {
        canvas.picture(halves(), {0, 0, 100, 100});
        canvas.fill({0, 0, 50, 2.5f * static_cast<float>(i + 1)}, kBlue);
    }
    const Pixels seen = result();
    EXPECT_EQ(at(seen, 20, 45), kBlue);
    EXPECT_EQ(at(seen, 20, 55), kRed);
}

TEST_F(CanvasTest, AGroundIsCutAndWhatItHoldsStaysInItsPlace) {
    std::string sky, soil;
    for (int row = 0; row < 100; ++row) sky += "\xff\0\0\xff"s, soil += "\0\0\xff\xff"s;
    const auto texture = std::make_shared<Texture>(Pixels{1, 200, sky + soil});
    canvas.picture({texture, {0, 0, 1, 200}, {100, 200}, {}, 0.25f}, {0, 0, 100, 100});
    const Pixels seen = result();
    EXPECT_EQ(at(seen, 50, 28), kRed);  // three quarters of what is seen: from 25 to 125 of the 200
    EXPECT_EQ(at(seen, 50, 22), kBlue);
}

TEST(Pictures, BrokenAndMissingOnesCostOneLineAndAStandIn) {
    has_picture("");  // whoever asks first reads the index
    const auto folder = std::filesystem::path(testing::TempDir()) / "pictures_test";
    write_file(folder / "pictures/pictures.csv",
               "name,page,x,y,w,h,width,height,left,top,right,bottom\n"
               "hero.png,page.png,1,0,1,1,40,50,1,2,3,4\nlost.png,nowhere.png,0,0,1,1,1,1,0,0,0,0\n");
    write_file(folder / "pictures/broken.png", "no picture");
    write_file(folder / "pictures/huge.png",
               std::string("\x89PNG\r\n\x1a\n\0\0\0\rIHDR\0\0\xff\xff\0\0\xff\xff\x08\x06\0\0\0", 29));
    ASSERT_TRUE(write_png(folder / "pictures/page.png", {2, 1, std::string("\xff\0\0\xff\0\0\xff\x80", 8)}));
    resource_files().add_folder(folder);
    const LogCapture log;
    reload_pictures();
    const int before = log.lines();  // of the page that isn't there

    EXPECT_EQ(find_picture("hero.png").size, (Size{40, 50}));
    EXPECT_EQ(find_picture("hero.png").insets.bottom, 4);
    EXPECT_EQ(read_pixels("hero.png").at(0, 0), (Color{0, 0, 255, 128}));
    EXPECT_FALSE(has_picture("nobody.png"));
    for (int i = 0; i < 2; ++i) {
        EXPECT_EQ(find_picture("nobody.png").size, (Size{64, 64}));
        EXPECT_TRUE(find_picture("broken.png"));
        EXPECT_TRUE(find_picture("huge.png"));
        EXPECT_TRUE(find_picture("lost.png"));
    }
    EXPECT_EQ(before, 1);
    EXPECT_EQ(log.lines(), 4);
    resource_files().remove_folder(folder);
}

TEST(Pictures, SmallOnesShareATextureThatSurvivesItsWindow) {
    has_picture("");  // whoever asks first reads the index
    const auto folder = std::filesystem::path(testing::TempDir()) / "sheet_test";
    write_file(folder / "pictures/pictures.csv",
               "name,page,x,y,w,h,width,height,left,top,right,bottom\n"
               "red.png,page.png,0,0,1,1,10,10,0,0,0,0\nblue.png,page.png,1,0,1,1,10,10,0,0,0,0\n"
               "green.png,page.png,2,0,1,1,10,10,0,0,0,0\n");
    ASSERT_TRUE(
        write_png(folder / "pictures/page.png", {3, 1, std::string("\xff\0\0\xff\0\0\xff\xff\0\xff\0\xff", 12)}));
    resource_files().add_folder(folder);
    reload_pictures();

    Picture left = find_picture("red.png"), right = find_picture("blue.png");
    const auto seen = [&] {
        Window window("test", 100, 100);
        GlCanvas& canvas = window.begin(Color::hex(0x000000));
        canvas.picture(left, {0, 0, 50, 50});
        canvas.picture(right, {50, 0, 50, 50});
        canvas.end();
        const Pixels pixels = window.read();
        return std::pair(pixels.at(1, 98), pixels.at(51, 98));
    };
    EXPECT_EQ(left.texture, right.texture);
    EXPECT_EQ(seen(), std::pair(kRed, kBlue));
    EXPECT_EQ(seen(), std::pair(kRed, kBlue));  // in a new window

    left = {};
    drop_unused_pictures();
    end_picture_frame();
    left = find_picture("green.png");  // takes the room of the red one
    EXPECT_EQ(seen(), std::pair(Color{0, 255, 0, 255}, kBlue));
    resource_files().remove_folder(folder);
}
