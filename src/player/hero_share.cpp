#include "player/hero_share.h"

#include <cmath>

#include "base/clock.h"
#include "base/format.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "protocol/chat.h"
#include "tables/module_rules.h"
#include "tables/social/ids.h"
#include "tables/system.h"

namespace {

constexpr int32_t SHARE_CHAT_HERO = 1;  // the only kind of card so far
constexpr size_t kMostAttributes = 100;
constexpr int32_t kHighestLevel = 100'000;
constexpr double kPause = 5;  // seconds between two cards

struct LastShare {
    double at = -1000;
};

int32_t get_equip_kind(int32_t slot) {
    switch (slot) {
        case EP_JEWELTY: return POL_RELI;
        case EP_ARTIFACT: return POL_ARTI;
        case EP_DMDEQUIP: return POL_DMDS;
        default: return POL_ITEM;
    }
}

Json worn_card(const QvBagHERO& unit, int32_t slot) {
    const UnitEquipSlot worn = *unit.get_hero_equip(slot);
    Json card;
    card.set("Key", slot);
    card.set("Val", worn.mCfgID);
    card.set("Sta", worn.state);
    card.set("Kind", get_equip_kind(slot));
    if (slot == EP_ARTIFACT) card.set("ArL", worn.mArtiLv);
    if (slot == EP_DMDEQUIP) {
        card.set("mDmDLv", worn.mDmDLv);
        card.set("mGrade", worn.mGrade);
    }
    return card;
}

/// A whole number of the card between 0 and the highest that any has; none for everything else.
std::optional<int32_t> number(const Json& value, int32_t highest = kHighestLevel) {
    const double given = value.number(-1);
    if (!(given >= 0 && given <= highest)) return {};
    return static_cast<int32_t>(given);
}

bool take_worn(QvBagHERO& unit, const Json& card) {
    constexpr int32_t kAnyId = 1'000'000'000;
    const auto slot = number(card["Key"], EPOS_ALLNUM), item = number(card["Val"], kAnyId);
    if (!slot || *slot < 1 || !item) return false;
    UnitEquipSlot& worn = unit.mEquip[static_cast<size_t>(*slot) - 1];
    worn = {.mCfgID = *item, .state = card["Sta"].flag()};
    if (slot == EP_ARTIFACT) worn.mArtiLv = number(card["ArL"]).value_or(0);
    if (slot == EP_DMDEQUIP) {
        worn.mDmDLv = number(card["mDmDLv"]).value_or(0);
        worn.mGrade = number(card["mGrade"]).value_or(0);
    }
    return true;
}

}  // namespace

bool is_chat_open(int32_t channel_system) {
    return get_battle_bag().get_all_pay() >= kWorldChatYuan && get_modoule_openSt(channel_system);
}

void showChatOpenTip(int32_t channel_system) {
    const SystemCsv* chat = get_system_cfg(channel_system);
    if (!chat) return;
    show_tips_pop(
        format_text("通关主线{0x00FF00%s关}并且{0x00FF00累充%d元}可解锁世界聊天", {chat->mOpenPara, kWorldChatYuan}));
}

bool wolrd_chat_locked() {
    if (is_chat_open(C_CHAT_SJ_ID)) return false;
    showChatOpenTip(C_CHAT_SJ_ID);
    return true;
}

Json hero_card(QvBagHERO unit) {
    unit.rebuild_props();  // attributes are worked out on demand, and nobody may have looked yet
    Json card;
    card.set("TypeI", SHARE_CHAT_HERO);
    card.set("CfgID", unit.mCfgID);
    card.set("Level", unit.get_hero_level());
    card.set("Grade", unit.mColor);
    card.set("Power", unit.get_unit_power());
    card.set("Names", unit.get_hero_name());
    card.set("WakeL", unit.mLvWake);
    if (unit.mValLv > 0) card.set("ValMY", unit.mValLv);
    if (unit.mHeroUseLv > 0) {
        card.set("ExpLv", unit.mHeroUseLv);
        card.set("IsVal", unit.mIsValHero);
    }
    Json worn = Json::List{}, attributes = Json::List{};
    for (int32_t slot = 1; slot <= EPOS_ALLNUM; ++slot) {
        if (unit.get_hero_equip(slot)->mCfgID > 0) worn.add(worn_card(unit, slot));
    }
    for (const auto& [property, value] : unit.mAtrMY) {
        Json attribute;
        attribute.set("Key", property);
        attribute.set("Val", value);
        attributes.add(std::move(attribute));
    }
    card.set("Equip", std::move(worn));
    card.set("AtrMY", std::move(attributes));
    return card;
}

std::optional<QvBagHERO> create_chat_hero(const Json& card) {
    if (card["TypeI"].integer() != SHARE_CHAT_HERO) return {};
    const auto id = number(card["CfgID"], 1'000'000'000), level = number(card["Level"]),
               grade = number(card["Grade"], 100);
    const auto wake = number(card["WakeL"], 100);
    const double power = card["Power"].number();
    if (!id || !level || !grade || !wake || !std::isfinite(power)) return {};
    if (card["Equip"].list().size() > EPOS_ALLNUM || card["AtrMY"].list().size() > kMostAttributes) return {};

    QvBagHERO unit(*id, *id, false);
    if (!unit.get_hero_cfg()) return {};
    unit.mHeroLv = *level;
    unit.mColor = *grade;
    unit.mLvWake = *wake;
    unit.mPower = power;
    unit.mValLv = number(card["ValMY"]).value_or(0);
    unit.mHeroUseLv = number(card["ExpLv"]).value_or(unit.mHeroUseLv);
    unit.mIsValHero = card["IsVal"].flag();
    for (const Json& worn : card["Equip"].list()) {
        if (!take_worn(unit, worn)) return {};
    }
    for (const Json& attribute : card["AtrMY"].list()) {
        const auto property = number(attribute["Key"]);
        const double value = attribute["Val"].number(NAN);
        if (!property || !std::isfinite(value)) return {};
        unit.mAtrMY[*property] = value;
    }
    return unit;
}

void chat_share_hero(const QvBagHERO& unit) {
    if (wolrd_chat_locked()) return;
    double& last = session().get<LastShare>().at;
    const double now = game_clock().steady();
    if (now <= last + kPause) return show_tips_pop("不可频繁进行分享");
    const std::string card = hero_card(unit).dump();
    if (card.size() >= kLongestCard) return show_tips_pop("内容过多，无法分享");
    JexSendMsgToS(JexMsgChatSendMsg{.mChatType = CHAT_WORLD, .mShareF = 1, .mMsgStr = "<<" + card + ">>"});
    show_tips_pop("英雄已分享到聊天");
    last = now;
}
