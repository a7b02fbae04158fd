/*
 * Gathers what the walks find and prints it, with verdicts that main turns into its exit code.
 * begin_size has to come first in each walk: it sets the size that faults name and appends the
 * entry that add_memory raises. Costs are kept by screen name alone, so walks at different sizes
 * merge into one entry. The printing methods change nothing and can follow one another.
 */
#include "report.h"

#include <algorithm>
#include <cstdio>

#include "base/files.h"

namespace {

constexpr double kMostFrames = 1;  // of plain work, to build a screen and to draw it for the first time
constexpr int kMostDrawCalls = 60;
constexpr long kMostMemory = 230, kMostGrowth = 10;  // MiB

constexpr std::string_view kHead = R"(<!doctype html><meta charset="utf-8"><title>Tour</title>
<style>
body { display: flex; flex-wrap: wrap; gap: 16px; background: #17112a; color: #fff3d8; font: 16px sans-serif }
h2 { width: 100%; margin: 0 } figure { margin: 0; text-align: center } img { width: 270px }
</style>
)";

}  // namespace

void Report::begin_size(const std::string& size) {
    // Three walks at one size leave three entries, which print_memory can compare; a new size
    // starts the list again.
    if (size_ != size) most_memory_.clear();  // another shape needs another amount: that is no growth
    size_ = size;
    most_memory_.push_back(0);
    page_ += "<h2>" + size + "</h2>\n";
}

void Report::add_fault(const std::string& screen, const std::string& fault) {
    // Only the fault's text decides whether it is known, so the same text on another screen or at
    // another size is dropped and not counted.
    if (known_.insert(fault).second) faults_ += "FAULT " + screen + " (" + size_ + "): " + fault + "\n";
}

void Report::add_cost(const std::string& screen, Cost cost) {
    // emplace leaves an existing entry alone; a new one is merged with itself below, which changes
    // nothing.
    Cost& known = costs_.emplace(screen, cost).first->second;
    // Each field is merged by itself, times to the lowest and counts to the highest: 12 ms with 40
    // draw calls and 9 ms with 44 become 9 ms with 44. So the times of one entry may come from
    // different walks.
    known = {std::min(known.seconds, cost.seconds), std::min(known.drawing, cost.drawing),
             std::min(known.plain, cost.plain),     std::max(known.draw_calls, cost.draw_calls),
             std::max(known.painted, cost.painted), known.moves || cost.moves};
}

void Report::add_picture(const std::string& screen, const std::string& file) {
    page_ += "<figure><img src=\"" + file + "\"><figcaption>" + screen + "</figcaption></figure>\n";
}

void Report::print_costs() const {
    for (const auto& [screen, cost] : costs_) {
        std::printf("%-36s %6.1f ms %4d draw calls  painted %4.1f times  %s%s\n", screen.c_str(), cost.seconds * 1000,
                    cost.draw_calls, cost.painted, cost.moves ? "moves" : "rests",
                    cost.draw_calls > kMostDrawCalls ? "   TOO MANY" : "");
    }
    print_memory();
}

bool Report::print_figures() const {
    // Without screens there is nothing to judge, and max_element below would return an end that
    // can't be read.
    if (costs_.empty()) return false;
    // Measured against plain work, the limit means the same on a fast and a slow machine: 6 ms
    // beside 8 ms gives 0.75. This needs walks with compares set, since plain is 0 otherwise.
    const auto building = [](const auto& one) { return one.second.seconds / one.second.plain; };
    const auto drawing = [](const auto& one) { return one.second.drawing / one.second.plain; };
    const auto print_slowest = [&](const char* name, auto frames) {
        const auto& slowest = *std::ranges::max_element(costs_, {}, frames);
        const bool holds = frames(slowest) <= kMostFrames;
        std::printf("%-44s %7.3f x   limit %5.2f x   %8.3f ms   %s%s\n", name, frames(slowest), kMostFrames,
                    frames(slowest) * slowest.second.plain * 1000, slowest.first.c_str(), holds ? "" : "   TOO SLOW");
        return holds;
    };
    const bool built = print_slowest("the slowest screen to build / one frame", building);
    const bool drawn = print_slowest("the slowest first drawing / one frame", drawing);
    const auto& fullest = *std::ranges::max_element(costs_, {}, [](const auto& one) { return one.second.draw_calls; });
    const int calls = fullest.second.draw_calls;
    std::printf("%-44s %7d     limit %5d     %11s   %s%s\n", "the most draw calls of a screen", calls, kMostDrawCalls,
                "", fullest.first.c_str(), calls <= kMostDrawCalls ? "" : "   TOO MANY");
    // The lines above name only the worst screen for each limit; here every screen that breaks one
    // is listed.
    for (const auto& one : costs_) {
        const Cost& cost = one.second;
        if (std::max(building(one), drawing(one)) <= kMostFrames && cost.draw_calls <= kMostDrawCalls) continue;
        std::printf("    %-40s built in %5.1f ms, drawn in %5.1f ms, %4d draw calls\n", one.first.c_str(),
                    cost.seconds * 1000, cost.drawing * 1000, cost.draw_calls);
    }
    // Called before the verdict is formed, as && would skip its lines once an earlier limit had
    // failed.
    const bool lean = print_memory();
    return built && drawn && calls <= kMostDrawCalls && lean;
}

bool Report::print_memory() const {
    const auto print = [](const char* name, long mebibytes, long limit) {
        std::printf("%-44s %7ld MiB limit %3ld MiB%s\n", name, mebibytes, limit,
                    mebibytes < limit ? "" : "   TOO MUCH");
        // The limit itself already fails here: 230 MiB is too much, whereas 60 draw calls still
        // hold.
        return mebibytes < limit;
    };
    if (most_memory_.empty()) return true;
    const bool small = print("the most memory after a feature's screens", most_memory_.front(), kMostMemory);
    if (most_memory_.size() == 1) return small;
    // Only the first two walks are compared: 200 and then 206 MiB is a growth of 6. print stands
    // before small so that its line appears even if the first check failed.
    return print("what a second tour adds to it", most_memory_[1] - most_memory_[0], kMostGrowth) && small;
}

bool Report::print_faults() const {
    std::printf("%s%zu screens, %zu faults\n", faults_.c_str(), costs_.size(), known_.size());
    return known_.empty();
}

void Report::write_page(const std::filesystem::path& file) const { write_file(file, std::string(kHead) + page_); }
