#pragma once

#include <functional>
#include <memory>
#include <string>
#include <string_view>
#include <type_traits>
#include <vector>

#include "base/census.h"
#include "base/event.h"
#include "engine/geometry.h"

class Action;
class Canvas;
class Node;
class NodeTree;

/// Lets a node go: it dies at the end of the frame, so that a callback may remove the view that holds it.
struct BuryNode {
    void operator()(Node* node) const;
};

template <class T>
using Owned = std::unique_ptr<T, BuryNode>;

template <class T, class... Args>
Owned<T> make_node(Args&&... args);

/// The way to remember a node that one doesn't own: none as soon as the node has been removed.
template <class T = Node>
class Weak {
public:
    Weak() = default;
    Weak(T* node);
    T* get() const { return alive_.expired() ? nullptr : node_; }
    T* operator->() const { return get(); }
    explicit operator bool() const { return get() != nullptr; }

private:
    T* node_ = nullptr;
    std::weak_ptr<void> alive_;
};

/// Everything on the screen is a node, and nodes hang in a tree: the parent owns its children.
///
/// **Places.** A child is placed from its parent's lower-left corner. The position says where the node's anchor lies,
/// as a fraction of its size; changing the anchor doesn't correct the position. Siblings are drawn by z, then in the
/// order of adding.
///
/// **Coming and going.** `remove()` runs the exit hooks before it returns and ends everything that the node waits for.
/// `detach()` hands the node over alive, with its children and handlers; its actions and timers rest until it is added
/// again. A hidden node goes on as before, it only isn't drawn and takes no touches.
class Node {
public:
    Node();
    virtual ~Node();
    Node(const Node&) = delete;
    Node& operator=(const Node&) = delete;

    // The tree -------------------------------------------------------------------------------------------------

    /// `parent.add(make_node<Label>("…"), z)`: gives the child back, now owned by the parent. Without a z or a tag it
    /// keeps the ones it has.
    template <class T>
    T& add(Owned<T> child) {
        if constexpr (std::is_same_v<T, Node>) {
            if (!child) child = make_node<Node>();  // a layout that couldn't be loaded
        }
        T& added = *child;
        add_child(std::move(child));
        return added;
    }
    template <class T>
    T& add(Owned<T> child, int z) {
        if (child) child->set_z(z);
        return add(std::move(child));
    }
    template <class T>
    T& add(Owned<T> child, int z, int tag) {
        if (child) child->set_tag(tag);
        return add(std::move(child), z);
    }
    Node* parent() const { return parent_; }
    const std::vector<Owned<Node>>& children() const { return children_; }  // by z, then age
    void remove();                                                          // does nothing where there is no parent
    [[nodiscard]] Owned<Node> detach();
    virtual void remove_children();
    bool running() const { return tree_ != nullptr; }  // in the tree that is on the screen

    // Names ----------------------------------------------------------------------------------------------------

    const std::string& name() const { return name_; }
    void set_name(std::string_view name) { name_ = name; }
    int tag() const { return tag_; }  // in a layout: the id of its text
    void set_tag(int tag) { tag_ = tag; }
    int extra_tag() const { return extra_tag_; }  // whatever the caller wants to find again
    void set_extra_tag(int tag) { extra_tag_ = tag; }

    Node* child(std::string_view name) const;  // a direct child, or none
    Node* child(int tag) const;
    Node* find(std::string_view name);  // the first match at any depth, itself included, or none

    // Place and looks ------------------------------------------------------------------------------------------

    Vec2 position() const { return position_; }
    void set_position(Vec2 position);
    Vec2 anchor() const { return anchor_; }
    void set_anchor(Vec2 anchor);
    Size size() const { return size_; }
    void set_size(Size size);
    Vec2 scale() const { return scale_; }
    void set_scale(float scale) { set_scale(Vec2{scale, scale}); }
    void set_scale(Vec2 scale);
    float rotation() const { return rotation_; }  // clockwise, in degrees
    void set_rotation(float degrees);
    float turn() const { return turn_; }  // about the horizontal axis, in degrees
    void set_turn(float degrees);
    /// Left becomes right in what the node itself draws, in its place; a scale below 0 mirrors its children too.
    void set_mirrored(bool on) { mirrored_ = on; }

    int z() const { return z_; }
    void set_z(int z);
    bool visible() const { return visible_ && hides_ == 0; }
    bool shown() const;  // visible, and so are all above it
    virtual void set_visible(bool visible);
    /// Hidden until this ends, whoever else hides or shows it meanwhile: `covered.hold(below.hide())`.
    [[nodiscard]] Subscription hide();
    float opacity() const { return opacity_; }  // 0 to 1
    void set_opacity(float opacity) { opacity_ = opacity; }
    /// Whether the opacity reaches the children too. Fades always do.
    void set_cascade_opacity(bool on) { cascade_opacity_ = on; }
    Color color() const { return color_; }  // what the node's own picture is multiplied with
    virtual void set_color(Color color) { color_ = color; }
    void set_grey(bool grey) { grey_ = grey; }  // this node and all below it
    bool grey() const { return grey_; }
    void set_white(float part) { white_ = part; }  // bleached, with all below it: a flash; 0 to 1

    Rect bounding_box() const;        // in the parent's space, scaled and turned
    const Affine& transform() const;  // from this node's space to its parent's
    Affine to_world() const;
    Vec2 to_world(Vec2 point) const { return to_world()(point); }
    Vec2 from_world(Vec2 point) const { return to_world().inverse()(point); }
    bool holds_world_point(Vec2 point) const;

    /// Places the children, now and whenever the node's size or one of them changes; layouts use it.
    struct Arranger {
        virtual ~Arranger() = default;
        virtual void arrange(Node& parent) = 0;
    };
    void set_arranger(std::unique_ptr<Arranger> arranger);

    // Waiting --------------------------------------------------------------------------------------------------

    /// Hears an event while the node is on the screen. A node has one listener an event; a new one replaces it.
    template <class Data, class Callback>
    void listen(const EventKey<Data>& key, Callback callback) {
        listen_with(&key, [&key, callback = std::move(callback)] { return events().on(key, callback); });
    }
    /// Keeps a subscription until the node is removed. With a key above 0, a later one with that key replaces it.
    void hold(Subscription subscription, int64_t key = 0);

    /// Runs an action on this node; see engine/action.h. A number above 0 names it; a later one takes its place.
    void run(Action action, int number = 0);
    void stop_actions();  // drops the waiting steps, also a pending removal; calls nothing
    void stop_action(int number);
    bool runs_action(int number) const;

    /// Calls back once after some seconds, or again and again, with the time since the last call. Ends with the node,
    /// or when a timer of the same name is set.
    void after(double seconds, std::function<void()> callback, std::string_view name = {});
    void every(double seconds, std::function<void(double dt)> callback, std::string_view name = {});
    void stop_timer(std::string_view name);

    // For derived nodes ----------------------------------------------------------------------------------------

    virtual void onEnter() {}                    // after the node came into the running tree
    virtual void onExit() {}                     // before it leaves it, whichever ancestor was removed
    virtual void onCleanup() {}                  // on removal only
    virtual void draw(Canvas& canvas);           // in its own space, below its children
    virtual void draw_children(Canvas& canvas);  // clips around it, or leaves out what nobody sees
    virtual bool shows(Vec2 point) const;  // whether children can be seen, and so touched, at this point of its space
    virtual void tick(double dt);          // 60 times a second while running; who doesn't override it costs nothing
    virtual void child_changed(Node& child);  // it came, went, was shown or hidden, or has another size
    virtual void resized() {}                 // after its size changed

protected:
    virtual void leaving() {}   // just before `onExit`: a widget cancels its touches
    virtual void has_left() {}  // just after it, for bases whose derived classes have an `onExit` of their own
    void draw_child(Node& child, Canvas& canvas) { child.draw_tree(canvas); }
    /// A child that nobody sees, such as a row further down in a list: neither drawn nor touched, and `tick` isn't
    /// called for what is in it. Its timers and actions go on.
    static void spare_child(Node& child, bool unseen);

private:
    friend struct BuryNode;
    friend class NodeTree;
    friend class TouchDispatcher;
    template <class T>
    friend class Weak;
    template <class T, class... Args>
    friend Owned<T> make_node(Args&&... args);
    struct Waiting;  // timers, actions, listeners: most nodes have none

    void add_child(Owned<Node> child);
    void place_child(Owned<Node> child);
    Owned<Node> take_child(Node& child);
    void enter(NodeTree& tree);
    void leave();
    void die();
    void draw_tree(Canvas& canvas);

    template <class Value>
    void place(Value& field, Value value);
    std::weak_ptr<void> life() const;
    bool spared() const;  // it, or one above it
    void wake();          // all in it tick again

    Waiting& waiting();
    void listen_with(const void* key, std::function<Subscription()> subscribe);
    void listen_anew();
    void end_listening();
    void end_waiting();
    bool go_on(double dt);  // what it waits for, one tick further; false when that is nothing

    Node* parent_ = nullptr;
    NodeTree* tree_ = nullptr;  // while running
    std::vector<Owned<Node>> children_;
    std::unique_ptr<Waiting> waiting_;
    std::unique_ptr<Arranger> arranger_;
    mutable std::shared_ptr<void> life_;  // what Weak looks at; made when first asked for

    std::string name_;
    int tag_ = 0, extra_tag_ = 0, z_ = 0;
    int busy_place_ = -1;  // in the tree's list of busy nodes
    uint64_t age_ = 0;     // counts up with every adding
    Vec2 position_, anchor_, scale_{1, 1};
    Size size_;
    float rotation_ = 0, turn_ = 0, opacity_ = 1, white_ = 0;
    Color color_;
    mutable Affine transform_;
    mutable bool transform_stale_ = true;
    bool mirrored_ = false, visible_ = true, cascade_opacity_ = false, grey_ = false;
    int16_t hides_ = 0;
    bool ticks_ = false, spared_ = false, dead_ = false;
    [[no_unique_address]] Census<Node> census_;
};

template <class T, class... Args>
Owned<T> make_node(Args&&... args) {
    Owned<T> node(std::make_unique<T>(std::forward<Args>(args)...).release());
    Node& base = *node;
    base.ticks_ = !requires { requires std::is_same_v<decltype(&T::tick), decltype(&Node::tick)>; };
    return node;
}

template <class T>
Weak<T>::Weak(T* node) : node_(node) {
    if (node) alive_ = node->life();
}
