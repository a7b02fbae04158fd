#include "protocol/star_plan.h"

void add_star_plan_messages(MessageCatalogue& all) {
    all.add<SCPCaiNTF, CSPlanCaiSQ, SCPlanCaiSQ, CSPlanCaiPz, SCPlanCaiPz, CSPlanCaiJF, SCPlanCaiJF, CSPCaiJfPz,
            SCPCaiJfPz, CSPCAllSQ, SCPCAllSQ>();
}
