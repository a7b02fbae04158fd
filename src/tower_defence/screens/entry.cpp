#include "tower_defence/screens/entry.h"

#include "app/layers.h"
#include "base/format.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "device/web_service.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "player/battle_bag.h"
#include "ranking/windows.h"
#include "shop/shops.h"
#include "tables/module_rules.h"
#include "tables/shop/ids.h"
#include "tower_defence/guide_steps.h"
#include "tower_defence/screens/chapter.h"
#include "tower_defence/team.h"
#include "tower_defence/tower_progress.h"

namespace {

constexpr auto kEntryName = "EntryTd";
constexpr int32_t kRankedPlaces = 50;

void create_td_chap_lock_tips(const QvTdChapCFG& chapter) {
    show_pop_tips(format_text("通关第%d章节的普通难度后开启", {chapter.mChapter - 1}));
}

struct TdChapterCell {
    static constexpr auto kTemplate = "tdItem";
    Widget* cell;
    Image *ground, *title, *mask, *lock;
    Label *number, *name, *story, *stars;
    const QvTdChapCFG* chapter = nullptr;
    void bind(Binder& b) {
        b("bkg", ground)("title", title)("mask", mask)("clock", lock).self(cell);
        b("txts", number)("name", name)("story", story)("num", stars);
    }

    void show(const QvTdChapCFG& shown) {
        chapter = &shown;
        ground->set_picture(shown.cell_picture());
        mask->set_picture(shown.cell_picture());
        number->set_text("章节" + std::to_string(shown.mChapter));
        name->set_text(shown.get_chap_name());
        story->set_text(shown.mStory);
    }
    void show_progress() const {
        const bool open = chapter->is_chap_open(get_td_stars());
        stars->set_text(std::to_string(chapter->get_chapter_stars(get_td_stars())));
        mask->set_visible(!open);
        lock->set_visible(!open);
        title->set_opacity(open ? 1 : 200 / 255.f);
    }
};

struct TdEntryLayout {
    static constexpr auto kLayout = "tdbat/TdBatEntry";
    List* chapters;
    Button *back, *rank, *shop;
    Widget* box;
    Image *box_ready, *box_waiting;
    Label* clock;
    void bind(Binder& b) {
        b("tdlsts", chapters)("back", back)("btnRank", rank)("btnShop", shop).row<TdChapterCell>();
        b("tdBox", box)("Icn1", box_ready)("Icn2", box_waiting)("tdBox/txt", clock);
    }
};

void open_td_shop() {
    if (!get_modoule_ShowSt(SID_SHOP_10210)) return show_pop_tips("尚未到开启条件");
    post_report_data("TdBattle", "btnShop");
    createShopUI(PTAG_TDBATTLE);
}

void open_td_ranking() {
    open_board({.iType = RANK_TOWER_DEFENCE,
                .name = {0, "塔防排行"},
                .systemID = BAT_KND_TOWERD,
                .count = kRankedPlaces,
                .marks = ServerMarks::Strangers});
}

class QvTdEntry : public TdEntry {
public:
    QvTdEntry() : ui_(load<TdEntryLayout>()) {
        set_name(kEntryName);
        team_.read_from_local(get_battle_bag().get_team_by_type(TEAM_FOR_ATACK, BAT_KND_TOWERD));
        ui_.back->on_click([this] { remove(); });
        ui_.rank->on_click(open_td_ranking);
        ui_.shop->on_click(open_td_shop);
        ui_.box->on_click([this] { take_box(); });
        listen(TOWER_DEF_DATA, [this] { updateEntryView(); });
        listen(EVN_TD_FULL, [this] { ref_td_day_box(); });
        every(0.5, [this](double) { show_box_clock(); });
    }

    void onEnter() override {
        JexSendMsgToS(TdMsgCSFullStar{TD_OPT_SELECT});
        JexSendMsgToS(JexMsgTowerDefDataMsg{});
    }

    const QvTeamTd& get_td_team() const override { return team_; }

    void apply_team_obj(const QvTeamTd& team) override {
        team_.copy_td_team_from(team);
        team_.save_to_local();
    }

    void updateEntryView() override {
        if (!std::exchange(told_, true)) {  // later on, the lock may be a battle's, and the view hidden below it
            EndWaitLock();
            add_chapters();
            set_visible(true);
        }
        for (const TdChapterCell* cell : cells_) cell->show_progress();
        ref_td_day_box();
    }

private:
    void add_chapters() {
        for (const QvTdChapCFG* chapter : get_all_td_chapters()) {
            TdChapterCell& cell = ui_.chapters->add_row<TdChapterCell>();
            cell.show(*chapter);
            cell.cell->on_click([this, chapter] {
                if (!chapter->is_chap_open(get_td_stars())) return create_td_chap_lock_tips(*chapter);
                create_td_model_level_map(*chapter, *this);
            });
            cells_.push_back(&cell);
        }
        guide_target(*this, GUIDE_STEP1023, [this] { return cells_.empty() ? nullptr : cells_.front()->cell; });
    }

    void ref_td_day_box() {
        const TdDataMgr& progress = get_tower_data_mgr();
        ui_.box->set_visible(progress.has_full_star_level());
        ui_.box->set_touch_enabled(progress.mRwdSt != REWARD_NOT_YET);
        show_box_clock();
    }

    void show_box_clock() {
        const double left = get_tower_data_mgr().box_wait();
        ui_.box_ready->set_visible(left <= 0);
        ui_.box_waiting->set_visible(left > 0);
        ui_.clock->set_visible(left > 0);
        ui_.clock->set_text(to_hh_mm_ss(left));
    }

    void take_box() {
        if (!get_tower_data_mgr().can_pick_star_prize()) return show_pop_tips("尚未到领取时间");
        claim_.send(TdMsgCSFullStar{TD_OPT_TOUCH});
    }

    TdEntryLayout ui_;
    QvTeamTd team_;
    std::vector<const TdChapterCell*> cells_;
    RequestButton claim_{std::vector<Button*>{}};
    bool told_ = false;
};

}  // namespace

void create_td_model_entry() {
    remove_from_scene_main(kEntryName);
    auto entry = make_node<QvTdEntry>();
    const auto too_late = [late = Weak<>(entry.get())] {
        if (!late) return;
        late->remove();
        show_pop_tips("塔防进入失败，请稍后再试");
    };
    constexpr double kSecondsToOpen = 9;  // slow servers answer within eight
    RunWaitLock({.seconds = kSecondsToOpen,
                 .text = get_game_text(1005, "正在获取，请稍后..."),
                 .late = too_late,
                 .dimmed = false});
    if (Node* shown = add_to_main_center(std::move(entry))) shown->set_visible(false);
}
