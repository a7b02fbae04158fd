#include "app/decor.h"

#include <cmath>

#include "base/level_text.h"
#include "engine/canvas.h"
#include "engine/image.h"
#include "engine/panel.h"
#include "engine/rich_text.h"
#include "engine/theme.h"
#include "engine/touch_catcher.h"

namespace {

constexpr const char* kOrnaments = "huawen";

class Tiles : public Node {
public:
    explicit Tiles(const std::string& path) : picture_(find_picture(path)) {}

    void draw(Canvas& canvas) override {
        const auto [w, h] = picture_.size;
        canvas.clip({0, 0, size().w, size().h});
        for (float y = first(size().h, h); y < size().h; y += h) {
            for (float x = first(size().w, w); x < size().w; x += w) canvas.picture(picture_, {x, y, w, h});
        }
        canvas.unclip();
    }

private:
    /// Where the tiles begin so that one of them lies in the very middle.
    static float first(float whole, float tile) {
        return whole / 2 - tile / 2 - std::ceil((whole - tile) / 2 / tile) * tile;
    }

    Picture picture_;
};

void add_ornament(Node& column, Vec2 at, bool mirrored) {
    Image& ornament = column.add(make_node<Image>("A01Com/GR_Sjiao.png"));
    ornament.set_anchor({0.5f, 0});
    ornament.set_position(at);
    ornament.set_mirrored(mirrored);
}

}  // namespace

Widget& show_touch_mask(Node& node) { return node.add(make_node<TouchCatcher>(), 1); }

Widget& create_opacity_mask(Node& node, int opacity) {
    Panel& mask = node.add(make_node<Panel>(node.size()), -1);
    mask.set_color({0, 0, 0, 255});
    mask.set_opacity(static_cast<float>(opacity) / 255);
    mask.set_touch_enabled(true);
    return mask;
}

void add_full_bkg(Node& node, const std::string& picture, std::optional<Size> size) {
    node.add(make_node<Tiles>(picture), 1).set_size(size.value_or(node.size()));
}

void add_huawen_for_bg(Node& background, float left, float right, float from, float free_at_top) {
    if (Node* before = background.child(kOrnaments)) before->remove();
    Node& ornaments = background.add(make_node<Node>());
    ornaments.set_name(kOrnaments);
    const float step = find_picture("A01Com/GR_Sjiao.png").size.h;
    for (float y = from; y < background.size().h - free_at_top; y += step) {
        add_ornament(ornaments, {left, y}, true);
        add_ornament(ornaments, {background.size().w - right, y}, false);
    }
}

void add_castle_limit(int32_t level, std::string_view text, Node& node, float height, std::string_view colour) {
    node.remove_children();
    const std::string needed = "{0xFF6A55" + level_text(level) + "}";
    RichText& line = node.add(make_node<RichText>(), 10);
    line.set_wrap(node.size().w);
    make_rich_text(line, format_text(text, {needed}), 36, theme_color(colour));
    line.set_position({(node.size().w - line.size().w) / 2, height < 0 ? (node.size().h - line.size().h) / 2 : height});
}
