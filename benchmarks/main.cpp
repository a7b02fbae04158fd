#include <algorithm>
#include <cstdio>
#include <vector>

#include "base/log.h"
#include "bench.h"
#include "plain_work.h"

namespace {

struct Figure {
    std::string name;
    double limit;
    std::function<void()> ours, baseline;
    std::function<int()> count;  // in their place
};

std::vector<Figure>& figures() {
    static std::vector<Figure> all;
    return all;
}

double seconds_of(const std::function<void()>& work) {
    const double begin = thread_seconds();
    work();
    return thread_seconds() - begin;
}

struct Times {
    double ours, baseline;
    double ratio() const { return ours / baseline; }
};

Times one_round(const Figure& figure) {
    double ours = 1e9, baseline = 1e9, spent = 0;
    for (int calls = 0; calls < 5 || (spent < 1 && calls < 500); ++calls) {
        const double one = seconds_of(figure.ours), other = seconds_of(figure.baseline);
        ours = std::min(ours, one);
        baseline = std::min(baseline, other);
        spent += one + other;
    }
    return {ours, baseline};
}

/// A machine that is busy for a second spoils a round, so the best one counts, and a figure beyond its limit gets more.
bool measure(const Figure& figure) {
    constexpr int kLeastRounds = 2, kMostRounds = 6;
    figure.ours();
    figure.baseline();
    Times best = one_round(figure);
    for (int round = 1; round < (best.ratio() <= figure.limit ? kLeastRounds : kMostRounds); ++round) {
        best = std::ranges::min(best, one_round(figure), {}, &Times::ratio);
    }
    const double ours = best.ours, ratio = best.ratio();
    std::printf("%-44s %7.3f x   limit %5.2f x   %8.3f ms%s\n", figure.name.c_str(), ratio, figure.limit, ours * 1000,
                ratio <= figure.limit ? "" : "   TOO SLOW");
    std::fflush(stdout);
    return ratio <= figure.limit;
}

bool count_up(const Figure& figure) {
    const int count = figure.count();
    const bool holds = count <= figure.limit;
    std::printf("%-44s %7d     limit %5.0f%s\n", figure.name.c_str(), count, figure.limit, holds ? "" : "   TOO MANY");
    return holds;
}

}  // namespace

bool add_count(std::string name, int limit, std::function<int()> count) {
    figures().push_back({std::move(name), static_cast<double>(limit), {}, {}, std::move(count)});
    return true;
}

bool add_figure(std::string name, double limit, std::function<void()> ours, std::function<void()> baseline) {
    figures().push_back({std::move(name), limit, std::move(ours), std::move(baseline), {}});
    return true;
}

int main(int count, char** arguments) {
    std::ranges::sort(figures(), {}, &Figure::name);
    bool all_hold = true;
    for (const Figure& figure : figures()) {
        const LogCapture log;  // thousands of lines would bury the figures, and writing them takes time
        const auto asked = [&](const char* part) { return figure.name.find(part) != std::string::npos; };
        if (count == 1 || std::any_of(arguments + 1, arguments + count, asked))
            all_hold &= figure.count ? count_up(figure) : measure(figure);
    }
    return all_hold ? 0 : 1;
}
