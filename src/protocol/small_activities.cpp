#include "protocol/small_activities.h"

void add_small_activities_messages(MessageCatalogue& all) {
    all.add<MsgCSDayBUY, MsgSCDayBUY, CSRnkUseGET, SCRnkUseGET, CSPickUsePrz, SCPickUsePrz, MsgCSExchGET, MsgSCExchGET,
            MsgCSOnExch, MsgSCOnExch, MsgCSChLi, MsgSCChLi, CSYJiuCrd, SCYJiuCrd, CSSuperTQ, SCSuperTQ>();
}
