#include "hall/fast_idle.h"

#include <algorithm>

#include "app/countdown.h"
#include "app/view.h"
#include "base/game_text.h"
#include "base/sums.h"
#include "common/hub/game_world.h"
#include "common/hub/hub.h"
#include "common/hub/new_day.h"
#include "common/hub/questions.h"
#include "common/hub/red_dot.h"
#include "common/kit/game_words.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/theme.h"
#include "net/message_node.h"
#include "protocol/idle_reward.h"
#include "purchase/haste.h"
#include "purchase/member_privilege.h"
#include "purchase/vip.h"
#include "tables/can_afford.h"
#include "tables/hall/ids.h"
#include "tables/module_rules.h"
#include "tables/player_tables.h"
#include "tables/purchase/ids.h"

namespace {

struct FastLayout {
    static constexpr auto kLayout = "hall/AutoGuaji";
    RichText* txt1;
    Label *timer, *num, *price, *caption;
    Button* use;
    Image* icon;
    void bind(Binder& b) {
        b("txt1", txt1)("timer", timer)("num", num);
        b("Button_8", use)("Button_8/Image_9", icon)("Button_8/Label_10", price)("Button_8/Label_11", caption);
    }
};

/// Today's uses, as the server has told them last.
struct FastIdles {
    int32_t remain = 0, most = 0;
    int32_t free = 0;  // by privilege, before all others
};
FastIdles& fast_idles() { return session().get<FastIdles>(); }
constexpr EventKey<> FAST_IDLES_TOLD{"FastIdlesTold"};

/// Its window may be closed by the time of the answer.
void take_fast_idles(int32_t remain, int32_t most, int32_t free) {
    fast_idles() = {std::max(remain, 0), std::max(most, 0), std::max(free, 0)};
    setRedDotState(RID_FAST_700001, remain == most);
    events().raise(FAST_IDLES_TOLD);
}

class QvFastGuaji : public BaseTip {
public:
    QvFastGuaji();

private:
    void count_down() const;
    void update_button();
    void press();

    FastLayout ui_;
    std::optional<ItemCount> cost_;
    RequestButton use_{{ui_.use}};  // a second use would cost a price that nobody has seen
};

QvFastGuaji::QvFastGuaji() : ui_(load<FastLayout>()) {
    ui_.txt1->set(
        read_game_words(get_game_text(1320, "借助命运女神的力量，立即获得{0x2BFF20120分钟}的挂机经验。(玩家经验除外)"),
                        theme_text("body")));
    count_down();
    listen(EVN_NEW_DAY, [this] { count_down(); });
    ui_.use->on_click([this] { press(); });
    listen(FAST_IDLES_TOLD, [this] { update_button(); });
    update_button();
    const auto ask = [] { JexSendMsgToS(FastMsgCSReq{}); };
    for (const auto* more : {&EVN_VIP_DATA, &EVN_MEM_PRIVILEGE}) listen(*more, ask);
    ask();
}

void QvFastGuaji::count_down() const {
    onTimerSchedule(ui_.timer, static_cast<double>(get_module_remain_refreshTime(SID_FASTGUAJI)));
}

void QvFastGuaji::update_button() {
    const auto [remain, most, free] = fast_idles();
    ui_.num->set_text(std::to_string(remain));
    const int32_t used = std::max(most - remain, 0);
    const bool privilege = used < free;
    const FastGuajiCsv* row = get_fast_guaji(privilege ? 1 : add_up_to_limit(used - free, 1));
    if (remain > 0 && !row) return;
    cost_ = remain > 0 && !row->getCost().empty() ? std::optional(row->getCost().front()) : std::nullopt;

    ui_.icon->set_visible(cost_.has_value());
    ui_.price->set_visible(cost_.has_value());
    if (cost_) {
        setRedDotState(RID_FAST_700001, false);  // it is only for free ones
        ui_.icon->set_picture(getItemIconByCfgID(cost_->mCfgID));
        ui_.price->set_text(std::to_string(cost_->mCount));
    }
    ui_.caption->set_text(remain <= 0 ? get_game_text(1321, "获取更多次数")
                          : cost_     ? get_game_text(1322, "使用")
                          : privilege ? format_text(get_game_text("Oth110", "特权免费%d次"), {free - used})
                                      : get_game_text(1323, "免费"));
}

void QvFastGuaji::press() {
    if (use_.waits()) return;
    if (fast_idles().remain <= 0) {
        onClose();
        get_main_ctrl().onGoToMoudle(SID_MIN_WANG);
    } else if (cost_ && !can_afford(*cost_)) {
        show_tips_pop(46000001, "道具不足");
    } else if (!cost_ || !is_hasty()) {
        use_.send(FastMsgCSUseReq{});
    }
}

}  // namespace

void showFastTip() { show_view(Layer::Main, make_node<QvFastGuaji>()); }
void add_fast_idle(MainCtrl& hub) {
    hub.add(SID_FASTGUAJI, [](const OpenRequest&) { showFastTip(); });
    hear_in_world([](QvMsgNode& world) {
        world.on([](const FastMsgSCResu& told) { take_fast_idles(told.mRemainNum, told.mMaxNum, told.mfreeN); });
        world.on([](const FastMsgSCUseResu& told) { take_fast_idles(told.mRemainNum, told.mMaxNum, told.mfreeN); });
    });
    keep_known(FastMsgCSReq{}, {.at_start = 0, .on_new_day = true});
}
