#include "common/red_dot.h"

#include <set>

#include "base/owner.h"
#include "engine/action.h"
#include "engine/image.h"
#include "tables/module_rules.h"
#include "tables/red_dot.h"

namespace {

struct LitDots {
    std::set<std::pair<int32_t, int64_t>> ids;  // with their keys
};

/// Sits on the upper right corner of its parent and beats like a heart while it is lit.
class RedMark : public Image {
public:
    RedMark(Node& widget, const RedCsv& row, int64_t key) : Image("common/tishi.png"), red_(row.mRedId), key_(key) {
        set_name("RND_NAME");
        set_touch_enabled(false);
        set_anchor({0.5f, 0.5f});
        set_scale(static_cast<float>(row.mScale));
        set_position(
            {widget.size().w + static_cast<float>(row.mOffsetX), widget.size().h + static_cast<float>(row.mOffsetY)});
        const float rest = scale().x;
        run(repeat_forever(sequence({wait(1.6), scale_to(0.12, rest * 1.18f), scale_to(0.2, rest)})));
        listen(RED_STATE, [this](int32_t red) {
            if (red == red_) look();
        });
        look();
    }
    void onEnter() override { look(); }

private:
    void look() { set_visible(getRedDotState(red_, key_)); }

    int32_t red_;
    int64_t key_;
};

}  // namespace

void setRedDotState(int32_t red, bool lit, int64_t key) {
    auto& ids = session().get<LitDots>().ids;
    const bool changed = lit ? ids.insert({red, key}).second : ids.erase({red, key}) > 0;
    if (changed) events().raise(RED_STATE, red);
}

bool getRedDotState(int32_t red, int64_t key) {
    if (!session().get<LitDots>().ids.contains({red, key})) return false;
    const RedCsv* row = get_red_cfg(red);
    return !row || row->mOpenSysId == 0 || get_modoule_openSt(row->mOpenSysId);
}

void set_system_reds(int32_t system, bool lit) {
    if (system == 0) return;
    for (const RedCsv& row : get_red_data()) {
        if (row.mSystemId == system) setRedDotState(row.mRedId, lit);
    }
}

void update_red_func2(Node& widget, int32_t red, int64_t key) {
    if (const RedCsv* row = get_red_cfg(red)) widget.add(make_node<RedMark>(widget, *row, key), 101);
}

void update_func_red(Node& view, int32_t red, int64_t key) {
    const RedCsv* row = get_red_cfg(red);
    if (!row) return;
    Node* widget = row->mWidGetN.empty() ? nullptr : view.find(row->mWidGetN);
    update_red_func2(widget ? *widget : view, red, key);
}

void init_red_view(Node& view, std::string_view view_class, int64_t key) {
    for (const RedCsv* row : get_class_reds(std::string(view_class))) update_func_red(view, row->mRedId, key);
}
