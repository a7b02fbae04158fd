#include "hero/altar/material_row.h"

#include <algorithm>
#include <utility>

#include "base/game_text.h"
#include "common/popups/message_box.h"
#include "engine/button.h"
#include "engine/theme.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "player/battle_bag.h"

namespace {

struct MaterialSlot {
    Widget* place;
    HeroNode* cell;
    Label *need, *count;
    Image *face, *plus;
    void bind(Binder& b) {
        b.self(place)("cell", cell)("cell/icon", face)("txt_need", need)("selectNum", count)("Image_56", plus);
    }
};

struct MaterialRowLayout {
    static constexpr auto kLayout = "altar/MaterialRow";
    std::array<MaterialSlot, 3> slots;  // by kind
    void bind(Binder& b) { b("item{n}", slots); }
};

class MaterialSlots : public MaterialRow {
public:
    explicit MaterialSlots(Button& promote) : ui_(load<MaterialRowLayout>(Fit::Own)), promote_(promote) {
        promote_.on_click([this] { this->promote(); });
        for (const AConfig::Kind kind : AConfig::kKinds) {
            slot_of(kind).cell->getTouchNode().set_touch_enabled(false);
            slot_of(kind).place->on_click([this, kind] { onSelectNode(kind); });
            pulse(*slot_of(kind).plus);
        }
    }

    void show(int64_t id) override {
        const QvBagHERO* rising = get_battle_bag().get_bag_hero(id);
        const std::pair step{id, rising ? rising->mColor : 0};
        if (std::exchange(step_, step) != step) {
            promotion_ = {id};
            if (rising) {
                const int32_t copies = getUpColorNeeds(*rising, AConfig::SAME_TYPE).mNeedNum;
                promotion_.of(AConfig::SAME_TYPE) = free_material(AConfig::SAME_TYPE, *rising, copies);
            }
        } else if (rising) {
            for (const AConfig::Kind kind : AConfig::kKinds) drop_misfits(kind, *rising);
        }
        show_slots();
    }

private:
    void promote() {
        if (!check_promotion(promotion_)) return;
        const auto levelled = [](int64_t id) { return get_battle_bag().get_bag_hero(id)->mHeroLv > 1; };
        const auto go_on = [promotion = promotion_] {
            if (check_promotion(promotion)) createHeroUpOk(promotion);
        };
        if (std::ranges::none_of(promotion_.all(), levelled)) return go_on();
        openFuncBox({.text = get_game_text(3054, "你的升品材料里包含升级过的英雄，是否继续升品?"),
                     .buttons = {{.on_click = go_on}, {}}},
                    {});
    }

    MaterialSlot& slot_of(AConfig::Kind kind) { return ui_.slots[static_cast<size_t>(kind) - 1]; }
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(promotion_.hero); }

    void drop_misfits(AConfig::Kind kind, const QvBagHERO& rising) {
        const HeroIds fitting = altar_model().getHeroNeedsByType(kind, rising);
        std::erase_if(promotion_.of(kind),
                      [&](int64_t id) { return !is_unlocked_hero(id) || std::ranges::count(fitting, id) == 0; });
    }

    /// Spare heroes that no slot has yet.
    HeroIds free_material(AConfig::Kind kind, const QvBagHERO& rising, int32_t count) const {
        const HeroIds taken = promotion_.all();
        return pick_material(altar_model().getHeroNeedsByType(kind, rising), count,
                             [&](int64_t id) { return is_spare_hero(id) && std::ranges::count(taken, id) == 0; });
    }

    void show_slots() {
        for (const AConfig::Kind kind : AConfig::kKinds) {
            const HeroGrade::Need need = hero() ? getUpColorNeeds(*hero(), kind) : HeroGrade::Need{};
            slot_of(kind).place->set_visible(need.mNeedNum > 0);
            if (need.mNeedNum > 0) show_slot(kind, need);
        }
        promote_.set_grey(!promotion_.holds());
    }

    void show_slot(AConfig::Kind kind, HeroGrade::Need need) {
        const MaterialSlot& slot = slot_of(kind);
        const auto chosen = static_cast<int32_t>(promotion_.of(kind).size());
        const int32_t missing = need.mNeedNum - chosen;
        slot.cell->updateAsNormal({.mCfgID = hero()->mCfgID, .mColor = need.mColor},
                                  static_cast<HeroNode::Wanted>(kind));
        slot.face->set_grey(missing > 0);
        slot.need->set_text(material_name(kind, need.mColor));
        slot.cell->showTip(missing > 0 && kind != AConfig::SAME_TYPE &&
                           std::ssize(free_material(kind, *hero(), missing)) == missing);
        slot.plus->set_visible(missing > 0);
        slot.count->set_text(std::to_string(chosen) + "/" + std::to_string(need.mNeedNum));
        slot.count->set_color(missing > 0 ? Color{} : theme_text("good").color);
    }

    void onSelectNode(AConfig::Kind kind) {
        openHeroUpSelect(promotion_, kind, [row = Weak(this), step = step_, kind](HeroIds heroes) {
            if (!row || row->step_ != step) return;  // he has risen since
            row->promotion_.of(kind) = std::move(heroes);
            row->show_slots();
        });
    }

    MaterialRowLayout ui_;
    Button& promote_;
    std::pair<int64_t, int32_t> step_;  // whom it was filled for, and his grade then
    Promotion promotion_;
};

}  // namespace

Owned<MaterialRow> make_material_row(Button& promote) { return make_node<MaterialSlots>(promote); }
