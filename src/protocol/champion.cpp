#include "protocol/champion.h"

void add_champion_messages(MessageCatalogue& all) {
    all.add_questions<JexMsg_C2S_1131, JexMsg_C2S_1133, JexMsg_C2S_1135, JexMsg_C2S_1137, JexMsg_C2S_1147>();
    all.add<JexMsg_S2C_1130, JexMsg_S2C_1132, JexMsg_S2C_1134, JexMsg_S2C_1136, JexMsg_S2C_1138, JexMsg_C2S_1141,
            JexMsg_S2C_1142, JexMsg_C2S_1143, JexMsg_S2C_1144, JexMsg_S2C_1146, JexMsg_S2C_1148>();
}
