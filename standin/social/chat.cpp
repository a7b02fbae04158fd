// The world's channel: somebody has always said something.

#include "protocol/chat.h"

#include "standin/neighbours.h"
#include "standin/resets.h"
#include "standin/server.h"

namespace {

struct Chat {
    std::vector<ChatLine> world;  // the oldest first
};

void start_to_talk(Account& account) {
    constexpr const char* kLines[] = {"有人去酒馆吗？我请第一杯。",       "第六十关的兔子到底怎么打？",
                                      "把弓手放后面，前面留给盾。",       "谢谢，过了！它真的不是兔子。",
                                      "公会收人，要求：会自己带杯子。",   "昨晚的灰潮把我的旗子洗白了。",
                                      "城墙上风大，英雄们记得多穿一件。", "矿洞里捡到一只手套，谁的？"};
    for (const char* line : kLines) {
        const auto number = static_cast<int64_t>(account.of<Chat>().world.size()) + 1;
        account.of<Chat>().world.push_back({number, kFirstNeighbour + number % 5, static_cast<int32_t>(now_seconds()), line});
    }
}

/// As many lines as asked for, the newest first: from the end, or older than a line.
JexMsgChatDataMsgAck lines(Account& account, const JexMsgChatDataMsg& ask) {
    JexMsgChatDataMsgAck page{ask.mChatType, ask.mMsgID, ask.mMsgCount};
    if (ask.mChatType != CHAT_WORLD) return page;
    if (account.of<Chat>().world.empty()) start_to_talk(account);
    const size_t most = static_cast<size_t>(std::abs(ask.mMsgCount));
    for (auto line = account.of<Chat>().world.rbegin(); line != account.of<Chat>().world.rend(); ++line) {
        if (ask.mMsgCount < 0 && line->mMsgID >= ask.mMsgID) continue;
        if (page.mChatList.size() == most) {
            page.mState = 0;
            break;
        }
        page.mChatList.push_back(*line);
    }
    return page;
}

}  // namespace

void answer_chat(StandIn& servers) {
    Account& account = servers.account;

    servers.on([&](const JexMsgChatDataMsg& ask) { return lines(account, ask); });
    servers.on([&](const JexMsgChatSendMsg& ask) {
        const auto number = static_cast<int64_t>(account.of<Chat>().world.size()) + 1;
        account.of<Chat>().world.push_back({number, account.role_id, static_cast<int32_t>(now_seconds()), ask.mMsgStr});
        servers.push(JexMsgChatGetMsgAck{ask.mChatType, ask.mTalkID, {account.of<Chat>().world.back()}});
        return JexMsgChatSendMsgAck{0, ask.mChatType, number};
    });
}
