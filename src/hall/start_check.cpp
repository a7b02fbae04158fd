#include "hall/start_check.h"

#include <algorithm>

#include "app/timers.h"
#include "common/hub/questions.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "protocol/building.h"
#include "protocol/formation.h"
#include "protocol/hero.h"
#include "protocol/rune.h"
#include "protocol/training.h"

namespace {

constexpr int kMostTries = 11;
constexpr double kInterval = 0.5;  // seconds from look to look

enum PartOfData : size_t { LEADERS, ARMIES, ARCHERS, HEROES, BUILDINGS, FORMATIONS, ALL_PARTS };

PartOfData part_of(TrainingType type) {
    switch (type) {
        case TrainingType::LEAD: return LEADERS;
        case TrainingType::ARMY: return ARMIES;
        case TrainingType::ARCHER: return ARCHERS;
    }
    return ALL_PARTS;
}

}  // namespace

void keep_units_known() {
    keep_known(JexGetTrainingEntityMsg{0, TrainingType::LEAD}, {.at_start = 0.10});
    keep_known(JexGetTrainingEntityMsg{0, TrainingType::ARMY}, {.at_start = 0.13});
    keep_known(JexGetTrainingEntityMsg{0, TrainingType::ARCHER}, {.at_start = 0.16});
    keep_known(JexGetBuildMsg{}, {.at_start = 0.16});
    keep_known(JexMsgHeroBagGet{}, {.at_start = 0.20});
    for (int32_t kind = 1; kind <= kRuneKinds; ++kind) {
        keep_known(JexSlotGetMsg{kind}, {.at_start = 0.22});
        keep_known(JexRuneInfoMsg{kind}, {.at_start = 0.22});
    }
    keep_known(JxMsgCSTeam{}, {.at_start = 0.40});
}

void StartCheck::ask_for_runes() {
    for (int32_t kind = 1; kind <= kRuneKinds; ++kind)
        send_staged({{0.3, JexSlotGetMsg{kind}}, {0.3, JexRuneInfoMsg{kind}}});
}

StartCheck::StartCheck() : parts_(ALL_PARTS) {
    set_units_awaited(true);
    const int64_t role = get_role_id();
    for (const TrainingType type : {TrainingType::LEAD, TrainingType::ARMY, TrainingType::ARCHER}) {
        parts_[part_of(type)].ask = [=] { JexSendMsgToS(JexGetTrainingEntityMsg{role, type}); };
    }
    parts_[HEROES].ask = [=] { JexSendMsgToS(JexMsgHeroBagGet{role}); };
    parts_[BUILDINGS].ask = [] { JexSendMsgToS(JexGetBuildMsg{}); };
    parts_[FORMATIONS].ask = [=] { JexSendMsgToS(JxMsgCSTeam{role}); };

    node_.on([this, role](const JexGetTrainingEntityMsgAck& list) {
        const PartOfData part = part_of(list.mEntityType);
        if (list.mUid == role && part != ALL_PARTS) parts_[part].here = true;
    });
    node_.on([this](const JexMsgHeroBagInit& page) { parts_[HEROES].here |= page.isLast(); });
    hear_buildings();
    node_.on([this](const JxMsgTeamSC& page) { parts_[FORMATIONS].here |= page.isLast(); });
    node_.on([this](const JexRuneInfoMsgAck& part) {
        if (part.mRet != 0 || part.isLast()) rune_lists_.insert(part.mType);
    });
}

/// Their list only names them: each one's level is asked for then, and on a slow line comes after the formations.
void StartCheck::hear_buildings() {
    node_.on([this](const JexGetBuildMsgAck& list) {
        if (list.mRet != 0 || buildings_) return;
        buildings_.emplace(list.mBuildList.begin(), list.mBuildList.end());
        parts_[BUILDINGS].here = buildings_->empty();
    });
    node_.on([this](const JexBuildDetailMsgAck& detail) {
        if (!buildings_) return;
        buildings_->erase(detail.mBuildingID);
        parts_[BUILDINGS].here |= buildings_->empty() || detail.mRet != 0;  // a refusal won't get better
    });
}

StartCheck::State StartCheck::tick(double dt) {
    mInitDelay -= dt;
    if (mInitDelay > 0) return State::Waiting;
    mInitDelay = kInterval;
    const bool can_play = get_battle_bag().get_main_bat_team() != nullptr;
    if (mTryInit >= kMostTries && can_play) parts_[FORMATIONS].here = true;  // the others may come later
    if (std::ranges::all_of(parts_, &Part::here)) {
        set_units_awaited(false);
        return can_play ? State::Ready : State::Failed;
    }
    if (mTryInit >= kMostTries) return can_play ? State::Partly : State::Failed;
    ++mTryInit;
    ask_again();
    return State::Waiting;
}

/// A list of formations that is on its way, with the main one in it already, isn't asked for twice.
void StartCheck::ask_again() {
    const bool teams_come = get_battle_bag().get_main_bat_team() != nullptr;
    for (size_t part = 0; part < ALL_PARTS; ++part) {
        if (!parts_[part].here && !(part == FORMATIONS && teams_come)) parts_[part].ask();
    }
}
