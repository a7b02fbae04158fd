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
#include "protocol/idle_reward.h"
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

class QvFastGuaji : public BaseTip {
public:
    QvFastGuaji();

private:
    void count_down() const;
    void take(int32_t remain, int32_t most, int32_t free);
    void update_button();
    void press();

    FastLayout ui_;
    int32_t remain_ = 0, most_ = 0, free_ = 0;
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
    on_message(*this, [this](const FastMsgSCResu& now) { take(now.mRemainNum, now.mMaxNum, now.mfreeN); });
    on_message(*this, [this](const FastMsgSCUseResu& now) { take(now.mRemainNum, now.mMaxNum, now.mfreeN); });
    update_button();
    const auto ask = [] { JexSendMsgToS(FastMsgCSReq{}); };
    for (const auto* more : {&EVN_VIP_DATA, &EVN_MEM_PRIVILEGE}) listen(*more, ask);
    ask();
}

void QvFastGuaji::count_down() const {
    onTimerSchedule(ui_.timer, static_cast<double>(get_module_remain_refreshTime(SID_FASTGUAJI)));
}

void QvFastGuaji::take(int32_t remain, int32_t most, int32_t free) {
    remain_ = std::max(remain, 0), most_ = std::max(most, 0), free_ = std::max(free, 0);
    update_button();
}

void QvFastGuaji::update_button() {
    ui_.num->set_text(std::to_string(remain_));
    const int32_t used = std::max(most_ - remain_, 0);
    const bool privilege = used < free_;
    const FastGuajiCsv* row = get_fast_guaji(privilege ? 1 : add_up_to_limit(used - free_, 1));
    if (remain_ > 0 && !row) return;
    cost_ = remain_ > 0 && !row->getCost().empty() ? std::optional(row->getCost().front()) : std::nullopt;

    ui_.icon->set_visible(cost_.has_value());
    ui_.price->set_visible(cost_.has_value());
    if (cost_ || (remain_ <= 0 && most_ > 0)) setRedDotState(RID_FAST_700001, false);  // it is only for free ones
    if (cost_) {
        ui_.icon->set_picture(getItemIconByCfgID(cost_->mCfgID));
        ui_.price->set_text(std::to_string(cost_->mCount));
    }
    ui_.caption->set_text(remain_ <= 0 ? get_game_text(1321, "获取更多次数")
                          : cost_      ? get_game_text(1322, "使用")
                          : privilege  ? format_text(get_game_text("Oth110", "特权免费%d次"), {free_ - used})
                                       : get_game_text(1323, "免费"));
}

void QvFastGuaji::press() {
    if (use_.waits()) return;
    if (remain_ <= 0) {
        onClose();
        get_main_ctrl().onGoToMoudle(SID_MIN_WANG);
    } else if (cost_ && !can_afford(*cost_)) {
        show_tips_pop(46000001, "道具不足");
    } else {
        use_.send(FastMsgCSUseReq{});
    }
}

}  // namespace

void showFastTip() { show_view(Layer::Main, make_node<QvFastGuaji>()); }
void add_fast_idle(MainCtrl& hub) {
    hub.add(SID_FASTGUAJI, [](const OpenRequest&) { showFastTip(); });
    keep_known(FastMsgCSReq{}, {.at_start = 0, .on_new_day = true});
}
