// What all screens are made of.

#include "app/bubble.h"
#include "app/view.h"
#include "engine/stage.h"
#include "tour.h"

namespace {

struct KitLayout {
    static constexpr auto kLayout = "kit_sample";
    void bind(Binder&) {}
};

struct KitView : QVBaseUI {
    KitView() { load<KitLayout>(); }
};

void open_kit() { show_view(Layer::Main, make_node<KitView>()); }

const bool kit = tour.visit("kit", open_kit);

const bool bubble = tour.visit("kit_bubble", [] {
    open_kit();
    const Node& button = *stage().root().find("btn_back");
    add_base_tip(button, "回到{0xFFC93C上一个画面}。长长的说明会自动换行，碰一下任何地方就会关闭。", "返回");
});

}  // namespace
