#pragma once

#include "app/view.h"
#include "battle/course/battle_arg.h"
#include "battle/course/battle_host.h"
#include "player/battle_team.h"

class BattleCourse;
class BattleStartRequest;
class BattleWorld;
struct BattleResultSheet;

/// Called once: when the result may show, or when the scene goes without one. BATTLE_RESULT_ERR: the player has left.
using BattleEndCall = std::function<void(BattleOutcome result, const QvBatArg& battle, BattleCourse& scene)>;

enum class BattlePhase {
    Preparing,  // the player sets his units up; he may have asked the server
    Accepted,   // the server has given its number; the world still stands, also before a replay
    Running,
    Finished,  // decided and reported; the field plays out
    Cleared,   // the world has told its last
    Gone,
};

/// What every battle goes through, whatever its scene looks like. A scene derives from it, and gets its world, the
/// server's permission, the report of its end, the result screen and a tear-down that leaves nothing behind:
///
///     ask_to_start(request_);           // then `on_accepted`: prepare the world, and
///     start_world();                    // `on_world_event` until the end; then it removes itself
class BattleCourse : public QVBaseUI {
public:
    BattlePhase phase() const { return phase_; }
    const QvBatArg& get_battle_arg() const { return arg_; }
    const BattleTally& tally() const { return tally_; }
    /// The world that this scene has made; none when it has gone. Its event callback is the course's own.
    BattleWorld* get_cpp_world() const;

    /// The server has agreed, and the team is the one for this kind from now on. False where it meant another kind.
    bool apply_msg_3002(const BatMsgSCStart& reply);

    /// It stands for as long as anybody holds what this gives: a window, a question, the guide.
    [[nodiscard]] Subscription hold_still() const;

    // What the pause overlay asks
    virtual void leave_battle();
    virtual bool replay_battle() = 0;  // false, with a word why, where it doesn't

    /// Ends it at once, in whatever phase: the server and the caller hear of it.
    void destroy_battle_model();

    void onCleanup() override;

protected:
    /// An earlier scene with a world of this name ends. The end callback is dropped when the host has gone.
    BattleCourse(QvBatArg battle, std::string world, BattleHost* host, BattleEndCall on_end);

    QvBatArg& battle_arg() { return arg_; }
    BattleHost& host() const;  // where there is none, one that agrees to everything

    /// Sends the line-up and asks for the battle.
    void ask_to_start(BattleStartRequest& request);
    /// Edits the formation that fights. Where there is none the scene says by itself who does.
    virtual void change_team(const TeamEdit&) {}
    virtual void on_accepted() {}
    /// What its arguments say of the fight. The scene adds what it knows, and prepares the world with that.
    WorldSetup world_setup();
    /// False where the player is no longer in the game.
    bool start_world();
    /// For a replay: the same battle with the same number, back before its start.
    void restart_world();

    /// After the course has done its part and before the host hears of it. A scene may `IgnoreEnd`.
    virtual void on_world_event(const BattleNews& news) = 0;
    /// The tally is complete; the server hasn't been told yet.
    virtual void on_decided() {}
    virtual void describe_result(BattleResultSheet&) {}
    virtual void on_cleared() { exit_battle(); }

    /// The player goes back before the start: the caller hears of it now, and the scene goes with the next tick.
    void back_out();
    void exit_battle();  // with the next tick

private:
    void hear(const BattleNews& news);
    void take_records();
    void finish(BattleOutcome result, const BattleTotals& totals);
    std::optional<BattleResultSheet> make_sheet(const BattleOverArg& over);
    void played_out();
    void run_end_callback();

    QvBatArg arg_;
    std::string mNameBAT;
    BattleWorld* world_ = nullptr;
    BattleHost* mQvCall;
    std::weak_ptr<void> host_life_;
    BattleEndCall mCallEnd;
    BattlePhase phase_ = BattlePhase::Preparing;
    BattleTally tally_;
    bool mbLeave = false;
    Subscription question_;  // holds it while a box or the guide wants the player
};

/// Whether the player prepares or fights a battle of another kind.
bool is_other_battle_open(int32_t kind);
