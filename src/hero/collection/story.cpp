#include "hero/collection/story.h"

#include <cmath>

#include "app/view.h"
#include "base/game_text.h"
#include "base/json.h"
#include "common/cells/hero_half.h"
#include "common/kit/names.h"
#include "common/kit/request_button.h"
#include "common/kit/view_slot.h"
#include "engine/button.h"
#include "engine/scroll_view.h"
#include "hero/events.h"
#include "player/handbook.h"
#include "tables/constant.h"
#include "tables/hero/ids.h"
#include "tables/unit.h"

namespace {

struct HeroStoryLayout {
    static constexpr auto kLayout = "hero/HeroStory";
    HeroHalf* card;
    Label *title, *name, *count, *page;
    ScrollView* area;
    Widget* reward;
    Button *claim, *next, *last;
    void bind(Binder& b) {
        b("card", card)("who/title", title)("who/name", name)("ScrollView_3", area)("page", page);
        b("Image_77", reward)("Image_78", claim)("Label_79", count)("btnNext", next)("btnLast", last);
    }
};

class HeroStory : public BaseTip {
public:
    HeroStory(const JXUnitDT& unit, int32_t grade) : ui_(load<HeroStoryLayout>()), unit_(unit.mUnitID) {
        ui_.card->updateView({.mCfgID = unit_, .mHeroLv = 0, .mColor = grade});
        ui_.title->set_text(unit.get_unit_title());
        ui_.name->set_text(unit.get_unit_name());
        ui_.claim->set_picture(getItemIconByCfgID(get_const_whole(CHERO_UNLOCKGOT)));
        ui_.count->set_text(std::to_string(std::lround(get_const_value2(CHERO_UNLOCKGOT))));
        for (Widget* gift : {static_cast<Widget*>(ui_.claim), ui_.reward})  // its words too
            gift->on_click([this] { claim_.send(JexMsgSendGetRequest{HERO_UNLOCK, unit_}); });
        ui_.next->on_click([this] { turn_to(page_ + 1); });
        ui_.last->on_click([this] { turn_to(page_ - 1); });
        listen(STORY_UI_UPDATE, [this] { updateView(); });
        write_story(read_json_file(get_language_path() + "units/" + std::to_string(unit_) + ".json"));
        updateView();
    }

private:
    void updateView() {
        ui_.reward->set_visible(getHeroAwardState(unit_) == 0);
        turn_to(0);
    }

    /// A page holds whole lines.
    void write_story(const Json& file) {
        Label& story = ui_.area->inner().add(make_node<Label>(file["DescList"][0]["Desc01"].text(), "body"));
        story.set_name("story");
        story.set_font_size(32);
        story.set_align(AlignX::Left, AlignY::Top);
        story.set_wrap(ui_.area->size().w);
        if (story.text().empty()) return;
        const float line = story.size().h / static_cast<float>(story.lines());
        const int lines_a_page = std::max(1, static_cast<int>(ui_.area->size().h / line));
        pages_ = (story.lines() + lines_a_page - 1) / lines_a_page;
        const Size page{ui_.area->size().w, line * static_cast<float>(lines_a_page)};
        ui_.area->set_size(page);
        ui_.area->set_inner_size({page.w, page.h * static_cast<float>(pages_)});
        story.set_anchor({0, 1});
        story.set_position({0, ui_.area->inner().size().h});
    }

    void turn_to(int page) {
        page_ = std::clamp(page, 0, pages_ - 1);
        ui_.area->set_offset({0, ui_.area->size().h * static_cast<float>(page_)});
        ui_.page->set_text(std::to_string(page_ + 1) + "/" + std::to_string(pages_));
        ui_.last->set_grey(page_ == 0);
        ui_.next->set_grey(page_ == pages_ - 1);
    }

    HeroStoryLayout ui_;
    int32_t unit_;
    int page_ = 0, pages_ = 1;
    RequestButton claim_{{ui_.claim}};
};

}  // namespace

void openHeroStory(int32_t unit, int32_t grade) {
    const JXUnitDT* row = get_unit_data(unit);
    if (row) open_one<HeroStory>(*row, grade);
}
