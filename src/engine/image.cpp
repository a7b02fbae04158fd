#include "engine/image.h"

#include "base/text.h"
#include "engine/canvas.h"

Image::Image(Picture picture) {
    set_anchor({0.5, 0.5});
    set_picture(std::move(picture));
}

void Image::set_picture(Picture picture) {
    picture_ = std::move(picture);
    if (own_size_) return;
    set_size(picture_.size);
    own_size_ = false;
}

void Image::draw(Canvas& canvas) {
    if (picture_) canvas.picture(picture_, {0, 0, size().w, size().h}, color());
}

DigitImage::DigitImage(std::string folder, std::string_view digits) : folder_(std::move(folder)) {
    set_anchor({0.5, 0.5});
    set_digits(digits);
}

void DigitImage::set_digits(std::string_view digits) {
    if (digits == digits_) return;
    digits_ = digits;
    pictures_.clear();
    Size whole;
    for (Utf8Reader reader(digits); !reader.at_end();) {
        std::string name = folder_;
        append_utf8(name, reader.next());
        const Picture& picture = pictures_.emplace_back(find_picture(name + ".png"));
        whole = {whole.w + picture.size.w, std::max(whole.h, picture.size.h)};
    }
    set_size(whole);
}

void DigitImage::draw(Canvas& canvas) {
    float x = 0;
    for (const Picture& picture : pictures_) {
        canvas.picture(picture, {x, (size().h - picture.size.h) / 2, picture.size.w, picture.size.h}, color());
        x += picture.size.w;
    }
}
