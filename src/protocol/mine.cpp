#include "protocol/mine.h"

void add_mine_messages(MessageCatalogue& all) {
    all.add<JexMineInitSend, JexMineInitResult, JexMineCoinGet, JexMineCoinResult, JexMinerBackSend, JexMinerBackResult,
            JexMineUpSend, JexMineUpResult>();
}
