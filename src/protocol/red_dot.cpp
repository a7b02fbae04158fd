#include "protocol/red_dot.h"

void add_red_dot_messages(MessageCatalogue& all) {
    all.add_questions<JexRedDataReq>();
    all.add<JexRedDataResult, JexRedCancelReq, JexRedCancelResult>();
}
