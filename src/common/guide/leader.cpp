#include "common/guide/leader.h"

#include <algorithm>
#include <utility>

#include "app/debug.h"
#include "app/events.h"
#include "app/in_battle.h"
#include "app/root_node.h"
#include "base/text.h"
#include "common/guide/deeds.h"
#include "common/guide/target.h"
#include "device/settings.h"
#include "net/line_events.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "player/events.h"
#include "player/hand_downs.h"

namespace {

constexpr double kLook = 0.1, kPatience = 1;
constexpr double kNearly = 1.5;  // what he wants behind an open tab may still come to rest: the hand waits for that
constexpr double kWay = 3;       // so much longer what he touched may take: a leader walks there, a window opens
constexpr double kNews = 1.5;    // for what the player has just got: a level, a hero
constexpr int kMostReturns = 3;
/// What he teaches after a defeat, as the table names it: what helps most of all that he hasn't taught yet.
constexpr std::pair<const char*, GrowBy> kAfterDefeat[] = {{"level", GrowBy::Level}, {"equipment", GrowBy::Equipment}};
constexpr const char* kTabs[] = {"btmBTN/batBTN", "btmBTN/cityBTN"};  // one of them is never the open one

bool is_hall_free() {
    return std::ranges::any_of(kTabs, [](const char* tab) {
        const Node* button = find_on_screen(tab);
        return button && can_be_touched(*button);
    });
}

bool is_open_tab(const GuideCsv& step) { return step.mPara1 == "btmBTN" && find_on_screen("SCN" + step.mPara2); }

std::string path_of(const GuideCsv& step) {
    return step.mPara1.empty() ? step.mPara2 : step.mPara1 + "/" + step.mPara2;
}

int32_t get_talk_of(int32_t id) {
    const GuideCsv* step = get_guide_of(id);
    return step ? step->mSubNum : 0;
}

bool can_be_followed(const SystemGuideCsv& guide) {
    return std::ranges::all_of(kAfterDefeat, [&](const auto& lesson) {
        return lesson.first != guide.mEventName || WAY_TO_GROW.ask(lesson.second);
    });
}

/// Where a hero is to be dragged.
Node* find_goal(const GuideCsv& step) {
    if (!waits_for_screen(step) || step.mParam <= 0) return nullptr;
    return find_on_screen("guard0" + std::to_string(static_cast<int>(step.mParam)));
}

}  // namespace

GuideInst::Leader::Leader() {
    messages_ = events().on(EVN_GUIDE_WAIT, [this](const AnyMessage& message) { hear(message); });
    closed_ = events().on(EVN_GUIDE_CLOSE, [this] { off_ = true; });
    UPDATE_GUIDE_STEP.answer([](int32_t step, std::optional<std::string> marks) {
        if (auto& guide = get_guide_instance(); guide.leader_) guide.leader_->server_says(step, marks);
    });
}

// Questions -----------------------------------------------------------------------------------------------------------

const GuideCsv* GuideInst::Leader::current() const { return single_ ? single_ : step_; }

bool GuideInst::Leader::is_stage_passed(const GuideCsv& step) const {
    return get_battle_bag().get_main_cur_wave() >= stage_before(step);
}

bool GuideInst::Leader::is_lesson() const { return led_step() != 0 && !single_ && !waits_for_battle(*step_); }

bool GuideInst::Leader::is_off() const { return off_ || (debug_on() && !LCGetUserCfgBool("GuideOn", true)); }

int32_t GuideInst::Leader::led_step() const {
    const GuideCsv* step = current();
    return step && view_ && !is_off() && is_stage_passed(*step) ? step->mGuideID : 0;
}

bool GuideInst::Leader::is_seen() const {
    return led_step() != 0 && !GAINS_ARE_NEAR.ask() && (is_shown() || phase_ == Phase::Asked || keeps_hands_off());
}

bool GuideInst::Leader::holds_battle() const {
    if (led_step() == 0 || !is_battle_run()) return false;
    const GuideCsv* next = get_guide_of(current()->mNextStep);
    return single_ || waits_for_battle(*step_) || (next && waits_for_battle(*next) && step_->mPara2.empty());
}

/// The one that this stretch is about.
int32_t GuideInst::Leader::site() const {
    if (led_step() == 0 || single_) return 0;
    for (const GuideCsv* step = get_guide_of(step_->mExpTo); step; step = get_guide_of(step->mNextStep)) {
        if (step->mPara1.starts_with("site_")) return static_cast<int32_t>(to_integer(step->mPara3).value_or(0));
        if (step->mbRecord) break;
    }
    return 0;
}

// News ----------------------------------------------------------------------------------------------------------------

void GuideInst::Leader::load() { progress_.load(); }

void GuideInst::Leader::appear() {
    if (view_) return;
    view_ = show_view(Layer::Guide, make_node<GuideView>());
    if (view_) view_->set_calls({.tick = [this](double dt) { tick(dt); }, .done = [this] { touched(); }});
    go_on_from_record();
}

/// Whom he meant after a defeat is known nowhere else; perhaps that hero has grown since.
void GuideInst::Leader::go_on_from_record() {
    const GuideCsv* step = get_step_under_way(record());
    const SystemGuideCsv* guide = step ? get_guide_with(step->mGuideID) : nullptr;
    if (guide && !can_be_followed(*guide)) {
        progress_.finished(guide->mSID);
        step = nullptr;
    }
    go_to(step);
}

void GuideInst::Leader::server_says(int32_t step, const std::optional<std::string>& marks) {
    const bool elsewhere =
        marks ? progress_.update_system_guide_table(step, *marks) : progress_.update_guide_step(step);
    if (elsewhere && view_) go_on_from_record();  // else he does when the hall stands
}

/// A screen may speak before he has got there.
void GuideInst::Leader::told(int32_t step, Node* target) {
    offered_[step] = target;
    if (!target && led_step() == step && current()->mGuideType == GUIDE_UI_OTH) enter(Phase::Done);
}

void GuideInst::Leader::refused() {
    if (led_step() == 0 || single_) return;
    if (++refusals_ > 1) return give_up();
    enter(Phase::Leads);
    if (waits_for_battle(*step_) || step_->mPara2.empty()) go_back();
}

void GuideInst::Leader::hear(const AnyMessage& message) {
    const GuideCsv* step = current();
    if (led_step() == 0 || !step->mWaitMsg || message.type->id != step->mMsgId) return;
    const auto result = message.type->result;
    if (result && result(message.body.get()) != 0) return refused();
    enter(Phase::Done);
}

/// Who wins without having touched what he was shown has missed nothing.
void GuideInst::Leader::battle_over(int32_t kind, bool won) {
    if (!step_ || !is_stage_passed(*step_)) return;
    const GuideCsv* battle = step_;
    while (!waits_for_battle(*battle)) {
        const GuideCsv* next = battle->mbRecord ? nullptr : get_guide_of(battle->mNextStep);
        if (!next || battle->mbWay) return;
        battle = next;
    }
    if (to_integer(battle->mPara3) != kind) return;
    if (!won) return go_back();
    step_ = battle;
    enter(Phase::Done);
}

/// What is due after a stage begins now, before the next stage does.
bool GuideInst::Leader::takes_over(int32_t kind, bool won) {
    if (is_off() || !view_) return false;
    if (phase_ == Phase::Done) finish();
    end_single();
    if (kind == BAT_KND_MAIN && !won) {
        const auto due = std::ranges::find_if(kAfterDefeat, [this](const auto& lesson) {
            const auto* guide = find_due_guide(record(), get_battle_bag().get_main_cur_wave(), lesson.first);
            return guide && can_be_followed(*guide);
        });
        if (due != std::end(kAfterDefeat)) happened(due->first);
    }
    if (const SystemGuideCsv* guide = kind == BAT_KND_MAIN && !step_ ? find_due() : nullptr) begin(*guide);
    return is_lesson();
}

void GuideInst::Leader::show_over_battle(int32_t step, Node& scene) {
    if (record().marks.contains(step) || is_off()) return;
    end_single();
    hide();
    enter(Phase::Leads);
    single_ = get_guide_of(step);
    scene_ = &scene;
}

void GuideInst::Leader::end_single() {
    if (!single_) return;
    hide();
    enter(Phase::Leads);
    single_ = nullptr;
}

/// Who leads nobody keeps nobody's fingers away.
void GuideInst::Leader::lock(double seconds) { locked_for_ = led_step() != 0 ? seconds : 0; }

void GuideInst::Leader::add_answer(Node& view, int32_t step, std::function<GuideAnswer()> find) {
    std::erase_if(answerers_, [](const Answerer& answerer) { return !answerer.view; });
    answerers_.push_back({&view, step, std::move(find)});
}

// Looking -------------------------------------------------------------------------------------------------------------

void GuideInst::Leader::enter(Phase phase) {
    phase_ = phase;
    clock_ = news_ = hands_off_ = dark_until_ = 0;
}

void GuideInst::Leader::tick(double dt) {
    clock_ += dt;
    next_look_ -= dt;
    locked_for_ -= dt;
    if (is_off()) {
        hide();
        return view_->set_lock(GuideView::Lock::Off);
    }
    if (!scene_) end_single();
    if (phase_ == Phase::Done) finish();
    if (phase_ == Phase::Asked && clock_ >= kLongestAnswer) {  // nothing came of it
        enter(Phase::Leads);
        refused();
    }
    if (next_look_ <= 0 && !view_->is_pressed()) {
        next_look_ = kLook;
        const SystemGuideCsv* guide = current() ? nullptr : find_due();
        if (guide && is_hall_free()) begin(*guide);
        if (led_step() != 0) {
            if (phase_ == Phase::Waits || phase_ == Phase::Leaves) enter(Phase::Between);
            look();
        } else if (phase_ != Phase::Leaves || is_hall_free()) {
            enter(Phase::Waits);
        }
    }
    using Lock = GuideView::Lock;
    const bool locked = !is_shown() && (keeps_hands_off() || locked_for_ > 0);
    view_->set_lock(!locked ? Lock::Off : news_ > 0 ? Lock::Unseen : Lock::Dark);
}

const SystemGuideCsv* GuideInst::Leader::find_due() const {
    if (!progress_.is_known()) return nullptr;  // or an old hand would be taken for a beginner
    const int32_t passed = get_battle_bag().get_main_cur_wave();
    const SystemGuideCsv* guide = event_.empty() ? nullptr : find_due_guide(record(), passed, event_);
    return guide ? guide : find_due_guide(record(), passed);
}

void GuideInst::Leader::begin(const SystemGuideCsv& guide) {
    event_.clear();
    if (!guide.mEventName.empty()) progress_.reached(guide.mBStep);  // that won't happen again
    go_to(get_guide_of(guide.mBStep));
}

/// What the player's data say, then what screens say, then what the row says: the screen that came last is asked first.
GuideAnswer GuideInst::Leader::find(const GuideCsv& step) {
    if (is_done_already(step)) return GuideAnswer::already();
    GuideAnswer found;
    for (size_t at = answerers_.size(); at-- > 0 && !found.node;) {
        const Answerer answerer = answerers_[at];
        if (answerer.step == step.mGuideID && answerer.view && answerer.view->running()) found = answerer.find();
        if (found.done) return found;
    }
    if (const auto offer = offered_.find(step.mGuideID); !found.node && offer != offered_.end()) {
        found.node = offer->second.get();
    }
    if (!found.node && !step.mPara2.empty()) found.node = find_on_screen(path_of(step));
    return found;
}

bool GuideInst::Leader::is_open(const GuideCsv& step) {
    if (step.mGuideType == GUIDE_UI_TALK) return is_hall_free();
    const Node* target = find(step).node;
    return target && can_be_touched(*target);
}

/// Where he goes on without a touch: at the next thing that is still to be done, if it can be touched; else as far
/// along the way there as it is open already; and behind the stretch, if all of it is done.
const GuideCsv* GuideInst::Leader::find_ahead() {
    const GuideCsv* way = nullptr;
    for (const GuideCsv* step = step_; step && is_stage_passed(*step); step = get_guide_of(step->mNextStep)) {
        const bool is_done = !step->mbWay && find(*step).done;
        if (is_done && step->mbRecord) return step;
        if (!step->mbWay && !is_done) return step != step_ && is_open(*step) ? step : way;
        if (step->mbRecord) break;
        if (step != step_ && step->mbWay && is_open(*step)) way = step;
    }
    return way;
}

void GuideInst::Leader::look() {
    if (phase_ == Phase::Asked || GAINS_ARE_NEAR.ask()) return hide();
    if (!single_) {
        if (find(*step_).done) return finish();
        if (const GuideCsv* ahead = find_ahead()) return pass_on_to(*ahead);
    }
    const GuideCsv& step = *current();
    if (step.mGuideType == GUIDE_UI_TALK) {
        if (progress_.has_passed(step.mGuideID)) return finish();
        return is_hall_free() ? show(nullptr) : hide();
    }
    Node* target = find(step).node;
    if (target && !is_shown()) bring_into_sight(*target);
    // The player may have dragged the town until this house stands behind the columns of buttons.
    if (target && !is_shown() && step.mPara1 == "SCNcityBTN" && is_hall_free() && is_partly_covered(*target))
        events().raise(CITY_MOVE_MAP, step.mPara2);
    if (target && can_be_touched(*target)) {
        const Vec2 at = middle_of(*target);
        const bool rests = (std::exchange(rested_at_, at) - at).length() < 2;
        rested_ = rests ? rested_ + kLook : 0;
        if (phase_ != Phase::Between) enter(Phase::Leads);
        if (rests && clock_ >= news_ && rested_ >= (is_open_tab(step) ? kNearly : step.mDelayShow)) show(target);
        return;
    }
    hide();
    if (target && is_in_the_dark(*target)) dark_until_ = clock_;
    find_way_back();
}

void GuideInst::Leader::find_way_back() {
    if (single_ || locked_for_ > 0 || is_battle_run() || !is_hall_free()) return;
    if (!std::exchange(sought_, true)) seek();
    const double patience = phase_ == Phase::Between ? kPatience + kWay : kPatience;
    if (clock_ - dark_until_ >= patience && step_->mExpTo != step_->mGuideID) go_back();
}

/// The territory is larger than the screen, and over it may lie a window with today's double rewards.
void GuideInst::Leader::seek() {
    events().raise(EVN_LORD_GUIDE, site());
    if (site() > 0) events().raise(EVN_CLOSE_DBL);
}

void GuideInst::Leader::show(Node* target) {
    if (is_shown() && view_->target() == target) return;
    hide();
    enter(Phase::Leads);
    const GuideCsv& step = *current();
    if (debug_on() && LCGetUserCfgBool("TraceOn", true)) log_line("guide", {{"Step", step.mGuideID}});
    const int32_t talk = step.mSubNum > 0 ? step.mSubNum : get_talk_of(unsaid_);
    view_->show_step(step, target, find_goal(step), progress_.has_passed(step.mGuideID) ? 0 : talk);
    events().raise(EVN_GUIDE_SHOWN, {step.mGuideID, true, view_.get()});
}

void GuideInst::Leader::hide() {
    if (!is_shown()) return;
    view_->hide_step();
    events().raise(EVN_GUIDE_SHOWN, {current() ? current()->mGuideID : 0, false, view_.get()});
}

// Going on ------------------------------------------------------------------------------------------------------------

/// The target's own handler runs after this, and before he goes on.
void GuideInst::Leader::touched() {
    if (led_step() == 0) return;
    const GuideCsv& step = *current();
    if (step.mWaitMsg) enter(Phase::Asked);
    if (step.mbAutoNxt) enter(Phase::Done);
}

void GuideInst::Leader::finish() {
    const GuideCsv& step = *current();
    const bool is_news = progress_.pass(step.mGuideID);
    if (unsaid_ != 0) progress_.pass(std::exchange(unsaid_, 0));
    if (single_) {
        end_single();
        return progress_.finished(step.mGuideID);
    }
    if (is_news || step.mbRecord) returns_ = 0;
    refusals_ = 0;
    const GuideCsv* next = step.mFinish == 1 ? get_guide_of(step.mNextStep) : nullptr;
    if (!next) {
        if (const SystemGuideCsv* guide = get_guide_with(step.mGuideID)) progress_.finished(guide->mSID);
    } else if (step.mbRecord) {
        progress_.reached(next->mGuideID);
    }
    go_to(next);
    enter(led_step() != 0 ? Phase::Between : Phase::Leaves);
    if (step.mWaitMsg) news_ = kNews;
    if (is_lesson()) hands_off_ = news_ + kPatience;
}

void GuideInst::Leader::stand_at(const GuideCsv* step) {
    hide();
    step_ = step;
    sought_ = false;
    next_look_ = 0;
}

void GuideInst::Leader::go_to(const GuideCsv* step) {
    stand_at(step);
    enter(Phase::Leads);
}

/// What somebody would have said on the way is said there.
void GuideInst::Leader::pass_on_to(const GuideCsv& ahead) {
    for (const GuideCsv* step = step_; step && step != &ahead; step = get_guide_of(step->mNextStep)) {
        if (step->mSubNum > 0 && !progress_.has_passed(step->mGuideID)) unsaid_ = step->mGuideID;
    }
    stand_at(&ahead);
}

void GuideInst::Leader::go_back() {
    if (single_) return;
    if (++returns_ > kMostReturns) return give_up();
    go_to(get_guide_of(step_->mExpTo));
}

/// Nothing may hold a player up: the lesson is over, and he goes on behind it.
void GuideInst::Leader::give_up() {
    log_line("guide", {{"Step", step_->mGuideID}}, "given up");
    step_ = &end_of_stretch(*step_);
    finish();
}
