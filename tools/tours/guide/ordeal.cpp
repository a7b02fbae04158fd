#include "ordeal.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <csignal>
#include <cstdio>
#include <cstdlib>

namespace {

constexpr rlim_t kHangsAfter = 40;  // seconds of the processor, so a busy machine changes nothing

[[noreturn]] void undergo(const std::string& visit, int seed) {
    const rlimit patience{kHangsAfter, 2 * kHangsAfter};
    setrlimit(RLIMIT_CPU, &patience);
    std::signal(SIGXCPU, [](int) { std::raise(SIGSEGV); });  // a sanitizer then tells where it hangs
    Report report;
    walk_with_wrong_server(visit, static_cast<uint64_t>(seed), report);
    std::fputs(report.faults().c_str(), stdout);
    std::fflush(stdout);
    std::_Exit(report.faults().empty() ? 0 : 1);
}

bool survives(const std::string& visit, int seed) {
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) undergo(visit, seed);
    int status = 0;
    if (child > 0 && waitpid(child, &status, 0) == child && status == 0) return true;
    std::printf("FAILED ONLY=%s SEEDS=%d\n", visit.c_str(), seed);
    return false;
}

}  // namespace

bool survives_wrong_server(const Walk& wish) {
    const char* seeds = std::getenv("SEEDS");
    int first = 1, last = 1, runs = 0, failed = 0;
    if (seeds && std::sscanf(seeds, "%d-%d", &first, &last) == 1) last = first;

    int share = 1, shares = 1, number = 0;
    if (const char* wanted = std::getenv("SHARE")) std::sscanf(wanted, "%d/%d", &share, &shares);

    for (int seed = first; seed <= last; ++seed) {
        for (auto [file, visits] : wanted_visits(wish)) {
            if (!seeds) visits.resize(1);
            for (const std::string& visit : visits) {
                if (number++ % std::max(1, shares) + 1 != share) continue;
                ++runs;
                if (!survives(visit, seed)) ++failed;
            }
        }
    }
    std::printf("%d visits, %d failed\n", runs, failed);
    return runs > 0 && failed == 0;
}
