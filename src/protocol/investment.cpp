#include "protocol/investment.h"

void add_investment_messages(MessageCatalogue& all) {
    all.add<JexMsgTouZiDataMsg, JexMsgTouZiDataMsgAck, JexMsgTouZiGetMsg, JexMsgTouZiGetMsgAck>();
}
