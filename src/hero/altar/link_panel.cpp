// A void hero has no grade of his own: he takes that of a partner, and with it his level.
#include <algorithm>
#include <utility>

#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/kit/kit_parts.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "hero/altar/pages.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "player/battle_bag.h"
#include "tables/special_items.h"

namespace {

struct LinkPanelLayout {
    static constexpr auto kLayout = "altar/link_panel";
    Node *stage, *partner_stage, *unknown, *key_plus, *partner_plus;
    Widget *key_slot, *partner_slot;
    HeroNode *hero, *partner;
    ItemNode* key;
    Button* link;
    PriceButton part;
    Label* part_title;
    void bind(Binder& b) {
        b("info_node", stage)("opacNode2", partner_stage)("unknown", unknown)("item_conn0", hero);
        b("item_conn1", key_slot)("item_conn1/cell", key)("item_conn1/Image_56", key_plus);
        b("item_conn2", partner_slot)("item_conn2/cell", partner)("item_conn2/Image_56", partner_plus);
        b("btn_conn", link)("btn_part", part)("btn_part/txt_action", part_title);
    }
};

class SoulLinkPanel : public LinkPanel {
public:
    SoulLinkPanel()
        : ui_(load<LinkPanelLayout>(Fit::Own)),
          stage_(put_into(*ui_.stage, make_node<AltarStage>())),
          partner_stage_(put_into(*ui_.partner_stage, make_node<AltarStage>())) {
        for (Cell* cell : std::initializer_list<Cell*>{ui_.key, ui_.partner})
            cell->getTouchNode().set_touch_enabled(false);
        for (Node* plus : {ui_.key_plus, ui_.partner_plus}) pulse(*plus);
        ui_.link->set_title(get_game_text(91000001, "灵魂共鸣"));
        ui_.part_title->set_text(get_game_text(91000008, "解除共鸣"));
        ui_.hero->getTouchNode().on_click([this] { onGoToDetail(hero_); });
        ui_.key_slot->on_click([this] { onConnKey(); });
        ui_.partner_slot->on_click([this] { onSelectConn(); });
        ui_.link->on_click([this] { createConnOk(hero_, selConnID); });
        ui_.part.button->on_click([this] { createConnCancel(hero_); });
    }

    void show(int64_t id) override {
        const bool same_hero = std::exchange(hero_, id) == id;
        if (!hero()) return;
        const bool was_linked = std::exchange(linked_, linked());
        if ((same_hero && was_linked != linked_) || std::ranges::count(getCanConnData(id), selConnID) == 0)
            selConnID = 0;  // late news leave him chosen
        stage_.show(hero()->shown());
        ui_.hero->updateView(hero()->shown(), LV_TYPE_VHA);
        const bool keyed = hero()->mSoulConnKey == 1;
        if (keyed) {
            ui_.key->updateView({.mCfgID = SOUL_KEY_ID});
        } else {
            ui_.key->clear();
        }
        ui_.key_plus->set_visible(!keyed);

        const QvBagHERO* partner = get_battle_bag().get_bag_hero(linked() ? hero()->mSoulConnID : selConnID);
        ui_.partner->UpdateByBagHero(partner);
        if (partner) partner_stage_.show(partner->shown());
        partner_stage_.set_visible(partner != nullptr);
        for (Node* nobody : {ui_.partner_plus, ui_.unknown}) nobody->set_visible(!partner);
        ui_.link->set_visible(partner && !linked());
        ui_.part.button->set_visible(linked());
        ui_.part.show(get_parting_price());
    }

private:
    const QvBagHERO* hero() const { return get_battle_bag().get_bag_hero(hero_); }
    bool linked() const { return hero() && hero()->mSoulConnID > 0; }

    void onSelectConn() {
        if (linked()) return;
        openHeroConnSelect(hero_, selConnID, [panel = Weak(this)](int64_t partner) {
            if (!panel) return;
            panel->selConnID = partner;
            panel->show(panel->hero_);
        });
    }

    void onConnKey() {
        if (!hero()) return;
        if (hero()->mSoulConnKey == 1 || linked()) return createConnKey(hero_);
        show_tips_pop(91000020, "需要先绑定英雄才能绑定秘钥");
    }

    LinkPanelLayout ui_;
    AltarStage &stage_, &partner_stage_;
    int64_t hero_ = 0, selConnID = 0;
    bool linked_ = false;  // as it was shown
};

}  // namespace

Owned<LinkPanel> make_link_panel() { return make_node<SoulLinkPanel>(); }
