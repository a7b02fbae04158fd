#pragma once

#include <functional>

#include "app/view.h"
#include "engine/button.h"
#include "engine/image.h"
#include "engine/label.h"

// The user agreement and the privacy policy, and the two places that ask for a yes.

struct AgreementLinks {
    Button *yins, *zhuc;
    void bind(Binder& b) { b("yins", yins)("zhuc", zhuc); }
    void open_on_click() const;
};

struct NoteLayout {
    static constexpr auto kLayout = "logins/QvLgnNote";
    Button *close, *agree;
    AgreementLinks links;
    void bind(Binder& b) {
        b("close", close)("agree", agree);
        links.bind(b);
    }
};

/// Before anything else on some phones: yes, or the app ends.
class QvNoteLgn : public BaseTip {
public:
    explicit QvNoteLgn(std::function<void()> agreed);
};

/// Whether this build asks first, and the player hasn't agreed yet.
bool must_agree_first();
/// Tells the web service of this start, and which build ran here before.
void post_start_app_logs();

struct XieYiLayout {
    static constexpr auto kLayout = "logins/QvLgnXieY";
    Image* flag;
    Button* sel;
    Label* words;
    AgreementLinks links;
    void bind(Binder& b) {
        b("flag", flag)("sel", sel)("words", words);
        links.bind(b);
    }
};

/// A tick below the Enter button, which works only with it. Remembered for the next time.
class QvXieYiLgn : public BaseNode {
public:
    QvXieYiLgn();
    bool is_agreed() const { return agreed_; }

private:
    void set_agreed(bool agreed);

    XieYiLayout ui_;
    bool agreed_ = false;
};
