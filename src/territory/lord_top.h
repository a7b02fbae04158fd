#pragma once

#include "app/view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/progress.h"
#include "territory/lord_affairs.h"

struct LordTopLayout {
    static constexpr auto kLayout = "territory/LandTop";
    Button *title, *travel, *buff, *dragon, *xunshiBtn, *guanjsBtn;
    Widget *holdings, *bounty;
    Image* title_icon;
    Label *cities, *mines, *warrants;
    Progress* warrant_bar;
    void bind(Binder& b) {
        b("Button_22", title)("Image_46", title_icon);
        b("Image_di", holdings)("Button_city/txt_count", cities)("Button_mine/txt_count", mines);
        b("Button_taskTop", bounty)("Label_totalNum", warrants)("ProgressBar_27", warrant_bar);
        b("Button_youli", travel)("Button_buff", buff)("Button_dragon", dragon);
        b("xunshiBtn", xunshiBtn)("guanjsBtn", guanjsBtn);
    }
};

/// The strip along the top of the territory: the player's title, what he holds there, his warrants for bounties, and
/// the buttons of the side panel. Below its left end hang the events that concern the territory.
class LordTop : public BaseNode {
public:
    explicit LordTop(const std::function<void(LordAffairNode::Panel)>& toggle);

    void update_lord_top_menu();

private:
    void updateViewInfo();
    void updateBtnVis();
    void updateTaskState(int32_t warrants);

    LordTopLayout ui_;
};
