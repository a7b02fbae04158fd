#include "standin/server.h"

#include <algorithm>

#include "base/clock.h"
#include "net/connection.h"
#include "protocol/catalogue.h"

namespace {

/// A line inside the program, on the client's clock.
class LocalLine : public Wire {
public:
    explicit LocalLine(StandIn& servers) : servers_(servers) {}

    void send(Packet packet) override {
        if (servers_.trouble.gone || ended_) return unsent_.push_back(std::move(packet));
        for (Packet& answer : servers_.answer(packet)) later(std::move(answer));
    }

    std::vector<WireNews> take_news() override {
        if (servers_.trouble.gone || ended_) {  // a line that has ended stays so, whatever was on its way
            if (!std::exchange(ended_, true)) news_.push_back({.kind = WireNews::Lost, .text = "gone"});
            return std::exchange(news_, {});
        }
        if (!std::exchange(open_, true)) news_.push_back({.kind = WireNews::Connected});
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
    bool open_ = false, ended_ = false;
};

}  // namespace

StandIn::StandIn() {
    add_all_messages(catalogue_);
    for (const auto answer :
         {answer_bag,   answer_battles, answer_castle,       answer_chat,     answer_events,   answer_formations,
          answer_gear,  answer_gifts,   answer_hero_changes, answer_heroes,   answer_journey,  answer_login,
          answer_mail,  answer_people,  answer_rankings,     answer_red_dots, answer_settings, answer_shops,
          answer_tasks, answer_temple,  answer_territory,    answer_training}) {
        answer(*this);
    }
}

std::vector<Packet> StandIn::answer(const Packet& request) {
    asked.push_back(request.id);
    if (trouble.silent) return {};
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
