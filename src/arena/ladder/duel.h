#pragma once

#include <optional>

#include "base/event.h"
#include "base/owner.h"
#include "battle/course/battle_arg.h"
#include "battle/course/battle_host.h"
#include "protocol/arena.h"

class QvMsgNode;
struct QvPlayerTeam;

inline constexpr EventKey<> DUEL_OPENS{"DuelOpens"};           // the opponent is complete
inline constexpr EventKey<> DUEL_FAILED{"DuelFailed"};         // his team won't come
inline constexpr EventKey<> BACK_FROM_FIELD{"BackFromField"};  // after a battle or the editor: teams may have changed

/// The way from an opponent to a battle against him, and from its settlement to the result screen, in both arenas.
class ArenaDuels final : public BattleHost {
public:
    ArenaDuels();
    void hear(QvMsgNode& world);

    /// A robot is fought at once, a player when his defenders have come.
    void challenge(int32_t arena, ArenaUser opponent);
    void forget();  // whoever is awaited isn't fought any more
    void edit_defence(int32_t arena);

    /// Shows a team that nobody fights.
    void look_at(QvPlayerTeam team);
    void edit_champion_team();

private:
    struct Awaited {
        int32_t arena = 0;
        ArenaUser opponent;
        Subscription wait;  // the screen says that it waits
    };

    void take_team(const QvPlayerTeam& team);
    void onStart(int32_t arena, const ArenaUser& opponent, QvPlayerTeam team);

    std::optional<Awaited> awaited_;
    ArenaUser batPlayer;  // of the last battle, for its result
    Subscription teams_, failures_;
};
inline ArenaDuels& arena_duels() { return session().get<ArenaDuels>(); }

int32_t copy_of_arena(int32_t arena);
int64_t power_of_opponent(const ArenaUser& opponent);  // a robot's is the table's
