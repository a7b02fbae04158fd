#include "left_open.h"

#include <algorithm>
#include <cmath>
#include <cstdlib>
#include <filesystem>
#include <limits>
#include <map>
#include <optional>
#include <ranges>
#include <set>

#include "app/in_battle.h"
#include "app/view.h"
#include "base/clock.h"
#include "base/random.h"
#include "base/text.h"
#include "engine/scroll_view.h"
#include "engine/stage.h"
#include "happenings.h"
#include "net/message.h"
#include "standin/resets.h"
#include "standin/server.h"
#include "tests/hands/hands.h"
#include "tests/hands/views.h"
#include "tests/hands/within_reach.h"

namespace {

constexpr double kSettles = 3.5;  // seconds until all has been asked for and answered

/// What a process has found out, by what each line is about. Lines are a name or a place, a tab, and what is said
/// there.
using Texts = std::set<std::string>;
using Sayings = std::map<char, Texts>;
constexpr char kLasting = '=', kPassing = '~';  // texts; a countdown goes on while one looks at it
constexpr char kDeed = '!';                     // what the servers had to do

std::string to_text(const Sayings& said) {
    std::string all;
    for (const auto& [mark, texts] : said) {
        for (const std::string& text : texts) all += mark + text + "\n";
    }
    return all;
}

Sayings read_sayings(const std::string& told) {
    Sayings said;
    for (const std::string_view line : string_split(told, '\n')) {
        if (!line.empty()) said[line[0]].emplace(line.substr(1));
    }
    return said;
}

const Texts& about(const Sayings& said, char mark) {
    static const Texts nothing;
    const auto found = said.find(mark);
    return found == said.end() ? nothing : found->second;
}

std::string before_tab(const std::string& line) { return line.substr(0, line.find('\t')); }

void collect_texts(const Node& node, const std::string& place, Texts& texts) {
    if (!node.visible() || node.name() == "CloseTip") return;  // that one comes and goes with what lies over it
    std::string here = node.name().empty() ? place : place + "/" + node.name();
    if (dynamic_cast<const BaseTip*>(&node)) here = hands::title_of(node);  // also where it hangs in another window
    if (const std::string own = hands::own_text(node); !own.empty())
        texts.insert(here + "\t" + replace_all(own, "\n", " "));
    for (const auto& child : node.children()) collect_texts(*child, here, texts);
}

/// Where the player has turned a list's pages, a fresh one begins at its start.
void turn_back(Node& node) {
    if (auto* list = dynamic_cast<ScrollView*>(&node)) list->scroll_to({}, 0);
    for (const auto& child : node.children()) turn_back(*child);
}

/// Some ways ask the web service, by a thread that no other process has.
bool works_alone() { return std::distance(std::filesystem::directory_iterator("/proc/self/task"), {}) == 1; }

/// In windows that are open here and there.
Texts differences(const Sayings& one, const Sayings& other) {
    Texts found;
    const auto view_of = [](const std::string& text) { return text.substr(0, text.find_first_of("/\t")); };
    const auto look_for = [&](const Sayings& from, const Sayings& in) {
        std::set<std::string> views;
        for (const std::string& text : about(in, kLasting)) views.insert(view_of(text));
        std::ranges::copy_if(about(from, kLasting), std::inserter(found, found.end()), [&](const std::string& text) {
            const bool is_said = about(in, kLasting).contains(text) || about(in, kPassing).contains(text);
            return !is_said && views.contains(view_of(text));
        });
    };
    look_for(one, other);
    look_for(other, one);
    return found;
}

/// Between the numbers that stand alone at their place; none where there is anything else.
std::optional<double> distance(const std::string& place, const Sayings& one, const Sayings& other) {
    const auto number_of = [&](const Sayings& said) -> std::optional<double> {
        const Texts& all = about(said, kLasting);
        const auto text = all.lower_bound(place + "\t");
        if (text == all.end() || before_tab(*text) != place) return {};
        if (const auto next = std::next(text); next != all.end() && before_tab(*next) == place) return {};
        const size_t digit = text->find_first_of("0123456789", place.size());
        return digit == text->npos ? std::nullopt : std::optional(std::strtod(text->c_str() + digit, nullptr));
    };
    const auto a = number_of(one), b = number_of(other);
    return a && b ? std::optional(std::abs(*a - *b)) : std::nullopt;
}

std::string describe(const Texts& found, const Texts& kept) {
    std::map<std::string, std::pair<std::string, std::string>> places;
    for (const std::string& text : found) {
        auto& [old, fresh] = places[before_tab(text)];
        (kept.contains(text) ? old : fresh) += " [" + text.substr(text.find('\t') + 1) + "]";
    }
    constexpr size_t kMostTold = 8;
    std::string all;
    for (const auto& [place, says] : places | std::views::take(kMostTold))
        all += "\n    " + place + " says" + says.first + ", a fresh one" + says.second;
    return places.size() > kMostTold ? all + "\n    …" : all;
}

class LeftOpen {
public:
    explicit LeftOpen(const Stall& stall) : stall_(stall), hall_(hands::open_views()) {}
    std::string visit();

private:
    using Views = std::vector<Node*>;

    void happen(const Happening& what);
    std::string keep_open(const Happening& what);
    Sayings open_after(const Happening& what, int times);
    std::string read();
    Sayings read_screen() const;
    Texts changes_since(size_t asked) const;
    Views views_of_screen() const;
    std::string ask_everything() const;
    void rest_until_read() const;
    bool leaves_account_alone(const Happening& what);
    bool can_be_left() const;
    std::string compare(const Happening& what, const Sayings& kept);

    const Stall& stall_;
    StandIn& servers_ = stall_.servers;
    const Views hall_;
    double begun_ = 0, happens_ = 0, happened_ = 0;  // moments by the steady clock, the same for both windows
    size_t asked_ = 0;                               // until it began
};

/// What the servers would say now.
std::string LeftOpen::ask_everything() const {
    std::string answers;
    for (const MessageType* type : servers_.catalogue().all()) {
        if (!servers_.catalogue().is_question(type->id)) continue;
        Packet question{.id = type->id};
        Stream body = Stream::writer(question.body);
        type->stream(type->make().get(), body);
        for (const Packet& answer : servers_.answer(question)) answers += answer.body;
    }
    return std::to_string(std::hash<std::string>{}(answers));
}

/// Some ways to a screen buy something, or set what the servers know. Who came that way before all this happened can't
/// be shown the same. With and without the way, the servers are asked at the same second.
bool LeftOpen::leaves_account_alone(const Happening& what) {
    const auto answers = [&](bool opens) {
        return elsewhere([&] {
            happen(what);
            stall_.leave();
            ask_everything();  // some things go on when somebody looks
            if (opens) stall_.open();
            rest_until_read();
            return ask_everything();
        });
    };
    return answers(true) == answers(false);
}

/// Who closes some windows takes what they show, and can't open them again.
bool LeftOpen::can_be_left() const {
    return elsewhere([&] {
               stall_.open();
               const size_t asked = servers_.asked.size();
               const auto ways = hands::ways_out();
               ways.empty() ? hands::tap_outside() : hands::flick(hands::centre_of(*ways.front()));
               hands::pass(1);
               return std::string(changes_since(asked).empty() ? "" : "takes something");
           })
        .empty();
}

/// But for what lies below the screen, where the way has led to one.
LeftOpen::Views LeftOpen::views_of_screen() const {
    Views views = hands::open_views();
    std::erase_if(views, [](const Node* view) { return !view->shown() || view->name() == "toast"; });
    const auto is_hall = [&](Node* view) { return std::ranges::find(hall_, view) != hall_.end(); };
    if (!std::ranges::all_of(views, is_hall)) std::erase_if(views, is_hall);
    return views;
}

Sayings LeftOpen::read_screen() const {
    constexpr int kLooks = 3;
    turn_back(stage().root());
    std::map<std::string, int> seen;
    for (int look = 0; look < kLooks; ++look) {
        stage().rehearse();
        Texts texts;
        for (const Node* view : views_of_screen()) collect_texts(*view, hands::title_of(*view), texts);
        for (const std::string& text : texts) ++seen[text];
        hands::pass(0.6);
    }
    Sayings said;
    for (const auto& [text, looks] : seen) said[looks == kLooks ? kLasting : kPassing].insert(text);
    return said;
}

/// The same second for both windows, so that their clocks agree.
void LeftOpen::rest_until_read() const {
    constexpr double kLongestWay = 15;  // more than before
    rest(happened_ + std::ceil(3 * (happens_ - begun_)) + kLongestWay - game_clock().steady());
}

std::string LeftOpen::read() {
    rest_until_read();
    if (is_battle_run()) return "";  // that goes on by itself
    Sayings said = read_screen();
    said[kDeed] = changes_since(asked_);
    return to_text(said);
}

Texts LeftOpen::changes_since(size_t asked) const {
    Texts changes;
    for (const int id : servers_.asked | std::views::drop(asked)) {
        const MessageType* type = servers_.catalogue().find(id);
        if (type && type->watched && !servers_.catalogue().is_question(id)) changes.emplace(type->name);
    }
    return changes;
}

/// Otherwise no way to the screen leads on to another day.
void LeftOpen::happen(const Happening& what) {
    hold_calendar(servers_, false);
    what.happen(servers_);
    happened_ = std::round(game_clock().steady()) + kSettles;
    rest(happened_ - game_clock().steady());
    hold_calendar(servers_, true);
}

std::string LeftOpen::keep_open(const Happening& what) {
    const Views open = hands::open_views();
    rest(happens_ - game_clock().steady());
    happen(what);
    for (Node* view : hands::open_views()) {  // what that has brought up lies over it
        if (std::ranges::find(open, view) == open.end()) view->remove();
    }
    return read();
}

/// So many times one after the other. Each number begins later, and with other dice.
Sayings LeftOpen::open_after(const Happening& what, int times) {
    constexpr double kLater = 4;
    return read_sayings(elsewhere([&] {
        seed_random(static_cast<uint64_t>(times));
        rest(happens_ - game_clock().steady());
        happen(what);
        rest(kLater * (times - 1));
        for (int opened = 0; opened < times; ++opened) {
            stall_.leave();
            stall_.open();
        }
        return read();
    }));
}

/// Where fresh windows differ among themselves, there is chance, or something that grows. A number that has stayed
/// further behind than that has been forgotten.
std::string LeftOpen::compare(const Happening& what, const Sayings& kept) {
    constexpr double kLeeway = 10;  // the one that was left open has asked so many times earlier
    const Sayings fresh = open_after(what, 1);
    Texts found = differences(kept, fresh);
    for (int times = 2; times <= 3 && !found.empty(); ++times) {
        std::map<std::string, double> steps;
        const Sayings again = open_after(what, times);
        for (const std::string& text : differences(fresh, again)) {
            const std::string place = before_tab(text);
            steps[place] = distance(place, fresh, again).value_or(std::numeric_limits<double>::infinity());
        }
        std::erase_if(found, [&](const std::string& text) {
            const auto step = steps.find(before_tab(text));
            return step != steps.end() && distance(step->first, kept, fresh).value_or(0) <= kLeeway * step->second;
        });
    }
    // One of the two may have been refused something, or have asked for more by itself.
    const bool does_as_much = std::ranges::includes(about(fresh, kDeed), about(kept, kDeed));
    if (found.empty() || !does_as_much || !leaves_account_alone(what) || !can_be_left()) return "";
    return "\n  " + std::string(what.when) + ":" + describe(found, about(kept, kLasting));
}

std::string LeftOpen::visit() {
    stall_.open();  // what its way makes of the account is so before anything else happens
    stall_.leave();
    if (!works_alone()) return "";
    hold_calendar(servers_, true);
    begun_ = game_clock().steady(), asked_ = servers_.asked.size();

    auto happenings = all_happenings();
    if (!std::getenv("SEEDS")) happenings = happenings.subspan(stall_.dice % happenings.size(), 1);
    constexpr char kNext = '\f';
    const std::string all = elsewhere([&] {
        stall_.open();
        happens_ = std::ceil(game_clock().steady());
        std::string told = std::to_string(happens_);
        for (const Happening& what : happenings) told += kNext + elsewhere([&] { return keep_open(what); });
        return told;
    });
    const auto told = string_split(all, kNext);
    if (told.empty() || told[0] == kEndsClient) return all;
    happens_ = std::stod(std::string(told[0]));
    std::string faults;
    for (size_t i = 0; i + 1 < told.size(); ++i) {
        const std::string kept(told[i + 1]);
        faults += kept == kEndsClient ? "\n  " + std::string(happenings[i].when) + ": " + kept
                                      : compare(happenings[i], read_sayings(kept));
    }
    return faults;
}

}  // namespace

std::string stays_true(const Stall& stall) { return LeftOpen(stall).visit(); }
