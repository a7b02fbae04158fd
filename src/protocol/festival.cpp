#include "protocol/festival.h"

void add_festival_messages(MessageCatalogue& all) {
    all.add<CSLumOneYREQ, SCLumOneYREQ, CSLumGMShopREQ, SCLumGMShopREQ, CSLumGMShopBuy, SCLumGMShopBuy, CSLumDjqOpt,
            SCLumDjqOpt, CSLumNumGET, SCLumNumGET>();
}
