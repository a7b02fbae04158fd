// All guilds in a list: for a player who looks for one, and ranked for one who has his own.

#include "app/sounds.h"
#include "app/text_check.h"
#include "base/level_text.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "engine/edit_box.h"
#include "engine/theme.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"
#include "player/battle_bag.h"

namespace {

struct OfferedGuildRow {
    static constexpr auto kTemplate = "offered_row";
    Widget* root;
    UnionIconNode banner;
    Label *name, *level, *members, *limit, *rule;
    void bind(Binder& b) {
        b.self(root)("banner", banner)("Label_name", name)("Label_lv", level)("Label_num", members);
        b("Label_limit", limit)("Label_rule", rule);
    }

    void show(const Guild& guild) {
        banner.show(guild);
        name->set_text(plain_line(guild.uName));
        level->set_text(level_text(guild.uLv));
        members->set_text(members_of_limit(guild));
        members->set_color(theme_text(is_full(guild) ? "bad" : "number").color);
        limit->set_text(format_game_text(2237, "等级>=%d级", {guild.uLimitLv}));
        limit->set_color(theme_text(get_battle_bag().mPlyLvl < guild.uLimitLv ? "bad" : "note").color);
        rule->set_style(guild.uCheck == JOIN_CLOSED                        ? "bad"
                        : guild.uCheck == JOIN_FREE && may_apply_to(guild) ? "good"
                                                                           : "strong");
        rule->set_text(join_rule_text(guild.uCheck));
        root->on_click([id = guild.uId] { ask_for_preview(id); });
    }
};

struct ApplyListLayout {
    static constexpr auto kLayout = "guild/UnionApplyList";
    Widget *list, *empty;
    Label* hint;
    TextEntry search;
    Button *look, *quick, *create;
    void bind(Binder& b) {
        b("list", list)("empty", empty)("txt_empty", hint)("search", search).row<OfferedGuildRow>();
        b("btn_look", look)("btn_akey", quick)("btn_create", create);
    }
};

class ApplyUnionList : public QVBaseUI {
public:
    ApplyUnionList() : ui_(load<ApplyListLayout>()) {
        ui_.search.trim_while_typing();
        ui_.look->on_click([this] {
            if (ui_.search.text().empty()) play_sfx_audio(kConfirmSound);
            updateView(ui_.search.text());
        });
        ui_.quick->on_click([this] {
            const auto [ids, isNeedSort] = union_model().getAkeyApplyId();
            if (applying_.begin(JexMsgUnJoinSend::kId)) sendApplyReq(ids, isNeedSort);
        });
        ui_.create->on_click([] { createNewUnionUI(); });
        updateView("");
    }

private:
    static constexpr int32_t kConfirmSound = 2012008;

    void updateView(const std::string& text) {
        guilds_ = union_model().getFindResult(text);
        rows_.updateView(static_cast<int>(guilds_.size()));
        rows_.scroll_to({}, 0);
        ui_.empty->set_visible(guilds_.empty());
        ui_.hint->set_text(text.empty() ? get_game_text(2151, "暂无推荐公会") : get_game_text(2152, "查询公会不存在"));
    }

    ApplyListLayout ui_;
    std::vector<GuildRecord> guilds_;
    TableView& rows_ = add_row_table<OfferedGuildRow>(
        *ui_.list, [this](OfferedGuildRow& row, int index) { row.show(guilds_[static_cast<size_t>(index)]); });
    RequestButton applying_{{ui_.quick}};
};

struct RankedGuildRow {
    static constexpr auto kTemplate = "ranked_row";
    Widget *root, *own;
    UnionIconNode banner;
    Label *name, *level, *members;
    void bind(Binder& b) {
        b.self(root)("own", own)("banner", banner)("Label_name", name)("Label_lv", level)("Label_num", members);
    }

    void show(const Guild& guild) {
        own->set_visible(guild.uId == own_guild_id());
        banner.show(guild);
        name->set_text(plain_line(guild.uName));
        level->set_text(std::to_string(guild.uLv));
        members->set_text(members_of_limit(guild));
        root->on_click([id = guild.uId] {
            if (id != own_guild_id()) ask_for_preview(id);
        });
    }
};

struct RankListLayout {
    static constexpr auto kLayout = "guild/UnionRankList";
    Widget* list;
    TextEntry search;
    Button* look;
    void bind(Binder& b) { b("list", list)("search", search)("btn_look", look).row<RankedGuildRow>(); }
};

class UnionRankList : public QVBaseUI {
public:
    UnionRankList() : ui_(load<RankListLayout>()) {
        ui_.search.edit->set_placeholder(get_game_text(21000011, "输入公会名称"));
        ui_.look->on_click([this] { onLook(); });
        listen(GUILD_LIST_UPDATE, [this] {
            if (!searched_) updateView();
        });
        updateView();
    }

private:
    void updateView() {
        searched_ = false;
        updateRankList(union_model().getUnionRankList());
    }

    void updateRankList(std::vector<GuildRecord> guilds) {
        guilds_ = std::move(guilds);
        rows_.updateView(static_cast<int>(guilds_.size()));
    }

    void onLook() {
        const std::string text = ui_.search.edit->text();
        if (text.empty() && searched_) return updateView(), rows_.scroll_to({}, 0);
        const TextRule rule{.empty = get_game_text(2155, "请先输入公会名称"),
                            .dirty = get_game_text(46000094, "46000094")};
        filtering_ = accept_text(text, rule, [this](const std::string& name) {
            std::vector<GuildRecord> found = union_model().getFindResult(name);
            if (found.empty()) return show_tips_pop(2152, "查询公会不存在");
            searched_ = true;
            updateRankList(std::move(found));
            rows_.scroll_to({}, 0);
        });
    }

    RankListLayout ui_;
    std::vector<GuildRecord> guilds_;
    TableView& rows_ = add_row_table<RankedGuildRow>(
        *ui_.list, [this](RankedGuildRow& row, int index) { row.show(guilds_[static_cast<size_t>(index)]); });
    bool searched_ = false;
    Subscription filtering_;
};

}  // namespace

Owned<BaseView> make_apply_union_list() { return make_node<ApplyUnionList>(); }
Owned<BaseView> make_union_rank_list() { return make_node<UnionRankList>(); }
