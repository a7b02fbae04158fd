// What the guild gives: its level's daily reward, and the chests that members share.

#include <algorithm>

#include "base/format.h"
#include "base/times.h"
#include "common/cells/claim_button.h"
#include "common/cells/reward_row.h"
#include "common/kit/fill_list.h"
#include "common/kit/text_entry.h"
#include "common/kit/toast.h"
#include "guild/events.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/windows.h"
#include "player/events.h"
#include "player/guild_chests.h"
#include "tables/error_text.h"

namespace {

struct GuildGiftRow {
    static constexpr auto kTemplate = "gift_row";
    Image* picture;
    Label *title, *time;
    RewardRow* rewards;
    ClaimButton* claim;
    void bind(Binder& b) {
        b("Image_gift", picture)("Label_title", title)("Label_time", time)("rewards", rewards)("Button_get", claim);
    }

    void show_daily() {
        const auto& guild = union_model().getUnionData();
        const UnionCsvLevel* level = guild ? get_unionLv_data(guild->uLv) : nullptr;
        picture->set_picture("union/daily.png");
        title->set_text(format_text("%d级公会每日福利", {guild ? guild->uLv : 1}));
        time->set_text("每天4点刷新");
        rewards->show(level ? level->mDailyReward : std::vector<ItemCount>{});
        claim->show(union_model().getUDAState() ? Claim::Ready : Claim::Taken);
        claim->on_claim(JexMsgUnOPTExSend::kId, [] { sendBHOPTReq(MOPT_EX_DAILY, GuildDaily{}); });
    }

    void show(const KaoBxInf& chest) {
        std::vector<ItemCount> things;
        for (const auto& [item, count] : chest.mItms) things.push_back({item, count});
        title->set_text(plain_line(chest.mNickfrm) + " 分享的宝箱");
        rewards->show(things);
        claim->claims_by(MsgCSKaoSHGet{own_guild_id(), chest.mLogicId});
        show_time(chest);
        time->every(
            1, [this, chest](double) { show_time(chest); }, "expiry");
    }

    void show_time(const KaoBxInf& chest) {
        const int64_t now = get_local_time();
        const bool gone = is_out_expired(chest, now);
        picture->set_picture(gone ? "union/box_open.png" : "union/box.png");
        time->set_text(get_left_times(chest, now));
        claim->show(gone ? Claim::Taken : Claim::Ready, get_sta_tips(chest, now));
    }
};

struct GuildRewardsLayout {
    static constexpr auto kLayout = "guild/UnionRewards";
    List* list;
    Node* foot;
    Button* clear;
    void bind(Binder& b) { b("foot", foot)("btn_clear", clear)("list", list).row<GuildGiftRow>(); }
};

class GuildRewards : public BaseTip {
public:
    GuildRewards() : ui_(load<GuildRewardsLayout>()) {
        listen(AWARD_GOT_UPDATE, [this] { updateView(); });
        listen(EVN_GUILD_KAO, [this] { updateView(); });
        on_message(*this, [](const MsgSCKaoSHGet& reply) {
            if (reply.mCodes == 0) return;
            if (const auto why = error_text(MsgSCKaoSHGet::kId, reply.mCodes)) show_pop_tips(*why);
            JexSendMsgToS(MsgCSKaoSHInit{own_guild_id()});  // another device may have been first
        });
        ui_.clear->on_click([] { JexSendMsgToS(MsgCSKaoSHInit{own_guild_id(), GUILD_CHESTS_CLEAR}); });
        updateView();
        JexSendMsgToS(MsgCSKaoSHInit{own_guild_id()});
    }

private:
    void updateView() {
        std::vector<KaoBxInf> chests = guild_chests().chests;
        const auto gone = std::ranges::stable_partition(
            chests, [](const KaoBxInf& chest) { return !is_out_expired(chest, get_local_time()); });
        ui_.foot->set_visible(!gone.empty());
        fill_list(*ui_.list, chests.size() + 1, [&list = *ui_.list, chests](size_t place) {
            GuildGiftRow& row = row_at<GuildGiftRow>(list, place);
            if (place == 0) {
                row.show_daily();
            } else {
                row.show(chests[place - 1]);
            }
        });
    }

    GuildRewardsLayout ui_;
};

}  // namespace

void create_view_kao_shang() { open_guild_window<GuildRewards>(GuildWindow::Rewards); }
