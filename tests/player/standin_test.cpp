#include "content.h"
#include "player/little_game.h"
#include "standin/server.h"
#include "tables/load_steps.h"

/// The whole account of the stand-in server, as the client asks for it when the world begins.
TEST_F(LittleGame, MirrorsTheServersAccount) {
    use_game_content();
    load_all_tables();
    StandIn servers;
    give_everything(servers.account);
    get_qvlogin_inf().role_id = servers.account.role_id;
    const auto ask = [&](const auto& request) {
        using Request = std::decay_t<decltype(request)>;
        for (const Packet& reply : servers.answer({.id = Request::kId, .body = encode(request)})) {
            receive_body(reply.id, reply.body);
        }
    };
    const int64_t role = servers.account.role_id;
    ask(JxGetBagMsg{role});
    ask(JexMsgHeroBagGet{role});
    ask(JexArtifactInit{});
    ask(JexRelicInit{});
    ask(JxMsgCSTeam{role});
    ask(JexGetBuildMsg{});
    ask(JexGetCastleMsg{role});
    for (const TrainingType type : {TrainingType::LEAD, TrainingType::ARMY, TrainingType::ARCHER}) {
        ask(JexGetTrainingEntityMsg{role, type});
    }

    std::map<int32_t, int64_t> items;
    for (const auto& [id, item] : bag.mItems) items[id] = item.mCount;
    for (const auto& [id, item] : bag.mEquip) items[id] = item.mCount;
    EXPECT_EQ(items, servers.account.items);
    EXPECT_EQ(static_cast<size_t>(bag.mHerosCount), servers.account.heroes.size());
    EXPECT_EQ(bag.mArtifacts.size(), servers.account.artifacts.size());
    EXPECT_EQ(bag.mRelics.size(), servers.account.relics.size());
    EXPECT_EQ(bag.get_castle_level(), servers.account.castle_level);
    EXPECT_GT(bag.get_archer_level(), 0);
    ASSERT_NE(bag.get_main_bat_team(), nullptr);
    EXPECT_GT(bag.main_power(), 0);
}
