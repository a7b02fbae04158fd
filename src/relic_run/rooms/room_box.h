#pragma once

#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "relic_run/run_screen.h"

/// The widgets that the layout of every room dialog has.
struct RoomBoxParts {
    Label *title, *desc;
    Image* art;
    Button* go;
    void bind(Binder& b) { b("txt_title", title)("desc", desc)("art", art)("btnGO", go); }
};

/// A room's dialog: its name, its story and one button. A touch outside closes it and sends nothing.
class QvYJMsgBox : public BaseTip {
protected:
    QvYJMsgBox(RunScreen& screen, RoomAt at) : screen_(screen), at_(at) {}

    void init_tips_base(const RoomBoxParts& parts, const std::string& button);
    virtual void on_click_go() = 0;

    /// The dialog goes and the sword falls; `then` outlives the dialog.
    void enter_room(std::function<void()> then);
    void pass_room();
    /// For a room in which the player chooses: the server's yes passes it and closes the dialog, its no is told.
    /// `answered` hears of both, and of this room only.
    void await_result(std::function<void(bool granted)> answered);
    int32_t field_id() const;

    RunScreen& screen_;
    const RoomAt at_;
};

/// Its room is touched anew after a break.
void open_room_box(RunScreen& screen, RoomAt at, Owned<Node> box);

std::string go_there_text();  // on the button of a room that isn't chosen yet
std::string go_on_text();

// The dialogs of each kind of room; handlers.h says which is due when.
/// One that only asks whether to go there.
void create_yj_plain_box(RunScreen& screen, RoomAt at, std::function<void()> entered);
void create_yj_evn_battle(RunScreen& screen, RoomAt at);
void create_yj_cave_detail(RunScreen& screen, RoomAt at);
void create_yj_delay_help(RunScreen& screen, RoomAt at);
