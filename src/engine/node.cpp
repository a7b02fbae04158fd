#include "engine/node.h"

#include <algorithm>
#include <cmath>
#include <numbers>
#include <ranges>

#include "engine/canvas.h"
#include "engine/cover.h"
#include "engine/node_tree.h"

// The tree ------------------------------------------------------------------------------------------------------------

namespace {

/// Children may come and go while their parent speaks to them, so it speaks to those who were there at the start.
std::vector<Node*> now_in(const std::vector<Owned<Node>>& children) {
    std::vector<Node*> nodes;
    nodes.reserve(children.size());
    for (const auto& child : children) nodes.push_back(child.get());
    return nodes;
}

uint64_t next_age() {
    static uint64_t age = 0;
    return ++age;
}

}  // namespace

void Node::add_child(Owned<Node> child) {
    Node& added = *child;
    for (const Node* above = this; above; above = above->parent_) {
        if (above == &added) return;  // nobody hangs below itself; letting it go would take all of it along
    }
    added.parent_ = this;
    added.age_ = next_age();
    added.spared_ = false;
    place_child(std::move(child));
    child_changed(added);
    if (tree_ && added.parent_ == this) added.enter(*tree_);
}

void Node::place_child(Owned<Node> child) {
    const auto before = [](const Owned<Node>& a, const Owned<Node>& b) {
        return a->z_ != b->z_ ? a->z_ < b->z_ : a->age_ < b->age_;
    };
    const bool last = children_.empty() || before(children_.back(), child);
    const auto place = last ? children_.end() : std::ranges::upper_bound(children_, child, before);
    children_.insert(place, std::move(child));
}

Owned<Node> Node::take_child(Node& child) {
    const auto place = std::ranges::find(children_, &child, &Owned<Node>::get);
    Owned<Node> taken = std::move(*place);
    children_.erase(place);
    return taken;
}

/// Fighters who walk do so all the time, and hardly ever pass another: only those between the old and the new place
/// move.
void Node::set_z(int z) {
    const auto rank = [](const Owned<Node>& child) { return std::pair(child->z_, child->age_); };
    const std::pair before(z_, age_), now(z, age_);
    if (z_ == z) return;
    if (!parent_) {
        z_ = z;
        return;
    }
    auto& all = parent_->children_;
    const auto old = std::ranges::lower_bound(all, before, {}, rank);
    if (now > before) {
        const auto end = std::ranges::lower_bound(old + 1, all.end(), now, {}, rank);
        std::rotate(old, old + 1, end);
    } else {
        std::rotate(std::ranges::lower_bound(all.begin(), old, now, {}, rank), old, old + 1);
    }
    z_ = z;
}

Owned<Node> Node::detach() {
    leave();
    if (!parent_ || tree_) return {};  // an exit hook was faster
    Node& left = *std::exchange(parent_, nullptr);
    Owned<Node> self = left.take_child(*this);
    left.child_changed(*this);
    return self;
}

void Node::remove() { const Owned<Node> dies = detach(); }

void Node::remove_children() {
    for (Node* child : now_in(children_) | std::views::reverse) {
        if (child->parent_ == this) child->remove();
    }
}

void Node::enter(NodeTree& tree) {
    tree_ = &tree;
    if (ticks_ || waiting_) tree.keep_busy(*this);
    listen_anew();
    onEnter();
    if (children_.empty()) return;
    for (Node* child : now_in(children_)) {
        if (tree_ && child->parent_ == this && !child->tree_) child->enter(tree);
    }
}

void Node::leave() {
    if (!tree_) return;
    leaving();
    if (!tree_) return;
    tree_->let_rest(*this);
    tree_ = nullptr;
    onExit();
    has_left();
    end_listening();
    if (children_.empty()) return;
    for (Node* child : now_in(children_)) {
        if (child->parent_ == this) child->leave();
    }
}

// Dying ---------------------------------------------------------------------------------------------------------------

namespace {

/// Nodes that were let go in this frame. Never destroyed itself, since nodes are let go up to the program's end.
std::vector<std::unique_ptr<Node>>& graveyard() {
    static auto* yard = std::make_unique<std::vector<std::unique_ptr<Node>>>().release();
    return *yard;
}

}  // namespace

void BuryNode::operator()(Node* node) const {
    node->parent_ = nullptr;
    node->leave();
    node->die();
    graveyard().emplace_back(node);
}

void Node::die() {
    if (std::exchange(dead_, true)) return;
    onCleanup();
    life_.reset();
    end_waiting();
    for (Node* child : now_in(children_)) child->die();
}

void NodeTree::end_frame() {
    while (!graveyard().empty()) {  // the children of the dead follow, and whatever their callbacks held
        const auto dead = std::exchange(graveyard(), {});
    }
}

// Names ---------------------------------------------------------------------------------------------------------------

namespace {

template <class Is>
Node* child_that(const Node& parent, Is is) {
    const auto found = std::ranges::find_if(parent.children(), [&](const auto& child) { return is(*child); });
    return found == parent.children().end() ? nullptr : found->get();
}

template <class Is>
Node* first_that(Node& node, Is is) {
    if (is(node)) return &node;
    for (const auto& child : node.children()) {
        if (Node* found = first_that(*child, is)) return found;
    }
    return nullptr;
}

auto named(std::string_view name) {
    return [name](const Node& node) { return node.name() == name; };
}
auto tagged(int tag) {
    return [tag](const Node& node) { return node.tag() == tag; };
}

}  // namespace

Node* Node::child(std::string_view name) const { return child_that(*this, named(name)); }
Node* Node::child(int tag) const { return child_that(*this, tagged(tag)); }
Node* Node::find(std::string_view name) { return first_that(*this, named(name)); }

// Place and looks -----------------------------------------------------------------------------------------------------

template <class Value>
void Node::place(Value& field, Value value) {
    field = value;
    transform_stale_ = true;
}

void Node::set_position(Vec2 position) { place(position_, position); }
void Node::set_anchor(Vec2 anchor) { place(anchor_, anchor); }
void Node::set_scale(Vec2 scale) { place(scale_, scale); }
void Node::set_rotation(float degrees) { place(rotation_, degrees); }
void Node::set_turn(float degrees) { place(turn_, degrees); }
void Node::set_size(Size size) {
    if (size == size_) return;
    place(size_, size);
    resized();
    if (arranger_) arranger_->arrange(*this);
    if (parent_) parent_->child_changed(*this);
}
void Node::set_visible(bool visible) {
    if (std::exchange(visible_, visible) != visible && parent_) parent_->child_changed(*this);
}

Subscription Node::hide() {
    const auto count = [](Node& node, int16_t change) {
        const bool was_visible = node.visible();
        node.hides_ += change;
        if (node.visible() != was_visible && node.parent_) node.parent_->child_changed(node);
    };
    count(*this, 1);
    return when_ended([self = Weak<Node>(this), count] {
        if (Node* node = self.get()) count(*node, -1);
    });
}

void Node::set_arranger(std::unique_ptr<Arranger> arranger) {
    arranger_ = std::move(arranger);
    if (arranger_) arranger_->arrange(*this);
}
void Node::child_changed(Node&) {
    if (arranger_) arranger_->arrange(*this);
}

const Affine& Node::transform() const {
    if (!std::exchange(transform_stale_, false)) return transform_;
    constexpr float kRadians = std::numbers::pi_v<float> / 180;
    const float sx = scale_.x, sy = turn_ == 0 ? scale_.y : scale_.y * std::cos(turn_ * kRadians);
    if (rotation_ == 0) {  // as most are
        transform_ = {sx, 0, 0, sy, position_.x, position_.y};
    } else {
        const float cos = std::cos(rotation_ * kRadians), sin = std::sin(rotation_ * kRadians);
        transform_ = {cos * sx, -sin * sx, sin * sy, cos * sy, position_.x, position_.y};
    }
    const Vec2 corner = transform_({-anchor_.x * size_.w, -anchor_.y * size_.h});
    transform_.tx = corner.x, transform_.ty = corner.y;
    return transform_;
}

Affine Node::to_world() const {
    Affine whole = transform();
    for (const Node* above = parent_; above; above = above->parent_) whole = above->transform() * whole;
    return whole;
}

Rect Node::bounding_box() const {
    const Affine& out = transform();
    const Vec2 corners[] = {out({0, 0}), out({size_.w, 0}), out({0, size_.h}), out({size_.w, size_.h})};
    const auto [left, right] = std::ranges::minmax(corners | std::views::transform(&Vec2::x));
    const auto [low, high] = std::ranges::minmax(corners | std::views::transform(&Vec2::y));
    return {left, low, right - left, high - low};
}

bool Node::holds_world_point(Vec2 point) const {
    const Affine out = to_world();
    if (out.a * out.d == out.b * out.c) return false;  // scaled to nothing
    return Rect{0, 0, size_.w, size_.h}.contains(out.inverse()(point));
}

bool Node::shown() const {
    const Node* node = this;
    while (node && node->visible()) node = node->parent_;
    return !node;
}

// Drawing -------------------------------------------------------------------------------------------------------------

/// The look is worked out in place: a screen has thousands of nodes, and copies would take as long as the rest.
void Node::draw_tree(Canvas& canvas) {
    if (!visible() || spared_) return;
    const bool leads = !way_to_cover.empty() && way_to_cover.front() == this;
    if (leads) way_to_cover = way_to_cover.subspan(1);
    const bool covered = leads && !way_to_cover.empty();
    const Canvas::Look outer = canvas.look;
    Canvas::Look& look = canvas.look;
    look.transform = outer.transform * transform();
    look.opacity *= opacity_;
    look.grey |= grey_;
    look.white = std::max(look.white, white_);
    const auto draw_itself = [&] {
        if (look.opacity <= 0 || covered) return;
        if (mirrored_) look.transform = look.transform * Affine{-1, 0, 0, 1, size_.w, 0};
        draw(canvas);
    };
    if (children_.empty()) {
        draw_itself();
    } else {
        const Canvas::Look inner = look;
        draw_itself();
        look = inner;
        if (!cascade_opacity_) look.opacity = outer.opacity;
        draw_children(canvas);
    }
    look = outer;
}

void Node::draw(Canvas&) {}
void Node::draw_children(Canvas& canvas) {
    auto child = children_.begin();
    if (!way_to_cover.empty()) {
        child = std::ranges::find(children_, way_to_cover.front(), &Owned<Node>::get);
        if (child == children_.end()) child = children_.begin();
    }
    for (; child != children_.end(); ++child) (*child)->draw_tree(canvas);
}
bool Node::shows(Vec2) const { return true; }
void Node::tick(double) {}
