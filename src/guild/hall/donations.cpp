// Donations to the guild: the day's tasks, how often to hand one in, and who has given how much.

#include <algorithm>

#include "common/cells/item_cell.h"
#include "common/cells/player_row.h"
#include "common/cells/reward_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/fill_list.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"
#include "player/battle_bag.h"
#include "tables/constant.h"
#include "tables/guild/ids.h"

namespace {

struct DonationRow {
    static constexpr auto kTemplate = "donation_row";
    Label *name, *story, *count;
    RewardRow* rewards;
    Button* submit;
    Widget* full;
    void bind(Binder& b) {
        b("Label_name", name)("Label_desc", story)("Label_count", count)("rewards", rewards);
        b("btn_submit", submit)("Label_full", full);
    }

    void show(const GuildTask& done, bool day_is_full) {
        const UnionCsvTask* task = get_union_task(done.mCTaskId);
        name->set_text(task ? task->mTaskName : "");
        story->set_text(task ? task->mTaskDesc : "");
        rewards->show(task ? task->mTaskReward : std::vector<ItemCount>{});
        count->set_text(format_game_text(2149, "今日已提交%d次", {done.mCNum}));
        submit->set_visible(!day_is_full);
        full->set_visible(day_is_full);
        submit->on_click([id = done.mCTaskId] { createSubOrRecordView(id); });
    }
};

struct ContributionLayout {
    static constexpr auto kLayout = "guild/UnionGongxian";
    UnionIconNode banner;
    ConstructionBar construction;
    Label *level, *rewarded, *remaining;
    List* list;
    Button* record;
    void bind(Binder& b) {
        b("banner", banner)("construction", construction)("Label_lv", level)("Label_award", rewarded);
        b("Label_left", remaining)("btn_record", record)("list", list).row<DonationRow>();
    }
};

class UnionGongXian : public BaseTip {
public:
    UnionGongXian() : ui_(load<ContributionLayout>()) {
        ui_.record->on_click([] { createSubOrRecordView({}); });
        listen(GUILD_TASK_UPDATE, [this] { updateView(); });
        listen(DUNE_INFO_UPDATE, [this] { updateView(); });  // the details of a new day
        updateView();
    }

private:
    void updateView() {
        const auto& guild = union_model().getUnionData();
        if (!guild) return;
        ui_.banner.show(*guild);
        ui_.construction.show(*guild);
        ui_.level->set_text(std::to_string(guild->uLv));
        const int32_t done = union_model().getTaskCnt();
        const auto rewarded = get_const_whole(UID_AWARD_NUM);
        const auto most = get_const_whole(UID_TASK_MAX);
        ui_.rewarded->set_text(format_text("%d/%d", {std::min(rewarded, done), rewarded}));
        ui_.remaining->set_text(format_text("%d/%d", {std::max(most - done, 0), most}));
        const std::vector<GuildTask>& tasks = union_model().getUTask();
        fill_list(*ui_.list, tasks.size(), [&list = *ui_.list, tasks, full = done >= most](size_t place) {
            row_at<DonationRow>(list, place).show(tasks[place], full);
        });
    }

    ContributionLayout ui_;
};

struct DonateLayout {
    static constexpr auto kLayout = "guild/UnionSubmit";
    Label *title, *amount, *chosen;
    ItemNode* item;
    Progress* share;
    Button *less, *more, *submit;
    void bind(Binder& b) {
        b("Label_times", title)("Label_amount", amount)("item", item)("share/bar", share);
        b("share/txt_bar", chosen);
        b("btn_minus", less)("btn_plus", more)("btn_submit", submit);
    }
};

class UnionSubmit : public BaseTip {
public:
    explicit UnionSubmit(const UnionCsvTask& task) : ui_(load<DonateLayout>()), each_(number_at(task.mDonateItem, 0)) {
        possible_ =
            donations_possible(task, union_model().getTaskCnt(), get_battle_bag().get_my_unique_item(each_.mCfgID));
        ui_.item->updateView({each_.mCfgID, each_.mCount});
        ui_.share->set_grey(possible_ == 0);
        ui_.submit->set_grey(possible_ == 0);
        ui_.less->on_click([this] { choose(count_ - 1); });
        ui_.more->on_click([this] { choose(count_ + 1); });
        ui_.submit->on_click([this, id = task.mTaskId] {
            if (!begin_for_all(JexMsgUnOPTExSend::kId)) return;
            sendBHOPTReq(MOPT_EX_CONTRI, GuildContribute{id, count_});
            onClose();
        });
        choose(1);
    }

private:
    void choose(int32_t count) {
        count_ = std::min(std::max(count, 1), possible_);
        ui_.title->set_text(format_game_text(2150, "将提交%d次任务", {count_}));
        ui_.amount->set_text(format_text("%d/%d", {each_.mCount, count_ * each_.mCount}));
        ui_.share->set_percent(count_ > 0 ? 100.f * static_cast<float>(count_) / static_cast<float>(possible_) : 0);
        ui_.chosen->set_text(format_text("%d/%d", {count_, possible_}));
        ui_.less->set_dimmed(count_ <= 1);
        ui_.more->set_dimmed(count_ == possible_);
    }

    DonateLayout ui_;
    ItemCount each_;
    int32_t possible_ = 0, count_ = 0;
};

struct DonorRow {
    static constexpr auto kTemplate = "donor_row";
    PlayerIconNode* head;
    Label *name, *day, *week;
    void bind(Binder& b) { b("head", head)("Label_name", name)("Label_day", day)("Label_week", week); }

    void show(const GuildMember& member) {
        const FriendsInfoStruct* card = player_cards().find(member.mUid);
        head->set_visible(card != nullptr);
        if (card) head->updateView(head_of(*card));
        name->set_text(card ? plain_line(card->mStrNick) : "");
        day->set_text(std::to_string(member.mDContri));
        week->set_text(std::to_string(member.mWContri));
    }
};

struct DonorsLayout {
    static constexpr auto kLayout = "guild/UnionRecord";
    Widget *list, *by_day, *by_week;
    Image *day_arrow, *week_arrow;
    void bind(Binder& b) {
        b("btn_day", by_day)("btn_day/arrow", day_arrow)("btn_week", by_week)("btn_week/arrow", week_arrow);
        b("list", list).row<DonorRow>();
    }
};

class UnionRecord : public BaseTip {
public:
    UnionRecord() : ui_(load<DonorsLayout>()) {
        ui_.by_day->on_click([this] { sort_by(&GuildMember::mDContri); });
        ui_.by_week->on_click([this] { sort_by(&GuildMember::mWContri); });
        sort_by(&GuildMember::mDContri);
        listen(BASE_INFO_UPDATE, [this] { updateView(); });
    }

private:
    using Column = int32_t GuildMember::*;

    /// A column begins rising, and turns with every further touch.
    void sort_by(Column column) {
        falling_ = std::exchange(column_, column) == column && !falling_;
        updateView();
    }

    void updateView() {
        const bool by_day = column_ == &GuildMember::mDContri;
        ui_.day_arrow->set_picture(by_day ? "union/sanJ010.png" : "union/sanJ02.png");
        ui_.week_arrow->set_picture(by_day ? "union/sanJ01.png" : "union/sanJ010.png");
        ui_.day_arrow->set_rotation(by_day && falling_ ? 180 : 0);
        ui_.week_arrow->set_rotation(!by_day && falling_ ? 180 : 0);
        members_ = union_model().members();
        std::ranges::stable_sort(
            members_, [this](int32_t a, int32_t b) { return falling_ ? b < a : a < b; }, column_);
        rows_.updateView(static_cast<int>(members_.size()));
    }

    DonorsLayout ui_;
    std::vector<GuildMember> members_;  // as the rows show them
    TableView& rows_ = add_row_table<DonorRow>(
        *ui_.list, [this](DonorRow& row, int index) { row.show(members_[static_cast<size_t>(index)]); });
    Column column_ = nullptr;
    bool falling_ = false;
};

}  // namespace

void createUnionGXView() { open_guild_window<UnionGongXian>(GuildWindow::Contribution); }

void createSubOrRecordView(std::optional<int32_t> taskId) {
    if (!taskId) return open_guild_window<UnionRecord>(GuildWindow::SubOrRecord);
    if (const UnionCsvTask* task = get_union_task(*taskId))
        open_guild_window<UnionSubmit>(GuildWindow::SubOrRecord, *task);
}
