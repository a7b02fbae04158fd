#pragma once

#include <map>
#include <set>
#include <string>
#include <vector>

#include "base/cells.h"
#include "protocol/chat.h"
#include "protocol/friends.h"
#include "protocol/mail.h"

class StandIn;

// What the servers keep of the player's dealings with others, for tests and for features that have something to say.

struct Friends {
    std::vector<FriendItemStruct> list;
    std::vector<int64_t> applicants, black_list;
    std::map<int64_t, int64_t> asked;  // to whom the player has applied, and when
    int32_t given_today = 0, taken_today = 0;
    std::vector<JxReportPlayerMsg> reports;
};
void befriend(StandIn& servers, int64_t neighbour);

struct ChatLog {
    struct Talk {
        std::vector<ChatLine> lines;  // the oldest first
        int32_t unread = 0;
    };
    std::map<ChatChannel, Talk> channels;
    std::map<int64_t, Talk> partners;
    int64_t last_line = 0;
    bool lively = true;  // neighbours talk, apply and give points by themselves; a test may want them still
};
/// Adds a line that nobody is told of: it was said before the player came.
const ChatLine& write_line(ChatLog& log, ChatLog::Talk& talk, int64_t speaker, const std::string& words);
/// Somebody says a line, and the client hears it. In private he says it to the player; the system has no speaker.
void say(StandIn& servers, ChatChannel channel, int64_t speaker, const std::string& words);

struct Mails {
    std::vector<SystemMail> system;  // the oldest first
    std::vector<PlayerMail> personal;
    int32_t last_id = 0;
};
/// A letter of the mail table, with words for its gaps and things beside its own. It lights the box's dot.
void send_mail(StandIn& servers, int32_t letter, std::vector<std::string> words = {},
               const std::vector<ItemCount>& things = {});
