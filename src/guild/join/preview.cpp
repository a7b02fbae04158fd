// Another guild: what it says of itself, and who is in it.

#include "common/cells/player_row.h"
#include "common/hub/player_cards.h"
#include "common/kit/request_button.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/rules.h"
#include "guild/windows.h"

namespace {

struct PreviewMemberRow {
    static constexpr auto kTemplate = "preview_member";
    Widget* ground;
    PlayerIconNode* head;
    Label *name, *state, *position, *contribution;
    void bind(Binder& b) {
        b("Image_bg", ground)("head", head)("Label_name", name)("Label_state", state)("Label_pos", position);
        b("Label_contri", contribution);
    }

    void show(const GuildMember& member, int index) {
        const FriendsInfoStruct* card = player_cards().find(member.mUid);
        const UnionCsvPosition* held = get_union_position(member.mPos);
        ground->set_visible(index % 2 == 1);
        if (card) {
            head->updateView(head_of(*card));
        } else {
            head->clearPlayerInfo();
        }
        name->set_text(card ? name_of(*card) : "");
        show_last_seen(*state, card);
        position->set_text(held ? held->mPositionName : "");
        contribution->set_text(std::to_string(held ? member.mContri : 0));
    }
};

struct GuildPreviewLayout {
    static constexpr auto kLayout = "guild/UnionPreview";
    UnionIconNode banner;
    Label *name, *level, *president, *members, *limit, *rule, *declaration;
    Widget* list;
    Button* apply;
    void bind(Binder& b) {
        b("banner", banner)("Label_guild", name)("Label_lv", level)("Label_president", president)("Label_num", members);
        b("Label_limit", limit)("Label_rule", rule)("Label_decl", declaration)("btn_apply", apply);
        b("list", list).row<PreviewMemberRow>();
    }
};

class UnionPreview : public BaseTip {
public:
    explicit UnionPreview(GuildRecord guild) : ui_(load<GuildPreviewLayout>()), guild_(std::move(guild)) {
        ui_.apply->on_click([this] {
            if (applying_.begin(JexMsgUnJoinSend::kId)) sendApplyReq({guild_.uId}, false);
        });
        listen(PLAYER_CARDS, [this] { updateView(); });  // those of a large guild come in slices
        updateView();
    }

private:
    void updateView() {
        ui_.banner.show(guild_);
        ui_.name->set_text(plain_line(guild_.uName));
        ui_.level->set_text(std::to_string(guild_.uLv));
        ui_.president->set_text(plain_line(getUnionPRName(guild_)));
        ui_.members->set_text(members_of_limit(guild_));
        ui_.limit->set_text(std::to_string(guild_.uLimitLv));
        ui_.rule->set_text(join_rule_text(guild_.uCheck));
        ui_.declaration->set_text(plain_line(guild_.uDecla, 50));
        ui_.apply->set_visible(own_guild_id() == 0);
        ui_.apply->set_grey(!may_apply_to(guild_));
        rows_.updateView(static_cast<int>(guild_.uPlayers.size()));
    }

    GuildPreviewLayout ui_;
    GuildRecord guild_;
    TableView& rows_ = add_row_table<PreviewMemberRow>(
        *ui_.list,
        [this](PreviewMemberRow& row, int index) { row.show(guild_.uPlayers[static_cast<size_t>(index)], index); }, 0);
    RequestButton applying_{{ui_.apply}};
};

}  // namespace

void createPreview(int64_t guild) {
    if (const GuildRecord* listed = union_model().getReUnionById(guild))
        open_guild_window<UnionPreview>(GuildWindow::Preview, *listed);
}
