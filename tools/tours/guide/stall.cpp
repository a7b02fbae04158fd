/*
 * Helps trials to try something in a forked copy of the client, to let game time pass, and to
 * clear reward windows out of the way.
 */
#include "stall.h"

#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdio>
#include <cstdlib>

#include "base/clock.h"
#include "common/popups/reward_window.h"
#include "engine/stage.h"
#include "tests/hands/hands.h"

std::string elsewhere(const std::function<std::string()>& act) {
    int line[2];
    if (pipe(line) != 0) return "";
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        close(line[0]);
        std::string words;
        try {
            words = act();
        } catch (...) {  // a widget isn't there: the way doesn't lead there any more
        }
        for (size_t at = 0; at < words.size();) {
            const ssize_t written = write(line[1], words.data() + at, words.size() - at);
            if (written <= 0) break;
            at += static_cast<size_t>(written);
        }
        std::_Exit(0);
    }
    // While the parent holds this end open, read would never see the end of the text.
    close(line[1]);
    std::string words;
    char buffer[4096];
    // Reading comes before waitpid, because a child with more words than the pipe holds would wait
    // for a reader forever.
    for (ssize_t got = 0; (got = read(line[0], buffer, sizeof buffer)) > 0;) words.append(buffer, got);
    close(line[0]);
    int status = 0;
    waitpid(child, &status, 0);
    return status == 0 ? words : std::string(kEndsClient);
}

void rest(double seconds, double leap) {
    constexpr double kLastMoments = 1.5;
    const double end = game_clock().steady() + seconds;
    // For 10 seconds, 34 leaps of 0.25 cover 8.5, and hands::pass takes the last 1.5.
    while (end - game_clock().steady() > kLastMoments) {
        game_clock().step(std::min(leap, end - game_clock().steady() - kLastMoments));
        stage().step(0);
    }
    hands::pass(end - game_clock().steady());
}

void put_rewards_away() {
    // The cap ends the loop even if a window won't close.
    for (int touches = 0; touches < 40 && is_reward_window_show(); ++touches) hands::tap_outside();
}
