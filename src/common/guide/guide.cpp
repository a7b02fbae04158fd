#include "common/guide/guide.h"

#include "app/events.h"
#include "base/owner.h"
#include "common/guide/leader.h"
#include "protocol/battle.h"

GuideInst::GuideInst() = default;
GuideInst::~GuideInst() = default;

bool GuideInst::is_guide_step(int step) const { return step != 0 && get_guide_step() == step; }
int GuideInst::get_guide_step() const { return leader_ ? leader_->led_step() : 0; }
bool GuideInst::is_guide_close() const { return !leader_ || leader_->is_off(); }
bool GuideInst::check_is_focus_guide_step() const { return leader_ && leader_->holds_battle(); }
bool GuideInst::g_guide_show() const { return leader_ && leader_->is_seen(); }
bool GuideInst::is_teaching() const { return leader_ && leader_->teaches(); }
int GuideInst::get_guide_lord_terr_id() const { return leader_ ? leader_->site() : 0; }
std::string GuideInst::seen_guides() const { return leader_ ? write_guide_marks(leader_->record().marks) : ""; }

void GuideInst::send_guide_event(int step, Node* target) {
    if (leader_) leader_->told(step, target);
}
void GuideInst::add_bat_guide_timer(int step, Node& scene) {
    if (leader_) leader_->show_over_battle(step, scene);
}
void GuideInst::set_tupo_guide_info() {
    if (leader_) leader_->happened("priests");
}
void GuideInst::exception_to_guide() {
    if (leader_) leader_->refused();
}
void GuideInst::show_guide_lock(bool on, double seconds) {
    if (leader_) leader_->lock(on ? seconds : 0);
}

void GuideInst::load_local_guide() {
    if (leader_) leader_->load();
}
void GuideInst::try_enable_guide_event() {
    if (leader_) leader_->appear();
}
void GuideInst::enable_focus_after_over(int kind, int result) {
    if (leader_) leader_->battle_over(kind, result == BATTLE_RESULT_WIN);
}
bool GuideInst::enable_guide_after_battle(int kind, int result) {
    return leader_ && leader_->takes_over(kind, result == BATTLE_RESULT_WIN);
}

void guide_target(Node& view, int step, std::function<GuideAnswer()> find) {
    create_guide_instance().leader_->add_answer(view, step, std::move(find));
}

GuideInst& create_guide_instance() {
    auto& guide = session().get<GuideInst>();
    if (!guide.leader_) guide.leader_ = std::make_unique<GuideInst::Leader>();
    return guide;
}

GuideInst& get_guide_instance() {
    static GuideInst silent;
    GuideInst* guide = session().find<GuideInst>();
    return guide ? *guide : silent;
}
