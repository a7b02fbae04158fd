// Picks heroes from a list: the material of one slot, or a void hero's partner. Locked ones are never picked.
#include <algorithm>

#include "base/game_text.h"
#include "common/cells/hero_grid.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/events.h"
#include "hero/roster.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/popups.h"
#include "tables/unit.h"

namespace {

struct ChooserLayout {
    static constexpr auto kLayout = "altar/HeroUpSelect";
    HeroGrid* heroes;
    Label *title, *count, *nobody;
    Node* empty;
    Button *all, *ok;
    void bind(Binder& b) {
        b("Panel_6", heroes)("txt_title", title)("selectTxt", count)("empty", empty)("txt_empty", nobody);
        b("btn_cancel", all)("btn_ok", ok);
    }
};

struct HeroChoice {
    std::function<HeroIds()> candidates;  // as they are now
    HeroIds chosen;
    size_t needed = 1;
    std::string missing;   // what the player reads where there is no candidate: who it takes, and where he finds them
    bool partner = false;  // another touch takes the place of the one before
    std::function<void(HeroIds)> done;
};

/// The plainest first: they are the easiest to part with.
HeroIds plainest_first(HeroIds heroes, bool by_own_level) {
    std::erase_if(heroes, [](int64_t id) { return !get_battle_bag().get_bag_hero(id); });
    std::ranges::sort(heroes, {}, [by_own_level](int64_t id) {
        const QvBagHERO& hero = *get_battle_bag().get_bag_hero(id);
        const int32_t level = by_own_level ? hero.mHeroLv : hero.get_base_level();
        return std::tuple(hero.get_hero_cfg()->mMaxGrade, level, hero.get_unit_race(), hero.mCfgID, id);
    });
    return heroes;
}

class HeroChooser : public BaseTip {
public:
    explicit HeroChooser(HeroChoice choice)
        : BaseTip(Lock::No, false), choice_(std::move(choice)), ui_(load<ChooserLayout>()) {
        if (choice_.partner) ui_.title->set_text("选择共鸣英雄");
        ui_.all->set_visible(!choice_.partner);
        ui_.nobody->set_text(get_game_text(3047, "你的列表空空如也！") + "\n" + choice_.missing);
        ui_.heroes->mark_by([this](int64_t hero) { return is_chosen(hero) ? NS_SELELCT : lock_mark(hero); });
        ui_.heroes->on_hero([this](int64_t hero) { toggle(hero); });
        ui_.all->on_click([this] { choose_all(); });
        ui_.ok->on_click([this] { confirm(); });
        for (const auto* change : {&HERO_LOCK_EVENT, &HERO_NUM_UPDATE}) listen(*change, [this] { look_again(); });
        look_again();
    }

private:
    bool is_chosen(int64_t hero) const { return std::ranges::count(choice_.chosen, hero) > 0; }
    bool is_full() const { return choice_.chosen.size() >= choice_.needed; }

    void look_again() {
        const HeroIds candidates = choice_.candidates();
        std::erase_if(choice_.chosen,
                      [&](int64_t id) { return !is_unlocked_hero(id) || std::ranges::count(candidates, id) == 0; });
        ui_.empty->set_visible(candidates.empty());
        ui_.heroes->show(plainest_first(candidates, !choice_.partner));
        refresh();
    }

    void refresh() {
        ui_.heroes->refresh();
        ui_.count->set_text(format_game_text(3042, "已选择:%d/%d", {choice_.chosen.size(), choice_.needed}));
        ui_.ok->set_dimmed(!is_full());
    }

    void toggle(int64_t hero) {
        if (std::erase(choice_.chosen, hero) > 0) return refresh();
        if (!is_unlocked_hero(hero)) return offer_to_unlock(hero);
        if (choice_.partner) choice_.chosen.clear();
        if (is_full()) return show_pop_tips("选择英雄数量已满,无法继续选择");
        const auto choose = [view = Weak(this), hero] {
            if (!view || view->is_full()) return;  // another finger has chosen somebody meanwhile
            view->choice_.chosen.push_back(hero);
            view->refresh();
        };
        if (choice_.partner) {
            choose();
        } else {
            choose_on_duty(hero, choose);
        }
    }

    void choose_all() {
        const auto missing = static_cast<int32_t>(choice_.needed - choice_.chosen.size());
        const auto usable = [this](int64_t id) { return is_spare_hero(id) && !is_chosen(id); };
        for (const int64_t id : pick_material(ui_.heroes->seen(), missing, usable)) choice_.chosen.push_back(id);
        refresh();
        if (!is_full()) show_tips_pop(38000008, "38000008");
    }

    void confirm() {
        if (choice_.chosen.size() > choice_.needed) return show_tips_pop(3046, "你选择的材料过多，请重新选择！");
        choice_.done(choice_.chosen);
        remove();
    }

    HeroChoice choice_;
    ChooserLayout ui_;
};

void open_chooser(HeroChoice choice) { open_one<HeroChooser>(std::move(choice)); }

}  // namespace

void offer_to_unlock(int64_t hero) {
    popups().openTipBox(
        {.text = get_game_text(55000034), .buttons = {{.on_click = [hero] { sendHeroLockMsg(hero, 0); }}, {}}});
}

void choose_on_duty(int64_t hero, std::function<void()> choose) {
    const QvBagHERO* held = get_battle_bag().get_bag_hero(hero);
    const std::string duties = held ? duties_of(*held) : "";
    if (duties.empty()) return choose();
    const auto agree = [hero, choose = std::move(choose)] {
        if (is_unlocked_hero(hero)) choose();  // he may have gone since
    };
    popups().openTipBox(
        {.text = held->get_hero_name() + duties + "，确定选择他吗？", .buttons = {{.on_click = agree}, {}}});
}

void openHeroUpSelect(const Promotion& promotion, AConfig::Kind kind, std::function<void(HeroIds)> chosen) {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(promotion.hero);
    if (!hero) return;
    const auto candidates = [promotion, kind] {
        const QvBagHERO* rising = get_battle_bag().get_bag_hero(promotion.hero);
        HeroIds fitting = rising ? altar_model().getHeroNeedsByType(kind, *rising) : HeroIds{};
        for (const AConfig::Kind other : AConfig::kKinds) {
            if (other == kind) continue;
            for (const int64_t id : promotion.of(other)) std::erase(fitting, id);
        }
        return fitting;
    };
    const HeroGrade::Need need = getUpColorNeeds(*hero, kind);
    open_chooser({.candidates = candidates,
                  .chosen = promotion.of(kind),
                  .needed = static_cast<size_t>(need.mNeedNum),
                  .missing = "需要" + material_name(kind, need.mColor) + "的英雄，\n" +
                             (need.mColor > HGID_1 ? "把低品的升上来，或在酒馆招募" : "可在酒馆招募"),
                  .done = std::move(chosen)});
}

void openHeroConnSelect(int64_t hero, int64_t partner, std::function<void(int64_t)> chosen) {
    const auto done = [chosen = std::move(chosen)](const HeroIds& ids) { chosen(ids.empty() ? 0 : ids[0]); };
    const HeroGrade* least = get_grade_of(AConfig::CONN_HERO_COLOR);
    open_chooser({.candidates = [hero] { return getCanConnData(hero); },
                  .chosen = {partner},
                  .missing = "需要升到" + (least ? least->mGradeName : "") + "的英雄",
                  .partner = true,
                  .done = done});
}
