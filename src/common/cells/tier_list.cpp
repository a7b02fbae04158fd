#include "common/cells/tier_list.h"

#include <algorithm>

#include "base/numbers.h"
#include "common/cells/reward_row.h"
#include "common/kit/fill_list.h"
#include "common/kit/game_words.h"
#include "common/kit/share_height.h"
#include "engine/progress.h"
#include "engine/rich_text.h"
#include "engine/theme.h"

namespace {

struct TierRow {
    static constexpr auto kTemplate = "tier_row";
    RichText* title;
    RewardRow* rewards;
    Widget *light, *way;
    Progress* bar;
    Label* count;
    ClaimButton* claim;
    float own_height = 0;
    void bind(Binder& b) {
        b("txt_title", title)("rewards", rewards)("light", light)("way", way)("bar", bar)("txt_bar", count);
        b("Button_get", claim);
    }

    void show(const Tier& tier) {
        title->set(read_game_words(tier.title, theme_text("name")));
        rewards->set_state(tier.state == Claim::Taken ? NS_GOT : NS_NORMAL);
        rewards->show(tier.rewards);
        light->set_visible(tier.state == Claim::Ready && tier.refusal.empty());
        claim->show(tier.state, tier.button);
        claim->set_refusal(tier.refusal);
        way->set_visible(tier.progress.has_value());
        if (!tier.progress) return;
        const auto needed = static_cast<double>(tier.progress->needed);
        const double done = std::min(static_cast<double>(tier.progress->done), needed);
        bar->set_percent(needed > 0 ? static_cast<float>(100 * done / needed) : 100);
        count->set_text(
            get_num_show_str(tier.progress->capped ? done : static_cast<double>(tier.progress->done), needed));
    }
};

int urgency(const Tier& tier) { return tier.state == Claim::Ready ? 0 : tier.state == Claim::Taken ? 2 : 1; }

}  // namespace

void TierList::show(std::vector<Tier> tiers) {
    tiers_ = std::move(tiers);
    if (order_ == Order::ByState) std::ranges::stable_sort(tiers_, {}, urgency);
    fill_list(list_, tiers_.size(), [this](size_t place) { show_row(place); });
}

void TierList::set_state(int32_t id, Claim state) {
    const auto tier = std::ranges::find(tiers_, id, &Tier::id);
    if (tier == tiers_.end()) return;
    tier->state = state;
    tier->button.clear();
    if (const auto place = tier - tiers_.begin(); place < list_.count()) show_row(static_cast<size_t>(place));
}

void TierList::on_claim(int request, std::function<void(int32_t)> send) {
    request_ = request;
    send_ = std::move(send);
    for (int place = 0; place < list_.count(); ++place) show_row(static_cast<size_t>(place));
}

void TierList::show_row(size_t place) {
    TierRow& row = row_at<TierRow>(list_, place);
    const int32_t id = tiers_[place].id;
    row.show(tiers_[place]);
    share_height(list_, place, tiers_.size(), row.own_height);
    if (send_) row.claim->on_claim(request_, [this, id] { send_(id); });
    row.claim->on_go([this, id] {
        if (go_) go_(id);
    });
}
