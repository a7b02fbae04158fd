#include "paint.h"

#include <librsvg/rsvg.h>
#include <png.h>

#include <cmath>
#include <cstring>
#include <memory>

namespace {

/// The painting surface keeps colours multiplied by their opacity, in the machine's byte order.
Pixels straighten(cairo_surface_t* surface) {
    Pixels pixels(cairo_image_surface_get_width(surface), cairo_image_surface_get_height(surface));
    const uint8_t* data = cairo_image_surface_get_data(surface);
    const int stride = cairo_image_surface_get_stride(surface);
    for (int y = 0; y < pixels.height; ++y) {
        uint8_t* out = pixels.row(y);
        for (int x = 0; x < pixels.width; ++x, out += 4) {
            uint32_t pixel;
            std::memcpy(&pixel, data + static_cast<size_t>(y) * stride + x * 4, 4);
            const uint32_t alpha = pixel >> 24;
            if (alpha == 0) continue;
            const auto part = [&](int shift) {
                return static_cast<uint8_t>(((pixel >> shift & 255) * 255 + alpha / 2) / alpha);
            };
            out[0] = part(16), out[1] = part(8), out[2] = part(0), out[3] = static_cast<uint8_t>(alpha);
        }
    }
    return pixels;
}

}  // namespace

Pixels paint_svg(const std::string& drawing, double width, double height, double scale, std::string& fault) {
    const std::string size = std::to_string(width) + "\" height=\"" + std::to_string(height);
    const std::string svg =
        "<svg xmlns=\"http://www.w3.org/2000/svg\" xmlns:xlink=\"http://www.w3.org/1999/xlink\" width=\"" + size +
        "\" viewBox=\"0 0 " + std::to_string(width) + " " + std::to_string(height) + "\">" + drawing + "</svg>";
    GError* error = nullptr;
    const auto unref = [](void* object) { g_object_unref(object); };
    const std::unique_ptr<RsvgHandle, decltype(unref)> handle(
        rsvg_handle_new_from_data(reinterpret_cast<const guint8*>(svg.data()), svg.size(), &error), unref);
    if (!handle) {
        fault = error->message;
        g_error_free(error);
        return {};
    }
    const int columns = std::max(1, static_cast<int>(std::lround(width * scale)));
    const int rows = std::max(1, static_cast<int>(std::lround(height * scale)));
    cairo_surface_t* surface = cairo_image_surface_create(CAIRO_FORMAT_ARGB32, columns, rows);
    cairo_t* canvas = cairo_create(surface);
    const RsvgRectangle area{0, 0, static_cast<double>(columns), static_cast<double>(rows)};
    if (!rsvg_handle_render_document(handle.get(), canvas, &area, &error)) {
        fault = error->message;
        g_error_free(error);
    }
    cairo_destroy(canvas);
    cairo_surface_flush(surface);
    Pixels pixels = straighten(surface);
    cairo_surface_destroy(surface);
    return pixels;
}

Pixels read_png(const std::filesystem::path& file) {
    png_image image{.version = PNG_IMAGE_VERSION};
    if (!png_image_begin_read_from_file(&image, file.c_str())) return {};
    image.format = PNG_FORMAT_RGBA;
    Pixels pixels(static_cast<int>(image.width), static_cast<int>(image.height));
    if (!png_image_finish_read(&image, nullptr, pixels.bytes.data(), 0, nullptr)) return {};
    return pixels;
}

/// A picture through which nothing shines has no alpha in its file: so the client knows that it hides what lies below.
bool write_png(const std::filesystem::path& file, const Pixels& pixels) {
    png_image image{.version = PNG_IMAGE_VERSION};
    image.width = static_cast<png_uint_32>(pixels.width);
    image.height = static_cast<png_uint_32>(pixels.height);
    image.flags = PNG_IMAGE_FLAG_FAST;
    std::vector<uint8_t> colours;
    bool opaque = true;
    for (size_t i = 3; i < pixels.bytes.size() && opaque; i += 4) opaque = pixels.bytes[i] == 255;
    for (size_t i = 0; i < pixels.bytes.size() && opaque; i += 4) {
        colours.insert(colours.end(), &pixels.bytes[i], &pixels.bytes[i] + 3);
    }
    image.format = opaque ? PNG_FORMAT_RGB : PNG_FORMAT_RGBA;
    return png_image_write_to_file(&image, file.c_str(), 0, (opaque ? colours : pixels.bytes).data(), 0, nullptr) != 0;
}
