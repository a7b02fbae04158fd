#include "protocol/training.h"

bool can_train(TrainingType type) {
    return type == TrainingType::LEAD || type == TrainingType::ARMY || type == TrainingType::ARCHER;
}

namespace {

void stream_entities(Stream& s, TrainingType type, std::vector<TrainingEntity>& entities, int32_t count) {
    if (s.reading()) entities.assign(can_train(type) && !s.failed() ? static_cast<size_t>(count) : 0, {});
    for (TrainingEntity& entity : entities) {
        s(entity.mLv, entity.mEntityID);
        if (type == TrainingType::LEAD) s(entity.mLeaderLv);
    }
}

}  // namespace

void JexGetTrainingEntityMsgAck::stream(Stream& s) {
    s(mUid, mEntityType);
    if (!can_train(mEntityType)) {  // its entities have no bytes, so their count can't be held against what is left
        int32_t count = 0;
        if (s.reading()) mEntityList.clear();
        return s(count);
    }
    stream_entities(s, mEntityType, mEntityList, s.count(mEntityList.size()));
}

void JexRltTrainEntityXSC::stream(Stream& s) {
    s(mUid, mEntityType);
    stream_entities(s, mEntityType, mEntityList, 1);
}

void add_training_messages(MessageCatalogue& all) {
    all.add_questions<JexGetTrainingEntityMsg>();
    all.add<JexGetTrainingEntityMsgAck, JexTrainingOpMsg, JexTrainingOpMsgAck, JexGetTrainEntityXCS,
            JexRltTrainEntityXSC>();
}
