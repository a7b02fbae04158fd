#pragma once

/// Whether a bounty task of the territory is done and its reward waits. The board that lists the tasks says so too,
/// whenever it has looked.
bool getCanVal();
void setCanVal(bool waits);

/// One page of the list of bounties; the last one tells whether any waits.
void recTaskMsg(const struct JxGetTotalTaskMsgAck& page);

void hear_bounty_messages(class QvMsgNode& world);
