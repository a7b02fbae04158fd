#include "protocol/statue.h"

void add_statue_messages(MessageCatalogue& all) {
    all.add_questions<CSShxREQ>();
    all.add<SCShxREQ, CSShxLvUP, SCShxLvUP, CSShxPick, SCShxPick>();
}
