// The real scene of a main stage, from the step to the filled vertex buffers. It takes the whole session for itself, so
// its figures' names make them the last ones.

#include <algorithm>

#include "app/root_node.h"
#include "battle/world/world.h"
#include "bench.h"
#include "content.h"
#include "crowd.h"
#include "device/settings.h"
#include "engine/node_tree.h"
#include "engine/picture.h"
#include "engine/stage.h"
#include "net/connection.h"
#include "plain_work.h"
#include "standin/server.h"
#include "tests/device/test_storage.h"
#include "tests/hands/gate.h"
#include "tests/hands/hands.h"

namespace {

/// 40 against 150 at double speed, for as long as it is asked for frames.
class CrowdedStage {
public:
    CrowdedStage() {
        use_game_content();
        renew_session();
        stage_.root().add(make_node<DORoruSCN>(stage_.frame()));
        hands::set_up_game(servers_);
        hands::pass_gate(servers_);
        hands::await_hall();
        LCSetUserCfgInt("FastMode", 1);
        LCSetUserCfgBool("AutoSkl", true);
        hands::tap("btnStart");
        hands::wait_for("btnPause");
        for (int i = 0; i < 300 || !pictures_ready(); ++i) frame();
    }
    ~CrowdedStage() {
        stage_.root().remove_children();
        NodeTree::end_frame();
        renew_session();
    }

    /// Gives its draw calls.
    int frame(int times = 1) {
        Battle& battle = GetBattleWorld("batMain")->sim();
        battle.setup.kind = BAT_KND_AUTO;  // it never ends
        fill_up(battle, OWN_SIDE, 40 * times);
        fill_up(battle, FOE_SIDE, 150 * times);
        stage_.step(1.0 / 60);
        stage_.rehearse();
        return stage_.cost().batches;
    }

private:
    TestStorage storage_;
    StandIn servers_;
    Stage stage_{{.width = 1080, .height = 1920, .blind = true}};
    Subscription line_ = stage_.on_tick([](double) { jex_net().poll(); });
};

CrowdedStage& crowd() {
    static CrowdedStage crowd;
    return crowd;
}

int most_calls_in(int frames) {
    int most = 0;
    for (int i = 0; i < frames; ++i) most = std::max(most, crowd().frame());
    return most;
}

/// What so many frames take of the processor's time, when the crowd has spread.
double seconds_of_frames(int times) {
    for (int i = 0; i < 100; ++i) crowd().frame(times);
    const double begin = thread_seconds();
    for (int i = 0; i < 300; ++i) crowd().frame(times);
    return thread_seconds() - begin;
}

/// The second crowd stays, so this is the last figure.
int growth() {
    const double usual = seconds_of_frames(1);
    return static_cast<int>(100 * seconds_of_frames(2) / usual);
}

const bool frame_is_fast = add_figure(
    "wall battle: 20 frames of 40 against 150 / one", 1, [] { keep(most_calls_in(20)); }, [] { do_plain_work(1); });
const bool calls_are_few = add_count("wall battle: draw calls", 30, [] { return most_calls_in(600); });
const bool scene_grows = add_count("wall battle: twice the crowd / the crowd, in %", 280, growth);

}  // namespace
