// Who did how much damage in a recorded battle. Whoever fought it has left that with the web service.

#include "arena/ladder/records.h"
#include "arena/ladder/views.h"
#include "base/game_text.h"
#include "base/json_text.h"
#include "base/level_text.h"
#include "battle/course/statistics.h"
#include "common/cells/hero_cell.h"
#include "common/cells/tab_bar.h"
#include "common/kit/kit_parts.h"
#include "common/kit/view_slot.h"
#include "device/app_life.h"
#include "device/web_service.h"
#include "engine/progress.h"
#include "net/login_inf.h"
#include "player/battle_bag.h"
#include "tables/unit.h"

namespace {

struct HurtRow {
    Widget* whole;
    HeroNode* unit;
    Label *damage, *share;
    Progress* bar;
    void bind(Binder& b) { b.self(whole)("unit", unit)("Label_hurt", damage)("txt_bar", share)("bar", bar); }

    void show(const QvBatInf& record) {
        const double percent = record.mfPer * 0.01;
        unit->updateView(HeroDT{record.mUnitID, record.mUnitLv, std::max(record.mColor, 1)});
        damage->set_text(get_game_text(1241, "伤害值：") + format_text("%.0f", {get_total_harm(record)}));
        share->set_text(format_text("%0.2f%%", {percent}));
        bar->set_percent(static_cast<float>(percent));
    }
};

struct HurtSide {
    Image* tag;
    Label *outcome, *name, *level;
    PlayerIconNode* head;
    Widget* none;
    std::array<HurtRow, 6> rows;
    void bind(Binder& b) {
        b("Image_40", tag)("outcome", outcome)("Label_54", name)("Label_38", level)("Panel_36", head);
        b("none", none)("row{n}", rows);
    }

    void introduce(const std::string& player, const HeadDT& face, int64_t player_level, bool won) {
        tag->set_picture(won ? "arana/hong_3.png" : "arana/lan_3.png");
        outcome->set_text(won ? "胜利" : "失败");
        name->set_text(player);
        level->set_text(level_text(player_level));
        show_head(*head, face);
    }

    void show(const Json& records, int32_t kind) {
        size_t shown = 0;
        for (const Json& json : records.list()) {
            const QvBatInf record = read_battle_inf(json);
            const JXUnitDT* unit = get_unit_data(record.mUnitID);
            if (unit && unit->group() == kind && shown < rows.size()) rows[shown++].show(record);
        }
        for (size_t i = 0; i < rows.size(); ++i) rows[i].whole->set_visible(i < shown);
        none->set_visible(shown == 0);
    }
};

struct HurtLayout {
    static constexpr auto kLayout = "arena/PVPHurtView";
    HurtSide own, other;
    TabBar* tabs;
    void bind(Binder& b) { b("Panel_34", own)("Panel_34_0", other)("Panel_bottom", tabs); }
};

class PVPHurtView : public BaseTip {
public:
    explicit PVPHurtView(const ArenaRecord& record) : ui_(load<HurtLayout>()) {
        const BattleSummary summary(record);
        const bool won = summary.won_by(get_role_id());
        ui_.own.introduce(get_battle_bag().mNick, own_head(), summary.level_of(get_role_id()), won);
        ui_.other.introduce(record.mTgName, head_of(record.mTgHead, record.mTgHeadFrame),
                            summary.level_of(record.mTargetId), !won);
        ui_.tabs->set_tabs({{OBJT_HERO, "英雄"},
                            {OBJT_BUILD, "建筑"},
                            {OBJT_ARCHER, "弓箭手"},
                            {OBJT_LEAD, "领军"},
                            {OBJT_YJUN, "远征军"}},
                           OBJT_HERO, [this](int) { show_page(); });

        const std::string form =
            format_text("BattleId=%d&RoleID=%d&sign_str=%s", {record.mBatId, get_role_id(), LCGetDeviceID()});
        hold(JexHttpGetUrlEncodeData(false, get_url_help("getBattleDetail"), form, [this](const WebReply& reply) {
            detail_ = jsonDecode(reply.table["data"].text());
            show_page();
        }));
    }

private:
    void show_page() {
        if (!detail_) return;
        ui_.own.show((*detail_)["myInfo"], ui_.tabs->selectTag());
        ui_.other.show((*detail_)["otherInfo"], ui_.tabs->selectTag());
    }

    HurtLayout ui_;
    std::optional<Json> detail_;
};

}  // namespace

void createPVPHurtView(const ArenaRecord& record) { open_one<PVPHurtView>(record); }
