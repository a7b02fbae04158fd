#include "protocol/bag.h"

void add_bag_messages(MessageCatalogue& all) {
    all.add_questions<JxGetBagMsg>();
    all.add<JexGMMsg, JxGetBagMsgAck, JxUpdateBagInfoMsg, JxUpdateBagInfoMsgAck, JexSPITEMMsg, JexSPITEMBackMsg,
            JexItemFunSendMsg, JexItemFuncGetMsg>();
}
