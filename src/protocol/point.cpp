#include "protocol/point.h"

void add_point_messages(MessageCatalogue& all) {
    all.add_questions<JexPointSend>();
    all.add<JexPointGet, JexAwardSend, JexAwardGet>();
}
