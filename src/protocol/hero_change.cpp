#include "protocol/hero_change.h"

#include "base/log.h"

namespace {

JexMsgHeroSendOPT::Body request_body(HERO_UPDATE_TYPE type) {
    switch (type) {
        case HERO_PRO_LVUP: return HeroLvUpOpt{};
        case HERO_OPT_RESET: return HeroResetOpt{};
        case HERO_OPT_DECOM:
        case HERO_PRO_WAKEUP: return HeroListOpt{};
        case HERO_PRO_QAUP: return QAUpData{};
        case HERO_PRO_EQUIP:
        case HERO_PRO_UNEQUIP: return HeroEquipOpt{};
        case HERO_PRO_REPLACE: return HeroReplaceOpt{};
        case HERO_PRO_EQUIPUP: return HeroEquipUpOpt{};
        case HERO_PRO_TERRTASK:
        case HERO_PRO_CLEAR_TERRTASKID:
        case HERO_PRO_TERRAPPOINT:
        case HERO_PRO_CLEAR_TERRTASK: return HeroBusy{};
        case HERO_PRO_SOULCONN: return HeroSoulOpt{};
        case HERO_PRO_SOULKEY: return HeroSoulKeyOpt{};
        default: return {};
    }
}

JexMsgHeroUpdate::Body update_body(HERO_UPDATE_TYPE type) {
    switch (type) {
        case HERO_PRO_ADD: return HeroAdded{};
        case HERO_PRO_LVUP:
        case HERO_PRO_DEL: return HeroLevelled{};
        case HERO_PRO_QAUP: return HeroPromoted{};
        case HERO_OPT_RESET: return HeroReset{};
        case HERO_OPT_DECOM: return HeroListOpt{};
        case HERO_PRO_EQUIP:
        case HERO_PRO_UNEQUIP: return HeroEquipOpt{};
        case HERO_PRO_REPLACE: return HeroReplaced{};
        case HERO_PRO_EQUIPUP: return HeroEquipUpgraded{};
        case HERO_PRO_TERRTASK:
        case HERO_PRO_CLEAR_TERRTASKID:
        case HERO_PRO_TERRAPPOINT:
        case HERO_PRO_CLEAR_TERRTASK: return HeroBusy{};
        case HERO_PRO_ARTIEQUIP:
        case HERO_PRO_ARTIUNEQUIP:
        case HERO_PRO_ARTIREPLACE:
        case HERO_PRO_DMDEQUIP:
        case HERO_PRO_DMDUNEQUIP:
        case HERO_PRO_DMDREPLACE: return WornArtifact{};
        case HERO_PRO_POWER: return HeroPower{};
        case HERO_PRO_SOULCONN: return HeroSoulLinked{};
        case HERO_PRO_SOULKEY: return HeroSoulKeyOpt{};
        case HERO_PRO_WAKEUP: return HeroAwakened{};
        case HERO_PRO_UNEQUIPALL: break;
    }
    return {};
}

}  // namespace

void JexMsgHeroSendOPT::stream(Stream& s) {
    s(mUid, mLogicId, mOptType);
    s.body(mBody, request_body(mOptType));
    s(isEnd);
}

void JexMsgHeroUpdate::stream(Stream& s) {
    s(mUid, mLogicId, mOptType);
    s.body(mBody, update_body(mOptType));
    if (s.reading() && mBody.index() == 0) log_line("436_msg", {{"Opt", mOptType}}, "[lostReader]");
}

void add_hero_change_messages(MessageCatalogue& all) {
    all.add<JexMsgHeroSendOPT, JexMsgHeroOPTBack, JexMsgHeroUpdate>();
}
