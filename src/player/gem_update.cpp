#include "player/gem_update.h"

#include <algorithm>

#include "base/log.h"
#include "player/change_bag.h"

namespace {

/// One overload for each kind of operation: changes the gem and tells the views that are about it. False where the
/// gem isn't there; then nothing has happened.
struct Apply {
    BatOBJBag& bag;
    int64_t gem;

    bool operator()(const std::monostate&) const { return false; }

    bool operator()(const DmdOptLvUp& done) const {
        if (!change([&](QvBagDmD& one) { one.mDmDLv = std::max(one.mDmDLv, done.mNewLv); })) return false;
        events().raise(MDM_VIEW_UPDATE, true);
        events().raise(MDM_SELE_UPDATE);
        return true;
    }
    bool operator()(const DmdOptLvDwn& done) const {
        if (!change([&](QvBagDmD& one) { one.mDmDLv = std::max(done.mDwnLv, 1); })) return false;
        events().raise(MDM_REST_UPDATE);
        events().raise(MDM_SELE_UPDATE);
        return true;
    }
    bool operator()(const DmdOptQaUp& done) const {  // its own new grade comes as a change of the gem
        if (!change([](QvBagDmD&) {})) return false;
        for (const auto* used : {&done.mSame, &done.mJobs, &done.mAnys}) {
            for (const DmdQaUpArg& one : *used) bag.remove_bag_dmd(one.mDbId);
        }
        events().raise(MDM_GRDE_UPDATE, false);
        events().raise(MDM_SELE_UPDATE);
        return true;
    }
    bool operator()(const DmdOptQaDwn& done) const {
        if (!change([&](QvBagDmD& one) { one.mGrade = std::max(done.mDwnQa, 1); })) return false;
        events().raise(MDM_GRDE_UPDATE, false);
        events().raise(MDM_SELE_UPDATE);
        return true;
    }
    bool operator()(const DmdOptQaAuto&) const {
        events().raise(MDM_GRDE_UPDATE, true);
        return true;
    }

    template <class Change>
    bool change(Change how) const {
        if (bag.change_dmd(gem, how)) return true;
        log_line("apply_1210_opt", {{"lostDmd", gem}});
        return false;
    }
};

}  // namespace

void apply_1210_opt(const SCDmdOpt& result) {
    if (result.mCodes != 0) return;
    if (std::visit(Apply{change_battle_bag(), result.mDbID}, result.mParam)) {
        events().raise(MDM_BAG_UPDATE);
        send_ref_battle_team_event(TEAM_TYPE_HERO);
    }
    events().raise(HERO_DETAIL_UPDATE);
}
