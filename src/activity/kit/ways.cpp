#include "activity/kit/ways.h"

#include <algorithm>

#include "app/view.h"
#include "common/hub/hub.h"
#include "common/kit/names.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/list.h"
#include "tables/activity/ids.h"
#include "tables/special_items.h"
#include "tables/tasks/ids.h"

namespace {

struct CoinWay {
    const char* name;
    int32_t sysID;
    const char* text;
};

struct CoinWays {
    int32_t activity, itemID;
    const char *title, *tipStr;
    CoinWay wayTbl[2];
};

constexpr CoinWays ActCoinGetWayProp[] = {
    {ACT_XUNS_ID,
     102100,
     "巡视令获取",
     "通关下列途径获取巡视令，兑换海量奖励。",
     {{"购买礼包", ACT_XUNS_GIFT_ID, "购买巡视礼包,获得海量巡视令"},
      {"完成日常任务", SID_TASK_ID, "提高活跃,领取巡视令奖励"}}},
    {ACT_YJXB_ID,
     ITEM_ACTCOIN1,
     "遗迹秘匙获取",
     "通关下列途径获取遗迹秘匙，兑换海量奖励。",
     {{"购买礼包", ACT_YJTH_ID, "购买探险礼包，获取海量遗迹秘匙"},
      {"完成日常任务", SID_TASK_ID, "完成活跃奖励，领取遗迹秘匙"}}},
};

struct CoinWayRow {
    static constexpr auto kTemplate = "item";
    Label *name, *text;
    Button* go;
    void bind(Binder& b) { b("Label_name", name)("Label_text", text)("Button_go", go); }
};

struct CoinWaysLayout {
    static constexpr auto kLayout = "activity/ActXunShiGetUI";
    Image* icon;
    Label *title, *tip;
    List* ways;
    void bind(Binder& b) {
        b("icon", icon)("txt_title", title)("Label_tip", tip)("ListView_1", ways).row<CoinWayRow>();
    }
};

class ActXunShiWayView : public BaseTip {
public:
    explicit ActXunShiWayView(int32_t activity) {
        const auto ui = load<CoinWaysLayout>();
        const CoinWays* coin = std::ranges::find(ActCoinGetWayProp, activity, &CoinWays::activity);
        if (coin == std::end(ActCoinGetWayProp)) return;
        ui.icon->set_picture(getItemIconByCfgID(coin->itemID));
        ui.title->set_text(coin->title);
        ui.tip->set_text(coin->tipStr);
        for (const CoinWay& way : coin->wayTbl) {
            const CoinWayRow& row = ui.ways->add_row<CoinWayRow>();
            row.name->set_text(way.name);
            row.text->set_text(way.text);
            row.go->on_click([this, system = way.sysID] {
                if (system == SID_TASK_ID) {
                    get_main_ctrl().onGoToMoudle(system);
                } else {
                    get_main_ctrl().open_window(system);
                }
                onClose();
            });
        }
    }
};

}  // namespace

void createActXunShiWayView(int32_t activity) { open_one<ActXunShiWayView>(activity); }
