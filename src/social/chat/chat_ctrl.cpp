#include "social/chat/chat_ctrl.h"

#include <algorithm>
#include <cmath>

#include "base/clock.h"
#include "common/hub/player_cards.h"
#include "net/login_inf.h"
#include "player/events.h"
#include "protocol/guild.h"

namespace {

constexpr size_t kMostChannelLines = 299, kMostPrivateLines = 199;
constexpr int32_t kMostUnread = 9999;  // in one talk
constexpr double kPagePatience = 5;    // seconds

}  // namespace

void want_senders(const TalkLines& said, int32_t message) {
    if (said.talk.channel == CHAT_SYSTEM) return;
    std::vector<int64_t> senders;
    for (const ChatLine& line : said.lines) senders.push_back(line.mSenderUid);
    player_cards().want(senders, message, said.talk.channel);
}

ChatCtrl::ChatCtrl() {
    replies_.on([this](const JexMsgChatUnreadNumMsgAck& counts) {
        unread_ = counts.mList;
        events().raise(CHAT_UNREAD);
    });
    replies_.on([this](const JexMsgChatDataMsgAck& page) { take_channel_page(page); });
    replies_.on([this](const JexMsgChatPrivateDataMsgAck& page) { take_page({CHAT_PRIVATE, page.mTalkID}, page); });
    replies_.on([this](const JexMsgChatGetMsgAck& push) { take_news(push); });
    replies_.on([this](const JexMsgChatPrivateListMsgAck& list) { take_partners(list); });
    replies_.on([this](const JexMsgChatReadNoticeMsgAck& mark) {
        if (mark.mRet == 0) take_read_mark({mark.mChatType, mark.mTalkID});
    });
    replies_.on([this](const JexMsgChatPrivateRemMsgAck& ended) {
        if (ended.mRet == 0) take_end_of_talk(ended.mPlayerUid);
    });
    replies_.on([this](const JexMsgChatSendMsgAck& sent) {
        sent_at_[sent.mChatType] = game_clock().steady();
        events().raise(CHAT_SENT, sent.mRet == 0);
    });
    replies_.on([this](const JexMsgUnionUpdate&) {  // another guild has a talk of its own
        talks_.erase({CHAT_GUILD});
        unread_.erase(CHAT_GUILD);
        events().raise(CHAT_OTHER_GUILD);
        events().raise(CHAT_UNREAD);
    });
    line_ = events().on(EVN_RECONNECTED, [this] { catch_up(); });
}

// What is known -------------------------------------------------------------------------------------------------------

const ChatCtrl::TalkState& ChatCtrl::state(const Talk& talk) const {
    static const TalkState silent;
    const auto found = talks_.find(talk);
    return found == talks_.end() ? silent : found->second;
}

int32_t ChatCtrl::getChatUnreadNum(ChatChannel channel) const {
    const auto found = unread_.find(channel);
    return found == unread_.end() || !checkChatIsOpen(channel) ? 0 : found->second;
}

bool ChatCtrl::has_unread() const {
    int64_t all = 0;
    for (const ChatConfig& channel : getChatShowTbl()) all += getChatUnreadNum(channel.chatType);
    return all > 0;
}

int32_t ChatCtrl::seconds_to_wait(ChatChannel channel) const {
    const auto sent = sent_at_.find(channel);
    const ChatConfig* config = getChatShowData(channel);
    if (sent == sent_at_.end() || !config) return 0;
    return std::max(0, config->delayTime - static_cast<int32_t>(game_clock().steady() - sent->second));
}

void ChatCtrl::count_unread(const Talk& talk) {
    ++unread_[talk.channel];
    if (talk.channel == CHAT_PRIVATE) ++talks_[talk].unread;
    events().raise(CHAT_UNREAD);
}

// Requests ------------------------------------------------------------------------------------------------------------

void ChatCtrl::ask_page(const Talk& talk, int64_t before) {
    double& asking_until = talks_[talk].asking_until;
    if (game_clock().steady() < asking_until) return;
    asking_until = game_clock().steady() + kPagePatience;
    const int32_t count = before == 0 ? CHAT_SHOW_MAX_NUM : -CHAT_SHOW_MAX_NUM;
    if (talk.channel == CHAT_PRIVATE) {
        JexSendMsgToS(JexMsgChatPrivateDataMsg{talk.partner, before, count});
    } else {
        JexSendMsgToS(JexMsgChatDataMsg{talk.channel, before, count});
    }
}

void ChatCtrl::mark_read(const Talk& talk) const {
    const bool needs_id = talk.channel == CHAT_PRIVATE || talk.channel == CHAT_GUILD;
    if (!needs_id || talk.getTalkID() > 0) JexSendMsgToS(JexMsgChatReadNoticeMsg{talk.channel, talk.getTalkID()});
}

void ChatCtrl::sendChatMsg(const Talk& talk, const std::string& text) const {
    JexSendMsgToS(JexMsgChatSendMsg{.mChatType = talk.channel, .mTalkID = talk.getTalkID(), .mMsgStr = text});
}

// Replies -------------------------------------------------------------------------------------------------------------

bool ChatCtrl::TalkState::merge(const ChatLine& line) {
    const auto place = std::ranges::lower_bound(lines, line.mMsgID, {}, &ChatLine::mMsgID);
    if (place != lines.end() && place->mMsgID == line.mMsgID) return false;
    lines.insert(place, line);
    return true;
}

void ChatCtrl::take_channel_page(const JexMsgChatDataMsgAck& page) {
    const bool for_strips = page.mChatType == CHAT_WORLD && page.mMsgID == 0 && page.mMsgCount == CHAT_MINI_SHOW_NUM;
    if (!for_strips) return take_page({page.mChatType}, page);
    const TalkLines last{{CHAT_WORLD}, {page.mChatList.rbegin(), page.mChatList.rend()}};
    want_senders(last, MSG_CHAT_S2C_5004);
    events().raise(CHAT_MINI_FILL, last);
}

template <class Page>
void ChatCtrl::take_page(const Talk& talk, const Page& page) {
    TalkState& known = talks_[talk];
    known.asking_until = 0;
    const TalkLines said{talk, {page.mChatList.rbegin(), page.mChatList.rend()}};
    if (said.lines.empty() && talk.channel == CHAT_PRIVATE) return;

    const bool newest = page.mMsgID == 0 && page.mMsgCount > 0 && !said.lines.empty();
    // Between this page and what was known before it, lines may have been missed. What has overtaken the page stays.
    if (newest)
        std::erase_if(known.lines, [&](const ChatLine& line) { return line.mMsgID < said.lines.front().mMsgID; });
    for (const ChatLine& line : said.lines) known.merge(line);
    known.at_end = page.mState == 1;
    events().raise(CHAT_PAGE, said);
    if (newest && page.mMsgCount == CHAT_SHOW_MAX_NUM && page.mState != 1) ask_page(talk, said.lines.front().mMsgID);
}

void ChatCtrl::take_news(const JexMsgChatGetMsgAck& push) {
    if (push.mChatList.empty() || !getChatShowData(push.mChatType)) return;
    TalkLines said{{push.mChatType}};
    const bool in_private = push.mChatType == CHAT_PRIVATE;
    if (in_private) {
        const int64_t partner = push.mTalkID == get_role_id() ? push.mChatList.front().mSenderUid : push.mTalkID;
        if (partner <= 0) return;
        if (std::ranges::find(partners_, partner) == partners_.end()) partners_.push_back(partner);
        said.talk.partner = partner;
    }

    TalkState& known = talks_[said.talk];
    for (const ChatLine& line : push.mChatList) {
        if (known.merge(line)) said.lines.push_back(line);
    }
    while (known.lines.size() > (in_private ? kMostPrivateLines : kMostChannelLines)) {
        known.lines.pop_front();
        known.at_end = false;
    }
    if (!in_private) want_senders(said, MSG_CHAT_S2C_5004);
    events().raise(CHAT_NEW_LINES, said);

    const auto of_another = [](const ChatLine& line) { return line.mSenderUid != get_role_id(); };
    if (std::ranges::any_of(said.lines, of_another) && readers_.call(said.talk) == 0) count_unread(said.talk);
}

void ChatCtrl::take_partners(const JexMsgChatPrivateListMsgAck& list) {
    if (list.mRet != 0) return;
    for (const int64_t partner : std::exchange(partners_, {})) talks_[{CHAT_PRIVATE, partner}].unread = 0;
    unread_[CHAT_PRIVATE] = 0;
    for (const ChatTalk& talk : list.mTalkList) {
        partners_.push_back(talk.mTalkID);
        const int32_t unread = std::clamp(talk.mMsgCount, 0, kMostUnread);
        talks_[{CHAT_PRIVATE, talk.mTalkID}].unread = unread;
        unread_[CHAT_PRIVATE] += unread;
    }
    std::ranges::stable_partition(partners_, [this](int64_t partner) { return getChatPrivateUnreadNum(partner) > 0; });
    player_cards().want(partners_, MSG_CHAT_S2C_5014, CHAT_PRIVATE);
    events().raise(CHAT_PARTNERS);
    events().raise(CHAT_UNREAD);
}

void ChatCtrl::take_read_mark(const Talk& talk) {
    int32_t& unread = unread_[talk.channel];
    unread = talk.channel == CHAT_PRIVATE ? unread - std::exchange(talks_[talk].unread, 0) : 0;
    events().raise(CHAT_UNREAD);
}

void ChatCtrl::take_end_of_talk(int64_t partner) {
    take_read_mark({CHAT_PRIVATE, partner});
    talks_.erase({CHAT_PRIVATE, partner});
    std::erase(partners_, partner);
    events().raise(CHAT_TALK_ENDED, partner);
}

/// What was said during a break is never pushed, so every talk is fetched anew. The heralds' words can't be asked for.
void ChatCtrl::catch_up() {
    for (auto& [talk, known] : talks_) {
        if (talk.channel != CHAT_SYSTEM) known = {.unread = known.unread};
    }
    sendChatUnreadNumMsg();
    sendChatPrivateListMsg();
}
