#pragma once

#include "engine/picture.h"
#include "engine/widget.h"

/// A picture. It is as large as the picture, until it is given a size; a picture with insets keeps its edges then.
class Image : public Widget {
public:
    explicit Image(Picture picture = {});
    explicit Image(const std::string& path) : Image(find_picture(path)) {}

    const Picture& picture() const { return picture_; }
    void set_picture(Picture picture);
    void set_picture(const std::string& path) { set_picture(find_picture(path)); }

    void draw(Canvas& canvas) override;
    void resized() override { own_size_ = true; }

private:
    Picture picture_;
    bool own_size_ = false;
};

/// The name that the game's screens use. Never none: a missing picture is a plain one.
inline Owned<Image> NtfCreateSprite(const std::string& path) { return make_node<Image>(path); }

/// A number, or a short text, that is made of pictures: "num/gold_" shows "12" by "num/gold_1.png" and
/// "num/gold_2.png".
class DigitImage : public Widget {
public:
    explicit DigitImage(std::string folder, std::string_view digits = {});
    void set_digits(std::string_view digits);

    void draw(Canvas& canvas) override;

private:
    std::string folder_;
    std::string digits_;
    std::vector<Picture> pictures_;
};
