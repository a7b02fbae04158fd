// A worn piece gains stars: the player picks whetstones and spare equipment, and pays gold for each star.
#include "base/format.h"
#include "base/numbers.h"
#include "common/cells/item_grid.h"
#include "common/kit/kit_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/progress.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"

namespace {

struct EquipStrengthenLayout {
    static constexpr auto kLayout = "gear/EquipStrengthen";
    ItemNode* cell;
    Label *name, *points, *lost;
    StarLine stars, next_stars;
    Node *arrow, *attributes, *material, *empty;
    Progress* bar;
    HaveNeed gold;
    Button *fill, *strengthen;
    void bind(Binder& b) {
        b("Panel_15", cell)("txt_name", name)("panel_star", stars)("panel_star_0", next_stars)("icon_up", arrow);
        b("attributes", attributes)("barBgImg/bar", bar)("barBgImg/txt_bar", points)("ListView_29", material);
        b("txt_lost", lost)("empty", empty)("cost", gold)("btn_tianchong", fill)("btn_strength", strengthen);
    }
};

class EquipStrengthen : public BaseTip {
public:
    EquipStrengthen(int64_t hero, int32_t slot)
        : BaseTip(Lock::Yes, false),
          hero_(hero),
          slot_(slot),
          ui_(load<EquipStrengthenLayout>()),
          material_(ui_.material->add(
              make_node<StackPicker>(ui_.material->size(), StackPicker::Pace{}, [this] { updateBar(); }))) {
        material_.wants_more = [this] { return !climb().isMax(); };
        material_.none_left = [] { show_tips_pop(1330, "已全部选中"); };
        ui_.fill->on_click([this] { fill(); });
        ui_.strengthen->on_click([this] { strengthen(); });
        listen(EQUIP_UP_UPDATE, [this] { sparkle_on(*ui_.cell); });
        listen(HERO_EQUIP_UPDATE, [this] { updateView(); });
        listen(BAG_UPDATE, [this] { updateMaterial(); });
        updateView();
    }

private:
    StarClimb climb() const { return {piece_, material_.chosen()}; }

    void updateView() {
        const JXItemCsv* worn = get_item_of(get_battle_bag().get_equiped_id(hero_, slot_));
        if (!worn) return onClose();
        if (std::exchange(piece_, worn->mItemID) != worn->mItemID) material_.choose({});  // it is spent
        ui_.cell->updateView({.mCfgID = piece_});
        show_item_name(*ui_.name, worn->get_item_name(), worn->mItemColor);
        updateMaterial();
        updateBar();
    }

    void updateMaterial() {
        material_.offer(getStrengthenMaterial());
        ui_.empty->set_visible(material_.things().empty());
        ui_.fill->set_grey(material_.things().empty());
    }

    void updateBar() {
        const StarClimb now = climb();
        const int32_t most = QvBagEQUIP(0, piece_).getMaxStar();
        ui_.stars.show(now.from->mItemStar, most);
        ui_.next_stars.show(now.to->mItemStar, most);
        ui_.next_stars.line->set_visible(now.isCanUp());
        ui_.arrow->set_visible(now.isCanUp());
        const auto part = static_cast<float>(now.points) / static_cast<float>(std::max<int64_t>(now.needed, 1));
        ui_.bar->set_percent(now.isMax() ? 100 : 100 * part);
        ui_.points->set_text(now.isMax() ? "Max" : std::to_string(now.points) + "/" + std::to_string(now.needed));
        ui_.lost->set_visible(now.lost > 0);
        ui_.lost->set_text(format_text("多出的%d点不会保留", {now.lost}));
        ui_.gold.show({.mCfgID = ITM_MY_GOLD, .mCount = now.gold});
        ui_.strengthen->set_grey(!now.gains());
        show_attributes(std::max(now.to->mItemStar, now.from->mItemStar + 1), now.isCanUp());
    }

    void show_attributes(int32_t star, bool rises) {
        ui_.attributes->remove_children();
        for (const auto& [now, next] : QvBagEQUIP(0, piece_).getBasePropShowData(star)) {
            const auto text = [id = now.mPropID](double value) { return attribute_text(id, value, NUM_SHOW_TYPE8); };
            AttributeStep& row =
                add_attribute_step(*ui_.attributes, now.mPropID, text(now.mAttVal), rises ? text(next) : "");
            row.up->set_visible(next > now.mAttVal);
        }
    }

    void fill() {
        if (climb().isMax()) return show_tips_pop(1329, "装备已是最大等级");
        const StarClimb::Material filled = climb().filled(material_.chosen(), get_spare_material());
        if (filled == material_.chosen())
            return show_pop_tips(material_.things().empty() ? "没有可用的材料"
                                                            : "剩下的装备主队用得上，要用掉请自己选");
        material_.choose(filled);
    }

    void strengthen() {
        const StarClimb now = climb();
        if (!now.isCanUp()) {
            show_tips_pop(1329, "装备已是最大等级");
        } else if (!now.gains()) {
            show_tips_pop(1328, "选中道具积分不足");
        } else if (now.gold > get_battle_bag().get_my_gold()) {
            show_tips_pop(46000002, "金币不足");
        } else {
            std::vector<ItemCount> material;
            for (const auto& [item, count] : material_.chosen()) material.push_back({item, count});
            asking_.send(equip_up_message(hero_, {slot_, now.to->mItemID}, material));
        }
    }

    const int64_t hero_;
    const int32_t slot_;
    int32_t piece_ = 0;
    EquipStrengthenLayout ui_;
    StackPicker& material_;
    RequestButton asking_{{ui_.strengthen}};
};

}  // namespace

void createStrengthTip(int64_t hero, int32_t slot) {
    if (get_item_of(get_battle_bag().get_equiped_id(hero, slot))) open_one<EquipStrengthen>(hero, slot);
}
