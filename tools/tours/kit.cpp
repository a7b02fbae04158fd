#include "app/view.h"
#include "tour.h"

namespace {

struct KitLayout {
    static constexpr auto kLayout = "kit_sample";
    void bind(Binder&) {}
};

/// The pieces that all screens are made of, one after the other.
struct KitView : QVBaseUI {
    KitView() { load<KitLayout>(); }
};

const bool kit = tour.visit(
    "kit", [] { show_view(Layer::Main, make_node<KitView>()); }, 1, Tour::When::Title);

}  // namespace
