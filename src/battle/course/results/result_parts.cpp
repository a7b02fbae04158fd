#include "battle/course/results/result_parts.h"

#include <algorithm>

#include "common/cells/hero_cell.h"
#include "common/cells/thing_cell.h"
#include "common/popups/reward_split.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "engine/theme.h"

namespace {

constexpr float kPrizeSlot = 150, kPrizeGap = 20;
constexpr auto kPrizeRow = "prizes";

Node& add_prize_row(List& list, float height) {
    auto row = make_node<Node>();
    row->set_name(kPrizeRow);
    row->set_size({list.size().w, height});
    return list.push(std::move(row));
}

void add_prize(Node& row, const Reward& reward, float x, double delay) {
    Node& place = row.add(make_node<Node>());
    place.set_size({kPrizeSlot, kPrizeSlot});
    place.set_anchor({0.5f, 0.5f});
    place.set_position({x, row.size().h / 2});
    place.add(create_thing_cell(reward.what)).fit_into(place.size());
    place.set_scale(0);
    place.run(sequence({wait(delay), ease_back_out(scale_to(0.25, 1))}));
}

/// A short last row begins where the others do.
void add_prize_rows(List& list, const std::vector<Reward>& rewards, float height) {
    const auto columns = static_cast<float>(std::min(rewards.size(), kPrizesInRow));
    const float first = (list.size().w - (columns - 1) * (kPrizeSlot + kPrizeGap)) / 2;
    Node* row = nullptr;
    for (size_t i = 0; i < rewards.size(); ++i) {
        if (i % kPrizesInRow == 0) row = &add_prize_row(list, height);
        const float x = first + static_cast<float>(i % kPrizesInRow) * (kPrizeSlot + kPrizeGap);
        add_prize(*row, rewards[i], x, 0.3 + 0.08 * static_cast<double>(std::min<size_t>(i, 10)));
    }
}

std::string change_in_brackets(int32_t change) { return (change > 0 ? "(+" : "(") + std::to_string(change) + ")"; }

struct ArenaHead {
    PlayerIconNode* head;
    Label *name, *score, *change;
    void bind(Binder& b) { b("head", head)("Label_4", name)("Label_4_0", score)("Label_4_1", change); }
    void show(const ArenaResultSide& side) const {
        if (side.headDt.mCfgID > 0) {
            head->updateView(side.headDt);
        } else {
            head->showDefaultView();
        }
        name->set_text(side.mName);
        score->set_text(std::to_string(side.mScore));
        change->set_text(change_in_brackets(side.mDelScore));
        change->set_color(theme_color(side.mDelScore > 0 ? "#20C952" : "#CE3F1D"));
    }
};

struct ArenaHeroSlot {
    Widget* slot;
    HeroNode* cell;
    Label* points;
    void bind(Binder& b) { b.self(slot)("cell", cell)("Label_53", points); }
};

struct ArenaStageRow {
    static constexpr auto kTemplate = "Panel_44";
    std::array<ArenaHeroSlot, 6> heroes;
    Label* name;
    Progress* bar;
    Image* icon;
    void bind(Binder& b) { b("p{n}", heroes)("Label_47", name)("ProgressBar_50", bar)("Image_45", icon); }

    void show(const ArenaResultScores& scores) const {
        for (size_t i = 0; i < std::min(scores.heros.size(), heroes.size()); ++i) {
            const auto& [hero, before, point] = scores.heros[i];
            heroes[i].slot->set_visible(true);
            heroes[i].cell->updateView(hero);
            heroes[i].points->set_text(std::to_string(std::max<int64_t>(int64_t{before} + point, 0)) +
                                       change_in_brackets(point));
        }
        if (!scores.stage) return;
        name->set_text(scores.stage->name);
        icon->set_picture(scores.stage->picture);
        icon->set_visible(true);
        bar->run_to(arena_stage_percent(*scores.stage, scores.own.mScore), 0.8);
    }
};

struct ArenaResultLayout {
    static constexpr auto kLayout = "battle/ArenaResult";
    ArenaHead own, other;
    List* list;
    void bind(Binder& b) { b("Panel_2", own)("Panel_2_0", other)("ListView_15", list).row<ArenaStageRow>(); }
};

}  // namespace

std::optional<HeroDT> show_result_prizes(List& list, const std::vector<Reward>& rewards) {
    while (list.count() > 0 && list.row(list.count() - 1)->name() == kPrizeRow) list.remove_row(list.count() - 1);
    const ShownRewards shown = reward_filter_data(rewards);
    const bool alone = shown.bag.size() <= kPrizesInRow && shown.mailed.empty() && list.count() == 0;
    add_prize_rows(list, shown.bag, alone ? list.size().h : kPrizeSlot);
    if (!shown.mailed.empty()) {
        Node& line = add_prize_row(list, 50);
        NtfCenterNode(line.add(make_node<Label>("已达上限，请在邮件中领取", "note")), line);
        add_prize_rows(list, shown.mailed, kPrizeSlot);
    }
    std::optional<HeroDT> last;
    for (const auto* group : {&shown.bag, &shown.mailed}) {
        for (const Reward& reward : *group) {
            if (const auto* hero = std::get_if<HeroDT>(&reward.what)) last = *hero;
        }
    }
    return last;
}

float arena_stage_percent(const ArenaResultScores::Stage& stage, int32_t score) {
    if (!stage.next || *stage.next <= stage.mPReq) return 100;
    const double from = stage.mPReq;
    return static_cast<float>(std::clamp(100 * (score - from) / (*stage.next - from), 0.0, 100.0));
}

struct ArenaResultPanel::Parts {
    ArenaResultLayout ui;
    ArenaStageRow* stage = nullptr;
};

ArenaResultPanel::ArenaResultPanel(bool with_stage)
    : parts_(std::make_unique<Parts>(Parts{load<ArenaResultLayout>(Fit::Own)})) {
    set_name("arenaUI");
    for (const ArenaHead& side : {parts_->ui.own, parts_->ui.other}) side.head->showDefaultView();
    if (with_stage) {
        parts_->stage = &rewards().add_row<ArenaStageRow>();
    } else {  // rewards alone would be lost in it
        constexpr float kWithRewards = 620;
        set_size({size().w, kWithRewards});
        layout().set_size(size());
        NtfCenterNode(layout(), *this);
    }
}
ArenaResultPanel::~ArenaResultPanel() = default;

void ArenaResultPanel::show(const ArenaResultScores& scores) {
    parts_->ui.own.show(scores.own);
    parts_->ui.other.show(scores.other);
    if (parts_->stage) parts_->stage->show(scores);
}

List& ArenaResultPanel::rewards() const { return *parts_->ui.list; }
