#include "engine/font.h"

#include <fontconfig/fontconfig.h>
#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_ADVANCES_H
#include FT_GLYPH_H
#include FT_OUTLINE_H
#include FT_STROKER_H

#include <map>
#include <optional>

#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"
#include "engine/early_glyphs.h"

namespace {

struct Library {
    Library() { FT_Init_FreeType(&handle); }
    ~Library() { FT_Done_FreeType(handle); }
    FT_Library handle = nullptr;
};

/// Lives as long as the last font.
std::shared_ptr<Library> library() {
    static const auto library = std::make_shared<Library>();
    return library;
}

/// Spreads the coverage evenly over a few pixels, twice: soft enough for a shadow. Room for it must be there.
void blur(GlyphImage& image, int reach) {
    std::vector<uint8_t> line;
    const auto pass = [&](uint8_t* at, int length, ptrdiff_t step) {
        line.resize(static_cast<size_t>(length));
        for (int i = 0; i < length; ++i) line[static_cast<size_t>(i)] = at[i * step];
        int sum = 0;
        for (int i = -reach; i < length; ++i) {
            if (i + reach < length) sum += line[static_cast<size_t>(i + reach)];
            if (i - reach - 1 >= 0) sum -= line[static_cast<size_t>(i - reach - 1)];
            if (i >= 0) at[i * step] = static_cast<uint8_t>(sum / (2 * reach + 1));
        }
    };
    for (int times = 0; times < 2; ++times) {
        for (int y = 0; y < image.h; ++y) pass(image.coverage.data() + static_cast<ptrdiff_t>(y) * image.w, image.w, 1);
        for (int x = 0; x < image.w; ++x) pass(image.coverage.data() + x, image.h, image.w);
    }
}

GlyphImage copy(const FT_Bitmap& bitmap, int left, int top, int margin) {
    GlyphImage image;
    image.w = static_cast<int>(bitmap.width) + 2 * margin;
    image.h = static_cast<int>(bitmap.rows) + 2 * margin;
    image.left = left - margin;
    image.low = top - static_cast<int>(bitmap.rows) - margin;
    image.coverage.resize(static_cast<size_t>(image.w) * static_cast<size_t>(image.h));
    for (int y = 0; y < static_cast<int>(bitmap.rows); ++y) {
        const uint8_t* row = bitmap.buffer + static_cast<ptrdiff_t>(y) * bitmap.pitch;
        std::copy(row, row + bitmap.width,
                  image.coverage.begin() + static_cast<ptrdiff_t>(y + margin) * image.w + margin);
    }
    return image;
}

FT_Fixed fixed(float value) { return static_cast<FT_Fixed>(value * 65536); }
FT_F26Dot6 in_64ths(float pixels) { return static_cast<FT_F26Dot6>(std::lround(pixels * 64)); }

/// One face of a font file, for one thread at a time.
struct OpenFace {
    OpenFace(std::shared_ptr<Library> opener, const std::string& file, int number) : library(std::move(opener)) {
        if (FT_New_Face(library->handle, file.c_str(), number, &handle) != 0) handle = nullptr;
    }
    ~OpenFace() {
        if (handle) FT_Done_Face(handle);
    }
    OpenFace(const OpenFace&) = delete;
    OpenFace& operator=(const OpenFace&) = delete;

    bool has(char32_t character) const { return handle && FT_Get_Char_Index(handle, character) != 0; }
    GlyphImage draw(char32_t character, const GlyphLook& look) const;

    std::shared_ptr<Library> library;
    FT_Face handle = nullptr;
};

}  // namespace

struct Font::Face : OpenFace {
    Face(const std::string& file, int number) : OpenFace(::library(), file, number) {}
    /// Players write in all scripts, and with smileys. What this file lacks comes from another font of the system.
    Font* other_with(char32_t character) const;
};

Font::Font(const std::string& file, int face) : face_(std::make_unique<Face>(file, face)) {
    if (!works()) log_line("Font", {{"File", file}}, file.empty() ? "noneFound" : "noFont");
}

Font::~Font() = default;
bool Font::works() const { return face_->handle != nullptr; }

float Font::measure(char32_t character) {
    float advance = 0.5f;  // texts keep some shape even without a font
    if (Font* other = face_->other_with(character)) {
        advance = other->measure(character);
    } else if (FT_Fixed units = 0; face_->handle && face_->handle->units_per_EM > 0) {
        FT_Get_Advance(face_->handle, FT_Get_Char_Index(face_->handle, character), FT_LOAD_NO_SCALE, &units);
        advance = static_cast<float>(units) / static_cast<float>(face_->handle->units_per_EM);
    }
    if (character >= 0x10000) return advance;
    auto& page = advances_[character >> 8];
    if (!page) (page = std::make_unique<std::array<float, 256>>())->fill(-1);
    return (*page)[character & 0xff] = advance;
}

float Font::widest_digit() {
    if (widest_digit_ < 0) {
        for (char32_t digit = '0'; digit <= '9'; ++digit) widest_digit_ = std::max(widest_digit_, advance(digit));
    }
    return widest_digit_;
}

GlyphImage Font::draw(char32_t character, const GlyphLook& look) {
    if (Font* other = face_->other_with(character)) return other->draw(character, look);
    return face_->draw(character, look);
}

GlyphImage OpenFace::draw(char32_t character, const GlyphLook& look) const {
    FT_Face face = handle;
    if (!face || FT_Set_Char_Size(face, 0, std::max<FT_F26Dot6>(64, in_64ths(look.size)), 72, 72) != 0) return {};
    if (FT_Load_Char(face, character, FT_LOAD_NO_HINTING | FT_LOAD_NO_BITMAP) != 0) return {};
    if (face->glyph->format != FT_GLYPH_FORMAT_OUTLINE) return {};
    if (look.bold) FT_Outline_Embolden(&face->glyph->outline, in_64ths(look.size / 24));
    if (look.italic) {
        const FT_Matrix slant{fixed(1), fixed(0.2f), 0, fixed(1)};
        FT_Outline_Transform(&face->glyph->outline, &slant);
    }
    FT_Glyph glyph = nullptr;
    if (FT_Get_Glyph(face->glyph, &glyph) != 0) return {};
    if (look.outline > 0) {
        FT_Stroker stroker = nullptr;
        FT_Stroker_New(library->handle, &stroker);
        FT_Stroker_Set(stroker, in_64ths(look.outline), FT_STROKER_LINECAP_ROUND, FT_STROKER_LINEJOIN_ROUND, 0);
        FT_Glyph_StrokeBorder(&glyph, stroker, false, true);
        FT_Stroker_Done(stroker);
    }
    GlyphImage image;
    if (FT_Glyph_To_Bitmap(&glyph, FT_RENDER_MODE_NORMAL, nullptr, true) == 0) {
        const auto* drawn = reinterpret_cast<FT_BitmapGlyph>(glyph);
        const int reach = static_cast<int>(std::lround(look.blur));
        image = copy(drawn->bitmap, drawn->left, drawn->top, 2 * reach);
        if (reach > 0) blur(image, reach);
    }
    FT_Done_Glyph(glyph);
    return image;
}

// Which file ----------------------------------------------------------------------------------------------------------

namespace {

struct ThemeFont {
    std::string_view name;
    bool bold;
};
constexpr const char* kSystemFamily = "Noto Sans CJK SC";
constexpr ThemeFont kThemeFonts[] = {
    {"", false}, {"W04.ttf", false}, {"fonts/main-W04.ttf", false}, {"fonts/W07.ttf", true}, {"fonts/700w.ttf", true}};

struct EndFontSet {
    void operator()(FcFontSet* set) const { FcFontSetDestroy(set); }
};
using SystemFonts = std::unique_ptr<FcFontSet, EndFontSet>;

/// Names are many, since texts bring their own; files are few, and each is opened once.
class FontShelf {
public:
    Font& find(const std::string& name, bool bold) {
        Font*& font = by_name_[{name, bold}];
        if (!font) font = &choose(name, bold);
        return *font;
    }

    /// The file and the face in it.
    const std::pair<std::string, int>& source_of(const Font& font) const {
        return std::ranges::find(opened_, &font, [](const auto& one) { return one.second.get(); })->first;
    }

    /// None where no font of the system has this character.
    Font* find_with(char32_t character) {
        if (!others_) others_ = list_system();
        for (int i = 0; *others_ && i < (*others_)->nfont; ++i) {
            FcPattern* font = (*others_)->fonts[i];
            FcCharSet* characters = nullptr;
            FcBool outline = FcFalse;
            FcChar8* file = nullptr;
            int face = 0;
            FcPatternGetCharSet(font, FC_CHARSET, 0, &characters);
            FcPatternGetBool(font, FC_OUTLINE, 0, &outline);
            FcPatternGetInteger(font, FC_INDEX, 0, &face);
            const bool fits = outline && characters && FcCharSetHasChar(characters, character);
            if (fits && FcPatternGetString(font, FC_FILE, 0, &file) == FcResultMatch)
                return &open(reinterpret_cast<const char*>(file), face);
        }
        return nullptr;
    }

private:
    Font& choose(const std::string& name, bool bold) {
        if (const auto file = resource_files().find(name)) {
            if (Font& font = open(file->string(), 0); font.works()) return font;
        }
        const auto* known = std::ranges::find(kThemeFonts, std::string_view(name), &ThemeFont::name);
        if (known == std::end(kThemeFonts)) log_line("find_font", {{"Name", name}}, "unknown");
        return find_system(bold || (known != std::end(kThemeFonts) && known->bold));
    }

    Font& open(const std::string& file, int face) {
        std::unique_ptr<Font>& font = opened_[{file, face}];
        if (!font) font = std::make_unique<Font>(file, face);
        return *font;
    }

    Font& find_system(bool bold) {
        Font*& font = system_[bold];
        if (font) return *font;
        FcPattern* wish = FcPatternCreate();
        FcPatternAddString(wish, FC_FAMILY, reinterpret_cast<const FcChar8*>(kSystemFamily));
        FcPatternAddString(wish, FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));
        FcPatternAddInteger(wish, FC_WEIGHT, bold ? FC_WEIGHT_BOLD : FC_WEIGHT_REGULAR);
        FcConfigSubstitute(nullptr, wish, FcMatchPattern);
        FcDefaultSubstitute(wish);
        FcResult result = FcResultMatch;
        FcPattern* match = FcFontMatch(nullptr, wish, &result);
        FcPatternDestroy(wish);
        FcChar8* file = nullptr;
        int face = 0;
        if (match) {
            FcPatternGetString(match, FC_FILE, 0, &file);
            FcPatternGetInteger(match, FC_INDEX, 0, &face);
        }
        font = &open(file ? reinterpret_cast<const char*>(file) : "", face);
        if (match) FcPatternDestroy(match);
        return *font;
    }

    /// All outline fonts of the system, those for Chinese first.
    static SystemFonts list_system() {
        FcPattern* wish = FcPatternCreate();
        FcPatternAddString(wish, FC_LANG, reinterpret_cast<const FcChar8*>("zh-cn"));
        FcConfigSubstitute(nullptr, wish, FcMatchPattern);
        FcDefaultSubstitute(wish);
        FcResult result = FcResultMatch;
        SystemFonts fonts(FcFontSort(nullptr, wish, FcTrue, nullptr, &result));
        FcPatternDestroy(wish);
        return fonts;
    }

    std::map<std::pair<std::string, int>, std::unique_ptr<Font>> opened_;  // by file and face
    std::map<std::pair<std::string, bool>, Font*> by_name_;
    std::array<Font*, 2> system_{};  // plain and bold
    std::optional<SystemFonts> others_;
};

}  // namespace

Font* Font::Face::other_with(char32_t character) const {
    if (!handle || character < 0x80 || has(character)) return nullptr;
    Font* other = app().get<FontShelf>().find_with(character);
    return other && other->face_->has(character) ? other : nullptr;
}

std::function<std::optional<GlyphImage>()> glyph_drawer(const Font& font, char32_t character, const GlyphLook& look) {
    return [source = app().get<FontShelf>().source_of(font), character, look]() -> std::optional<GlyphImage> {
        thread_local std::map<std::pair<std::string, int>, OpenFace> faces;  // a face serves one thread
        auto face = faces.find(source);
        if (face == faces.end()) {
            face = faces.try_emplace(source, std::make_shared<Library>(), source.first, source.second).first;
        }
        return face->second.has(character) ? std::optional(face->second.draw(character, look)) : std::nullopt;
    };
}

Font& find_font(const std::string& name, bool bold) { return app().get<FontShelf>().find(name, bold); }
