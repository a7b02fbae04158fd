// Each stage of the score arena has a present for whoever reaches it.

#include "arena/ladder/views.h"
#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "arena/score/views.h"
#include "common/cells/reward_row.h"
#include "common/cells/tier_list.h"
#include "common/kit/kit_parts.h"
#include "common/kit/view_slot.h"
#include "tables/arena/rewards.h"

namespace {

struct StageAwardLayout {
    static constexpr auto kLayout = "arena/StageAward";
    List* list;
    Image* badge;
    Label *points, *rank;
    void bind(Binder& b) { b("ListView", list)("badge", badge)("Label_20", points)("Label_22", rank); }
};

std::vector<Tier> stage_tiers() {
    const auto& states = score_model().getStageAwardSt();
    std::vector<Tier> tiers;
    for (const ArenaPointCsv* stage : get_score_stages_of()) {
        const auto state = states.find(stage->mRewardId);
        if (state == states.end()) continue;
        tiers.push_back(
            {.id = stage->mRewardId,
             .title = "{0xFFE9A8" + getScoreStageName(stage->mPReq) + "}　积分达到" + std::to_string(stage->mPReq),
             .rewards = as_rewards(stage->mReward),
             .state = claim_of(state->second)});
    }
    return tiers;
}

class ArenaStageAward : public BaseTip {
public:
    ArenaStageAward() : ui_(load<StageAwardLayout>()) {
        show_standing();
        listen(SCORE_UI_UPDATE, [this] { show_standing(); });
        tiers_.on_claim(JxMsgSCAwardGotReq::kId, [](int32_t reward) { JexSendMsgToS(JxMsgSCAwardGotReq{reward}); });
        listen(STAGE_AWARD_UPDATE, [this] { tiers_.show(stage_tiers()); });
        JexSendMsgToS(JxMsgSCARecordReq{});
    }

private:
    void show_standing() {
        const ScoreModel& arena = score_model();
        ui_.badge->set_picture(getScoreStageImg(arena.get_areScore()));
        ui_.points->set_text(std::to_string(arena.get_areScore()));
        ui_.rank->set_text(rank_or_none(arena.get_scoreRank()));
    }

    StageAwardLayout ui_;
    TierList tiers_{*ui_.list};
};

}  // namespace

void createArenaStageAward() { open_one<ArenaStageAward>(); }
