#pragma once

#include <algorithm>
#include <memory>
#include <utility>

#include "benchmarks/plain_work.h"
#include "net/wire.h"

/// Finds the longest frame. It reads the thread's own time, so a busy machine hardly changes what it says.
class Stopwatch {
public:
    void lap() { longest_ = std::max(longest_, thread_seconds() - std::exchange(begun_, thread_seconds())); }
    /// The longest lap since the last call.
    double take() {
        lap();
        return std::exchange(longest_, 0);
    }

    /// What isn't the client's work doesn't count: the stand-in's answers, the tour's own looking.
    template <class Work>
    void without(Work work) {
        const double before = thread_seconds();
        work();
        begun_ += thread_seconds() - before;
    }

private:
    double begun_ = thread_seconds(), longest_ = 0;
};

/// A line to the servers on which their time isn't counted.
class UntimedWire : public Wire {
public:
    UntimedWire(std::unique_ptr<Wire> wire, Stopwatch& watch) : wire_(std::move(wire)), watch_(watch) {}

    void send(Packet packet) override {
        watch_.without([&] { wire_->send(std::move(packet)); });
    }
    std::vector<WireNews> take_news() override { return wire_->take_news(); }
    std::vector<Packet> take_unsent() override { return wire_->take_unsent(); }

private:
    std::unique_ptr<Wire> wire_;
    Stopwatch& watch_;
};
