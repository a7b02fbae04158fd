// The seven gifts side by side, and a large look at one of them.

#include "activity/celebration/seven_days.h"
#include "activity/kit/hero_model.h"
#include "activity/kit/news.h"
#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "common/kit/markup.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/layout.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "gifts/menu_news.h"
#include "tables/activity/celebration.h"
#include "tables/activity/ids.h"
#include "tables/activity/welfare.h"
#include "tables/item.h"
#include "tables/skill.h"
#include "tables/special_items.h"

namespace {

constexpr int32_t kSkillDay = 2, kOutfitDay = 5;
constexpr size_t kOutfitPieces = 4;
/// Days without one show a hero, or the outfit.
constexpr const char* kDayAnimations[KFQD_DAY] = {"PTzhaoM", nullptr, "GJzhaoM", "SJT", nullptr, "Zshi", nullptr};

std::string name_of_gift(int32_t item) {
    const JXItemCsv* row = get_item_of(item);
    return row ? row->get_item_name() : "";
}

int32_t first_gift_of(int32_t day, int32_t fallback = 0) {
    const ActCsvSevenDayGift* row = get_seven_day_gift_data(day);
    const JXItemCsv* item = row ? row->get_first_gift_item() : nullptr;
    return item ? item->key() : fallback;
}

int32_t hero_of_day(int32_t day) {
    const ActCsvSevenDayGift* row = get_seven_day_gift_data(day);
    const JXItemCsv* fragment = row ? row->get_hero_frag() : nullptr;
    return fragment ? fragment->get_frag_unit() : 0;
}

int32_t outfit_piece(size_t piece) {
    const ActCsvSevenDayGift* row = get_seven_day_gift_data(kOutfitDay);
    return row ? number_at(row->mReward, piece).mCfgID : 0;
}

std::string describe_day(int32_t day) {
    const std::string text = get_seven_day_text(day);
    const auto outfit = [](size_t piece) { return name_of_gift(outfit_piece(piece)); };
    switch (day) {
        case 1: return format_text(text, {name_of_gift(first_gift_of(day, LOW_R_ITEM))});
        case 3: return format_text(text, {name_of_gift(first_gift_of(day, HIGH_R_ITEM))});
        case 4: return format_text(text, {name_of_gift(102003), name_of_gift(102005)});
        case kOutfitDay: return format_text(text, {outfit(0), outfit(1), outfit(2), outfit(3)});
        default: return text;
    }
}

/// The earliest that waits, or else the latest that has been taken; 0: neither.
int32_t current_seven_day() {
    if (const int32_t waiting = first_seven_day_in(REWARD_READY)) return waiting;
    int32_t day = KFQD_DAY;
    while (day > 0 && getSevenDaySignInState(day) != REWARD_TAKEN) --day;
    return day;
}

struct DayCard {
    Widget *card, *taken, *chosen;
    Label* name;
    ItemNode* reward;
    void bind(Binder& b) { b.self(card)("mask", taken)("Image_kuang", chosen)("Label_day", name)("itemIcon", reward); }

    void show(int32_t day) const {
        name->set_text(format_game_text(1614, "第%d天", {day}));
        const ActCsvSevenDayGift* row = get_seven_day_gift_data(day);
        if (!row || row->mReward.empty()) return reward->clear();
        const RewardState state = getSevenDaySignInState(day);
        reward->updateView({row->mReward.front().mCfgID, row->mReward.front().mCount});
        reward->isCanClick(true);
        reward->setSwallow(true);
        reward->showGou(state == REWARD_TAKEN);
        reward->showAnimKuang(state == REWARD_READY);
        taken->set_visible(state == REWARD_TAKEN);
    }
};

struct SevenDaysLayout {
    static constexpr auto kLayout = "activity/Act7DaySignUI";
    Image *title, *thing, *skill;
    Skeleton* glow;
    Node *hero, *outfit;
    std::array<ItemNode*, kOutfitPieces> pieces;
    RichText* text;
    std::array<DayCard, KFQD_DAY> cards;
    ClaimButton* sign;
    Button *left, *right;
    void bind(Binder& b) {
        b("Image_title", title)("thing", thing)("itemAnim", glow)("hero_node", hero)("Image_rd3", outfit);
        b("icon_bg{n}", pieces)("richText", text)("Image_75", skill)("item{n}", cards);
        b("Button_85", sign)("Button_l", left)("Button_r", right);
    }
};

Action hover(float height) { return repeat_forever(sequence({move_by(2, {0, height}), move_by(2, {0, -height})})); }

class SevenDaySignInView : public BaseTip {
public:
    SevenDaySignInView() : ui_(load<SevenDaysLayout>()) {
        for (int32_t day = 1; day <= KFQD_DAY; ++day) card_of(day).card->on_click([this, day] { show_day(day); });
        ui_.left->on_click([this] { show_day(shown_ > 1 ? shown_ - 1 : KFQD_DAY); });
        ui_.right->on_click([this] { show_day(shown_ % KFQD_DAY + 1); });
        ui_.thing->run(hover(20));
        listen(EVN_ACTIVITY, [this](const int32_t& activity) {
            if (activity == SID_ACT_7DAY) updateView();
        });
        if (menu_news().seven_days) updateView();
        ask_menu_news(SID_ACT_7DAY);
    }

private:
    const DayCard& card_of(int32_t day) const { return ui_.cards[static_cast<size_t>(day - 1)]; }

    void updateView() {
        const int32_t current = current_seven_day();
        if (shown_ == 0) show_day(std::max(current, 1));
        for (int32_t day = 1; day <= KFQD_DAY; ++day) card_of(day).show(day);
        const Claim claim = claim_of(getSevenDaySignInState(current));
        ui_.sign->show(claim, claim == Claim::Taken ? get_game_text(2279, "已签到") : get_game_text(1916, "签到"));
        ui_.sign->claims_by(JexMsgActSevenDayGiftGetMsg{current});
    }

    void show_day(int32_t day) {
        if (std::exchange(shown_, day) == day) return;
        for (int32_t other = 1; other <= KFQD_DAY; ++other) card_of(other).chosen->set_visible(other == day);
        ui_.title->set_picture("libao/7Day/" + std::to_string(day) + "T.png");
        ui_.text->set(read_line_tags(describe_day(day), theme_text("body")));
        const std::string skill = day == kSkillDay ? get_skill_icon(hero_of_day(day) * 10 + 1) : "";
        ui_.skill->set_visible(!skill.empty());
        if (!skill.empty()) ui_.skill->set_picture(skill);
        show_preview(day);
    }

    void show_preview(int32_t day) {
        const char* animation = kDayAnimations[day - 1];
        const int32_t gift = first_gift_of(day);
        ui_.glow->set_visible(animation);
        ui_.thing->set_visible(animation && gift != 0);
        if (animation) ui_.glow->setAnimation(0, animation, true);
        if (animation && gift != 0) ui_.thing->set_picture(getItemIconByCfgID(gift));
        onHeroAnimation(*ui_.hero, animation || day == kOutfitDay ? 0 : hero_of_day(day), 0.8f);
        ui_.outfit->set_visible(day == kOutfitDay);
        if (day == kOutfitDay && !std::exchange(outfit_floats_, true)) float_outfit();
    }

    void float_outfit() {
        for (size_t i = 0; i < ui_.pieces.size(); ++i) {
            const int32_t piece = outfit_piece(i);
            ui_.pieces[i]->set_visible(piece > 0);
            if (piece > 0) ui_.pieces[i]->updateView({.mCfgID = piece, .mCount = 1});
            ui_.pieces[i]->isCanClick(true);
            ui_.pieces[i]->run(hover(i % 2 == 0 ? 50 : -30));
        }
    }

    SevenDaysLayout ui_;
    int32_t shown_ = 0;
    bool outfit_floats_ = false;
};

}  // namespace

void createSevenDaySignInView() { open_one<SevenDaySignInView>(); }
