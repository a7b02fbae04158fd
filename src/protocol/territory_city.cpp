#include "protocol/territory_city.h"

void add_territory_city_messages(MessageCatalogue& all) {
    all.add_questions<JxGetTotalTaskMsg>();
    all.add<JxCityOpMsg, JxCityOpMsgAck, JxGetOfficeReward, JxGetOfficeRewardAck, JxRefreshOffice, JxRefreshOfficeAck,
            JxGetTotalTaskMsgAck, JxOptTaskMsg, JxOptTaskMsgAck>();
}
