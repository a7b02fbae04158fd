#pragma once

#include <string_view>

#include "app/root_node.h"

// The commonest ways to `show_view`, each in one word. They give the view back, or none without a root node.

/// A window or a screen, in the middle. With `hide_before` those further below it aren't drawn until it goes.
template <class T>
T* add_to_main_center(Owned<T> view, bool hide_before = false) {
    return show_view(Layer::Main, std::move(view), {.hide_before = hide_before});
}
/// The same where the view says.
template <class T>
T* add_to_main_free(Owned<T> view, bool hide_before = false) {
    return show_view(Layer::Main, std::move(view), {.place = Place::Own, .hide_before = hide_before});
}
/// A scene such as a battle, which no window hides or shows again.
template <class T>
T* add_to_main_scene(Owned<T> view, int more_z = 0, Place place = Place::Own) {
    return show_view(Layer::Main, std::move(view), {.place = place, .more_z = more_z, .numbered = false});
}
/// Over a picture that covers the whole main layer.
template <class T>
T* add_to_scene_top(Owned<T> view, Place place = Place::Own, int more_z = 0) {
    return show_view(Layer::Top, std::move(view), {.place = place, .more_z = more_z});
}
/// A pop-up, above all that are there,
template <class T>
T* add_to_scene_tip(Owned<T> view, Place place = Place::Centre) {
    return show_view(Layer::Tip, std::move(view), {.place = place});
}
/// or at a z of its own.
template <class T>
T* add_to_center_scene_tip(Owned<T> view, std::optional<int> z = {}) {
    return show_view(Layer::Tip, std::move(view), {.z = z});
}
/// A box that wants an answer.
template <class T>
T* add_to_msg_box(Owned<T> view, int more_z = 0) {
    return show_view(Layer::Message, std::move(view), {.more_z = more_z});
}

// Views by their names; where there is none, nothing is found and nothing removed. Who has opened a view keeps a
// `Weak` or a `ViewSlot` instead.

Node* get_from_scene_main(std::string_view name);
Node* get_from_scn_main(int tag);
Node* get_from_scene_top(std::string_view name);
Node* get_from_scene_tip(std::string_view name);

void remove_from_scene_main(std::string_view name);
void remove_from_scene_top(std::string_view name);
void remove_from_scene_tip(std::string_view name);
void remove_from_scn_tip(int tag);

void clear_tip_layer();  // closes the bubbles, as a touch would
void show_guide_node(bool shown);

/// A touch on this widget removes the one that it hangs in: a tip that closes wherever it is touched.
void add_item_tip_touch(Widget& catcher);

/// Where a node's anchor lies in the main layer, and where its lower-left corner does: for what flies from there.
Vec2 convert_to_main_space(const Node& node);
Vec2 convert_to_space_main(const Node& node);

/// Where listeners hang that belong to no view; none without a root node.
Node* global_event_node();

/// Hears of an event for the rest of the session. There is one such listener an event: a later one takes its place, so
/// features that share an event each hold the Subscription of `events().on` instead.
template <class Data, class Callback>
void add_global_event_listener(const EventKey<Data>& key, Callback callback) {
    if (Node* node = global_event_node()) node->listen(key, std::move(callback));
}
