#include "battle/placement/help.h"

#include "engine/image.h"
#include "engine/label.h"

void draw_pk_help_bound(Canvas& canvas, const Rect& hit_box) {
    constexpr float kLine = 3;
    const Vec2 corners[] = {{hit_box.x, hit_box.y},
                            {hit_box.x + hit_box.w, hit_box.y},
                            {hit_box.x + hit_box.w, hit_box.y + hit_box.h},
                            {hit_box.x, hit_box.y + hit_box.h}};
    for (size_t i = 0; i < std::size(corners); ++i)
        canvas.line(corners[i], corners[(i + 1) % std::size(corners)], kLine, Color::hex(0x0000ff));
}

void add_pk_help_id(Node& handle, int64_t unit) {
    const TextStyle style{.size = 50, .outline = 2, .outline_color = Color::hex(0x00ff00)};
    Label& id = handle.add(make_node<Label>(std::to_string(unit), style), 310);
    id.set_name("VerLabel");
    id.set_anchor({0.5f, 0.5f});
    id.set_position({handle.size().w / 2, handle.size().h});
}

void add_pk_help_bkg(Node& handle) {
    if (handle.child("helpdi")) return;
    Image& ground = handle.add(make_node<Image>("common/heidi.png"), 1);
    ground.set_name("helpdi");
    ground.set_anchor({});
    ground.set_size(handle.size());
}
