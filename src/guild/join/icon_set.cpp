// Picking a banner: a cloth and an emblem.

#include <algorithm>

#include "common/kit/fill_list.h"
#include "guild/parts/parts.h"
#include "guild/requests.h"
#include "guild/windows.h"

namespace {

struct BannerCell {
    static constexpr auto kTemplate = "choice";
    Widget *root, *mark;
    Image* picture;
    void bind(Binder& b) { b.self(root)("Image_select", mark)("Image_choice", picture); }
};

/// Pictures side by side between two arrows, of which one is chosen.
struct BannerShelf {
    List* list;
    Button *previous, *next;
    int32_t chosen = 1;
    int32_t at_start = 0;  // up to this choice the list isn't scrolled
    std::function<void()> changed;
    void bind(Binder& b) { b("list", list)("btn_last", previous)("btn_next", next).row<BannerCell>(); }

    void fill(int32_t count, std::string (*picture)(int32_t), Size size) {
        for (int32_t n = 1; n <= count; ++n) {
            BannerCell& cell = list->add_row<BannerCell>();
            cell.picture->set_picture(picture(n));
            cell.picture->set_size(size);
            cell.root->on_click([this, n] {
                if (n != chosen) choose(n);
            });
        }
        previous->on_click([this] { choose(chosen - 1); });
        next->on_click([this] { choose(chosen + 1); });
    }

    void choose(int32_t n) {
        chosen = std::clamp(n, 1, list->count());
        for (int i = 0; i < list->count(); ++i)
            row_at<BannerCell>(*list, static_cast<size_t>(i)).mark->set_visible(i + 1 == chosen);
        const float part = chosen > at_start ? static_cast<float>(chosen) / static_cast<float>(list->count()) : 0;
        list->scroll_to({list->most_offset().x * part, 0}, 0);
        changed();
    }
};

struct IconSetLayout {
    static constexpr auto kLayout = "guild/UnionIconSet";
    UnionIconNode banner;
    BannerShelf cloths, emblems;
    Button* ok;
    void bind(Binder& b) { b("banner", banner)("cloths", cloths)("emblems", emblems)("btn_ok", ok); }
};

class UnionIconSet : public BaseTip {
public:
    explicit UnionIconSet(std::function<void(int32_t, int32_t)> okFuc) : ui_(load<IconSetLayout>()) {
        ui_.cloths.fill(kBannerBackgrounds, banner_background_picture, {108, 140});
        ui_.emblems.fill(kBannerEmblems, banner_emblem_picture, {116, 116});
        ui_.cloths.at_start = 3, ui_.emblems.at_start = 4;
        ui_.cloths.changed =
            ui_.emblems.changed = [this] { ui_.banner.updateView(ui_.cloths.chosen, ui_.emblems.chosen); };
        const auto& guild = union_model().getUnionData();
        ui_.cloths.choose(guild ? guild->uBanner : 1);
        ui_.emblems.choose(guild ? guild->uIcon : 1);
        ui_.ok->on_click([this, okFuc = std::move(okFuc)] {
            if (own_guild_id() != 0) {
                sendBaseSetReq(USET_ICON, GuildEmblem{ui_.emblems.chosen, ui_.cloths.chosen});
            } else if (okFuc) {
                okFuc(ui_.cloths.chosen, ui_.emblems.chosen);
            }
            onClose();
        });
    }

private:
    IconSetLayout ui_;
};

}  // namespace

void createIconSetUI(std::function<void(int32_t, int32_t)> okFuc) {
    open_guild_window<UnionIconSet>(GuildWindow::IconSet, std::move(okFuc));
}
