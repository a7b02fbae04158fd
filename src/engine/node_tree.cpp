#include "engine/node_tree.h"

#include "engine/canvas.h"
#include "engine/schedule.h"

NodeTree::NodeTree() : root_(make_node<Node>()) { root_->enter(*this); }

NodeTree::~NodeTree() {
    root_.reset();
    end_frame();
}

void NodeTree::tick(double dt) {
    tick_schedules(dt);
    const size_t count = busy_.size();  // who comes meanwhile waits for the next tick
    for (size_t i = 0; i < count; ++i) {
        Node* node = busy_[i];
        if (node && !node->go_on(dt)) let_rest(*node);
    }
    std::erase(busy_, nullptr);
    for (size_t i = 0; i < busy_.size(); ++i) busy_[i]->busy_place_ = static_cast<int>(i);
}

void NodeTree::draw(Canvas& canvas) {
    find_cover(*root_, way_, boards_, replaced_);
    way_to_cover = way_;
    boards_ahead = boards_;
    replaced_boards = replaced_;
    covered_lights.clear();
    draw_all(canvas);
    way_to_cover = {};
    boards_ahead = {};
    replaced_boards = {};
}

void NodeTree::draw_all(Canvas& canvas) { root_->draw_tree(canvas); }

void NodeTree::keep_busy(Node& node) {
    if (node.busy_place_ >= 0) return;
    node.busy_place_ = static_cast<int>(busy_.size());
    busy_.push_back(&node);
}

void NodeTree::let_rest(Node& node) {
    if (node.busy_place_ >= 0) busy_[std::exchange(node.busy_place_, -1)] = nullptr;
}
