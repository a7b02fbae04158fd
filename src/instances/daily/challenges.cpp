#include "app/debug.h"
#include "app/sounds.h"
#include "app/view.h"
#include "base/format.h"
#include "base/times.h"
#include "common/cells/item_cell.h"
#include "common/hub/new_day.h"
#include "common/hub/red_rule.h"
#include "common/kit/game_words.h"
#include "common/kit/locks.h"
#include "common/kit/toast.h"
#include "common/kit/view_slot.h"
#include "debug/gm.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/rich_text.h"
#include "engine/skeleton.h"
#include "engine/theme.h"
#include "instances/land_model.h"
#include "instances/rules.h"
#include "instances/windows.h"
#include "net/packet_mgr.h"
#include "player/battle_bag.h"
#include "protocol/daily_battles.h"
#include "tables/constant.h"
#include "tables/instances/ids.h"

namespace {

struct ChallengeRow {
    static constexpr auto kTemplate = "Panel_1";
    Widget *panel, *lock, *dot;
    Image *ground, *title;
    Label* tries;
    RichText* days;
    ItemNode* reward;
    Skeleton* sparks;
    Button* reset;
    void bind(Binder& b) {
        b("", panel)("Image_lock", lock)("RedNd", dot)("Image_bg", ground)("Image_name", title)("Label_num", tries)(
            "days", days);
        b("itemNode", reward)("tipsAnim", sparks)("ResetChall", reset);
    }

    void show(const DailyChalEntryCsv& entry, size_t number, bool open) {
        ground->set_picture(entry.mCellBkg);
        ground->set_grey(!open);
        title->set_picture(entry.mTitleImg);
        reward->updateView({.mCfgID = entry.mRewardShows.empty() ? 0 : entry.mRewardShows[0]});
        reward->isCanClick(true);
        lock->set_visible(!open);
        sparks->setAnimation(0, format_text("%02d", {number}), open);
        days->set(read_game_words(open_days_words(entry.mChalType, "·"), theme_text("name")));
    }
};

struct ChallengesLayout {
    static constexpr auto kLayout = "instances/ChallengeDaily";
    Label* title;
    List* list;
    void bind(Binder& b) { b("txt_title", title)("ListView_167", list).row<ChallengeRow>(); }
};

/// The challenges, and how many tries each has left today.
class ChallengeDaily : public QVBaseUI {
public:
    ChallengeDaily();

private:
    struct Entry {
        const DailyChalEntryCsv* mChalCFG;
        ChallengeRow* row;
    };
    void make_rows();
    void show_tries();
    void touch(const Entry& entry) const;

    ChallengesLayout ui_;
    std::vector<Entry> entries_;
};

ChallengeDaily::ChallengeDaily() : ui_(load<ChallengesLayout>()) {
    set_visible(false);
    ui_.title->set_text(instance_name(SID_CHAL));
    on_message(*this, [this](const JexGetDailyChallengeMsgAck&) { show_tries(); });
    listen(EVN_NEW_DAY, [this] { make_rows(); });
    make_rows();
}

void ChallengeDaily::make_rows() {
    ui_.list->clear();
    entries_.clear();
    for (const DailyChalEntryCsv& entry : get_all_chalentry()) {
        ChallengeRow& row = ui_.list->add_row<ChallengeRow>();
        row.show(entry, entries_.size() + 1,
                 entries_.empty() || is_open_at(get_open_days(entry.mChalType), get_server_time()));
        row.panel->on_click([this, index = entries_.size()] { touch(entries_[index]); });
        row.reset->on_click([] {
            lock_world_touch(0.2);
            reset_daily_challenge();
            JexSendMsgToS(JexGetDailyChallengeMsg{});
        });
        entries_.push_back({&entry, &row});
    }
    ui_.list->set_bounce(entries_.size() > 4);
    JexSendMsgToS(JexGetDailyChallengeMsg{});
}

void ChallengeDaily::show_tries() {
    for (const Entry& entry : entries_) {
        const StructChallengeInfo* state = land_model().challenge(entry.mChalCFG->mChalType);
        if (!state) continue;
        entry.row->tries->set_text(std::to_string(state->mChallengeTime));
        entry.row->dot->set_visible(state->mChallengeTime > 0 && !entry.row->lock->visible());
        entry.row->reset->set_visible(is_debug() && state->mChallengeTime < 2);
    }
    const bool beginner = get_battle_bag().get_main_cur_wave() <= get_const_value(CHALLENGE_ALL_OPEN);
    if (!beginner || entries_.empty() || !land_model().challenge(entries_[0].mChalCFG->mChalType))
        return set_visible(true);
    touch(entries_[0]);
    remove();
}

void ChallengeDaily::touch(const Entry& entry) const {
    if (entry.row->lock->visible()) return show_tips_pop(1088, "今日未开启该挑战");
    if (!land_model().challenge(entry.mChalCFG->mChalType)) return;
    play_sfx_audio(entry.mChalCFG->mSndOpen);
    open_challenge(*entry.mChalCFG);
}

}  // namespace

void open_daily_challenges() { open_one<ChallengeDaily>(); }
