#pragma once

/// Whether a bounty task of the territory is done and its reward waits. The board that lists the tasks says so too,
/// whenever it has looked.
bool getCanVal();
void setCanVal(bool waits);

void hear_bounty_messages(class QvMsgNode& world);
