#include <gtest/gtest.h>

#include "base/csv.h"
#include "base/log.h"
#include "tables/attribute.h"
#include "tables/attribute_show.h"

namespace {

JXAttrExe operation(std::string_view text) {
    JXAttrExe result;
    EXPECT_TRUE(result.init_from_str(text)) << text;
    return result;
}

}  // namespace

TEST(Attribute, OperationsGiveTheirValue) {
    struct Case {
        std::string_view text;
        double current, right, factor, result;
    };
    for (const Case& c : {
             Case{"101,500,2,0", 1000, 1, 1, 1500},
             Case{"101,500,2,0,1200", 1000, 1, 1, 1200},
             Case{"101,500,2,0,1200", 1000, 1, 0.5, 600},  // the cap is scaled, too
             Case{"102,0.1,3,1", 2000, 2000, 1, 2200},
             Case{"104,-0.2,4,3", 300, 300, 1, -60},
             Case{"104,0.2,7,3", 300, 300, 1, 240},
             Case{"104,0.2,7,3,100", 170, 100, 0.5, 50},
             Case{"101,7,1,3,5", 100, 100, 1, 7},  // replacing knows no cap
             Case{"320,1001,5,0", 3, 1, 1, 3},
             Case{"101,5,8,0", 3, 1, 1, 3},
         }) {
        EXPECT_DOUBLE_EQ(operation(c.text).exe_attr_method(c.current, c.right, c.factor), c.result) << c.text;
    }
}

TEST(Attribute, CellsSkipWhatIsNoOperation) {
    const LogCapture log;
    JexCsvUtil csv;
    csv.LoadCsvBuffer("StaAttr\n\"101,10,2,0|101,5|101,20,2,0,9,1|\"\n");
    const AttrOperations cell = create_attrs_exe(7, "StaAttr", csv.row(0), "cfgSta");
    ASSERT_EQ(cell.list.size(), 2u);
    EXPECT_EQ(cell.find(101)->mAttVal, 20);
    EXPECT_EQ(cell.list[1].mMaxVal, 9);
    EXPECT_EQ(cell.list[1].mArgA, 0);
    EXPECT_EQ(log.text(), "cfgSta: StaAttr2 = [101,5], idfrm = 7\n");
    EXPECT_EQ(operation("101,500,2,0,1200,3,4").atrex_to_string(), "101,500,2,0");
}

TEST(Attribute, ValuesReadAsPlayersExpect) {
    struct Case {
        std::string_view operation, text;
    };
    for (const Case& c : {Case{"101,0.05,3,1", "+5%"}, Case{"101,0.125,3,1", "+12.5%"}, Case{"101,-0.8,4,1", "-80%"},
                          Case{"101,0.1,9,1", "+10%"}, Case{"101,150,2,0", "+150"}, Case{"101,0.5,2,0", "+0"}}) {
        EXPECT_EQ(operation(c.operation).get_val_desc(), c.text);
    }
    for (const auto& [text, shorter] : std::initializer_list<std::pair<const char*, const char*>>{
             {"5.000", "5"}, {"12.50", "12.5"}, {"100", "100"}, {"0.0", "0"}, {"-80.0", "-80"}, {"1.05", "1.05"}}) {
        EXPECT_EQ(remove_last_zero(text), shorter);
    }
    EXPECT_EQ(setPropValueShow(true, 0.0333), "3.33%");
    EXPECT_EQ(setPropValueShow(true, 0), "0");
    EXPECT_EQ(setPropValueShow(false, 0.05, 0, PROP_CriticalV), "0.05%");
    EXPECT_EQ(percent_txt_out_zero(0.125), "12.5%");
}
