#include "common/points.h"

#include "net/packet_mgr.h"
#include "protocol/point.h"

void sendPointGet(int32_t kind) { JexSendMsgToS(JexPointSend{.mPointKind = kind}); }

void sendPointAwardGet(int32_t kind, int32_t reward) {
    JexSendMsgToS(JexAwardSend{.mPointKind = kind, .mPointList = {reward}});
}
