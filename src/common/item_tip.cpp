#include "common/item_tip.h"

void openItemBaseTip(const ItemDT&, Node&, bool) {}
void close_item_tip() {}
