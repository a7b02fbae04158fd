#include "engine/picture.h"

#include <algorithm>
#include <chrono>
#include <functional>
#include <map>
#include <unordered_map>

#include "base/csv.h"
#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"
#include "engine/aside.h"
#include "engine/picture_file.h"
#include "engine/picture_sheet.h"

namespace {

constexpr std::string_view kFolder = "pictures/";
constexpr size_t kEnoughMemory = 64 << 20;                // the tabs between which a player goes to and fro
constexpr int kIdle = 60;                                 // frames until a picture counts as hidden
constexpr auto kHandOver = std::chrono::milliseconds(4);  // of a frame: so long pictures go to the graphics chip
constexpr auto kAwaited = std::chrono::milliseconds(40);  // the same while a screen shows nothing before it has them

struct NameHash {
    using is_transparent = void;
    size_t operator()(std::string_view name) const { return std::hash<std::string_view>{}(name); }
};
template <class T>
using ByName = std::unordered_map<std::string, T, NameHash, std::equal_to<>>;

/// The textures that somebody holds: they come to the graphics chip bit by bit, and those that nobody sees give their
/// memory back when there is too much in all.
class HeldTextures {
public:
    template <class T, class... Args>
    std::shared_ptr<T> make(Args&&... args) {
        auto made = std::make_shared<T>(std::forward<Args>(args)...);
        std::erase_if(textures_, [](const auto& texture) { return texture.expired(); });
        textures_.push_back(made);
        return made;
    }

    bool ready() const {
        return std::ranges::none_of(textures_, [](const auto& held) {
            const auto texture = held.lock();
            return texture && (texture->decoding() || texture->waits());
        });
    }

    void end_frame(std::chrono::milliseconds longest) const {
        if (current_context() != 0) hand_over(longest);
        if (picture_memory() > kEnoughMemory) spare_memory();
    }

private:
    /// A few small ones or a large one each frame, so that the game goes on meanwhile.
    void hand_over(std::chrono::milliseconds longest) const {
        const auto end = std::chrono::steady_clock::now() + longest;
        for (const auto& held : textures_) {
            const auto texture = held.lock();
            if (!texture || texture->decoding() || !texture->waits()) continue;  // the question fetches what is done
            texture->bind(0);
            if (std::chrono::steady_clock::now() >= end) return;
        }
    }

    /// What is held but hidden, such as the hall's other tabs, gives its memory back when there is too much in all. It
    /// is read again when it shows.
    void spare_memory() const {
        std::vector<std::shared_ptr<Texture>> textures;
        for (const auto& held : textures_) {
            if (auto texture = held.lock()) textures.push_back(std::move(texture));
        }
        std::ranges::sort(textures, {}, &Texture::last_frame);
        for (const auto& texture : textures) {
            if (picture_memory() <= kEnoughMemory || texture->last_frame() + kIdle >= current_frame()) return;
            if (!texture->waits()) texture->release();
        }
    }

    std::vector<std::weak_ptr<Texture>> textures_;
};

/// Everything painted that the client can show, by the names that it asks for.
///
/// The shelf knows each drawing's place in the files for good, but holds its texture only until nobody else does.
class PictureShelf {
public:
    PictureShelf() { read_index(); }

    void read_index() {
        names_.clear();
        drawings_.assign(1, {nullptr, {0, 0, 1, 1}, {}});  // the stand-in
        std::unordered_map<std::string, std::shared_ptr<PictureFile>> files;
        std::map<std::tuple<PictureFile*, float, float>, size_t> known;  // one drawing may have many names
        JexCsvUtil index;
        const int rows = index.LoadCsvTable(std::string(kFolder) + "pictures.csv");
        painted_ = rows > 0;
        if (!painted_) log_line("PictureShelf", "nothingPainted");
        for (int i = 0; i < rows; ++i) {
            const CsvRow row = index.row(i);
            const auto real = [&](std::string_view column) { return static_cast<float>(row.real(column)); };
            const Rect pixels{real("x"), real("y"), real("w"), real("h")};
            const auto [file, new_file] = files.emplace(row.text("page"), nullptr);
            if (new_file) file->second = find_file(file->first);
            size_t drawing = 0;
            if (file->second) {
                drawing =
                    known.emplace(std::tuple(file->second.get(), pixels.x, pixels.y), drawings_.size()).first->second;
                if (drawing == drawings_.size()) drawings_.push_back({file->second, pixels, {}});
            }
            names_[row.text("name")] = {drawing,
                                        {real("width"), real("height")},
                                        {real("left"), real("top"), real("right"), real("bottom")},
                                        static_cast<float>(row.real("hold", -1))};
        }
    }

    bool has(std::string_view path) const {
        const auto found = names_.find(path);
        return found != names_.end() ? found->second.drawing != 0 : loose_file(path).has_value();
    }

    Picture find(const std::string& path) {
        const auto found = names_.find(path);
        const Named& named = found != names_.end() ? found->second : (names_[path] = unlisted(path));
        const auto& [texture, pixels] = placed(drawings_[named.drawing]);
        return {texture, pixels, named.size, named.insets, named.hold};
    }

    /// What reads the pixels of a picture, on any thread.
    std::function<Pixels()> reader(std::string_view path) const {
        const auto found = names_.find(path);
        if (found == names_.end()) {
            return [file = loose_file(path)] { return file ? decode_picture(*file) : Pixels{}; };
        }
        const Drawing& drawing = drawings_[found->second.drawing];
        if (!drawing.file) return [] { return Pixels{}; };
        return [file = drawing.file->path, box = drawing.pixels] { return cut(decode_picture(file), box); };
    }

    void drop_unused() {
        for (Drawing& drawing : drawings_) {
            if (drawing.placed.texture.use_count() == 1) drawing.placed.texture = nullptr;
        }
    }

    const HeldTextures& textures() const { return textures_; }

private:
    struct Drawing {
        std::shared_ptr<PictureFile> file;
        Rect pixels;  // in the file
        PictureSheet::Placed placed;
    };
    struct Named {
        size_t drawing = 0;
        Size size;
        Insets insets;
        float hold = -1;
    };

    static std::shared_ptr<PictureFile> find_file(const std::string& name) {
        const auto path = resource_files().find(std::string(kFolder) + name);
        if (!path) log_line("PictureShelf", {{"Page", name}}, "noFile");
        return path ? std::make_shared<PictureFile>(PictureFile{*path, {}, {}}) : nullptr;
    }

    static std::optional<std::filesystem::path> loose_file(std::string_view path) {
        const auto file = resource_files().find(path);
        return file ? file : resource_files().find(std::string(kFolder).append(path));
    }

    Named unlisted(const std::string& path) {
        if (const auto file = loose_file(path)) {
            const auto texture = textures_.make<Texture>(*file);
            const Size size = texture->size();
            const Rect all{0, 0, size.w, size.h};
            drawings_.push_back({std::make_shared<PictureFile>(PictureFile{*file, {}, {}}), all, {texture, all}});
            return {drawings_.size() - 1, size, {}};
        }
        if (!path.empty() && painted_) log_line("find_picture", {{"Path", path}}, "notPainted");
        return stand_in(path);
    }

    /// Two things that nobody painted shouldn't look alike, so each path always gets the same one of several.
    Named stand_in(const std::string& path) const {
        size_t count = 0;
        while (names_.contains("missing/" + std::to_string(count + 1))) ++count;
        const std::string number = count > 0 ? "/" + std::to_string(std::hash<std::string>{}(path) % count + 1) : "";
        const auto found = names_.find("missing" + number);
        return found != names_.end() ? found->second : Named{0, {64, 64}, {}};
    }

    const PictureSheet::Placed& placed(Drawing& drawing) {
        if (!drawing.placed.texture) drawing.placed = place(drawing);
        return drawing.placed;
    }

    PictureSheet::Placed place(const Drawing& drawing) {
        const Rect& pixels = drawing.pixels;
        if (!drawing.file) return {std::make_shared<Texture>(Pixels{1, 1, "\x80\x80\x90\x50"}), pixels};  // a pale pane
        if (std::max(pixels.w, pixels.h) > PictureSheet::kLargest) {
            auto texture = drawing.file->whole.lock();
            if (!texture) drawing.file->whole = texture = textures_.make<Texture>(drawing.file->path);
            if (current_context() != 0) texture->preload();  // who asks for a picture will draw it soon
            return {texture, pixels};
        }
        std::erase_if(sheets_, [](const auto& sheet) { return sheet.expired(); });
        for (const auto& sheet : sheets_) {
            if (auto placed = sheet.lock()->place(drawing.file, pixels)) return *placed;
        }
        drop_unused_pictures();  // before the next one needs another sheet
        const auto sheet = textures_.make<PictureSheet>();
        sheets_.push_back(sheet);
        return *sheet->place(drawing.file, pixels);
    }

    static Pixels cut(Pixels whole, const Rect& box) {
        const int left = std::clamp(static_cast<int>(box.x), 0, whole.w);
        const int top = std::clamp(static_cast<int>(box.y), 0, whole.h);
        Pixels part{
            std::min(static_cast<int>(box.w), whole.w - left), std::min(static_cast<int>(box.h), whole.h - top), {}};
        if (part.w == whole.w && part.h == whole.h) return whole;
        part.rgba.reserve(static_cast<size_t>(part.w) * static_cast<size_t>(part.h) * 4);
        for (int y = 0; y < part.h; ++y) {
            const auto begin = static_cast<size_t>((top + y) * whole.w + left) * 4;
            part.rgba.append(whole.rgba, begin, static_cast<size_t>(part.w) * 4);
        }
        return part;
    }

    std::vector<Drawing> drawings_;
    ByName<Named> names_;
    bool painted_ = false;  // one line says that nothing is, not one for each picture
    std::vector<std::weak_ptr<PictureSheet>> sheets_;
    HeldTextures textures_;  // sheets and all others
};

PictureShelf& shelf() { return app().get<PictureShelf>(); }
bool drop_soon = false;
bool awaited = false;  // somebody has asked in this frame

}  // namespace

Picture find_picture(const std::string& path) { return shelf().find(path); }
bool has_picture(std::string_view path) { return shelf().has(path); }
void preload_picture(const std::string& path) { shelf().find(path); }
Pixels read_pixels(std::string_view path) { return shelf().reader(path)(); }
std::future<Pixels> read_pixels_aside(std::string_view path) { return aside(shelf().reader(path)); }
void reload_pictures() { shelf().read_index(); }

void drop_unused_pictures() { drop_soon = true; }

bool pictures_ready() {
    const bool ready = current_context() == 0 || shelf().textures().ready();
    awaited = !ready;
    return ready;
}

void end_picture_frame() {
    if (std::exchange(drop_soon, false)) shelf().drop_unused();
    shelf().textures().end_frame(std::exchange(awaited, false) ? kAwaited : kHandOver);
    next_frame();
}

Color Pixels::at(int x, int y) const {
    if (x < 0 || y < 0 || x >= w || y >= h) return {0, 0, 0, 0};
    const auto* pixel = reinterpret_cast<const uint8_t*>(rgba.data()) +
                        (static_cast<size_t>(y) * static_cast<size_t>(w) + static_cast<size_t>(x)) * 4;
    return {pixel[0], pixel[1], pixel[2], pixel[3]};
}
