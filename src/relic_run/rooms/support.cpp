#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/hero_cell.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "hero/details.h"
#include "relic_run/model/run.h"
#include "relic_run/rooms/room_box.h"

namespace {

struct SquadSlot {
    Widget* pick;
    Image *light, *tick;
    HeroNode* hero;
    Label *name, *power;
    Button* detail;
    void bind(Binder& b) {
        b("sel", pick)("bkg", light)("flag", tick)("icn", hero)("name", name)("power", power)("detail", detail);
    }
};

struct SquadLayout {
    static constexpr auto kLayout = "relic_run/YJiHelpCrd";
    RoomBoxParts box;
    std::array<SquadSlot, 4> slots;
    void bind(Binder& b) { box.bind(b), b("item{n}", slots); }
};

/// Up to four heroes, of whom one comes along for the rest of the run.
class QvYJMsgHelp : public QvYJMsgBox {
public:
    QvYJMsgHelp(RunScreen& screen, RoomAt at);

private:
    void fill(const SquadSlot& slot, const QvYJCardCFG& card);
    void on_click_go() override;

    SquadLayout ui_;
    std::optional<int64_t> picked_;
    RequestButton go_{{ui_.box.go}};
};

QvYJMsgHelp::QvYJMsgHelp(RunScreen& screen, RoomAt at) : QvYJMsgBox(screen, at), ui_(load<SquadLayout>()) {
    init_tips_base(ui_.box, get_game_text(1013, "确定"));
    const std::vector<QvYJCardCFG>& squad = relic_run().get_all_help_crds();
    for (size_t place = 0; place < ui_.slots.size(); ++place) {
        ui_.slots[place].hero->clear();
        if (place < squad.size()) fill(ui_.slots[place], squad[place]);
    }
    ui_.box.go->set_grey(true);
    go_.resume(QvYJCSEvent::kId);
    await_result([](bool) {});
}

void QvYJMsgHelp::fill(const SquadSlot& slot, const QvYJCardCFG& card) {
    const std::optional<QvBagHERO> unit = card.build_bag_hero();
    slot.hero->updateView(card.shown());
    slot.name->set_text(card.get_yj_crd_title());
    slot.power->set_text(get_num_show_by_type(unit ? unit->growth_power() : 0, NUM_SHOW_TYPE4));
    slot.detail->set_visible(true);
    slot.detail->on_click([hero = card.shown()] { showHeroDetail(hero); });
    slot.pick->on_click([this, &slot, id = card.mCardID] {
        picked_ = id;
        ui_.box.go->set_grey(false);
        for (const SquadSlot& other : ui_.slots) {
            other.light->set_visible(&other == &slot);
            other.tick->set_visible(&other == &slot);
        }
    });
}

void QvYJMsgHelp::on_click_go() {
    if (picked_) {
        go_.send(QvYJCSEvent{field_id(), YIJ_EVN_HELP, static_cast<int32_t>(*picked_)});
    } else {
        show_tips_pop(3215, "请选择参加支援小队的队员");
    }
}

}  // namespace

void create_yj_delay_help(RunScreen& screen, RoomAt at) {
    open_room_box(screen, at, make_node<QvYJMsgHelp>(screen, at));
}
