// Makes a relic of fragments and lower relics. The player may step down into one that he lacks, and make that first.
#include <algorithm>
#include <span>

#include "base/game_text.h"
#include "common/cells/item_tip.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "protocol/artifact.h"

namespace {

struct RelicComposeLayout {
    static constexpr auto kLayout = "gear/RelicCompose";
    std::array<ItemNode*, 5> path;
    std::array<ItemNode*, 3> material;
    ItemNode* target;
    Label *name, *fragments;
    Image *sign, *fragment_icon;
    Node* cost;
    Button* compose;
    void bind(Binder& b) {
        b("path_{n}", path)("material_{n}", material)("target", target)("txt_name", name)("operator", sign);
        b("cost", cost)("icon_cost", fragment_icon)("txt_cost", fragments)("btn_compose", compose);
    }
};

ItemDT part_thing(const ItemCount& part) {
    return {.mCfgID = part.mCfgID, .mCount = part.mCount, .mKind = part.mCfgID == ARTIFACT_SP ? POL_ITEM : POL_RELI};
}

int64_t owned_parts(int32_t part) {
    return part == ARTIFACT_SP ? get_battle_bag().get_my_unique_item(part) : get_battle_bag().get_bag_relic(part);
}

class RelicCompose : public BaseTip {
public:
    explicit RelicCompose(int32_t relic) : ui_(load<RelicComposeLayout>()) {
        for (ItemNode* step : ui_.path)
            step->getTouchNode().on_click([this, step] { showSubView(step->getItemData().mCfgID); });
        for (ItemNode* cell : ui_.material) cell->getTouchNode().on_click([this, cell] { onClickItem(*cell); });
        ui_.target->isCanClick(true);
        ui_.compose->on_click([this] { onCom(); });
        listen(RELIC_COM_UPDATE, [this](const ItemCount& made) { updateSubView(made.mCfgID); });
        listen(BAG_UPDATE, [this] {
            if (!path_.empty()) showSubView(path_.back());
        });
        showSubView(relic);
    }

private:
    void showSubView(int32_t relic) {
        const RelicCsv* row = get_relic_of(relic);
        if (!row) return;
        path_.erase(std::ranges::find(path_, relic), path_.end());
        path_.push_back(relic);
        for (size_t i = 0; i < ui_.path.size(); ++i) {
            if (i < path_.size()) {
                ui_.path[i]->updateView({.mCfgID = path_[i], .mKind = POL_RELI});
            } else {
                ui_.path[i]->clear();
            }
            ui_.path[i]->showKuang(i + 1 == path_.size());
        }
        updateOpView(*row);
    }

    void updateOpView(const RelicCsv& relic) {
        const RelicOffer offer = get_relic_comState(relic.mRelicID);
        ui_.target->updateView({.mCfgID = relic.mRelicID, .mKind = POL_RELI});
        show_item_name(*ui_.name, relic.get_item_name(), relic.mItemColor);
        ui_.compose->set_grey(offer.state != RSTATE_COMPOSE);
        std::span<const ItemCount> parts = relic.getComposeItems();
        ui_.cost->set_visible(parts.size() > 1);
        ui_.fragment_icon->set_picture(getItemIconByCfgID(relic.mApplyID));
        ui_.fragments->set_text(std::to_string(offer.fragments));
        if (parts.size() > 1) parts = parts.subspan(1);
        ui_.sign->set_picture(parts.size() == 1   ? "artifact/SQ_HC_hctKK02.png"
                              : parts.size() == 2 ? "artifact/SQ_HC_hctKK03.png"
                                                  : "artifact/SQ_HC_hckk.png");
        // The first place is the middle one, which two parts leave free.
        const size_t first = parts.size() == 2 ? 1 : 0;
        for (size_t i = 0; i < ui_.material.size(); ++i) {
            if (i >= first && i - first < parts.size()) {
                show_part(*ui_.material[i], parts[i - first]);
            } else {
                ui_.material[i]->clear();
            }
        }
    }

    static void show_part(ItemNode& cell, const ItemCount& part) {
        const int64_t owned = owned_parts(part.mCfgID);
        const std::string before = part.mCfgID == ARTIFACT_SP ? "" : std::to_string(owned) + "/";
        cell.updateView(part_thing(part));
        cell.setItemNum(before + std::to_string(part.mCount), owned < part.mCount);
        cell.setItemNumVisible(true);
    }

    void onClickItem(const ItemNode& cell) {
        const ItemDT part = cell.getItemData();
        if (part.mCfgID != ARTIFACT_SP && owned_parts(part.mCfgID) < part.mCount) return showSubView(part.mCfgID);
        openItemBaseTip(part, cell, true);
    }

    void onCom() {
        const int32_t relic = path_.back();
        if (get_relic_comState(relic).state != RSTATE_COMPOSE) return show_tips_pop(1647, "不可合成");
        if (asking_.waits()) return;
        const std::vector<ItemCount> material = get_relic_material(relic);
        BoxThings shown;
        for (const ItemCount& part : material) shown.things.push_back({part_thing(part)});
        const auto send = [view = Weak(this), ask = JexRelicOPTSend{eMSG_COMPOSE_RELIC, relic, as_pairs(material)}] {
            if (view) view->asking_.send(ask);
        };
        openFuncBox({.title = get_game_text(1648, "一键合成"),
                     .text = get_game_text(1649, "合成需要消耗以下资源，是否继续合成？"),
                     .buttons = {{.on_click = send}, {}}},
                    std::move(shown));
    }

    void updateSubView(int32_t made) {
        const auto place = std::ranges::find(path_, made);
        if (place == path_.begin() || place == path_.end()) return onClose();
        showSubView(*(place - 1));
    }

    std::vector<int32_t> path_;  // each relic a part of the one before; the last one is shown
    RelicComposeLayout ui_;
    RequestButton asking_{{ui_.compose}};
};

}  // namespace

void openRelicCompose(int32_t relic) {
    if (get_relic_of(relic)) open_one<RelicCompose>(relic);
}
