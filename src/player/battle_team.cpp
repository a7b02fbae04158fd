#include "player/battle_team.h"

#include <algorithm>
#include <tuple>
#include <utility>

#include "base/format.h"
#include "base/game_text.h"
#include "base/log.h"
#include "base/text.h"
#include "device/settings.h"
#include "player/battle_bag.h"
#include "player/lent_units.h"
#include "player/power_news.h"

namespace {

struct UnitLists {
    bool awaited = false;
    std::weak_ptr<std::function<bool(int64_t)>> is_lent;
};

/// False where the text is no number, or one too large for the field.
template <class Number>
bool read_field(std::string_view text, Number& field) {
    const std::optional<int64_t> number = to_integer(text);
    if (!number || !std::in_range<Number>(*number)) return false;
    field = static_cast<Number>(*number);
    return true;
}

}  // namespace

void set_units_awaited(bool awaited) {
    session().get<UnitLists>().awaited = awaited;
    if (!awaited) PowerNews::tell();
}

bool are_units_awaited() { return session().get<UnitLists>().awaited; }

bool is_unit_lost(int64_t unit) {
    if (are_units_awaited() || get_battle_bag().get_bag_hero(unit)) return false;
    const auto is_lent = session().get<UnitLists>().is_lent.lock();
    return !is_lent || !(*is_lent)(unit);
}

Subscription lend_units(std::function<bool(int64_t)> is_lent) {
    auto held = std::make_shared<std::function<bool(int64_t)>>(std::move(is_lent));
    session().get<UnitLists>().is_lent = held;
    return when_ended([held]() mutable { held.reset(); });
}

const QvBagHERO* QvHeroBat::get_hero_db() const { return get_battle_bag().get_bag_hero(mDbID); }

const JXUnitDT* QvHeroBat::get_hero_cfg() const {
    const QvBagHERO* hero = get_hero_db();
    return hero ? hero->get_hero_cfg() : nullptr;
}

// Members

void QvTeamMbr::init_from_bag(int32_t slot, const QvBagHERO& unit) {
    mSlot = slot;
    mDbID = unit.mDbID;
    mCfgID = unit.mCfgID;
    ref_team_mbr(&unit);
}

void QvTeamMbr::ref_team_mbr(const QvBagHERO* unit) {
    if (!unit) return;
    mLevel = unit->mHeroLv;
    mColor = unit->mColor;
}

bool QvTeamMbr::init_from_temp(const std::vector<std::string_view>& fields) {
    QvTeamMbr read = *this;
    if (fields.size() < 2 || !read_field(fields[0], read.mSlot) || !read_field(fields[1], read.mDbID)) return false;
    *this = read;
    return true;
}

bool QvTeamMbr::init_from_strs(const std::vector<std::string_view>& fields) {
    QvTeamMbr read = *this;
    const bool numbers = fields.size() >= 5 && read.init_from_temp(fields) && read_field(fields[2], read.mCfgID) &&
                         read_field(fields[3], read.mLevel) && read_field(fields[4], read.mColor);
    if (!numbers) return false;
    if (fields.size() >= 7) {
        read.mPosX = to_number(fields[5]);
        read.mPosY = to_number(fields[6]);
        if (!read.mPosX || !read.mPosY) return false;
    }
    *this = read;
    return true;
}

std::string QvTeamMbr::trans_to_str() const {
    std::string text = format_text("%d,%d,%d,%d,%d", {mSlot, mDbID, mCfgID, mLevel, mColor});
    if (mPosX && mPosY) text += format_text(",%.0f,%.0f", {*mPosX, *mPosY});
    return text;
}

std::string team_members_tostr(const TeamGroup& group, bool own_only) {
    std::string text;
    for (const auto& [slot, member] : group) {
        if (!own_only || !is_unit_lost(member.mDbID)) text += member.trans_to_str() + "|";
    }
    return text;
}

TeamGroup team_member_parser(std::string_view text) {
    TeamGroup group;
    for (const std::string_view entry : string_split(text, '|')) {
        const auto fields = string_split(entry, ',');
        if (fields.size() < 5) break;
        if (QvTeamMbr member; member.init_from_strs(fields)) group[member.mSlot] = member;
    }
    return group;
}

TeamMemberType to_team_type(int32_t unit_kind) {
    switch (unit_kind) {
        case OBJT_HERO: return TEAM_TYPE_HERO;
        case OBJT_LEAD: return TEAM_TYPE_LEAD;
        case OBJT_BUILD: return TEAM_TYPE_BUILD;
        case OBJT_YJUN: return TEAM_TYPE_EXFORCE;
        default: return TEAM_TYPE_NONE;
    }
}

// Making one

namespace {

void give_name(QvBatTeam& team) {
    team.mName = get_game_text(1900, "编队") + std::to_string(team.mTeamID);
    team.set_team_dirty(TEAM_TYPE_NAME);
}

}  // namespace

QvBatTeam create_new_team(int32_t purpose, int32_t kind) {
    const auto& others = get_battle_bag().get_kind_team(kind);
    auto highest = static_cast<int32_t>(others.size());
    for (const QvBatTeam& other : others) highest = std::max(highest, other.mTeamID);
    QvBatTeam team;
    team.mType = purpose;
    team.mKindID = kind;
    team.mTeamID = highest + 1;
    give_name(team);
    return team;
}

QvBatTeam clone_new_team_from(int32_t kind, int32_t team_id, const QvBatTeam& from) {
    QvBatTeam team = clone_team_from(from);
    team.mKindID = kind;
    team.mTeamID = team_id;
    give_name(team);
    return team;
}

QvBatTeam clone_team_from(const QvBatTeam& from) {
    QvBatTeam team;
    team.init_from_team(from);
    return team;
}

void QvBatTeam::init_from_team(const QvBatTeam& other, std::optional<int32_t> purpose) {
    const auto reported = std::pair(mPowerT, mPointT);
    *this = other;
    mType = purpose.value_or(mType);
    std::tie(mPowerT, mPointT) = reported;
}

bool QvBatTeam::init_team_from_net(const QvTeamDT& record) {
    mbSafe = true;
    mType = record.mTeamType;
    mKindID = record.mKindID;
    mTeamID = record.mTeamID;
    mName = record.mstrName;
    mLead = team_member_parser(record.mstrCenturion);
    mHero = team_member_parser(record.mstrHero);
    mArmY = team_member_parser(record.mstrExforce);
    mRunes = team_member_parser(record.mstrRune);
    mBuild = team_member_parser(record.mstrBuild);
    if (mKindID > 0) return true;
    log_line("netTeamEr", {{"KindID", mKindID}, {"TeamID", mTeamID}});
    return false;
}

void QvBatTeam::load_local_team() {
    clear_team_mbrs();
    const std::string saved = LCGetUserCfgStr("LocalPlayer", "", "");
    for (std::string_view text = saved; !text.empty();) {
        const size_t end = std::min(text.find("!!"), text.size());
        const auto section = string_split(text.substr(0, end), '!');
        text.remove_prefix(std::min(end + 2, text.size()));
        if (section.size() < 2) continue;
        if (section[0] == "HERO") mHero = team_member_parser(section[1]);
        if (section[0] == "LEAD") mLead = team_member_parser(section[1]);
        if (section[0] == "BUILD") mBuild = team_member_parser(section[1]);
        if (section[0] == "YJUN") mArmY = team_member_parser(section[1]);
    }
}

const TeamGroup* QvBatTeam::get_team_members(TeamMemberType type) const {
    switch (type) {
        case TEAM_TYPE_HERO: return &mHero;
        case TEAM_TYPE_EXFORCE: return &mArmY;
        case TEAM_TYPE_RUNE: return &mRunes;
        case TEAM_TYPE_BUILD: return &mBuild;
        case TEAM_TYPE_LEAD: return &mLead;
        default: return nullptr;
    }
}

TeamGroup* QvBatTeam::get_team_members(TeamMemberType type) {
    return const_cast<TeamGroup*>(std::as_const(*this).get_team_members(type));
}

// Edits

int32_t QvBatTeam::get_limit_count(TeamMemberType type) const {
    if (!is_count_limit()) return MAX_GUARD;
    switch (type) {
        case TEAM_TYPE_HERO: return MAX_GUARD;
        case TEAM_TYPE_EXFORCE: return MAX_ARMY;
        case TEAM_TYPE_BUILD: return MAX_BUILD;
        case TEAM_TYPE_RUNE:
        case TEAM_TYPE_LEAD: return 1;
        default: return 0;
    }
}

int32_t QvBatTeam::get_member_slot(TeamMemberType type, int32_t wanted) const {
    const TeamGroup* group = get_team_members(type);
    if (!group) return -1;
    const int32_t most = get_limit_count(type);
    if (most == 1) return 1;
    const auto is_free = [&](int32_t slot) {
        const auto member = group->find(slot);
        return member == group->end() || member->second.is_empty();
    };
    if (wanted > 0 && is_free(wanted)) return wanted;
    for (int32_t slot = 1; slot <= most; ++slot) {
        if (is_free(slot)) return slot;
    }
    return wanted;
}

int32_t QvBatTeam::add_team_member(TeamMemberType type, int32_t wanted, int64_t unit) {
    if (!get_battle_bag().get_bag_hero(unit)) return 0;
    const int32_t slot = get_member_slot(type, wanted > get_limit_count(type) ? 0 : wanted);
    return slot < 1 ? 0 : update_team_member(type, slot, unit);
}

int32_t QvBatTeam::update_team_member(TeamMemberType type, int32_t slot, int64_t unit) {
    TeamGroup* group = get_team_members(type);
    if (!group || slot < 1 || slot > get_limit_count(type)) return -1;
    group->erase(slot);
    set_team_dirty(type);
    const QvBagHERO* held = get_battle_bag().get_bag_hero(unit);
    if (!held) return -1;
    (*group)[slot].init_from_bag(slot, *held);
    return slot;
}

void QvBatTeam::swap_members(TeamMemberType type, int32_t one, int32_t other) {
    TeamGroup* group = get_team_members(type);
    if (!group || one == other) return;
    auto first = group->extract(one), second = group->extract(other);
    for (auto* const moved : {&first, &second}) {
        if (moved->empty()) continue;
        moved->key() = moved->mapped().mSlot = moved == &first ? other : one;
        group->insert(std::move(*moved));
    }
    update_mbr_props(type);
    set_team_dirty(type);
}

bool QvBatTeam::remove_from_team(TeamMemberType type, int64_t unit) {
    TeamGroup* group = get_team_members(type);
    if (!group || std::erase_if(*group, [&](const auto& entry) { return entry.second.mDbID == unit; }) == 0)
        return false;
    set_team_dirty(type);
    return true;
}

bool QvBatTeam::remove_from_mbr(TeamMemberType type, int32_t slot) {
    TeamGroup* group = get_team_members(type);
    if (!group || group->erase(slot) == 0) return false;
    set_team_dirty(type);
    return true;
}

bool QvBatTeam::push_team_member(TeamMemberType type, const QvTeamMbr& member) {
    TeamGroup* group = get_team_members(type);
    if (group) (*group)[member.mSlot] = member;
    return group != nullptr;
}

void QvBatTeam::set_team_dirty(TeamMemberType type) {
    mDirtys.insert(type);
    edited_ = true;
}

void QvBatTeam::clear_team_mbrs() {
    mDirtys.clear();
    for (const TeamMemberType type : kTeamGroups) {
        get_team_members(type)->clear();
        set_team_dirty(type);
    }
}

void QvBatTeam::set_all_dirty(bool dirty) {
    mDirtys.clear();
    edited_ = dirty;
    if (!dirty) return;
    mDirtys.insert(std::begin(kTeamGroups), std::end(kTeamGroups));
    mDirtys.insert(TEAM_TYPE_NAME);
}

// Questions

namespace {

int32_t count_members(const TeamGroup& group) {
    return static_cast<int32_t>(std::ranges::count_if(group, [](const auto& entry) { return entry.second.mDbID > 0; }));
}

}  // namespace

bool QvBatTeam::is_member_full(TeamMemberType type) const {
    const TeamGroup* group = get_team_members(type);
    return !group || count_members(*group) >= get_limit_count(type);
}

bool QvBatTeam::is_members_empty(TeamMemberType type) const {
    const TeamGroup* group = get_team_members(type);
    return !group || count_members(*group) == 0;
}

bool QvBatTeam::has_team_member(TeamMemberType type, int64_t unit) const {
    const TeamGroup* group = get_team_members(type);
    return group && std::ranges::any_of(*group, [&](const auto& entry) { return entry.second.mDbID == unit; });
}

bool QvBatTeam::has_same_unit(TeamMemberType type, int32_t cfg_id) const {
    const TeamGroup* group = get_team_members(type);
    return group && std::ranges::any_of(*group, [&](const auto& entry) {
               const QvBagHERO* unit = get_battle_bag().get_bag_hero(entry.second.mDbID);
               if (unit) return unit->mCfgID == cfg_id;
               return entry.second.mCfgID == cfg_id && !is_unit_lost(entry.second.mDbID);  // a lent one
           });
}

void QvBatTeam::get_member_ids(TeamMemberType type, std::vector<int64_t>& ids, std::set<int64_t>& seen) const {
    const TeamGroup* group = get_team_members(type);
    if (!group) return;
    for (const auto& [slot, member] : *group) {
        if (seen.insert(member.mDbID).second) ids.push_back(member.mDbID);
    }
}

const QvBagHERO* QvBatTeam::get_team_hero(int32_t slot, TeamMemberType type) const {
    const TeamGroup* group = get_team_members(type);
    if (!group || !group->contains(slot)) return nullptr;
    return get_battle_bag().get_bag_hero(group->at(slot).mDbID);
}

std::string QvBatTeam::team_member_tostr(TeamMemberType type) const {
    const TeamGroup* group = get_team_members(type);
    return group ? team_members_tostr(*group, mbSafe) : "";
}

void QvBatTeam::update_mbr_props(TeamMemberType type) {
    TeamGroup* group = get_team_members(type);
    if (!group) return;
    for (auto& [slot, member] : *group) member.ref_team_mbr(get_battle_bag().get_bag_hero(member.mDbID));
}
