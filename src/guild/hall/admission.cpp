// Who gets in: the join rule, and those who have applied.

#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"

namespace {

struct RuleStepper {
    Label* value;
    Button *previous, *next;
    void bind(Binder& b) { b("Label_value", value)("btn_last", previous)("btn_next", next); }
    void on_step(const std::function<void(int step)>& step) {
        previous->on_click([step] { step(-1); });
        next->on_click([step] { step(1); });
    }
    void show(const std::string& text, const std::function<bool(int step)>& goes_on) const {
        value->set_text(text);
        previous->set_dimmed(!goes_on(-1));
        next->set_dimmed(!goes_on(1));
    }
};

struct RuleSetLayout {
    static constexpr auto kLayout = "guild/UnionRuleSet";
    RuleStepper rule, level;
    Button* ok;
    void bind(Binder& b) { b("rule", rule)("level", level)("btn_ok", ok); }
};

class UnionRuleSet : public BaseTip {
public:
    UnionRuleSet() : ui_(load<RuleSetLayout>()) {
        if (const auto& guild = union_model().getUnionData()) joinId = guild->uCheck, limitLv = guild->uLimitLv;
        ui_.rule.on_step([this](int step) { joinId = step_join_rule(joinId, step), updateView(); });
        ui_.level.on_step([this](int step) { limitLv = step_level_limit(limitLv, step), updateView(); });
        ui_.ok->on_click([this] {
            sendBaseSetReq(USET_CHECK, GuildJoin{joinId, limitLv});
            onClose();
        });
        updateView();
    }

private:
    void updateView() {
        ui_.rule.show(join_rule_text(joinId), [this](int step) { return step_join_rule(joinId, step) != joinId; });
        ui_.level.show(std::to_string(limitLv),
                       [this](int step) { return step_level_limit(limitLv, step) != limitLv; });
    }

    RuleSetLayout ui_;
    JoinRule joinId = JOIN_FREE;
    int32_t limitLv = 1;
};

struct GuildApplicantRow {
    static constexpr auto kTemplate = "applicant_row";
    PlayerRow player;
    Button* approve;
    void bind(Binder& b) { b("", player)("opt", approve); }
};

struct ApplicationsLayout {
    static constexpr auto kLayout = "guild/UnionApplyOrLog";
    Label *title, *members;
    Widget *list, *empty;
    Button *agree, *ignore;
    void bind(Binder& b) {
        b("txt_title", title)("Label_num", members)("list", list)("empty", empty).row<GuildApplicantRow>();
        b("btn_agree", agree)("btn_ignore", ignore);
    }
};

class UnionApplyOrLog : public BaseTip {
public:
    UnionApplyOrLog() : ui_(load<ApplicationsLayout>()) {
        ui_.title->set_text(get_game_text(2147, "公会申请"));
        ui_.agree->on_click([this] { examine(true, applyIds); });
        ui_.ignore->on_click([this] { examine(false, applyIds); });
        listen(GUILD_APPLY_UPDATE, [this] { updateView(); });
        updateView();
    }

private:
    void updateView() {
        applyIds = ids_of(union_model().getApplyPlayerList());
        if (const auto& guild = union_model().getUnionData()) ui_.members->set_text(members_of_limit(*guild));
        ui_.empty->set_visible(applyIds.empty());
        for (Button* all : {ui_.agree, ui_.ignore}) all->set_grey(applyIds.empty());
        rows_.updateView(static_cast<int>(applyIds.size()));
    }

    void show_applicant(GuildApplicantRow& row, int64_t player) {
        row.player.show(player);
        row.player.head->showLvInfo(true);
        row.approve->on_click([this, player] {
            if (player_cards().find(player)) examine(true, {player});
        });
    }

    void examine(bool agree, const std::vector<int64_t>& players) {
        if (!players.empty() && examining_.begin(JexMsgUnOPTSend::kId)) sendExamineMsg(agree, players);
    }

    ApplicationsLayout ui_;
    std::vector<int64_t> applyIds;
    TableView& rows_ = add_row_table<GuildApplicantRow>(*ui_.list, [this](GuildApplicantRow& row, int index) {
        show_applicant(row, applyIds[static_cast<size_t>(index)]);
    });
    RequestButton examining_{{ui_.agree, ui_.ignore}};
};

}  // namespace

void createRuleSetView() { open_guild_window<UnionRuleSet>(GuildWindow::RuleSet); }

void createApplyListOrLogUI() {
    open_guild_window<UnionApplyOrLog>(GuildWindow::Applications);
    sendReqMyUnionMemberInf(UMTYPE_INTERN);
}
