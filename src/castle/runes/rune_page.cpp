#include "app/effects.h"
#include "app/sounds.h"
#include "base/numbers.h"
#include "castle/pages.h"
#include "castle/runes/rune_parts.h"
#include "castle/runes/rune_views.h"
#include "castle/sounds.h"
#include "common/cells/upgrade_panel.h"
#include "common/guide/guide.h"
#include "common/hub/red_dot.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/progress.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/rune_events.h"
#include "protocol/building.h"
#include "tables/attribute_show.h"
#include "tables/castle/ids.h"
#include "tables/rune_rules.h"

namespace {

constexpr int GUIDE_STEP975 = 975, GUIDE_STEP984 = 984;  // the guide has a rune forged, and put into its slot

constexpr int32_t kStepsAtOnce = 10;

struct NurtureRow {
    static constexpr auto kTemplate = "Image_barBg";
    Label *name, *own, *nurtured;
    Progress* bar;
    void bind(Binder& b) {
        b("Label_name", name)("Label_value1", own)("Label_value2", nurtured)("ProgressBar_68", bar);
    }
};

struct RunePageLayout {
    static constexpr auto kLayout = "castle/RuneCulture";
    Label* name;
    Image *grade, *rune;
    std::array<Image*, 5> stars;
    Button *bag, *forge;
    Widget *light, *heading, *details, *empty, *base, *extras, *slots, *once, *ten, *star_up;
    void bind(Binder& b) {
        b("Label_runeName", name)("Image_step", grade)("Image_rune", rune)("Image_star{n}", stars);
        b("Button_bag", bag)("Button_make", forge)("Image_runeTemp", light)("heading", heading)("details", details);
        b("Image_noEquip", empty)("Panel_base", base)("Panel_add", extras)("slots", slots);
        b("Button_one", once)("Button_ten", ten)("Button_star", star_up).row<NurtureRow>().row<RuneLine>();
    }
};

/// The five rune slots, and of the chosen one its rune and how far the slot has been nurtured.
class RuneCulture : public QVBaseUI {
public:
    RuneCulture();

private:
    void hear_changes();
    void choose(int32_t kind);
    void updateRuneInfo();
    void show_stars(int32_t stars);
    void show_base(const RuneCsvCompose& rune, const RuneCsvStarUp* star, const std::map<int32_t, double>& gained);
    void show_extras(const QvBagRune& rune);
    void offer_growth(const SlotGrowth& growth);
    void celebrate();

    RunePageLayout ui_;
    SlotStrip& slots_ = ui_.slots->add(make_node<SlotStrip>(true, [this](int32_t kind) { choose(kind); }));
    UpgradePanel &once_ = add_upgrade_panel(*ui_.once), &ten_ = add_upgrade_panel(*ui_.ten);
    UpgradePanel& star_up_ = add_upgrade_panel(*ui_.star_up);
    RequestButton nurturing_{{&once_.button(), &ten_.button()}};  // one wait for both
    int32_t kind_ = 0;
};

int32_t checkShowRunePri() {
    for (const int32_t kind : {3, 2, 4, 1, 5}) {
        if (socketed_rune(kind)) return kind;
    }
    return 1;
}

/// Runes strengthen everybody who fights in the idle battle.
void update_battle_team() {
    for (const TeamMemberType group :
         {TEAM_TYPE_EXFORCE, TEAM_TYPE_BUILD, TEAM_TYPE_LEAD, TEAM_TYPE_ARCH, TEAM_TYPE_HERO}) {
        send_ref_battle_team_event(group);
    }
}

RuneCulture::RuneCulture() : ui_(load<RunePageLayout>()) {
    ui_.bag->on_click([this] { open_rune_bag(kind_); });
    ui_.forge->on_click([this] { open_rune_forge(kind_); });
    update_red_func2(*ui_.forge, RID_BUILD_309011);
    ui_.rune->run(
        repeat_forever(sequence({ease_sine_out(move_by(1.6, {0, 14})), ease_sine_out(move_by(1.6, {0, -14}))})));
    hear_changes();
    choose(checkShowRunePri());
    guide_target(*this, GUIDE_STEP975, [this]() -> GuideAnswer {
        return get_battle_bag().get_bag_rune_list(kind_).empty() ? GuideAnswer() : GuideAnswer::already();
    });
    guide_target(*this, GUIDE_STEP984,
                 [this] { return socketed_rune(kind_) ? GuideAnswer::already() : GuideAnswer(); });
}

void RuneCulture::hear_changes() {
    on_message(*this, [this](const JexRuneDevelopMsgAck& done) {
        if (rune_request_failed(done.kId, done.mRet)) return;
        std::string gains;
        for (const RuneAttrArgs& gain : done.mUpAttr) {
            gains += get_attr_name(gain.mArg1) + "+" + std::to_string(gain.mArg2) + "\n";
        }
        show_tips_no_bg(gains, 1200);
        celebrate();
    });
    on_message(*this, [this](const JexStarUpMsgAck& done) {
        if (!rune_request_failed(done.kId, done.mRet)) celebrate();
    });
    on_message(*this, [this](const JexSlotGetMsgAck&) { updateRuneInfo(); });
    on_message(*this, [this](const JexRuneInfoMsgAck& part) {
        if (part.isLast()) updateRuneInfo();
    });
    listen(updateSlotData, [this] {
        update_battle_team();
        updateRuneInfo();
    });
    listen(refreshMainView, [this](int32_t kind) { choose(kind); });
    listen(EVN_REF_RUNE, [this] { updateRuneInfo(); });
    on_message(*this, [this](const JexCastleUpMsgAck&) { updateRuneInfo(); });  // on the tab beside this one
}

void RuneCulture::choose(int32_t kind) {
    if (std::exchange(kind_, kind) == kind) return;
    slots_.choose(kind);
    updateRuneInfo();
}

void RuneCulture::updateRuneInfo() {
    slots_.refresh();
    const RuneSlot* slot = get_battle_bag().get_rune_slot_item(kind_);
    const QvBagRune* rune = socketed_rune(kind_);
    const RuneCsvCompose* row = rune ? rune->get_item_cfg() : nullptr;
    for (Widget* part : {ui_.heading, ui_.details}) part->set_visible(row != nullptr);
    ui_.empty->set_visible(!row);
    ui_.rune->set_picture("institute/rune/FWDZ_icon" + std::to_string(kind_) + ".png");
    ui_.rune->set_opacity(row ? 1 : 0.45f);
    ui_.light->remove_children();
    if (!row) return;

    ui_.name->set_text(row->mRuneName);
    ui_.name->set_color(getAddTxtColor(row->mAttrColor));
    ui_.grade->set_picture("institute/rune/FWBB_pj_" + std::to_string(row->mRuneColor) + ".png");
    ui_.light->add(
        CreateSkeletonAnimation("atlres/uiskle/FW_LV" + std::to_string(kind_), std::to_string(row->mRuneColor), true));
    std::map<int32_t, double> gained;
    for (const auto& [property, args] : slot->mSlotAttrList) gained[property] = static_cast<double>(args.mArg2);
    const SlotGrowth growth = slot_growth(*row, slot->mMaxStarLv, gained);
    show_stars(slot->mMaxStarLv);
    show_base(*row, growth.row, gained);
    show_extras(*rune);
    offer_growth(growth);
}

void RuneCulture::show_stars(int32_t stars) {
    constexpr std::array kTiers = {"03big", "04b", "05b", "06b", "01big", "02big"};  // grey, green … red
    stars = std::clamp(stars, 0, 25);
    const int32_t tier = (stars + 4) / 5, below = std::max(tier - 1, 0);
    int32_t place = 0;
    for (Image* star : ui_.stars) {
        const auto shown = static_cast<size_t>(++place <= stars - 5 * below ? tier : below);
        star->set_picture(std::string("icons/icnstar/icon_yx_star") + kTiers[shown] + ".png");
    }
}

void RuneCulture::show_base(const RuneCsvCompose& rune, const RuneCsvStarUp* star,
                            const std::map<int32_t, double>& gained) {
    ui_.base->remove_children();
    for (const JXAttrExe& base : rune.mRuneBasicAttr.list) {
        const double nurtured = entry_or_empty(gained, base.mPropID);
        NurtureRow& row = ui_.base->add(make_row<NurtureRow>(*ui_.base)).row;
        row.name->set_text("全体英雄" + get_attr_name(base.mPropID));
        row.own->set_text(format_number_2f(base.mAttVal));
        row.nurtured->set_text(format_text("(%s+%s)", {get_game_text(44002017, "培养"), get_num_show1(nurtured)}));
        row.bar->set_percent(star ? static_cast<float>(nurtured_of(*star, base.mPropID, nurtured).percent) : 100);
    }
}

void RuneCulture::show_extras(const QvBagRune& rune) {
    ui_.extras->remove_children();
    for (int32_t line = 1; line <= getMaxAddNum(); ++line) {
        const RuneLine& row = ui_.extras->add(make_row<RuneLine>(*ui_.extras)).row;
        const auto index = static_cast<size_t>(line) - 1;
        if (index < rune.mAddAttrList.size() && is_filled(rune.mAddAttrList[index])) {
            row.show(rune.mAddAttrList[index]);
        } else if (line <= getOpenNum(grade_of(rune))) {
            row.show_note("空属性");
        } else {
            row.show_note(format_game_text(44002041, "%d开启", {getOpenGrade(line)}));
        }
    }
}

void RuneCulture::offer_growth(const SlotGrowth& growth) {
    const bool nurtures = growth.next == SlotGrowth::Nurture;
    ui_.once->set_visible(nurtures);
    ui_.ten->set_visible(nurtures);
    ui_.star_up->set_visible(!nurtures);
    const std::string too_few = get_game_text(46000001, "道具不足");
    if (!nurtures) {
        UpgradeStep step{.at_top = growth.next == SlotGrowth::Full};
        if (!step.at_top) {
            step.costs = {number_at(growth.row->mUpCostItem, 0)};
            step.limit = {StepLimit::Castle, growth.row->mLmtRune};
        }
        return star_up_.show({.step = step,
                              .action = "升星",
                              .send = [kind = kind_](RequestButton& request) { request.send(JexStarUpMsg{kind}); },
                              .top_words = get_game_text(1613, "等级已达上限"),
                              .limit_words = "城堡达到%s可升星突破",
                              .short_words = too_few});
    }
    const ItemCount cost = number_at(growth.row->mNourishCostItem, 0);
    const auto nurture = [&](int32_t steps, std::string action) {
        const JexRuneDevelopMsg ask{kind_, static_cast<int32_t>(std::min<int64_t>(steps, growth.steps_left))};
        return UpgradeOffer{.step = {.costs = {{cost.mCfgID, cost.mCount * steps}}},
                            .action = std::move(action),
                            .send = [this, ask](RequestButton&) { nurturing_.send(ask); },
                            .short_words = too_few};
    };
    once_.show(nurture(1, get_game_text(44002017, "培养")));
    ten_.show(nurture(kStepsAtOnce, "培养十次"));
}

void RuneCulture::celebrate() {
    updateRuneInfo();
    update_battle_team();
    play_sfx_audio(kSoundRune);
    Skeleton& burst = ui_.rune->add(CreateSkeletonAnimation("atlres/uiskle/tubiao_bao", "tubiao_bao"));
    burst.set_position({ui_.rune->size().w / 2, ui_.rune->size().h / 2});
    burst.remove_at_end();
}

}  // namespace

Owned<Node> make_rune_page() { return make_node<RuneCulture>(); }
