#pragma once

#include <string_view>

#include "engine/node.h"
#include "engine/widget.h"

/// Where a view lies on the screen, from the back to the front.
enum class Layer {
    Main,    // full-screen views: login, hall, features
    Top,     // views that hide the main layer behind a cover picture
    Tip,     // pop-ups
    Anim,    // short flights, such as prizes on their way to the bag
    Bubble,  // descriptions that any touch closes
    Guide,
    Message,  // boxes that want an answer
};

enum class Place {
    Centre,  // centred on the visible screen, whatever its shape
    Bottom,  // centred on its lower edge
    Own,     // where the view says
};

/// The one root of everything that the player sees, with its layers. All layers but the covers are in design units,
/// centred in the frame. One rising counter gives every view its z, so the latest lies on top.
class DORoruSCN : public Widget {
public:
    explicit DORoruSCN(Size frame);

    /// Puts a view on a layer. With `hide_before`, the views just below it on the main layer hide until it goes.
    template <class T>
    T& show(Layer layer, Owned<T> view, Place place = Place::Centre, int more_z = 0, bool hide_before = false) {
        T& shown = *view;
        put(layer, Owned<Node>(view.release()), place, more_z, hide_before);
        return shown;
    }

    Node& layer(Layer layer);
    Node* find_view(Layer layer, std::string_view name);  // a direct child, or none
    int next_zval() { return ++last_z_; }

    /// A node's place in the main layer's space.
    Vec2 convert_to_main_space(const Node& node);

    void tick(double dt) override;

private:
    void put(Layer layer, Owned<Node> view, Place place, int more_z, bool hide_before);

    int last_z_ = 100;
    int last_tag_ = 1000;
    Node* layers_[7] = {};
    Node* cover_ = nullptr;  // hides and blocks the main layer while the top layer holds views
    double cover_check_ = 0;
};

/// None before the client has one, and while a session ends.
DORoruSCN* get_dororu_scene();

/// The usual ways to show a view; nothing happens to a view when there is no root node.
template <class T>
T* show_view(Layer layer, Owned<T> view, Place place = Place::Centre) {
    DORoruSCN* root = get_dororu_scene();
    return root ? &root->show(layer, std::move(view), place) : nullptr;
}
