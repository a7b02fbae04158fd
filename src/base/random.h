#pragma once

#include <cstddef>
#include <cstdint>
#include <utility>
#include <vector>

/// A small, fast source of random numbers that gives the same row for the same seed on every machine.
class Random {
public:
    explicit Random(uint64_t seed = 0) : state_(seed) {}

    uint64_t next() {
        uint64_t z = (state_ += 0x9e3779b97f4a7c15);
        z = (z ^ (z >> 30)) * 0xbf58476d1ce4e5b9;
        z = (z ^ (z >> 27)) * 0x94d049bb133111eb;
        return z ^ (z >> 31);
    }

    /// A whole number from a to b, both ends included. Swapped ends give the lower one.
    int64_t between(int64_t a, int64_t b) {
        if (b <= a) return b;
        return a + static_cast<int64_t>(next() % (static_cast<uint64_t>(b - a) + 1));
    }

    /// From 0 up to, but not including, 1.
    double fraction() { return static_cast<double>(next() >> 11) * 0x1.0p-53; }

private:
    uint64_t state_;
};

/// Random numbers for everything that needn't repeat. Battles have their own source.
int64_t LCRandAB(int64_t a, int64_t b);
void seed_random(uint64_t seed);  // for a test that wants them to

template <class T>
void shuffle_table(std::vector<T>& list) {
    for (size_t left = list.size(); left > 1; --left) {
        std::swap(list[left - 1], list[static_cast<size_t>(LCRandAB(0, static_cast<int64_t>(left) - 1))]);
    }
}
