#pragma once

#include <chrono>
#include <functional>
#include <future>
#include <memory>

/// Runs work beside the main thread, only a few pieces at once: unpacking a picture takes much memory for a moment.
/// Nobody waits for a result that is thrown away.
enum class Urgency { Usual, First };
void queue_aside(std::function<void()> work, Urgency urgency = Urgency::Usual);

template <class Work>
auto aside(Work work) {
    using Result = std::invoke_result_t<Work>;
    const auto task = std::make_shared<std::packaged_task<Result()>>(std::move(work));
    queue_aside([task] { (*task)(); });
    return task->get_future();
}

template <class Result>
bool is_there(const std::future<Result>& result) {
    return result.wait_for(std::chrono::seconds(0)) == std::future_status::ready;
}
