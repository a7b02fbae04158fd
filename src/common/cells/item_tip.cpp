#include "common/cells/item_tip.h"

#include <algorithm>

#include "app/view.h"
#include "base/game_text.h"
#include "common/cells/item_cell.h"
#include "common/cells/thing_cell.h"
#include "common/cells/tip_sections.h"
#include "common/kit/names.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "player/bag_illu.h"
#include "player/bag_object.h"
#include "tables/illu.h"
#include "tables/item.h"

namespace {

constexpr float kMostContents = 330, kMostSections = 620;  // what is higher scrolls
constexpr float kPadding = 30;
constexpr Size kSlot{118, 118};  // of what lies in a box

struct ItemTipLayout {
    static constexpr auto kLayout = "common/ItemBaseTip";
    Node* stack;
    Image *head, *scarcity;  // the second: of a collected card
    Label* title;
    std::array<Label*, 3> labels;
    ItemNode* cell;
    List *contents, *sections;
    void bind(Binder& b) {
        b("stack", stack)("Image_2", head)("illuFlag", scarcity)("title", title)("Label_{n}", labels)("node", cell);
        b("subs", contents)("Panel_3", sections);
    }
};

/// Gems, artifacts and collected cards tell their head themselves.
TipHead make_head(const BagObject& object, const ItemDT& thing) {
    const auto look = get_item_look(thing);
    if (!look || look->kind == POL_ARTI || look->kind == POL_DMDS || look->kind == POL_NONE)
        return object.get_tip_head();

    const QualityColors& colors = *object.get_show_color();
    const JXItemCsv* item = get_item_of(thing.mCfgID);
    const bool equipment = item && item->is_equip_item();
    TipHead head{.title = look->name, .color = colors.tc, .outline = colors.oc};
    head.gradeBg = "tips/" + std::string(colors.img[equipment ? 1 : 0]) + ".png";
    if (equipment) {
        const std::string slot = get_equipPos_name_by_id(item->mItemEquip);
        const std::string job = get_job_name_with_id(item->get_job_apply());
        if (!slot.empty()) head.labels.push_back(get_game_text(2179, "穿戴部位：") + slot);
        if (!job.empty()) head.labels.push_back(get_game_text(2178, "推荐职业：") + job);
        head.labels.push_back("穿戴限制：" + item->get_limit_desc());
    } else if (thing.mCount.value_or(0) > 0) {
        head.labels.push_back(get_game_text(2180, "数量：") + std::to_string(*thing.mCount));
    }
    return head;
}

class ItemBaseTip : public BaseNode {
public:
    explicit ItemBaseTip(const ItemDT& thing) : ui_(load<ItemTipLayout>(Fit::Own)) {
        set_name("ItemBaseTip");
        fill(thing);
    }

private:
    void fill(const ItemDT& thing) {
        const auto object = make_bag_object(thing);
        if (object) {
            show_head(make_head(*object, thing));
            show_contents(thing);
            for (const TipSection& section : object->get_all_attrs(VTYPE_COMMON, nullptr)) {
                add_tip_section(*ui_.sections, section, TipDetail::Short);
            }
            add_tip_ways(*ui_.sections, thing.mCfgID, [this] { parent()->remove(); });
        } else {
            show_head({.title = "道具异常"});
        }
        ItemDT alone = thing;
        alone.mCount.reset();
        ui_.cell->updateView(alone);
        const auto* card = dynamic_cast<const QvBagIllu*>(object.get());
        const GameIlluCsv* row = card ? card->get_item_cfg() : nullptr;
        ui_.scarcity->set_visible(row != nullptr);
        if (row) ui_.scarcity->set_picture(row->getFlagRes());
        take_height(*ui_.contents, kMostContents);
        take_height(*ui_.sections, kMostSections);
        set_size({layout().size().w, ui_.stack->size().h + kPadding});
        layout().set_size(size());
        layout().set_position({size().w / 2, size().h / 2});
    }

    void show_head(const TipHead& head) {
        ui_.title->set_text(head.title);
        TextStyle style = ui_.title->style();
        style.color = Color::hex(head.color);
        style.outline_color = Color::hex(head.outline);
        ui_.title->set_style(style);
        if (!head.gradeBg.empty()) ui_.head->set_picture(head.gradeBg);
        for (size_t i = 0; i < ui_.labels.size(); ++i) {
            ui_.labels[i]->set_visible(i < head.labels.size());
            if (i < head.labels.size()) ui_.labels[i]->set_text(head.labels[i]);
        }
    }

    void show_contents(const ItemDT& thing) {
        const JXItemCsv* item = get_item_of(thing.mCfgID);
        if (!item) return;
        for (const ItemPoolsCsv* entry : item->get_box_contents()) {
            auto slot = make_node<Node>();
            slot->set_size(kSlot);
            slot->add(create_thing_cell(get_pool_thing(*entry))).fit_into(kSlot);
            ui_.contents->push(std::move(slot));
        }
    }

    static void take_height(List& list, float most) {
        list.set_visible(list.count() > 0);
        list.set_size({list.size().w, std::min(most, list.inner().size().h)});
    }

    ItemTipLayout ui_;
};

}  // namespace

Node* openItemBaseTip(const ItemDT& thing, const Node& beside, bool swallow, Side side) {
    return show_beside(beside, make_node<ItemBaseTip>(thing), side, swallow);
}
