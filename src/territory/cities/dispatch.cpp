// The player chooses who goes on a bounty.

#include <algorithm>

#include "app/layers.h"
#include "app/view.h"
#include "base/format.h"
#include "base/log.h"
#include "common/cells/hero_cell.h"
#include "common/cells/hero_grid.h"
#include "common/cells/item_cell.h"
#include "common/kit/pages.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "double_reward/double_reward.h"
#include "engine/button.h"
#include "engine/image.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "tables/constant.h"
#include "tables/hero_grade.h"
#include "tables/race_job.h"
#include "tables/territory/ids.h"
#include "territory/cities/bounty_rules.h"
#include "territory/guide_steps.h"

namespace {

/// Who is free comes first, and of them the strongest.
std::vector<int64_t> who_may_be_sent(const JXRwdTaskCsv& task) {
    std::vector<const QvBagHERO*> heroes = get_battle_bag().get_units_by_kind(OBJT_HERO);
    if (get_guide_instance().is_guide_step(GUIDE_STEP148) && !task.mRwdTaskRace.empty()) {  // he shows the quick way
        std::erase_if(heroes,
                      [&](const QvBagHERO* hero) { return hero->get_unit_race() == task.mRwdTaskRace[0].race; });
    }
    std::ranges::stable_sort(heroes, std::greater{}, [](const QvBagHERO* hero) {
        return std::tuple(-hero->mTerrtask, hero->mHeroUseLv, hero->mColor, hero->get_unit_race());
    });
    std::vector<int64_t> ids;
    for (const QvBagHERO* hero : heroes) ids.push_back(hero->get_db_id());
    return ids;
}

bool is_on_a_task(int64_t id) {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(id);
    return hero && hero->mTerrtask > 0;
}

bool can_be_sent(int64_t id) { return get_battle_bag().get_bag_hero(id) && !is_on_a_task(id); }

void set_bright(Button& button, bool bright) {
    button.set_picture(bright ? "A01Btns/button_2_1.png" : "A01Btns/button_2_4.png");
}

struct DispatchSlot {
    static constexpr auto kTemplate = "Image_frame1";
    Widget* frame;
    HeroNode* cell;
    int64_t hero = 0;
    void bind(Binder& b) { b.self(frame)("selectHero", cell); }
};

struct RaceFlag {
    static constexpr auto kTemplate = "Image_raceFlag";
    Image* icon;
    Node* tick;
    int32_t race = 0;
    void bind(Binder& b) { b("icon", icon)("Image_gou", tick); }
};

struct AwayMark {
    static constexpr auto kTemplate = "Label_tasking";
    void bind(Binder&) {}
};

struct DispatchLayout {
    static constexpr auto kLayout = "territory/LandCityDispatch";
    Label *name, *words, *grade_count, *cost;
    ItemNode* reward;
    Node *slots, *flags, *grade_tick;
    Image* grade;
    Button *dispatch, *quick;
    HeroGrid* heroes;
    RaceBar* races;
    void bind(Binder& b) {
        b("Label_name", name)("Label_desc", words)("Image_reward1", reward)("slots", slots)("flags", flags);
        b("Image_colorFlag", grade)("Image_colorFlag/Image_gou", grade_tick)("Label_dispatchNum", grade_count);
        b("Button_dispatch", dispatch)("Label_value", cost)("Button_oneKey", quick);
        b("heroes", heroes)("races", races).row<DispatchSlot>().row<RaceFlag>().row<AwayMark>();
    }
};

class LandCityDispatch : public QVBaseUI {
public:
    LandCityDispatch(int64_t id, const JXRwdTaskCsv& task, int32_t warrants);

private:
    void initDispatchPanel();
    void init_grid();
    DispatchSlot* slot_of(int64_t hero) const;  // an empty one for 0
    std::vector<BountyHero> party() const;
    void follow_board(const JxGetTotalTaskMsgAck& page);
    std::vector<int64_t> quick_party() const;
    void toggle(int64_t hero);
    void updateDispatchInfo();
    void quick_fill();
    void dispatch();

    const int64_t id_;
    const JXRwdTaskCsv& task_;
    const int32_t dispatchCost = static_cast<int32_t>(get_const_value2(DO_TASK_CONST_ID));
    int32_t rwdCard;
    Pages<JxStructRewardTask> board_;
    DispatchLayout ui_;
    std::vector<DispatchSlot*> slots_;
    std::vector<RaceFlag*> flags_;
    RequestButton dispatch_{{ui_.dispatch}};
};

LandCityDispatch::LandCityDispatch(int64_t id, const JXRwdTaskCsv& task, int32_t warrants)
    : id_(id), task_(task), rwdCard(warrants), ui_(load<DispatchLayout>()) {
    set_name("LandCityDispatch");
    if (task.slots() == 0) log_line("err", {{"task", task.mRwdTaskID}}, "race and color all zero");
    show_bounty_name(*ui_.name, task);
    ui_.words->set_text(task.mRwdTaskDesc);
    ui_.reward->updateView({task.mRewardID, task.mRewardNum});
    const auto mark_doubled = [this] { add_double_log(ui_.reward, getActDoubleSysID() == SID_TASK); };
    listen(ACT_DOUBLE_UPDATE, mark_doubled);
    mark_doubled();
    ui_.cost->set_text(std::to_string(dispatchCost));
    initDispatchPanel();
    init_grid();
    updateDispatchInfo();

    ui_.quick->on_click([this] { quick_fill(); });
    ui_.dispatch->on_click([this] { dispatch(); });
    listen(HERO_DATA_EVENT, [this] { updateDispatchInfo(); });
    on_message(*this, [this](const JxOptTaskMsgAck& done) {
        if (done.mRet != 0) return show_tips_pop(2213, "城市操作失败");
        if (done.mOpt == BOUNTY_DISPATCH) show_tips_pop(1220, "派遣成功"), onClose();
    });
    on_message(*this, [this](const JxGetTotalTaskMsgAck& page) { follow_board(page); });
    add_mask_touch();
    onActionScale();
}

/// A new day brings other bounties: nobody can be sent on this one then.
void LandCityDispatch::follow_board(const JxGetTotalTaskMsgAck& page) {
    if (page.mRet != 0) return board_.drop();
    rwdCard = page.mRwdCard;
    const auto board = board_.take(page.mTaskList, page.isLast());
    const auto is_this = [this](const JxStructRewardTask& task) {
        return task.mLogicID == id_ && task.mIsTaskEnd == BOUNTY_OFFERED;
    };
    if (board && !dispatch_.waits() && std::ranges::none_of(*board, is_this)) onClose();
}

void LandCityDispatch::initDispatchPanel() {
    for (size_t i = 0; i < task_.slots(); ++i) {
        DispatchSlot& slot = *slots_.emplace_back(&ui_.slots->add(make_row<DispatchSlot>(layout())).row);
        slot.frame->on_click([this, &slot] {
            if (slot.hero > 0) toggle(slot.hero);
        });
    }
    for (const int32_t race : task_.slot_races()) {
        RaceFlag& flag = *flags_.emplace_back(&ui_.flags->add(make_row<RaceFlag>(layout())).row);
        flag.race = race;
        flag.icon->set_picture(get_race_of(race).getRaceIcon());
    }
    if (const HeroGrade* grade = get_grade_of(task_.mRwdTaskGrade)) ui_.grade->set_picture(grade->get_opacity_tag());
}

void LandCityDispatch::init_grid() {
    ui_.heroes->mark_by([this](int64_t hero) { return slot_of(hero) ? NS_SELELCT : NS_NORMAL; });
    ui_.heroes->dress_by([this](Cell& cell, int64_t hero) {
        if (Node* mark = cell.child(AwayMark::kTemplate)) mark->remove();
        if (!is_on_a_task(hero)) return;
        Node& mark = cell.add(make_row<AwayMark>(layout()), 100);
        mark.set_name(AwayMark::kTemplate);
        mark.set_size(cell.size());
    });
    ui_.heroes->on_hero([this](int64_t hero) {
        if (!is_on_a_task(hero)) toggle(hero);
    });
    ui_.heroes->follow(*ui_.races);
    ui_.heroes->list_by([this] { return who_may_be_sent(task_); });
}

DispatchSlot* LandCityDispatch::slot_of(int64_t hero) const {
    const auto found = std::ranges::find(slots_, hero, &DispatchSlot::hero);
    return found == slots_.end() ? nullptr : *found;
}

std::vector<BountyHero> LandCityDispatch::party() const {
    std::vector<BountyHero> party;
    for (const DispatchSlot* slot : slots_) {
        if (const QvBagHERO* hero = get_battle_bag().get_bag_hero(slot->hero))
            party.push_back({hero->get_unit_race(), hero->mColor});
    }
    return party;
}

std::vector<int64_t> LandCityDispatch::quick_party() const {
    return check_quick_dispatch(task_, get_battle_bag().get_units_by_kind(OBJT_HERO));
}

void LandCityDispatch::toggle(int64_t hero) {
    if (DispatchSlot* his = slot_of(hero)) {
        his->hero = 0;
    } else if (DispatchSlot* empty = slot_of(0)) {
        empty->hero = hero;
    } else {
        return show_tips_pop(1221, "派遣列表已满");
    }
    updateDispatchInfo();
}

void LandCityDispatch::updateDispatchInfo() {
    for (DispatchSlot* slot : slots_) {
        if (!can_be_sent(slot->hero)) slot->hero = 0;  // he has left meanwhile
        slot->cell->UpdateByBagHero(get_battle_bag().get_bag_hero(slot->hero));
    }
    set_bright(*ui_.quick, !quick_party().empty());
    std::vector<BountyHero> chosen = party();
    const int32_t good_enough = task_.count_of_grade(chosen);
    ui_.grade_count->set_text(format_text("%d/%d", {good_enough, task_.mRwdTaskGradeNum}));
    ui_.grade_tick->set_visible(good_enough >= task_.mRwdTaskGradeNum);
    set_bright(*ui_.dispatch, task_.is_met_by(chosen));
    for (const RaceFlag* flag : flags_) {  // a hero ticks one flag
        const auto hero = std::ranges::find(chosen, flag->race, &BountyHero::race);
        flag->tick->set_visible(hero != chosen.end());
        if (hero != chosen.end()) chosen.erase(hero);
    }
    ui_.heroes->refresh();
}

void LandCityDispatch::quick_fill() {
    const std::vector<int64_t> party = quick_party();
    if (party.empty()) return show_tips_pop(1620, "未满足派遣需求");
    for (size_t i = 0; i < slots_.size(); ++i) slots_[i]->hero = number_at(party, i);
    updateDispatchInfo();
}

void LandCityDispatch::dispatch() {
    if (!task_.is_met_by(party())) return show_tips_pop(1620, "未满足派遣需求");
    if (rwdCard < dispatchCost) return show_tips_pop(35000136, "道具不足");
    BountyDispatch order{id_};
    for (const DispatchSlot* slot : slots_) {
        if (slot->hero > 0) order.pList.push_back(slot->hero);
    }
    dispatch_.send(JxOptTaskMsg{BOUNTY_DISPATCH, order});
}

}  // namespace

void show_dispatch_window(const JxStructRewardTask& task, int32_t warrants) {
    if (const JXRwdTaskCsv* row = get_cfg_rwd_task_data(task.mRewardID))
        add_to_main_center(make_node<LandCityDispatch>(task.mLogicID, *row, warrants));
}
