// A worn trinket gains one star, for what its step costs.
#include <algorithm>

#include "base/game_text.h"
#include "base/numbers.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "hero/gear/pieces.h"
#include "hero/gear/requests.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/item.h"
#include "tables/skill.h"
#include "tables/trinket.h"

namespace {

struct TrinketStrengthLayout {
    static constexpr auto kLayout = "gear/TrinketStrength";
    ItemNode* cell;
    Label *name, *skill_title, *skill_text;
    StarLine stars, next_stars;
    Node *frame, *all, *attributes, *skill, *costs, *complete;
    std::array<ItemNode*, 3> material;
    Button* strengthen;
    void bind(Binder& b) {
        b("bg1", frame)("StrenTri", all)("trinket", cell)("eName", name)("starP1", stars)("starP2", next_stars);
        b("baseAtr", attributes)("panel_2", skill)("pTitle", skill_title)("descText", skill_text);
        b("Panel_17", costs)("cost_{n}", material)("Label_7", complete)("btn_strength", strengthen);
    }
};

/// The level of its passive skill that the next star brings.
const SkillCsv* next_trinket_skill(const JXItemCsv& trinket) {
    if (trinket.mSubAtr.empty() || trinket.mSubAtr[0].mAtrKind != JXItmAttr::Trigger) return nullptr;
    const int32_t skill = get_trigger_skillId(static_cast<int32_t>(trinket.mSubAtr[0].get_attr()));
    return skill == 0 ? nullptr : find_this_level_skill(trinket.mItemStar + 1, get_skill_of(skill));
}

class TrinketStrength : public BaseTip {
public:
    explicit TrinketStrength(int64_t hero) : hero_(hero), ui_(load<TrinketStrengthLayout>()) {
        ui_.strengthen->on_click([this] { strengthen(); });
        listen(EQUIP_UP_UPDATE, [this] {
            updateView();
            sparkle_on(*ui_.cell);
        });
        for (const auto* change : {&BAG_UPDATE, &HERO_EQUIP_UPDATE}) listen(*change, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() {
        const QvBagEQUIP worn(0, get_battle_bag().get_equiped_id(hero_, EP_JEWELTY));
        const JXItemCsv* row = worn.get_item_cfg();
        if (!row) return onClose();
        next_ = worn.get_itemId_by_starLv(row->mItemStar + 1);
        step_ = next_ ? get_trinket_data(row->mItemLv) : nullptr;
        ui_.cell->updateView({.mCfgID = row->mItemID});
        show_item_name(*ui_.name, row->get_item_name(), row->mItemColor);
        ui_.stars.show(row->mItemStar, worn.getMaxStar());
        ui_.next_stars.show(row->mItemStar + 1, worn.getMaxStar());
        show_attributes(worn.getBasePropShowData(row->mItemStar + 1));
        show_skill(next_trinket_skill(*row));
        show_costs();
        fit_frame(*ui_.frame, *ui_.all);
    }

    void show_attributes(std::vector<QvBagEQUIP::Step> steps) {
        std::ranges::stable_sort(steps, {}, [](const QvBagEQUIP::Step& step) { return step.now.mPropID; });
        ui_.attributes->remove_children();
        for (const auto& [now, next] : steps) {
            const auto text = [id = now.mPropID](double value) { return attribute_text(id, value, 0); };
            add_attribute_step(*ui_.attributes, now.mPropID, text(now.mAttVal), next_ ? text(next) : "Max");
        }
    }

    void show_skill(const SkillCsv* skill) {
        ui_.skill->set_visible(skill != nullptr);
        if (!skill) return;
        ui_.skill_title->set_text(format_game_text(1650, "强化至%d级激活", {skill->mUnitLv}));
        ui_.skill_text->set_text(skill->get_skill_desc());
    }

    void show_costs() {
        const std::vector<ItemCount> costs = step_ ? step_->getComposeItems() : std::vector<ItemCount>{};
        for (size_t i = 0; i < ui_.material.size(); ++i) {
            ItemNode& cell = *ui_.material[i];
            cell.clear();
            if (i >= costs.size()) continue;
            cell.updateView({.mCfgID = costs[i].mCfgID, .mCount = costs[i].mCount});
            cell.setExtreNum(get_battle_bag().get_my_unique_item(costs[i].mCfgID));
            cell.isCanClick(true);
        }
        ui_.costs->set_visible(next_ != nullptr);
        ui_.complete->set_visible(!next_);
        ui_.strengthen->set_grey(!step_ || !step_->isCanStrength());
        ui_.strengthen->set_touch_enabled(next_ != nullptr);
        if (!next_) ui_.strengthen->set_title("MAX");
    }

    void strengthen() {
        if (!step_ || !step_->isCanStrength()) return show_tips_pop(46000001, "道具不足");
        asking_.send(equip_up_message(hero_, {EP_JEWELTY, next_->mItemID}, step_->getComposeItems()));
    }

    const int64_t hero_;
    const JXItemCsv* next_ = nullptr;  // both none at the top star
    const TrinketCsv* step_ = nullptr;
    TrinketStrengthLayout ui_;
    RequestButton asking_{{ui_.strengthen}};
};

}  // namespace

void createTrinketStrengthView(int64_t hero) {
    if (get_item_of(get_battle_bag().get_equiped_id(hero, EP_JEWELTY))) open_one<TrinketStrength>(hero);
}
