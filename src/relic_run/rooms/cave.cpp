#include "base/game_text.h"
#include "common/kit/request_button.h"
#include "common/kit/toast.h"
#include "relic_run/model/run.h"
#include "relic_run/rooms/room_box.h"

namespace {

constexpr size_t SEL_ITEM_COUNT = 3;

struct CaveOption {
    Widget* slot;
    Image* ground;
    Label* words;
    void bind(Binder& b) { b.self(slot)("bkg", ground)("option", words); }
};

struct CaveLayout {
    static constexpr auto kLayout = "relic_run/YJiBoxCave";
    RoomBoxParts box;
    std::array<CaveOption, SEL_ITEM_COUNT> options;
    void bind(Binder& b) { box.bind(b), b("Item{n}", options); }
};

/// What the player finds in a cave, and up to three things that he may do about it.
class QvYJCaveDetail : public QvYJMsgBox {
public:
    QvYJCaveDetail(RunScreen& screen, RoomAt at);

private:
    void select(size_t slot);
    void on_click_go() override;

    CaveLayout ui_;
    std::vector<const YJCavTogCsv*> options_;
    size_t mCurSel = SEL_ITEM_COUNT;  // none
    const YJCavTogCsv* sent_ = nullptr;
    RequestButton go_{{ui_.box.go}};
};

QvYJCaveDetail::QvYJCaveDetail(RunScreen& screen, RoomAt at) : QvYJMsgBox(screen, at), ui_(load<CaveLayout>()) {
    init_tips_base(ui_.box, go_on_text());
    const JYCaveCsv* cave = get_cave_yj_data(relic_run().cave());
    ui_.box.desc->set_text(cave ? cave->mCaveDes : get_game_text(3022, "神秘山洞"));
    if (cave) options_ = cave->get_cave_toggles();
    for (size_t slot = 0; slot < SEL_ITEM_COUNT && slot < options_.size(); ++slot) {
        ui_.options[slot].words->set_text(options_[slot]->mTogDes);
        ui_.options[slot].slot->on_click([this, slot] {
            if (!go_.waits()) select(slot);
        });
    }
    go_.resume(QvYJCSEvent::kId);
    if (!go_.waits()) select(0);
    await_result([this](bool granted) {
        if (granted && sent_ && !sent_->mTogTip.empty()) show_pop_tips(sent_->mTogTip);
    });
}

void QvYJCaveDetail::select(size_t slot) {
    mCurSel = slot;
    for (const CaveOption& option : ui_.options) {
        const bool chosen = &option == &ui_.options[slot];
        option.ground->set_picture(chosen ? "batCnvey/YJ_lvS.png" : "batCnvey/YJ_huiS.png");
        option.words->set_color(chosen ? Color{29, 186, 29} : Color{174, 154, 105});
    }
}

void QvYJCaveDetail::on_click_go() {
    if (mCurSel >= options_.size()) return;
    const YJCavTogCsv* chosen = options_[mCurSel];
    if (go_.send(QvYJCSEvent{field_id(), YIJ_EVN_CAVE, chosen->mTogId})) sent_ = chosen;
}

}  // namespace

void create_yj_cave_detail(RunScreen& screen, RoomAt at) {
    open_room_box(screen, at, make_node<QvYJCaveDetail>(screen, at));
}
