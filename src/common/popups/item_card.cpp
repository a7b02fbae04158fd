#include "common/popups/item_card.h"

#include <algorithm>
#include <array>
#include <cmath>

#include "app/on_message.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/log.h"
#include "base/numbers.h"
#include "common/cells/item_cell.h"
#include "common/cells/tip_parts.h"
#include "common/cells/tip_sections.h"
#include "common/hub/red_dot.h"
#include "common/kit/kit_parts.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/item_use.h"
#include "engine/list.h"
#include "player/bag_artifact.h"
#include "player/bag_gem.h"
#include "player/battle_bag.h"
#include "player/popups.h"
#include "protocol/artifact.h"
#include "protocol/shop.h"
#include "tables/artifact.h"
#include "tables/gem.h"
#include "tables/hero/ids.h"
#include "tables/item.h"
#include "tables/item_pool.h"

namespace {

constexpr float kLeastList = 110, kMostList = 800;  // longer ones scroll
constexpr float kHead = 346, kFoot = 132;           // what the card needs around its list, and for its buttons

/// A line beside the icon: what it tells, and its value.
struct FactRow {
    Widget* row;
    Label *caption, *value;
    void bind(Binder& b) { b.self(row)("caption", caption)("value", value); }
};

struct ItemCardLayout {
    static constexpr auto kLayout = "common/ItemTipUI";
    Node* frame;
    Label* title;
    std::array<FactRow, 4> facts;
    ItemNode* icon;
    List* list;
    Button *take_off, *strengthen, *replace, *salvage, *compose, *use;
    PriceButton buy;

    void bind(Binder& b) {
        b("Panel_16", frame)("txt_title", title)("icon_item", icon)("list_info", list);
        b("btn_1", take_off)("btn_2", strengthen)("btn_3", replace)("btn_4", salvage)("btn_buy", buy);
        b("btn_com", compose)("btn_use", use)("row_{n}", facts);
    }
};

class ItemComTip : public BaseTip {
public:
    ItemComTip(const ItemCardRequest& request, const BagObject& object, const ItemLook& look)
        : request_(request), look_(look), item_(get_item_of(request.thing.mCfgID)), ui_(load<ItemCardLayout>()) {
        show_item_name(*ui_.title, look_.name, look_.quality);
        ui_.icon->updateView(request_.thing);
        ui_.icon->setItemNumVisible(request_.view == VTYPE_BUY);  // what one purchase brings
        show_facts(object);
        show_sections(object);
        const bool any_button = show_buttons(object);
        show_reds();
        const float list = std::clamp(ui_.list->inner().size().h, kLeastList, kMostList);
        ui_.frame->set_size({ui_.frame->size().w, kHead + list + (any_button ? kFoot : 0)});
        ui_.list->set_size({ui_.list->size().w, list});
        on_message(*this, [this](const JexItemFuncGetMsg& reply) { was_answered(reply); });
        if (look_.kind == POL_DMDS && get_battle_bag().find_dmd(request_.thing.mDbID)) follow_gem();
        if (request_.view == VTYPE_HEROPT) listen(HERO_EQUIP_UPDATE, [this] { close_if_taken_off(); });
    }

private:
    // What it shows --------------------------------------------------------------------------------------------------

    bool is_worn() const {
        if (const GemCsv* gem = look_.kind == POL_DMDS ? get_dmd_cfg(request_.thing.mCfgID) : nullptr)
            return gem->is_real_dmd();
        return look_.kind == POL_ARTI || (item_ && item_->is_equip_item());
    }
    const QvBagHERO* wearer() const { return get_battle_bag().get_bag_hero(request_.hero); }

    void show_facts(const BagObject& object) {
        std::vector<std::pair<std::string, std::string>> facts;
        if (is_worn()) {
            const double score = std::ceil(object.get_power_val(request_.hero));  // as the lists of his gear say
            facts.emplace_back("战力：", get_num_show_by_type(score, NUM_SHOW_TYPE6));
            add_wear_facts(object, facts);
        } else {
            const bool does = item_ && item_->is_item_kind(IKND_FUNC);
            facts.emplace_back("类型：", does ? get_game_text(2189, "功能道具") : get_game_text(2188, "普通道具"));
            std::string owned = std::to_string(this->owned());
            if (item_ && item_->is_Frag()) owned += "/" + std::to_string(item_->mItemTagNum);
            facts.emplace_back("拥有：", owned);
        }
        for (size_t i = 0; i < ui_.facts.size(); ++i) {
            const bool shown = i < facts.size() && !facts[i].second.empty();
            ui_.facts[i].row->set_visible(shown);
            if (!shown) continue;
            ui_.facts[i].caption->set_text(facts[i].first);
            ui_.facts[i].value->set_text(facts[i].second);
        }
    }

    void add_wear_facts(const BagObject& object, std::vector<std::pair<std::string, std::string>>& facts) const {
        const ArtifactCsv* artifact = get_artifact_of(request_.thing.mCfgID, request_.thing.mArtiLv);
        if (const auto* gem = dynamic_cast<const QvBagDmD*>(&object)) {
            facts.emplace_back("职业：", gem->get_item_cfg()->get_dmd_job());
            facts.emplace_back("部位：", get_game_text(1664, "宝石"));
            facts.emplace_back("限制：", gem->get_dmd_limit_desc());
        } else if (artifact) {
            facts.emplace_back("部位：", get_game_text(2061, "神器"));
            facts.emplace_back("限制：", artifact->get_limit_desc());
        } else if (item_) {
            facts.emplace_back("职业：", get_job_name_with_id(item_->get_job_apply()));
            facts.emplace_back("部位：", get_equipPos_name_by_id(item_->mItemEquip));
            facts.emplace_back("限制：", item_->get_limit_desc());
        }
    }

    void close_if_taken_off() {
        if (get_battle_bag().get_equiped_id(request_.hero, request_.slot) != request_.thing.mCfgID) onClose();
    }

    /// The server can change a gem while its card is open, or use it up for another one.
    void follow_gem() {
        const auto look_again = [this] {
            const QvBagDmD* gem = get_battle_bag().find_dmd(request_.thing.mDbID);
            if (!gem) return onClose();
            ui_.icon->updateView(gem->shown());
            ui_.icon->setItemNumVisible(false);
            show_facts(*gem);
            ui_.list->clear();
            show_sections(*gem);
        };
        for (const EventKey<bool>* change : {&MDM_VIEW_UPDATE, &MDM_GRDE_UPDATE}) listen(*change, look_again);
        listen(MDM_REST_UPDATE, look_again);
    }

    void show_sections(const BagObject& object) {
        for (const TipSection& section : object.get_all_attrs(request_.view, wearer())) {
            if (const auto* slider = std::get_if<TipSlider>(&section)) {
                add_slider(*slider);
            } else if (const auto* choice = std::get_if<TipChoice>(&section)) {
                add_choice(*choice);
            } else {
                add_tip_section(*ui_.list, section, TipDetail::Full, look_.kind == POL_ARTI);
            }
            const auto* bonus = std::get_if<TipBonus>(&section);
            if (bonus && !bonus->content.empty() && bonus->content[0].state) ui_.icon->setRaceAnimShow(look_.race);
        }
        const bool has_it = request_.view == VTYPE_USE || request_.view == VTYPE_BUY;  // or is about to
        if (!has_it) add_tip_ways(*ui_.list, request_.thing.mCfgID, [this] { remove(); });
    }

    // How many -------------------------------------------------------------------------------------------------------

    int64_t owned() const {
        const BatOBJBag& bag = get_battle_bag();
        const int32_t id = request_.thing.mCfgID;
        if (look_.kind == POL_DMDS) return bag.get_dmd_cfg_count(id, request_.thing.mGrade.value_or(1));
        return look_.kind == POL_RELI ? bag.get_bag_relic(id) : bag.get_my_unique_item(id);
    }

    void add_slider(const TipSlider& section) {
        add_tip_title(*ui_.list, section.title);
        const bool at_least_one = look_.kind == POL_RELI || (item_ && item_->is_usefunc_item());
        chosen_ = section.content;
        auto slider = cloneShowItem<TipItemSlider>();
        slider->row.updateView(section.content, at_least_one && section.content > 0 ? 1 : 0, [this](int64_t count) {
            chosen_ = count;
            show_ready();
        });
        ui_.list->push(std::move(slider));
    }

    /// The player takes as many as there are boxes, all of one or some of each.
    void add_choice(const TipChoice& section) {
        constexpr size_t kColumns = 3;
        add_tip_title(*ui_.list, section.title);
        const auto& entries = get_itemPool(section.content);
        picks_.reserve(entries.size());
        const float width = ui_.list->size().w;
        for (size_t i = 0; i < entries.size(); i += kColumns) {
            const size_t count = std::min(kColumns, entries.size() - i);
            auto row = make_node<Node>();
            for (size_t k = 0; k < count; ++k) {
                auto cell = cloneShowItem<TipItemChoice>();
                picks_.push_back({entries[i + k], 0});
                choices_.push_back(&cell->row);
                cell->row.updateView(get_pool_thing(*entries[i + k]),
                                     [this, pick = picks_.size() - 1](int step) { return choose(pick, step); });
                const float step = cell->size().w + 24, left = (width - step * static_cast<float>(count) + 24) / 2;
                cell->set_position({left + step * static_cast<float>(k), 0});
                row->set_size({width, cell->size().h});
                row->add(std::move(cell));
            }
            ui_.list->push(std::move(row));
        }
        show_steps();
    }

    void show_steps() {
        for (size_t i = 0; i < choices_.size(); ++i) {
            choices_[i]->sub->set_dimmed(picks_[i].count == 0);
            choices_[i]->add->set_dimmed(chosen_ >= owned());
        }
    }

    bool choose(size_t pick, int step) {
        if (chosen_ + step < 0 || chosen_ + step > owned()) return false;
        chosen_ += step;
        picks_[pick].count += step;
        show_steps();
        show_ready();
        return true;
    }

    /// Only these two need a number.
    void show_ready() {
        ui_.use->set_grey(chosen_ == 0);
        ui_.compose->set_grey(chosen_ == 0 && takes_count());
    }
    bool takes_count() const { return request_.view != VTYPE_INLAY && look_.kind != POL_RELI; }

    // What can be done -----------------------------------------------------------------------------------------------

    bool show_buttons(const BagObject& object) {
        const ItmTipViewType view = request_.view;
        const bool slot = view == VTYPE_HEROPT, inlay = view == VTYPE_INLAY;
        const auto set = [](Button& button, bool shown, std::function<void()> on_click) {
            button.set_visible(shown);
            button.on_click(std::move(on_click));
            return shown;
        };
        bool any = set(*ui_.take_off, slot, [this] { take_off(); });
        any |= set(*ui_.strengthen, (slot || view == VTYPE_QIANGHUA) && !is_complete(object),
                   [this] { hand_over(CARD_STRENGTHEN); });
        any |= set(*ui_.replace, slot, [this] { hand_over(CARD_REPLACE); });
        any |= set(*ui_.salvage, view == VTYPE_FENJIE, [this] { salvage(); });
        any |= set(*ui_.buy.button, view == VTYPE_BUY && request_.goods, [this] { buy(); });
        any |= set(*ui_.compose, view == VTYPE_COM || inlay, [this] { compose(); });
        any |= set(*ui_.use, view == VTYPE_USE, [this] { use(); });
        ui_.compose->set_title(inlay ? get_game_text(1644, "装备") : get_game_text(2181, "合成"));
        show_ready();
        if (request_.goods) ui_.buy.show({request_.goods->currencyType, request_.goods->currencyNum});
        return any;
    }

    /// Whether this hero has something to strengthen in the slot, or a better one to wear.
    void show_reds() const {
        struct Dots {
            int32_t strengthen = 0, replace = 0;
        };
        static constexpr std::array<Dots, 8> kDots{{{},
                                                    {RID_HERO_50116, RID_HERO_50115},
                                                    {RID_HERO_50118, RID_HERO_50117},
                                                    {RID_HERO_50120, RID_HERO_50119},
                                                    {RID_HERO_50122, RID_HERO_50121},
                                                    {RID_HERO_50124, RID_HERO_50125},
                                                    {RID_HERO_50127, RID_HERO_50128},
                                                    {RID_HERO_50132}}};
        if (request_.hero == 0 || request_.slot < 1 || request_.slot > EP_DMDEQUIP) return;
        const Dots& dots = kDots[static_cast<size_t>(request_.slot)];
        update_red_func2(*ui_.strengthen, dots.strengthen, request_.hero);
        update_red_func2(*ui_.replace, dots.replace, request_.hero);
    }

    static bool is_complete(const BagObject& object) {
        if (const auto* artifact = dynamic_cast<const QvBagArtifact*>(&object)) return artifact->isMaxStarGrade();
        if (const auto* equipment = dynamic_cast<const QvBagEQUIP*>(&object)) return equipment->isMaxStarGrade();
        const auto* gem = dynamic_cast<const QvBagDmD*>(&object);
        return !gem || !gem->is_real();  // nothing else can be strengthened
    }

    /// Another feature goes on from here, often with a window of its own in the card's place.
    void hand_over(const CardButton& next) {
        ItemCardRequest request = request_;
        request.count = chosen_;
        remove();
        next.ask(request);
    }

    /// Another feature asks the server, and closes the card when that has agreed.
    void take_off() {
        const int32_t slot = request_.slot;
        const int request = slot == EP_ARTIFACT   ? HERO_ARTIFACT_OPT_SEND
                            : slot == EP_DMDEQUIP ? MSG_C2S_1211
                                                  : HERO_SEND_OPT;
        if (asking_.begin(request)) CARD_TAKE_OFF.ask(request_);
    }

    void salvage() {
        if (look_.kind != POL_RELI) return hand_over(CARD_SALVAGE);
        if (chosen_ <= 0) return remove();
        // How many are left, only the last one's answer tells.
        if (!begin_for_all(JexRelicOPTSend::kId)) return;
        const int32_t relic = request_.thing.mCfgID;
        JexSendMsgToS(JexRelicOPTSend{eMSG_DECOMPOSE_RELIC, relic, {{relic, static_cast<int32_t>(chosen_)}}});
        remove();
    }

    void buy() {
        const ShopGoods& goods = *request_.goods;
        if (get_battle_bag().get_my_unique_item(goods.currencyType) < goods.currencyNum) {
            const JXItemCsv* coin = get_item_of(goods.currencyType);
            return show_pop_tips((coin ? coin->get_item_name() : "") + get_game_text(2192, "不足!"));
        }
        if (asking_.begin(JexMsgShopBuy::kId) && !CARD_BUY.ask(request_)) asking_.end();
    }

    void compose() {
        if (request_.view == VTYPE_INLAY) return hand_over(CARD_INLAY);
        if (look_.kind == POL_RELI) return hand_over(CARD_COMPOSE_RELIC);
        if (chosen_ == 0) return show_pop_tips(get_game_text(1647, "不可合成"));
        if (item_ && item_->is_hero_frag() && !has_room()) return;
        asking_.send(compose_message(request_.thing.mCfgID, chosen_));
    }

    void use() {
        const bool hero = std::ranges::any_of(
            picks_, [](const BoxPick& pick) { return pick.count > 0 && pick.entry->is_hero_item(); });
        if (chosen_ == 0) return show_pop_tips(picks_.empty() ? "请先选择数量" : "请先选择宝箱里的物品");
        if (hero && !has_room()) return;
        asking_.send(use_message(request_.thing.mCfgID, chosen_, picks_));
    }

    static bool has_room() { return has_room_for_hero(setItemDetailsHide); }

    void was_answered(const JexItemFuncGetMsg& reply) {
        if (was_used(reply)) return remove();
        show_tips_pop(get_game_text(1400, "失败"));
    }

    const ItemCardRequest request_;
    const ItemLook look_;
    const JXItemCsv* item_;
    int64_t chosen_ = 0;
    std::vector<BoxPick> picks_;
    std::vector<TipItemChoice*> choices_;  // as long, and in the same order
    ItemCardLayout ui_;
    RequestButton asking_{{ui_.use, ui_.compose, ui_.buy.button, ui_.take_off}};
};

struct CardSlot {
    ViewSlot<ItemComTip> slot;
};

}  // namespace

void openItemDetailsView(const ItemCardRequest& request) {
    setItemDetailsHide();
    const auto look = get_item_look(request.thing);
    const auto made = make_bag_object(request.thing);
    // The player's own artifact knows its relics.
    const BagObject* own = get_battle_bag().get_equip_artifact(request.thing.mDbID);
    const BagObject* object = own && look && look->kind == POL_ARTI ? own : made.get();
    if (!look || !object) return log_line("ItemComTip", {{"thing", request.thing.mCfgID}}, "lostCfg");
    session().get<CardSlot>().slot.open(Layer::Main, [&] { return make_node<ItemComTip>(request, *object, *look); });
}

void setItemDetailsHide() {
    if (auto* card = session().find<CardSlot>()) card->slot.close();
}
