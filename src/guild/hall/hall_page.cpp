// The guild's archive: its members with what may be done to them, and its log.

#include <algorithm>

#include "app/skeleton_node.h"
#include "base/times.h"
#include "common/cells/player_row.h"
#include "common/cells/tab_bar.h"
#include "common/hub/player_cards.h"
#include "common/kit/delay_push.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "engine/list.h"
#include "engine/theme.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"
#include "net/login_inf.h"

namespace {

struct GuildMemberRow {
    static constexpr auto kTemplate = "member_row";
    PlayerIconNode* head;
    Label *name, *state, *position, *contribution;
    Button* options;
    void bind(Binder& b) {
        b("IconNode", head)("Label_name", name)("Label_state", state)("Label_pos", position);
        b("Label_contri", contribution)("btn_opt", options);
    }

    void show(const GuildMember& member) {
        const FriendsInfoStruct* card = player_cards().find(member.mUid);
        head->updateView(card ? head_of(*card) : HeadDT{});
        head->setUserUID(member.mUid);
        head->setIsCanClick(true);
        name->set_text(card ? name_of(*card) : "…");
        show_last_seen(*state, card);
        const UnionCsvPosition* held = get_union_position(member.mPos);
        if (!held) held = get_union_position(UPO_MM);
        position->set_text(held ? held->mPositionName : "");
        position->set_color(theme_color(member.mPos < UPO_MM ? "sun" : "paper"));
        contribution->set_text(std::to_string(member.mContri));
    }
};

struct LogDayRow {
    static constexpr auto kTemplate = "log_day";
    Label* day;
    void bind(Binder& b) { b("Label_day", day); }
};

struct LogEntryRow {
    static constexpr auto kTemplate = "log_entry";
    Widget* root;
    RichText* text;
    void bind(Binder& b) { b.self(root)("Label_log", text); }

    void show(const JournalLine& line) {
        constexpr float kMargin = 24;
        const TextStyle plain = theme_text("body");
        text->set_row(RichWords{line.before, plain}, RichWords{line.name, theme_text("good")},
                      RichWords{line.after, plain});
        Node& row = *root->parent();
        row.set_size({row.size().w, std::max(row.size().h, text->size().h + kMargin)});
    }
};

struct HallPageLayout {
    static constexpr auto kLayout = "guild/UnionHall";
    GuildHead head;
    Label *declaration, *age;
    Widget *hall, *record, *members, *anywhere;
    List* log;
    TabBar* tabs;
    ManagementMenu management;
    ActionMenu operations;
    void bind(Binder& b) {
        b("head", head)("Label_decl", declaration)("Panel_hall", hall)("members", members).row<GuildMemberRow>();
        b("Panel_record", record)("Label_age", age)("log", log).row<LogDayRow>().row<LogEntryRow>();
        b("tabs", tabs)("anywhere", anywhere)("management", management)("operations", operations);
    }
};

class UnionHall : public QVBaseUI {
public:
    UnionHall();

private:
    enum HALLTAG { PAGE_HALL = 1, PAGE_RECO = 2 };

    void onSwitchPage(int tab);
    void updateView();
    void show_member(GuildMemberRow& row, const GuildMember& member);
    void onShowOptions(const Node& button, int64_t member);
    void offer_operations();
    void operate(int tag);
    void quit();
    void updateLogView();

    HallPageLayout ui_;
    std::vector<GuildMember> members_;  // as the rows show them
    TableView& rows_ = add_row_table<GuildMemberRow>(*ui_.members, [this](GuildMemberRow& row, int index) {
        show_member(row, members_[static_cast<size_t>(index)]);
    });
    int tab_ = 0;
    int64_t chosen_ = 0;  // whose button was touched last
    Weak<> marker_;
};

UnionHall::UnionHall() : ui_(load<HallPageLayout>()) {
    ui_.tabs->set_tabs({{PAGE_HALL, "大厅"}, {PAGE_RECO, "记录"}}, PAGE_HALL, [this](int tab) { onSwitchPage(tab); });
    ui_.anywhere->on_touch([this](const Touch& touch) {
        if (touch.phase == TouchPhase::Began) ui_.management.menu.show(false), ui_.operations.show(false);
    });
    ui_.management.begin([this] { quit(); });
    ui_.management.button->on_touch([this](const Touch&) { ui_.operations.show(false); });
    ui_.operations.on_choice([this](int tag) { operate(tag); });
    listen(BASE_INFO_UPDATE, [this] { updateView(); });
    listen(LOG_INFO_UPDATE, [this] { updateLogView(); });
    onSwitchPage(PAGE_HALL);
    updateView();
}

void UnionHall::onSwitchPage(int tab) {
    if (std::exchange(tab_, tab) == tab) return;
    ui_.hall->set_visible(tab == PAGE_HALL);
    ui_.record->set_visible(tab == PAGE_RECO);
    if (marker_) marker_->remove();
    Widget& place = *ui_.tabs->tab(tab);
    QvAtlND& marker = place.add(create_skeleton_node(false, "atlres/uiskle/T_anniuxuanzhong"));
    marker.set_position({place.size().w / 2, place.size().h / 2});
    marker.set_scale(0.6f);
    marker.setAnimation(0, "xunhuan", true);
    marker_ = &marker;
    if (tab == PAGE_RECO) sendLogReq();
}

void UnionHall::updateView() {
    const auto& guild = union_model().getUnionData();
    if (!guild) return;
    ui_.head.show(*guild);
    ui_.declaration->set_text(plain_line(guild->uDecla, 50));
    ui_.management.refresh();
    offer_operations();
    members_ = guild->uPlayers;
    rows_.updateView(static_cast<int>(members_.size()));
}

void UnionHall::show_member(GuildMemberRow& row, const GuildMember& member) {
    row.show(member);
    row.options->set_visible(may_act_on_members(union_model().rights()) && member.mUid != get_role_id());
    row.options->set_grey(member_operations(union_model().rights(), member.mPos).empty());
    row.options->on_click([this, &button = *row.options, id = member.mUid] { onShowOptions(button, id); });
}

void UnionHall::onShowOptions(const Node& button, int64_t member) {
    chosen_ = member;
    ui_.operations.show(true);
    offer_operations();
    Widget& menu = *ui_.operations.root;
    if (!menu.visible()) return show_tips_pop(2145, "没有权限");
    const Vec2 beside = menu.parent()->from_world(button.to_world({-30, button.size().h / 2}));
    menu.set_anchor({1, 0.5f});
    menu.set_position({beside.x, std::max(beside.y, menu.size().h / 2 + 30)});
}

void UnionHall::offer_operations() {
    const GuildMember* member = union_model().find_member(chosen_);
    const std::vector<int> offered =
        member ? member_operations(union_model().rights(), member->mPos) : std::vector<int>{};
    ui_.operations.offer(offered);
    if (offered.empty()) ui_.operations.show(false);
}

void UnionHall::operate(int tag) {
    ui_.operations.show(false);
    switch (tag) {
        case KICK: return sendMemberKickMsg(chosen_);
        case APPNOR: return sendMemberAppointMsg(chosen_, UPO_MM);
        case APPTED: return sendMemberAppointMsg(chosen_, UPO_ED);
        case APPTVP: return sendMemberAppointMsg(chosen_, UPO_VP);
        case APPTPR: return sendMemberAppointMsg(chosen_, UPO_PR);
    }
}

void UnionHall::quit() {
    ui_.management.menu.show(false);
    if (is_last_in_guild()) return sendBaseSetReq(USET_DISMISS);
    if (union_model().getUPos() == UPO_PR) return show_tips_pop(2236, "请先转让会长职位");
    sendBaseSetReq(USET_EXIT);
}

void UnionHall::updateLogView() {
    const auto& guild = union_model().getUnionData();
    if (!guild) return;
    const int64_t day = NumberOfDaysInterval(get_server_time(), guild->uCTime) + 1;
    ui_.age->set_text(format_game_text(2148, "今日是公会创建第%d天，共有公会成员%d人", {day, guild->uPlayers.size()}));

    std::vector<std::variant<std::string, GuildLogEntry>> lines;  // days and their entries
    std::string last_label;
    for (const UnionModel::LogDay& group : union_model().getUnionLogList()) {
        const std::string label = log_day_label(group.key, get_local_time());
        if (std::exchange(last_label, label) != label) lines.emplace_back(label);
        lines.insert(lines.end(), group.logs.begin(), group.logs.end());
    }
    List& log = *ui_.log;
    const Vec2 seen = log.offset();
    const int at_once = std::max(8, log.count());  // who reads on finds his line again
    log.clear();
    start_delay_push(log, 0.02, [&log, at_once, lines = std::move(lines)](int) {
        for (int step = 0; step < at_once && log.count() < std::ssize(lines); ++step) {
            const auto& line = lines[static_cast<size_t>(log.count())];
            if (const auto* entry = std::get_if<GuildLogEntry>(&line)) {
                log.add_row<LogEntryRow>().show(log_line_of(*entry));
            } else {
                log.add_row<LogDayRow>().day->set_text(std::get<std::string>(line));
            }
        }
        return log.count() < std::ssize(lines);
    });
    log.set_offset(seen);
}

}  // namespace

Owned<BaseView> make_union_hall() { return make_node<UnionHall>(); }
