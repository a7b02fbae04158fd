#include "common/hall_needs.h"

#include "common/unlock_tip.h"

namespace {

HallNeeds::Call soon(const char* name) {
    return [name] { show_coming_soon(name); };
}
bool no() { return false; }
void nothing() {}

}  // namespace

HallNeeds::HallNeeds()
    : create_GMView(soon("GM面板")),
      create_supertq_view(soon("超级特权")),
      create_tqmonth_view(soon("特权订阅")),
      create_yjcard_view(soon("终身特权")),
      create_view_daily_pay(soon("每日累充")),
      createMRJXGiftView(soon("每日精选")),
      is_chzhu_open(no),
      is_milicn_join_city_menu(no),
      checkLimitGiftViewIsOpen(no),
      updateActData(nothing),
      updateFuLiData(nothing),
      updateGiftData(nothing) {}
