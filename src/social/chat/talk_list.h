#pragma once

#include <deque>

#include "engine/layout.h"
#include "social/chat/chat_ctrl.h"

class List;

/// Shows one talk in a list of the chat's window. It stays at the newest line while the player does, and fetches older
/// ones when he scrolls to the top. It hangs in its list, and ends with it.
class TalkList : public Node {
public:
    struct Calls {
        std::function<void()> on_goto;
        std::function<void(bool waiting)> on_lines_below;  // new lines that the player would have to scroll to
    };
    TalkList(List& list, Calls calls) : list_(list), calls_(std::move(calls)) { listen_to_all(); }

    /// Another talk empties the list; the same one only goes to its end.
    void show(const Talk& talk);
    void jump_to_end();
    float distance_to_end() const;
    void set_distance_to_end(float distance);

    bool is_empty() const { return shown_.empty() && waiting_.empty(); }
    bool is_filling() const { return !waiting_.empty(); }

    static void name_rows(Binder& b);  // for the test that binds all layouts

private:
    void listen_to_all();
    void clear();
    void begin_again();
    void fill();
    void load_older();
    void take_page(const TalkLines& page);
    void take_news(const TalkLines& news);

    void add_soon(std::vector<ChatLine> lines);
    void add_some();
    void add_line(const ChatLine& line);

    List& list_;
    Calls calls_;
    std::optional<Talk> talk_;
    std::deque<int64_t> shown_;      // the ids of the rows' lines
    std::vector<ChatLine> waiting_;  // for a row: a few are made in each frame, the newest first
};
