#include "protocol/statue.h"

void add_statue_messages(MessageCatalogue& all) {
    all.add<CSShxREQ, SCShxREQ, CSShxLvUP, SCShxLvUP, CSShxPick, SCShxPick>();
}
