#pragma once

#include <string_view>
#include <utility>

#include "engine/image.h"
#include "engine/list.h"
#include "engine/progress.h"
#include "engine/slider.h"

// Small chores with widgets that may not be there: none is no fault.

inline void show_child_of(Node* parent, std::string_view name, bool shown) {
    if (Node* child = parent ? parent->child(name) : nullptr) child->set_visible(shown);
}

/// Closes what a field remembers, unless it has gone by itself. The field is empty before its exit hooks run.
template <class T>
void reset_field_nil(Weak<T>& field) {
    if (T* node = std::exchange(field, {}).get()) node->remove();
}

/// Empties a list for new rows, and makes it bounce at its ends without a bar.
inline void clearListView(List* list) {
    if (!list) return;
    list->set_bar(false);
    list->set_bounce(true);
    list->clear();
}

/// Fills a Progress or a Slider by this part, where 1 is full.
template <class Bar>
void set_slid_percent(double part, Bar* bar) {
    if (bar) bar->set_percent(static_cast<float>(part > 0 ? std::min(part, 1.0) * 100 : 0));
}

/// A picture of the atlases by its bare name: "yinying01.png". Never none.
inline Owned<Image> CreateFrameSprite(const std::string& name) { return NtfCreateSprite(name); }
