// The champion tournament: the neighbours, the player and the strongest robots play it by the clock.

#include <bit>
#include <cmath>
#include <ranges>

#include "protocol/bag.h"
#include "protocol/champion_team.h"
#include "standin/arena/ladder.h"
#include "standin/commands.h"
#include "standin/deeds.h"
#include "standin/neighbours.h"
#include "standin/pages.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/teams.h"
#include "tables/arena/ids.h"
#include "tables/constant.h"
#include "tables/robot/robot.h"

namespace {

constexpr int32_t kRounds = 6, kFinal = 63, kSeasonCoins = 1'500, kLastPhase = 8;
constexpr int32_t kDay = 24 * 3600, kUntilSeason = 2 * kDay + 5 * 3600;

int32_t seconds_of(int32_t constant) { return get_const_whole(constant) * 60; }

/// From the season's start until a round's betting begins.
int32_t round_begins(int32_t round) {
    return seconds_of(CID_10302) + (round - 1) * (seconds_of(CID_10303) + seconds_of(CID_10304));
}

int32_t first_match_of(int32_t round) { return 65 - (128 >> round); }

/// The matches whose winners meet in one of a later round.
std::pair<int32_t, int32_t> matches_before(int32_t match) {
    if (match <= 48) return {match - 32, match - 16};
    if (match <= 56) return {match - 16, match - 8};
    if (match <= 60) return {match - 8, match - 4};
    return match < kFinal ? std::pair{match - 4, match - 2} : std::pair{61, 62};
}

/// The best first.
std::vector<int64_t> contestants(Account& account) {
    std::vector<int64_t> field;
    for (const FriendsInfoStruct& one : neighbours(account)) field.push_back(one.mUid);
    if (account.of<NormalArena>().ladder.battles > 0) field.insert(field.begin() + 8, account.role_id);
    for (const QvRobotDT& robot : get_all_robots() | std::views::reverse) field.push_back(kRobotIds + robot.mRobotId);
    field.resize(kChampionField);
    return field;
}

BattleTeam team_in_tournament(Account& account, int64_t player) {
    if (player == account.role_id) return own_team(account, BAT_PvP_CHAP);
    return team_of_neighbour(account, player).value_or(BattleTeam{});
}

ChampionFormation formation_of(const BattleTeam& team) {
    constexpr int32_t kArchers = 7001;
    ChampionFormation formation{.mLeadInfo = {team.leader.unit, team.leader.level, team.command, 465, 470},
                                .mArcherInfo = {kArchers, team.archer_level},
                                .mCastleLv = team.castle_level,
                                .mPower = static_cast<int64_t>(power_of(team))};
    for (int32_t i = 0; const auto& [unit, level, grade] : front_to_back(team.heroes)) {
        if (unit != 0)
            formation.mHeroList.push_back({unit, i + 1, level, grade, 0, 200 + i % 3 * 265, i < 3 ? 340 : 60});
        ++i;
    }
    for (int32_t i = 0; const auto& army : team.armies)
        formation.mArmyList.push_back({army.unit, army.level, 200 + 315 * i++, 250});
    for (const auto& building : team.buildings) formation.mBuildList.push_back({building.unit, building.level});
    return formation;
}

class Referee {
public:
    explicit Referee(StandIn& servers)
        : servers_(servers), account_(servers.account), cup_(account_.of<Tournament>()) {}

    void announce_season(int64_t start) {
        cup_.state = {.mSeasonId = cup_.state.mSeasonId + 1, .mStartTime = static_cast<int32_t>(start)};
        cup_.matches.clear();
        cup_.bets.clear();
        set_coins(std::max(cup_.coins, kSeasonCoins));
        tell();
    }

    void keep_up() {
        while (cup_.state.mSeasonId > 0 && now_seconds() >= cup_.state.mStartTime + next_step_after()) step();
    }

    JexMsg_S2C_1142 take_bet(const JexMsg_C2S_1141& ask) {
        const ChampionState& season = cup_.state;
        if (season.mMatchState != ROUND_GUESS || ask.mSeasonId != season.mSeasonId || ask.mPkId != season.mGuessPkId)
            return {1};
        ChampionMatch& match = cup_.matches[ask.mPkId];
        const bool for_a = ask.mWiner == match.mPlayerA;
        if ((!for_a && ask.mWiner != match.mPlayerB) || std::ranges::count(cup_.bets, ask.mPkId, &ChampionBet::mPkId))
            return {1};
        if (ask.mBetCoin < 1 || ask.mBetCoin > cup_.coins || ask.mBetCoin > get_const_value(CID_10306)) return {1};
        ++(for_a ? match.mSupportA : match.mSupportB);
        cup_.bets.push_back({ask.mPkId, ask.mWiner, for_a ? match.mPlayerB : match.mPlayerA, ask.mBetCoin});
        set_coins(cup_.coins - ask.mBetCoin);
        did(servers_, Deed::BetPlaced);
        return {0, ask.mPkId, ask.mWiner, ask.mBetCoin};
    }

private:
    int32_t next_step_after() const {
        const ChampionState& season = cup_.state;
        switch (season.mSeasonState) {
            case SEASON_CLOSED: return 0;
            case SEASON_OPEN:
            case SEASON_WAITS: return round_begins(1);
            case SEASON_OVER: return kDay;
            default: break;
        }
        return season.mMatchState == ROUND_GUESS ? round_begins(season.mMatchRate) + seconds_of(CID_10303)
                                                 : round_begins(season.mMatchRate + 1);
    }

    void step() {
        ChampionState& season = cup_.state;
        if (season.mSeasonState == SEASON_OVER)
            return announce_season(std::max<int64_t>(season.mStartTime + 7 * kDay, now_seconds()));
        if (season.mSeasonState == SEASON_CLOSED) {
            season.mSeasonState = SEASON_WAITS;
            draw_first_round();
        } else if (season.mMatchState == ROUND_GUESS) {
            season.mMatchState = ROUND_MATCHES;
        } else {
            if (season.mMatchRate > 0) play_round();
            if (season.mMatchRate == kRounds) {
                end_season();
            } else {
                open_round();
            }
        }
        tell();
    }

    void tell() { servers_.push(JexMsg_S2C_1130{cup_.state}); }

    void set_coins(int32_t coins) {
        cup_.coins = coins;
        servers_.push(JexMsg_S2C_1146{GUESS_COINS, GuessCoins{coins}});
    }

    void pair(int32_t id, int64_t a, int64_t b) {
        const auto power = [&](int64_t player) {
            const FriendsInfoStruct* card = find_person(account_, player);
            return card ? card->mPower : std::llround(power_of(team_in_tournament(account_, player)));
        };
        cup_.matches[id] = {.mPkId = id, .mPlayerA = a, .mPowerA = power(a), .mPlayerB = b, .mPowerB = power(b)};
    }

    void draw_first_round() {
        const std::vector<int64_t> field = contestants(account_);
        for (size_t i = 0; i < field.size() / 2; ++i)
            pair(static_cast<int32_t>(i) + 1, field[i], field[field.size() - 1 - i]);
    }

    /// The closest match of the round takes the bets.
    void open_round() {
        ChampionState& season = cup_.state;
        season.mSeasonState = SEASON_MATCHES;
        season.mMatchState = ROUND_GUESS;
        const int32_t first = first_match_of(++season.mMatchRate), end = first_match_of(season.mMatchRate + 1);
        for (int32_t id = std::max(first, first_match_of(2)); id < end; ++id) {
            const auto [a, b] = matches_before(id);
            pair(id, cup_.matches[a].mWiner, cup_.matches[b].mWiner);
        }
        season.mGuessPkId = std::ranges::min(std::views::iota(first, end), {}, [&](int32_t id) {
            return std::abs(cup_.matches[id].mPowerA - cup_.matches[id].mPowerB);
        });
        ChampionMatch& match = cup_.matches[season.mGuessPkId];
        match.mSupportA = 12 + match.mPkId % 9;
        match.mSupportB = 9 + match.mPkId % 5;
    }

    bool is_won_by_a(const ChampionMatch& match) {
        if (cup_.favourites_win) return match.mPowerA >= match.mPowerB;
        const auto seed = static_cast<uint64_t>(cup_.state.mSeasonId * 100 + match.mPkId);
        return play_duel(team_in_tournament(account_, match.mPlayerA), team_in_tournament(account_, match.mPlayerB),
                         seed)
            .won();
    }

    void play_round() {
        for (auto& [id, match] : cup_.matches) {
            if (match.mWiner != 0) continue;
            match.mWiner = is_won_by_a(match) ? match.mPlayerA : match.mPlayerB;
        }
        cup_.state.mMatchState = ROUND_OVER;
        tell();
        if (!cup_.bets.empty() && cup_.bets.back().mRwd == BET_RUNS) settle(cup_.bets.back());
    }

    void settle(ChampionBet& bet) {
        const bool right = cup_.matches[bet.mPkId].mWiner == bet.mGuessWiner;
        const auto back =
            static_cast<int32_t>(std::lround(bet.mBetNum * get_const_value(right ? CID_10307 : CID_10308)));
        bet.mRwd = right ? BET_RIGHT : BET_WRONG;
        cup_.coins += back;
        const int32_t balance = right ? back - bet.mBetNum : back;
        servers_.push(JexMsg_S2C_1146{
            GUESS_SETTLED, GuessContent{bet.mPkId, bet.mGuessWiner, bet.mBetNum, right, balance, cup_.coins}});
    }

    /// Who lost later stands higher.
    void end_season() {
        cup_.state.mSeasonState = SEASON_OVER;
        cup_.state.mGuessPkId = 0;
        cup_.last_ranking = {{cup_.matches[kFinal].mWiner, kRounds, 1}};
        for (const auto& [id, match] : cup_.matches | std::views::reverse) {
            const int64_t loser = match.mWiner == match.mPlayerA ? match.mPlayerB : match.mPlayerA;
            cup_.last_ranking.push_back(
                {loser, champion_round(id) - 1, static_cast<int32_t>(cup_.last_ranking.size()) + 1});
        }
        const auto own = std::ranges::find(cup_.last_ranking, account_.role_id, &ChampionRank::mUId);
        if (own == cup_.last_ranking.end()) return;
        if (cup_.best_rank == 0 || own->mRankNum < cup_.best_rank) cup_.best_rank = own->mRankNum;
        mail_rank_reward(servers_, own->mRankNum, champion_ranges(get_cp_rwd_rank(1)));
    }

    StandIn& servers_;
    Account& account_;
    Tournament& cup_;
};

/// A season before the first one that is played, in which the favourites won.
void remember_a_season(Account& account) {
    Tournament& cup = account.of<Tournament>();
    for (int32_t rank = 0; const int64_t player : contestants(account)) {
        const auto wins = kRounds - static_cast<int32_t>(std::bit_width(static_cast<uint32_t>(rank++)));
        cup.last_ranking.push_back({player, wins, rank, 128 / rank});
        if (player == account.role_id) cup.best_rank = rank;
    }
}

void send_matches(StandIn& servers, int32_t only) {
    std::vector<ChampionMatch> matches;
    for (const auto& [id, match] : servers.account.of<Tournament>().matches) {
        if (only == 0 || only == id) matches.push_back(match);
    }
    in_pages(matches, 20, [&](std::vector<ChampionMatch> some, bool last) {
        servers.push(JexMsg_S2C_1136{0, std::move(some), last});
    });
}

JexMsg_S2C_1144 take_like(StandIn& servers, int64_t player) {
    Tournament& cup = servers.account.of<Tournament>();
    const auto place = std::ranges::find(cup.last_ranking, player, &ChampionRank::mUId);
    if (place == cup.last_ranking.end() || cup.likes_left <= 0) return {1};
    did(servers, Deed::LikeGiven);
    return {0, player, ++place->mLikeNum, --cup.likes_left};
}

}  // namespace

void begin_tournament(StandIn& servers, int32_t phase) {
    if (servers.account.of<Tournament>().last_ranking.empty()) remember_a_season(servers.account);
    const int32_t since_start = phase <= 0   ? -kUntilSeason
                                : phase == 1 ? 0
                                             : round_begins(std::min(phase, kLastPhase) - 1);
    Referee referee(servers);
    referee.announce_season(now_seconds() - since_start);
    referee.keep_up();
}

void answer_tournament(StandIn& servers) {
    Account& account = servers.account;
    Tournament& cup = account.of<Tournament>();

    on_tick(servers, [&] { Referee(servers).keep_up(); });
    on_new_day(servers, [&] { cup.likes_left = Tournament::kLikes; });
    on_command(servers, GM_CHAMPION, [&](const CommandArguments& with) { begin_tournament(servers, with[0]); });

    servers.on([&](const JexMsg_C2S_1131&) {
        if (cup.state.mSeasonId == 0) begin_tournament(servers, cup.first_phase);
        return JexMsg_S2C_1132{0, cup.state};
    });
    servers.on([&](const JexMsg_C2S_1133&) { return JexMsg_S2C_1134{0, cup.coins, cup.likes_left, cup.bets}; });
    servers.on([&](const JexMsg_C2S_1135& ask) {
        if (ask.mSeasonId == cup.state.mSeasonId) return send_matches(servers, ask.mPkId);
        servers.push(JexMsg_S2C_1136{1});
    });
    servers.on([&](const JexMsg_C2S_1137&) { return JexMsg_S2C_1138{0, cup.last_ranking, cup.best_rank}; });
    servers.on([&](const JexMsg_C2S_1139& ask) {
        if (std::ranges::count(contestants(account), ask.mPlayerId) == 0) return JexMsg_S2C_1140{1};
        return JexMsg_S2C_1140{0, ask.mPlayerId, ask.mMatchRate,
                               formation_of(team_in_tournament(account, ask.mPlayerId))};
    });
    servers.on([&](const JexMsg_C2S_1141& ask) { return Referee(servers).take_bet(ask); });
    servers.on([&](const JexMsg_C2S_1143& ask) { return take_like(servers, ask.mLikerUid); });
    servers.on([&](const JexMsg_C2S_1147&) { return JexMsg_S2C_1148{0, cup.likes_left, cup.coins}; });
}
