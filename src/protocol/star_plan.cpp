#include "protocol/star_plan.h"

void add_star_plan_messages(MessageCatalogue& all) {
    all.add_questions<CSPlanCaiJF, CSPCAllSQ>();
    all.add<SCPCaiNTF, CSPlanCaiSQ, SCPlanCaiSQ, CSPlanCaiPz, SCPlanCaiPz, SCPlanCaiJF, CSPCaiJfPz, SCPCaiJfPz,
            SCPCAllSQ>();
}
