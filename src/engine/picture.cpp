#include "engine/picture.h"

#include <algorithm>
#include <unordered_map>

#include "base/csv.h"
#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"
#include "engine/texture.h"

namespace {

constexpr std::string_view kFolder = "pictures/";

struct NameHash {
    using is_transparent = void;
    size_t operator()(std::string_view name) const { return std::hash<std::string_view>{}(name); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

/// Everything painted that the client can show, by the names that it asks for.
///
/// The shelf knows each picture's place for good, but holds a page's texture only until nobody else does.
class PictureShelf {
public:
    PictureShelf() { read_index(); }

    void read_index() {
        places_.clear();
        pages_.clear();
        page_numbers_.clear();
        pages_.push_back({});  // the stand-in's
        JexCsvUtil index;
        const int rows = index.LoadCsvTable(std::string(kFolder) + "pictures.csv");
        for (int i = 0; i < rows; ++i) {
            const CsvRow row = index.row(i);
            const auto real = [&](std::string_view column) { return static_cast<float>(row.real(column)); };
            places_[row.text("name")] = {page_number(row.text("page")),
                                         {real("x"), real("y"), real("w"), real("h")},
                                         {real("width"), real("height")},
                                         {real("left"), real("top"), real("right"), real("bottom")}};
        }
    }

    bool has(std::string_view path) const {
        const auto found = places_.find(path);
        return found != places_.end() ? found->second.page != 0 : loose_file(path).has_value();
    }

    Picture find(const std::string& path) {
        const auto found = places_.find(path);
        const Place& place = found != places_.end() ? found->second : (places_[path] = place_of_unlisted(path));
        return {texture(place.page), place.pixels, place.size, place.insets};
    }

    Pixels read(std::string_view path) const {
        const auto found = places_.find(path);
        if (found == places_.end()) {
            const auto file = loose_file(path);
            return file ? decode_picture(*file) : Pixels{};
        }
        const Rect& box = found->second.pixels;
        return found->second.page == 0 ? Pixels{} : cut(decode_picture(pages_[found->second.page].file), box);
    }

    bool ready() const {
        return std::ranges::none_of(pages_, [](const Page& page) {
            return page.texture && (page.texture->decoding() || page.texture->waits());
        });
    }
    void hand_over_one() {
        const auto next = std::ranges::find_if(pages_, [](const Page& page) {
            return page.texture && !page.texture->decoding() && page.texture->waits();
        });
        if (next != pages_.end()) next->texture->bind(0);
    }

    void drop_unused() {
        for (Page& page : pages_) {
            if (page.texture.use_count() == 1) page.texture = nullptr;
        }
    }

private:
    struct Place {
        size_t page = 0;
        Rect pixels;
        Size size;
        Insets insets;
    };
    struct Page {
        std::filesystem::path file;
        std::shared_ptr<Texture> texture;
    };

    size_t page_number(const std::string& name) {
        const auto [known, added] = page_numbers_.emplace(name, pages_.size());
        if (!added) return known->second;
        const auto file = resource_files().find(std::string(kFolder) + name);
        if (!file) log_line("PictureShelf", {{"Page", name}}, "noFile");
        if (!file) return known->second = 0;
        pages_.push_back({*file, nullptr});
        return known->second;
    }

    static std::optional<std::filesystem::path> loose_file(std::string_view path) {
        const auto file = resource_files().find(path);
        return file ? file : resource_files().find(std::string(kFolder).append(path));
    }

    Place place_of_unlisted(const std::string& path) {
        if (const auto file = loose_file(path)) {
            const auto texture = std::make_shared<Texture>(*file);
            const Size size = texture->size();
            pages_.push_back({*file, texture});
            return {pages_.size() - 1, {0, 0, size.w, size.h}, size, {}};
        }
        if (!path.empty()) log_line("find_picture", {{"Path", path}}, "notPainted");
        return stand_in(path);
    }

    /// Two things that nobody painted shouldn't look alike, so each path always gets the same one of several.
    Place stand_in(const std::string& path) const {
        size_t count = 0;
        while (places_.contains("missing/" + std::to_string(count + 1))) ++count;
        const std::string number = count > 0 ? "/" + std::to_string(std::hash<std::string>{}(path) % count + 1) : "";
        const auto found = places_.find("missing" + number);
        return found != places_.end() ? found->second : Place{0, {0, 0, 1, 1}, {64, 64}, {}};
    }

    const std::shared_ptr<Texture>& texture(size_t number) {
        Page& page = pages_[number];
        if (page.texture) return page.texture;
        if (number == 0) {
            page.texture = std::make_shared<Texture>(Pixels{1, 1, "\x80\x80\x90\x50"});  // a pale pane
        } else {
            page.texture = std::make_shared<Texture>(page.file);
            if (current_context() != 0) page.texture->preload();  // who asks for a picture will draw it soon
        }
        return page.texture;
    }

    static Pixels cut(const Pixels& whole, const Rect& box) {
        const int left = std::clamp(static_cast<int>(box.x), 0, whole.w);
        const int top = std::clamp(static_cast<int>(box.y), 0, whole.h);
        Pixels part{
            std::min(static_cast<int>(box.w), whole.w - left), std::min(static_cast<int>(box.h), whole.h - top), {}};
        for (int y = 0; y < part.h; ++y) {
            const auto begin = static_cast<size_t>((top + y) * whole.w + left) * 4;
            part.rgba.append(whole.rgba, begin, static_cast<size_t>(part.w) * 4);
        }
        return part;
    }

    std::vector<Page> pages_;
    std::unordered_map<std::string, size_t> page_numbers_;
    ByName<Place> places_;
};

PictureShelf& shelf() { return app().get<PictureShelf>(); }
bool drop_soon = false;

}  // namespace

Picture find_picture(const std::string& path) { return shelf().find(path); }
bool has_picture(std::string_view path) { return shelf().has(path); }
void preload_picture(const std::string& path) { shelf().find(path).texture->preload(); }
Pixels read_pixels(std::string_view path) { return shelf().read(path); }
void reload_pictures() { shelf().read_index(); }

void drop_unused_pictures() { drop_soon = true; }

bool pictures_ready() { return current_context() == 0 || shelf().ready(); }

void end_picture_frame() {
    if (current_context() != 0) shelf().hand_over_one();
    if (std::exchange(drop_soon, false)) shelf().drop_unused();
}

Color Pixels::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= w || y >= h) return {0, 0, 0, 0};
    const auto* pixel = reinterpret_cast<const uint8_t*>(rgba.data()) +
                        (static_cast<size_t>(y) * static_cast<size_t>(w) + static_cast<size_t>(x)) * 4;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}
