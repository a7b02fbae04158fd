#include <gtest/gtest.h>

#include <filesystem>
#include <fstream>

#include "base/csv.h"
#include "base/files.h"
#include "pages.h"
#include "paint.h"
#include "recipes.h"
#include "shapes.h"
#include "wanted.h"

/// A folder with one shape, an even colour, and whatever recipes a test writes.
class Painter : public testing::Test {
protected:
    Painter() {
        std::filesystem::remove_all(folder_);
        std::filesystem::create_directories(folder_ / "shapes");
        write("shapes/plain.svg", R"(<rect width="{w}" height="{h}" fill="{colour}"/>)");
        colours_.set("red", "#ff0000");
        colours_.set("blue", "#0000ff");
    }
    ~Painter() override { std::filesystem::remove_all(folder_); }

    void write(const std::string& name, const std::string& text) { std::ofstream(folder_ / name) << text; }

    std::vector<Picture> read() {
        const Marks marks(folder_ / "none.json");
        const Shapes shapes(folder_ / "shapes", marks);
        return Recipes(folder_, folder_, colours_).read(shapes, faults_);
    }
    int paint() { return paint_pages(read(), folder_ / "out", faults_); }

    /// The colour in the middle of a painted picture, as the client finds it.
    std::string colour_of(const std::string& name) {
        JexCsvUtil index;
        const int rows = index.LoadCsvBuffer(read_file(folder_ / "out/pictures.csv"));
        for (int i = 0; i < rows; ++i) {
            const CsvRow row = index.row(i);
            if (row.text("name") != name) continue;
            const Pixels page = read_png(folder_ / "out" / row.text("page"));
            const uint8_t* pixel = page.row(row.integer("y") + row.integer("h") / 2) +
                                   static_cast<size_t>(row.integer("x") + row.integer("w") / 2) * 4;
            return pixel[0] > 200 ? "red" : pixel[2] > 200 ? "blue" : "other";
        }
        return "none";
    }

    std::filesystem::path folder_ = std::filesystem::temp_directory_path() / ("painter-" + std::to_string(getpid()));
    Values colours_;
    std::set<std::string> faults_;
};

TEST_F(Painter, PaintsOnlyWhatChangedAndKeepsTheRestInItsPlace) {
    std::filesystem::create_directories(folder_ / "out");
    write("a.txt", "page kit\na.png plain 40x40 colour={red}\nb.png plain 30x30 colour={blue}\n");
    EXPECT_EQ(paint(), 2);
    EXPECT_EQ(paint(), 0);

    // A higher picture pushes the others to new places; they are taken over, not painted.
    write(
        "a.txt",
        "page kit\na.png plain 40x40 colour={red}\nb.png plain 30x30 colour={blue}\nc.png plain 90x90 colour={red}\n");
    EXPECT_EQ(paint(), 1);
    EXPECT_EQ(colour_of("a.png"), "red");
    EXPECT_EQ(colour_of("b.png"), "blue");
    EXPECT_EQ(colour_of("c.png"), "red");

    // Pages on which nothing changed aren't written again.
    write("b.txt", "page other\nd.png plain 40x40 colour={red}\n");
    const auto written = std::filesystem::last_write_time(folder_ / "out/kit1.png");
    EXPECT_EQ(paint(), 0);
    EXPECT_EQ(colour_of("d.png"), "red");
    EXPECT_EQ(std::filesystem::last_write_time(folder_ / "out/kit1.png"), written);
}

TEST_F(Painter, FamiliesAndTables) {
    write("a.txt",
          "page kit\n"
          "one/{c:red,blue}{n:08..10}.png plain {n*2}x4 colour={at(ci, red, blue)}\n"
          "two/{id}.png plain 8x8 colour={of(colour)} page={side} @units\n"
          "one/red08.png plain 99x99 colour={red}\n");
    write("units.csv", "# a note\nid,colour,side\n7,blue,own\n9,red,foe\n");
    const auto pictures = read();
    ASSERT_EQ(pictures.size(), 8u);
    EXPECT_EQ(pictures[0].name, "one/red08.png");
    EXPECT_EQ(pictures[0].width, 16);  // the first line that gives a name wins
    EXPECT_EQ(pictures[5].name, "one/blue10.png");
    EXPECT_NE(pictures[5].svg.find("#0000ff"), std::string::npos);
    EXPECT_EQ(pictures[7].name, "two/9.png");
    EXPECT_EQ(pictures[7].page, "foe");
    EXPECT_TRUE(faults_.empty()) << *faults_.begin();
}

TEST_F(Painter, TellsWhereSomethingIsNamedThatNobodyPaints) {
    write("a.txt", "pub/library.png plain 4x4 colour={red}\n");
    write("shapes/pub.json", R"({"widgets": [
        {"picture": "pub/library.png"}, {"picture": "pub/libary.png"}]})");
    write("shapes/broken.json", "{\n\"a\": 1\n\"b\": 2}");
    seek_unpainted(folder_ / "shapes", read(), faults_);
    ASSERT_EQ(faults_.size(), 2u);
    EXPECT_NE(faults_.begin()->find("broken.json: line 3, column 3: "), std::string::npos) << *faults_.begin();
    EXPECT_EQ(*faults_.rbegin(),
              (folder_ / "shapes/pub.json").string() + ":2: nothing paints 'pub/libary.png'. Is it 'pub/library.png'?");
}

TEST_F(Painter, ShapesRepeatNestAndTellWhatIsWrong) {
    write(
        "shapes/row.svg",
        R"(<:default gap="{w/4}"/><:each i="1..3"><:if test="{i != 2}"><:plain w="{gap*i}" h="1" colour="{light(blue, 0.5)}"/></:if></:each>)");
    write("shapes/room.svg", R"(<:default top="0.5" hold="{top/2}"/><:plain w="{w}" h="{h}" colour="{red}"/>)");
    write("b.txt", "r.png room 4x4\ns.png room 4x4 hold=1\n");
    write("a.txt", "x.png row 40x4\ny.png plain 4x4 colour={purpel}\nz.png circle 4x4\n");
    const auto pictures = read();
    EXPECT_EQ(pictures[3].hold, "0.25");  // a default of the shape, as the next of its recipe
    EXPECT_EQ(pictures[4].hold, "1");
    EXPECT_EQ(pictures[0].svg,
              "<rect width=\"10\" height=\"1\" fill=\"#8080ff\"/><rect width=\"30\" height=\"1\" fill=\"#8080ff\"/>");
    const std::string file = folder_ / "a.txt";
    EXPECT_EQ(faults_, (std::set<std::string>{file + ":2, y.png: nothing is called 'purpel'",
                                              file + ":3, z.png: there is no shape 'circle'"}));
}
