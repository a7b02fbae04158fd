#include "app/view.h"
#include "base/game_text.h"
#include "base/json.h"
#include "common/kit/view_slot.h"
#include "engine/label.h"
#include "engine/list.h"
#include "hero/bonds/bond_windows.h"

namespace {

struct StoryHeading {
    static constexpr auto kTemplate = "heading";
    Label* words;
    void bind(Binder& b) { b("Label_5", words); }
};

struct StoryParagraph {
    static constexpr auto kTemplate = "content";
    Label* words;
    void bind(Binder& b) { b("Label_7", words); }
};

struct BondStoryLayout {
    static constexpr auto kLayout = "hero/FetterStory";
    Label* name;
    List* list;
    void bind(Binder& b) { b("txt_title", name)("ListView_12", list).row<StoryHeading>().row<StoryParagraph>(); }
};

class FetterStory : public BaseTip {
public:
    explicit FetterStory(int32_t bond) {
        const auto ui = load<BondStoryLayout>();
        const Json story = read_json_file(get_language_path() + "fetters/" + std::to_string(bond) + ".json");
        ui.name->set_text(story["FetterName"].text());
        for (const Json& part : story["DescList"].list()) {
            if (!part["Title"].text().empty()) ui.list->add_row<StoryHeading>().words->set_text(part["Title"].text());
            ui.list->add_row<StoryParagraph>().words->set_text(part["Desc"].text());
        }
    }
};

}  // namespace

void createFetterStory(int32_t bond) { open_one<FetterStory>(bond); }
