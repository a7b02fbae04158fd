#include "standin/mood.h"

#include <algorithm>

#include "net/fields.h"
#include "net/heartbeat.h"
#include "protocol/hero_change.h"
#include "protocol/login.h"
#include "standin/resets.h"

namespace {

constexpr double kUsual = 0.9, kSlow = 8;  // seconds
constexpr double kNextKind = 0.15;         // between what belongs to one request

/// Without these there is no game at all.
bool is_about_the_line(int id) { return id <= JxMsgLgnBlockSC::kId || id >= MSG_CS_HEART; }

/// The reply with this result, and with nothing else in it. None where it has no result.
std::optional<Packet> with_result(const MessageType& reply, int32_t code) {
    if (!reply.result) return {};
    const auto empty = reply.make();
    if (reply.finish) reply.finish(empty.get());
    const std::vector<WireField> fields = fields_of(reply, empty.get());
    for (size_t result = 0; result < fields.size(); ++result) {
        if (fields[result].kind != WireField::Number) continue;
        Packet packet{.id = reply.id};
        for (const WireField& field : fields) packet.body += field.bytes;
        size_t at = 0;
        for (size_t before = 0; before < result; ++before) at += fields[before].bytes.size();
        packet.body[at] = static_cast<char>(code);  // the lowest byte comes first
        const auto read = reply.make();
        Stream stream = Stream::reader(packet.body);
        reply.stream(read.get(), stream);
        if (!stream.failed() && reply.result(read.get()) == code) return packet;
    }
    return {};
}

/// The servers' own clock, by which they judge, is behind it then.
void set_clock_ahead(Packet& answer) {
    JxMsgHeartSC heart;
    if (answer.id != heart.kId || !decode(answer.body, heart)) return;
    ++heart.mServerTime;
    answer.body = encode(heart);
}

/// In colours, and longer than a line.
Packet announce(int32_t number) {
    const auto now = static_cast<int32_t>(now_seconds());
    return {.id = JxMsgNoticeSC::kId,
            .body = encode(
                JxMsgNoticeSC{{{.mNotId = number,
                                .mState = 1,
                                .mPlayNum = 1,
                                .mBeginTM = now,
                                .mEndTime = now + 300,
                                .mTitle = "公告",
                                .mMsgMY = "{0xff6a55灰潮}今夜又要涨了：城门将在{0x6fe36a子时}关上，还在城外的英雄请早些"
                                          "回城，酒馆给每位晚归的人留了一盏灯和一碗热汤。",
                                .mNotUI = 1}}})};
}

}  // namespace

Random& Mood::dice() {
    if (std::exchange(seed_, trouble_.mood) != trouble_.mood) dice_ = Random(seed_);
    return dice_;
}

double Mood::delay() {
    const double longest = dice().between(1, 30) == 1 ? kSlow : kUsual;
    return dice().fraction() * longest;
}

double Mood::patience_for(const Packet& request, const MessageCatalogue& all) {
    const bool waits = all.is_question(request.id) || request.id == JxMsgHeartCS::kId;
    return trouble_.mood != 0 && trouble_.late == 0 && waits ? delay() : 0;
}

std::optional<Packet> Mood::refuse(const Packet& request, const MessageCatalogue& all) {
    constexpr int kMostCodes = 99;
    const MessageType* reply = all.find(reply_to(request.id));
    if (!reply || is_about_the_line(reply->id) || trouble_.silent) return {};
    const bool refuses = trouble_.refuses && !all.is_question(request.id);
    if (!refuses && !chance(0.03)) return {};
    return with_result(*reply, static_cast<int32_t>(dice().between(1, kMostCodes)));
}

std::vector<Mood::Said> Mood::say(int request, std::vector<Packet> answers) {
    std::vector<Said> said;
    if (trouble_.mood != 0) {
        const auto place = [this](const Packet& packet) {
            // The answer to a hero's change is read by what he has become.
            const int kind = packet.id == JexMsgHeroOPTBack::kId ? JexMsgHeroUpdate::kId : packet.id;
            return (static_cast<uint32_t>(kind) + trouble_.mood) * 2654435761u;
        };
        std::ranges::stable_sort(answers, {}, place);
    }
    const bool forgets = chance(0.02), forgets_news = chance(0.02);
    for (Packet& answer : answers) {
        if (trouble_.bad) set_clock_ahead(answer);
        const bool is_news = answer.id != reply_to(request), counts = !is_about_the_line(answer.id);
        if (counts && (forgets || (forgets_news && is_news))) continue;
        const bool next_kind = trouble_.mood != 0 && !said.empty() && said.back().packet.id != answer.id;
        const double after = next_kind ? dice().fraction() * kNextKind : 0;
        if (counts && is_news && chance(0.05)) said.push_back({answer, after});
        said.push_back({std::move(answer), after});
    }
    constexpr int kBetweenAnnouncements = 60;  // requests
    if (trouble_.bad && ++heard_ % kBetweenAnnouncements == 0) said.push_back({announce(heard_)});
    return said;
}
