#pragma once

#include <array>
#include <optional>
#include <string_view>

#include "engine/widget.h"

/// Where a view lies on the screen, from the back to the front.
enum class Layer {
    Main,    // full-screen views: login, hall, features
    Top,     // views that hide the main layer behind a cover picture
    Tip,     // pop-ups
    Anim,    // short flights, such as prizes on their way to the bag; behind the pop-ups
    Bubble,  // descriptions that any touch closes
    Guide,
    Message,  // boxes that want an answer
};

enum class Place {
    Centre,  // centred on the visible screen, whatever its shape
    Bottom,  // centred on its lower edge
    Own,     // where the view says
};

/// What a view may ask for when it is shown.
struct ShowOptions {
    Place place = Place::Centre;
    int more_z = 0;            // above others that come later
    bool hide_before = false;  // the views just below it on the main layer hide until it goes
    bool numbered = true;      // false: it stays out of that game; nobody hides it, nobody shows it again
    std::optional<int> z;      // in place of the next one
};

/// The one root of everything that the player sees, with its layers. Every layer is in design units, centred in the
/// frame. One rising counter gives every view its z, so the latest lies on top.
class DORoruSCN : public Widget {
public:
    explicit DORoruSCN(Size frame);

    template <class T>
    T& show(Layer layer, Owned<T> view, const ShowOptions& options = {}) {
        T& shown = *view;
        put(layer, Owned<Node>(view.release()), options);
        return shown;
    }

    Node& layer(Layer layer) { return *layers_[static_cast<size_t>(layer)]; }
    Node* find_view(Layer layer, std::string_view name);  // a direct child, or none
    int next_zval() { return ++last_z_; }

    void tick(double dt) override;
    void onExit() override;

private:
    void put(Layer layer, Owned<Node> view, const ShowOptions& options);
    void give_tag(Node& view, bool hide_before);
    Node& add_layer(Layer layer, Owned<Node> node, Node& parent, int z);
    void show_cover();

    int last_z_ = 100;
    int last_tag_ = 1000;
    std::array<Node*, 7> layers_{};
    Node* cover_ = nullptr;  // hides and blocks the main layer while the top layer holds views; none before the first
};

/// None before the client has one, and while a session ends.
DORoruSCN* get_dororu_scene();

/// Shows or hides the world shell "batWld": a view that covers it saves drawing it.
void SetBaseNodeVisit(bool show);

/// The usual way to show a view; app/layers.h has short words for the commonest cases. Without a root node the view
/// goes, and the answer is none.
template <class T>
T* show_view(Layer layer, Owned<T> view, const ShowOptions& options = {}) {
    DORoruSCN* root = get_dororu_scene();
    return root ? &root->show(layer, std::move(view), options) : nullptr;
}
