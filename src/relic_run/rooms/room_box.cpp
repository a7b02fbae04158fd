#include "relic_run/rooms/room_box.h"

#include "base/game_text.h"
#include "common/kit/toast.h"
#include "net/packet_mgr.h"
#include "relic_run/model/run.h"
#include "relic_run/rooms/handlers.h"
#include "tables/battle_copy.h"

std::string go_there_text() { return get_game_text(1905, "前往"); }
std::string go_on_text() { return get_game_text(1910, "继续前进"); }

void open_room_box(RunScreen& screen, RoomAt at, Owned<Node> box) {
    screen.open(std::move(box), RunScreen::kRoomDialog, [&screen, at] { touch_room(screen, at); });
}

void QvYJMsgBox::init_tips_base(const RoomBoxParts& parts, const std::string& button) {
    if (const JYFieldCsv* field = relic_run().progress().field_at(at_)) {
        parts.title->set_text(field->mFieldNm);
        parts.desc->set_text("        " + field->mFieldDes);
        parts.art->set_visible(!field->mFieldImg.empty());
        if (parts.art->visible()) parts.art->set_picture(field->get_floor_img());
    }
    parts.go->set_title(button);
    parts.go->on_click([this] { on_click_go(); });
}

int32_t QvYJMsgBox::field_id() const {
    const JYFieldCsv* field = relic_run().progress().field_at(at_);
    return field ? field->mFieldId : 0;
}

void QvYJMsgBox::enter_room(std::function<void()> then) {
    screen_.show_click_effect(at_, std::move(then));
    remove();
}

void QvYJMsgBox::pass_room() {
    relic_run().ntf_server_field_pass(at_);
    remove();
}

void QvYJMsgBox::await_result(std::function<void(bool granted)> answered) {
    listen(EVN_MSG_758, [this, answered = std::move(answered)](const RoomResultNews& news) {
        if (news.at != at_) return;
        answered(news.mRltOP == 0);
        if (news.mRltOP != 0) {
            show_tips_pop(3023, "操作失败, 请重新选择(" + std::to_string(news.mRltOP) + ")");
            return;
        }
        pass_room();
    });
}

namespace {

struct PlainBoxLayout {
    static constexpr auto kLayout = "relic_run/YJiMsgBox";
    RoomBoxParts box;
    void bind(Binder& b) { box.bind(b); }
};

class PlainRoomBox : public QvYJMsgBox {
public:
    PlainRoomBox(RunScreen& screen, RoomAt at, std::function<void()> entered)
        : QvYJMsgBox(screen, at), entered_(std::move(entered)) {
        init_tips_base(load<PlainBoxLayout>().box, go_there_text());
    }

protected:
    void on_click_go() override { enter_room(entered_); }

    std::function<void()> entered_;
};

class QvYJMsgBAT : public PlainRoomBox {
public:
    QvYJMsgBAT(RunScreen& screen, RoomAt at)
        : PlainRoomBox(screen, at, [&screen, at] {
              relic_run().change_open_to_run(at);
              screen.create_battle_scn(at);
          }) {}

private:
    void on_click_go() override {
        const RunProgress& progress = relic_run().progress();
        const JYFieldCsv* field = progress.field_at(at_);
        const CopyBatCsv* copy = field ? field->get_field_copy_cfg() : nullptr;
        if (!copy) return give_up(get_game_text(3007, "异界遗迹进入失败"));
        if (!copy->get_data_scene())
            return give_up(get_game_text(3020, "副本(异界遗迹)场景配置异常, 无法进入副本战斗"));
        if (!relic_run().has_cards()) {
            JexSendMsgToS(QvYJCSCrdPol{});
            return show_pop_tips(get_game_text(1005, "正在获取，请稍后..."));
        }
        if (progress.get_room_option(at_) == YJI_OP_OPEN) return enter_room(entered_);
        entered_();  // once more, after a defeat: the sword stands there already
        remove();
    }

    void give_up(const std::string& why) {
        show_pop_tips(why);
        events().raise(EVN_CNY_ENTRY, true);
        remove();
    }
};

}  // namespace

void create_yj_plain_box(RunScreen& screen, RoomAt at, std::function<void()> entered) {
    open_room_box(screen, at, make_node<PlainRoomBox>(screen, at, std::move(entered)));
}

void create_yj_evn_battle(RunScreen& screen, RoomAt at) {
    open_room_box(screen, at, make_node<QvYJMsgBAT>(screen, at));
}
