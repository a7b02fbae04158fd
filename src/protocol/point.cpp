#include "protocol/point.h"

void add_point_messages(MessageCatalogue& all) { all.add<JexPointSend, JexPointGet, JexAwardSend, JexAwardGet>(); }
