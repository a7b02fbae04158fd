// Plays the client without a screen and looks at every screen that it gets to.

#include <cstdio>
#include <cstdlib>

#include "base/text.h"
#include "ordeal.h"
#include "tests/unseen.h"
#include "walk.h"

namespace {

constexpr auto kUsage = R"(tourist FOLDER [WIDTHxHEIGHT …]    saves a picture of each screen, and tells costs and faults
tourist --faults [WIDTHxHEIGHT …]  the same without drawing
tourist --figures                  the slowest screen and the most draw calls, against their limits
tourist --wrong                    an eighth of the screens against the wrong server; with SEEDS=1-5, all of them
tourist --late                     whether prices hold that are paid too late, on as many; with SEEDS=1, on all
tourist --open                     whether a window that was left open says what a fresh one says; the same
ONLY=city,tavern keeps to visits with these in their names; SHARE=2/4 takes the second quarter of them.
LOG=1 prints the client's log.
)";

constexpr int kRounds = 3;  // of which the quickest counts for a figure

// SHARE counts from one: 2/4 sets share to 2 and shares to 4. A variable that isn't set leaves the
// defaults of Walk.
Walk everybodys_wish() {
    Walk wish;
    const std::string_view only = std::getenv("ONLY") ? std::getenv("ONLY") : "";
    for (const std::string_view piece : string_split(only, ',')) wish.only.emplace_back(piece);
    if (const char* share = std::getenv("SHARE")) std::sscanf(share, "%zu/%zu", &wish.share, &wish.shares);
    return wish;
}

// All rounds go into one report at one size, so its costs keep the quickest round and its memory
// list gets an entry for each. With compares set, every look also times a frame of plain work, by
// which print_figures divides.
bool measure() {
    Walk wish = everybodys_wish();
    wish.width = 1080, wish.height = 1920, wish.seeks_leftovers = false, wish.compares = true;
    Report report;
    for (int round = 0; round < kRounds; ++round) walk(wish, report);
    return report.print_figures();
}

}  // namespace

int main(int count, char** arguments) {
    if (count < 2) return std::fputs(kUsage, stderr), 2;
    work_unseen();
    const std::string_view first = arguments[1];
    // These modes are matched first, because further down any other word that begins with a dash
    // only earns the usage text.
    if (first == "--figures") return measure() ? 0 : 1;
    if (first == "--late") return pays_as_shown(everybodys_wish()) ? 0 : 1;
    if (first == "--open") return shows_what_is_true(everybodys_wish()) ? 0 : 1;
    if (first == "--wrong") return survives_wrong_server(everybodys_wish()) ? 0 : 1;

    Walk wish = everybodys_wish();
    // With --faults the folder stays empty, and by that the walk knows to save no pictures, and no
    // page is written below.
    if (first != "--faults") {
        if (first.starts_with("-")) return std::fputs(kUsage, stderr), 2;
        wish.folder = first;
    }
    std::vector<std::string> sizes(arguments + 2, arguments + count);
    if (sizes.empty()) sizes = {wish.size()};
    Report report;
    for (const std::string& size : sizes) {
        if (std::sscanf(size.c_str(), "%dx%d", &wish.width, &wish.height) != 2) return std::fputs(kUsage, stderr), 2;
        // For 1080x1920 both products are 17280, so leftovers are sought; 1080x2400 gives 17280
        // against 21600 and skips them.
        wish.seeks_leftovers = wish.width * 16 == wish.height * 9;  // they are the same on screens of every shape
        walk(wish, report);
    }
    report.print_costs();
    if (!wish.folder.empty()) report.write_page(wish.folder / "index.html");
    // The exit code is 0 without faults, 1 with some, and 2 where the arguments can't be read.
    return report.print_faults() ? 0 : 1;
}
