#include "activity/star_plan.h"

#include "base/clock.h"
#include "net/message_node.h"

namespace {

void tell(std::initializer_list<StarPlanPart> parts) {
    for (const StarPlanPart part : parts) events().raise(STAR_PLAN_EVN, part);
}

void take_missions(const std::vector<TaskProgress>& missions) {
    for (const TaskProgress& mission : missions) star_plan().missions[mission.mID] = mission;
}

}  // namespace

void hear_star_plan_messages(QvMsgNode& world) {
    world.on([](const SCPCaiNTF& further) {
        take_missions({further.mMission});
        star_plan().plans[further.mPlanType].mPoints = further.mPoints;
        JexSendMsgToS(CSPlanCaiJF{});
        tell({StarPlanPart::Missions});
    });
    world.on([](const SCPlanCaiSQ& group) {
        take_missions(group.mMissions);
        tell({StarPlanPart::Missions});
    });
    world.on([](const SCPCAllSQ& page) {
        take_missions(page.mMissions);
        if (page.isLast()) star_plan().ends_at = page.mCodes > 0 ? 0 : game_clock().steady() + page.mLeftSce;
    });
    world.on([](const SCPlanCaiPz& taken) {
        if (taken.mCodes == 0) {
            for (const int32_t mission : taken.mTskAry) star_plan().missions[mission].mState = REWARD_TAKEN;
        }
        tell({StarPlanPart::Boxes, StarPlanPart::Missions});
        events().raise(PLAN_STAR_RED_EVN);
    });
    world.on([](const SCPlanCaiJF& points) {
        for (const PlanPoints& plan : points.mPlans) star_plan().plans[plan.mPlanType] = plan;
        tell({StarPlanPart::Boxes});
        events().raise(PLAN_STAR_RED_EVN);
    });
    world.on([](const SCPCaiJfPz& opened) {
        if (opened.mCodes == 0) {
            for (const int32_t box : opened.mPntAry) star_plan().plans[opened.mPlanType].mBoxes[box] = REWARD_TAKEN;
        }
        tell({StarPlanPart::Boxes});
        events().raise(PLAN_STAR_RED_EVN);
    });
}
