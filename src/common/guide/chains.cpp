#include "common/guide/chains.h"

#include <algorithm>

#include "base/text.h"
#include "tables/module_rules.h"

namespace {

constexpr int kLongestGuide = 100;  // steps; a chain that bites its tail must end somewhere

/// The place of a step in a guide's chain, counted from 0; -1: it isn't there.
int place_of(int32_t wanted, const SystemGuideCsv& guide) {
    const GuideCsv* step = get_guide_of(guide.mBStep);
    for (int place = 0; step && place < kLongestGuide; ++place, step = get_guide_of(step->mNextStep)) {
        if (step->mGuideID == wanted) return place;
        if (step->mGuideID == guide.mEStep) break;
    }
    return -1;
}

bool is_within(int32_t passed, const SystemGuideCsv& guide) {
    const auto holds = [passed](const SystemGuideCsv::Stages& more) {
        return passed >= more.startLv && passed <= more.finishLv.value_or(more.startLv);
    };
    return (passed >= guide.mBLv && passed <= guide.mELv) || std::ranges::any_of(guide.mExLvTable, holds);
}

}  // namespace

std::set<int32_t> read_guide_marks(std::string_view text) {
    std::set<int32_t> marks;
    for (const std::string_view piece : string_split(text, ',')) {
        if (const auto mark = to_integer(piece); mark && *mark > 0) marks.insert(static_cast<int32_t>(*mark));
    }
    return marks;
}

std::string write_guide_marks(const std::set<int32_t>& marks) {
    std::string text;
    for (const int32_t mark : marks) text += (text.empty() ? "" : ",") + std::to_string(mark);
    return text;
}

const SystemGuideCsv* get_guide_with(int32_t step) {
    const auto& guides = get_system_guide_table();
    const auto found = std::ranges::find_if(guides, [step](const auto& guide) { return place_of(step, guide) >= 0; });
    return found == guides.end() ? nullptr : &*found;
}

const GuideCsv* get_step_under_way(const GuideRecord& record) {
    if (record.step < 2) return nullptr;
    const SystemGuideCsv* guide = get_guide_with(record.step);
    return guide && !record.marks.contains(guide->mSID) ? get_guide_of(record.step) : nullptr;
}

GuideRecord join_guide_records(const GuideRecord& here, const GuideRecord& server) {
    GuideRecord joined{.marks = here.marks};
    joined.marks.insert(server.marks.begin(), server.marks.end());
    const GuideCsv* ours = get_step_under_way({here.step, joined.marks});
    const GuideCsv* theirs = get_step_under_way({server.step, joined.marks});
    if (!ours || !theirs) {
        joined.step = theirs ? theirs->mGuideID : ours ? ours->mGuideID : 0;
        return joined;
    }
    const SystemGuideCsv& guide = *get_guide_with(theirs->mGuideID);
    const bool further = place_of(ours->mGuideID, guide) > place_of(theirs->mGuideID, guide);
    joined.step = further ? ours->mGuideID : theirs->mGuideID;
    return joined;
}

const SystemGuideCsv* find_due_guide(const GuideRecord& record, int32_t passed, std::string_view event) {
    const auto& guides = get_system_guide_table();
    const auto found = std::ranges::find_if(guides, [&](const SystemGuideCsv& guide) {
        return guide.mEventName == event && is_within(passed, guide) && !record.marks.contains(guide.mSID) &&
               get_modoule_openSt(guide.mSID) && get_guide_of(guide.mBStep);
    });
    return found == guides.end() ? nullptr : &*found;
}

bool waits_for_screen(const GuideCsv& step) { return !step.mbAutoNxt && !step.mWaitMsg; }
bool waits_for_battle(const GuideCsv& step) {
    return waits_for_screen(step) && step.mGuideType == GUIDE_UI_OTH && !step.mPara3.empty();
}
int32_t stage_before(const GuideCsv& step) { return step.mbAutoNxt ? static_cast<int32_t>(step.mParam) : 0; }

const GuideCsv& end_of_stretch(const GuideCsv& step) {
    const GuideCsv* last = &step;
    for (int steps = 0; !last->mbRecord && steps < kLongestGuide; ++steps) {
        const GuideCsv* next = get_guide_of(last->mNextStep);
        if (!next) break;
        last = next;
    }
    return *last;
}
