#include "common/guide/guide.h"

#include "base/owner.h"

/// Nothing yet: every hint is taken in silence.
struct GuideInst::Inside {};

GuideInst::GuideInst() = default;
GuideInst::~GuideInst() = default;

bool GuideInst::is_guide_step(int) const { return false; }
int GuideInst::get_guide_step() const { return 0; }
bool GuideInst::is_guide_close() const { return true; }
bool GuideInst::is_on_system_guide() const { return false; }
bool GuideInst::check_is_focus_guide_step() const { return false; }
bool GuideInst::g_guide_show() const { return false; }
int GuideInst::get_guide_lord_terr_id() const { return 0; }

void GuideInst::send_guide_event(int, Node*) {}
void GuideInst::send_guide_next_event(bool) {}
void GuideInst::addGuideIndex(int) {}
void GuideInst::add_bat_guide_timer(double, int, Node*) {}
void GuideInst::try_enable_guide82_event(int) {}
void GuideInst::set_tupo_guide_info() {}
void GuideInst::exception_to_guide() {}
void GuideInst::show_guide_lock(bool, double) {}

void GuideInst::load_local_guide() {}
void GuideInst::try_enable_guide_event() {}
void GuideInst::enable_guide_after_levelup(const LevelUpBattle&) {}
void GuideInst::enable_guide_after_newhero() {}
void GuideInst::enable_focus_after_over(int, int) {}
bool GuideInst::enable_guide_after_battle(int, int, bool, bool, bool) { return false; }

void guide_target(Node&, int, std::function<GuideAnswer()>) {}

GuideInst& get_guide_instance() {
    static GuideInst silent;  // while a session ends, nobody leads
    GuideInst* guide = session().find<GuideInst>();
    return guide ? *guide : silent;
}
