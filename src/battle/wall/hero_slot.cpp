#include "battle/wall/hero_slot.h"

#include <algorithm>

#include "app/effects.h"
#include "app/shared_values.h"
#include "app/sounds.h"
#include "battle/course/recipe.h"
#include "battle/course/slot_images.h"
#include "battle/wall/lessons.h"
#include "battle/wall/manager.h"
#include "battle/wall/skill_banners.h"
#include "battle/wall/slots.h"
#include "battle/world/world.h"
#include "common/guide/guide.h"
#include "common/kit/toast.h"
#include "engine/image.h"
#include "engine/progress.h"
#include "player/battle_bag.h"
#include "tables/battle_copy.h"

namespace {

constexpr int32_t help_ani = 9;  // the last stage with the pointing hand
constexpr int32_t kSoundReady = 9101101, kSoundRelease = 9101102;
constexpr float kHeroLine = 60;  // before the wall
constexpr float kAlongTheWall = 950;
constexpr float kBelowFace = 45;  // where the hand points

}  // namespace

void HeroSlotWidgets::bind(Binder& b) {
    slot.bind(b);
    b("bkg", mark)("MPInf", energy)("MPBkg", bar_ground)("MPProg", bar);
    b("fire", fire)("BaoQiAni", full)("ready", ready)("lacks", lacks);
}

QvMainHero::QvMainHero(QvBatMgr& manager, int32_t slot, const HeroSlotWidgets& ui)
    : WallSlot(manager, OBJT_HERO, slot, ui.slot), ui_(ui) {}

QvMainHero::~QvMainHero() {
    if (BattleObj* hero = get_cpp_obj()) hero->attach_event_call({});
    remove_ring_hint();
    on_guide_close();
}

int32_t QvMainHero::get_obj_id() const { return get_cpp_obj() ? get_cpp_obj()->get_obj_id() : 0; }
int QvMainHero::get_my_z(bool on_top) const { return on_top ? TOPH_Z_ORDER : HERO_Z_ORDER; }

void QvMainHero::show_unit(const QvBagHERO* hero) {
    mCfgID = hero ? hero->get_cfg_id() : 0;
    mbSkl = casts_ = false;
    remove_ring_hint();
    const auto images = get_battle_slot_img(hero ? hero->get_hero_color() : 0);
    ui_.mark->set_picture(images.mSlotImg);
    ui_.bar_ground->set_picture(images.mBarBkg);
    ui_.bar->set_picture(images.mBarNml);
    show_mp_inf(false);
}

void QvMainHero::create_cpp_obj(const QvBagHERO& hero, BattleWorld& world) {
    BattleObj* object = make(hero, world);
    if (!object) return;
    const WallScene& scene = mBatMgr.get_qv_main();
    const int64_t head_start =
        scene.get_sysid_bat() == BAT_KND_MAIN ? get_main_hero_help_prop(scene.get_stage_id(), mCfgID) : 0;
    if (head_start > 0) object->add_temp_prop(PROP_IntMp, static_cast<double>(head_start));
    object->attach_event_call([this](const HeroNews& news) { hear(news); });
    object->set_face_dir({0, is_mode_bat() ? 1.f : -1.f});
    object->show_bars(is_mode_bat());
    stand_on_wall(*object, get_home_pos(), scene.get_wall_y() + kHeroLine, slot());
    mbSkl = object->has_active_skill();

    // No clock ends the idle show: a lone hero must reach the wall's other end, or who gets there would stay for ever.
    Fighter& fighter = *world.sim().field.find(object->get_obj_id());
    if (mBatMgr.is_guaj_mode()) fighter.reach = std::max(fighter.reach, kAlongTheWall);
}

void QvMainHero::reload_hero_equips() {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(get_bag_id());
    if (BattleObj* object = get_cpp_obj()) {
        if (hero) {
            ::reload_hero_equips(*object, *hero);
        } else {
            object->clear_equips();
        }
    }
}

// Energy and skill ----------------------------------------------------------------------------------------------------

void QvMainHero::prepaire_for_battle() {
    show_mp_inf(is_mode_bat());
    add_ring_hint();
    ref_mp_prog();
}

void QvMainHero::stop_for_battle() {
    show_mp_inf(false);
    remove_ring_hint();
}

void QvMainHero::add_ring_hint() {
    WallScene& scene = mBatMgr.get_qv_main();
    const bool early = scene.get_stage_id() > 1 && scene.get_stage_id() <= help_ani;
    if (scene.get_sysid_bat() != BAT_KND_MAIN || !early || mQuanND) return;
    mQuanND = &scene.get_battle_ui().add(CreateSkeletonAnimation("A00Help/zhishi_shouzhi", "yuanquan", true),
                                         TOPH_Z_ORDER + 100);
    mQuanND->set_name("QuanAni");
    mQuanND->set_position(centre() - Vec2{0, kBelowFace});
    mQuanND->set_scale(0.5f);
    mQuanND->set_visible(false);
}

void QvMainHero::remove_ring_hint() {
    if (mQuanND) mQuanND->remove();
}

void QvMainHero::show_mp_inf(bool show) {
    ui_.energy->set_visible(show && mbSkl);
    ui_.fire->set_visible(show && mbSkl);
    ui_.mark->set_visible(!show);
    if (!show) ui_.ready->set_visible(false);
}

void QvMainHero::ref_mp_prog() {
    const BattleObj* hero = get_cpp_obj();
    if (!mbSkl || !hero || !is_mode_bat()) return;
    const double has = hero->get_obj_prop(PROP_CrrMP), needs = hero->get_obj_prop(PROP_MaxMP);
    if (needs > 0) ui_.bar->set_percent(static_cast<float>(std::min(has / needs, 1.0) * 100));
    show_full();
    show_guide_mp(is_full());
    if (is_full()) play_sfx_audio(kSoundReady);
}

bool QvMainHero::is_full() const {
    const BattleObj* hero = get_cpp_obj();
    return hero && hero->get_obj_prop(PROP_MaxMP) > 0 &&
           hero->get_obj_prop(PROP_CrrMP) >= hero->get_obj_prop(PROP_MaxMP);
}

/// The hand points at him until he has been told.
void QvMainHero::show_full() {
    const BattleWorld* world = mBatMgr.get_qv_main().get_cpp_world();
    const bool waits = is_full() && world && world->awaits_target(get_obj_id());
    ui_.full->set_visible(is_full());
    if (is_full()) ui_.lacks->set_visible(false);
    ui_.ready->set_visible(waits);
    if (mQuanND) mQuanND->set_visible(is_full() && !waits);
}

void QvMainHero::on_click_release() {
    play_sfx_audio(kSoundRelease);
    BattleWorld* world = mBatMgr.get_qv_main().get_cpp_world();
    const BattleObj* hero = get_cpp_obj();
    if (!world || world->is_auto_mode() || !hero || casts_) return;
    if (hero->get_obj_prop(PROP_CrrMP) < hero->get_obj_prop(PROP_MaxMP)) {
        ui_.lacks->set_visible(true);
        NtfRunfadeOut(*ui_.lacks, 0.8, 0.4);
    } else if (world->release_active_skill(hero->get_obj_id()) == 1) {
        show_tips_pop(2270, "技能冷却中 ...");
    }
    show_full();
}

void QvMainHero::hear(const HeroNews& news) {
    const QvBagHERO* hero = get_battle_bag().get_bag_hero(get_bag_id());
    SkillBanners& banners = mBatMgr.banners();
    switch (news.kind) {
        case HeroNews::Able:
        case HeroNews::Unable: return show_energy(news.kind == HeroNews::Able);
        case HeroNews::Leaves: return show_energy(false), remove_ring_hint();
        case HeroNews::Casts:
            casts_ = true;
            if (hero) banners.push_skill_show(news.use, *hero, static_cast<int32_t>(news.value));
            return;
        case HeroNews::Harms:
        case HeroNews::Cares: return banners.ref_skill_show(news.use, news.value, news.kind == HeroNews::Cares);
        case HeroNews::Ends: casts_ = false; return;
    }
}

void QvMainHero::show_energy(bool show) {
    ui_.energy->set_visible(show && mbSkl);
    ui_.fire->set_visible(show && mbSkl);
    show_guide_mp(show && is_full());
}

// Under the finger ----------------------------------------------------------------------------------------------------

void QvMainHero::on_click() {
    if (is_mode_bat()) {
        on_click_release();
    } else {
        WallSlot::on_click();
    }
}

bool QvMainHero::is_normal_drag() const {
    return WallLesson::dragging() ? is_guide_drag() : !get_guide_instance().g_guide_show();
}

bool QvMainHero::takes_drop(Vec2 point) const {
    return WallLesson::dragging() ? is_guide_slot() : WallSlot::takes_drop(point);
}

Vec2 QvMainHero::carry(Vec2 way, Vec2 finger) {
    if (mRoleG) mRoleG->set_position(mRoleG->position() + way);
    return WallSlot::carry(way, finger);
}

void QvMainHero::on_move_back() {
    WallSlot::on_move_back();
    put_guide_card();
}

/// A hero who is put down in his own slot again counts as touched.
bool QvMainHero::run_drag_swap(Vec2 finger) {
    on_move_back();
    return mBatMgr.slots().touch_drop(*this, finger);
}

// The guide -----------------------------------------------------------------------------------------------------------

bool QvMainHero::is_guide_slot() const {
    const WallLesson* lesson = WallLesson::dragging();
    return lesson && lesson->goal() == slot();
}
bool QvMainHero::is_guide_drag() const {
    const WallLesson* lesson = WallLesson::dragging();
    return lesson && lesson->hero() == mCfgID;
}

void QvMainHero::on_guide_enable(Node& guide) {
    constexpr int kOverHisMask = 2100;
    if (!is_guide_drag() || get_bag_id() == 0) return;
    on_guide_close();
    JexNdCard& card = guide.add(make_card(mCfgID), kOverHisMask);
    card.set_name("DrageRole");
    card.play_dir_anim(true, {0, -1}, ANI_DJ);
    mRoleG = &card;
    put_guide_card();
}

void QvMainHero::on_guide_close() {
    if (mRoleG) mRoleG->remove();
}

void QvMainHero::put_guide_card() {
    if (!mRoleG) return;
    mRoleG->set_position(mRoleG->parent()->from_world(mBatMgr.get_qv_main().get_battle_ui().to_world(get_home_pos())));
}

/// In the very first stage he shows how a skill is released. The battle waits for it.
void QvMainHero::show_guide_mp(bool show) {
    const WallScene& scene = mBatMgr.get_qv_main();
    if (show && scene.get_sysid_bat() == BAT_KND_MAIN && scene.get_stage_id() == 1 && mCfgID == GUIDE3_HERO_ID)
        get_guide_instance().send_guide_event(GUIDE_STEP003, &get_my_node());
}
