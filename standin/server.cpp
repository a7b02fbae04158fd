#include "standin/server.h"

#include <algorithm>

#include "base/clock.h"
#include "net/connection.h"
#include "protocol/catalogue.h"
#include "protocol/login.h"
#include "standin/features.h"
#include "standin/resets.h"

namespace {

/// A line inside the program, on the client's clock.
class LocalLine : public Wire {
public:
    explicit LocalLine(StandIn& servers) : servers_(servers) {}

    void send(Packet packet) override {
        if (servers_.trouble.gone || ended_) return unsent_.push_back(std::move(packet));
        in_game_ |= packet.id == JxMsgLgnBlockCS::kId;
        const double patience = servers_.mood.patience_for(packet, servers_.catalogue());
        if (patience == 0) return answer(packet);
        waiting_.push_back({game_clock().steady() + patience, std::move(packet)});
    }

    std::vector<WireNews> take_news() override {
        if (servers_.trouble.gone || ended_) {  // a line that has ended stays so, whatever was on its way
            if (!std::exchange(ended_, true)) news_.push_back({.kind = WireNews::Lost, .text = "gone"});
            return std::exchange(news_, {});
        }
        if (!std::exchange(open_, true)) {
            servers_.take_pushed();  // what was said while there was no line is lost
            news_.push_back({.kind = WireNews::Connected});
        }
        for (const Timed& request : take_due(waiting_)) answer(request.packet);
        if (in_game_ && !servers_.trouble.silent) keep_time(servers_);
        for (Packet& pushed : servers_.take_pushed()) later({std::move(pushed)});
        for (Timed& answer : take_due(coming_)) {
            news_.push_back({.kind = WireNews::Received, .packet = std::move(answer.packet)});
        }
        return std::exchange(news_, {});
    }

    std::vector<Packet> take_unsent() override { return std::exchange(unsent_, {}); }

private:
    struct Timed {
        double when = 0;
        Packet packet;
    };

    static std::vector<Timed> take_due(std::vector<Timed>& all) {
        std::vector<Timed> due;
        const auto is_due = [now = game_clock().steady()](const Timed& one) { return one.when <= now; };
        std::ranges::copy_if(all, std::back_inserter(due), is_due);
        std::erase_if(all, is_due);
        return due;
    }

    void answer(const Packet& request) {
        std::vector<Packet> answers;
        if (auto refusal = servers_.mood.refuse(request, servers_.catalogue())) {
            servers_.asked.push_back(request.id);
            answers.push_back(std::move(*refusal));
        } else {
            answers = servers_.answer(request);
        }
        for (Mood::Said& said : servers_.mood.say(request.id, std::move(answers))) later(std::move(said));
    }

    void later(Mood::Said said) {
        const double soonest = coming_.empty() ? 0 : coming_.back().when;  // a line never changes the order
        const double leaves = game_clock().steady() + servers_.trouble.late;
        coming_.push_back({std::max(soonest, leaves) + said.after, std::move(said.packet)});
    }

    StandIn& servers_;
    std::vector<Timed> waiting_, coming_;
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
    if (account.newcomer) {
        give_first_things(account);
    } else {
        give_everything(account);
    }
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

/// A reply without any content says "done" to whoever waits for it.
void StandIn::acknowledge(int request) {
    const MessageType* type = catalogue_.find(reply_to(request));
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
