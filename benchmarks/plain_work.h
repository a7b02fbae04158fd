#pragma once

#include <ctime>

/// What this thread has used of its processor. Whatever else the machine is busy with hardly counts.
inline double thread_seconds() {
    timespec time{};
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}

/// As much as a desk's processor does while so many frames are shown, a sixtieth of a second each: texts are cut and
/// looked up, points moved and sorted, small things made and forgotten. Nothing of the client is in it, so it stays the
/// same whatever happens there, and it is as much slower as the client on a slow or busy machine.
void do_plain_work(double frames);
