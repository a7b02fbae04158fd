// Every hero with the points that it has won in the score arena; those that the player has never had come last.

#include "arena/score/model.h"
#include "arena/score/stages.h"
#include "arena/score/views.h"
#include "base/game_text.h"
#include "common/cells/hero_half.h"
#include "common/kit/delay_push.h"
#include "common/kit/kit_parts.h"
#include "common/kit/view_slot.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "player/handbook.h"
#include "tables/unit.h"

namespace {

constexpr size_t HERO_L_NUM = 4;
constexpr int32_t kNeverHad = -1;

struct HeroScoreNode {
    Widget* whole;
    HeroHalf* card;
    Label* score;
    Image* icon;
    void bind(Binder& b) { b.self(whole)("heroHalf", card)("score", score)("Image_25", icon); }

    void show(const HeroPoint& entry) {
        const HeroDT hero = best_of_unit(entry.mCfgID);
        const bool owned = hero.mDbID != 0, scored = owned && entry.mPoint > 0;
        whole->set_visible(true);
        card->updateView(hero);
        card->showName(true);
        card->showNameBg(true);
        card->showRace(true);
        if (!owned) card->updateStarNode(0);
        if (entry.mPoint < 0) card->add_half_com_lock();
        icon->set_visible(entry.mPoint > 0);
        score->set_text(scored  ? std::to_string(entry.mPoint)
                        : owned ? get_game_text(1258, "暂未解锁")
                                : get_game_text(1259, "未拥有"));
        score->set_color(theme_color(scored ? "#fff9b6" : "#999999"));
    }
};

struct HeroScoreRow {
    static constexpr auto kTemplate = "heroes";
    std::array<HeroScoreNode, HERO_L_NUM> cells;
    void bind(Binder& b) { b("cell{n}", cells); }
};

struct LockedHeading {
    static constexpr auto kTemplate = "Panel_29";
    void bind(Binder&) {}
};

struct HeroScoreLayout {
    static constexpr auto kLayout = "arena/HeroScore";
    Label* points;
    List* list;
    void bind(Binder& b) { b("Label_10", points)("ListView_27", list).row<HeroScoreRow>().row<LockedHeading>(); }
};

using HeroLine = std::vector<HeroPoint>;  // an empty one stands for the heading between both parts

void append_lines(std::vector<HeroLine>& lines, const std::vector<HeroPoint>& heroes) {
    for (size_t i = 0; i < heroes.size(); ++i) {
        if (i % HERO_L_NUM == 0) lines.emplace_back();
        lines.back().push_back(heroes[i]);
    }
}

std::vector<HeroLine> hero_lines() {
    std::vector<HeroPoint> haveUnit = score_model().get_heroPoint(), lockUnit;
    for (const JXUnitDT* row : get_unit_kind_data(OBJT_HERO)) {
        const int32_t unit = row->key();
        if (score_model().getHeroPointByCfgID(unit)) continue;
        if (getHeroAwardState(unit) == kNeverHad) {
            lockUnit.push_back({unit, kNeverHad});
        } else {
            haveUnit.push_back({unit, 0});
        }
    }
    std::vector<HeroLine> lines;
    append_lines(lines, haveUnit);
    if (!lines.empty()) lines.emplace_back();
    append_lines(lines, lockUnit);
    return lines;
}

class ArenaHeroScore : public BaseTip {
public:
    ArenaHeroScore() : ui_(load<HeroScoreLayout>()) {
        ui_.points->set_text(std::to_string(score_model().get_areScore()));
        start_delay_push(*ui_.list, 0.05, [this, lines = hero_lines()](int) {
            const auto next = static_cast<size_t>(ui_.list->count());
            if (next < lines.size()) add_line(lines[next]);
            return next + 1 < lines.size();
        });
    }

private:
    void add_line(const HeroLine& heroes) {
        if (heroes.empty()) return void(ui_.list->add_row<LockedHeading>());
        HeroScoreRow& row = ui_.list->add_row<HeroScoreRow>();
        for (size_t i = 0; i < heroes.size(); ++i) row.cells[i].show(heroes[i]);
    }

    HeroScoreLayout ui_;
};

}  // namespace

void createArenaHeroScore() { open_one<ArenaHeroScore>(); }
