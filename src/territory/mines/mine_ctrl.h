#pragma once

#include "base/event.h"
#include "base/owner.h"
#include "common/kit/request_button.h"
#include "territory/mines/mine_model.h"

struct JxDispatchMinerMsgAck;

/// The town's mine: it hears the server for as long as the world lives, and opens its window once all is known.
class MineCtrl {
public:
    const MineModel& model() const { return model_; }
    bool is_at_top() const;
    bool can_upgrade() const;  // there is a next level, and the player has all that it costs

    /// Asks which mines are held, and for the miners; the window opens with that answer.
    void createMineUI();
    void removeMineUI();

    void sendMineInitMsg() const;
    void count_coins();  // a miner has come home

    void init_mine_proxy(Node& world);

private:
    void take(const JexMineInitResult& all);
    void take(const JexMineCoinResult& collected);
    void take(const JexMinerBackResult& recalled);
    void take(const JexMineUpResult& raised);
    void take(const JxDispatchMinerMsgAck& sent);

    MineModel model_;
    Weak<Node> mUiMine;
    RequestButton opening_{{}, TouchLock::Battle};
};
inline MineCtrl& get_ctrl_mine() { return session().get<MineCtrl>(); }

struct MineChange {
    bool by_lift = false;  // miners have moved from one mine to another
};
inline constexpr EventKey<MineChange> EVN_MINE_CHANGED{"MineChanged"};

Owned<Node> make_mine_window();
