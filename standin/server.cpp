#include "standin/server.h"

#include <algorithm>

#include "base/clock.h"
#include "net/connection.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/features.h"
#include "standin/resets.h"

namespace {

/// Messages of one kind keep their order; which kind comes first, no client may count on.
void mix(std::vector<Packet>& answers, uint32_t order) {
    const auto place = [order](const Packet& packet) {
        return (static_cast<uint32_t>(packet.id) + order) * 2654435761u;
    };
    if (order != 0) std::ranges::stable_sort(answers, {}, place);
}

/// A line inside the program, on the client's clock.
class LocalLine : public Wire {
public:
    explicit LocalLine(StandIn& servers) : servers_(servers) {}

    void send(Packet packet) override {
        if (servers_.trouble.gone || ended_) return unsent_.push_back(std::move(packet));
        in_game_ |= packet.id == JxMsgLgnBlockCS::kId;
        std::vector<Packet> answers = servers_.answer(packet);
        mix(answers, servers_.trouble.mixed);
        for (Packet& answer : answers) later(std::move(answer));
    }

    std::vector<WireNews> take_news() override {
        if (servers_.trouble.gone || ended_) {  // a line that has ended stays so, whatever was on its way
            if (!std::exchange(ended_, true)) news_.push_back({.kind = WireNews::Lost, .text = "gone"});
            return std::exchange(news_, {});
        }
        if (!std::exchange(open_, true)) news_.push_back({.kind = WireNews::Connected});
        if (in_game_ && !servers_.trouble.silent) keep_time(servers_);
        for (Packet& pushed : servers_.take_pushed()) later(std::move(pushed));
        while (!coming_.empty() && coming_.front().when <= game_clock().steady()) {
            news_.push_back({.kind = WireNews::Received, .packet = std::move(coming_.front().packet)});
            coming_.erase(coming_.begin());
        }
        return std::exchange(news_, {});
    }

    std::vector<Packet> take_unsent() override { return std::exchange(unsent_, {}); }

private:
    struct Coming {
        double when = 0;
        Packet packet;
    };

    void later(Packet packet) {
        const double soonest = coming_.empty() ? 0 : coming_.back().when;  // a line never changes the order
        coming_.push_back({std::max(soonest, game_clock().steady() + servers_.trouble.late), std::move(packet)});
    }

    StandIn& servers_;
    std::vector<Coming> coming_;
    std::vector<WireNews> news_;
    std::vector<Packet> unsent_;
    bool open_ = false, ended_ = false, in_game_ = false;
};

}  // namespace

StandIn::StandIn() {
    add_all_messages(catalogue_);
    start_calendar();
    answer_all_features(*this);
    usual_ = handlers_;
}

void StandIn::open_account() {
    if (std::exchange(account_open_, true)) return;
    account.newcomer ? give_first_things(account) : give_everything(account);
    for (const auto& share : account.newcomer ? newcomer_shares_ : veteran_shares_) share();
    out_.clear();  // the client asks for all of it
}

std::vector<Packet> StandIn::answer(const Packet& request) {
    asked.push_back(request.id);
    if (trouble.silent) return {};
    keep_time(*this);
    if (const auto known = handlers_.find(request.id); known != handlers_.end()) {
        known->second(request.body);
    } else {
        acknowledge(request.id);
    }
    return take_pushed();
}

/// The reply of a request has the next id; one without any content says "done" to whoever waits for it.
void StandIn::acknowledge(int request) {
    const MessageType* type = catalogue_.find(request + 1);
    if (!type) return;
    const auto reply = type->make();
    if (type->finish) type->finish(reply.get());
    Packet packet{.id = type->id};
    Stream stream = Stream::writer(packet.body);
    type->stream(reply.get(), stream);
    out_.push_back(std::move(packet));
}

int StandIn::count_asked(int id) const { return static_cast<int>(std::ranges::count(asked, id)); }

Dialer StandIn::dialer() {
    return [this](const std::string&, int) { return std::make_unique<LocalLine>(*this); };
}

void StandIn::plug_in() { jex_net().set_dialer(dialer()); }
