/*
 * Forks a child for each chosen visit while the parent's client stands in the hall, and counts the
 * children that fail. The public functions choose visits and hand them to Ordeals, which enters
 * the hall through await_ordeals_in_hall and calls survives for each visit. The child runs the
 * ordeal and turns the fault's text into its exit status. What a visit changes in memory ends with
 * its child, so the next one starts from the same hall.
 */
#include "ordeal.h"

#include <sys/resource.h>
#include <sys/wait.h>
#include <unistd.h>

#include <csignal>
#include <cstdio>
#include <cstdlib>
#include <cstring>
#include <utility>

#include "base/random.h"

namespace {

constexpr rlim_t kHangsAfter = 40;  // seconds of the processor, so a busy machine changes nothing

/// SEEDS=1-5, or one alone; usually the first.
std::pair<int, int> wanted_seeds() {
    const char* text = std::getenv("SEEDS");
    std::pair<int, int> read{1, 1};
    // A lone 3 fills only the first number, so the second is set to it and just seed 3 runs. Unset
    // or unreadable text leaves 1 to 1.
    if (text && std::sscanf(text, "%d-%d", &read.first, &read.second) == 1) read.second = read.first;
    return read;
}

std::vector<WantedVisit> chosen_visits(const Walk& wish) {
    constexpr uint64_t kOneOf = 8;
    std::vector<WantedVisit> chosen = wanted_visits(wish);
    // Naming seeds or visits lifts the thinning to an eighth, so that a visit asked for can't be
    // diced away.
    if (!std::getenv("SEEDS") && wish.only.empty()) {
        Random dice;
        std::erase_if(chosen, [&](const WantedVisit&) { return dice.next() % kOneOf != 0; });
    }
    std::vector<WantedVisit> own;
    // The share is taken from what the dice have left: 2/4 takes the indexes 1, 5, 9 and so on.
    for (size_t i = wish.share - 1; i < chosen.size(); i += wish.shares) own.push_back(chosen[i]);
    return own;
}

[[noreturn]] void undergo(const Ordeal& ordeal, const std::string& visit, int seed) {
    // The soft limit raises SIGXCPU after 40 seconds; the hard one at 80 leaves time to tell of
    // the hang before the process is killed.
    const rlimit patience{kHangsAfter, 2 * kHangsAfter};
    setrlimit(RLIMIT_CPU, &patience);
    std::signal(SIGXCPU, [](int) { std::raise(SIGSEGV); });  // a sanitizer then tells where it hangs
    auto dice = static_cast<uint64_t>(seed);
    // The name is mixed into the seed, so visits differ under one seed and yet repeat exactly.
    // Seed 1 with "ab" gives 1 * 131 + 97 = 228, then 228 * 131 + 98 = 29966.
    for (const unsigned char letter : visit) dice = dice * 131 + letter;
    const std::string fault = ordeal(visit, dice);
    if (!fault.empty()) std::printf("%s: %s\n", visit.c_str(), fault.c_str());
    // _Exit doesn't flush, so without this the fault's line could be lost. It also skips the
    // destructors of statics that were copied from the parent.
    std::fflush(stdout);
    std::_Exit(fault.empty() ? 0 : 1);
}

bool survives(const Ordeal& ordeal, const std::string& visit, int seed) {
    // Text still in the buffer would be copied into the child and printed twice.
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) undergo(ordeal, visit, seed);
    int status = 0;
    // Status 0 means a normal exit with code 0, so a fault, a signal and a failed fork all end in
    // the line below. Its ONLY and SEEDS can be set as they stand to repeat the visit.
    if (child > 0 && waitpid(child, &status, 0) == child && status == 0) return true;
    std::printf("FAILED ONLY=%s SEEDS=%d %s\n", visit.c_str(), seed,
                WIFSIGNALED(status) ? strsignal(WTERMSIG(status)) : "");
    return false;
}

struct Ordeals {
    Trial trial;
    int runs = 0, failed = 0;
    bool entered = true;

    /// All of them begin where this player has come into the hall.
    void undergo(const WantedVisit& player, const std::vector<WantedVisit>& visits, int seed) {
        if (visits.empty()) return;
        // One hall that doesn't come spoils the whole result, even if later players get in.
        entered &= await_ordeals_in_hall(trial, player, [&](const Ordeal& ordeal) {
            for (const WantedVisit& visit : visits) {
                ++runs;
                failed += !survives(ordeal, visit.name, seed);
            }
        });
    }
    bool tell() const {
        std::printf("%d visits, %d failed%s\n", runs, failed, entered ? "" : "; the hall doesn't come");
        // A choice that matches no visit fails too, rather than passing with nothing tried.
        return entered && runs > 0 && failed == 0;
    }
};

/// Each of the newcomers' visits has a player of its own.
bool passes(Trial trial, const Walk& wish) {
    Ordeals ordeals{trial};
    std::vector<WantedVisit> visits = chosen_visits(wish);
    // The partition returns the newcomers at the end; what lies before them shares one player and
    // one hall.
    const auto newcomers = std::ranges::stable_partition(visits, [](const WantedVisit& v) { return !v.newcomer; });
    ordeals.undergo({}, {visits.begin(), newcomers.begin()}, 1);
    for (const WantedVisit& own : newcomers) ordeals.undergo(own, {own}, 1);
    return ordeals.tell();
}

}  // namespace

bool survives_wrong_server(const Walk& wish) {
    const auto [first_seed, last_seed] = wanted_seeds();
    Ordeals ordeals{Trial::WrongServer};
    for (const bool newcomer : {false, true}) {
        std::vector<WantedVisit> visits = chosen_visits(wish);
        std::erase_if(visits, [=](const WantedVisit& visit) { return visit.newcomer != newcomer; });
        // The hall is entered anew for each seed and each kind of player. The player has no name
        // here, so no visit's own preparation is run.
        for (int seed = first_seed; seed <= last_seed; ++seed) ordeals.undergo({.newcomer = newcomer}, visits, seed);
    }
    return ordeals.tell();
}

// Here SEEDS only lifts the thinning; passes runs each visit once, with seed 1.
bool pays_as_shown(const Walk& wish) { return passes(Trial::PayTooLate, wish); }
bool shows_what_is_true(const Walk& wish) { return passes(Trial::LeftOpen, wish); }
