#include "social/chat/talk_list.h"

#include <algorithm>
#include <cmath>

#include "base/format.h"
#include "base/server_name.h"
#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/text_entry.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "net/login_inf.h"
#include "player/events.h"
#include "social/chat/line_text.h"

namespace {

constexpr size_t kRowsInAFrame = 3;
constexpr size_t kTwoPages = 2 * CHAT_SHOW_MAX_NUM;
constexpr size_t kOlderUpToRows = 200, kMostRows = 299;
constexpr float kStaysAtEnd = 150, kSeesTheEnd = 130;  // so far from it

/// Words in a bubble that is as large as they are, in a row that is as high as it takes.
struct SpeechBubble {
    Widget* row;
    Image* ground;
    RichText* text;
    bool from_server = false;
    void bind(Binder& b) { b.self(row)("Image_bg", ground)("Label_text", text); }

    /// On a broad screen lines run on further.
    void widen(float list) {
        text->set_wrap(text->wrap() + std::max(list - row->size().w, 0.f));
        row->set_size({std::max(list, row->size().w), row->size().h});
    }

    void show(const ChatLine& line, Color ink, const std::function<void()>& on_goto) {
        constexpr Size kAround{50, 32};
        TextStyle style = theme_text("body");
        style.size = 36, style.color = ink;
        show_chat_line(*text, line.mMsgStr, {.style = style, .on_goto = on_goto, .from_server = from_server});
        const Size least = ground->size();
        const Size needed{std::max(text->size().w + kAround.w, least.w), std::max(text->size().h + kAround.h, least.h)};
        ground->set_size(needed);
        row->set_size({row->size().w, row->size().h + needed.h - least.h});
    }
};

struct OthersLine {
    static constexpr auto kTemplate = "item1";
    SpeechBubble bubble;
    PlayerIconNode* head;
    Label *server, *name;
    void bind(Binder& b) {
        bubble.bind(b);
        b("head", head)("Label_title", server)("Label_name", name);
    }

    void widen(float list) { bubble.widen(list); }
    void show(const ChatLine& line, ChatChannel channel, const std::function<void()>& on_goto) {
        bubble.show(line, {55, 66, 92}, on_goto);
        const int64_t sender = line.mSenderUid;
        if (const FriendsInfoStruct* card = player_cards().find(sender)) show_sender(*card, channel);
        bubble.row->listen(PLAYER_CARDS, [this, sender, channel](const CardNews& news) {
            if (news.has(sender)) show_sender(*player_cards().find(sender), channel);
        });
    }

    void show_sender(const FriendsInfoStruct& card, ChatChannel channel) {
        head->set_visible(true);
        head->updateView(head_of(card));
        head->setUserUID(card.mUid);
        head->setIsCanClick(true);
        server->set_visible(channel == CHAT_KUAFU);
        server->set_text(format_text("【%d】", {SvrIdfromRole(card.mUid)}));
        name->set_text(make_svr_name(card.mUid, " ") + plain_line(card.mStrNick, 12));
    }
};

struct OwnLine : OthersLine {
    static constexpr auto kTemplate = "item2";
};

struct SystemLine : SpeechBubble {
    static constexpr auto kTemplate = "item3";
    SystemLine() { from_server = true; }
};

template <class Row, class... Args>
Owned<Node> make_line_row(const List& list, const Args&... args) {
    auto made = make_row<Row>(list);
    made->row.widen(list.size().w);
    made->row.show(args...);
    return made;
}

/// Up to so many lines that stand before this place of a talk.
std::vector<ChatLine> lines_before(const std::deque<ChatLine>& all, std::deque<ChatLine>::const_iterator end,
                                   size_t most) {
    return {end - std::min(static_cast<std::ptrdiff_t>(most), end - all.begin()), end};
}

}  // namespace

void TalkList::name_rows(Binder& b) { b.row<OthersLine>().row<OwnLine>().row<SystemLine>(); }

void TalkList::listen_to_all() {
    listen(CHAT_PAGE, [this](const TalkLines& page) { take_page(page); });
    listen(CHAT_NEW_LINES, [this](const TalkLines& news) { take_news(news); });
    listen(EVN_RECONNECTED, [this] { begin_again(); });
    listen(CHAT_OTHER_GUILD, [this] {
        if (talk_ && talk_->channel == CHAT_GUILD) begin_again();
    });
    list_.on_scroll([this](ScrollView::Event event) {
        if (event == ScrollView::Event::ReachedStart) load_older();
        if (list_.visible() && distance_to_end() <= kSeesTheEnd) calls_.on_lines_below(false);
    });
}

void TalkList::show(const Talk& talk) {
    if (std::exchange(talk_, talk) != talk) clear();
    if (is_empty()) fill();
    jump_to_end();
}

void TalkList::clear() {
    shown_.clear();
    waiting_.clear();
    list_.clear();
}

/// The talk has forgotten its lines, since some may be missing.
void TalkList::begin_again() {
    if (!talk_ || talk_->channel == CHAT_SYSTEM) return;
    const Talk talk = *std::exchange(talk_, std::nullopt);
    clear();
    if (list_.visible()) show(talk);
}

void TalkList::jump_to_end() { list_.jump_to_end(); }
float TalkList::distance_to_end() const { return list_.most_offset().y - list_.offset().y; }
void TalkList::set_distance_to_end(float distance) { list_.set_offset({0, list_.most_offset().y - distance}); }

// Where lines come from -----------------------------------------------------------------------------------------------

void TalkList::fill() {
    ChatCtrl& chat = get_chat_ctrl();
    const Talk talk = *talk_;
    const auto& known = chat.lines(talk);
    if (talk.channel == CHAT_SYSTEM) return add_soon(lines_before(known, known.end(), kTwoPages));
    if ((talk.channel == CHAT_PRIVATE || talk.channel == CHAT_GUILD) && talk.getTalkID() <= 0) return;
    if (known.size() < kTwoPages && !chat.at_end(talk)) return chat.ask_page(talk);
    add_soon(lines_before(known, known.end(), talk.channel == CHAT_PRIVATE ? 13 : 15));
}

void TalkList::load_older() {
    if (shown_.empty() || shown_.size() >= kOlderUpToRows || is_filling()) return;
    ChatCtrl& chat = get_chat_ctrl();
    const auto& known = chat.lines(*talk_);
    const auto first = std::ranges::lower_bound(known, shown_.front(), {}, &ChatLine::mMsgID);
    if (first != known.begin()) return add_soon(lines_before(known, first, CHAT_SHOW_MAX_NUM));
    if (talk_->channel != CHAT_SYSTEM && !chat.at_end(*talk_)) chat.ask_page(*talk_, shown_.front());
}

void TalkList::take_page(const TalkLines& page) {
    if (page.talk == talk_) add_soon(page.lines);
}

void TalkList::take_news(const TalkLines& news) {
    if (news.talk != talk_ || news.lines.empty()) return;
    want_senders(news, MSG_CHAT_S2C_5008);
    const bool follows = distance_to_end() <= kStaysAtEnd || news.talk.channel == CHAT_SYSTEM ||
                         news.lines.front().mSenderUid == get_role_id();
    for (const ChatLine& line : news.lines) add_line(line);
    for (; shown_.size() > kMostRows; shown_.pop_front()) list_.remove_row(0);
    if (follows) return jump_to_end();
    if (list_.visible()) calls_.on_lines_below(true);
}

// Rows ----------------------------------------------------------------------------------------------------------------

void TalkList::add_soon(std::vector<ChatLine> lines) {
    if (lines.empty()) return;
    waiting_.insert(waiting_.begin(), lines.begin(), lines.end());
    want_senders({*talk_, std::move(lines)}, MSG_CHAT_S2C_5008);
    every(
        0, [this](double) { add_some(); }, "fill");
}

/// Older lines come in above what the player looks at, which stays where it is.
void TalkList::add_some() {
    const float distance = distance_to_end();
    for (size_t made = 0; made < kRowsInAFrame && is_filling(); ++made, waiting_.pop_back()) add_line(waiting_.back());
    if (std::abs(distance_to_end() - distance) > 0.5f) set_distance_to_end(distance);
    if (!is_filling()) stop_timer("fill");
}

void TalkList::add_line(const ChatLine& line) {
    const auto place = std::ranges::lower_bound(shown_, line.mMsgID);
    if (place != shown_.end() && *place == line.mMsgID) return;
    const auto index = static_cast<int>(place - shown_.begin());
    shown_.insert(place, line.mMsgID);

    const ChatChannel channel = talk_->channel;
    list_.insert(index,
                 channel == CHAT_SYSTEM ? make_line_row<SystemLine>(list_, line, theme_color("cream"), calls_.on_goto)
                 : line.mSenderUid == get_role_id() ? make_line_row<OwnLine>(list_, line, channel, calls_.on_goto)
                                                    : make_line_row<OthersLine>(list_, line, channel, calls_.on_goto));
}
