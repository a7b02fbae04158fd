#pragma once

#include <deque>
#include <map>

#include "base/owner.h"
#include "net/message_node.h"
#include "social/chat/channels.h"

/// Lines of one talk, the oldest first.
struct TalkLines {
    Talk talk;
    std::vector<ChatLine> lines;
};

inline constexpr EventKey<TalkLines> CHAT_PAGE{"ChatPage"};           // were asked for
inline constexpr EventKey<TalkLines> CHAT_NEW_LINES{"ChatNewLines"};  // have just been said
inline constexpr EventKey<TalkLines> CHAT_MINI_FILL{"ChatMiniFill"};  // the world's last three, for the strips
inline constexpr EventKey<> CHAT_UNREAD{"ChatUnread"};                // more or fewer lines wait
inline constexpr EventKey<> CHAT_PARTNERS{"ChatPartners"};            // the server has listed them
inline constexpr EventKey<int64_t> CHAT_TALK_ENDED{"ChatTalkEnded"};  // with this partner
inline constexpr EventKey<> CHAT_OTHER_GUILD{"ChatOtherGuild"};       // or none: its talk begins anew
inline constexpr EventKey<bool> CHAT_SENT{"ChatSent"};                // whether the server took the line

/// What has been said in the chat: the lines of every talk, how many of them wait, and with whom the player talks in
/// private. Pages and new lines may cross on the way; they are merged by their ids.
class ChatCtrl {
public:
    ChatCtrl();

    const std::deque<ChatLine>& lines(const Talk& talk) const { return state(talk).lines; }  // the oldest first
    bool at_end(const Talk& talk) const { return state(talk).at_end; }  // the server has no older ones
    const std::vector<int64_t>& getChatPrivateList() const { return partners_; }

    int32_t getChatUnreadNum(ChatChannel channel) const;  // none where the player can't go and read them
    int32_t getChatPrivateUnreadNum(int64_t partner) const { return state({CHAT_PRIVATE, partner}).unread; }
    bool has_unread() const;
    int32_t seconds_to_wait(ChatChannel channel) const;  // until the player may write there again

    /// While somebody has the chat before him, he says which new lines count as unread. Else all of others' do.
    Subscription read_along(std::function<void(const Talk&)> on_news) { return readers_.add(std::move(on_news)); }
    void count_unread(const Talk& talk);

    /// The newest page, or the one before a line. A talk has one such question under way at a time.
    void ask_page(const Talk& talk, int64_t before = 0);
    void mark_read(const Talk& talk) const;
    void sendChatUnreadNumMsg() const { JexSendMsgToS(JexMsgChatUnreadNumMsg{}); }
    void sendChatPrivateListMsg() const { JexSendMsgToS(JexMsgChatPrivateListMsg{}); }
    void sendChatPrivateRemMsg(int64_t partner) const { JexSendMsgToS(JexMsgChatPrivateRemMsg{partner}); }
    void sendChatMsg(const Talk& talk, const std::string& text) const;  // unchecked

private:
    struct TalkState {
        std::deque<ChatLine> lines;
        bool at_end = false;
        int32_t unread = 0;       // of a partner
        double asking_until = 0;  // a page that hasn't come by then is lost

        bool merge(const ChatLine& line);  // false for one that is there already
    };

    const TalkState& state(const Talk& talk) const;
    template <class Page>
    void take_page(const Talk& talk, const Page& page);
    void take_channel_page(const JexMsgChatDataMsgAck& page);
    void take_news(const JexMsgChatGetMsgAck& push);
    void take_partners(const JexMsgChatPrivateListMsgAck& list);
    void take_read_mark(const Talk& talk);
    void take_end_of_talk(int64_t partner);
    void catch_up();

    std::map<Talk, TalkState> talks_;
    std::vector<int64_t> partners_;
    std::map<int32_t, int32_t> unread_;  // by channel
    std::map<int32_t, double> sent_at_;
    Listeners<const Talk&> readers_;
    QvMsgNode replies_;
    Subscription line_;
};

inline ChatCtrl& get_chat_ctrl() { return session().get<ChatCtrl>(); }

/// Asks for the cards of those who said these lines, on behalf of this message.
void want_senders(const TalkLines& said, int32_t message);
