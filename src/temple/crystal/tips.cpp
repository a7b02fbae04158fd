#include <algorithm>

#include "app/bubble.h"
#include "app/on_message.h"
#include "base/game_text.h"
#include "base/log.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/kit/game_words.h"
#include "common/kit/kit_parts.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "device/settings.h"
#include "engine/button.h"
#include "engine/label.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/can_afford.h"
#include "tables/constant.h"
#include "tables/item.h"
#include "tables/temple.h"
#include "tables/temple/ids.h"
#include "tables/unit.h"
#include "temple/pages.h"
#include "temple/slots.h"

namespace {

constexpr std::string_view kUnloadSetting = "AutoUnloadEquip";

std::string level_words(int32_t level) { return format_text("Lv.%d", {level}); }

void show_without_level(HeroNode& cell, const QvBagHERO& hero) {
    cell.updateView(hero.shown());
    cell.showLevel(false);
}

struct SureButtons {
    Button *cancel, *sure;
    void bind(Binder& b) { b("Button_cancel", cancel)("Button_sure", sure); }
};

/// What the four pop-ups of a slot share: one request, and its reply.
class CrystalTips : public BaseTip {
protected:
    void ask_by(const SureButtons& buttons, std::function<void()> confirm) {
        asking_.emplace(std::vector{buttons.sure});
        asking_->resume(JexOpHeroMsg::kId);  // an earlier pop-up may have asked for another slot, or emptied this one
        buttons.cancel->on_click([this] { onClose(); });
        buttons.sure->on_click(std::move(confirm));
        on_message(*this, [this](const JexOpHeroMsgAck& reply) {
            if (reply.mRet != 0) return;
            show_tips_pop(1431, "操作成功");
            if (reply.mOpType == sent_) granted();
        });
    }
    bool send(const JexOpHeroMsg& request) {
        sent_ = request.mOpType;
        return asking_->send(request);
    }
    virtual void granted() { onClose(); }

private:
    std::optional<RequestButton> asking_;
    std::optional<E_HT_TYPE> sent_;
};

struct PayOption {
    Widget *all, *tick;
    HaveNeed amount;
    void bind(Binder& b) { b("", all)("tick", tick)("amount", amount); }
    void show(ItemCount price) {
        amount.show(price);
        add_base_tip2(amount.icon, price.mCfgID);
    }
};

struct PayLayout {
    static constexpr auto kLayout = "temple/CrystalPay";
    RichText* question;
    PayOption crystals, gems;
    SureButtons buttons;
    void bind(Binder& b) {
        b("Label_tips", question)("CheckBox_prop", crystals)("CheckBox_diamond", gems)("", buttons);
    }
    void ask(int32_t text, std::string_view words, int64_t price, int32_t slots = 1) const {
        question->set(read_game_words(format_text(get_game_text(text, words), {price, slots}), theme_text("body")));
    }
};

/// As many slots as the player's crystals pay for, or one for diamonds.
class UnlockTip : public CrystalTips {
public:
    explicit UnlockTip(const TempleCsvShrine& price)
        : ui_(load<PayLayout>()), gems_{get_const_whole(CIDEnum::shrinePropId2), price.mCostItem2} {
        const int32_t crystal = get_const_whole(CIDEnum::shrinePropId1);
        const SlotPurchase most = cul_prop_unlock(get_battle_bag().get_my_unique_item(crystal), price.mShrineID);
        crystals_ = {crystal, std::max<int64_t>(most.cost, price.mCostItem1)};
        slots_ = std::max(most.slots, 1);
        ui_.crystals.show(crystals_);
        ui_.gems.show(gems_);
        ui_.crystals.all->on_click([this] { choose(false); });
        ui_.gems.all->on_click([this] { choose(true); });
        choose(!can_afford(crystals_) && can_afford(gems_));
        ask_by(ui_.buttons, [this] { confirm(); });
        every(0.1, [this, &price](double) {  // the answer to an earlier one has come: the next slot costs more
            if (crystal_slots().next_slot_price() != &price) onClose();
        });
    }

private:
    void choose(bool by_gems) {
        by_gems_ = by_gems;
        ui_.crystals.tick->set_visible(!by_gems);
        ui_.gems.tick->set_visible(by_gems);
        if (by_gems) {
            ui_.ask(1440, "是否花费%d钻石立即解锁槽位？", gems_.mCount);
        } else {
            ui_.ask(1439, "是否花费%d英灵币立即解锁槽位？", crystals_.mCount, slots_);
        }
    }

    void confirm() {
        if (can_afford(by_gems_ ? gems_ : crystals_)) {
            send({.mOpType = E_HT_TYPE::UNLOCK, .mUnlockType = by_gems_ ? 1 : 2, .mUnlockNum = by_gems_ ? 1 : slots_});
        } else {
            show_tips_pop(by_gems_ ? get_game_text(1442, "钻石不足，请充值") : prop_no_enough_tips(crystals_.mCfgID));
        }
    }

    PayLayout ui_;
    ItemCount crystals_, gems_;
    int32_t slots_ = 1;
    bool by_gems_ = false;
};

class CooldownTip : public CrystalTips {
public:
    explicit CooldownTip(int32_t position) {
        auto ui = load<PayLayout>();
        const ItemCount price = get_const_price(CIDEnum::resetColdCost);
        ui.crystals.all->set_visible(false);
        ui.gems.tick->parent()->set_visible(false);
        ui.gems.show(price);
        ui.ask(1441, "是否花费%d钻石立即刷新冷却时间？", price.mCount);
        ask_by(ui.buttons, [this, price, position] {
            if (!can_afford(price)) {
                show_tips_pop(1442, "钻石不足，请充值");
            } else if (send({.mOpType = E_HT_TYPE::UNCD, .mPos = position})) {
                crystal_slots().end_cooldown(position);
            }
        });
    }
};

struct RemoveLayout {
    static constexpr auto kLayout = "temple/CrystalRemove";
    HeroNode *now, *then;
    Label *level_now, *level_then;
    Widget *toggle, *tick;
    SureButtons buttons;
    void bind(Binder& b) {
        b("Image_curHero", now)("Image_dischargeHero", then)("Label_curLevel", level_now)("Label_dischargeLevel",
                                                                                          level_then);
        b("Button_cb", toggle)("tick", tick)("", buttons);
    }
};

class RemoveTip : public CrystalTips {
public:
    explicit RemoveTip(const CrystalSlots::Slot& slot) {
        const auto ui = load<RemoveLayout>();
        const QvBagHERO* hero = get_battle_bag().get_bag_hero(slot.mHeroID);
        ask_by(ui.buttons, [this, tick = ui.tick, position = slot.mPos] {
            send({.mOpType = E_HT_TYPE::REMOVEHERO, .mPos = position, .mUnloadEquip = tick->visible()});
        });
        ui.buttons.sure->set_visible(hero);
        if (!hero) {
            log_line("chargeTips", {{"lostHero", slot.mHeroID}});
            return;
        }
        for (HeroNode* cell : {ui.now, ui.then}) show_without_level(*cell, *hero);
        ui.level_now->set_text(level_words(hero->mHeroUseLv));
        ui.level_then->set_text(level_words(hero->mHeroLv));
        ui.level_then->set_color(theme_color(hero->mHeroLv < hero->mHeroUseLv ? "#ff6a55" : "white"));
        ui.tick->set_visible(LCGetUserCfgBool(kUnloadSetting, true));
        ui.toggle->on_click([tick = ui.tick] {
            tick->set_visible(!tick->visible());
            LCSetUserCfgBool(kUnloadSetting, tick->visible());
        });
    }
};

struct GainLayout {
    static constexpr auto kLayout = "temple/CrystalGain";
    HeroNode* hero;
    Label *own, *lent;
    void bind(Binder& b) { b("Image_hero", hero)("Label_nowLevel", own)("Label_upLevel", lent); }
};

class GainTip : public BaseTip {
public:
    explicit GainTip(const QvBagHERO& hero) {
        const auto ui = load<GainLayout>();
        show_without_level(*ui.hero, hero);
        ui.own->set_text(level_words(hero.mHeroLv));
        ui.lent->set_text(level_words(get_hero_unit_userLv(hero.mCfgID, get_battle_bag().getVahaHeroLv()).level));
    }
};

ViewSlot<CrystalTips>& slot_tip() { return session().get<ViewSlot<CrystalTips>>(); }

struct AddLayout {
    static constexpr auto kLayout = "temple/CrystalAdd";
    HeroGrid* heroes;
    RaceBar* races;
    Widget* empty;
    SureButtons buttons;
    void bind(Binder& b) { b("ListView_105", heroes)("Panel_bottom", races)("emptyNode", empty)("", buttons); }
};

class AddTip : public CrystalTips {
public:
    explicit AddTip(int32_t position) : ui_(load<AddLayout>()) {
        const std::vector<int64_t> candidates = crystal_candidates();
        ui_.buttons.sure->parent()->set_visible(!candidates.empty());
        ui_.heroes->set_level_kind(LV_TYPE_HERO);
        ui_.heroes->mark_by([this](int64_t hero) { return hero == chosen_ ? NS_SELELCT : NS_NORMAL; });
        ui_.heroes->on_hero([this](int64_t hero) { choose(hero); });
        ui_.heroes->follow(*ui_.races, [this](int32_t) { choose_first(); });
        ui_.heroes->show(candidates);
        choose_first();
        ask_by(ui_.buttons, [this, position] {
            if (chosen_ != 0 && send({.mOpType = E_HT_TYPE::ADDHERO, .mPos = position, .mHeroID = chosen_}))
                sent_hero_ = chosen_;
        });
    }

private:
    void choose_first() {
        ui_.empty->set_visible(ui_.heroes->seen().empty());
        choose(ui_.heroes->seen().empty() ? 0 : ui_.heroes->seen().front());
    }
    void choose(int64_t hero) {
        chosen_ = hero;
        ui_.heroes->refresh();
    }
    void granted() override {
        onClose();
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(sent_hero_))
            show_view(Layer::Main, make_node<GainTip>(*hero));
    }

    AddLayout ui_;
    int64_t chosen_ = 0, sent_hero_ = 0;
};

}  // namespace

void open_unlock_slot() {
    if (const TempleCsvShrine* price = crystal_slots().next_slot_price())
        slot_tip().open(Layer::Main, [&] { return make_node<UnlockTip>(*price); });
}

void open_slot(int32_t position) {
    const CrystalSlots::Slot* slot = crystal_slots().find(position);
    if (!slot) return;
    if (slot->mHeroID != 0) {
        slot_tip().open(Layer::Main, [&] { return make_node<RemoveTip>(*slot); });
    } else if (slot->free_at != 0) {
        slot_tip().open(Layer::Main, [&] { return make_node<CooldownTip>(position); });
    } else {
        slot_tip().open(Layer::Main, [&] { return make_node<AddTip>(position); });
    }
}
