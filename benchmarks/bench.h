#pragma once

#include <functional>
#include <string>

/// One thing that has to be fast, told as a ratio: how much longer it takes than a plain baseline measured in the same
/// run. So the figure means the same on every machine. A file beside this one adds its own:
///
///     const bool added = add_figure("a thousand fights", 5, [] { … our way … }, [] { … the plain way … });
///
/// Both are called again and again in turn; the shortest time of each counts, in the best of several rounds. What they
/// need is best made on their first call, which isn't measured.
bool add_figure(std::string name, double limit, std::function<void()> ours, std::function<void()> baseline);

/// Something that is counted, not timed: draw calls, say.
bool add_count(std::string name, int limit, std::function<int()> count);

/// Keeps the compiler from leaving out a calculation whose result nobody reads.
template <class T>
void keep(const T& value) {
    asm volatile("" : : "r,m"(value) : "memory");
}
