#include "relic_run/rooms/run_boxes.h"

#include "app/countdown.h"
#include "base/game_text.h"
#include "base/times.h"
#include "common/kit/names.h"
#include "common/kit/toast.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "player/bag_update.h"
#include "relic_run/model/run.h"

namespace {

struct OverLayout {
    static constexpr auto kLayout = "relic_run/YJiBoxOver";
    Label* clock;
    Button* go;
    void bind(Binder& b) { b("desc3", clock)("btnGO", go); }
};

class QvYJOver : public BaseTip {
public:
    QvYJOver() {
        const auto ui = load<OverLayout>();
        set_name("YiJOver");
        count_down(*ui.clock, {.end = relic_run().resets_at(), .words = to_hh_mm_ss});
        ui.go->on_click([this] { onClose(); });
    }
};

struct ReviveLayout {
    static constexpr auto kLayout = "relic_run/YJiBoxTicket";
    Label *title, *desc, *tickets, *free, *spent;
    Image* ticket;
    Button *go, *no;
    void bind(Binder& b) {
        b("txt_title", title)("desc", desc)("items/counts", tickets)("items/icon", ticket)("freen/counts", free);
        b("btnGO", go)("btnNo", no)("spent", spent);
    }
};

class QvYJLifeBack : public BaseTip {
public:
    QvYJLifeBack();

private:
    static bool can_pay() { return get_yj_tick_count() > 0 || relic_run().free_revives() > 0; }
    void updateView();
    void revive();

    ReviveLayout ui_;
};

QvYJLifeBack::QvYJLifeBack() : ui_(load<ReviveLayout>()) {
    ui_.title->set_text(get_game_text(3013, "异界遗迹"));
    ui_.desc->set_text("        " + get_game_text(3014, "消耗一张门票让城堡得以修复，并额外提供10%的坚固度"));
    ui_.ticket->set_picture(getItemIconByCfgID(yj_ticket_item()));
    ui_.go->on_click([this] { revive(); });
    ui_.no->on_click([this] { onClose(); });
    listen(BAG_UPDATE, [this] { updateView(); });
    updateView();
}

void QvYJLifeBack::updateView() {
    ui_.tickets->set_text(std::to_string(get_yj_tick_count()));
    ui_.free->set_text(std::to_string(relic_run().free_revives()));
    ui_.spent->set_text(relic_run().free_revives() > 0 ? "本次免费，不消耗门票" : can_pay() ? "本次消耗1张门票" : "");
    ui_.go->set_grey(!can_pay() || !relic_run().castle().is_castle_die());
}

void QvYJLifeBack::revive() {
    if (!relic_run().castle().is_castle_die()) {
        show_tips_pop(3015, "您暂时没有必要修复城堡");
    } else if (!can_pay()) {
        show_tips_pop(3016, "您没有足够的异界遗迹门票");
    } else {
        relic_run().revive();
        remove();
    }
}

}  // namespace

Owned<Node> make_yj_over_box() { return make_node<QvYJOver>(); }

void create_yj_life_back(RunScreen& screen, std::function<void()> again) {
    screen.open(make_node<QvYJLifeBack>(), RunScreen::kRoomDialog, std::move(again));
}
