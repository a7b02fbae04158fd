// A visit as a phone's owner has it: how long he waits, and what his phone does while he only looks. Counted in frames
// of the game's time. It takes the whole session for itself, so its figures' names come after those that want tables.

#include "app/client.h"
#include "bag/screens.h"
#include "bench.h"
#include "common/hub/game_world.h"
#include "device/http.h"
#include "engine/survey.h"
#include "game.h"
#include "net/connection.h"
#include "standin/server.h"
#include "standin/web.h"
#include "tests/device/device_test.h"
#include "tests/hands/hands.h"

namespace {

struct Seen {
    int frames_to_login = 0, frames_to_hall = 0;
    int restless_frames = 0;  // of ten seconds in which the player only looks at his bag
    double painted = 0;       // how often each pixel of it
};

class Visit {
public:
    Seen play() {
        Seen seen;
        seen.frames_to_login = frames_until([] { return hands::find("curServer") != nullptr; });
        hands::tap("curServer");
        frames_until([] { return hands::find("NmSvr") != nullptr; });
        hands::tap("NmSvr");
        hands::tap("sel");  // the agreement
        frames_until([] { return hands::find("Adventure") != nullptr; });
        hands::tap("Adventure");
        seen.frames_to_hall = frames_until([] { return get_battle_world() && !hands::find("entryLogin"); });

        hands::pass(3);
        createBagView(TNORMAL_BAG);
        hands::pass(3);
        stage().rehearse();
        seen.painted = last_survey().painted;
        for (int i = 0; i < 600; ++i) {
            const uint64_t before = last_survey().look;
            stage().step(1 / 60.);
            stage().rehearse();
            if (last_survey().look != before) ++seen.restless_frames;
        }
        return seen;
    }

private:
    /// Time stands still while the web service answers, since that takes real time.
    static int frames_until(const std::function<bool()>& holds) {
        constexpr int kMostFrames = 60 * 60;
        int frames = 0;
        for (; frames < kMostFrames && !holds(); ++frames) {
            let_work_until([] { return http_requests_under_way() == 0; });
            stage().step(1 / 60.);
        }
        return frames;
    }

    void find_servers() {
        const auto folder = storage_.folder / "content";
        write_file(folder / "dororu.csv", web_.base_config());
        setenv("CASTLE_CONTENT", folder.c_str(), 1);
    }

    TestStorage storage_;
    StandIn servers_;
    WebService web_{servers_.account};
    bool found_ = (find_servers(), true);
    Client client_{{.width = 1080, .height = 1920, .blind = true}, [this] {
                       begin_game();
                       servers_.plug_in();
                   }};
    Subscription eyes_ = hands::begin([](const std::string& fault) { std::printf("%s\n", fault.c_str()); });
};

const Seen& seen() {
    static const Seen seen = Visit().play();
    return seen;
}

const bool login_comes_soon =
    add_count("visit: frames from the start to the login", 150, [] { return seen().frames_to_login; });
const bool hall_comes_soon =
    add_count("visit: frames from the touch to the hall", 150, [] { return seen().frames_to_hall; });
const bool bag_rests =
    add_count("visit: frames that differ in a bag, of 600", 520, [] { return seen().restless_frames; });
const bool bag_is_painted_once = add_count("visit: how often a bag paints each pixel, in %", 400,
                                           [] { return static_cast<int>(seen().painted * 100); });

}  // namespace
