#pragma once

#include <algorithm>
#include <atomic>
#include <cstddef>
#include <thread>
#include <vector>

/// Calls `work` once for each number below `count`, on all cores at once and in no order.
template <class Work>
void for_each_parallel(size_t count, const Work& work) {
    std::atomic<size_t> next = 0;
    std::vector<std::jthread> threads;
    for (unsigned t = 0; t < std::max(1u, std::thread::hardware_concurrency()); ++t) {
        threads.emplace_back([&] {
            for (size_t i = next++; i < count; i = next++) work(i);
        });
    }
}
