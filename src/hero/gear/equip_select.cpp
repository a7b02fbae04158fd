// What a hero could wear in one slot: equipment, trinkets or gems, or the artifacts that can be made.
#include <algorithm>

#include "base/game_text.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/share_height.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/list.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/artifact.h"
#include "tables/gem.h"

namespace {

constexpr size_t kMostOffers = 30;
constexpr float kOfferHeight = 202, kLeastHeight = 740, kMostHeight = 1430;

/// The gem's limit of level and grade, whatever the hero's job.
bool meets_limit(const QvBagHERO* hero, const QvBagDmD& gem) {
    const GemGradeCsv* grade = gem.get_obj_grade();
    return hero && grade && hero->mHeroUseLv >= grade->mUseLmLv && hero->mColor >= gem.mGrade;
}

struct EquipSelectLayout {
    static constexpr auto kLayout = "gear/BagSQSelect";
    Label *title, *nothing;
    Image* icon;
    List* list;
    Node *window, *empty;
    void bind(Binder& b) {
        b("Image_bg", window)("txt_title", title)("Image_86", icon)("ListView_6", list);
        b("empty", empty)("txt_empty", nothing);
    }
};

class EquipSelectView : public BaseTip {
public:
    EquipSelectView(int64_t hero, int32_t slot) : hero_(hero), slot_(slot), ui_(load<EquipSelectLayout>()) {
        show_title();
        ui_.nothing->set_text(slot == EP_DMDEQUIP
                                  ? std::string(kNoGems)
                                  : get_game_text(1641, "你的装备列表空空如也！") + "\n通关主线关卡能得到装备和饰品。");
        show_offers();
        for (const auto* change : {&BAG_UPDATE, &HERO_EQUIP_UPDATE, &MDM_SELE_UPDATE})
            listen(*change, [this] { show_offers(); });
    }

private:
    void show_offers() {
        auto offers = slot_ == EP_ARTIFACT ? catalogue() : slot_ == EP_DMDEQUIP ? gems() : pieces();
        ui_.empty->set_visible(offers.empty());
        fit_height(*ui_.window, *ui_.list, kOfferHeight * static_cast<float>(offers.size()), kLeastHeight, kMostHeight);
        fill_offers(*ui_.list, std::move(offers));
    }

    void show_title() {
        const auto show = [this](const char* icon, int32_t text, const char* title) {
            ui_.icon->set_picture(icon);
            ui_.title->set_text(get_game_text(text, title));
        };
        switch (slot_) {
            case EP_ARTIFACT: return show("common/tip/shenqi.png", 1643, "神器装备");
            case EP_JEWELTY: return show("common/tip/shipingtubiao.png", 1651, "饰品装备");
            case EP_DMDEQUIP: return show("gear/gem.png", 1664, "宝石");
            default: return show("common/tip/kaijia.png", 1644, "装备");
        }
    }

    GearOffer::Action action_for(int64_t wearer) const {
        const bool swap = wearer > 0 || get_battle_bag().get_equiped_id(hero_, slot_) != 0;
        return swap ? GearOffer::Action::Replace : GearOffer::Action::Equip;
    }

    std::vector<GearOffer> pieces() {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(hero_);
        const int32_t worn = get_battle_bag().get_equiped_id(hero_, slot_);
        std::vector<GearOffer> offers;
        for (const QvBagEQUIP& piece : GetFitedPosEquip(slot_, hero_, kMostOffers)) {
            const JXItemCsv& row = *piece.get_item_cfg();
            const double power = piece.get_my_power(hero);  // as the card of a worn piece says it
            offers.push_back({.thing = {.mCfgID = piece.mCfgID, .mCount = piece.mCount},
                              .name = row.get_item_name(),
                              .power = power,
                              .compared = power - QvBagEQUIP(0, worn).get_my_power(hero),
                              .job = get_job_name_with_id(row.get_job_apply()),
                              .limit = row.get_limit_desc(),
                              .limit_fits = piece.can_equip_to(hero_),
                              .wearer = piece.heroId,
                              .action = action_for(piece.heroId),
                              .take = [this, piece] { put_on(piece); }});
        }
        return offers;
    }

    void put_on(const QvBagEQUIP& piece) {
        if (!piece.can_equip_to(hero_)) return show_pop_tips("穿戴受限制");
        const SlotPiece chosen{slot_, piece.mCfgID};
        const bool swap = action_for(piece.heroId) == GearOffer::Action::Replace;
        asking_.send(
            swap ? replace_message(hero_, chosen, piece.heroId) : equip_message(hero_, HERO_PRO_EQUIP, {chosen}),
            [this](const JexMsgHeroOPTBack& reply) { close_if_done(reply.mRet); });
    }

    std::vector<GearOffer> gems() {
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(hero_);
        const QvBagDmD* worn = get_battle_bag().get_bag_dmd(hero ? hero->mEquip[EP_DMDEQUIP - 1].mDbID : 0);
        std::vector<const QvBagDmD*> gems = get_battle_bag().get_dmd_ary_all();
        std::erase_if(gems, [this](const QvBagDmD* gem) { return !gem->is_real() || gem->mHeroID == hero_; });
        std::ranges::stable_sort(gems, std::greater{}, [hero](const QvBagDmD* gem) {
            return std::pair(gem->can_equip_to(hero), gem->get_sort_eqsel());
        });
        std::vector<GearOffer> offers;
        for (const QvBagDmD* gem : gems) {
            const double power = gem->get_my_power(hero);
            offers.push_back({.thing = gem->shown(),
                              .name = gem->get_item_cfg()->get_item_name(),
                              .power = power,
                              .compared = power - (worn ? worn->get_my_power(hero) : 0),
                              .job = gem->get_item_cfg()->get_dmd_job(),
                              .limit = gem->get_dmd_limit_desc(),
                              .job_fits = gem->dmd_equip_to(hero) != DMD_EQTO_JOBER,
                              .limit_fits = meets_limit(hero, *gem),
                              .wearer = gem->mHeroID,
                              .action = action_for(gem->mHeroID),
                              .take = [this, id = gem->mDbID] { put_gem_on(id); }});
        }
        return offers;
    }

    void put_gem_on(int64_t id) {
        const QvBagDmD* gem = get_battle_bag().find_dmd(id);
        if (!gem || !gem->can_equip_to(get_battle_bag().get_bag_hero(hero_))) return show_pop_tips("穿戴受限制");
        asking_.send(wear_gem_message(hero_, *gem), [this](const SCDmdEqip& reply) { close_if_done(reply.mCodes); });
    }

    void close_if_done(int32_t result) {
        if (result == 0) remove();
    }

    std::vector<GearOffer> catalogue() {
        std::vector<GearOffer> offers;
        for (const ArtifactCsv* row : get_artifact_list()) {
            const ItemDT artifact{.mCfgID = row->mArtifactID, .mKind = POL_ARTI, .mArtiLv = row->mArtifactLv};
            const auto compose = [this, artifact] {
                remove();
                openArtifactUI(artifact, hero_);
            };
            offers.push_back({.thing = artifact,
                              .name = row->mItemName,
                              .limit = row->get_limit_desc(),
                              .action = GearOffer::Action::Compose,
                              .take = compose});
        }
        return offers;
    }

    const int64_t hero_;
    const int32_t slot_;
    EquipSelectLayout ui_;
    RequestButton asking_{{}};
};

}  // namespace

void openEquipSelectView(int64_t hero, int32_t slot) { open_one<EquipSelectView>(hero, slot); }
void open_artifact_catalogue(int64_t hero) { openEquipSelectView(hero, EP_ARTIFACT); }
void show_dmd_select(int64_t hero) { openEquipSelectView(hero, EP_DMDEQUIP); }
void setEquipSelectViewHide() { close_one<EquipSelectView>(); }
