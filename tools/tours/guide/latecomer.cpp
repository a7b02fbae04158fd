#include "latecomer.h"

#include <sys/mman.h>

#include <algorithm>
#include <cstdlib>
#include <map>
#include <optional>
#include <set>
#include <span>
#include <sstream>

#include "base/clock.h"
#include "base/log.h"
#include "base/numbers.h"
#include "common/popups/reward_window.h"
#include "device/http.h"
#include "device/web_service.h"
#include "engine/scroll_view.h"
#include "engine/stage.h"
#include "net/line_events.h"
#include "player/battle_bag.h"
#include "standin/bag.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "standin/till.h"
#include "standin/web.h"
#include "standin/web_counter.h"
#include "tables/item.h"
#include "tests/hands/hands.h"
#include "tests/hands/views.h"
#include "tests/hands/within_reach.h"

using namespace hands;

namespace {

constexpr int kDeepest = 2, kMostPages = 4, kMostInQuestion = 6, kMostAlike = 3;
constexpr size_t kMostTouches = 45, kMostInNextWindow = 16, kMostPrices = 3;
constexpr int32_t kMoney = 0;
constexpr double kSlow = 8;  // seconds until an answer
constexpr auto kPays = "pays";
constexpr char kChanges = '!';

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

/// Also those that something covers just now.
void collect_widgets(Node& node, std::set<Widget*>& all) {
    if (!node.visible()) return;
    if (auto* widget = dynamic_cast<Widget*>(&node)) all.insert(widget);
    for (const auto& child : node.children()) collect_widgets(*child, all);
}

class Latecomer {
public:
    explicit Latecomer(const Stall& stall) : stall_(stall), servers_(stall.servers) {
        collect_widgets(stage().root(), hall_);
    }
    std::string visit() {
        stall_.open();
        pass(1);
        put_rewards_away();
        return look_around(hall_, 0);
    }

private:
    struct Step {
        std::string place;
        ptrdiff_t number;  // of several at such a place
    };

    std::string look_around(const std::set<Widget*>& known, int depth);
    struct Sight;
    std::optional<std::string> touch(Widget& widget, const Sight& sight, const std::set<Widget*>& known, int depth);
    size_t try_touches(std::span<Widget* const> widgets, const std::set<Widget*>& known, int depth,
                       std::string& faults);
    std::string turn_pages(const std::set<Widget*>& known, int depth);
    std::string come_late(Widget& widget, const Cost& usual);
    std::string come_back(Widget& widget, const Cost& usual, bool answered);
    std::string come_back_for_more(Widget& widget, const Cost& usual);
    std::string change_mind(Widget& first, const Step& second, const Cost& usual);
    std::string at_counter(const std::function<std::string()>& act);
    std::string check(Widget& widget, const Cost& usual, const std::string& when);
    std::string touch_through_break(Widget& widget, const Cost& usual);
    std::string pay_old_price(Widget& widget, const Cost& usual);
    bool has_asked_anew(size_t since) const;
    bool has_changed(size_t since) const;
    Cost press(Widget& widget);
    Widget* come_again(double late = 0);
    static Step step_to(Widget& widget);
    static Widget* find(const Step& step);

    const Stall& stall_;
    StandIn& servers_;
    std::set<Widget*> hall_;
    std::vector<Step> way_;
    std::vector<std::pair<Step, Cost>> prices_;  // that this window has shown so far
    int page_ = 0;                               // of the list that is being turned
    bool changes_ = false;                       // the last touch has done something that cost nothing
};

/// With a web service, which has threads: nobody is forked after that.
std::string Latecomer::at_counter(const std::function<std::string()>& act) {
    return elsewhere([&] {
        const WebService web(servers_.account);
        web_identity().base_url = web.address();
        web_identity().sign_key = WebService::sign_key();
        return act();
    });
}

Cost Latecomer::press(Widget& widget) {
    const auto& paid = servers_.account.of<PaidSoFar>();
    const Cost before(servers_.account.items.begin(), servers_.account.items.end());
    const int32_t cents = paid.cents;
    const size_t asked = servers_.asked.size();
    flick(hands::centre_of(widget));
    pass(0.1);
    wait_until([] { return http_requests_under_way() == 0; });
    pass(0.15);
    if (servers_.asked.size() != asked || paid.cents > cents) pass(0.5);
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

/// What the server sells has become dearer, and nobody has told the client. The server refuses the old price; the
/// player has to read that, or to be shown the new one, and what he holds stays his.
std::string Latecomer::pay_old_price(Widget& widget, const Cost& usual) {
    const std::string place = place_of(widget);
    const auto held = [&] {
        Cost cost;
        for (const auto& [item, count] : usual) cost[item] = get_battle_bag().get_my_unique_item(item);
        return cost;
    };
    servers_.trouble.dearer = true;
    pass(0.1);  // until the counter has heard of it
    const size_t asked = servers_.asked.size();
    const std::string read = toast() + box();
    const Cost before = held(), taken = press(widget);
    pass(0.5);
    const std::string reads = toast() + box();
    tell(place + ", at its old price:" + to_text(taken) + " " + reads);
    std::string fault;
    if (!std::ranges::all_of(taken, [&](const auto& price) { return usual.contains(price.first); })) {
        fault = "takes" + to_text(taken) + " instead of" + to_text(usual);
    } else if (taken.empty() && is_reward_window_show()) {
        fault = "shows a reward that nobody gave";
    } else if (taken.empty() && held() != before) {
        fault = "shows that he holds" + to_text(held()) + " instead of" + to_text(before);
    } else if (taken.empty() && reads == read && !has_asked_anew(asked)) {
        fault = "is refused without a word";
    }
    return fault.empty() ? "" : "\n    " + place + ", at its old price: " + fault;
}

/// After its refusal: not only before it.
bool Latecomer::has_asked_anew(size_t since) const {
    const auto is_question = [&](int request) { return servers_.catalogue().is_question(request); };
    const auto change =
        std::find_if_not(servers_.asked.begin() + static_cast<ptrdiff_t>(since), servers_.asked.end(), is_question);
    return std::any_of(change, servers_.asked.end(), is_question);
}

bool Latecomer::has_changed(size_t since) const {
    return std::any_of(servers_.asked.begin() + static_cast<ptrdiff_t>(since), servers_.asked.end(), [&](int request) {
        const MessageType* type = servers_.catalogue().find(request);
        return type && type->watched && !servers_.catalogue().is_question(request);
    });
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
Widget* Latecomer::come_again(double late) {
    stall_.leave();
    servers_.trouble.late = late;
    put_rewards_away();  // what opens would lie over them
    stall_.open();
    pass(0.6);
    put_rewards_away();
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
    const auto tried_in = [&](const Cost& price, const std::function<std::string()>& act) {
        return price.contains(kMoney) ? at_counter(act) : elsewhere(act);
    };
    const auto pressed_after = [&](const std::string& when, const std::function<void()>& change) {
        return tried_in(usual, [&] {
            change();
            return is_in_reach(button) ? check(*button.get(), usual, when) : "";
        });
    };
    const auto pass_some_days = [&](int32_t days) { pass_days(servers_, days), pass(3); };
    std::string faults = pressed_after("a day later", [&] { pass_some_days(1); });
    faults += pressed_after("a week later", [&] { pass_some_days(7); });
    faults += pressed_after("with an empty purse", [&] {
        for (const auto& [item, count] : usual) {
            const JXItemCsv* row = get_item_of(item);
            if (row && row->is_equip_item()) continue;  // he would only put on the next best
            change_item(servers_, item, -static_cast<int32_t>(count_held(servers_.account, item)));
        }
        pass(0.6);
    });
    faults += pressed_after("after a lost answer", [&] {
        stall_.deafen(true);
        press(widget);
        stall_.deafen(false);
        rest(kLongestAnswer);
    });
    faults += tried_in(usual, [&] { return touch_through_break(widget, usual); });
    faults += tried_in(usual, [&] { return is_in_reach(button) ? pay_old_price(widget, usual) : ""; });
    for (const bool answered : {false, true})
        faults += tried_in(usual, [&] { return come_back(widget, usual, answered); });
    if (usual.contains(kMoney)) faults += at_counter([&] { return come_back_for_more(widget, usual); });
    for (const auto& [other, price] : prices_) {
        faults += tried_in(price, [&, first = &widget] { return change_mind(*first, other, price); });
        faults += tried_in(usual, [&] {
            Widget* first = find(other);
            return first ? change_mind(*first, way_.back(), usual) : "";
        });
    }
    return faults;
}

/// The answer to his touch goes down with the line. He touches the same again while it is being mended, and afterwards.
std::string Latecomer::touch_through_break(Widget& widget, const Cost& usual) {
    constexpr int kTouches = 10, kMended = 3;
    const Weak<Widget> button(&widget);
    servers_.trouble.late = 1;
    flick(hands::centre_of(widget));
    pass(0.1);
    servers_.trouble = {.gone = true};
    pass(0.1);
    std::string fault;
    for (int touches = 0; touches < kTouches && fault.empty(); ++touches) {
        if (touches == kMended) servers_.trouble = {};
        if (is_in_reach(button)) {
            fault = check(*button.get(), usual, "after a break");
        } else {
            pass(0.5);
        }
    }
    return fault;
}

/// He closes the window before the answer to his touch, opens it again and touches the same.
std::string Latecomer::come_back(Widget& widget, const Cost& usual, bool answered) {
    servers_.trouble.late = kSlow;
    const double touched = game_clock().steady();
    flick(hands::centre_of(widget));
    pass(0.1);
    servers_.trouble.late = 0;
    Widget* again = come_again();
    if (!again) return "";
    if (!answered) return check(*again, usual, "opened again before its answer");
    const Weak<Widget> fresh(again);
    rest(touched + kSlow + 1 - game_clock().steady());
    put_rewards_away();
    return is_in_reach(fresh) ? check(*fresh.get(), usual, "opened again, then answered") : "";
}

/// What he has paid for comes while he opens the window again, and long before the server says what is left of it.
std::string Latecomer::come_back_for_more(Widget& widget, const Cost& usual) {
    servers_.trouble.late = 2;
    press(widget);
    Widget* again = come_again(kSlow);
    return again ? check(*again, usual, "opened again before its record") : "";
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

struct Latecomer::Sight {
    std::vector<Widget*> reach = within_reach();
    std::string words = text(stage().root());
    bool operator==(const Sight&) const = default;
};

/// What happens at a touch decides how it goes on: it costs something, or it leads on to more. None where nothing does.
std::optional<std::string> Latecomer::touch(Widget& widget, const Sight& sight, const std::set<Widget*>& known,
                                            int depth) {
    const size_t asked = servers_.asked.size();
    const Step step = step_to(widget);
    {
        const LogCapture log;
        if (const Cost cost = press(widget); !cost.empty()) return to_text(cost);
        if (log.has("getOrderId")) return kPays;
    }
    changes_ = has_changed(asked);
    if (servers_.asked.size() == asked && Sight() == sight) return {};
    const auto fresh = std::ranges::count_if(things_to_touch(), [&](Widget* other) { return !known.contains(other); });
    if (fresh == 0 || depth == kDeepest || (depth > 0 && fresh > kMostInQuestion)) return "";
    pass(0.5);
    way_.push_back(step);
    return look_around(known, depth + 1);
}

/// One after the other until something happens; the answer is how many that were.
size_t Latecomer::try_touches(std::span<Widget* const> widgets, const std::set<Widget*>& known, int depth,
                              std::string& faults) {
    std::string news = elsewhere([&] {
        size_t at = 0;
        std::optional<std::string> what;
        const Sight sight;
        try {
            while (at < widgets.size() && !(what = touch(*widgets[at], sight, known, depth))) ++at;
        } catch (...) {  // a widget isn't there: the way doesn't lead there any more
        }
        return std::to_string(at) + (changes_ ? kChanges : '|') + what.value_or("");
    });
    const size_t bar = news.find_first_of({'|', kChanges});
    if (bar == news.npos && widgets.size() > 1) return try_touches(widgets.first(1), known, depth, faults);
    const size_t at = bar == news.npos ? 0 : std::stoul(news);
    if (at == widgets.size()) return at;
    const bool is_free = bar != news.npos && news[bar] == kChanges;
    news.erase(0, bar + 1);
    Widget& widget = *widgets[at];
    const std::string place = place_of(widget);
    if (news == kPays || news.starts_with(' ')) {  // once more, without the touches before
        const auto cost = [&] { return to_text(press(widget)); };
        news = news == kPays ? at_counter(cost) : elsewhere(cost);
    }
    tell("touch " + std::to_string(depth) + " " + place + " ->" + news.substr(0, news.find('\n')));
    if (news.starts_with(' ')) {
        const Cost cost = read_cost(news);
        way_.push_back(step_to(widget));
        news = come_late(widget, cost);
        if (prices_.size() < kMostPrices) prices_.emplace_back(way_.back(), cost);
        way_.pop_back();
    } else if (!news.empty() && !news.starts_with('\n')) {
        news = "\n    " + place + " " + news;
    }
    faults += news;
    if (is_free) faults += elsewhere([&] { return touch_through_break(widget, {}); });
    return at + 1;
}

std::string Latecomer::look_around(const std::set<Widget*>& before, int depth) {
    std::set<Widget*> known = before;
    std::vector<Widget*> all = things_to_touch(), chosen;
    known.insert(all.begin(), all.end());
    std::map<std::string, int> alike;
    for (Widget* widget : all) {
        if (before.contains(widget)) continue;
        const std::string kind = title_of(view_of(*widget)) + without_numbers(place_of(*widget) + text(*widget));
        const int number = ++alike[kind];
        if (number <= kMostAlike && tried.add(kind + std::to_string(number))) chosen.push_back(widget);
    }
    chosen.resize(std::min(chosen.size(), depth == 0 ? kMostTouches : kMostInNextWindow));
    prices_.clear();
    std::string faults;
    for (std::span<Widget* const> left = chosen; !left.empty();)
        left = left.subspan(try_touches(left, known, depth, faults));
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
