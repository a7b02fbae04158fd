#pragma once

#include "base/event.h"
#include "engine/label.h"
#include "engine/picture.h"
#include "engine/widget.h"

/// A button was let go inside. This is told twice, so that one can hear whether its work made a sound.
struct ButtonClick {
    std::string sound;  // the word that `set_sound` gave it, else its name
    bool done;          // its work
};
inline constexpr EventKey<ButtonClick> BUTTON_CLICKED{"BUTTON_CLICKED"};

/// A button with a picture for each state, or only the normal one; and a title, where it has one.
///
/// Dimmed, grey and untouchable are three things. A dimmed button looks as if it did nothing, and still answers, so
/// that it can say why.
class Button : public Widget {
public:
    explicit Button(Picture normal = {});
    explicit Button(const std::string& path, std::string_view title = {});

    void set_picture(Picture normal, Picture pressed = {}, Picture dimmed = {});
    void set_picture(const std::string& path) { set_picture(find_picture(path)); }
    void set_dimmed(bool on) { dimmed_ = on; }
    bool dimmed() const { return dimmed_; }
    void set_zoom(float zoom) { zoom_ = zoom; }  // while it is pressed; 1: none
    void set_sound(std::string word) { sound_ = std::move(word); }

    Label& title();  // made when first asked for, in the middle
    void set_title(std::string_view text) { title().set_text(text); }
    const std::string& title_text() const;

    bool hit(Vec2 world) const override;  // its words belong to it, also where they stand below its picture
    void touched(const Touch& touch) override;
    void answered() override { tell_click(true); }
    void resized() override;
    void draw(Canvas& canvas) override;
    void draw_children(Canvas& canvas) override;

private:
    void press(bool down);
    void tell_click(bool done) const;
    void zoom(Canvas& canvas) const;

    Picture normal_, pressed_, dimmed_picture_;
    Label* title_ = nullptr;
    std::string sound_;
    float zoom_ = 0.94f, zoomed_ = 0;  // how far it is zoomed now, 0 to 1
    bool dimmed_ = false, down_ = false, own_size_ = false;
};
