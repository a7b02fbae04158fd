#include "common/cells/head_cell.h"

#include <numbers>

#include "common/kit/fit.h"
#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/label.h"
#include "engine/panel.h"
#include "engine/theme.h"
#include "tables/display_res.h"
#include "tables/player_tables.h"
#include "tables/unit.h"

namespace {

constexpr float kSide = 142;
constexpr auto kNobody = "icons/icnhero/head_hero000_ty.png", kPlainFrame = "icons/icnheadFrame/txk_1.png";

/// The circle within a picture. It is cut by its corners, not by a stencil, so a list of faces stays one draw call.
class RoundImage : public Image {
public:
    using Image::Image;

    void draw(Canvas& canvas) override {
        constexpr size_t kSteps = 24;  // the frame hides the corners
        const Vec2 middle{size().w / 2, size().h / 2};
        const auto corner = [&](Vec2 at) { return Canvas::Corner{at, {at.x / size().w, at.y / size().h}, color()}; };
        const auto rim = [&](size_t step) {
            const float turn = 2 * std::numbers::pi_v<float> * static_cast<float>(step) / kSteps;
            return corner(middle + Vec2{std::cos(turn), std::sin(turn)} * std::min({kSide / 2, middle.x, middle.y}));
        };
        std::array<Canvas::Corner, 3 * kSteps> fan;
        for (size_t i = 0; i < kSteps; ++i)
            fan[3 * i] = corner(middle), fan[3 * i + 1] = rim(i), fan[3 * i + 2] = rim(i + 1);
        canvas.triangles(picture(), fan);
    }
};

template <class T>
T& add_centred(Node& parent, Owned<T> child, Vec2 middle, int z = 0) {
    child->set_anchor({0.5f, 0.5f});
    child->set_position(middle);
    return parent.add(std::move(child), z);
}

}  // namespace

PlayerIconNode::PlayerIconNode() {
    set_size({kSide, kSide});
    const Vec2 middle{kSide / 2, kSide / 2};
    head_ = &add_centred(*this, make_node<RoundImage>(kNobody), middle, 10);
    frame_ = &add_centred(*this, make_node<Image>(kPlainFrame), middle, 10);
    badge_ = &add_centred(*this, make_node<Image>("friends/HY_dengji.png"), {21, kSide - 21}, 20);
    badge_->set_visible(false);
    level_ = &add_centred(*badge_, make_node<Label>("0", "number"), {badge_->size().w / 2, badge_->size().h / 2});
    level_->set_font_size(25);
}

void PlayerIconNode::updateView(const HeadDT& head) {
    setHeadTexture(head.mCfgID);
    const HeadFrameCsv& frame = get_frame_of(head.mFrameId);
    frame_->set_picture(frame.mHeadFrameId > 0 ? frame.get_head_frame() : kPlainFrame);  // rows are used again
    level_->set_text(std::to_string(head.mLv));
    fit_width(*level_, 38);
}

void PlayerIconNode::setHeadTexture(int32_t unit) {
    const JXUnitDT* row = get_unit_data(unit > 0 ? unit : HeadDT{}.mCfgID);
    const JXRWuCsv* looks = row ? row->get_unit_res() : nullptr;
    head_->set_picture(looks ? looks->get_head_icon() : kNobody);
}

void PlayerIconNode::showDefaultView() { head_->set_picture(kNobody); }

void PlayerIconNode::clearPlayerInfo() {
    showDefaultView();
    frame_->set_picture(kPlainFrame);
    player_ = 0;
}

void PlayerIconNode::showLvInfo(bool show) { badge_->set_visible(show); }

void PlayerIconNode::setIsCanClick(bool on) {
    if (on) {
        on_click([this] {
            if (player_ > 0) SHOW_PLAYER_INFO.ask(player_);
        });
    }
    set_touch_enabled(on);
}

Owned<PlayerIconNode> create_empty_player_icon() { return make_node<PlayerIconNode>(); }

Owned<PlayerIconNode> create_player_icon(int32_t unit, int32_t frame, int64_t player, bool clickable) {
    auto icon = create_empty_player_icon();
    icon->updateView({.mCfgID = unit, .mFrameId = frame});
    icon->set_anchor({0.5f, 0.5f});
    icon->setUserUID(player);
    icon->setIsCanClick(clickable);
    return icon;
}

Owned<Node> create_content_empty(std::string_view text) {
    auto panel = make_node<Panel>(Size{1080, 800});
    panel->set_anchor({0.5f, 0.5f});
    add_centred(*panel, make_node<Image>("A01Com/TY_tipren.png"), {440, 400}, 10);
    Image& bubble = add_centred(*panel, make_node<Image>("A01Com/TY_tipbg.png"), {735, 650}, 20);
    Label& words = add_centred(bubble, make_node<Label>(text, "strong"), {bubble.size().w / 2, bubble.size().h / 2});
    words.set_color(theme_color("ink"));
    fit_width(words, bubble.size().w - 60);
    return panel;
}
