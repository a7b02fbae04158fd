#include "walk.h"

#include <unistd.h>

#include <algorithm>
#include <chrono>
#include <cstdlib>
#include <map>
#include <optional>
#include <thread>

#include "../tour.h"
#include "app/client.h"
#include "app/root_node.h"
#include "base/files.h"
#include "base/log.h"
#include "base/random.h"
#include "common/hub/campaign_tab.h"
#include "common/hub/hub.h"
#include "common/hub/red_dot.h"
#include "common/hub/tab_scene.h"
#include "common/kit/locks.h"
#include "device/memory.h"
#include "device/storage.h"
#include "device/web_service.h"
#include "engine/picture.h"
#include "engine/survey.h"
#include "engine/timer_list.h"
#include "faults.h"
#include "game.h"
#include "latecomer.h"
#include "left_open.h"
#include "net/connection.h"
#include "standin/server.h"
#include "standin/web.h"
#include "stopwatch.h"
#include "tests/hands/gate.h"
#include "tests/hands/views.h"
#include "wrong_server.h"

namespace fs = std::filesystem;

namespace {

using Visits = std::vector<const Tour::Visit*>;

/// Ends a visit at the first widget that isn't there.
struct Stuck {
    std::string why;
};

/// How much there is of what could pile up.
struct Stock {
    int nodes = Census<Node>::count(), timers = Census<TimerList>::count(), listeners = Census<Subscription>::count();

    Stock operator-(const Stock& other) const {
        return {nodes - other.nodes, timers - other.timers, listeners - other.listeners};
    }
    bool any() const { return nodes > 0 || timers > 0 || listeners > 0; }
};

std::vector<Weak<Node>> things_on_screen() {
    const std::vector<Node*> views = open_views();
    return {views.begin(), views.end()};
}

class Walker {
public:
    Walker(const Walk& wish, Report& report) : wish_(wish), report_(report) { current = this; }
    ~Walker() { current = nullptr; }

    /// A new client on a new device, with a new account. Only the login's own visits take the way through the login.
    void walk(const Visits& visits, bool through_login);
    void look(const std::string& screen);
    StandIn& servers() { return *servers_; }

    static inline Walker* current = nullptr;
    /// In place of the visits. Nothing is looked at then: a screen must only survive the wrong server.
    std::function<void()> in_hall;
    std::string undergo(const Tour::Visit& visit, uint64_t seed);
    std::string undergo(const Tour::Visit& visit, uint64_t seed, std::string (*trial)(const Stall&));

private:
    void begin_session(bool through_login);
    bool enter(bool through_login, const Tour::Visit* first);
    void see_all(const Visits& visits);
    void see(const Tour::Visit& visit);
    void return_to_hall(const std::vector<Weak<Node>>& hall);
    Stock take_stock();
    Stock leftovers(const Visits& visits, int most_rounds);
    void blame_for_leftovers(const Tour::Visit& visit);
    void read_log(const std::string& screen);

    const Walk& wish_;
    Report& report_;
    std::optional<StandIn> servers_;
    WrongServer wrong_server_;
    std::string web_, reports_;  // where they are, while nothing is asked of them
    Stopwatch watch_;
    LogCapture log_;
    size_t log_read_ = 0;
    bool again_ = false;  // a visit is repeated: nothing is looked at
};

void Walker::walk(const Visits& visits, bool through_login) {
    const fs::path desk = fs::temp_directory_path() / ("castle-tour-" + std::to_string(getpid()));
    servers_.emplace();
    {
        const WebService web(servers_->account);
        write_file(desk / "content/dororu.csv", web.base_config());
        setenv("CASTLE_CONTENT", (desk / "content").c_str(), 1);
        set_storage_folder(desk / "storage");
        seed_random(1);

        const Client client({wish_.width, wish_.height, "tour", wish_.folder.empty()},
                            [=, this] { begin_session(through_login); });
        watch_.take();  // a start isn't a frame: nothing has been seen that could stand still
        const Subscription eyes = hands::begin([](const std::string& why) { throw Stuck{why}; });
        const Subscription laps = stage().on_tick([this](double) { watch_.lap(); });
        if (enter(through_login, visits.empty() ? nullptr : visits.front())) {
            if (in_hall) {
                in_hall();
            } else {
                see_all(visits);
            }
        }
    }
    app().end();
    fs::remove_all(desk);
}

void Walker::begin_session(bool through_login) {
    if (through_login) {
        begin_game();
    } else {
        set_up_game(*servers_);
    }
    if (in_hall && !again_) {  // requests would need a thread
        web_ = std::exchange(web_identity().base_url, "");
        reports_ = std::exchange(web_identity().report_url, "");
    }
    jex_net().set_dialer([this](const std::string& host, int port) {
        auto line = servers_->dialer()(host, port);
        return std::make_unique<UntimedWire>(in_hall ? wrong_server_.tap(std::move(line)) : std::move(line), watch_);
    });
}

bool Walker::enter(bool through_login, const Tour::Visit* first) {
    std::string why = "The hall doesn't come. ";
    try {
        if (first && first->newcomer) servers_->account.make_newcomer();
        if (first && first->prepare) first->prepare(*servers_);
        if (std::string& nick = servers_->account.nick; !through_login && nick.empty())
            nick = Account().nick;  // the login would have asked for one
        if ((through_login ? tour.enter() : pass_gate(*servers_)) && await_hall()) return read_log("hall"), true;
        why += describe_screen();
    } catch (const Stuck& stuck) {
        why += stuck.why;
    }
    report_.add_fault("way_in", why);
    look("stuck");
    return false;
}

void Walker::see_all(const Visits& visits) {
    for (const Tour::Visit* visit : visits) see(*visit);
    constexpr int kRounds = 6;
    if (wish_.seeks_leftovers && leftovers(visits, kRounds).any()) {
        for (const Tour::Visit* visit : visits) blame_for_leftovers(*visit);
    }
    take_stock();  // so that all tours end alike, and what their first round has made for good isn't growth
    report_.add_memory(memory_in_use());
}

void Walker::see(const Tour::Visit& visit) {
    const auto hall = things_on_screen();
    switch_bottom_button("batBTN");
    pass(0.6);
    if (await_pictures()) pass(0.3);  // the guide leads nobody through a veiled hall
    stage().rehearse();               // the hall's glyphs aren't the visit's work
    watch_.take();
    try {
        visit.open();
        pass(visit.seconds);
    } catch (const Stuck& stuck) {
        if (!again_) report_.add_fault(visit.name, stuck.why);
    }
    look(visit.name);
    return_to_hall(hall);
    read_log(visit.name);
}

std::string Walker::undergo(const Tour::Visit& visit, uint64_t seed) {
    again_ = true;
    web_identity().base_url = web_;
    web_identity().report_url = reports_;
    const std::string fault = wrong_server_.pester(seed, [&] {
        try {
            visit.open();
            pass(std::min(visit.seconds, 1.0));
        } catch (const Stuck&) {  // wrong replies needn't lead where true ones do
        }
        servers_->trouble = {};
    });
    read_log(visit.name);
    return fault;
}

std::string Walker::undergo(const Tour::Visit& visit, uint64_t seed, std::string (*trial)(const Stall&)) {
    again_ = true;
    const auto hall = things_on_screen();
    const auto open = [&] {
        switch_bottom_button("batBTN");
        pass(0.6);
        visit.open();
        pass(std::min(visit.seconds, 2.0));
    };
    try {
        return trial(
            {*servers_, open, [&] { return_to_hall(hall); }, [&](bool deaf) { wrong_server_.deafen(deaf); }, seed});
    } catch (const Stuck&) {  // the tour tells where a way doesn't lead there
        return "";
    }
}

/// What goes may open something else as it goes.
void Walker::return_to_hall(const std::vector<Weak<Node>>& hall) {
    servers_->trouble = {};
    for (int round = 0; round < 3; ++round) {
        EndWaitLock();
        for (const Weak<Node>& view : things_on_screen()) {
            const auto is_it = [&](const Weak<Node>& known) { return known.get() == view.get(); };
            if (view && std::ranges::none_of(hall, is_it)) view->remove();
        }
        pass(0.1);
    }
}

/// The battle behind the campaign comes and goes by itself, so it begins anew and rests behind another tab.
Stock Walker::take_stock() {
    switch_bottom_button("batBTN");
    if (auto* campaign = get_auto_battle_scene()) campaign->prepaire_battle_auto();
    switch_bottom_button("cityBTN");
    pass(1.5);
    events().raise(RED_UI_UPDATE);  // so long a list would keep its ended listeners through all rounds
    return {};
}

/// What is made when first needed stays too, and lists of listeners sweep out the ended ones only now and then. So only
/// what grows with every one of many rounds counts.
Stock Walker::leftovers(const Visits& visits, int most_rounds) {
    again_ = true;
    Stock least{1'000'000, 1'000'000, 1'000'000}, before = take_stock();
    for (int round = 0; round < most_rounds && least.any(); ++round) {
        for (const Tour::Visit* visit : visits) see(*visit);
        const Stock after = take_stock(), more = after - std::exchange(before, after);
        least = {std::min(least.nodes, more.nodes), std::min(least.timers, more.timers),
                 std::min(least.listeners, more.listeners)};
    }
    again_ = false;
    return least;
}

void Walker::blame_for_leftovers(const Tour::Visit& visit) {
    constexpr int kMostRepeats = 130;  // a list that is never called keeps up to so many that have ended
    const Stock least = leftovers({&visit}, kMostRepeats);
    if (!least.any()) return;
    const auto told = [](int count) { return std::to_string(std::max(0, count)); };
    report_.add_fault(visit.name, "every visit leaves " + told(least.nodes) + " nodes, " + told(least.timers) +
                                      " timers and " + told(least.listeners) + " listeners behind");
}

bool shows_a_veil(const Node& node) {
    if (!node.visible()) return false;
    const auto* tab = dynamic_cast<const TabScene*>(&node);
    return (tab && tab->is_veiled()) ||
           std::ranges::any_of(node.children(), [](const auto& child) { return shows_a_veil(*child); });
}

/// Whether the next frames differ though nobody touches the screen.
bool moves() {
    constexpr int kFrames = 4;
    int changes = 0;
    for (int i = 0; i < kFrames; ++i) {
        const uint64_t before = last_survey().look;
        pass(1 / 60.);
        stage().rehearse();
        if (last_survey().look != before) ++changes;
    }
    return changes > 1;  // a clock may go on by a second
}

double seconds_of_plain_frame() {
    constexpr double kPart = 0.25;
    const double begin = thread_seconds();
    do_plain_work(kPart);
    return (thread_seconds() - begin) / kPart;
}

void Walker::look(const std::string& screen) {
    if (again_) return;
    const double seconds = watch_.take();
    stage().rehearse();
    const double drawing = watch_.take();
    const double plain = wish_.compares ? seconds_of_plain_frame() : 0;
    const int draw_calls = stage().cost().batches;
    const double painted = last_survey().painted;
    if (!wish_.folder.empty()) {
        if (await_pictures() || shows_a_veil(stage().root())) pass(0.3);
        const std::string file = wish_.size() + "/" + screen + ".png";
        fs::create_directories((wish_.folder / file).parent_path());
        stage().draw();
        stage().save_picture(wish_.folder / file);
        report_.add_picture(screen, file);
    }
    report_.add_cost(screen, {seconds, drawing, plain, draw_calls, painted, moves()});
    for (const std::string& fault : faults_of_texts()) report_.add_fault(screen, fault);
    read_log(screen);
    watch_.take();
}

void Walker::read_log(const std::string& screen) {
    const std::string news = log_.text().substr(std::exchange(log_read_, log_.text().size()));
    if (std::getenv("LOG")) std::fputs(news.c_str(), stderr);
    for (const std::string& fault : faults_in_log(news)) report_.add_fault(screen, fault);
}

bool is_wanted(const Walk& wish, const std::string& name) {
    const auto in_name = [&name](const std::string& piece) { return name.find(piece) != name.npos; };
    return wish.only.empty() || std::ranges::any_of(wish.only, in_name);
}

}  // namespace

void walk(const Walk& wish, Report& report) {
    report.begin_size(wish.size());
    std::map<std::string, Visits> groups;
    for (const Tour::Visit& visit : tour.visits) {
        if (is_wanted(wish, visit.name)) groups[visit.newcomer ? visit.name : visit.file].push_back(&visit);
    }
    Walker walker(wish, report);
    size_t group = 0;
    for (const auto& [file, visits] : groups) {
        if (group++ % wish.shares == wish.share - 1) walker.walk(visits, file == tour.login_file);
    }
}

bool await_ordeals_in_hall(Trial trial, const WantedVisit& who, const std::function<void(const Ordeal&)>& in_hall) {
    const Walk wish;
    Report report;
    Walker walker(wish, report);
    bool came = false;
    walker.in_hall = [&] {
        came = true;
        in_hall([&](const std::string& name, uint64_t seed) {
            const Tour::Visit& visit = *std::ranges::find(tour.visits, name, &Tour::Visit::name);
            if (trial == Trial::WrongServer) return walker.undergo(visit, seed);
            return walker.undergo(visit, seed, trial == Trial::PayTooLate ? pay_too_late : stays_true);
        });
    };
    setenv("SDL_AUDIODRIVER", "none", 1);  // sounds would need a thread
    const auto own = std::ranges::find(tour.visits, who.name, &Tour::Visit::name);
    const Tour::Visit player{.newcomer = who.newcomer, .prepare = own == tour.visits.end() ? nullptr : own->prepare};
    walker.walk({&player}, false);
    return came;
}

std::vector<WantedVisit> wanted_visits(const Walk& wish) {
    std::vector<WantedVisit> wanted;
    for (const Tour::Visit& visit : tour.visits) {
        if (is_wanted(wish, visit.name) && visit.file != tour.login_file)
            wanted.push_back({visit.name, visit.file, visit.newcomer});
    }
    return wanted;
}

StandIn& stand_in() { return Walker::current->servers(); }

void take_picture(const std::string& name) { Walker::current->look(name); }

void open_system(int32_t system, int64_t subject) {
    if (!get_main_ctrl().onGoToMoudle(system, subject)) {
        throw Stuck{"System " + std::to_string(system) + " doesn't open. " + describe_screen()};
    }
    pass(0.5);
}

bool await_pictures() {
    if (pictures_ready()) return false;
    while (!pictures_ready()) {
        std::this_thread::sleep_for(std::chrono::milliseconds(5));
        stage().step(0);
    }
    return true;
}
