#pragma once

#include <unordered_map>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/player_info.h"

/// Cards have come. Tag and extra value are those of the question; `last`: its answer is whole.
struct CardNews {
    int32_t tag = 0, extra = 0;
    bool last = true;
    std::vector<int64_t> players;

    bool has(int64_t player) const;
};
inline constexpr EventKey<CardNews> PLAYER_CARDS{"PlayerCards"};

/// Name, face, level and power of everybody whom the player has met. Lists hold only ids; they say whom they want, and
/// redraw a row when its card comes. Every card that the server sends is kept, whoever asked for it, and
/// the player's own follows what he changes about himself.
///
///     player_cards().want(members);
///     if (const FriendsInfoStruct* card = player_cards().find(member)) …
class PlayerCards {
public:
    PlayerCards();

    const FriendsInfoStruct* find(int64_t player) const;  // none before it has come

    /// Asks for those that are neither known nor on their way.
    void want(const std::vector<int64_t>& players, int32_t tag = 0, int32_t extra = 0);
    /// Asks for all of them, where it matters who is online now.
    void renew(const std::vector<int64_t>& players, int32_t tag = 0, int32_t extra = 0);
    /// What is known is still shown, but the next `want` asks for it again.
    void mark_stale() { fresh_until_.clear(); }

private:
    void take(const JexMsgPlayerListInfoACK& page);
    void follow_player();

    std::unordered_map<int64_t, FriendsInfoStruct> cards_;
    std::unordered_map<int64_t, double> fresh_until_;  // nobody is asked for before this moment
    Subscription replies_, names_, values_;
};

inline PlayerCards& player_cards() { return session().get<PlayerCards>(); }
