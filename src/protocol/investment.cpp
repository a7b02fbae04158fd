#include "protocol/investment.h"

void add_investment_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgTouZiDataMsg>();
    all.add<JexMsgTouZiDataMsgAck, JexMsgTouZiGetMsg, JexMsgTouZiGetMsgAck>();
}
