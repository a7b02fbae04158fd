#pragma once

#include <map>

#include "base/event.h"
#include "base/owner.h"
#include "protocol/star_plan.h"

/// The colour-star plan: how far its missions are, and which boxes their points have opened.
struct StarPlan {
    std::map<int32_t, TaskProgress> missions;  // by mission
    std::map<int32_t, PlanPoints> plans;       // by type of points
    double ends_at = 0;                        // by the game's steady clock; 0: it doesn't run
};
inline StarPlan& star_plan() { return session().get<StarPlan>(); }

enum class StarPlanPart { Missions, Boxes };
inline constexpr EventKey<StarPlanPart> STAR_PLAN_EVN{"StarPlan"};  // what has changed
inline constexpr EventKey<> PLAN_STAR_RED_EVN{"PlanStarRed"};

void hear_star_plan_messages(class QvMsgNode& world);
