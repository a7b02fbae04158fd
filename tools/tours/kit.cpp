// What all screens are made of.

#include "app/bubble.h"
#include "app/buttons.h"
#include "app/colours.h"
#include "app/labels.h"
#include "app/layers.h"
#include "app/shared_values.h"
#include "app/skeleton_node.h"
#include "app/view.h"
#include "common/cells/power_num.h"
#include "common/kit/rich_labels.h"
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

/// A screen without a layout, out of what app has for code.
struct MadeByCode : QVBaseUI {
    MadeByCode() {
        add_blure_back();
        add_mask_touch();
        add(create_back_btn([this] { onClose(); }));
        title_shadow_effect(put(create_title_text("代码做的画面")));
        put(create_text("白字黑边，放在哪里都看得清", 40));
        label_outline_effect(put(create_text1("传说品质", {.fontSz = 50, .txtCol = IC4B_ORANGE})), 3);
        btn_outline_effect(put(make_node<Button>("kit/button_blue.png", "确定")), {C4B_Vau3});
        set_btn_title_effect(put(make_node<Button>("kit/button_orange.png", "召唤")));
        put(cerate_btn_debug("调试"));
        ReplaceTextFieldWithEditBox(&wide(put(create_text("", 36))), "请输入名字");
        const RichParams rich{.fontColor = IC4B_ORANGE, .anchor = {0.5f, 0.5f}};
        put(create_rich_txt_node1("需要{0x00FF0012级}", rich));
        create_rich_txt_node2("还差{tp = 'font' , fi = '|#0f0'}7{tp = 'font'}层", put(create_text("", 36)));
        put(create_rich_txt_node3("剩余<#54d79b>3<!>次", rich));
        showBatNum(put(make_node<Node>()), 1234567, 250);
        put(create_skeleton_node(false, UIAniPath + std::string("xuanzhong"))).setAnimation(0, "xunhuan", true);
    }

    template <class T>
    T& put(Owned<T> node) {
        node->set_position({540, height -= 135});
        return add(std::move(node));
    }
    static Label& wide(Label& label) {
        label.set_box({300, 70});
        return label;
    }
    float height = 1900;
};

const bool by_code = tour.visit("kit_by_code", [] { add_to_main_center(make_node<MadeByCode>()); });

}  // namespace
