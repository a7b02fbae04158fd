#include "app/layers.h"
#include "app/sounds.h"
#include "base/numbers.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "castle/sounds.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "player/battle_bag.h"
#include "player/rune_events.h"
#include "tables/attribute_show.h"
#include "tables/rune_rules.h"

namespace {

struct RuneTipsLayout {
    static constexpr auto kLayout = "castle/RuneTips";
    RuneHead head;
    Widget *base, *extras;
    Button *decompose, *reroll, *equip;
    RuneAmount yield;
    void bind(Binder& b) {
        b("base", head)("Panel_1", base)("Panel_2", extras)("Button_resolve", decompose)("yield", yield);
        b("Button_clear", reroll)("Button_equip", equip).row<RuneLine>();
    }
};

/// An appraised rune with all its attributes, and what can be done with it.
class RuneTips : public BaseTip {
public:
    RuneTips(RuneRef rune, TIPS_ST state);

private:
    void refresh();
    void equip();

    const RuneRef rune_;
    RuneTipsLayout ui_;
    RequestButton equip_{{ui_.equip}};
};

RuneTips::RuneTips(RuneRef rune, TIPS_ST state) : rune_(rune), ui_(load<RuneTipsLayout>()) {
    ui_.equip->set_visible(state == TIPS_ST::EQUIP);
    ui_.reroll->set_visible(state == TIPS_ST::CLEAR || state == TIPS_ST::SHOW);
    ui_.equip->on_click([this] { equip(); });
    ui_.decompose->on_click([rune, state] { open_rune_options(rune, state); });
    ui_.reroll->on_click([this] {
        open_rune_reroll(rune_);
        remove();
    });
    on_message(*this, [this](const JexSlotReplaceMsgAck& done) {
        if (rune_request_failed(done.kId, done.mRet)) return;
        play_sfx_audio(kSoundRune);
        show_tips_pop(get_game_text(1201, "装备成功"));
        remove();
    });
    listen(updateRuneItem, [this](const RuneStackChange& change) {
        if (change.mType == rune_.kind && change.dbid == rune_.id) {
            if (change.clear) {
                remove();
            } else {
                refresh();
            }
        }
    });
    close_when_taken(*this, rune);
    refresh();
}

void RuneTips::refresh() {
    const QvBagRune* rune = rune_.find();
    const RuneCsvCompose* row = rune ? rune->get_item_cfg() : nullptr;
    if (!row) return;
    ui_.head.show(*rune);
    ui_.yield.show(salvage_yield(*row, spare_runes(*rune)));
    const auto add_line = [](Widget& list) -> RuneLine& { return list.add(make_row<RuneLine>(list)).row; };
    ui_.base->remove_children();
    for (const JXAttrExe& base : row->mRuneBasicAttr.list) {
        const RuneLine& line = add_line(*ui_.base);
        line.name->set_text("全体英雄" + get_attr_name(base.mPropID));
        line.value->set_text("+" + format_number_2f(base.mAttVal));
    }
    ui_.extras->remove_children();
    for (size_t i = 0; i < static_cast<size_t>(getMaxAddNum()); ++i) {
        const RuneLine& line = add_line(*ui_.extras);
        if (i < rune->mAddAttrList.size() && is_filled(rune->mAddAttrList[i])) line.show(rune->mAddAttrList[i]);
    }
}

void RuneTips::equip() {
    if (get_battle_bag().get_main_cur_wave() < getOpenLv(rune_.kind)) return show_tips_pop(opens_at_stage(rune_.kind));
    equip_.send(JexSlotReplaceMsg{rune_.kind, rune_.id});
}

}  // namespace

void open_rune_tips(RuneRef rune, TIPS_ST state) {
    if (rune.find()) add_to_main_center(make_node<RuneTips>(rune, state));
}
