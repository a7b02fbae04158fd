#include "tower_defence/team.h"

#include <algorithm>

#include "base/text.h"
#include "device/settings.h"
#include "player/battle_bag.h"
#include "tables/hero_grade.h"
#include "tables/unit.h"

namespace {

constexpr auto kTeamSetting = "TdMbr";
constexpr int32_t kUsesOfABuilding = 6000;

}  // namespace

// A member ------------------------------------------------------------------------------------------------------------

TdTeamMbr::TdTeamMbr(const QvBagHERO& unit) : mCfgID(unit.get_cfg_id()), mDbID(unit.get_db_id()) {}

const JXUnitDT* TdTeamMbr::get_unit_cfg() const { return get_unit_data(mCfgID); }
const QvBagHERO* TdTeamMbr::get_bag_hero() const { return get_battle_bag().get_bag_hero(mDbID); }
int32_t TdTeamMbr::get_upcost_id() const { return get_unit_cfg() ? get_unit_cfg()->mTdUpCfg : 0; }

int32_t TdTeamMbr::get_max_useN() const {
    const JXUnitDT* row = get_unit_cfg();
    return !row ? 0 : row->is_kind_of(OBJT_BUILD) ? kUsesOfABuilding : 1;
}

int32_t TdTeamMbr::get_max_level() const {
    const QvBagHERO* unit = get_bag_hero();
    const JXUnitDT* row = get_unit_cfg();
    const HeroGrade* grade = unit && row ? get_grade_of(unit->get_hero_color(), row->get_unit_grade_type()) : nullptr;
    switch (grade ? grade->mGradeColor : 0) {
        case GCO_BLUE: return 3;
        case GCO_PURPLE: return 5;
        case GCO_ORANGE: return 7;
        case GCO_RED: return 9;
        case GCP_COLOUR: return 10;
        default: return 1;
    }
}

bool TdTeamMbr::can_be_placed(int32_t gold) const {
    const TdUpCsv* first = get_mbr_upconst(1);
    return !is_used_up() && first && gold >= first->mCosts;
}

// The pool ------------------------------------------------------------------------------------------------------------

int32_t QvTdPolCrd::get_first_kind() const { return row_.mKinds.empty() ? OBJT_NONE : row_.mKinds.front(); }
bool QvTdPolCrd::has_unit_kind(int32_t kind) const { return std::ranges::count(row_.mKinds, kind) > 0; }

bool QvTdPolCrd::has_unit_obj(int64_t unit) const {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(unit);
    return held && has_unit_kind(held->get_unit_kind()) && std::ranges::count(row_.mBanned, held->get_cfg_id()) == 0;
}

std::vector<const QvBagHERO*> QvTdPolCrd::get_unit_cards(int32_t kind) const {
    std::vector<const QvBagHERO*> units = get_battle_bag().get_units_by_kind(kind);
    std::erase_if(units, [this](const QvBagHERO* unit) { return !has_unit_obj(unit->get_db_id()); });
    return units;
}

// The team ------------------------------------------------------------------------------------------------------------

template <class Test>
bool QvTeamTd::any_member(Test test) const {
    return std::ranges::any_of(mTdMbrs, [&](const auto& kind) { return std::ranges::any_of(kind.second, test); });
}

void QvTeamTd::copy_td_team_from(const QvTeamTd& other) {
    *this = other;
    clear_ref_count();
}

void QvTeamTd::clear_ref_count() {
    for (auto& [kind, members] : mTdMbrs) std::ranges::for_each(members, &TdTeamMbr::reset_ref_count);
}

int32_t QvTeamTd::get_max_count(int32_t kind) {
    if (kind == OBJT_HERO || kind == OBJT_BUILD) return 6;
    return kind == OBJT_LEAD || kind == OBJT_YJUN ? 1 : 0;
}

int32_t QvTeamTd::get_mbr_counts() const {
    size_t count = 0;
    for (const auto& [kind, members] : mTdMbrs) count += members.size();
    return static_cast<int32_t>(count);
}

bool QvTeamTd::is_team_full(int32_t kind) const {
    if (kind != OBJT_HERO && kind != OBJT_BUILD) return std::ssize(get_kind_mbrs(kind)) >= get_max_count(kind);
    const int32_t places = get_max_count(kind) + !mKndUse.contains(OBJT_LEAD) + !mKndUse.contains(OBJT_YJUN);
    return std::ssize(get_kind_mbrs(OBJT_HERO)) + std::ssize(get_kind_mbrs(OBJT_BUILD)) >= places;
}

std::optional<int32_t> QvTeamTd::get_empty_kind(const QvTdPolCrd& cards) const {
    for (const int32_t kind : {OBJT_LEAD, OBJT_YJUN, OBJT_HERO, OBJT_BUILD}) {
        if (!is_team_full(kind) && !cards.get_unit_cards(kind).empty()) return kind;
    }
    return {};
}

std::span<const TdTeamMbr> QvTeamTd::get_kind_mbrs(int32_t kind) const {
    const auto found = mTdMbrs.find(kind);
    return found == mTdMbrs.end() ? std::span<const TdTeamMbr>{} : found->second;
}

std::vector<TdTeamMbr*> QvTeamTd::guards() {
    std::vector<TdTeamMbr*> all;
    for (const int32_t kind : {OBJT_HERO, OBJT_BUILD}) {
        if (!mTdMbrs.contains(kind)) continue;
        for (TdTeamMbr& member : mTdMbrs[kind]) all.push_back(&member);
    }
    return all;
}

bool QvTeamTd::has_mbr_of(int64_t unit) const {
    return any_member([unit](const TdTeamMbr& member) { return member.get_mbr_id() == unit; });
}

bool QvTeamTd::has_same_unit(int32_t cfg_id) const {
    return any_member([cfg_id](const TdTeamMbr& member) { return member.get_cfg_id() == cfg_id; });
}

int32_t QvTeamTd::get_army_cfgid() const {
    const auto armies = get_kind_mbrs(OBJT_YJUN);
    return armies.empty() ? 0 : armies.front().get_cfg_id();
}

const QvBagHERO* QvTeamTd::get_army_data() const {
    const auto armies = get_kind_mbrs(OBJT_YJUN);
    return armies.empty() ? nullptr : armies.front().get_bag_hero();
}

bool QvTeamTd::add_bag_team_mbr(const QvBagHERO* unit) {
    const JXUnitDT* row = unit ? unit->get_hero_cfg() : nullptr;
    if (!row || is_team_full(row->get_unit_kind()) || has_same_unit(row->get_cfg_id())) return false;
    mTdMbrs[row->get_unit_kind()].emplace_back(*unit);
    return true;
}

void QvTeamTd::add_bag_mbr(int64_t unit) { add_bag_team_mbr(get_battle_bag().get_bag_hero(unit)); }

bool QvTeamTd::remove_mbr_of(int64_t unit) {
    size_t removed = 0;
    for (auto& [kind, members] : mTdMbrs)
        removed += std::erase_if(members, [unit](const TdTeamMbr& member) { return member.get_mbr_id() == unit; });
    std::erase_if(mTdMbrs, [](const auto& kind) { return kind.second.empty(); });
    return removed > 0;
}

bool QvTeamTd::remove_limit_mbrs(std::span<const QvTdPolCrd> pools) {
    bool turned_down = false;
    for (const auto& [kind, members] : std::exchange(mTdMbrs, {})) {
        for (const QvTdPolCrd& pool : pools) {
            for (const TdTeamMbr& member : members) {
                const bool offered = pool.has_unit_kind(kind) && pool.has_unit_obj(member.get_mbr_id());
                if (offered) add_bag_team_mbr(member.get_bag_hero());
                turned_down |= !offered;
            }
        }
    }
    return turned_down;
}

bool QvTeamTd::send_td_team() const {
    const auto overflows = [](const auto& kind) { return std::ssize(kind.second) > MAX_GUARD; };
    if (std::ranges::any_of(mTdMbrs, overflows)) return false;

    const int32_t replaced = remove_bat_team(BAT_KND_TOWERD, TEAM_FOR_ATACK);
    QvBatTeam formation = create_new_team(TEAM_FOR_ATACK, BAT_KND_TOWERD);
    for (const auto& [kind, members] : mTdMbrs) {
        for (const TdTeamMbr& member : members) formation.add_team_member(to_team_type(kind), 0, member.get_mbr_id());
    }
    // Under a new number the server would keep the earlier one too, and tell it first at the next login.
    if (const int32_t id = mTeamID > 0 ? mTeamID : replaced; id > 0) formation.set_team_id(id);
    add_bat_team(std::move(formation));
    change_bat_team(TEAM_FOR_ATACK, BAT_KND_TOWERD, [](QvBatTeam& stored) { stored.send_team_to_server(); });
    return true;
}

void QvTeamTd::save_to_local() const {
    std::string ids;
    for (const auto& [kind, members] : mTdMbrs) {
        for (const TdTeamMbr& member : members) ids += std::to_string(member.get_mbr_id()) + ",";
    }
    LCSetUserCfgStr(kTeamSetting, ids);
}

void QvTeamTd::read_from_local(const QvBatTeam* stored) {
    mTdMbrs.clear();
    if (stored) {
        for (const TeamMemberType type : {TEAM_TYPE_HERO, TEAM_TYPE_LEAD, TEAM_TYPE_EXFORCE, TEAM_TYPE_BUILD}) {
            for (const auto& [slot, member] : *stored->get_team_members(type)) add_bag_mbr(member.mDbID);
        }
        mTeamID = stored->get_team_id();
        return;
    }
    const std::string saved = LCGetUserCfgStr(kTeamSetting);
    for (const auto& piece : string_split(saved, ",")) {
        if (const auto unit = to_integer(piece)) add_bag_mbr(*unit);
    }
}
