#include "hero/details/attribute_panel.h"

#include "app/view.h"
#include "engine/label.h"
#include "engine/list.h"
#include "player/battle_bag.h"
#include "tables/attribute_show.h"
#include "tables/unit.h"

namespace {

struct AttributeRow {
    static constexpr auto kTemplate = "Panel_13";
    Label *name, *value;
    Node* stripe;
    void bind(Binder& b) { b("txt_name", name)("txt_val", value)("txt_Bg", stripe); }
};

struct AttributePanelLayout {
    static constexpr auto kLayout = "hero/AttriShowNode";
    List* list;
    void bind(Binder& b) { b("ListView_15", list).row<AttributeRow>(); }
};

class BaseAttrShow : public BaseTip {
public:
    explicit BaseAttrShow(QvBagHERO hero) {
        List& list = *load<AttributePanelLayout>().list;
        hero.rebuild_props();
        if (const JXUnitDT* unit = hero.get_hero_cfg())  // battles begin with his kind's own chance, too
            hero.set_cur_atr(PROP_CriticalV, hero.get_cur_atr(PROP_CriticalV) + unit->mCrtBase);
        for (const int32_t property : get_base_attrs()) {
            const AtrCsvConst& attribute = *get_attr_of(property);
            const AttributeRow& row = list.add_row<AttributeRow>();
            row.name->set_text(attribute.mAttrName);
            row.value->set_text(setPropValueShow(attribute.isShowPer == 1, hero.get_cur_atr(property), 0, property));
            row.stripe->set_visible(list.count() % 2 == 0);
        }
    }
};

}  // namespace

void OpenHeroBaseInfTip(int64_t hero) {
    if (const QvBagHERO* own = get_battle_bag().get_bag_hero(hero))
        show_view(Layer::Main, make_node<BaseAttrShow>(*own));
}
