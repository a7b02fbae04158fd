#include "wrong_server.h"

#include <algorithm>
#include <cstdio>
#include <cstdlib>
#include <utility>

#include "absurd.h"
#include "common/hub/tab_scene.h"
#include "engine/stage.h"
#include "net/heartbeat.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "tests/hands/hands.h"
#include "tests/hands/within_reach.h"

namespace {

constexpr int kVolleys = 6, kStepsToLeave = 160;

/// What begins, keeps and ends the session stays true: without it no screen would hear anything.
bool is_about_the_line(int id) { return id <= MsgRepeatAcSC::kId || id == JxMsgLgnBlockSC::kId || id >= MSG_CS_HEART; }

const Packet& any_packet(const std::map<int, Packet>& all, Random& dice) {
    return std::next(all.begin(), static_cast<ptrdiff_t>(dice.next() % all.size()))->second;
}

void tell(const MessageType& type) {
    if (std::getenv("LOG")) std::fprintf(stderr, "wrong: %d %s\n", type.id, std::string(type.name).c_str());
}

}  // namespace

class WrongServer::Line : public Wire {
public:
    Line(std::unique_ptr<Wire> honest, WrongServer& server) : honest_(std::move(honest)), server_(server) {}

    void send(Packet packet) override { honest_->send(std::move(packet)); }
    std::vector<Packet> take_unsent() override { return honest_->take_unsent(); }
    std::vector<WireNews> take_news() override {
        std::vector<WireNews> news;
        for (WireNews& one : honest_->take_news()) {
            if (one.kind == WireNews::Received) {
                server_.pass_on(std::move(one.packet), news);
            } else {
                news.push_back(one);
            }
        }
        for (Packet& packet : std::exchange(server_.unasked_, {}))
            news.push_back({WireNews::Received, std::move(packet)});
        return news;
    }

private:
    std::unique_ptr<Wire> honest_;
    WrongServer& server_;
};

WrongServer::WrongServer() { add_all_messages(catalogue_); }

std::unique_ptr<Wire> WrongServer::tap(std::unique_ptr<Wire> line) {
    return std::make_unique<Line>(std::move(line), *this);
}

void WrongServer::pass_on(Packet packet, std::vector<WireNews>& news) {
    const MessageType* type = catalogue_.find(packet.id);
    if (deaf_ && !is_about_the_line(packet.id)) return;
    if (type && !is_about_the_line(packet.id)) {
        (screen_open_ ? on_screen_ : at_login_)[packet.id] = packet;
        if (lying_ && dice_.next() % 4 != 0) {
            tell(*type);
            packet = make_absurd(*type, packet, dice_);
            if (dice_.next() % 4 == 0) news.push_back({WireNews::Received, packet});
        }
    }
    news.push_back({WireNews::Received, std::move(packet)});
}

/// Something that the screen has heard, something that the store has, and a neighbour of each in the catalogue: the
/// messages of one feature have numbers close to each other.
void WrongServer::say_unasked() {
    constexpr int kNear = 8;
    for (const auto* heard : {&on_screen_, &at_login_}) {
        if (heard->empty()) continue;
        const Packet& known = any_packet(*heard, dice_);
        tell(*catalogue_.find(known.id));
        unasked_.push_back(make_absurd(*catalogue_.find(known.id), known, dice_));

        const MessageType* other = catalogue_.find(known.id + 2 * static_cast<int>(dice_.between(-kNear, kNear)));
        if (!other || is_about_the_line(other->id)) continue;
        tell(*other);
        unasked_.push_back(invent(*other, dice_));
    }
}

void WrongServer::touch_something() {
    const auto widgets = hands::within_reach();
    if (!widgets.empty()) hands::flick(hands::centre_of(*widgets[dice_.next() % widgets.size()]));
}

std::string WrongServer::pester(uint64_t seed, const std::function<void()>& open_screen) {
    dice_ = Random(seed);
    screen_open_ = true;
    open_screen();
    lying_ = true;
    for (int volley = 0; volley < kVolleys; ++volley) {
        say_unasked();
        hands::pass(0.1);
        touch_something();
        hands::pass(0.2);
        stage().rehearse();
    }
    if (std::string why = leave(); !why.empty()) return why;

    switch_bottom_button("batBTN");
    lying_ = true;
    open_screen();
    stage().rehearse();
    return leave();
}

/// By the usual buttons, and where they don't help by any, until the hall's tabs can be touched.
std::string WrongServer::leave() {
    lying_ = false;
    for (int step = 0; step < kStepsToLeave; ++step) {
        const auto widgets = hands::within_reach();
        if (std::ranges::find(widgets, "batBTN", &Node::name) != widgets.end()) return "";

        const bool usual = step < kStepsToLeave / 4;
        const auto ways = hands::ways_out();
        if (!usual && step % 4 == 0) {
            touch_something();
        } else if (!ways.empty()) {
            hands::flick(hands::centre_of(*ways[usual ? 0 : dice_.next() % ways.size()]));
        } else {
            hands::tap_outside();
        }
        hands::pass(usual ? 0.3 : 1);
    }
    return "can't be left. Within reach: " + hands::names_within_reach() + hands::describe_screen();
}
