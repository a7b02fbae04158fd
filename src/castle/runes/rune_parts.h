#pragma once

#include <array>
#include <functional>

#include "castle/runes/rune_ctrl.h"
#include "common/cells/item_cell.h"
#include "engine/image.h"
#include "engine/label.h"

/// A rune's picture, name, count and grade, at the top of a pop-up.
struct RuneHead {
    ItemNode* cell;
    Label *name, *count, *type;
    void bind(Binder& b) { b("item_node", cell)("txt_name", name)("txt_desc", count)("txt_type", type); }
    void show(const QvBagRune& rune) const;
};

/// One attribute with its value.
struct RuneLine {
    static constexpr auto kTemplate = "line";
    Label *name, *value;
    void bind(Binder& b) { b("Label_name", name)("Label_value", value); }
    void show(const RuneAdded& extra) const;
    void show_note(std::string_view note) const;  // in place of one: empty, or still locked
};

/// An item's picture with a number: what something yields or costs.
struct RuneAmount {
    Widget* box;
    Image* icon;
    Label *caption, *amount;
    void bind(Binder& b) { b.self(box)("caption", caption)("Image_pb", icon)("Label_get", amount); }
    void show(ItemCount things, bool too_few = false) const;
};

struct SlotStripLayout;

/// The five slots side by side, each with its rune, or with its lock. It follows the store by itself.
class SlotStrip : public BaseNode {
public:
    /// `with_dots`: on the kinds that can be forged now.
    SlotStrip(bool with_dots, std::function<void(int32_t kind)> on_touch);
    ~SlotStrip() override;

    void choose(int32_t kind);
    void refresh();

private:
    std::unique_ptr<SlotStripLayout> ui_;
    const bool with_dots_;
};

/// The view goes when a lost answer turns out to have taken some of what it offers: so many of a stack.
void close_when_taken(Node& view, RuneRef rune, int32_t count = 1);

/// Whether the server has refused; the player has been told why.
bool rune_request_failed(int reply, int32_t result);
