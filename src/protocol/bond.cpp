#include "protocol/bond.h"

void add_bond_messages(MessageCatalogue& all) {
    all.add_questions<JexFettersSend>();
    all.add<JexFettersGet, JexFetterUpSend, JexFetterUpGet, JexFateAwardSend, JexFateAwardGet>();
}
