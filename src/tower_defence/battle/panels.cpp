#include "tower_defence/battle/panels.h"

#include <cmath>

#include "base/format.h"
#include "base/level_text.h"
#include "common/cells/hero_cell.h"
#include "common/kit/kit_parts.h"
#include "engine/button.h"
#include "tables/unit.h"
#include "tower_defence/battle/points.h"
#include "tower_defence/guide_steps.h"
#include "tower_defence/team.h"

namespace {

void show_gold_price(Label& label, int32_t price, bool affordable) {
    label.set_text(std::to_string(price));
    show_enough(label, affordable);
}

struct TdCard {
    static constexpr auto kTemplate = "td_card";
    Widget *card, *cost;
    HeroNode* unit;
    Label *price, *used;
    void bind(Binder& b) { b("unit", unit)("cost", cost)("price", price)("used", used).self(card); }

    void show(const TdTeamMbr& member, int32_t gold) {
        const TdUpCsv* first = member.get_mbr_upconst(1);
        unit->showMengBan(!member.can_be_placed(gold));
        used->set_visible(member.is_used_up());
        cost->set_visible(first && !member.is_used_up());
        if (first) show_gold_price(*price, first->mCosts, gold >= first->mCosts);
    }
};

struct TdCardsLayout {
    static constexpr auto kLayout = "tdbat/TdCardPut";
    Widget* cards;
    Label* none;
    void bind(Binder& b) { b("cards", cards)("none", none).row<TdCard>(); }
};

class TdCardPanel : public TdPointPanel {
public:
    TdCardPanel(const std::vector<TdTeamMbr*>& guards, const std::function<void(TdTeamMbr&)>& chosen) {
        const auto ui = load<TdCardsLayout>(Fit::Own);
        set_name("tdCrdPut");
        for (TdTeamMbr* member : guards) {
            const QvBagHERO* unit = member->get_bag_hero();
            if (!unit) continue;
            TdCard& card = ui.cards->add(make_row<TdCard>(*ui.cards)).row;
            card.card->set_name("card_" + std::to_string(member->get_cfg_id()));
            card.card->on_click([chosen, member] { chosen(*member); });
            card.unit->UpdateByBagHero(*unit);
            card.unit->isCanClick(false);
            cards_.emplace_back(&card, member);
        }
        ui.none->set_visible(cards_.empty());
        guide_target(*this, GUIDE_STEP1030, [this] { return cards_.empty() ? nullptr : cards_.front().first->card; });
    }

    void ref_opt_inf(int32_t gold) override {
        for (const auto& [card, member] : cards_) card->show(*member, gold);
    }

private:
    std::vector<std::pair<TdCard*, const TdTeamMbr*>> cards_;
};

struct TdOptionsLayout {
    static constexpr auto kLayout = "tdbat/TdPointOpt";
    Label *name, *gain, *price, *refund;
    Button *upgrade, *gather, *take_off;
    void bind(Binder& b) {
        b("name", name)("gain", gain)("btnUp/price", price)("btnSell/price", refund);
        b("btnUp", upgrade)("btnGather", gather)("btnSell", take_off);
    }
};

class TdOptionPanel : public TdPointPanel {
public:
    TdOptionPanel(const TdKeyPoint& point, TdPointDeeds deeds) : ui_(load<TdOptionsLayout>(Fit::Own)), point_(point) {
        set_name("tdOptNd");
        ui_.upgrade->on_click(std::move(deeds.upgrade));
        ui_.gather->on_click(std::move(deeds.gather));
        ui_.take_off->on_click(std::move(deeds.take_off));
        ui_.gather->set_visible(point.gathers());
    }

    void ref_opt_inf(int32_t gold) override {
        const TdTeamMbr* member = point_.member();
        if (!member) return;
        const TdUpCsv* next = point_.next_level();
        ui_.name->set_text(member->get_unit_cfg()->get_unit_name() + "  " + level_text(point_.level()));
        ui_.refund->set_text("+" + std::to_string(point_.refund()));
        ui_.upgrade->set_visible(next != nullptr);
        if (next) {
            show_gold_price(*ui_.price, next->mCosts, gold >= next->mCosts);
            ui_.gain->set_text(format_text("下一级：攻击 +%d%%", {std::lround(100 * next->mBonus)}));
        } else {
            ui_.gain->set_text(member->get_mbr_upconst(point_.level() + 1) ? "升品后可继续升级" : "已满级");
        }
    }

private:
    TdOptionsLayout ui_;
    const TdKeyPoint& point_;
};

}  // namespace

Owned<TdPointPanel> make_td_card_panel(const std::vector<TdTeamMbr*>& guards, std::function<void(TdTeamMbr&)> chosen) {
    return make_node<TdCardPanel>(guards, chosen);
}

Owned<TdPointPanel> make_td_point_panel(const TdKeyPoint& point, TdPointDeeds deeds) {
    return make_node<TdOptionPanel>(point, std::move(deeds));
}
