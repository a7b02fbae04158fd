// The gate of an arena: where the player stands, and how long the season lasts.

#include "app/countdown.h"
#include "app/sounds.h"
#include "arena/ladder/views.h"
#include "arena/normal/model.h"
#include "arena/score/model.h"
#include "common/hub/hub.h"
#include "common/kit/fill_list.h"
#include "common/kit/kit_parts.h"
#include "common/kit/view_slot.h"
#include "common/popups/desc_view.h"
#include "tables/arena/ids.h"
#include "tables/arena/rewards.h"
#include "tables/game_text.h"

namespace {

struct EntryFact {
    Label *caption, *value;
    void bind(Binder& b) { b("txtTip", caption)("txtVal", value); }
    void show(std::string_view what, std::string_view text) {
        caption->set_text(what);
        value->set_text(text);
    }
};

struct EntryRow {
    static constexpr auto kTemplate = "Panel_2";
    Widget* whole;
    Image* banner;
    Label *name, *timer;
    std::array<EntryFact, 2> facts;
    void bind(Binder& b) { b.self(whole)("banner", banner)("name", name)("timer", timer)("txtNd{n}", facts); }

    void show(const ArenaModel& arena) {
        banner->set_picture("arana/jjc_BOX_1.png");
        name->set_text("普通竞技");
        facts[0].show(get_game_text(1244, "排名"), rank_or_none(arena.get_rankId()));
        facts[1].show(get_game_text(1245, "每周场次"), format_text("%d/%d", {arena.get_areNNum(), weekly_goal()}));
        onTimerSchedule2(timer, arena.get_sesEndTime());
    }
    void show(const ScoreModel& arena) {
        const ArenaPointCsv* stage = get_stage_by_point(arena.get_areScore());
        banner->set_picture("arana/jjc_score_1.png");
        name->set_text("战场排行");
        facts[0].show(get_game_text(1260, "段位"), stage ? stage->mRankName : "");
        facts[1].show(get_game_text(1244, "排名"), rank_or_none(arena.get_scoreRank()));
        onTimerSchedule2(timer, arena.get_scoreEndTime());
    }
};

struct EntryLayout {
    static constexpr auto kLayout = "arena/BatArenaUI";
    Image *scene, *flags;
    Label* title;
    Button* rules;
    List* list;
    void bind(Binder& b) {
        b("scene", scene)("flags", flags)("txt_title", title)("btn_help", rules)("ListView_1", list).row<EntryRow>();
    }
};

class ArenaUI : public QVBaseUI {
public:
    explicit ArenaUI(int32_t arena) : ui_(load<EntryLayout>()), scored_(arena == BAT_SKND_PvP1) {
        hide_during_duels(*this);
        ui_.rules->on_click([this] { openRuleDescView(scored_ ? SID_SCORE : SID_SKILL); });
        listen(scored_ ? SCORE_UI_UPDATE : ARENA_BRIEF_UPDATE, [this] { updateView(); });
        if (scored_) {
            ui_.title->set_text(get_text_info(54025000));
            ui_.scene->set_picture("arana/field.png");
            ui_.flags->set_picture("arana/flags_field.png");
        }
        if (scored_) {
            score_model().sendBriefReq();
        } else {
            arena_model().sendABriefReq();
        }
    }

private:
    void updateView() {
        const bool first = ui_.list->count() == 0;
        EntryRow& entry = row_at<EntryRow>(*ui_.list, 0);
        if (scored_) {
            entry.show(score_model());
        } else {
            entry.show(arena_model());
        }
        if (!first) return;
        entry.whole->set_name("entry");
        entry.whole->on_click([this] { go_in(); });
    }

    void go_in() const {
        play_public_click_sound();
        if (scored_) {
            score_model().sendSCPVPReq();
        } else {
            arena_model().sendArenaReq();
        }
        get_main_ctrl().onGoToMoudle(scored_ ? BAT_SKND_PvP1 : BAT_KND_PvP1);
    }

    EntryLayout ui_;
    bool scored_;
};

}  // namespace

void create_arena_entry(int32_t arena) { open_one<ArenaUI>(arena); }
