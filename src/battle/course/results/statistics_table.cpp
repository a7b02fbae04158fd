// The last battle's records as a table, for developers.

#include "app/layers.h"
#include "app/view.h"
#include "base/format.h"
#include "base/numbers.h"
#include "base/times.h"
#include "battle/course/statistics.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "tables/display_res.h"
#include "tables/unit.h"

namespace {

struct BatInfRow {
    static constexpr auto kTemplate = "record";
    Image *ground, *icon;
    Label *name, *id;
    std::array<Label*, 6> values;
    Progress* share;
    void bind(Binder& b) { b("bg", ground)("icon", icon)("name", name)("id", id)("value{n}", values)("share", share); }

    void show(const QvBatInf& unit, bool odd) const {
        ground->set_picture(odd ? "pub/xiatiao.png" : "pub/shangatiao.png");
        id->set_text(std::to_string(unit.mUnitID));
        const JXUnitDT* row = get_unit_data(unit.mUnitID);
        if (row) name->set_text(row->get_unit_name());
        const std::string picture = row && row->get_unit_res() ? row->get_unit_res()->get_debug_icon() : "";
        icon->set_visible(!picture.empty());
        if (!picture.empty()) icon->set_picture(picture);

        const auto some = [](double value) { return value > 0 ? format_number_2f(value) : ""; };
        values[0]->set_text(some(get_total_harm(unit)));
        values[1]->set_text(std::to_string(unit.mComNum) + (unit.mComDmg > 0 ? "\n" : "") + some(unit.mComDmg));
        values[2]->set_text(some(unit.mSklDmg));
        values[3]->set_text(some(unit.mAtkDmg));
        values[4]->set_text(some(unit.mCureOut));
        values[5]->set_text(unit.mfPer > 0 ? format_text("%.02f%%", {unit.mfPer * 0.01}) : "");
        share->set_percent(static_cast<float>(unit.mfPer * 0.01));
    }
};

struct BatInfLayout {
    static constexpr auto kLayout = "battle/BatInf";
    List* list;
    Label* time;
    void bind(Binder& b) { b("list", list)("time", time).row<BatInfRow>(); }
};

class QvUIBatInf : public QVBaseUI {
public:
    explicit QvUIBatInf(const LastBattle& battle) {
        const auto ui = load<BatInfLayout>();
        set_name("QvUIBatInf");
        for (const QvBatInf& unit : battle.g_bat_inf) {
            const bool odd = ui.list->count() % 2 == 0;
            ui.list->add_row<BatInfRow>().show(unit, odd);
        }
        const std::string seconds = battle.seconds > 0 ? format_text("%.02f", {battle.seconds}) : "0";
        ui.time->set_text(seconds + "秒[" + format_seconds(battle.seconds) + "]");
    }
};

}  // namespace

void show_battle_inf() { add_to_main_center(make_node<QvUIBatInf>(load_battle_inf())); }
