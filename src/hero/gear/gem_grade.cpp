// A gem's next grade uses up other gems. Those that no hero waits for are chosen already; a touch puts in another.
#include <algorithm>

#include "base/game_text.h"
#include "base/numbers.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "common/popups/message_box.h"
#include "hero/gear/pieces.h"
#include "hero/gear/rules.h"
#include "hero/gear/screens.h"
#include "net/line_events.h"
#include "player/as_thing.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/gained.h"
#include "player/popups.h"

namespace {

constexpr size_t kMostPlaces = 5;

struct PlaceWidgets {
    Widget* place;
    ItemNode* cell;
    Image* plus;
    Label* wanted;
    void bind(Binder& b) { b.self(place)("cell", cell)("plus", plus)("txt_wanted", wanted); }

    /// One that is open is empty, and a touch fills it.
    void show(const GemPlace& shown, int32_t target, bool open) const {
        const bool full = shown.piece.id != 0, same = shown.need.kind == GemNeed::Same;
        cell->clear();
        if (full || same) {
            cell->updateView(
                {.mCfgID = full ? shown.piece.gem : target, .mKind = POL_DMDS, .mGrade = shown.need.grade});
        }
        cell->showMengBan(!full);
        plus->set_visible(open);
        wanted->set_text(std::to_string(shown.need.grade) + "品" +
                         (same                              ? "同名宝石"
                          : shown.need.kind == GemNeed::Job ? "同职业"
                                                            : "任意宝石"));
        wanted->set_style(full ? "note" : open ? "good" : "bad");
        wanted->set_font_size(26);
    }
};

QvBagDmD next_grade(QvBagDmD gem) {
    ++gem.mGrade;
    return gem;
}

struct GemGradeLayout {
    static constexpr auto kLayout = "gear/GemGrade";
    Node *frame, *all, *attributes, *costs;
    ItemNode *now, *next;
    Image* arrow;
    Label *name, *gift, *limit, *hint;
    std::array<PlaceWidgets, kMostPlaces> places;
    Button *lower, *merge, *raise;
    void bind(Binder& b) {
        b("frame", frame)("all", all)("now", now)("arrow", arrow)("next", next)("txt_name", name)("txt_gift", gift);
        b("attributes", attributes)("txt_limit", limit)("costs", costs)("place_{n}", places)("txt_hint", hint);
        b("btn_lower", lower)("btn_merge", merge)("btn_raise", raise);
    }
};

class DmdGradeView : public BaseTip {
public:
    explicit DmdGradeView(const QvBagDmD& gem) : gem_(gem.mDbID), grade_(gem.mGrade), ui_(load<GemGradeLayout>()) {
        for (size_t i = 0; i < ui_.places.size(); ++i) {
            ui_.places[i].cell->getTouchNode().set_touch_enabled(false);
            ui_.places[i].place->on_click([this, i] { exchange(i); });
        }
        ui_.raise->on_click([this] { raise(); });
        ui_.lower->on_click([this] { ask_about_lower(); });
        ui_.merge->on_click([this] { ask_about_merge(); });
        on_message(*this, [](const SCDmdOpt& reply) {
            if (reply.mTypes == UPDATE_DMD_QAAUTO) show_merged();
        });
        listen(EVN_LINE_LOST, show_merged);
        attach_exit_call(show_merged);
        listen(MDM_BAG_UPDATE, [this] { look_again(); });
        updateView(gem);
    }

private:
    const QvBagDmD* gem() const { return find_real_dmd(gem_); }

    void look_again() {
        const QvBagDmD* gem = this->gem();
        if (!gem) return onClose();
        const int32_t before = std::exchange(grade_, gem->mGrade);
        updateView(*gem);
        if (before < grade_) open_gem_tip(*gem, before);
    }

    void updateView(const QvBagDmD& gem) {
        const bool rises = gem.can_up_grade();
        const QvBagDmD next = rises ? next_grade(gem) : gem;
        ui_.now->updateView(gem.shown());
        ui_.next->updateView(next.shown());
        for (Node* part : std::initializer_list<Node*>{ui_.arrow, ui_.next, ui_.costs, ui_.raise, ui_.limit})
            part->set_visible(rises);
        show_item_name(*ui_.name, gem.get_item_cfg()->get_item_name(), gem.get_quality());
        const auto gifts = gem.get_gifts();
        const auto gift = std::ranges::find(gifts, false, &TipBonus::Line::state);
        ui_.gift->set_visible(gift != gifts.end());
        ui_.gift->set_text(gift == gifts.end() ? "" : "升到" + gift->descText);
        ui_.gift->set_style(next.get_dmd_skl() && rises ? "good" : "note");
        ui_.limit->set_text(get_game_text("Dmd119", "穿戴限制") + "：" + next.get_dmd_limit_desc());
        ui_.limit->set_style(fits_wearer(next) ? "note" : "bad");
        ui_.lower->set_visible(gem.can_dwn_dmd_grade());
        show_gem_attributes(*ui_.attributes, gem, rises ? &next : nullptr);
        places_ = choose_gems({gem_, gem.mCfgID, gem.mGrade}, usable_gems(), places_);
        show_places();
        fit_frame(*ui_.frame, *ui_.all);
    }

    /// None that a hero of the main team waits for, but those that the player has put there himself.
    std::vector<SpareGem> usable_gems() const {
        std::vector<SpareGem> gems = find_gem_chances().left;
        for (const SpareGem& gem : get_spare_gems()) {
            if (places_with(gem) > 0 && std::ranges::count(gems, gem.id, &SpareGem::id) == 0) gems.push_back(gem);
        }
        return gems;
    }

    int64_t places_with(const SpareGem& gem) const {
        return std::ranges::count(places_, gem.id, [](const GemPlace& place) { return place.piece.id; });
    }

    /// What a touch could put into a place, also what a hero of the main team waits for.
    std::vector<SpareGem> others_for(const GemPlace& place, int32_t target) const {
        std::vector<SpareGem> others = get_spare_gems();
        std::erase_if(others, [&](const SpareGem& one) {
            return places_with(one) >= one.count || one.id == gem_ || one.gem == place.piece.gem ||
                   !place.need.takes(one.gem, one.grade, target);
        });
        return others;
    }

    void show_places() {
        const int32_t target = gem()->mCfgID;
        bool any_open = false, any_other = false;
        for (size_t i = 0; i < ui_.places.size(); ++i) {
            ui_.places[i].place->set_visible(i < places_.size());
            if (i >= places_.size()) continue;
            const bool others = !others_for(places_[i], target).empty(), open = others && places_[i].piece.id == 0;
            ui_.places[i].show(places_[i], target, open);
            any_open |= open;
            any_other |= others;
        }
        ui_.hint->set_text(std::string("只用没有穿戴的1级宝石") + (any_open    ? "，点击空位可放入"
                                                                   : any_other ? "，点击可以换一颗"
                                                                               : ""));
        ui_.raise->set_grey(!can_raise_grade(places_) || !fits_wearer(next_grade(*gem())));
        ui_.merge->set_grey(!can_merge_gems());
    }

    /// The next kind of gem that would do, in turn.
    void exchange(size_t at) {
        const QvBagDmD* gem = this->gem();
        if (!gem || at >= places_.size()) return;
        GemPlace& place = places_[at];
        std::vector<SpareGem> others = others_for(place, gem->mCfgID);
        if (others.empty())
            return show_pop_tips(place.piece.id ? "没有别的宝石可换" : "需要没有穿戴的1级宝石，晶石商店和分解商店有卖");
        std::ranges::stable_sort(others, {}, &SpareGem::gem);
        const auto next = std::ranges::upper_bound(others, place.piece.gem, {}, &SpareGem::gem);
        place.piece = next == others.end() ? others.front() : *next;
        show_places();
    }

    void raise() {
        const QvBagDmD* gem = this->gem();
        if (!gem) return;
        if (!can_raise_grade(places_)) return show_tips_pop(1616, "条件不足");
        if (!fits_wearer(next_grade(*gem))) return show_pop_tips("穿戴受限制");
        DmdOptQaUp used;
        for (const auto& [need, piece] : places_) {
            auto& list = need.kind == GemNeed::Same ? used.mSame : need.kind == GemNeed::Job ? used.mJobs : used.mAnys;
            list.push_back({piece.gem, piece.id});
        }
        asking_.send(CSDmdOpt{MSG_DMDOPT_QAUP, gem->mCfgID, gem_, std::move(used)});
    }

    void ask_about_lower() {
        const QvBagDmD* gem = this->gem();
        if (!gem || asking_.waits()) return;
        BoxThings back;
        for (const ItemCount& item : gem->get_dmd_dwn_get()) back.things.push_back({as_thing(item)});
        const CSDmdOpt ask{MSG_DMDOPT_QADOWN, gem->mCfgID, gem_, DmdOptQaDwn{grade_, grade_ - 1}};
        const auto agree = [view = Weak(this), ask] {
            if (view) view->asking_.send(ask);
        };
        openFuncBox({.title = "降品",
                     .text = "宝石将降低1品，升品用掉的宝石不会回来，只返还：",
                     .buttons = {{.on_click = agree}, {}}},
                    std::move(back));
    }

    void ask_about_merge() {
        if (asking_.waits()) return;
        if (!can_merge_gems()) return show_tips_pop(1647, "不可合成");
        const auto agree = [view = Weak(this)] {
            if (view) view->merge();
        };
        popups().openTipBox({.title = get_game_text(1648, "一键合成"),
                             .text = "没有穿戴的1级宝石将从低到高依次升品，并用掉所需的宝石，是否继续？",
                             .buttons = {{.on_click = agree}, {}}});
    }

    /// What comes of it is shown when all is done.
    void merge() {
        if (!asking_.send(CSDmdOpt{MSG_DMDOPT_QAAUTO, 0, 0, DmdOptQaAuto{}})) return;
        gained_rewards().held_back = true;
        after(kLongestAnswer, show_merged, "merged");
    }

    static void show_merged() {
        if (std::exchange(gained_rewards().held_back, false)) try_show_reward_items();
    }

    const int64_t gem_;
    int32_t grade_;  // as it is shown
    std::vector<GemPlace> places_;
    GemGradeLayout ui_;
    RequestButton asking_{{ui_.raise, ui_.lower, ui_.merge}};
};

}  // namespace

void show_dmd_grade_view(int64_t gem) {
    if (const QvBagDmD* own = find_real_dmd(gem)) open_one<DmdGradeView>(*own);
}
