#include "protocol/artifact.h"

void add_artifact_messages(MessageCatalogue& all) {
    all.add_questions<JexArtifactInit, JexRelicInit>();
    all.add<JexArtifactGet, JexRelicGet, JexRelicOPTSend, JexRelicOPTResult, JexArtifactOPTSend, JexArtifactOPTResult,
            JexArtifactUpdate, JexRelicUpdate>();
}
