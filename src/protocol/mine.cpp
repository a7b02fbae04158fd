#include "protocol/mine.h"

void add_mine_messages(MessageCatalogue& all) {
    all.add<JexMineInitResult, JexMineCoinGet, JexMineCoinResult, JexMinerBackSend, JexMinerBackResult, JexMineUpSend,
            JexMineUpResult>();
    all.add_questions<JexMineInitSend>();
}
