#include "battle/wall/lessons.h"

#include <algorithm>

#include "base/text.h"
#include "battle/wall/editing.h"
#include "battle/wall/hero_slot.h"
#include "battle/wall/manager.h"
#include "battle/wall/slots.h"
#include "battle/wall/team_editor.h"
#include "common/guide/guide.h"
#include "tables/guide.h"

namespace {

constexpr WallLesson kLessons[] = {{GUIDE_STEP004, GUIDE_STEP005, GUIDE_STEP006},
                                   {GUIDE_STEP047, GUIDE_STEP048, GUIDE_STEP049},
                                   {GUIDE_STEP088, GUIDE_STEP089, 0}};

const WallLesson* lesson_at(int WallLesson::*step) {
    const auto led = [step](const WallLesson& lesson) { return get_guide_instance().is_guide_step(lesson.*step); };
    const auto found = std::ranges::find_if(kLessons, led);
    return found == std::end(kLessons) ? nullptr : found;
}

Node* slot_of(const QvBatMgr& manager, int32_t unit) {
    const auto& heroes = manager.slots().heroes();
    const auto his = std::ranges::find(heroes, unit, &QvMainHero::get_unit);
    return his == heroes.end() ? nullptr : &(*his)->get_my_node();
}

}  // namespace

int32_t WallLesson::hero() const {
    const GuideCsv* row = get_guide_of(picks);
    return row ? static_cast<int32_t>(to_integer(row->mPara3).value_or(0)) : 0;
}
int32_t WallLesson::goal() const { return static_cast<int32_t>(get_guide_step_param(drags)); }

const WallLesson* WallLesson::picking() { return lesson_at(&WallLesson::picks); }
const WallLesson* WallLesson::dragging() { return lesson_at(&WallLesson::drags); }

Owned<Node> make_line_up_lessons(QvBatMgr& manager) {
    auto lessons = make_node<Node>();
    for (const WallLesson& lesson : kLessons) {
        guide_target(*lessons, lesson.opens, [&manager] { return manager.get_empty_hero_slot(); });
        guide_target(*lessons, lesson.picks, [&manager, &lesson] {
            QvTeamEditor* editor = manager.editing().editor();
            return editor ? editor->find_unit(lesson.hero()) : nullptr;
        });
        if (lesson.drags > 0)
            guide_target(*lessons, lesson.drags, [&manager, &lesson] { return slot_of(manager, lesson.hero()); });
    }
    lessons->listen(EVN_GUIDE_SHOWN, [&manager](const GuideShown& step) {
        for (QvMainHero* hero : manager.slots().heroes()) {
            if (step.on) {
                hero->on_guide_enable(*step.layer);
            } else {
                hero->on_guide_close();
            }
        }
    });
    return lessons;
}
