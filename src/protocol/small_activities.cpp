#include "protocol/small_activities.h"

void add_small_activities_messages(MessageCatalogue& all) {
    all.add_questions<MsgCSDayBUY, CSRnkUseGET, MsgCSExchGET, CSYJiuCrd>();
    all.add<MsgSCDayBUY, SCRnkUseGET, CSPickUsePrz, SCPickUsePrz, MsgSCExchGET, MsgCSOnExch, MsgSCOnExch, MsgCSChLi,
            MsgSCChLi, SCYJiuCrd, CSSuperTQ, SCSuperTQ>();
}
