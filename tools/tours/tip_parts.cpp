/*
 * Puts the small parts that tips and boxes are made of into one list, so that a single visit shows
 * them together. The constructor does all the work: add clones a row into the list and hands it
 * back to be filled with fixed words and numbers, while icons, tab bars and a chest are made as
 * nodes of their own. The visit then only has to show the view on the main layer.
 */
#include "common/cells/tip_parts.h"
#include "app/root_node.h"
#include "common/cells/box_node.h"
#include "common/cells/tab_bar.h"
#include "tables/unit.h"
#include "things.h"
#include "tour.h"

namespace {

/// The pieces that tips and boxes are stacked from, with short and long words.
struct PartsView : Showcase {
    PartsView() {
        constexpr float kWidth = 860;
        add<TipBaseTitle>().updateView("基本属性");
        add<TipBaseProp>().updateView({.mPropID = 101, .mAttVal = 1250, .addValue = 300});
        add<TipBaseProp>().updateView({.mPropID = 102, .mAttVal = 0.125, .mMethod = 3, .mbEnabled = false});
        add<TipBaseDesc>().updateView("打开后获得{fi='|#ffd75e'}随机史诗英雄{}一名。", kWidth);
        add<TipAddProp>().updateView({"翡翠之森英雄攻击提升{fi='|#6fe36a'}12%{}", true}, kWidth);
        add<TipAddProp>().updateView(
            {"装备于同一英雄的全部四件时，所有友军的生命提升，并且每次施放技能后回复少量生命，持续到战斗结束", false},
            kWidth);
        add<TipItemNum>().updateView({.mCfgID = 100002, .mCount = 1234567}, "消耗");
        add<TipItemSlider>().updateView(120, 1, {});
        add<TipItemChoice>().updateView(ItemDT{.mCfgID = 100001, .mCount = 500}, {}, 3);
        // The fourth hero in the table, which must therefore hold at least four. His first skill
        // serves both the artifact's description and all the icons below.
        const JXUnitDT* hero = get_unit_kind_data(OBJT_HERO).at(3);
        const int32_t skill = get_trigger_skillId(hero->get_pve_skl_id1());
        add<TipArtifactDesc>().updateView("烈焰斩", "对前方敌人造成{fi='|#ffd75e'}200%{}攻击的伤害，并使其燃烧三秒",
                                          {.mId = skill}, kWidth);
        add<TipSkipLevel>().updateView(10, 11);
        for (const SkillIconStyle style : {SKI_SHOW1, SKI_SHOW2, SKI_SHOW3, SKI_SHOW4, SKI_SHOW5, SKI_SHOW6}) {
            icons.push_back(make_node<SkillIcon>());
            icons.back()->updateView(style, {.mId = skill, .mLv = 3, .mNext = 40});
        }
        auto row = make_node<Widget>();
        row->set_size({kWidth, 130});
        // Each icon starts 145 after the one before, so the six stand at 0 to 725. That leaves 135
        // for the last within the row's 860; a seventh would start at 870, outside it.
        float x = 0;
        for (auto& icon : icons) {
            icon->set_position({x, 0});
            // The row takes over the icon, so the vector is left with moved-from handles that must
            // not be used again.
            row->add(std::move(icon));
            x += 145;
        }
        ui.list->push(std::move(row));
        for (const size_t count : {2u, 4u}) {
            std::vector<TabBar::Tab> tabs{{1, "装备"}, {2, "饰品"}, {3, "图鉴收藏奖励"}, {4, "神器"}};
            // Cuts the four tabs down to the first two on the first pass and keeps them all on the
            // second.
            tabs.resize(count);
            ui.list->push(make_node<TabBar>()).set_tabs(tabs, 2, {});
        }
        ui.list->add_space(150);
        QvBoxNd& chest = ui.list->push(make_node<QvBoxNd>());
        chest.change_box_anima(QvBoxNd::Full);
        chest.change_box_number(3);
        // The capture refers to the node in the list, not to a local, so it is still valid when
        // the delay ends after the constructor has returned.
        chest.after(0.1, [&chest] { chest.show_box_contents({{100001, 500}, {100002, 30}, {100003, 8}}, false); });
    }
    template <class Part>
    Part& add() {
        // The row is in the list before its content is set; callers fill it through the reference
        // returned here.
        return ui.list->push(cloneShowItem<Part>()).row;
    }
    std::vector<Owned<SkillIcon>> icons;
};

const bool parts = tour.visit("cells_parts", [] { show_view(Layer::Main, make_node<PartsView>()); });

}  // namespace
