// Many low promotions at once: each row shows who rises and who is given for him, and can be left out.
#include <algorithm>

#include "base/game_text.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/check_box.h"
#include "hero/altar/parts.h"
#include "hero/altar/popups.h"
#include "hero/altar/requests.h"
#include "player/battle_bag.h"

namespace {

struct PlanRow {
    static constexpr auto kTemplate = "Panel_8";
    HeroNode *hero, *result;
    Node* given;
    CheckBox* tick;
    void bind(Binder& b) { b("hero", hero)("itemPanel", given)("result", result)("CheckBox_12", tick); }

    void show(const Promotion& promotion) {
        const QvBagHERO* held = get_battle_bag().get_bag_hero(promotion.hero);
        HeroDT shown = held ? held->shown() : HeroDT{};
        hero->updateView(shown);
        ++shown.mColor;
        result->updateView(shown);
        show_given_heroes(*given, promotion.all(), {110, 137});
    }
};

struct OneKeyLayout {
    static constexpr auto kLayout = "altar/HeroUpAKey";
    Label* text;
    Node* list;
    Button* ok;
    void bind(Binder& b) { b("desc", text)("listNode", list)("btn_ok", ok).row<PlanRow>(); }
};

class HeroUpAKey : public BaseTip {
public:
    explicit HeroUpAKey(std::vector<Promotion> plan)
        : BaseTip(Lock::No, false), plan_(std::move(plan)), ui_(load<OneKeyLayout>()) {
        ui_.text->set_text(get_game_text(3048, "一次性批量进化所有可以进化的稀有品质和精英品质英雄"));
        const auto show = [this](PlanRow& row, int index) { fill(row, plan_[static_cast<size_t>(index)]); };
        add_row_table<PlanRow>(*ui_.list, show).updateView(static_cast<int>(plan_.size()));
        ui_.ok->on_click([this] { confirm(); });
    }

private:
    void fill(PlanRow& row, const Promotion& promotion) {
        row.show(promotion);
        row.tick->set_selected(!left_out_.contains(promotion.hero));
        row.tick->on_change([this, hero = promotion.hero](bool ticked) {
            left_out_.insert(hero);
            if (ticked) left_out_.erase(hero);
        });
    }

    void confirm() {
        std::vector<Promotion> ticked = plan_;
        std::erase_if(ticked, [this](const Promotion& promotion) { return left_out_.contains(promotion.hero); });
        if (!asking_.waits() && std::ranges::all_of(ticked, check_promotion)) send_promotions(asking_, ticked);
    }

    const std::vector<Promotion> plan_;
    std::set<int64_t> left_out_;
    OneKeyLayout ui_;
    RequestButton asking_{{ui_.ok}};
};

}  // namespace

void openAKeyUpView(std::vector<Promotion> plan) { open_one<HeroUpAKey>(std::move(plan)); }

void removeAKeyUpView() { close_one<HeroUpAKey>(); }
