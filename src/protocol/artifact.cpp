#include "protocol/artifact.h"

void add_artifact_messages(MessageCatalogue& all) {
    all.add<JexArtifactInit, JexArtifactGet, JexRelicInit, JexRelicGet, JexRelicOPTSend, JexRelicOPTResult,
            JexArtifactOPTSend, JexArtifactOPTResult, JexArtifactUpdate, JexRelicUpdate>();
}
