#include "protocol/bond.h"

void add_bond_messages(MessageCatalogue& all) {
    all.add<JexFettersSend, JexFettersGet, JexFetterUpSend, JexFetterUpGet, JexFateAwardSend, JexFateAwardGet>();
}
