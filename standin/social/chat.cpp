// The chat: somebody has always said something, and whoever is spoken to answers.

#include <algorithm>

#include "base/format.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/refusals.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/social/social.h"

namespace {

constexpr int64_t kBetweenLines = 40, kAnswersAfter = 3;  // seconds

constexpr const char* kWorldTalk[] = {
    "有人去酒馆吗？我请第一杯。",
    "第六十关的兔子到底怎么打？",
    "把弓手放后面，前面留给盾。",
    "谢谢，过了！它真的不是兔子。</emoji_6>",
    "公会收人，要求：会自己带杯子。",
    "昨晚的灰潮把我的旗子洗白了。</emoji_4>",
    "城墙上风大，英雄们记得多穿一件。",
    "矿洞里捡到一只手套，谁的？",
    "我的！左手那只对吧？</emoji_11>",
    "十连又是一桌子蓝光，我怀疑老板在酒里掺了水，不然怎么解释连罗格都来了三回。",
    "别急，攒着的都是升品材料。",
    "无尽之塔四十层有高人指点一下吗",
    "带个辅助，先打会回血的那个。</emoji_9>",
    "每天互送友情点的加我，全勤。",
    "刚把城堡升了一级，窗户终于不漏风了</emoji_1>",
    "竞技场第一名睡觉吗？我怎么没见他下过线。",
    "纪念碑上又有新的里程碑可以领了，大家别忘了。",
    "挂了一晚上，宝箱都快撑破了</emoji_14></emoji_14>",
};
constexpr const char* kFarTalk[] = {"十二区前来串门，你们这边的酒贵吗？", "我们那儿的灰潮是从西边来的。",
                                    "争霸赛见，手下留情</emoji_7>", "有没有人的矿洞也会唱歌？"};
constexpr const char* kHeralds[] = {
    "瞭望塔来报：东边的灰潮退了<#ffc93c>三里<!>，今夜宜出城。",
    "酒馆贴出告示：空桶请放回原处，别拿去当头盔。",
    "驿站提醒：信件会过期，附件请早些收下。",
    "钟楼守夜人说，今晚的星星适合许愿。",
};
constexpr const char* kAnswers[] = {"在的，刚从城墙上下来。", "好啊，就这么说定了</emoji_9>", "等我打完这一关就来。",
                                    "哈哈，我也是这么想的。"};
constexpr auto kSharedHero =
    R"(<<{"TypeI":1,"CfgID":10105,"Level":120,"Grade":9,"Power":1020,"Names":"格里姆","WakeL":0,"ExpLv":120,)"
    R"("Equip":[],"AtrMY":[{"Key":101,"Val":182400},{"Key":102,"Val":9650},{"Key":104,"Val":2310}]}>>)";

ChatLog::Talk& talk_of(ChatLog& log, ChatChannel channel, int64_t partner) {
    return channel == CHAT_PRIVATE ? log.partners[partner] : log.channels[channel];
}

int64_t speaker_of(size_t turn) { return kFirstNeighbour + static_cast<int64_t>(turn * 7 % 19); }

void start_to_talk(ChatLog& log) {
    ChatLog::Talk& world = log.channels[CHAT_WORLD];
    for (size_t turn = 0; turn < 2 * std::size(kWorldTalk); ++turn) {
        if (turn + 2 == 2 * std::size(kWorldTalk)) write_line(log, world, kFirstNeighbour + 1, kSharedHero);
        write_line(log, world, speaker_of(turn), kWorldTalk[turn % std::size(kWorldTalk)]);
    }
    int64_t traveller = kFirstTraveller;
    for (const char* words : kFarTalk) write_line(log, log.channels[CHAT_KUAFU], traveller++, words);
}

/// As many lines as asked for, the newest first: from the end, or older than a line.
template <class Page>
Page fill_page(Page page, const ChatLog::Talk& talk) {
    const auto most = static_cast<size_t>(std::abs(page.mMsgCount));
    for (auto line = talk.lines.rbegin(); line != talk.lines.rend(); ++line) {
        if (page.mMsgCount < 0 && line->mMsgID >= page.mMsgID) continue;
        if (page.mChatList.size() == most) {
            page.mState = 0;
            break;
        }
        page.mChatList.push_back(*line);
    }
    return page;
}

void answer_reading(StandIn& servers, ChatLog& log) {
    servers.on([&](const JexMsgChatDataMsg& ask) {
        return fill_page(JexMsgChatDataMsgAck{ask.mChatType, ask.mMsgID, ask.mMsgCount}, log.channels[ask.mChatType]);
    });
    servers.on([&](const JexMsgChatPrivateDataMsg& ask) {
        const JexMsgChatPrivateDataMsgAck page{ask.mTalkID, ask.mMsgID, ask.mMsgCount};
        return log.partners.contains(ask.mTalkID) ? fill_page(page, log.partners[ask.mTalkID]) : page;
    });
    servers.on([&](const JexMsgChatUnreadNumMsg&) {
        JexMsgChatUnreadNumMsgAck counts;
        for (const auto& [channel, talk] : log.channels) counts.mList[channel] = talk.unread;
        for (const auto& [partner, talk] : log.partners) counts.mList[CHAT_PRIVATE] += talk.unread;
        return counts;
    });
    servers.on([&](const JexMsgChatPrivateListMsg&) {
        JexMsgChatPrivateListMsgAck list;
        for (const auto& [partner, talk] : log.partners) list.mTalkList.push_back({partner, talk.unread});
        return list;
    });
    servers.on([&](const JexMsgChatReadNoticeMsg& read) {
        if (read.mChatType != CHAT_PRIVATE || log.partners.contains(read.mTalkID)) {
            talk_of(log, read.mChatType, read.mTalkID).unread = 0;
        }
        return JexMsgChatReadNoticeMsgAck{0, read.mChatType, read.mTalkID};
    });
    servers.on([&](const JexMsgChatPrivateRemMsg& ask) {
        log.partners.erase(ask.mPlayerUid);
        return JexMsgChatPrivateRemMsgAck{ask.mPlayerUid, 0};
    });
}

JexMsgChatSendMsgAck take_line(StandIn& servers, const JexMsgChatSendMsg& ask) {
    Account& account = servers.account;
    const bool nobody_there = ask.mChatType == CHAT_PRIVATE && !find_person(account, ask.mTalkID);
    if (nobody_there) return {PLAYER_IS_AWAY, ask.mChatType};
    if (ask.mChatType == CHAT_SYSTEM || ask.mMsgStr.empty()) return {REFUSED, ask.mChatType};

    ChatLog& log = account.of<ChatLog>();
    const ChatLine line = write_line(log, talk_of(log, ask.mChatType, ask.mTalkID), account.role_id, ask.mMsgStr);
    servers.push(JexMsgChatGetMsgAck{ask.mChatType, ask.mTalkID, {line}});
    did(servers, Deed::ChatSent);
    return {0, ask.mChatType, line.mMsgID};
}

void answer_the_player(StandIn& servers, ChatLog& log) {
    for (const auto& [partner, talk] : log.partners) {
        const ChatLine& last = talk.lines.back();
        if (last.mSenderUid == partner || now_seconds() < last.mMsgTime + kAnswersAfter) continue;
        say(servers, CHAT_PRIVATE, partner, kAnswers[talk.lines.size() / 2 % std::size(kAnswers)]);
    }
}

}  // namespace

const ChatLine& write_line(ChatLog& log, ChatLog::Talk& talk, int64_t speaker, const std::string& words) {
    talk.lines.push_back({++log.last_line, speaker, static_cast<int32_t>(now_seconds()), words});
    return talk.lines.back();
}

void say(StandIn& servers, ChatChannel channel, int64_t speaker, const std::string& words) {
    const auto& shunned = servers.account.of<Friends>().black_list;
    if (std::ranges::find(shunned, speaker) != shunned.end()) return;
    ChatLog& log = servers.account.of<ChatLog>();
    ChatLog::Talk& talk = talk_of(log, channel, speaker);
    ++talk.unread;
    const int64_t listener = channel == CHAT_PRIVATE ? servers.account.role_id : 0;
    servers.push(JexMsgChatGetMsgAck{channel, listener, {write_line(log, talk, speaker, words)}});
}

void answer_chat(StandIn& servers) {
    ChatLog& log = servers.account.of<ChatLog>();
    answer_reading(servers, log);
    servers.on([&](const JexMsgChatSendMsg& ask) { return take_line(servers, ask); });

    servers.for_newcomer([&] { start_to_talk(log); });
    servers.for_veteran([&] {
        start_to_talk(log);
        const int64_t partner = kFirstNeighbour + 3;
        ChatLog::Talk& talk = log.partners[partner];
        write_line(log, talk, partner, "昨天你排的那队弓手真准，教教我？");
        write_line(log, talk, servers.account.role_id, "前排放两面盾，弓手就敢站直了。");
        write_line(log, talk, partner, "原来如此！你的友情点我也收到啦，晚上一起去爬塔？</emoji_2>");
        talk.unread = 1;
    });
    on_deed(servers, [&](const Done& done) {
        if (done.deed != Deed::LevelGained) return;
        say(servers, CHAT_SYSTEM, 0, format_text("钟楼敲响了：%s 升到了 %d 级。", {servers.account.nick, done.what}));
    });
    on_tick(servers, [&, next = int64_t{0}, turn = size_t{0}]() mutable {
        answer_the_player(servers, log);
        if (!log.lively || now_seconds() < next || std::exchange(next, now_seconds() + kBetweenLines) == 0) return;
        say(servers, CHAT_WORLD, speaker_of(turn + 5), kWorldTalk[turn % std::size(kWorldTalk)]);
        if (++turn % 4 == 1) say(servers, CHAT_SYSTEM, 0, kHeralds[turn / 4 % std::size(kHeralds)]);
    });
}
