#pragma once

#include <functional>

#include "battle/course/start_request.h"
#include "engine/layout.h"
#include "player/level_skip.h"

class Button;
class Label;

/// The campaign's buttons to fight the next stage, and to skip a few by whoever has outgrown them.
struct MainStartButtons {
    Button *btnStart, *btnGo, *btnJump;  // the second lies over the first while a skip is offered
    Label* JupLvTx;
    Node* circleNode;
    void bind(Binder& b) {
        b("btnStart", btnStart)("btnGo", btnGo)("btnJump", btnJump)("JupLvTx", JupLvTx)("circleNode", circleNode);
    }
};

/// Asks the server for the next battle of the main stage. It begins only when the server agrees.
class MainStart {
public:
    MainStart(const MainStartButtons& buttons, std::function<void(const BatMsgSCStart&)> begin);

    void ref_main_jump_inf();  // the player's power, his stage or the day is another one
    const LevelSkip& get_jump_inf() const { return mJmpInf; }
    void click_battle_start(bool bGo);         // `bGo`: also while a skip is offered
    void show_circle() { sent_here_ = true; }  // a hand points at the start until he goes on
    void update_circle() const;                // as it does for newcomers whom nobody else shows around

private:
    void send_msg_main_start(bool again = false);
    void send_msg_main_jump();
    bool waits() const { return start_.waits() || stage_.waits() || jump_.waits(); }
    void ask_for_stage();

    MainStartButtons ui_;
    std::function<void(const BatMsgSCStart&)> begin_;
    LevelSkip mJmpInf;
    bool sent_here_ = false;
    BattleStartRequest start_{{ui_.btnStart, ui_.btnGo}, TouchLock::Battle};
    RequestButton stage_{{ui_.btnStart, ui_.btnGo}, TouchLock::Battle};
    RequestButton jump_{{ui_.btnJump}, TouchLock::Battle};
    Subscription silence_;  // of who is asked for the stage
};
