#include "territory/mines/miner_yard.h"

#include <algorithm>

#include "battle/world/card.h"
#include "territory/events.h"
#include "territory/mines/mine_ctrl.h"

MinerYard::MinerYard(int32_t map, MinePlan plan)
    : map_(map), crew_(std::move(plan), get_ctrl_mine().model().getMinerCntByMapId(map)) {
    set_name("miners");
    listen(EVN_MINE_CHANGED, [this](const MineChange& change) {
        crew_.set_count(get_ctrl_mine().model().getMinerCntByMapId(map_), change.by_lift, map_ != MINE_MID);
    });
}

void MinerYard::tick(double dt) {
    const int home = crew_.step(dt);
    std::erase_if(figures_, [this](const auto& figure) {
        const bool gone = std::ranges::count(crew_.miners(), figure.first, &MinerAniObj::number) == 0;
        if (gone) figure.second.card->remove();
        return gone;
    });
    for (const MinerAniObj& miner : crew_.miners()) show(miner);
    if (home > 0 && map_ == MINE_MID) events().raise(MINE_ITEM_UPDATE, map_);
}

void MinerYard::show(const MinerAniObj& miner) {
    constexpr int32_t kMinerLook = 9000;
    Figure& figure = figures_[miner.number];
    if (!figure.card) {
        figure.card = &add(make_card(kMinerLook));
        figure.card->set_scale(map_ == MINE_MID ? 0.7f : 0.5f);
    }
    figure.card->set_visible(miner.is_seen());
    if (!miner.is_seen()) return;
    figure.card->set_position(miner.at);
    if (figure.card->z() != miner.z) figure.card->set_z(miner.z);

    const bool digs = miner.legs.empty();
    const std::string_view action = digs ? ANI_GJ : miner.state == MinerAniObj::ST_BACK ? ANI_JN : ANI_DJ;
    if (action != std::exchange(figure.action, action)) figure.card->play(action, true);
    figure.card->face(digs ? direction_of(crew_.plan().points[*miner.point].dir) : miner.legs.front().to - miner.at);
}
