#pragma once

#include <optional>

#include "engine/picture.h"
#include "engine/text_block.h"
#include "engine/widget.h"

/// One line that the player writes. A touch on it begins the writing; "done" or a touch elsewhere ends it.
class EditBox : public Widget {
public:
    explicit EditBox(Size size = {600, 72});

    const std::string& text() const { return text_; }
    void set_text(std::string_view text);  // tells nobody, and leaves an input method at its work
    void set_placeholder(std::string_view text) { placeholder_ = text; }
    void set_limit(size_t characters) { limit_ = characters; }  // 0: none
    void set_style(const TextStyle& style) { style_ = style; }

    /// What stands in the text for a picture, such as "</emoji_3>". It is shown as that picture, and erased as a whole.
    struct Inlay {
        size_t length = 0;  // in bytes; 0: there is none
        Picture picture = {};
    };
    void set_inlays(std::function<Inlay(std::string_view text)> at_beginning) { inlay_ = std::move(at_beginning); }

    enum class Event { Began, Changed, Ended };
    void on_edit(std::function<void(Event)> callback) { on_edit_ = std::move(callback); }

    bool writing() const { return static_cast<bool>(keyboard_); }
    void begin_writing();
    void end_writing();

    void touched(const Touch& touch) override;
    void onExit() override { end_writing(); }
    void draw(Canvas& canvas) override;

private:
    struct Piece {
        std::string_view text;
        std::optional<Picture> picture = {};  // in place of the text
        float width(const TextStyle& style) const;
    };
    std::vector<Piece> pieces() const;  // words and pictures

    void type(std::string_view text);
    void erase_last();
    void tell(Event event);

    std::string text_, placeholder_;
    std::string composing_;  // what an input method hasn't made up its mind about
    TextStyle style_;
    size_t limit_ = 0;
    std::function<void(Event)> on_edit_;
    std::function<Inlay(std::string_view)> inlay_;
    Subscription keyboard_, touches_;
};
