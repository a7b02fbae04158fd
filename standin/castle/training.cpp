// Leaders, armies and archers, whom the player trains.

#include "protocol/training.h"

#include <algorithm>

#include "standin/castle/steps.h"
#include "standin/deeds.h"
#include "tables/race_job.h"
#include "tables/unit.h"

namespace {

/// The step that is asked for; one at the top where that makes no sense. A locked unit has level 0.
UpgradeStep training_step(const JexTrainingOpMsg& ask, const TrainingEntity& unit) {
    const JXUnitDT* row = get_unit_data(ask.mEntityID);
    const bool fits = row && row->is_kind_of(static_cast<int32_t>(ask.mEntityType)) &&
                      (ask.mOptType == TrainingOpType::UNLOCK) == (unit.mLv == 0);
    if (fits && ask.mEntityType == TrainingType::LEAD) {
        return ask.mOptType == TrainingOpType::LEADUP ? command_step(ask.mEntityID, unit.mLeaderLv)
                                                      : leader_step(ask.mEntityID, unit.mLv, unit.mLeaderLv);
    }
    if (!fits || ask.mOptType == TrainingOpType::LEADUP) return {.at_top = true};
    return ask.mEntityType == TrainingType::ARMY ? army_step(ask.mEntityID, unit.mLv) : archer_step(unit.mLv);
}

Deed deed_of_training(TrainingType type) {
    if (type == TrainingType::ARCHER) return Deed::ArcherRaised;
    return type == TrainingType::ARMY ? Deed::ArmyRaised : Deed::LeaderRaised;
}

JexTrainingOpMsgAck train_unit(StandIn& servers, const JexTrainingOpMsg& ask) {
    JexTrainingOpMsgAck done{ask.mUid, ask.mOptType, ask.mEntityType, ask.mEntityID};
    auto& units = servers.account.trained[ask.mEntityType];
    auto unit = std::ranges::find(units, ask.mEntityID, &TrainingEntity::mEntityID);
    const TrainingEntity locked{.mEntityID = ask.mEntityID, .mLeaderLv = 1};
    done.mRet = take_step(servers, training_step(ask, unit == units.end() ? locked : *unit), TRAIN_OPT);
    if (done.mRet != GRANTED) return done;
    if (unit == units.end()) unit = units.insert(unit, locked);
    done.mOptEndLv = ++(ask.mOptType == TrainingOpType::LEADUP ? unit->mLeaderLv : unit->mLv);
    if (ask.mOptType != TrainingOpType::LEADUP) did(servers, deed_of_training(ask.mEntityType), 1, done.mOptEndLv);
    return done;
}

/// Of those beyond the first few the veteran can unlock one, and is on his way to the others.
void leave_units_to_unlock(Account& account, TrainingType type, size_t owned) {
    auto& units = account.trained[type];
    for (size_t i = 0; i < units.size(); ++i) {
        const UnitActiveCsv* unlock = get_unit_active_data(units[i].mEntityID);
        if (unlock) account.items[unlock->mActiveItemID] = i <= owned ? unlock->mActiveItemNum + 40 : 12;
    }
    units.resize(std::min(units.size(), owned));
}

}  // namespace

void answer_training(StandIn& servers) {
    Account& account = servers.account;

    servers.for_veteran([&] {
        leave_units_to_unlock(account, TrainingType::LEAD, 4);
        leave_units_to_unlock(account, TrainingType::ARMY, 5);
    });
    servers.on([&](const JexGetTrainingEntityMsg& ask) {
        return JexGetTrainingEntityMsgAck{ask.mUid, ask.mEntityType, account.trained[ask.mEntityType]};
    });
    servers.on([&](const JexTrainingOpMsg& ask) { return train_unit(servers, ask); });
}
