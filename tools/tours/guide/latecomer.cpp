#include "latecomer.h"

#include <sys/mman.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <set>
#include <sstream>

#include "base/clock.h"
#include "base/numbers.h"
#include "common/popups/reward_window.h"
#include "device/http.h"
#include "device/web_service.h"
#include "engine/scroll_view.h"
#include "engine/stage.h"
#include "net/line_events.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/till.h"
#include "standin/web.h"
#include "standin/web_counter.h"
#include "tests/hands/hands.h"
#include "tests/hands/views.h"
#include "tests/hands/within_reach.h"

using namespace hands;

namespace {

constexpr int kMostTouches = 45, kMostInNextWindow = 16, kDeepest = 3, kMostPages = 4, kMostAlike = 2;
constexpr size_t kMostPrices = 3;
constexpr int32_t kMoney = 0;
constexpr double kSlow = 8;  // seconds until an answer

/// What a touch has taken, by item.
using Cost = std::map<int32_t, int64_t>;

std::string to_text(const Cost& cost) {
    std::string text;
    for (const auto& [item, count] : cost) text += " " + std::to_string(item) + ":" + std::to_string(count);
    return text;
}

Cost read_cost(const std::string& text) {
    Cost cost;
    std::istringstream words(text);
    for (auto [item, colon, count] = std::tuple(0, ' ', int64_t{0}); words >> item >> colon >> count;)
        cost[item] = count;
    return cost;
}

/// Tries something in a process of its own, which ends with its words.
std::string elsewhere(const std::function<std::string()>& act) {
    int line[2];
    if (pipe(line) != 0) return "";
    std::fflush(stdout);
    const pid_t child = fork();
    if (child == 0) {
        close(line[0]);
        std::string words;
        try {
            words = act();
        } catch (...) {  // a widget isn't there: the way doesn't lead there any more
        }
        for (size_t at = 0; at < words.size();) {
            const ssize_t written = write(line[1], words.data() + at, words.size() - at);
            if (written <= 0) break;
            at += static_cast<size_t>(written);
        }
        std::_Exit(0);
    }
    close(line[1]);
    std::string words;
    char buffer[4096];
    for (ssize_t got = 0; (got = read(line[0], buffer, sizeof buffer)) > 0;) words.append(buffer, got);
    close(line[0]);
    int status = 0;
    waitpid(child, &status, 0);
    return status == 0 ? words : "ends the client;";
}

/// What has been tried on any screen, by all processes.
class Tried {
public:
    /// False where it is known already.
    bool add(const std::string& what) {
        const size_t mark = std::hash<std::string>{}(what) | 1;
        for (size_t place = mark % kPlaces;; place = (place + 1) % kPlaces) {
            if (marks_[place] == mark) return false;
            if (marks_[place] == 0) return marks_[place] = mark, true;
        }
    }

private:
    static constexpr size_t kPlaces = 1 << 17;
    size_t* marks_ = static_cast<size_t*>(
        mmap(nullptr, kPlaces * sizeof(size_t), PROT_READ | PROT_WRITE, MAP_SHARED | MAP_ANONYMOUS, -1, 0));
};
Tried tried;

void tell(const std::string& words) {
    if (std::getenv("LOG")) std::fprintf(stderr, "late: %s\n", words.c_str());
}

std::string without_numbers(std::string text) {
    std::erase_if(text, [](unsigned char letter) { return std::isdigit(letter) || letter == ':'; });
    return text;
}

std::string place_of(const Widget& widget) {
    std::string place = widget.name();
    for (const Node* above = widget.parent(); above && place.size() < 30; above = above->parent())
        if (!above->name().empty()) place = above->name() + "/" + place;
    return place;
}

Node& view_of(Widget& widget) {
    const auto views = open_views();
    Node* view = &widget;
    while (view->parent() && std::ranges::find(views, view) == views.end()) view = view->parent();
    return *view;
}

std::vector<Widget*> things_to_touch() {
    const auto ways = ways_out();
    std::vector<Widget*> all = within_reach();
    std::erase_if(all, [&](Widget* widget) {
        return dynamic_cast<ScrollView*>(widget) || std::ranges::find(ways, widget) != ways.end();
    });
    return all;
}

bool is_in_reach(const Weak<Widget>& widget) {
    const auto all = within_reach();
    return widget && std::ranges::find(all, widget.get()) != all.end();
}

class Latecomer {
public:
    explicit Latecomer(const Stall& stall) : stall_(stall), servers_(stall.servers) {
        const auto hall = within_reach();
        hall_.insert(hall.begin(), hall.end());
    }
    std::string visit() {
        stall_.open();
        pass(1);
        while (is_reward_window_show()) tap_outside();
        return look_around(hall_, 0);
    }

private:
    struct Step {
        std::string place;
        ptrdiff_t number;  // of several at such a place
    };

    std::string look_around(const std::set<Widget*>& known, int depth);
    std::string try_touch(Widget& widget, const std::set<Widget*>& known, int depth);
    std::string turn_pages(const std::set<Widget*>& known, int depth);
    std::string come_late(Widget& widget, const Cost& usual);
    std::string come_back(Widget& widget, const Cost& usual);
    std::string change_mind(Widget& first, const Step& second, const Cost& usual);
    std::string check(Widget& widget, const Cost& usual, const std::string& when);
    Cost press(Widget& widget);
    Widget* come_again();
    static Step step_to(Widget& widget);
    static Widget* find(const Step& step);

    const Stall& stall_;
    StandIn& servers_;
    std::set<Widget*> hall_;
    std::vector<Step> way_;
    std::vector<std::pair<Step, Cost>> prices_;  // that this window has shown so far
    int page_ = 0;                               // of the list that is being turned
};

/// With a web service of its own, which has a thread: nobody is forked after that.
Cost Latecomer::press(Widget& widget) {
    const auto& paid = servers_.account.of<PaidSoFar>();
    const Cost before(servers_.account.items.begin(), servers_.account.items.end());
    const int32_t cents = paid.cents;
    const WebService web(servers_.account);
    web_identity().base_url = web.address();
    web_identity().sign_key = WebService::sign_key();
    flick(hands::centre_of(widget));
    pass(0.1);
    wait_until([] { return http_requests_under_way() == 0; });
    pass(2.5);
    Cost cost;
    for (const auto& [item, count] : before) {
        if (const int64_t left = count_held(servers_.account, item); left < count) cost[item] = count - left;
    }
    if (paid.cents > cents) cost[kMoney] = (paid.cents - cents) / 100;
    return cost;
}

bool names(const std::string& words, int64_t count) {
    if (words.find(std::to_string(count)) != words.npos) return true;
    for (int32_t kind = NUM_SHOW_TYPE1; kind <= NUM_SHOW_TYPE9; ++kind) {
        if (words.find(get_num_show_by_type(static_cast<double>(count), kind)) != words.npos) return true;
    }
    return false;
}

/// Not all screens say what a touch takes: what they never did can't be wrong.
std::string Latecomer::check(Widget& widget, const Cost& usual, const std::string& when) {
    const auto& paid = servers_.account.of<PaidSoFar>();
    const size_t in_vain = paid.in_vain.size(), too_often = paid.too_often.size();
    const std::string words = text(view_of(widget)), place = place_of(widget);
    const Cost taken = press(widget);
    const auto is_known = [&](const auto& price) {
        return usual.contains(price.first) && usual.at(price.first) == price.second;
    };
    const auto is_named = [&](const auto& price) { return names(words, price.second); };
    tell(place + ", " + when + ":" + to_text(taken));
    std::string fault;
    if (!std::ranges::all_of(taken, [&](const auto& price) { return is_known(price) || is_named(price); }))
        fault = "takes" + to_text(taken) + ", usually" + to_text(usual) + ": " + words.substr(0, 300);
    if (paid.in_vain.size() > in_vain) fault = "pays for what isn't on sale";
    if (paid.too_often.size() > too_often) fault = "pays for more than there is";
    return fault.empty() ? "" : "\n    " + place + ", " + when + ": " + fault;
}

Latecomer::Step Latecomer::step_to(Widget& widget) {
    const std::string place = place_of(widget);
    ptrdiff_t number = 0;
    for (Widget* other : within_reach()) {
        if (other == &widget) break;
        number += place_of(*other) == place;
    }
    return {place, number};
}

Widget* Latecomer::find(const Step& step) {
    ptrdiff_t number = 0;
    for (Widget* widget : within_reach()) {
        if (place_of(*widget) == step.place && number++ == step.number) return widget;
    }
    return nullptr;
}

/// The same way once more, in a fresh window; none where it leads elsewhere now.
Widget* Latecomer::come_again() {
    stall_.leave();
    stall_.open();
    pass(0.6);
    while (is_reward_window_show()) tap_outside();
    for (const Step& step : way_) {
        Widget* next = find(step);
        if (!next || &step == &way_.back()) return next;
        flick(hands::centre_of(*next));
        pass(0.6);
    }
    return nullptr;
}

std::string Latecomer::come_late(Widget& widget, const Cost& usual) {
    const Weak<Widget> button(&widget);
    tell(place_of(widget) + " costs" + to_text(usual));
    const auto pressed_after = [&](const std::string& when, const std::function<void()>& change) {
        return elsewhere([&] {
            change();
            return is_in_reach(button) ? check(*button.get(), usual, when) : "";
        });
    };
    const auto pass_some_days = [&](int32_t days) { pass_days(servers_, days), pass(4); };
    std::string faults = pressed_after("a day later", [&] { pass_some_days(1); });
    faults += pressed_after("a week later", [&] { pass_some_days(7); });
    faults += pressed_after("with an empty purse", [&] {
        for (const auto& [item, count] : usual) servers_.account.items[item] = 0;
    });
    faults += pressed_after("after a lost answer", [&] {
        stall_.deafen(true);
        press(widget);
        stall_.deafen(false);
        pass(kLongestAnswer);
    });
    faults += elsewhere([&] { return come_back(widget, usual); });
    for (const auto& [other, price] : prices_) {
        faults += elsewhere([&, first = &widget] { return change_mind(*first, other, price); });
        faults += elsewhere([&] {
            Widget* first = find(other);
            return first ? change_mind(*first, way_.back(), usual) : "";
        });
    }
    return faults;
}

/// He closes the window before the answer to his touch, opens it again and touches the same.
std::string Latecomer::come_back(Widget& widget, const Cost& usual) {
    servers_.trouble.late = kSlow;
    const double touched = game_clock().steady();
    flick(hands::centre_of(widget));
    pass(0.1);
    servers_.trouble.late = 0;
    Widget* again = come_again();
    if (!again) return "";
    const Weak<Widget> fresh(again);
    const std::string at_once = elsewhere([&] { return check(*again, usual, "opened again before its answer"); });
    pass(std::max(0.0, touched + kSlow + 1 - game_clock().steady()));
    while (is_reward_window_show()) tap_outside();
    return at_once + (is_in_reach(fresh) ? check(*fresh.get(), usual, "opened again, then answered") : "");
}

/// Or he touches something else there.
std::string Latecomer::change_mind(Widget& first, const Step& second, const Cost& usual) {
    const std::string when = "while " + place_of(first) + " is unanswered";
    servers_.trouble.late = kSlow;
    flick(hands::centre_of(first));
    pass(0.1);
    servers_.trouble.late = 0;
    way_.back() = second;
    Widget* other = come_again();
    return other ? check(*other, usual, when) : "";
}

/// What happens at a touch decides how it goes on: it costs something, or it leads on to more.
std::string Latecomer::try_touch(Widget& widget, const std::set<Widget*>& known, int depth) {
    const std::string news = elsewhere([&] {
        const std::string cost = to_text(press(widget));
        if (!cost.empty()) return cost;
        const bool leads_on =
            std::ranges::any_of(things_to_touch(), [&](Widget* other) { return !known.contains(other); });
        return std::string(leads_on ? "on" : "");
    });
    if (news.empty()) return "";
    way_.push_back(step_to(widget));
    std::string faults;
    if (news.starts_with(' ')) {
        faults = come_late(widget, read_cost(news));
        if (prices_.size() < kMostPrices) prices_.emplace_back(way_.back(), read_cost(news));
    } else if (news != "on") {
        faults = "\n    " + place_of(widget) + " " + news;
    } else if (depth < kDeepest) {
        faults = elsewhere([&] {
            flick(hands::centre_of(widget));
            pass(1);
            return look_around(known, depth + 1);
        });
    }
    way_.pop_back();
    return faults;
}

std::string Latecomer::look_around(const std::set<Widget*>& before, int depth) {
    std::set<Widget*> known = before;
    const auto all = things_to_touch();
    known.insert(all.begin(), all.end());
    std::map<std::string, int> alike;
    std::string faults;
    int touched = 0;
    prices_.clear();
    for (Widget* widget : all) {
        if (before.contains(widget)) continue;
        const std::string place = place_of(*widget);
        if (++alike[place] > kMostAlike) continue;
        if (!tried.add(title_of(view_of(*widget)) + place + without_numbers(text(*widget)))) continue;
        if (++touched > (depth == 0 ? kMostTouches : kMostInNextWindow)) break;
        faults += try_touch(*widget, known, depth);
    }
    return faults + turn_pages(before, depth);
}

std::string Latecomer::turn_pages(const std::set<Widget*>& known, int depth) {
    std::string faults;
    for (Widget* widget : within_reach()) {
        auto* list = dynamic_cast<ScrollView*>(widget);
        if (!list || hall_.contains(widget)) continue;
        const Vec2 most = list->most_offset(), room{list->size().w * 0.8f, list->size().h * 0.8f};
        const Vec2 next{std::min(list->offset().x + room.x, most.x), std::min(list->offset().y + room.y, most.y)};
        if (page_ >= kMostPages || (next.x <= list->offset().x && next.y <= list->offset().y)) continue;
        faults += elsewhere([&] {
            ++page_;
            list->scroll_to(next, 0);
            stage().rehearse();
            pass(0.5);
            return look_around(known, depth);
        });
    }
    return faults;
}

}  // namespace

std::string pay_too_late(const Stall& stall) { return Latecomer(stall).visit(); }
