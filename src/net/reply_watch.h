#pragma once

#include <vector>

/// Counts the requests that the game server hasn't answered.
class ReplyWatch {
public:
    void add_send_msg(int id);
    void debug_recv_msg(int id);  // a reply's id is its request's id plus 1
    void reset_lost_recv() { waiting_.clear(); }
    void dump_lost_recv();  // the same, after telling the log what was never answered

    struct Waiting {
        int id = 0;
        int mUsed = 0;     // sent so many times without an answer
        double mTime = 0;  // when last
    };
    const std::vector<Waiting>& waiting() const { return waiting_; }  // the longest silence first

private:
    std::vector<Waiting> waiting_;
};
