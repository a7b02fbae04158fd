#include "protocol/formation.h"

#include "base/log.h"

namespace {

/// The server knows no such kind of battle, but it is the one to refuse.
void note_bad_kind(const Stream& s, std::string_view request, int32_t kind) {
    if (!s.reading() && kind < 1) log_line(request, {{"KindID", kind}});
}

}  // namespace

void JxCSTeamMdy::stream(Stream& s) {
    note_bad_kind(s, "C2S_733(TeamMdy)", mKindID);
    s(mUid, mTeamID, mKindID, mTeamType, mChanges);
}

void JxCSTeamPower::stream(Stream& s) {
    note_bad_kind(s, "C2S_737(TeamPower)", mKindID);
    s(mTeamID, mKindID, mPowerT);
}

void add_formation_messages(MessageCatalogue& all) {
    all.add_questions<JxMsgCSTeam>();
    all.add<JxMsgTeamSC, JxCSTeamMdy, JxTeamMdySC, JxCSTeamPower, JxTeamPowerSC, JxTeamGetReq, JxTeamGetRst>();
}
