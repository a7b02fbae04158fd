#include "common/guide/progress.h"

#include "base/text.h"
#include "device/settings.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/player_info.h"

namespace {

/// "when the role was made|step|marks|passed": another role's memory isn't this one's.
constexpr auto kSetting = "GuideAt";

}  // namespace

GuideProgress::GuideProgress()
    : reconnected_(events().on(EVN_RECONNECTED, [this] {
          if (untold_) tell_server();
      })) {}

void GuideProgress::load() {
    record_ = {};
    passed_ = {};
    const std::string kept = LCGetUserCfgStr(kSetting);
    const auto parts = string_split(kept, '|');
    if (parts.size() < 3 || to_integer(parts[0]) != get_battle_bag().mRoleTM) return;
    record_ = {static_cast<int32_t>(to_integer(parts[1]).value_or(0)), read_guide_marks(parts[2])};
    if (parts.size() > 3) passed_ = read_guide_marks(parts[3]);
}

bool GuideProgress::update_system_guide_table(int32_t step, std::string_view marks) {
    known_ = true;
    const GuideRecord server{step, read_guide_marks(marks)};
    const int32_t before = record_.step;
    record_ = join_guide_records(record_, server);
    const bool knows_more = record_.marks != server.marks || (record_.step >= 2 && record_.step != server.step);
    if (knows_more) {
        tell_server();
    } else {
        keep();
    }
    return record_.step != before;
}

bool GuideProgress::update_guide_step(int32_t step) {
    if (step == record_.step) {
        untold_ = false;
        return false;
    }
    record_.step = step;
    keep();
    return true;
}

void GuideProgress::reached(int32_t step) {
    record_.step = step;
    passed_ = {};
    tell_server();
}

bool GuideProgress::pass(int32_t step) {
    if (!passed_.insert(step).second) return false;
    keep();
    return true;
}

void GuideProgress::finished(int32_t mark) {
    record_.marks.insert(mark);
    const SystemGuideCsv* under_way = record_.step < 2 ? nullptr : get_guide_with(record_.step);
    if (!under_way || under_way->mSID == mark) record_.step = 0;
    tell_server();
}

void GuideProgress::keep() {
    LCSetUserCfgStr(kSetting, std::to_string(get_battle_bag().mRoleTM) + "|" + std::to_string(record_.step) + "|" +
                                  write_guide_marks(record_.marks) + "|" + write_guide_marks(passed_));
}

void GuideProgress::tell_server() {
    keep();
    untold_ = true;
    JexSendMsgToS(JexMsgPlayerInfoOP{.mUid = get_role_id(),
                                     .mOpType = PLAYER_OP_TYPE_EX::GUIDESTEP,
                                     .mPara = record_.step,
                                     .mSystemStr = write_guide_marks(record_.marks)});
}
