// The mall's view of the activity pass: a row for each level along a bar of points.

#include <algorithm>

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/kit/fill_list.h"
#include "common/popups/desc_view.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "gifts/mall/mall.h"
#include "gifts/mall/tabs.h"
#include "gifts/pass_card.h"
#include "protocol/pass_card.h"
#include "purchase/buy_tips.h"

namespace {

constexpr int32_t kPassRules = 50103;

void open_pass_preview() {
    if (const auto& pass = getPassCardData()) addPassRewView(pass->mCardLevel, pass->mActLevel);
}

/// A level's mark and its two rewards.
struct PassLevel {
    Image* mark;
    Label* level;
    RewardRow *free, *advanced;
    const MallCsvPassCard* shown = nullptr;
    void bind(Binder& b) { b("Image_level", mark)("Label_lv", level)("free", free)("advanced", advanced); }

    void show(const MallCsvPassCard& row, bool reached) {
        mark->set_picture(reached ? "mall/HyDJ01.png" : "mall/HyDJ02.png");
        if (std::exchange(shown, &row) == &row) return;
        level->set_text(std::to_string(row.mPointLv));
        free->show(row.mReward1);
        advanced->show(row.mReward2);
    }
};

struct PassRow : PassLevel {
    static constexpr auto kTemplate = "item3";
    Progress* bar;
    Label* points;
    ClaimButton* claim;
    void bind(Binder& b) {
        PassLevel::bind(b);
        b("bar", bar)("Label_point", points)("Button_get", claim);
    }

    void show(const PassSeason& pass, size_t place) {
        const PassRows& rows = pass.rows();
        const int32_t number = rows[place]->mPointLv;
        PassLevel::show(*rows[place], pass.mActLevel >= number);
        points->set_text(std::to_string(place > 0 ? rows[place - 1]->mPoint : 0));
        free->set_state(pass.free_taken.contains(number) ? NS_GOT : NS_NORMAL);
        advanced->set_state(!pass.advanced ? NS_LOCK : pass.paid_taken.contains(number) ? NS_GOT : NS_NORMAL);
        show_claim(pass, number);

        // Each row has the piece of the bar that runs through it, with its mark in the middle.
        const float reached = getBarPercent(rows, pass.mPoint) * static_cast<float>(rows.size() - 1);
        bar->set_bar({0, 1}, {0, 1});
        bar->set_percent(std::clamp(reached - 100 * static_cast<float>(place) + 50, 0.f, 100.f));
    }

    void show_claim(const PassSeason& pass, int32_t number) const {
        const bool first = pass.free_taken.contains(number), second = pass.paid_taken.contains(number);
        claim->claims_by(JexMsgPassCardGetRewMsg{number});
        claim->on_go(open_pass_preview);
        if (pass.mActLevel < number) return claim->show(Claim::NotYet, get_game_text(1902, "领取"));
        if (first && second) return claim->show(Claim::Taken);
        if (first && !pass.advanced) return claim->show(Claim::Go, get_game_text(2134, "继续领取"));
        claim->show(Claim::Ready);
    }
};

struct PassCardLayout {
    static constexpr auto kLayout = "gifts/MallPass";
    Label *season, *time;
    Button *top, *rules;
    List* rows;
    Widget* preview;
    PassLevel last;
    void bind(Binder& b) {
        b("Image_title/Label_lv", season)("Label_time", time)("Button_js", top)("Button_tips", rules);
        b("last", preview)("last", last)("ListView_1", rows).row<PassRow>();
    }
};

class PassCard : public BaseNode {
public:
    PassCard() : ui_(load<PassCardLayout>()) {
        ui_.rules->on_click([] { openRuleDescView(kPassRules); });
        ui_.top->on_click([] { press_top(*getPassCardData()); });
        listen(EVN_PASS_CARD, [this] { updateView(); });
        every(1, [this](double) { updateBuyBtnState(); });
        updateView();
    }

private:
    enum class TopOffer { Unlock, Nothing, LevelsLater, Levels };

    static TopOffer top_offer(const PassSeason& pass) {
        const int64_t left = pass.end - get_local_time();
        if (!pass.advanced || left <= 0) return TopOffer::Unlock;
        if (pass.mActLevel >= std::ssize(pass.rows())) return TopOffer::Nothing;
        return left <= PassCardLvTime ? TopOffer::Levels : TopOffer::LevelsLater;
    }

    static void press_top(const PassSeason& pass) {
        if (top_offer(pass) == TopOffer::Unlock) open_pass_preview();
        if (top_offer(pass) == TopOffer::Levels) onBuyPassCardLv(pass.mCardLevel, pass.mActLevel, sendPassCardBuyMsg);
    }

    void updateView() {
        constexpr size_t kRowsAtATime = 2;
        const auto& pass = getPassCardData();
        if (!pass) return;
        ui_.season->set_text(std::to_string(pass->mCardLevel));
        count_down(*ui_.time, {pass->end, shop_time_text});
        updateBuyBtnState();
        const auto show = [this](size_t place) { row_at<PassRow>(*ui_.rows, place).show(*getPassCardData(), place); };
        fill_list(*ui_.rows, pass->rows().size(), show, 0.03, kRowsAtATime);
        ui_.preview->set_visible(!pass->rows().empty());
        if (pass->rows().empty()) return;
        const MallCsvPassCard& last = *pass->rows().back();
        ui_.last.show(last, pass->mActLevel >= last.mPointLv);
    }

    void updateBuyBtnState() {
        if (!getPassCardData()) return;
        const TopOffer offer = top_offer(*getPassCardData());
        ui_.top->set_visible(offer != TopOffer::Nothing);
        ui_.top->set_grey(offer == TopOffer::LevelsLater);
        ui_.top->set_title(offer == TopOffer::Unlock ? get_game_text(2132, "解锁高级通行证")
                                                     : get_game_text(2133, "购买等级"));
    }

    PassCardLayout ui_;
};

}  // namespace

Owned<BaseNode> make_pass_card_tab() { return make_node<PassCard>(); }
