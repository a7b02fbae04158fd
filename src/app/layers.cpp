#include "app/layers.h"

namespace {

Node* find_layer(Layer layer) {
    DORoruSCN* root = get_dororu_scene();
    return root ? &root->layer(layer) : nullptr;
}

template <class NameOrTag>
Node* find_view(Layer layer, NameOrTag wanted) {
    const Node* found = find_layer(layer);
    return found ? found->child(wanted) : nullptr;
}

void remove_view(Node* view) {
    if (view) view->remove();
}

/// A point beside the node, in the space of its parent.
Vec2 in_main_layer(const Node& node, Vec2 point) {
    const Node* main = find_layer(Layer::Main);
    return main && node.parent() ? main->from_world(node.parent()->to_world(point)) : point;
}

}  // namespace

Node* get_from_scene_main(std::string_view name) { return find_view(Layer::Main, name); }
Node* get_from_scn_main(int tag) { return find_view(Layer::Main, tag); }
Node* get_from_scene_top(std::string_view name) { return find_view(Layer::Top, name); }
Node* get_from_scene_tip(std::string_view name) { return find_view(Layer::Tip, name); }

void remove_from_scene_main(std::string_view name) { remove_view(find_view(Layer::Main, name)); }
void remove_from_scene_top(std::string_view name) { remove_view(find_view(Layer::Top, name)); }
void remove_from_scene_tip(std::string_view name) { remove_view(find_view(Layer::Tip, name)); }
void remove_from_scn_tip(int tag) {
    if (tag != 0) remove_view(find_view(Layer::Tip, tag));  // 0 is everybody's, also of the layers in this one
}

void clear_tip_layer() {
    if (Node* bubbles = find_layer(Layer::Bubble)) bubbles->remove_children();
}

void show_guide_node(bool shown) {
    if (Node* guide = find_layer(Layer::Guide)) guide->set_visible(shown);
}

void add_item_tip_touch(Widget& catcher) {
    catcher.on_click([&catcher] { remove_view(catcher.parent()); });
}

Vec2 convert_to_main_space(const Node& node) { return in_main_layer(node, node.position()); }
Vec2 convert_to_space_main(const Node& node) { return in_main_layer(node, node.transform()({})); }

Node* global_event_node() {
    DORoruSCN* root = get_dororu_scene();
    if (!root) return nullptr;
    if (Node* node = root->child("eventNd")) return node;
    Node& node = root->add(make_node<Node>());
    node.set_name("eventNd");
    return &node;
}
