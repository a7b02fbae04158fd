#pragma once

#include <functional>

#include "app/on_message.h"
#include "app/root_node.h"
#include "app/screen.h"
#include "engine/layout.h"

class Image;

/// How a view takes its layout in.
enum class Fit {
    Screen,  // grown by the screen's margins: what the layout ties to its edges reaches the screen's edges
    Own,     // as large as the layout says
    Centre,  // the view fills the screen, and the layout lies in its middle, as large as it says
};

/// What every view stands on: one loaded layout, a struct of its widgets, and an end that leaves nothing behind.
///
///     class TavernView : public QVBaseUI {
///     public:
///         TavernView() : ui_(load<TavernLayout>()) {
///             ui_.draw->on_click([this] { … });
///             listen(BAG_UPDATE, [this] { refresh(); });
///         }
///     private:
///         TavernLayout ui_;
///     };
///
/// Listeners (`listen`) hear while the view is on the screen; message handlers (`on_message`), timers (`every`) and
/// what is held last until it is removed. So all of them can be set at once, in the constructor. The kit's own buttons
/// "btn_back" and "btn_close" call `onClose` by themselves, in views that fill the screen.
class BaseView : public Widget {
public:
    /// Called once, when the view leaves the screen.
    void attach_exit_call(std::function<void()> callback) { exit_call_ = std::move(callback); }
    Node& layout() { return *layout_; }
    Size getJsonSz() const { return layout_->size(); }
    Size getJsonRealSize() const;  // with the layout's scale

    /// What a touch outside or the view's own close button does; removes it unless the view knows better.
    virtual void onClose() { remove(); }

    /// The layout swells by a tenth and comes back: "here I am". Calls back when it is largest.
    void onActionScale(std::function<void()> callback = {}, double seconds = 0.1);

    /// Makes the view this large and stretches its layout to it: a cell in its slot.
    void setJsonScaleBySize(Size size);

    /// Catches every touch that the layout doesn't want; such a touch closes the view, unless that isn't wished. A view
    /// has one such catcher.
    Widget& add_touch_layout(bool auto_close = true);
    Widget& add_mask_touch(bool auto_close = true);  // the same, and what lies behind is dimmed
    void hide_touch_layout(bool shown = true);       // false hides it, so touches and light get through; true shows it

    /// Behind the layout: the game's own backdrop over the whole screen, or any picture in the view's middle.
    void add_blure_back();
    Image& fullBgWithImage(const std::string& picture);

    /// Calls back again and again until the view leaves. `interval` is in the view's own beat: of a second for
    /// full-screen views, of 100 ticks for all others. Timers that mean seconds are `every` and `after`.
    /// `paused`: it begins only after `interval` seconds, as a held button's repeating does.
    void addCustomScheduler(std::string_view name, std::function<void()> callback, double interval = 0,
                            bool paused = false);
    void addOnceScheduler(std::string_view name, std::function<void()> callback, double interval = 0,
                          bool paused = false);
    void removeCustomScheduler(std::string_view name) { stop_timer(name); }

protected:
    BaseView(int layout_z, int beat) : layout_z_(layout_z), beat_(beat) {}

    template <class Widgets>
    Widgets load(Fit fit = Fit::Screen) {
        Bound<Widgets> bound = load_bound<Widgets>();
        take_layout(std::move(bound.node), fit);
        return bound.widgets;
    }
    /// The same out of a template of another view's layout: `near` is any widget of that one.
    template <class Widgets>
    Widgets cloneJsonUI(const Node& near, Fit fit = Fit::Own) {
        take_layout(make_from_template(near, Widgets::kTemplate), fit);
        Widgets widgets;
        Binder binder(layout(), Widgets::kTemplate);
        widgets.bind(binder);
        return widgets;
    }
    void take_layout(Owned<Node> layout, Fit fit);

    void has_left() override;
    void draw_children(Canvas& canvas) override;

private:
    double seconds_of(double interval) const;

    Node* layout_ = this;
    int layout_z_;
    int beat_;  // in ticks
    std::function<void()> exit_call_;
};

/// A full-screen view. When it goes, the pictures that only it used are dropped.
class QVBaseUI : public BaseView {
public:
    QVBaseUI() : BaseView(100, 60) { set_size(kDesignSize); }

protected:
    void has_left() override;
};

/// A part of a view with a layout of its own: a page, a cell, a panel.
class BaseNode : public BaseView {
public:
    BaseNode() : BaseView(40, 100) {}
};

/// A pop-up: fills the screen, keeps touches from what lies behind, and closes by a touch outside unless it is locked.
class BaseTip : public BaseNode {
public:
    enum class Lock { No, Yes };
    explicit BaseTip(Lock lock = Lock::No, bool pop = true) : locked_(lock == Lock::Yes), pop_(pop) {}

    void set_visible(bool visible) override;  // shown again, it pops again
    void setIsAction(bool pop);               // whether it pops at all

    /// The hint "点击空白处关闭" keeps below the panel by itself; this moves it on, for what hangs out of the panel.
    void mdy_closetip_y(float way);

protected:
    /// As BaseView's, with what lies behind dimmed, and the hint.
    template <class Widgets>
    Widgets load(Fit fit = Fit::Screen) {
        Widgets widgets = BaseNode::load<Widgets>(fit);
        cover_behind();
        return widgets;
    }

private:
    void cover_behind();

    bool locked_, pop_;
};
