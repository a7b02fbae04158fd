#include "protocol/good_gift.h"

void add_good_gift_messages(MessageCatalogue& all) {
    all.add_questions<JexMsgActGoodGiftDataMsg, JexMsgActChaosGiftMsg, CSLumGiveGiftREQ, CSLumChaosGift>();
    all.add<JexMsgActGoodGiftDataMsgAck, JexMsgActGoodGiftGetMsg, JexMsgActGoodGiftGetMsgAck, JexMsgActChaosGiftMsgAck,
            SCLumGiveGiftREQ, CSLumGiveGiftGet, SCLumGiveGiftGet, SCLumChaosGift>();
}
