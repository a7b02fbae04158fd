#include "common/kit/table_nodes.h"

#include "tables/hero_grade.h"
#include "tables/load_steps.h"
#include "tables/unit.h"
#include "tests/common/windows_test.h"

using TableNodes = WindowsTest;

TEST_F(TableNodes, PlayWhatTheGamesRowsName) {
    load_all_tables();
    for (const JXUnitDT* leader : get_unit_kind_data(OBJT_LEAD)) {
        const Owned<Skeleton> aura = get_light_effect_node(*leader);
        ASSERT_TRUE(aura) << leader->mUnitID;
        EXPECT_TRUE(aura->has_animation(leader->get_light_effect().animation));
        EXPECT_FALSE(get_light_effect_node(*leader, 99));
    }
    const JXRWuCsv& look = *get_unit_kind_data(OBJT_HERO).front()->get_unit_res();
    EXPECT_TRUE(create_view_anima(look));
    EXPECT_EQ(create_shadow_img(look)->name(), SHADOW_NODE);
    EXPECT_EQ(create_cai_bankuang(*get_grade_of(HGID_15))->name(), kRainbowNode);
    EXPECT_FALSE(create_cai_bankuang(*get_grade_of(HGID_12)));
}
