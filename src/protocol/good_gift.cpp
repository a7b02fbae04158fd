#include "protocol/good_gift.h"

void add_good_gift_messages(MessageCatalogue& all) {
    all.add<JexMsgActGoodGiftDataMsg, JexMsgActGoodGiftDataMsgAck, JexMsgActGoodGiftGetMsg, JexMsgActGoodGiftGetMsgAck,
            JexMsgActChaosGiftMsg, JexMsgActChaosGiftMsgAck, CSLumGiveGiftREQ, SCLumGiveGiftREQ, CSLumGiveGiftGet,
            SCLumGiveGiftGet, CSLumChaosGift, SCLumChaosGift>();
}
