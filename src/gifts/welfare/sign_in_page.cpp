#include "base/game_text.h"
#include "common/cells/claim_button.h"
#include "common/cells/item_cell.h"
#include "common/hub/hub.h"
#include "common/kit/fill_list.h"
#include "engine/layout.h"
#include "gifts/welfare/pages.h"
#include "gifts/welfare/state.h"
#include "player/popups.h"
#include "protocol/welfare.h"
#include "tables/activity/welfare.h"
#include "tables/gifts/ids.h"

namespace {

/// Days before today look claimed: the server tells of no missed ones.
NodeState look_of_day(int32_t day, const SignInData& today) {
    if (day != today.mDay) return day < today.mDay ? NS_GOT : NS_NORMAL;
    return today.mTimes == 0 ? NS_NORMAL : today.mTimes == 1 ? NS_AGIN : NS_GOT;
}

struct SignInDay {
    static constexpr auto kTemplate = "day";
    ItemNode* reward;
    Label* number;
    void bind(Binder& b) { b("reward", reward)("number", number); }

    void show(int32_t month, int32_t day, const SignInData& today) const {
        number->set_text(format_game_text(1614, "第%d天", {day}));
        const ActCsvSignIn* row = get_sign_in_data(month, day);
        if (!row || row->mReward.empty()) return reward->clear();
        reward->updateView({row->mReward.front().mCfgID, row->mReward.front().mCount});
        reward->isCanClick(true);
        reward->showKuang(day == today.mDay);
        reward->showNodeState(look_of_day(day, today));
    }
};

struct SignInLayout {
    static constexpr auto kLayout = "welfare/SignIn";
    List* days;
    ClaimButton* sign;
    void bind(Binder& b) { b("Button_sign", sign)("ListView_1", days).row<SignInDay>(); }
};

class SignInView : public BaseNode {
public:
    SignInView() : ui_(load<SignInLayout>()) {
        ui_.sign->claims_by(JexMsgActSignInGetMsg{});
        ui_.sign->on_go([] {
            const auto top_up = [] { get_main_ctrl().onGoToMoudle(G_XLLB_SYS_ID); };
            popups().openTipBox({.text = get_game_text(2001, "当天充值任意金额可额外获得一次签到奖励，是否前往充值"),
                                 .buttons = {{.on_click = top_up}, {}}});
        });
        listen(EVN_WELFARE, [this](const int32_t& page) {
            if (page == F_SIGN_ID) updateView();
        });
        ui_.sign->show(Claim::Ready, get_game_text(1916, "签到"));
        updateView();
    }

private:
    void updateView() {
        constexpr size_t kDaysInRow = 5;
        if (!welfare().getSignInData()) return;
        const SignInData today = *welfare().getSignInData();
        if (count_sign_in_days(today.mMonth) > 0) month_ = today.mMonth;
        const auto show_day = [this, today](size_t place) {
            const auto day = static_cast<int32_t>(place + 1);
            row_at<SignInDay>(*ui_.days, place).show(month_, day, today);
            if (day == today.mDay && !std::exchange(today_seen_, true)) ui_.days->jump_to(day - 1, 1);
        };
        fill_list(*ui_.days, static_cast<size_t>(count_sign_in_days(month_)), show_day, 0.02, kDaysInRow);

        if (today.mTimes >= 2) return ui_.sign->show(Claim::Taken);
        if (today.mTimes <= 0) return ui_.sign->show(Claim::Ready, get_game_text(1916, "签到"));
        ui_.sign->show(today.mMaxTimes == 1 ? Claim::Go : Claim::Ready, get_game_text(1917, "再领一次"));
    }

    SignInLayout ui_;
    int32_t month_ = 0;  // the last one that the table knows
    bool today_seen_ = false;
};

}  // namespace

Owned<Node> make_sign_in_page() { return make_node<SignInView>(); }
