// The demon hunt in figures: guilds and members by their damage, what the ranks get, and the tiers to claim.

#include <algorithm>

#include "battle/course/opponent.h"
#include "common/cells/player_row.h"
#include "common/cells/reward_row.h"
#include "common/cells/tab_bar.h"
#include "common/cells/tier_list.h"
#include "common/hub/player_cards.h"
#include "common/kit/row_table.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "double_reward/double_reward.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/windows.h"
#include "net/login_inf.h"
#include "ranking/rank_parts.h"
#include "tables/guild/dungeons.h"
#include "tables/guild/ids.h"

namespace {

using DamageEntry = DamageRank::Entry;

GuildDungeon own_hunt() {
    const GuildDungeon* hunt = union_model().getUDune(BAT_KND_BOSS3);
    return hunt ? *hunt : GuildDungeon{};
}

/// An empty ranking shows ten free places.
std::vector<DamageEntry> places_of(const DamageRank& rank) {
    std::vector<DamageEntry> places = rank.list;
    for (int32_t place = 1; rank.list.empty() && place <= 10; ++place) places.push_back({place});
    return places;
}

/// "damage_row": a guild or a member with the damage done, or a free place.
struct DamageRow {
    static constexpr auto kTemplate = "damage_row";
    RankPlace place;
    UnionIconNode banner;
    PlayerIconNode* head;
    Label *name, *damage;
    Widget* score;
    void bind(Binder& b) {
        b("", place)("banner", banner)("head", head)("Label_name", name)("score", score)("Label_hurt", damage);
    }

    void show_guild(const DamageEntry& entry) {
        const UnionModel& model = union_model();
        const Guild* guild = model.is_own(entry.id) ? &*model.getUnionData() : model.getReUnionById(entry.id);
        show(entry, guild ? guild->uName : "");
        banner.root->set_visible(guild != nullptr);
        if (guild) banner.show(*guild);
    }

    void show_member(const DamageEntry& entry) {
        const FriendsInfoStruct* card = player_cards().find(entry.id);
        show(entry, card ? card->mStrNick : "");
        head->set_visible(card != nullptr);
        if (card) head->updateView(head_of(*card));
    }

private:
    void show(const DamageEntry& entry, const std::string& who) {
        place.show(entry.place);
        name->set_text(entry.id != 0 ? plain_line(who) : get_game_text(1889, "虚位以待"));
        score->set_visible(entry.id != 0);
        damage->set_text(damage_score.text(entry.hurtVal));
    }
};

/// "damage_list": the ranking, and below it the own row or the hint that there is none yet.
struct DamageList {
    Widget *area, *own_place, *hint;
    DamageRow own;
    std::vector<DamageEntry> places;
    TableView* rows = nullptr;
    void bind(Binder& b) { b("list", area)("own", own_place)("own", own)("hint", hint).row<DamageRow>(); }

    using Show = void (DamageRow::*)(const DamageEntry&);
    void show(const DamageRank& rank, const std::optional<DamageEntry>& mine, Show show_row) {
        places = places_of(rank);
        const auto show_place = [this, show_row](DamageRow& row, int index) {
            (row.*show_row)(places[static_cast<size_t>(index)]);
        };
        if (!rows) rows = &add_row_table<DamageRow>(*area, show_place);
        rows->updateView(static_cast<int>(places.size()));  // the player goes on where he reads
        own_place->set_visible(mine.has_value());
        hint->set_visible(!mine);
        if (mine) (own.*show_row)(*mine);
    }
};

/// With place 0 where the player has fought and the server doesn't rank his guild.
std::optional<DamageEntry> own_guild_entry() {
    if (const auto ranked = union_model().getUHurtRank().own) return ranked;
    if (own_hunt().mBatNum == 0) return {};
    return DamageEntry{0, own_guild_id(), union_model().getMWUHurt()};
}

std::optional<DamageEntry> own_member_entry() {
    if (const auto ranked = union_model().getPHurtRList().own) return ranked;
    if (own_hunt().mPara == 0) return {};
    return DamageEntry{0, get_role_id(), own_hunt().mPara};
}

struct RankStageRow {
    static constexpr auto kTemplate = "stage_row";
    RankPlace place;
    RewardRow* rewards;
    void bind(Binder& b) { b("", place)("rewards", rewards); }
};

struct HuntRanksLayout {
    static constexpr auto kLayout = "guild/UnionDunRankList";
    TabBar* tabs;
    Widget *rank_panel, *reward_panel, *own_place, *hint;
    DamageList ranks;
    List* stages;
    RankStageRow own;
    void bind(Binder& b) {
        b("tabs", tabs)("Panel_rank", rank_panel)("Panel_rank", ranks)("Panel_award", reward_panel);
        b("own_stage", own_place)("own_stage", own)("Panel_award/hint", hint)("stages", stages).row<RankStageRow>();
    }
};

class DungeonRankList : public BaseTip {
public:
    DungeonRankList() : ui_(load<HuntRanksLayout>()) {
        ui_.tabs->set_tabs({{DUNERANK, get_game_text(1242, "排行榜")}, {RANKAWARD, get_game_text(1243, "排行奖励")}},
                           DUNERANK, [this](int tab) { choose(tab); });
        for (const auto* change : {&GUILD_DAMAGE_UPDATE, &GUILD_LIST_UPDATE}) {
            listen(*change, [this] {
                ui_.ranks.show(union_model().getUHurtRank(), own_guild_entry(), &DamageRow::show_guild);
                show_own_stage();
            });
        }
        clear_pk_battle_player();  // a duel that was still being prepared doesn't begin over this
        choose(DUNERANK);
        sendRankUHurtReq();
    }

private:
    enum DuneRankTag { DUNERANK = 1, RANKAWARD = 2 };

    void choose(int tab) {
        ui_.rank_panel->set_visible(tab == DUNERANK);
        ui_.reward_panel->set_visible(tab == RANKAWARD);
        if (tab != RANKAWARD || ui_.stages->count() > 0) return;
        for (const RankRange& stage : get_all_stage_of()) {
            RankStageRow& row = ui_.stages->add_row<RankStageRow>();
            row.place.show(ui_.stages->count(), stage.rankStr);
            row.rewards->show(stage.mReward);
        }
        show_own_stage();
    }

    void show_own_stage() {
        const std::optional<DamageEntry> own = own_guild_entry();
        ui_.own_place->set_visible(own.has_value());
        ui_.hint->set_visible(!own);
        if (!own) return;
        ui_.own.place.show(own->place);
        ui_.own.rewards->show(get_hunt_rank_reward(own->place));
    }

    HuntRanksLayout ui_;
};

struct HuntReportLayout {
    static constexpr auto kLayout = "guild/UnionDunReport";
    DamageList ranks;
    void bind(Binder& b) { b("Panel_report", ranks); }
};

class DunReport : public BaseTip {
public:
    DunReport() : ui_(load<HuntReportLayout>()) {
        for (const auto* change : {&MEMBER_DAMAGE_UPDATE, &BASE_INFO_UPDATE}) listen(*change, [this] { updateView(); });
        updateView();
        sendPHurtReq();
    }

private:
    void updateView() { ui_.ranks.show(union_model().getPHurtRList(), own_member_entry(), &DamageRow::show_member); }

    HuntReportLayout ui_;
};

std::vector<Tier> hunt_tiers() {
    const int64_t damage = union_model().getMWUHurt(), factor = getActDoubleSysID() == SID_UNION_11103 ? 2 : 1;
    std::vector<Tier> tiers;
    for (const UGHurtCsv* row : cfg_UGHurt_data()) {
        const Claim state = row->mDamage > damage                  ? Claim::NotYet
                            : row->is_claimed(own_hunt().mAwState) ? Claim::Taken
                                                                   : Claim::Ready;
        std::vector<ItemCount> rewards = row->mReward;
        for (ItemCount& reward : rewards) reward.mCount *= factor;
        tiers.push_back(
            {.id = row->mWGrade,
             .title = format_text("公会总伤害 {0xffc93c%s/%s}",
                                  {damage_score.text(damage), damage_score.text(row->mDamage)}),
             .rewards = as_rewards(rewards),
             .state = state,
             .button = state == Claim::Taken ? get_game_text(46000045, "已领取") : get_game_text(46000042, "领取")});
        if (tiers.back().rewards.size() > 3) tiers.back().rewards.resize(3);
    }
    return tiers;
}

struct HuntAwardsLayout {
    static constexpr auto kLayout = "guild/UnionDunAward";
    List* list;
    Button* all;
    void bind(Binder& b) { b("list", list)("btn_all", all); }
};

class DunAward : public BaseTip {
public:
    DunAward() : ui_(load<HuntAwardsLayout>()) {
        tiers_.on_claim(JexMsgUnOPTExSend::kId, claim);
        ui_.all->on_click([this] {
            if (!claimable_) return show_pop_tips("暂时无奖励可获取");
            if (claiming_.begin(JexMsgUnOPTExSend::kId)) claim(kAllTiers);
        });
        listen(AWARD_GOT_UPDATE, [this] { updateView(); });
        listen(ACT_DOUBLE_UPDATE, [this] { updateView(); });
        updateView();
    }

private:
    static constexpr int32_t kAllTiers = -1;
    static void claim(int32_t tier) { sendBHOPTReq(MOPT_EX_MW_AWARD, GuildDamageReward{tier}); }

    void updateView() {
        std::vector<Tier> tiers = hunt_tiers();
        claimable_ = std::ranges::count(tiers, Claim::Ready, &Tier::state) > 0;
        ui_.all->set_grey(!claimable_);
        tiers_.show(std::move(tiers));
    }

    HuntAwardsLayout ui_;
    TierList tiers_{*ui_.list, TierList::Order::AsGiven};
    RequestButton claiming_{{ui_.all}};
    bool claimable_ = false;
};

}  // namespace

void createDungeonRankList() { open_guild_window<DungeonRankList>(GuildWindow::DamageRanks); }

void createDunAwardOrReport(HuntList vType) {
    if (vType == HuntList::Report) return open_guild_window<DunReport>(GuildWindow::AwardOrReport);
    open_guild_window<DunAward>(GuildWindow::AwardOrReport);
}
