#include <gtest/gtest.h>

#include "protocol/catalogue.h"
#include "standin/server.h"
#include "tables/load_steps.h"
#include "tables/unit.h"
#include "tests/content.h"

namespace {

Packet empty_message(const MessageType& type) {
    Packet packet{.id = type.id};
    Stream stream = Stream::writer(packet.body);
    type.stream(type.make().get(), stream);
    return packet;
}

}  // namespace

TEST(StandIn, LeavesNoRequestUnanswered) {
    MessageCatalogue all;
    add_all_messages(all);
    use_game_content();
    load_all_tables();
    StandIn servers;
    for (const MessageType* request : all.all()) {
        const MessageType* reply = all.find(reply_to(request->id));
        if (request->id % 2 == 0 || !reply) continue;  // replies are even
        bool answered = false;
        for (const Packet& packet : servers.answer(empty_message(*request))) {
            const auto message = all.find(packet.id)->make();
            Stream stream = Stream::reader(packet.body);
            all.find(packet.id)->stream(message.get(), stream);
            EXPECT_FALSE(stream.failed()) << packet.id;
            answered |= packet.id == reply->id;
        }
        EXPECT_TRUE(answered) << request->id << " " << request->name;
    }
}

TEST(StandIn, PlayerHasAMainTeamAndKeepsWhatChanges) {
    renew_session();
    table_of<JXUnitDT>().load_text("UnitID,UnitKind,MaxGrade,UnitRace\n10101,1,9,1\n10102,1,9,1\n20101,2,1,1\n");
    StandIn servers;
    give_everything(servers.account);
    ASSERT_EQ(servers.account.formations.size(), 1u);
    EXPECT_EQ(servers.account.formations[0].mstrHero, "1,11,10101,40,5|2,12,10102,40,6|");
    EXPECT_NE(servers.account.formations[0].mstrCenturion, "");

    JxCSTeamMdy change{.mKindID = servers.account.formations[0].mKindID,
                       .mChanges = {{TEAM_TYPE_HERO, "1,12,10102,40,6|"}}};
    servers.answer({.id = change.kId, .body = encode(change)});
    JxMsgTeamSC teams;
    ASSERT_TRUE(decode(servers.answer({.id = JxMsgCSTeam::kId, .body = encode(JxMsgCSTeam{})}).at(0).body, teams));
    EXPECT_TRUE(teams.isLast());
    EXPECT_EQ(teams.mTeamDT.at(0).mstrHero, "1,12,10102,40,6|");
    renew_session();
}
