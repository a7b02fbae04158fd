#pragma once

#include <functional>
#include <map>
#include <string>
#include <utility>
#include <vector>

#include "base/log.h"
#include "net/message.h"
#include "net/wire.h"
#include "standin/account.h"
#include "standin/mood.h"

/// The login server and the game server to play against, on a desk and in tests. They speak the client's own messages
/// and keep one account. What they don't know they acknowledge, so that no screen waits for ever.
///
/// A test has them inside the program, on the client's clock, and makes them as bad as it likes:
///
///     StandIn servers;
///     servers.plug_in();              // the client's connections lead here from now on
///     servers.trouble.late = 2;
///     servers.on([&](const JxGetBagMsg&) { return JxGetBagMsgAck{.mIsEnd = 1}; });
class StandIn {
public:
    StandIn();

    Account account;

    /// A feature's share of the account, by who plays. It is given once, when the account is opened.
    void for_veteran(std::function<void()> share) { veteran_shares_.push_back(std::move(share)); }
    void for_newcomer(std::function<void()> share) { newcomer_shares_.push_back(std::move(share)); }
    /// Happens by itself at the game's gate. A test calls it earlier to change what the player starts with.
    void open_account();
    bool is_account_open() const { return account_open_; }

    /// What the servers have of their own, one of each type: the calendar, the till, who listens to deeds.
    template <class T>
    T& part() {
        return parts_.get<T>();
    }

    Trouble trouble;
    Mood mood{trouble};

    /// Answers one kind of request. The handler's result is the reply; what else the client must hear, it pushes.
    template <class Handler>
    void on(Handler handler) {
        add(std::function(std::move(handler)));
    }

    /// Takes back a test's own answer.
    template <Message M>
    void answer_as_usual() {
        handlers_.erase(M::kId);
        if (usual_.contains(M::kId)) handlers_[M::kId] = usual_[M::kId];
    }

    /// Says something on its own account. Inside a handler it goes out before the reply.
    template <Message M>
    void push(const M& message) {
        out_.push_back({.id = M::kId, .body = encode(message)});
    }

    /// Takes one request and gives all that is to be said now.
    std::vector<Packet> answer(const Packet& request);
    std::vector<Packet> take_pushed() { return std::exchange(out_, {}); }

    /// The ids of all requests so far, for tests.
    std::vector<int> asked;
    int count_asked(int id) const;
    const MessageCatalogue& catalogue() const { return catalogue_; }

    void plug_in();
    Dialer dialer();

    /// Where the client is sent for the game server after it has chosen one.
    std::string game_host = "127.0.0.1";
    int game_port = 1;

private:
    template <class Reply, Message M>
    void add(std::function<Reply(const M&)> handler) {
        handlers_[M::kId] = [this, handler = std::move(handler)](const std::string& body) {
            M request;
            if (!decode(body, request)) return log_line("StandIn", {{"MsgID", M::kId}}, "can't be read");
            if constexpr (std::is_void_v<Reply>) {
                handler(request);
            } else {
                static_assert(Reply::kId == reply_to(M::kId), "This isn't what the client waits for.");
                push(handler(request));
            }
        };
    }

    void acknowledge(int request);

    MessageCatalogue catalogue_;
    std::map<int, std::function<void(const std::string&body)>> handlers_, usual_;
    std::vector<Packet> out_;
    std::vector<std::function<void()>> veteran_shares_, newcomer_shares_;
    bool account_open_ = false;
    Owner parts_;
};
