#include "territory/tab/own_title.h"

#include <algorithm>

#include "base/log.h"
#include "base/owner.h"
#include "base/sums.h"
#include "net/login_inf.h"
#include "net/message_node.h"
#include "net/packet_mgr.h"
#include "player/events.h"
#include "tables/territory/ids.h"
#include "territory/tab/title_rules.h"

namespace {

struct OwnTitle {
    std::optional<JxGetTitleInfoMsgAck> told;
};

std::optional<JxGetTitleInfoMsgAck>& title() { return session().get<OwnTitle>().told; }

void tell_change() {
    update_red_dot(RID_LDJW_409000);
    events().raise(EVN_OWN_TITLE);
}

void take_step(const JxLandTitleOpMsgAck& done) {
    if (done.mRet != 0 || done.mOptType == TITLE_RAISE)
        JexSendMsgToS(JxGetTitleInfoMsg{get_role_id()});  // where it hasn't come by itself
    if (done.mRet != 0) return log_line("LandTitleOp", {{"ret", done.mRet}});
    if (!title()) return;
    if (done.mOptType == TITLE_DAILY) title()->mDailyRwd = 1;
    for (TitleTask& task : title()->mTaskProList) {
        if (done.mOptType == TITLE_TASK && task.mTaskId == done.mTaxNum) task.mState = 1;
    }
    tell_change();
}

}  // namespace

const std::optional<JxGetTitleInfoMsgAck>& own_title() { return title(); }

bool is_ready(const TitleTask& task) {
    const JXLandTTaskCsv* asked = get_land_title_task_data(task.mTaskId);
    return asked && task.mState != 1 && task.mValue >= asked->target();
}

bool has_title_news() {
    if (!title()) return false;
    if (title()->mDailyRwd == 0) return true;
    const JXLandTitleCsv* next = get_land_title_data(add_up_to_limit(title()->mTitleId, 1));
    if (!next) return false;
    const std::vector<TitleTask> tasks = list_title_tasks(*next, title()->mTaskProList);
    return std::ranges::any_of(tasks, is_ready) || std::ranges::all_of(tasks, &TitleTask::mState);
}

void hear_titles(QvMsgNode& world) {
    world.on([](const JxGetTitleInfoMsgAck& told) {
        title() = told;
        tell_change();
    });
    world.on(take_step);
}
