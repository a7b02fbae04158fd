// The artifact that a hero wears, above all those that the player owns.
#include "base/game_text.h"
#include "common/kit/view_slot.h"
#include "engine/list.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "tables/artifact.h"

namespace {

struct ArtifactSelectLayout {
    static constexpr auto kLayout = "gear/ArtifactSelect";
    ItemNode* cell;
    Node* about;
    Label *name, *power, *hint;
    Button* action;
    List* list;
    Node* empty;
    void bind(Binder& b) {
        b("worn", cell)("about", about)("txt_name", name)("power", power)("txt_hint", hint);
        b("btn_action", action)("list", list)("empty", empty);
    }
};

class QvSelArtifact : public BaseTip {
public:
    explicit QvSelArtifact(const QvBagHERO& hero) : hero_(hero.mDbID), ui_(load<ArtifactSelectLayout>()) {
        const auto worn = get_worn_thing(hero, EP_ARTIFACT);
        ui_.hint->set_visible(!worn);
        ui_.about->set_visible(worn.has_value());
        if (worn) {
            show_worn(*worn);
        } else {
            offer_catalogue();
        }
        updateListView(worn ? GearOffer::Action::Replace : GearOffer::Action::Equip);
    }

private:
    void show_worn(const ItemDT& worn) {
        ui_.cell->updateView(worn);
        ui_.cell->isCanClick(true);
        show_item_name(*ui_.name, ui_.cell->look().name, ui_.cell->look().quality);
        const QvBagArtifact* artifact = get_battle_bag().get_equip_artifact(worn.mDbID);
        ui_.power->set_text(power_of_thing(artifact ? power_here(*artifact) : 0));
        ui_.action->set_picture("kit/button_blue.png");
        ui_.action->set_title(get_game_text(46000121));
        ui_.action->on_click([this] {
            send_take_off(hero_, {EP_ARTIFACT});
            remove();
        });
    }

    void offer_catalogue() {
        ui_.cell->clear();
        ui_.action->set_title(get_game_text(55000038));
        ui_.action->on_click([this] {
            open_artifact_catalogue(hero_);
            remove();
        });
    }

    void updateListView(GearOffer::Action action) {
        std::vector<GearOffer> offers;
        for (const QvBagArtifact* artifact : get_battle_bag().get_bag_artifact()) {
            const ArtifactCsv* row = artifact->get_item_cfg();
            if (!row) continue;
            GearOffer offer{.thing = artifact->shown(),
                            .name = row->mItemName,
                            .power = power_here(*artifact),
                            .limit_fits = artifact->can_equip_to(hero_),
                            .wearer = artifact->mHeroId,
                            .action = action};
            if (offer.allowed()) {
                offer.take = [this, id = artifact->mDbID] { put_on(id); };
            } else {
                offer.limit = row->get_limit_desc();
            }
            offers.push_back(std::move(offer));
        }
        ui_.empty->set_visible(offers.empty());
        fill_offers(*ui_.list, std::move(offers));
    }

    /// What it gives this hero, as the lists of his other gear say it.
    double power_here(const QvBagArtifact& artifact) const {
        return artifact.get_my_power(get_battle_bag().get_bag_hero(hero_));
    }

    void put_on(int64_t id) {
        const QvBagArtifact* artifact = get_battle_bag().get_equip_artifact(id);
        if (artifact) JexSendMsgToS(wear_artifact_message(hero_, *artifact));
        remove();
    }

    const int64_t hero_;
    ArtifactSelectLayout ui_;
};

}  // namespace

void openArtifactSelect(int64_t hero) {
    if (const QvBagHERO* wearer = get_battle_bag().get_bag_hero(hero)) {
        open_one<QvSelArtifact>(*wearer);
    }
}
