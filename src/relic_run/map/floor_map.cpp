#include "relic_run/map/floor_map.h"

#include <utility>

#include "app/effects.h"
#include "base/owner.h"
#include "common/guide/guide.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "engine/action.h"
#include "engine/image.h"
#include "engine/panel.h"
#include "engine/skeleton.h"
#include "net/line_events.h"
#include "relic_run/model/run.h"

namespace {

constexpr float kRoomStep = get_yj_icn_sz() + 5, kFloorStep = get_yj_icn_sz() + 10;
constexpr double kMoveSeconds = 0.3;
constexpr double kAnswerSeconds = 1 + kLongestAnswer;  // behind sword and ruins
constexpr int GUIDE_STEP813 = 813;

Vec2 middle_of(RoomAt at) {
    return {110 + kRoomStep * static_cast<float>(at.room - 1), 120 + kFloorStep * static_cast<float>(at.floor - 1)};
}

Skeleton& add_map_effect(Node& map, std::string_view name, const std::string& animation, RoomAt at, int z) {
    Skeleton& effect = map.add(CreateSkeletonAnimation(std::string(kRoomPictures) + std::string(name), animation), z);
    effect.set_position(middle_of(at));
    return effect;
}

void at_cue(Skeleton& effect, std::function<void()> then) {
    effect.on_cue([then = std::move(then)](const std::string& cue) mutable {
        if (cue == "next" && then) std::exchange(then, {})();
    });
}

struct SeenByNewcomer {
    bool yes = false;
};

}  // namespace

QvYJMap::QvYJMap(Size frame, RoomTouches touches) : touches_(std::move(touches)) {
    const RunProgress& progress = relic_run().progress();
    set_name("YjMapLay");
    set_anchor({});
    set_bar(false);
    set_size(frame);
    set_inner_size({kDesignSize.w, 227 * static_cast<float>(progress.floors()) + 150});
    for (int32_t floor = 1; floor <= progress.floors(); ++floor) add_floor(floor, *progress.get_floor_data(floor));
    show_rooms();
    set_offset(most_offset());
    update_positon(progress.get_cur_floor(), 0);

    listen(RELIC_RUN_UPDATE, [this] { show_rooms(); });
    listen(EVN_MSG_748, [this](const RoomNews& news) { on_room_news(news); });
    listen(EVN_CNY_WIN, [](RoomAt at) { relic_run().ntf_server_field_pass(at); });
    guide_target(*this, GUIDE_STEP813, [this] { return inner().child(get_yj_room_id({1, 2})); });
    after(0.1, [this] { show_to_newcomer(); });
}

void QvYJMap::add_floor(int32_t floor, const JYMapCsv& rooms) {
    Image& ledge = inner().add(make_node<Image>(std::string(kRoomPictures) + "ledge.png"), 1);
    ledge.set_anchor({0.5f, 0.5f});
    ledge.set_position(middle_of({floor, 3}) - Vec2{0, kFloorStep / 2});
    for (int32_t room = 1; room <= rooms.get_item_count(); ++room) {
        const JYFieldCsv* field = rooms.get_cnymap_field(room);
        if (!field) continue;
        const RoomAt at{floor, room};
        auto icon = make_node<QvJYMapICN>(at, *field, rooms.is_single_room(), touches_);
        icon->set_position(middle_of(at));
        icons_.push_back(&inner().add(std::move(icon), 10, get_yj_room_id(at)));
    }
}

void QvYJMap::show_rooms() {
    const RelicRun& run = relic_run();
    for (QvJYMapICN* icon : icons_) {
        icon->init_map_icon(run.progress().get_room_option(icon->place()));
        icon->show_prize_box(run.has_yj_prize() && run.progress().get_last_pass_room() == icon->place());
    }
    show_sel_frame();
    show_sword();
}

void QvYJMap::show_sel_frame() {
    const RunProgress& progress = relic_run().progress();
    const JYMapCsv* floor = progress.get_floor_data(progress.get_cur_floor());
    const RoomAt at{progress.get_cur_floor(),
                    floor && floor->is_single_room() ? floor->get_single_room_id() : progress.get_cur_room()};
    if (std::exchange(framed_, at) == at) return;
    if (frame_) frame_->remove();
    if (!floor) return;
    Skeleton& frame = add_map_effect(inner(), "tishikuang", "kaishi", at, 100);
    frame.addAnimation(0, "xunhuan", true);
    frame.set_name("Selfrm");
    frame_ = &frame;
}

/// It stands in the room that is under way. While one is being entered it is left alone.
void QvYJMap::show_sword() {
    if (mask_) return;
    const RunProgress& progress = relic_run().progress();
    const RoomAt at = progress.get_last_room().value_or(RoomAt{});
    if (progress.get_room_option(at) != YJI_OP_RUN) {
        if (sword_) sword_->remove();
    } else if (!sword_ || sword_->position() != middle_of(at)) {
        put_sword(at).setAnimation(0, "xunhuan", true);
    }
}

Skeleton& QvYJMap::put_sword(RoomAt at) {
    if (sword_) sword_->remove();
    Skeleton& sword = add_map_effect(inner(), "guanqiaqueren", "kaishi", at, 1000);
    sword.set_name("ClickIcnEff");
    sword_ = &sword;
    return sword;
}

void QvYJMap::show_click_effect(RoomAt at, std::function<void()> then) {
    if (mask_) return;
    Panel& mask = inner().add(make_node<Panel>(inner().size()), 9000);
    mask.set_name("MapTchMaskNd");
    mask.set_anchor({});
    mask.set_touch_enabled(true);
    mask.after(kAnswerSeconds, [at] { events().raise(EVN_MSG_748, {.at = at}); });  // silence is a no
    mask_ = &mask;

    Skeleton& sword = put_sword(at);
    sword.addAnimation(0, "xunhuan", true);
    at_cue(sword, [this, at, then = std::move(then)] { show_feixu_effect(at, then); });
}

/// The first of the ruins calls back.
void QvYJMap::show_feixu_effect(RoomAt chosen, std::function<void()> then) {
    for (QvJYMapICN* icon : icons_) {
        if (icon->get_op_type() != YJI_OP_OPEN || icon->place() == chosen) continue;
        Skeleton& dust = add_map_effect(inner(), "CS_feixuzha", "play", icon->place(), 100);
        dust.on_complete([&dust, icon, then = std::exchange(then, {})](const std::string& animation) {
            if (animation != "play") return;
            icon->crumble();
            dust.setAnimation(0, "play2", false);
            dust.run(sequence({wait(dust.duration("play2") + 0.1), remove_self()}));
            at_cue(dust, then);
        });
    }
    if (then) then();
}

void QvYJMap::free_map() {
    if (mask_) mask_->remove();
    for (QvJYMapICN* icon : icons_) icon->stand_again();
    show_sword();
}

void QvYJMap::on_room_news(const RoomNews& news) {
    if (news.at.floor < 1 || news.at.room < 1) return;
    free_map();
    if (news.mReset || news.mState == CNY_ROOM_INIT) show_tips_pop(3005, "操作异常, 请稍后再试(748)");
    if (news.mReset) {
        scroll_to(offset_of(relic_run().progress().get_cur_floor()), kMoveSeconds);
    } else if (news.mState == CNY_ROOM_PASS) {
        update_positon(news.at.floor, kMoveSeconds);
    }
}

/// The floor stands third from the foot of the frame.
Vec2 QvYJMap::offset_of(int32_t floor) const {
    const float raised = kFloorStep * static_cast<float>(floor - 3) + 15;
    return {0, std::clamp(most_offset().y - raised, 0.f, most_offset().y)};
}

void QvYJMap::update_positon(int32_t floor, double seconds) {
    if (floor >= 4) scroll_to(offset_of(floor), seconds);
}

/// Whoever is led here looks up to the top and down again, once; then the guide points at a room.
void QvYJMap::show_to_newcomer() {
    if (!get_guide_instance().is_guide_step(GUIDE_STEP813)) return;
    if (std::exchange(session().get<SeenByNewcomer>().yes, true)) return;
    constexpr double kWay = 3.6, kRest = 0.2;
    const auto glide = [this](Vec2 from, Vec2 to) {
        return change(kWay, [this, from, to](Node&, float part) {
            set_offset(from + (to - from) * (part * part * (3 - 2 * part)));
        });
    };
    const Vec2 top = offset_of(relic_run().progress().floors());
    lock_world_touch(2 * kWay + kRest);
    run(sequence({glide(offset(), top), wait(kRest), glide(top, most_offset())}));
}
