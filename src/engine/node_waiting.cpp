#include <algorithm>

#include "base/log.h"
#include "engine/action.h"
#include "engine/node.h"
#include "engine/node_tree.h"
#include "engine/timer_list.h"

namespace {

struct RunningAction {
    RunningAction(Action action, int number) : action(std::move(action)), number(number) {}

    void go_on(Node& node, double dt) {
        if (!run) run = action.start({node, stopped});
        time = std::min(time + dt, action.duration());
        run->go_to(time);
        if (time >= action.duration() && node.running()) stopped = true;
    }

    Action action;
    int number;
    bool stopped = false;
    double time = 0;
    std::unique_ptr<Action::Run> run;
};

struct Listener {
    const void* key;
    std::function<Subscription()> subscribe;
    Subscription now;  // while running
};

}  // namespace

struct Node::Waiting {
    TimerList timers;
    std::vector<std::unique_ptr<RunningAction>> actions;  // by pointer: a callback may start others
    std::vector<Listener> listeners;
    std::vector<std::pair<int64_t, Subscription>> held;
};

Node::Node() = default;
Node::~Node() = default;

Node::Waiting& Node::waiting() {
    if (!waiting_) waiting_ = std::make_unique<Waiting>();
    if (tree_) tree_->keep_busy(*this);
    return *waiting_;
}

std::weak_ptr<void> Node::life() const {
    if (!life_ && !dead_) life_ = std::make_shared<char>();
    return life_;
}

void Node::listen_with(const void* key, std::function<Subscription()> subscribe) {
    auto& listeners = waiting().listeners;
    const auto found = std::ranges::find(listeners, key, &Listener::key);
    // A row that shows somebody else now listens anew from the same place. From another place it is a mistake.
    if (found != listeners.end() && found->subscribe.target_type() != subscribe.target_type()) {
        const auto& event = *static_cast<const std::string_view*>(key);  // an event's key begins with its name
        log_line("Node::listen", {{"event", event}, {"node", name()}}, "replacesListener");
    }
    Listener& listener = found != listeners.end() ? *found : listeners.emplace_back(key);
    listener.now.end();
    listener.subscribe = std::move(subscribe);
    if (tree_) listener.now = listener.subscribe();
}

void Node::listen_anew() {
    if (!waiting_) return;
    for (Listener& listener : waiting_->listeners) listener.now = listener.subscribe();
}

void Node::end_listening() {
    if (!waiting_) return;
    for (Listener& listener : waiting_->listeners) listener.now.end();
}

void Node::hold(Subscription subscription, int64_t key) {
    if (dead_) return;
    auto& held = waiting().held;
    std::erase_if(held, [&](const auto& entry) { return !entry.second || (key > 0 && entry.first == key); });
    held.emplace_back(key, std::move(subscription));
}

void Node::end_waiting() {
    if (!waiting_) return;
    stop_actions();
    waiting_->timers.end_all();
    end_listening();
    const auto held = std::exchange(waiting_->held, {});
}

void Node::run(Action action, int number) {
    if (number > 0) stop_action(number);
    if (!dead_) waiting().actions.push_back(std::make_unique<RunningAction>(std::move(action), number));
}

void Node::stop_actions() {
    if (!waiting_) return;
    for (const auto& action : waiting_->actions) action->stopped = true;
}

void Node::stop_action(int number) {
    if (!waiting_) return;
    for (const auto& action : waiting_->actions) action->stopped |= action->number == number;
}

bool Node::runs_action(int number) const {
    return waiting_ && std::ranges::any_of(waiting_->actions, [number](const auto& action) {
               return action->number == number && !action->stopped;
           });
}

void Node::after(double seconds, std::function<void()> callback, std::string_view name) {
    if (dead_) return;
    if (!name.empty()) stop_timer(name);
    waiting().timers.add(
        seconds, [callback = std::move(callback)](double) { callback(); }, name);
}

void Node::every(double seconds, std::function<void(double dt)> callback, std::string_view name) {
    if (dead_) return;
    if (!name.empty()) stop_timer(name);
    waiting().timers.add_every(seconds, std::move(callback), name);
}

void Node::stop_timer(std::string_view name) {
    if (waiting_) waiting_->timers.end(name);
}

bool Node::go_on(double dt) {
    const bool ticks = ticks_ && !spared();
    if (ticks) tick(dt);
    if (!waiting_) return ticks;
    if (tree_) waiting_->timers.tick(dt);
    auto& actions = waiting_->actions;
    for (size_t i = 0, count = actions.size(); i < count && tree_; ++i) {
        if (!actions[i]->stopped) actions[i]->go_on(*this, dt);
    }
    std::erase_if(actions, [](const auto& action) { return action->stopped; });
    return ticks || !actions.empty() || !waiting_->timers.empty();
}

void Node::spare_child(Node& child, bool unseen) {
    if (std::exchange(child.spared_, unseen) && !unseen) child.wake();
}

void Node::wake() {
    if (tree_ && ticks_) tree_->keep_busy(*this);
    for (const auto& child : children_) child->wake();
}

bool Node::spared() const {
    const Node* node = this;
    while (node && !node->spared_) node = node->parent_;
    return node != nullptr;
}
