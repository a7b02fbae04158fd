#include "relic_run/screen/prize_preview.h"

#include "common/cells/item_cell.h"
#include "common/cells/item_tip.h"
#include "engine/clip_node.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/relic_run/ids.h"

namespace {

class PrizePreview : public ClipNode {
public:
    explicit PrizePreview(Size window);
    void tick(double dt) override;

private:
    float step() const { return size().h + 10; }

    std::vector<ItemNode*> mViewAry;
    float mSpeed = static_cast<float>(get_const_value(YJI_SPEED, 120));
    Weak<> tip_;
};

PrizePreview::PrizePreview(Size window) : ClipNode(window) {
    set_anchor({});
    for (const double id : get_const_values(YJI_VIEWS)) {
        const auto item = static_cast<int32_t>(id);
        if (!get_item_of(item)) continue;
        ItemNode& cell = add(create_com_node_item({.mCfgID = item}));
        cell.set_size({window.h, window.h});
        cell.set_anchor({});
        cell.set_position({step() * static_cast<float>(mViewAry.size()), 0});
        cell.getTouchNode().on_click(
            [this, &cell, item] { tip_ = openItemBaseTip({.mCfgID = item, .mCount = 1}, cell); });
        mViewAry.push_back(&cell);
    }
}

void PrizePreview::tick(double) {
    if (tip_ || !shown()) return;
    const float round = std::max(step() * static_cast<float>(mViewAry.size()), size().w + step());
    for (ItemNode* cell : mViewAry) {
        const float x = std::floor(cell->position().x - mSpeed * 0.01f);
        cell->set_position({x < -step() ? x + round : x, 0});
    }
}

}  // namespace

Owned<Node> make_prize_preview(Size window) { return make_node<PrizePreview>(window); }
