#include "common/popups/reward_window.h"

#include <algorithm>

#include "app/events.h"
#include "app/sounds.h"
#include "app/view.h"
#include "base/clock.h"
#include "base/game_text.h"
#include "common/cells/hero_cell.h"
#include "common/cells/item_cell.h"
#include "common/cells/thing_cell.h"
#include "common/kit/toast_room.h"
#include "common/kit/view_slot.h"
#include "common/popups/reward_split.h"
#include "engine/action.h"
#include "engine/list.h"
#include "engine/skeleton.h"
#include "engine/touch_catcher.h"
#include "player/handbook.h"
#include "player/popups.h"
#include "tables/item.h"

namespace {

constexpr size_t kRowCells = 5;
constexpr Size kCell{158, 186};
constexpr float kStep = 176;     // from cell to cell
constexpr double kToRead = 0.8;  // seconds that a gain can be read at least, while it comes or afterwards
constexpr double kAtRest = 0.5;  // and that all of it stands
constexpr float kLight = 225;    // the middle of the light, below the list's upper edge
constexpr float kBelow = 690;    // the middle of the screen: between the list and the words that a touch closes it

struct BattleGetRewardLayout {
    static constexpr auto kLayout = "common/BattleGetReward";
    Node* light;
    List* list;
    void bind(Binder& b) { b("bkg", light)("listView", list); }
};

/// A row of the list: up to five rewards, or the line above those in the mail.
struct RewardRow {
    std::vector<Reward> rewards;
    bool centred = false;  // else it begins at the left, below the others
    size_t shown = 0;
    Node* node = nullptr;  // once it has begun

    bool is_line() const { return rewards.empty(); }
};

void add_rows(std::vector<RewardRow>& rows, const std::vector<Reward>& rewards) {
    for (size_t first = 0; first < rewards.size(); first += kRowCells) {
        const auto begin = rewards.begin() + static_cast<ptrdiff_t>(first);
        const auto end = begin + static_cast<ptrdiff_t>(std::min(kRowCells, rewards.size() - first));
        rows.push_back({.rewards = {begin, end}, .centred = rewards.size() <= kRowCells});
    }
}

/// What comes one by one doesn't say "1", and heroes come without a level.
Owned<Cell> make_reward_cell(const Reward& reward) {
    if (const auto* hero = std::get_if<HeroDT>(&reward.what)) {
        auto cell = create_click_node_hero(*hero);
        cell->setItemNumVisible(hero->mCount > 1);
        cell->showLevel(false);
        return cell;
    }
    auto cell = create_click_node_item(std::get<ItemDT>(reward.what));
    const JXItemCsv* item = get_item_of(cell->getItemData().mCfgID);
    if (cell->getItemData().mCount.value_or(0) <= 1 && item &&
        (item->is_item_kind(IKND_EQP) || item->is_item_kind(IKND_SUB)))
        cell->setItemNumVisible(false);
    return cell;
}

class QvRewardShowWin : public BaseTip {
public:
    QvRewardShowWin() : BaseTip(Lock::No, false), ui_(load<BattleGetRewardLayout>()) {
        set_name("LayerReward");
        light_ = &ui_.light->add(make_skeleton("common/animation/huodejiangli"));
        guard_ = &layout().add(make_node<TouchCatcher>(), 1000);
        guard_->on_click([this] { onClose(); });
        listen(HERO_DETAIL_CLOSE, [this] { go_on_after_hero(); });
    }

    void attach_reward_data(ShownRewards rewards, std::function<void()> closed) {
        waiting_.push_back(std::move(rewards));
        if (closed) closed_.push_back(std::move(closed));
        if (state_ == State::Empty) play_show_anition();
    }

    /// A touch: the rest of this gain, the next gain, or the end; but nobody closes what he can't have read.
    void onClose() override {
        if (state_ == State::Shown && guard_->visible()) return;
        if (state_ == State::Opening) start_reward_show();
        if (state_ == State::Showing) return force_stop_show();
        if (!waiting_.empty()) return play_show_anition();
        closeSelf();
    }

    void closeSelf();

private:
    enum class State { Empty, Opening, Showing, Shown };

    void play_show_anition() {
        enter(State::Opening);
        ui_.list->clear();
        light_->on_cue([this](const std::string& cue) {
            if (cue == "next" && state_ == State::Opening) start_reward_show();
        });
        light_->setAnimation(0, "chufa", false);
        light_->addAnimation(0, "xunhuan", true);
    }

    void start_reward_show() {
        const ShownRewards rewards = std::move(waiting_.front());
        waiting_.erase(waiting_.begin());
        rows_.clear();
        row_ = 0;
        add_rows(rows_, rewards.bag);
        if (!rewards.mailed.empty() && !rows_.empty()) rows_.emplace_back();
        add_rows(rows_, rewards.mailed);
        place_few();
        seen_since_ = game_clock().steady();
        enter(State::Showing);
        play_sfx_sound("gamesfx/reward.mp3");
        show_next();
    }

    /// A few rows lie in the middle of the light, more of them fill the list from its top.
    void place_few() {
        const float height = static_cast<float>(rows_.size()) * kCell.h;
        ui_.list->set_margin(std::max(0.f, kLight - height / 2), 0);
        ui_.list->set_clipping(height > ui_.list->size().h);  // the light around a cell is wider than the list
    }

    void enter(State state) {
        state_ = state;
        keep_open(true);
        stop_timer("read");
        if (state != State::Shown) return;
        const double stands = std::max(kAtRest, kToRead - (game_clock().steady() - seen_since_));
        after(
            stands, [this] { keep_open(false); }, "read");  // from now on cells open their cards
    }

    /// The words that a touch closes the window stand there from when that is true.
    void keep_open(bool keeps) {
        guard_->set_visible(keeps);
        Node* hint = child("CloseTip");
        if (!hint) return;
        hint->set_cascade_opacity(true);
        hint->set_opacity(keeps ? 0 : 1);
    }

    // One after the other --------------------------------------------------------------------------------------------

    void show_next() {
        if (state_ != State::Showing) return;
        while (row_ < rows_.size() && rows_[row_].node && rows_[row_].shown == rows_[row_].rewards.size()) ++row_;
        if (row_ == rows_.size()) return enter(State::Shown);
        RewardRow& row = rows_[row_];
        if (!row.node) begin_row(row);
        if (row.is_line()) return show_next();
        show_cell(row, true);
    }

    void force_stop_show() {
        seen_since_ = game_clock().steady();
        for (; row_ < rows_.size(); ++row_) {
            RewardRow& row = rows_[row_];
            if (!row.node) begin_row(row);
            while (row.shown < row.rewards.size()) show_cell(row, false);
        }
        enter(State::Shown);
    }

    void begin_row(RewardRow& row) {
        auto node = row.is_line() ? make_from_template(*ui_.list, "TipLineMail") : make_node<Node>();
        if (!row.is_line()) node->set_size({ui_.list->size().w, kCell.h});
        row.node = &ui_.list->push(std::move(node));
        ui_.list->jump_to(ui_.list->count() - 1, 1, 0.1);
    }

    void show_cell(RewardRow& row, bool paced) {
        const Reward& reward = row.rewards[row.shown];
        const auto columns = static_cast<float>(row.centred ? row.rewards.size() : kRowCells);
        const float left = (row.node->size().w - (columns - 1) * kStep - kCell.w) / 2;
        Node& place = row.node->add(make_node<Node>());
        place.set_size(kCell);
        place.set_position({left + static_cast<float>(row.shown++) * kStep, 0});

        Cell& cell = place.add(make_reward_cell(reward), 20);
        cell.fit_into(kCell);
        cell.setSwallow(true);
        cell.set_visible(false);
        const auto* hero = std::get_if<HeroDT>(&reward.what);
        const bool shows_hero = paced && hero && !reward.no_detail && getNeedShowDetailSt(*hero);
        burst(place, [this, &cell, paced, shows_hero, hero = hero ? *hero : HeroDT()](const std::string& cue) {
            if (cue == "next2" && paced && !shows_hero) show_next();
            if (cue != "next") return;
            pop(cell);
            if (shows_hero) show_hero(hero);
        });
    }

    static void burst(Node& place, std::function<void(const std::string&)> on_cue) {
        Skeleton& light = place.add(make_skeleton("atlres/uiskle/tupo_tubiao"), 30);
        light.set_position({place.size().w / 2, place.size().h / 2});
        light.on_cue(std::move(on_cue));
        light.setAnimation(0, "222", false);
        light.remove_at_end();
    }

    static void pop(Cell& cell) {
        const Vec2 rest = cell.scale();
        cell.set_visible(true);
        cell.set_scale(rest * 0.4f);
        cell.run(ease_back_out(scale_to(0.22, rest)));
    }

    // Heroes ---------------------------------------------------------------------------------------------------------

    /// The window hides only when the hero is really there, and goes on otherwise.
    void show_hero(const HeroDT& hero) {
        if (SHOW_NEW_HERO.ask(hero))
            hero_ = hide();
        else
            show_next();
    }

    void go_on_after_hero() {
        if (!hero_) return;
        hero_.end();
        show_next();
    }

    std::vector<ShownRewards> waiting_;  // gains that came one after the other
    std::vector<std::function<void()>> closed_;
    std::vector<RewardRow> rows_;  // of the gain that is being shown
    size_t row_ = 0;
    State state_ = State::Empty;
    double seen_since_ = 0;  // by the steady clock: when the gain began to come, or came all at once
    Subscription hero_;      // is on show, in place of this window
    Skeleton* light_ = nullptr;
    Widget* guard_ = nullptr;
    BattleGetRewardLayout ui_;
};

struct Gain {
    ShownRewards rewards;
    std::function<void()> closed;
};

struct RewardSlot {
    Weak<QvRewardShowWin> open;
    std::weak_ptr<std::vector<Gain>> told;  // the box about the mail keeps them until it is confirmed, or waved away
};
Weak<QvRewardShowWin>& open_window() { return session().get<RewardSlot>().open; }

/// Listeners may open the next window, so this one is forgotten before they hear of its end.
void QvRewardShowWin::closeSelf() {
    open_window() = {};
    events().raise(CLOSE_REWARD_LAYER);
    for (const auto& closed : closed_) closed();
    remove();
}

void create_reward_window(ShownRewards rewards, std::function<void()> closed) {
    if (rewards.bag.empty()) {
        if (closed) closed();
        return;
    }
    QvRewardShowWin* window = open_window().get();
    if (window)
        window->set_z(get_dororu_scene()->next_zval());
    else
        window = show_view(Layer::Main, make_node<QvRewardShowWin>());
    if (!window) return;
    open_window() = window;
    ROOM_FOR_TOASTS.answer([] { return is_reward_window_show() ? kBelow : 0; });
    events().raise(MIDDLE_IS_TAKEN);
    window->attach_reward_data(std::move(rewards), std::move(closed));
}

std::string mail_text(RewardMail mail) {
    switch (mail) {
        case RDATA_HBAG_MAX: return get_game_text(1082, "英雄背包已满，放不下的英雄已送到邮箱。");
        case RDATA_IBAG_MAX: return get_game_text(1085, "背包已满，放不下的物品已送到邮箱。");
        case RDATA_INUM_MAX: return get_game_text(1081, "物品已达到堆叠上限，多出的部分已送到邮箱。");
        default: return get_game_text(1086, "英雄背包和物品背包都已满，放不下的奖励已送到邮箱。");
    }
}

}  // namespace

void open_reward_window(std::vector<Reward> rewards, std::function<void()> closed) {
    std::ranges::move(MORE_REWARDS.ask(), std::back_inserter(rewards));
    ShownRewards shown = reward_filter_data(rewards);
    if (shown.dataType != RDATA_NORMAL && !(open_window() && !shown.bag.empty())) {
        auto& told = session().get<RewardSlot>().told;
        auto gains = told.lock();  // this box takes the place of theirs
        if (!gains) told = gains = std::make_shared<std::vector<Gain>>();
        gains->push_back({shown, std::move(closed)});
        const auto go_on = [gains] {
            for (auto& [rewards, closed] : std::exchange(*gains, {}))
                create_reward_window(std::move(rewards), std::move(closed));
        };
        return popups().openTipBox({.text = mail_text(shown.dataType), .buttons = {{.on_click = go_on}}});
    }
    create_reward_window(std::move(shown), std::move(closed));
}

void remove_reward_window() {
    if (QvRewardShowWin* window = open_window().get()) window->closeSelf();
}

bool is_reward_window_show() { return open_window().get() != nullptr; }
