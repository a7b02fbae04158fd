#include "battle/course/statistics.h"

#include <algorithm>
#include <optional>

#include "app/debug.h"
#include "base/format.h"
#include "base/json_text.h"
#include "base/log.h"
#include "base/owner.h"
#include "base/text.h"
#include "device/settings.h"
#include "tables/unit.h"

namespace {

constexpr std::pair<const char*, int32_t QvBatInf::*> kWholeFields[] = {
    {"mUnitID", &QvBatInf::mUnitID}, {"mUnitLv", &QvBatInf::mUnitLv},   {"mColor", &QvBatInf::mColor},
    {"mComNum", &QvBatInf::mComNum}, {"mKillNum", &QvBatInf::mKillNum},
};
constexpr std::pair<const char*, double QvBatInf::*> kRealFields[] = {
    {"mfPer", &QvBatInf::mfPer},     {"mComDmg", &QvBatInf::mComDmg},   {"mSklDmg", &QvBatInf::mSklDmg},
    {"mAtkDmg", &QvBatInf::mAtkDmg}, {"mCureOut", &QvBatInf::mCureOut}, {"mPower", &QvBatInf::mPower},
};

int32_t whole_in(const Json& number) { return static_cast<int32_t>(std::clamp(number.number(), -2e9, 2e9)); }

QvBatOutScale scale_for(double damage, double kills, double healing) {
    const auto per = [](double most) { return most > 0 ? 100 / most : 0; };
    return {per(damage), per(kills), per(healing)};
}

void raise_to(const QvBatInf& unit, double& damage, double& kills, double& healing) {
    damage = std::max(damage, unit.mDmgAll);
    kills = std::max<double>(kills, unit.mKillNum);
    healing = std::max(healing, unit.mCureOut);
}

std::vector<QvBatInf>* list_for(QvBatOutSum& sum, int32_t unit_kind) {
    switch (unit_kind) {
        case OBJT_HERO: return &sum.heroInf;
        case OBJT_LEAD: return &sum.leadInf;
        case OBJT_YJUN: return &sum.armyInf;
        case OBJT_ARCHER: return &sum.archInf;
        case OBJT_BUILD: return &sum.builInf;
        default: return nullptr;
    }
}

struct KnownBattle {
    std::optional<LastBattle> last;  // none until one is fought or the stored one is read
};

void save_battle_inf(const LastBattle& last) {
    std::string units;
    for (const QvBatInf& unit : last.g_bat_inf) units += battle_inf_json(unit).dump() + "|";
    const std::string seconds = format_text("%.02f", {last.seconds});
    LCSetUserCfgStr("BattleRunTM", seconds);
    LCSetUserCfgStr("BattleInf", units);
    log_line("LastBattle", {{"BattleRunTM", seconds}});
    log_line("LastBattle", {{"BattleInf", "[" + units + "]"}});
}

}  // namespace

Json battle_inf_json(const QvBatInf& unit) {
    Json json;
    for (const auto& [name, field] : kWholeFields) json.set(name, unit.*field);
    for (const auto& [name, field] : kRealFields) json.set(name, unit.*field);
    return json;
}

Json battle_inf_json(std::span<const QvBatInf> units) {
    Json::List all;
    for (const QvBatInf& unit : units) all.push_back(battle_inf_json(unit));
    return all;
}

QvBatInf read_battle_inf(const Json& json) {
    QvBatInf unit;
    for (const auto& [name, field] : kWholeFields) unit.*field = whole_in(json[name]);
    for (const auto& [name, field] : kRealFields) unit.*field = json[name].number();
    return unit;
}

QvBatOutSum make_battle_out_inf(std::span<const QvBatInf> units) {
    QvBatOutSum sum;
    for (QvBatInf unit : units) {
        const JXUnitDT* row = get_unit_data(unit.mUnitID);
        if (!row) continue;
        unit.mDmgAll = get_total_harm(unit);
        sum.allPwr += unit.mPower;
        raise_to(unit, sum.maxDmg, sum.maxKil, sum.maxTra);
        if (row->get_unit_kind() == OBJT_HERO) raise_to(unit, sum.heroDmg, sum.heroKil, sum.heroTra);
        if (auto* list = list_for(sum, row->get_unit_kind())) list->push_back(unit);
    }
    std::ranges::stable_sort(sum.heroInf, std::greater(), &QvBatInf::mDmgAll);
    sum.PerInf = scale_for(sum.maxDmg, sum.maxKil, sum.maxTra);
    sum.PerHero = scale_for(sum.heroDmg, sum.heroKil, sum.heroTra);
    return sum;
}

void to_pvp_battle_out_inf(QvBatOutSum& mine, QvBatOutSum& theirs) {
    mine.PerInf = theirs.PerInf = scale_for(std::max(mine.maxDmg, theirs.maxDmg), std::max(mine.maxKil, theirs.maxKil),
                                            std::max(mine.maxTra, theirs.maxTra));
}

void copy_battle_inf(double seconds, std::vector<QvBatInf> units) {
    const LastBattle& last = session().get<KnownBattle>().last.emplace(LastBattle{seconds, std::move(units)});
    if (is_debug()) save_battle_inf(last);
}

const LastBattle& load_battle_inf() {
    std::optional<LastBattle>& last = session().get<KnownBattle>().last;
    if (last) return *last;
    last.emplace().seconds = to_number(LCGetUserCfgStr("BattleRunTM", "0")).value_or(0);
    const std::string stored = LCGetUserCfgStr("BattleInf");
    for (const std::string_view entry : string_split(stored, '|')) {
        if (const auto unit = decodeJson(entry)) last->g_bat_inf.push_back(read_battle_inf(*unit));
    }
    return *last;
}
