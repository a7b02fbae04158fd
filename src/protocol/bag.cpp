#include "protocol/bag.h"

void add_bag_messages(MessageCatalogue& all) {
    all.add<JexGMMsg, JxGetBagMsg, JxGetBagMsgAck, JxUpdateBagInfoMsg, JxUpdateBagInfoMsgAck, JexSPITEMMsg,
            JexSPITEMBackMsg, JexItemFunSendMsg, JexItemFuncGetMsg>();
}
