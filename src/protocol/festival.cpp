#include "protocol/festival.h"

void add_festival_messages(MessageCatalogue& all) {
    all.add_questions<CSLumOneYREQ, CSLumGMShopREQ, CSLumNumGET>();
    all.add<SCLumOneYREQ, SCLumGMShopREQ, CSLumGMShopBuy, SCLumGMShopBuy, CSLumDjqOpt, SCLumDjqOpt, SCLumNumGET>();
}
