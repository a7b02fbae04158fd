#include "hero/gear/gear.h"

#include <algorithm>

#include "app/events.h"
#include "app/sounds.h"
#include "app/view.h"
#include "common/hub/game_world.h"
#include "common/kit/toast.h"
#include "common/popups/item_card.h"
#include "hero/gear/requests.h"
#include "hero/gear/screens.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "protocol/artifact.h"
#include "tables/hero/ids.h"

namespace {

constexpr int32_t kGearDoneSound = 2012008;

/// What the player reads when a change of his hero's gear is answered.
struct GearOutcome {
    HERO_UPDATE_TYPE type;
    int32_t done_text;
    const char* done;
    int32_t failed_text;
    const char* failed;
};

constexpr GearOutcome kGearOutcomes[] = {
    {HERO_PRO_EQUIP, 1201, "装备成功", 1202, "装备失败"},
    {HERO_PRO_UNEQUIP, 1203, "卸载成功", 1204, "卸载失败"},
    {HERO_PRO_EQUIPUP, 1205, "升品成功", 1199, "升级失败"},
    {HERO_PRO_REPLACE, 1206, "替换成功", 1207, "替换失败"},
};

void tell_outcome(HERO_UPDATE_TYPE type, bool done) {
    const auto* outcome = std::ranges::find(kGearOutcomes, type, &GearOutcome::type);
    if (outcome == std::end(kGearOutcomes)) return;
    if (!done) return show_tips_pop(outcome->failed_text, outcome->failed);
    show_tips_pop(outcome->done_text, outcome->done);
    play_sfx_audio(kGearDoneSound);
    events().raise(HERO_DETAIL_UPDATE);
    if (type == HERO_PRO_EQUIPUP) events().raise(EQUIP_UP_UPDATE);
}

void gem_was_moved(const SCDmdEqip& reply) {
    tell_outcome(reply.mOptfor == MSG_HERO_DMDOPT_EQUIP     ? HERO_PRO_EQUIP
                 : reply.mOptfor == MSG_HERO_DMDOPT_UNEQUIP ? HERO_PRO_UNEQUIP
                                                            : HERO_PRO_REPLACE,
                 reply.mCodes == 0);
}

void say_gem_failed(DmdUpdate operation) {
    switch (operation) {
        case UPDATE_DMD_LVUP: return show_tips_pop(1199, "升级失败");
        case UPDATE_DMD_QAUP: return show_tips_pop(3045, "升品失败");
        case UPDATE_DMD_QAAUTO: return show_tips_pop(1647, "不可合成");
        case UPDATE_DMD_LVDOWN:
        case UPDATE_DMD_QADOWN: return show_tips_pop(1209, "操作失败");
        default: return;
    }
}

/// What a gem has gained or given back its own windows show.
void gem_was_worked(const SCDmdOpt& reply) {
    if (reply.mCodes != 0) return say_gem_failed(reply.mTypes);
    if (reply.mTypes != UPDATE_DMD_QAUP) play_sfx_audio(kGearDoneSound);
    if (reply.mTypes == UPDATE_DMD_LVDOWN) show_tips_pop(3043, "重置成功");
    // No reply says which gems were used up by merging, or that something is left of a stack.
    if (reply.mTypes == UPDATE_DMD_QAUP || reply.mTypes == UPDATE_DMD_QAAUTO) JexSendMsgToS(CSDmdREQ{});
}

void back_to_the_hero() {
    setEquipSelectViewHide();
    setItemDetailsHide();
    events().raise(HERO_DETAIL_UPDATE);
}

void artifact_was_moved(const JexHeroArtifactOPTBack& reply) {
    if (reply.mOptType < HERO_ARTIFACT_OPT::EQUIP || reply.mOptType > HERO_ARTIFACT_OPT::EQUIPREPLACE) return;
    if (reply.mRet != 0) return show_tips_pop(1208, "神器操作失败");
    back_to_the_hero();
    for (int32_t red = RID_HERO_50126; red <= RID_HERO_50129; ++red) update_red_dot(red);
}

void relic_was_worked(const JexRelicOPTResult& reply) {
    if (reply.mRet != 0) return show_tips_pop(1209, "操作失败");
    events().raise(RELIC_POS_UPDATE);
    if (reply.mOptType != eMSG_COMPOSE_RELIC) return;
    update_red_dot(RID_HERO_50129);
    events().raise(RELIC_COM_UPDATE, {reply.mRelicId, reply.mRelicNum});
}

/// An artifact has been made or strengthened. The reply may be here before the artifact is.
class ForgedArtifact {
public:
    void expect(const JexArtifactOPTResult& reply) {
        reply_ = reply;
        level_before_ = reply.mOptType == eMSG_UP_ARTIFACT ? take_level_before() : 0;
        show_if_there();
    }

    void show_if_there() {
        const QvBagArtifact* artifact = reply_ ? get_battle_bag().get_equip_artifact(reply_->mArtiId) : nullptr;
        if (!artifact || artifact->mArtiLv <= level_before_) return;
        const ARTIFACT_OPT done = std::exchange(reply_, {})->mOptType;
        events().raise(ARTIFACT_UPDATE, artifact->shown());
        openArtifactTip(*artifact);
        if (done == eMSG_UP_ARTIFACT) return back_to_the_hero();
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(take_hero_of_composed());
        if (hero && hero->mEquip[EP_ARTIFACT - 1].mCfgID == 0 && artifact->can_equip_to(hero->mDbID))
            JexSendMsgToS(wear_artifact_message(hero->mDbID, *artifact));
    }

private:
    std::optional<JexArtifactOPTResult> reply_;
    int32_t level_before_ = 0;
};

void artifact_was_worked(const JexArtifactOPTResult& reply) {
    if (reply.mRet != 0) return show_tips_pop(1209, "操作失败");
    if (reply.mOptType == eMSG_UP_ARTIFACT || reply.mOptType == eMSG_COMPOSE_ARTIFACT) {
        session().get<ForgedArtifact>().expect(reply);
    } else if (reply.mOptType != eUPDATE_ARTI_GET) {
        events().raise(RELIC_POS_UPDATE);
    }
}

void hear_gear_replies(BaseNode& gear) {
    on_message(gear, [](const JexMsgHeroOPTBack& reply) { tell_outcome(reply.mOptType, reply.mRet == 0); });
    on_message(gear, [](const SCDmdEqip& reply) { gem_was_moved(reply); });
    on_message(gear, [](const SCDmdOpt& reply) { gem_was_worked(reply); });
    on_message(gear, [](const JexHeroArtifactOPTBack& reply) { artifact_was_moved(reply); });
    on_message(gear, [](const JexRelicOPTResult& reply) { relic_was_worked(reply); });
    on_message(gear, [](const JexArtifactOPTResult& reply) { artifact_was_worked(reply); });
    gear.listen(HERO_DETAIL_CLOSE, setEquipSelectViewHide);
    gear.listen(EVN_REF_ARTIF, [] { session().get<ForgedArtifact>().show_if_there(); });
}

void strengthen_from_card(const ItemCardRequest& card) {
    if (card.slot == EP_ARTIFACT) return openArtifactUI(card.thing, card.hero);
    if (card.slot == EP_DMDEQUIP) return show_dmd_view(card.thing.mDbID);
    if (card.slot == EP_JEWELTY) {
        createTrinketStrengthView(card.hero);
    } else {
        createStrengthTip(card.hero, card.slot);
    }
}

void replace_from_card(const ItemCardRequest& card) {
    if (card.slot == EP_ARTIFACT) return openArtifactSelect(card.hero);
    if (card.slot == EP_DMDEQUIP) {
        show_dmd_select(card.hero);
    } else {
        openEquipSelectView(card.hero, card.slot);
    }
}

}  // namespace

void add_gear() {
    on_game_world(hear_gear_replies);
    add_gear_reds();
    CARD_STRENGTHEN.answer(strengthen_from_card);
    CARD_REPLACE.answer(replace_from_card);
    CARD_TAKE_OFF.answer([](const ItemCardRequest& card) { send_take_off(card.hero, {card.slot}); });
    CARD_INLAY.answer([](const ItemCardRequest& card) { inlay_shown_artifact(card.thing.mCfgID, card.relic_place); });
    CARD_COMPOSE_RELIC.answer([](const ItemCardRequest& card) { openRelicCompose(card.thing.mCfgID); });
}
