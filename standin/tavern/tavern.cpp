#include "standin/tavern/tavern.h"

#include <algorithm>

#include "standin/bag.h"
#include "standin/deeds.h"
#include "standin/heroes.h"
#include "standin/purchase/vip.h"
#include "standin/resets.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/hero_grade.h"
#include "tables/item_pool.h"
#include "tables/module_rules.h"
#include "tables/tavern/ids.h"
#include "tables/tavern/prices.h"
#include "tables/unit.h"

namespace {

constexpr int32_t kWished = 4;          // the grade of who was wished for
constexpr int32_t kFirstGuest = 10104;  // whom everybody draws first, and the guide expects
constexpr int32_t kFirstFragment = 300000, kAutoDecompose = 1;

/// One thing that a draw can bring, and how often.
struct PubOdds {
    int32_t id = 0, draw = 0, grade = 0, rank = 0, pieces = 0, percent = 0;

    static constexpr std::string_view kFile = "tables/tavern/Config_PubOdds.csv";
    int32_t key() const { return id; }
    int32_t group() const { return draw; }
    void read(const CsvRow& row) {
        *this = {row.integer("ID"),   row.integer("PubID"),  row.integer("Grade"),
                 row.integer("Rank"), row.integer("Pieces"), row.integer("Percent")};
    }
};

bool is_call(int32_t draw) { return draw >= PUB_RACE_1 && draw <= PUB_RACE_5; }
int32_t system_of(int32_t draw) {
    static const std::map<int32_t, int32_t> kSystems = {{PUB_NORMAL, SID_PUB_COMM},
                                                        {PUB_FRIEND, SID_PUB_FRIE},
                                                        {PUB_HIGH, SID_PUB_HIGH},
                                                        {PUB_CHERI, SID_PUB_HOPE},
                                                        {PUB_WISH, SID_PUB_WISH}};
    if (is_call(draw)) return SID_PUB_RACE;
    const auto found = kSystems.find(draw);
    return found == kSystems.end() ? 0 : found->second;
}

bool has_reached(const Account& account, int32_t system) {
    const auto stage = module_opens_at(system, RULE_ID_12);
    return stage && *stage <= account.main_stage;
}

const PubOdds& roll_odds(Random& dice, int32_t draw) {
    static const PubOdds kNothing{.grade = 1, .rank = OMAX_NORMAL};
    Table<PubOdds>& odds = table_of<PubOdds>();
    if (odds.rows().empty()) odds.load();
    int64_t roll = dice.between(1, 100);
    for (const PubOdds* row : odds.group(draw == PUB_CHERI ? PUB_HIGH : is_call(draw) ? PUB_RACE_1 : draw)) {
        if ((roll -= row->percent) <= 0) return *row;
    }
    return kNothing;
}

/// One request, from its price to its reply.
class Drawing {
public:
    Drawing(StandIn& servers, const JexMsgRecruit& ask)
        : servers_(servers), account_(servers.account), tavern_(account_.of<Tavern>()), ask_(ask), draw_(ask.mPubId) {}

    JexMsgRecruitBack run() {
        reply_ = {.mUid = ask_.mUid, .mPubId = draw_, .mRecruitNum = ask_.mRecruitNum, .mPowerTag = ask_.mPowerTag};
        if ((reply_.mRet = check()) || (reply_.mRet = take_its_price())) return reply_;
        for (int32_t i = 0; i < ask_.mRecruitNum; ++i) draw_one();
        add_extras();
        reply_.mDrawedCount = tavern_.today[draw_].mRecruitNum;
        reply_.mGemDrawNum = tavern_.today[draw_].mGemDrawNum;
        return reply_;
    }

private:
    Refusal check() const {
        if (system_of(draw_) == 0) return REFUSED;
        if (ask_.mRecruitNum != 1 && (ask_.mRecruitNum != 10 || is_call(draw_))) return REFUSED;
        const bool early = draw_ == PUB_WISH && vip_level_of(account_) >= wishes_from_vip();
        if (!early && !has_reached(account_, system_of(draw_))) return NOT_REACHED;
        if (ask_.mPowerTag && (!is_call(draw_) || vip_level_of(account_) < kEnergyFromVip)) return NOT_REACHED;
        if ((draw_ == PUB_CHERI || draw_ == PUB_WISH) && tavern_.wished[draw_] == 0) return NOT_REACHED;
        if (draw_ == PUB_CHERI && tavern_.hopes_left <= 0) return NO_TRIES_LEFT;
        return std::ssize(account_.heroes) >= account_.hero_room ? HERO_BAG_IS_FULL : GRANTED;
    }

    Refusal take_its_price() {
        PubRecruitData& today = tavern_.today[draw_];
        const int32_t count = ask_.mRecruitNum;
        if (draw_ == PUB_WISH) return pay_wishes(today, count);
        const Refusal why = take_price(servers_, price(today.mRecruitNum, count), PUB_OPT);
        if (!why && count == 1) ++today.mRecruitNum;  // ten at once leave the day's free one
        return why;
    }

    std::vector<ItemCount> price(int32_t drawn, int32_t count) const {
        const DrawCost cost = draw_cost(system_of(draw_));
        if (ask_.mPowerTag) return {call_for_energy(draw_ - PUB_RACE_1 + 1)};
        if (count == 1 && drawn < cost.free_a_day) return {};
        const bool by_tickets = !cost.takes_diamonds() || !check_price(account_, {cost.tickets(count)});
        return {by_tickets ? cost.tickets(count) : cost.diamonds(count)};
    }

    /// Coins and diamonds each have a limit of their own.
    Refusal pay_wishes(PubRecruitData& today, int32_t count) {
        const DrawCost cost = draw_cost(SID_PUB_WISH);
        const WishLimits limits = wish_limits();
        if (today.mRecruitNum + count <= limits.items && pay(servers_, {cost.tickets(count)}, PUB_OPT)) {
            today.mRecruitNum += count;
            return GRANTED;
        }
        if (today.mGemDrawNum + count > limits.gems) return NO_TRIES_LEFT;
        const Refusal why = take_price(servers_, {cost.diamonds(count)}, PUB_OPT);
        if (!why) today.mGemDrawNum += count;
        return why;
    }

    void draw_one() {
        const int32_t wished = tavern_.wished[draw_];
        if (draw_ == PUB_HIGH) {
            ++tavern_.high_draws;
            if (account_.newcomer && tavern_.high_draws == 1) return give_hero(kFirstGuest, kWished);
            if (wished != 0 && tavern_.high_draws_left > 0 && --tavern_.high_draws_left == 0)
                return give_hero(wished, kWished);
        }
        const PubOdds& odds = roll_odds(tavern_.dice, draw_);
        const int32_t unit = roll_hero(tavern_.dice, is_call(draw_) ? draw_ - PUB_RACE_1 + 1 : 0, odds.rank, wished);
        if (odds.grade == 0) return odds.pieces > 0 ? give_item(kFirstFragment + unit, odds.pieces) : give_from_well();
        if (draw_ == PUB_WISH) return give_hero(wished, odds.grade);

        const bool heard =
            draw_ == PUB_CHERI && odds.grade == kWished && tavern_.hopes_left > 0 && tavern_.dice.between(0, 1);
        tavern_.hopes_left -= heard;
        give_hero(heard ? wished : unit, odds.grade);
    }

    void give_hero(int32_t unit, int32_t grade) {
        reply_.mHeroData.push_back({unit, 1, grade});
        const HeroGrade* row = get_grade_of(grade);
        if (account_.settings[kAutoDecompose] != 1 || !row || row->mGradeColor != GCO_GREEN)
            return add_hero(servers_, unit, grade);

        const std::array items{get_const_value(CHERO_DCOMGOT), get_const_value2(CHERO_DCOMGOT)};
        for (size_t i = 0; i < std::min(items.size(), row->mDecompNum.size()); ++i) {
            reply_.mDecItemList.push_back({static_cast<int32_t>(items[i]), row->mDecompNum[i]});
            change_item(servers_, static_cast<int32_t>(items[i]), row->mDecompNum[i], PUB_OPT);
        }
    }

    void give_item(int32_t item, int32_t count) {
        reply_.mItemData.push_back({item, count});
        change_item(servers_, item, count, PUB_OPT);
    }

    void give_from_well() {
        const auto& pool = get_itemPool(get_const_whole(CPUB_WISHITEM));
        if (pool.empty()) return;
        const ItemPoolsCsv& entry = *pool[static_cast<size_t>(tavern_.dice.between(0, std::ssize(pool) - 1))];
        give_item(entry.mRewardID, entry.mRewardNum);
    }

    void add_extras() {
        const int32_t count = ask_.mRecruitNum;
        if (draw_ == PUB_NORMAL || draw_ == PUB_HIGH)
            change_item(servers_, RECRUIT_POINT, count * (draw_ == PUB_HIGH ? 10 : 1), PUB_OPT);
        if (is_call(draw_) && !ask_.mPowerTag) {
            give_item(get_const_whole(CPUB_RACEGET1), 10);
            give_item(get_const_whole(CPUB_RACEGET2), 10);
        }
        did(servers_, Deed::Draw, count, draw_);
        if (draw_ == PUB_FRIEND) did(servers_, Deed::FriendDraw, count);
        if (is_call(draw_)) did(servers_, Deed::RaceDraw, count);
        if (draw_ == PUB_WISH) did(servers_, Deed::WishDraw, count);
    }

    StandIn& servers_;
    Account& account_;
    Tavern& tavern_;
    const JexMsgRecruit& ask_;
    const int32_t draw_;
    JexMsgRecruitBack reply_;
};

JexMsgPubGet tavern_data(const Account& account, Tavern& tavern) {
    const bool hopes = has_reached(account, SID_PUB_HOPE);
    JexMsgPubGet data{.mUid = account.role_id,
                      .mHighCount = static_cast<uint16_t>(tavern.high_draws),
                      .mHighHopeNum = static_cast<uint16_t>(tavern.high_draws_left),
                      .mCheriMaxNum = static_cast<uint16_t>(hopes ? Tavern::kHopesAWeek : 0),
                      .mCheriHasNum = static_cast<uint16_t>(hopes ? tavern.hopes_left : 0),
                      .mCheriSelID = tavern.wished[PUB_CHERI],
                      .mWishSelID = tavern.wished[PUB_WISH],
                      .mHighSelID = tavern.wished[PUB_HIGH],
                      .mEndTime = weekly_reset_in()};
    for (const auto& [draw, today] : tavern.today)
        data.mRecruitData.push_back({draw, today.mRecruitNum, today.mGemDrawNum});
    return data;
}

}  // namespace

int32_t roll_hero(Random& dice, int32_t race, int32_t rank, int32_t but) {
    std::vector<int32_t> units;
    for (const JXUnitDT* unit : get_unit_kind_data(OBJT_HERO)) {
        const bool of_race = race == 0 ? unit->mUnitRace > 0 : unit->mUnitRace == race;
        if (of_race && (rank == 0 || unit->mMaxGrade == rank) && unit->mUnitID != but) units.push_back(unit->mUnitID);
    }
    return units.empty() ? 0 : units[static_cast<size_t>(dice.between(0, std::ssize(units) - 1))];
}

void answer_tavern(StandIn& servers) {
    Tavern& tavern = servers.account.of<Tavern>();

    servers.for_veteran([&] {
        std::map<int32_t, int64_t>& items = servers.account.items;
        items[LOW_R_ITEM] = 24, items[HIGH_R_ITEM] = 6, items[FRI_R_ITEM] = 70, items[SUMMON_ITEM] = 3;
        items[103006] = 130, items[103008] = 12, items[103009] = 60;
    });
    servers.for_newcomer([&] { servers.account.items[HIGH_R_ITEM] += 10; });
    on_new_week(servers, [&] { tavern.hopes_left = Tavern::kHopesAWeek; });
    on_new_day(servers, [&] {
        for (auto& [draw, today] : tavern.today) today = {};  // still listed, or the client would keep its counts
        if (tavern.high_draws_left == 0) tavern.high_draws_left = Tavern::kHighDrawsForWish;
    });

    servers.on([&](const JexMsgPubInit&) { return tavern_data(servers.account, tavern); });
    servers.on([&](const JexMsgRecruit& ask) { return Drawing(servers, ask).run(); });
    servers.on([&](const JexMsgPubSelHeroMsg& ask) {
        const JXUnitDT* unit = get_unit_data(ask.mHeroID);
        const bool fits = unit && unit->is_legend_hero() &&
                          (ask.mPubId == PUB_HIGH || ask.mPubId == PUB_CHERI || ask.mPubId == PUB_WISH);
        if (fits) tavern.wished[ask.mPubId] = ask.mHeroID;
        return JexMsgPubSelHeroMsgAck{fits ? GRANTED : REFUSED, ask.mPubId, ask.mHeroID};
    });
    answer_hero_exchange(servers);
}
