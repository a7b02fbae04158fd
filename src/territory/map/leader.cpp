#include "territory/map/leader.h"

#include <algorithm>

#include "battle/world/card.h"
#include "common/kit/cardinal_path.h"
#include "common/kit/locks.h"
#include "common/kit/table_nodes.h"
#include "engine/action.h"
#include "engine/canvas.h"
#include "engine/skeleton.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/unit.h"

/// Dots along a curve through the path, which flow towards the flag at its end.
class PathMarks : public Node {
public:
    void lay_out(const std::vector<Vec2>& path) {
        clear();
        end_ = path.back();
        const auto point = [&](ptrdiff_t i) {
            return path[static_cast<size_t>(std::clamp<ptrdiff_t>(i, 0, std::ssize(path) - 1))];
        };
        for (ptrdiff_t i = 0; i + 1 < std::ssize(path); ++i) {
            // Long stretches get more samples, so that their dots are as close as everywhere.
            const int samples = std::max(10, static_cast<int>((point(i + 1) - point(i)).length() / 20));
            for (int u = 0; u < samples; ++u) {
                const float part = static_cast<float>(u) / static_cast<float>(samples);
                pntPath.push_back(InterpolateCardinal(point(i - 1), point(i), point(i + 1), point(i + 2), part));
            }
        }
        Vec2 last = end_;
        for (size_t sample = pntPath.size(); sample-- > 0;) {
            if ((pntPath[sample] - last).length() > kApart) dots_.push_back({last = pntPath[sample], sample});
        }
    }

    void flow(float way) {
        for (Dot& dot : dots_) {
            const size_t next = std::min(dot.sample + 1, pntPath.size() - 1);
            const Vec2 rest = pntPath[next] - dot.at;
            if (rest.length() > 0) dot.at = dot.at + rest * std::min(1.f, way / rest.length());
            if ((pntPath[next] - dot.at).length() < kNear) dot.sample = next;
        }
        std::erase_if(dots_, [this](const Dot& dot) { return dot.sample + 1 == pntPath.size(); });
    }

    void clear() { pntPath.clear(), dots_.clear(); }

    void draw(Canvas& canvas) override {
        if (pntPath.empty()) return;
        for (const Dot& dot : dots_)
            canvas.picture(dot_, {dot.at.x - dot_.size.w / 2, dot.at.y - dot_.size.h / 2, dot_.size.w, dot_.size.h});
        canvas.picture(flag_, {end_.x - flag_.size.w / 2, end_.y - 10, flag_.size.w, flag_.size.h});
    }

private:
    static constexpr float kApart = 50, kNear = 10;
    struct Dot {
        Vec2 at;
        size_t sample;
    };

    std::vector<Vec2> pntPath;
    std::vector<Dot> dots_;
    Vec2 end_;
    Picture dot_ = find_picture("land/common/linePoint.png"), flag_ = find_picture("land/common/lineEnd.png");
};

Leader::Leader(Node& map, std::function<void()> moved, std::function<void()> stopped)
    : moved_(std::move(moved)), stopped_(std::move(stopped)) {
    constexpr int32_t kPlainLeader = 2001, kFigureSize = 5001;
    const QvBatTeam* team = get_battle_bag().get_main_bat_team();
    const QvBagHERO* chosen = team ? team->get_team_hero(1, TEAM_TYPE_LEAD) : nullptr;
    const JXUnitDT* unit = get_unit_data(chosen ? chosen->get_cfg_id() : kPlainLeader);

    set_name("leader");
    set_position(kStart);
    set_z(map_z_of(kStart));
    figure_ = &add(make_card(unit ? unit->mUnitResID : kPlainLeader));
    figure_->set_scale(static_cast<float>(get_const_value(kFigureSize, 1)));
    figure_->play_anima(true, FACE_TO_BB, ANI_DJ);
    if (auto aura = unit ? get_light_effect_node(*unit, chosen ? chosen->get_base_level() : 1) : nullptr)
        add(std::move(aura), -1);
    marks_ = &map.add(make_node<PathMarks>(), 1100);
}

void Leader::walk(std::vector<Vec2> path) {
    stop_actions();
    path_ = std::move(path);
    marks_->lay_out(path_);
    head_for(1);
}

void Leader::head_for(size_t point) {
    mNxtPNT = point;
    const Vec2 way = path_[point] - position();
    if (way.length() > 0) mMovDir = way * (1 / way.length());
    figure_->play_dir_anim(true, mMovDir, ANI_PB);
}

void Leader::tick(double dt) {
    if (!walks()) return;
    const Vec2 rest = path_[mNxtPNT] - position();
    if (rest.x * mMovDir.x + rest.y * mMovDir.y <= 0)  // he has passed it
        return mNxtPNT + 1 < path_.size() ? head_for(mNxtPNT + 1) : stop_move();
    const float step = kSpeed * static_cast<float>(dt);
    set_position(position() + mMovDir * step);
    set_z(map_z_of(position()));
    marks_->flow(step * 1.01f);
    moved_();
}

void Leader::jump_to_target_pos(Vec2 place) {
    lock_world_touch(0.3);
    path_.clear();
    marks_->clear();
    stop_actions();
    set_position(place + Vec2{0, 300});
    set_z(map_z_of(place));
    if (!beam_) beam_ = &parent()->add(make_skeleton("atlres/skleff/YX_xuanren01"));
    beam_->set_position(place);
    beam_->set_z(map_z_of(place) - 1);
    beam_->setAnimation(0, "play", false);
    run(sequence({move_to(0.2, place), call([this] { stop_move(), moved_(); })}));
}

void Leader::stop_move() {
    path_.clear();
    marks_->clear();
    figure_->play_dir_anim(true, mMovDir, ANI_DJ);
    stopped_();
}
