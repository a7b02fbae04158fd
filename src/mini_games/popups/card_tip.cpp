#include "app/layers.h"
#include "app/view.h"
#include "engine/image.h"
#include "engine/label.h"
#include "mini_games/game_data.h"
#include "mini_games/popups/popups.h"
#include "tables/illu.h"

namespace {

/// As it is written, it shows a card that isn't collected.
struct LandGameTipsLayout {
    static constexpr auto kLayout = "mini_games/LandGameTips";
    Label *name, *description;
    Image *slot, *picture, *ground, *large, *grade;
    Node* known;
    std::array<Node*, 2> veils;
    std::array<Label*, 3> filed;
    void bind(Binder& b) {
        b("Label_title_1", name)("Label_text2", description)("Image_heroBg", slot)("Image_fish", picture);
        b("Image_di", ground)("Image_bigFish", large)("Image_state", grade)("Label_desc{n}", filed);
        b("veil_{n}", veils)("known", known);
    }

    void show(const GameIlluCsv& card) {
        name->set_text(card.mIlluName);
        description->set_text(card.mIlluDesc);
        slot->set_picture("land/common/heroes/tjxq_imgbox_2.png");
        ground->set_picture("land/common/heroes/tjxq_imgbg_2.png");
        for (Image* image : {picture, large}) image->set_picture(card.getFishRes());
        grade->set_picture("land/common/heroes/tjxq_sx_" + std::to_string(card.mIlluColor) + ".png");
        filed[0]->set_text(card.mIlluBranch);
        filed[1]->set_text(card.mIlluList);
        filed[2]->set_text(card.mIlluKind);
        picture->set_visible(true);
        known->set_visible(true);
        for (Node* veil : veils) veil->set_visible(false);
    }
};

class LandGameTips : public BaseTip {
public:
    explicit LandGameTips(const GameIlluCsv* card) {
        set_name("LandGameTips");
        auto ui = load<LandGameTipsLayout>();
        if (card) ui.show(*card);
    }
};

}  // namespace

void show_card_tip(int32_t card) {
    const bool collected = get_game_data_mgr().getIlluDataWithId(card) != nullptr;
    add_to_main_center(make_node<LandGameTips>(collected ? get_illu_cfg(card) : nullptr));
}
