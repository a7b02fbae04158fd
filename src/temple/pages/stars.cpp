#include <cmath>
#include <numbers>

#include "app/root_node.h"
#include "app/view.h"
#include "common/hub/red_dot.h"
#include "engine/action.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/skeleton.h"
#include "player/bag_update.h"
#include "player/battle_bag.h"
#include "tables/temple/ids.h"
#include "temple/pages.h"
#include "temple/rules.h"

namespace {

using StarPlaces = std::array<Vec2, kStarsInOne>;

/// In a sky of 924 × 1448.
const StarPlaces& get_star_kind_pos(int32_t kind) {
    static constexpr std::array<StarPlaces, 6> kPlaces = {{
        {{{460, 1294}, {210, 1056}, {802, 1146}, {916, 988}, {465, 566}, {280, 357}, {717, 553}, {468, 166}, {9, 355}}},
        {{{229, 802}, {471, 561}, {833, 806}, {660, 1254}, {25, 985}, {225, 220}, {473, 316}, {924, 349}, {917, 622}}},
        {{{717, 801}, {914, 989}, {469, 1294}, {471, 1448}, {20, 1254}, {110, 809}, {24, 624}, {467, 560}, {924, 353}}},
        {{{276, 1255},
          {802, 1151},
          {820, 800},
          {807, 461},
          {467, 166},
          {217, 214},
          {123, 468},
          {462, 445},
          {215, 804}}},
        {{{486, 1447},
          {304, 1251},
          {743, 1063},
          {486, 1053},
          {734, 554},
          {486, 160},
          {230, 553},
          {492, 554},
          {245, 800}}},
        {{{458, 1167}, {212, 1400}, {9, 990}, {209, 800}, {200, 553}, {270, 360}, {706, 806}, {455, 322}, {912, 355}}},
    }};
    return kPlaces.at(static_cast<size_t>(kind - 1));
}

int32_t star_id(int32_t kind, size_t place) { return kind * STAR_BEGIN_INDEX + static_cast<int32_t>(place) + 1; }

/// The lines of a constellation, each under the star to which it leads; the first star has none.
std::array<Image*, kStarsInOne> add_star_lines(Node& sky, const StarPlaces& places, float width) {
    std::array<Image*, kStarsInOne> lines{};
    for (size_t i = 1; i < places.size(); ++i) {
        const Vec2 way = places[i] - places[i - 1];
        Image& line = *(lines[i] = &sky.add(make_node<Image>("temple/XLD_xzz_line_1.png")));
        line.set_anchor({0, 0.5});
        line.set_position(places[i - 1]);
        line.set_size({std::hypot(way.x, way.y), width});
        line.set_rotation(-std::atan2(way.y, way.x) * 180 / std::numbers::pi_v<float>);
    }
    return lines;
}

struct DetailLayout {
    static constexpr auto kLayout = "temple/StarDetail";
    Widget* sky;
    Skeleton *emblem, *base;
    Label* title;
    Button* summary;
    struct Star {
        static constexpr auto kTemplate = "star";
        Widget* all;
        Skeleton* look;
        Label* name;
        void bind(Binder& b) { b("", all)("look", look)("name", name); }
    };
    void bind(Binder& b) {
        b("sky", sky)("Image_star", emblem)("Image_53", base)("Label_18", title)("Button_detail", summary).row<Star>();
    }
};

/// One constellation, as large as the screen.
class StarDetail : public QVBaseUI {
public:
    explicit StarDetail(int32_t kind);

private:
    void updateStarState();

    DetailLayout ui_;
    int32_t kind_;
    std::array<Image*, kStarsInOne> lines_;
    std::array<Skeleton*, kStarsInOne> stars_{};
};

StarDetail::StarDetail(int32_t kind)
    : ui_(load<DetailLayout>()), kind_(kind), lines_(add_star_lines(*ui_.sky, get_star_kind_pos(kind), 8)) {
    ui_.title->set_text(get_star_title_name(kind));
    ui_.summary->on_click([kind] { open_star_summary(kind); });
    for (size_t i = 0; i < stars_.size(); ++i) {
        auto& star = ui_.sky->add(make_row<DetailLayout::Star>(*ui_.sky), 1);
        const int32_t id = star_id(kind, i);
        star.set_name("star_" + std::to_string(id));
        star.set_anchor({0.5, 0.5});
        star.set_position(get_star_kind_pos(kind)[i]);
        star.row.all->on_click([id] { open_star(id); });
        star.row.name->set_text(std::to_string(i + 1));
        stars_[i] = star.row.look;
    }
    ui_.base->on_cue([this](const std::string& cue) {
        if (cue == "next") ui_.emblem->run(fade_to(0.6, 0.3f));
    });
    ui_.emblem->setAnimation(0, std::to_string(kind), true);
    ui_.base->setAnimation(0, "chushi", false);
    ui_.base->addAnimation(0, "xunhuan", true);
    listen(EVN_REF_STAR_TEMPLE, [this] { updateStarState(); });
    listen(BAG_UPDATE, [this] { updateStarState(); });
    updateStarState();
}

void StarDetail::updateStarState() {
    for (size_t i = 0; i < stars_.size(); ++i) {
        const int32_t star = star_id(kind_, i);
        if (const std::string look = look_of_star(star); stars_[i]->playing() != look)
            stars_[i]->setAnimation(0, look, true);
        const int line = std::min(static_cast<int>(star_state(star)), 2) + 1;
        if (lines_[i]) lines_[i]->set_picture("temple/XLD_xzz_line_" + std::to_string(line) + ".png");
    }
}

struct SkyLayout {
    struct Entry {
        Widget *all, *sky, *full;
        Skeleton* emblem;
        Label* name;
        void bind(Binder& b) {
            b("", all)("Panel_point", sky)("Image_di2", full)("emblem", emblem)("Label_name", name);
        }
    };
    static constexpr auto kLayout = "temple/StarTemple";
    std::array<Entry, STAR_TEMPLE> entries;
    void bind(Binder& b) {
        for (size_t i = 0; i < entries.size(); ++i) b("Panel_btn" + std::to_string(i + 1), entries[i]);
    }
};

/// The night sky with its five constellations.
class StarTemple : public BaseNode {
public:
    StarTemple() : ui_(load<SkyLayout>()) {
        for (int32_t kind = 1; kind <= STAR_TEMPLE; ++kind) add_entry(kind);
        listen(EVN_REF_STAR_TEMPLE, [this] { updateStarState(); });
        updateStarState();
    }
    void set_visible(bool visible) override {
        BaseNode::set_visible(visible);
        if (visible) updateStarState();  // the hall may have risen on another page
    }

private:
    struct Drawn {
        std::array<Image*, kStarsInOne> lines, points;
    };

    void add_entry(int32_t kind) {
        const SkyLayout::Entry& entry = ui_.entries[drawn_.size()];
        entry.name->set_text(get_star_title_name(kind));
        entry.emblem->setAnimation(0, std::to_string(kind), true);
        entry.all->on_click([kind] { open_constellation(kind); });
        update_red_func2(*entry.name->parent(), RID_YLSD_304004, kind);

        StarPlaces places = get_star_kind_pos(kind);
        for (Vec2& place : places) place = {place.x * entry.sky->size().w / 924, place.y * entry.sky->size().h / 1448};
        Drawn& drawn = drawn_.emplace_back(Drawn{add_star_lines(*entry.sky, places, 4)});
        for (size_t i = 0; i < places.size(); ++i) {
            drawn.points[i] = &entry.sky->add(make_node<Image>("temple/XL_Xing02.png"));
            drawn.points[i]->set_anchor({0.5, 0.5});
            drawn.points[i]->set_position(places[i]);
        }
    }

    void updateStarState() {
        for (size_t entry = 0; entry < drawn_.size(); ++entry) {
            const auto kind = static_cast<int32_t>(entry + 1);
            ui_.entries[entry].full->set_visible(isAllMax(kind));
            for (size_t i = 0; i < kStarsInOne; ++i) {
                const bool lit = get_star_light_stat(kind, star_id(kind, i), get_temple_star(kind));
                drawn_[entry].points[i]->set_picture(lit ? "temple/XL_Xing01.png" : "temple/XL_Xing02.png");
                if (Image* line = drawn_[entry].lines[i])
                    line->set_picture(lit ? "temple/XLD_ICON_line_on.png" : "temple/XLD_ICON_line.png");
            }
        }
    }

    SkyLayout ui_;
    std::vector<Drawn> drawn_;
};

}  // namespace

Owned<Node> make_star_page() { return make_node<StarTemple>(); }

std::string look_of_star(int32_t star) {
    switch (star_state(star)) {
        case STAR_ST::ST1: return "pt";
        case STAR_ST::ST2: return "ptkejihuo";
        case STAR_ST::ST4: return "manji";
        case STAR_ST::ST3: break;
    }
    const std::vector<ItemCount> costs = star_step(get_temple_star(star / STAR_BEGIN_INDEX)).costs;
    const bool more = !costs.empty() && get_battle_bag().get_my_unique_item(costs[0].mCfgID) > costs[0].mCount;
    return more ? "keshengji" : "ptliang";
}

void open_constellation(int32_t kind) { show_view(Layer::Main, make_node<StarDetail>(kind)); }
