#include "castle/runes/rune_parts.h"

#include "app/on_message.h"
#include "base/log.h"
#include "base/numbers.h"
#include "common/kit/names.h"
#include "engine/theme.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "player/rune_events.h"
#include "tables/rune.h"

void RuneHead::show(const QvBagRune& rune) const {
    cell->updateView({.mCfgID = rune.mCfgID, .mStar = 0});
    count->set_text(std::to_string(rune.mCount) + "枚");
    type->set_text(grade_and_type(rune));
    const RuneCsvCompose* row = rune.get_item_cfg();
    name->set_text(row ? row->mRuneName : "");
    name->set_color(getAddTxtColor(row ? row->mAttrColor : 0));
}

void RuneLine::show(const RuneAdded& extra) const {
    name->set_text(extra_name(extra));
    name->set_color(getAddTxtColor(extra.mAttrColor));
    value->set_text(extra_value(extra));
}

void RuneLine::show_note(std::string_view note) const {
    name->set_text(note);
    name->set_color(theme_color("#a39bb8"));
    value->set_text("");
}

void RuneAmount::show(ItemCount things, bool too_few) const {
    icon->set_picture(getItemIconByCfgID(things.mCfgID));
    amount->set_text(get_num_show1(static_cast<double>(things.mCount), NUM_SHOW_TYPE4));
    amount->set_color(theme_text(too_few ? "bad" : "number").color);
}

struct SlotStripLayout {
    struct Slot {
        Widget *slot, *empty, *lock, *plus, *dot, *chosen;
        ItemNode* cell;
        Image* grade;
        Label* opens;
        void bind(Binder& b) {
            b.self(slot)("Image_empty", empty)("Image_lock", lock)("Button_add", plus)("Label_lock", opens);
            b("itemNode", cell)("Image_numFlag", grade)("Red", dot)("Image_select", chosen);
        }
        void show(const RuneSlot& record) const;
    };

    static constexpr auto kLayout = "castle/RuneSlots";
    std::array<Slot, kRuneSlots> slots;
    void bind(Binder& b) { b("slot_{n}", slots); }
};

void SlotStripLayout::Slot::show(const RuneSlot& record) const {
    const QvBagRune* rune = socketed_rune(record.mType);
    const bool locked = get_battle_bag().get_main_cur_wave() < getOpenLv(record.mType);
    empty->set_visible(!rune);
    lock->set_visible(locked);
    plus->set_visible(!locked);
    opens->set_text(locked ? opens_at_stage(record.mType) : "");
    grade->set_visible(rune != nullptr);
    if (!rune) return cell->clear();
    cell->updateView({.mCfgID = rune->mCfgID, .mStar = record.mMaxStarLv});
    grade->set_picture("institute/rune/FWBB_pj0" + std::to_string(grade_of(*rune)) + ".png");
}

SlotStrip::SlotStrip(bool with_dots, std::function<void(int32_t)> on_touch)
    : ui_(std::make_unique<SlotStripLayout>(load<SlotStripLayout>(Fit::Own))), with_dots_(with_dots) {
    set_anchor({});
    int32_t kind = 0;
    for (const auto& slot : ui_->slots) {
        slot.cell->getTouchNode().set_touch_enabled(false);
        slot.slot->on_click([on_touch, kind = ++kind] { on_touch(kind); });
    }
    listen(updateSlotData, [this] { refresh(); });
    listen(BAG_UPDATE, [this] { refresh(); });
    refresh();
}

SlotStrip::~SlotStrip() = default;

void SlotStrip::choose(int32_t kind) {
    int32_t each = 0;
    for (const auto& slot : ui_->slots) slot.chosen->set_visible(++each == kind);
}

void SlotStrip::refresh() {
    int32_t kind = 0;
    for (const auto& slot : ui_->slots) {
        const RuneSlot* record = get_battle_bag().get_rune_slot_item(++kind);
        slot.slot->set_visible(record != nullptr);
        if (record) slot.show(*record);
        bool forgeable = false;
        for (int32_t grade = 1; with_dots_ && grade <= kRuneGrades; ++grade) forgeable |= can_forge(kind, grade);
        slot.dot->set_visible(forgeable);
    }
}

void close_when_taken(Node& view, RuneRef rune, int32_t count) {
    const auto look = [&view, rune, count] {
        const QvBagRune* left = rune.find();
        if (!left || spare_runes(*left) < count) view.remove();
    };
    on_message(view, [look, kind = rune.kind](const JexSlotGetMsgAck& slot) {
        if (slot.mType == kind) look();
    });
    on_message(view, [look, kind = rune.kind](const JexRuneInfoMsgAck& part) {
        if (part.mType == kind && part.isLast()) look();
    });
}

bool rune_request_failed(int reply, int32_t result) {
    if (result != 0) log_line("make error(" + std::to_string(reply) + "):" + std::to_string(result), "");
    return result != 0;
}
