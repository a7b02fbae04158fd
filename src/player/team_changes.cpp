#include "player/team_changes.h"

#include <algorithm>

#include "net/line_events.h"
#include "net/packet_mgr.h"
#include "player/events.h"

TeamChanges::TeamChanges()
    : events_{events().on(EVN_ANSWERED, [this](const int& request) { answered(request); }),
              events().on(EVN_LINE_LOST, [this] { line_lost(); }),
              events().on(EVN_RECONNECTED, [this] { line_is_back(); })} {}

void TeamChanges::send(const JxCSTeamMdy& change) {
    JexSendMsgToS(change);
    if (!jex_net().GetNet(NET_GAME)) return;  // the game is over
    told_.push_back(change);
    ++answers_due_;
}

void TeamChanges::answered(int request) {
    if (request != JxCSTeamMdy::kId || answers_due_ == 0) return;
    if (--answers_due_ == 0) told_.clear();
}

/// What hadn't left yet goes out by itself on the next line, and is answered there.
void TeamChanges::line_lost() {
    answers_due_ = static_cast<int>(std::ranges::count(get_packet_mgr().failed(), JxCSTeamMdy::kId, &Packet::id));
}

/// All of them, in their order: the last word on a group must stay the last.
void TeamChanges::line_is_back() {
    for (const JxCSTeamMdy& change : std::exchange(told_, {})) send(change);
}

TeamChanges& team_changes() { return session().get<TeamChanges>(); }
