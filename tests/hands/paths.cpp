// The eyes: what a path means, and what the player reads there.

#include <cxxabi.h>

#include <algorithm>
#include <ranges>
#include <set>
#include <span>
#include <typeinfo>

#include "app/root_node.h"
#include "base/text.h"
#include "engine/button.h"
#include "engine/edit_box.h"
#include "engine/list.h"
#include "engine/rich_text.h"
#include "engine/stage.h"
#include "engine/table_view.h"
#include "tests/hands/hands.h"
#include "tests/hands/views.h"

namespace hands {
namespace {

using Steps = std::span<const std::string_view>;

void gather_texts(const Node& node, std::string& all) {
    if (!node.visible()) return;
    if (const std::string own = own_text(node); !own.empty()) all += (all.empty() ? "" : "|") + own;
    for (const auto& child : node.children()) gather_texts(*child, all);
}

/// A table has only the cells that are seen, so it scrolls to the one that is asked for.
Node* row_of(Node& node, int index) {
    if (const auto* list = dynamic_cast<List*>(&node)) return list->row(index);
    if (auto* table = dynamic_cast<TableView*>(&node)) {
        if (index < table->rows() && !table->cellAtIndex(index)) table->jumpToIndex(index);
        return table->cellAtIndex(index);
    }
    for (const auto& child : node.children()) {
        if (child->visible() && index-- == 0) return child.get();
    }
    return nullptr;
}

int count_rows(const Node& node) {
    if (const auto* list = dynamic_cast<const List*>(&node)) return list->count();
    if (const auto* table = dynamic_cast<const TableView*>(&node)) return table->rows();
    return static_cast<int>(std::ranges::count_if(node.children(), [](const auto& child) { return child->visible(); }));
}

Node* follow(Node& from, Steps steps);

/// The first step is a name or a text, at any depth.
Node* search(Node& node, Steps steps) {
    if (!node.visible()) return nullptr;
    const std::string_view step = steps.front();
    const bool fits = step.starts_with('@') ? own_text(node).find(step.substr(1)) != step.npos : node.name() == step;
    if (Node* found = fits ? follow(node, steps.subspan(1)) : nullptr) return found;
    for (const auto& child : node.children()) {
        if (Node* found = search(*child, steps)) return found;
    }
    return nullptr;
}

Node* follow(Node& from, Steps steps) {
    if (!from.visible()) return nullptr;
    if (steps.empty()) return &from;
    const std::string_view step = steps.front();
    if (step.starts_with('#')) {
        Node* row = row_of(from, static_cast<int>(to_integer(step.substr(1)).value_or(-1)));
        return row ? follow(*row, steps.subspan(1)) : nullptr;
    }
    if (!step.starts_with('?')) return search(from, steps);
    for (int index = 0; index < count_rows(from); ++index) {
        Node* row = row_of(from, index);
        if (!row || text(*row).find(step.substr(1)) == step.npos) continue;
        if (Node* found = follow(*row, steps.subspan(1))) return found;
    }
    return nullptr;
}

void gather_names(const Node& node, std::set<std::string>& names) {
    if (!node.visible()) return;
    if (!node.name().empty()) names.insert(node.name());
    for (const auto& child : node.children()) gather_names(*child, names);
}

}  // namespace

std::string own_text(const Node& node) {
    if (const auto* label = dynamic_cast<const Label*>(&node)) return label->text();
    if (const auto* rich = dynamic_cast<const RichText*>(&node)) return rich->text();
    if (const auto* edit = dynamic_cast<const EditBox*>(&node)) return edit->text();
    return {};
}

std::string title_of(const Node& node) {
    if (!node.name().empty()) return node.name();
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(typeid(node).name(), nullptr, nullptr, nullptr), std::free);
    return replace_all(name ? name.get() : "node", "(anonymous namespace)::", "");
}

std::vector<Node*> open_views() {
    std::vector<Node*> views;
    DORoruSCN* scene = get_dororu_scene();
    if (!scene) return views;
    const Node *flights = &scene->layer(Layer::Anim), *bubbles = &scene->layer(Layer::Bubble);
    for (const Layer layer :
         {Layer::Message, Layer::Guide, Layer::Bubble, Layer::Tip, Layer::Anim, Layer::Top, Layer::Main}) {
        for (const auto& view : scene->layer(layer).children() | std::views::reverse) {
            if (view.get() != flights && view.get() != bubbles) views.push_back(view.get());
        }
    }
    return views;
}

Node* find(std::string_view path) {
    const std::vector<std::string_view> steps = string_split(path, '/');
    if (steps.empty()) return nullptr;
    for (Node* view : open_views()) {
        if (Node* found = view->shown() ? search(*view, steps) : nullptr) return found;
    }
    return search(stage().root(), steps);  // locks lie beside the layers
}

std::string text(const Node& node) {
    std::string all = own_text(node);
    if (all.empty()) gather_texts(node, all);
    return all;
}

std::string text(std::string_view path) {
    const Node* node = find(path);
    return node ? text(*node) : "";
}

bool sees(std::string_view words) { return text(stage().root()).find(words) != words.npos; }

int rows(std::string_view path) {
    const Node* node = find(path);
    return node ? count_rows(*node) : 0;
}

bool dimmed(std::string_view path) {
    const Node* node = find(path);
    if (const auto* button = dynamic_cast<const Button*>(node); button && button->dimmed()) return true;
    while (node && !node->grey()) node = node->parent();
    return node != nullptr;
}

std::string describe_screen() {
    std::string said = "Open, from the top:";
    std::set<std::string> names;
    for (const Node* view : open_views()) {
        if (!view->shown()) continue;
        said += " " + title_of(*view);
        if (names.empty() && view->name() != "toast") gather_names(*view, names);
    }
    said += "\nIn the topmost:";
    for (const std::string& name : names | std::views::take(80)) said += " " + name;
    if (!toast().empty()) said += "\nToast: " + toast();
    if (!box().empty()) said += "\nBox: " + box();
    return said;
}

}  // namespace hands
