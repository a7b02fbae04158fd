#include "engine/layout.h"

#include "base/game_text.h"
#include "base/log.h"
#include "base/text.h"
#include "engine/button.h"
#include "engine/layout_file.h"
#include "engine/panel.h"

// Loading -------------------------------------------------------------------------------------------------------------

namespace {

bool own_layouts = false;

/// The root of a loaded layout. It remembers the file, since rows are made from its templates later.
struct LayoutRoot : Panel {
    LayoutRoot(std::shared_ptr<const LayoutFile> file, Size size) : Panel(size), file(std::move(file)) {}
    std::shared_ptr<const LayoutFile> file;
};

Owned<Node> load(std::shared_ptr<const LayoutFile> file) {
    if (!file) return {};
    auto node = make_node<LayoutRoot>(file, kDesignSize);  // unless the file says otherwise
    LayoutBuilder(*file).fill(*node, file->json);
    return node;
}

/// Whatever a layout's ending in the code, the file is JSON for everybody's editor.
std::string own_path(std::string_view path) {
    constexpr std::string_view kEnding = ".xui";
    if (path.ends_with(kEnding)) path.remove_suffix(kEnding.size());
    return "layouts/qvui/" + std::string(path) + ".json";
}
std::string shared_path(std::string_view file) { return "layouts/" + std::string(file); }

void put_in_texts(Node& node) {
    if (const std::string text = node.tag() > 0 ? get_game_text(node.tag()) : ""; !text.empty()) {
        if (auto* label = dynamic_cast<Label*>(&node)) label->set_text(text);
        auto* button = dynamic_cast<Button*>(&node);
        if (button && !button->title_text().empty()) button->set_title(text);
    }
    set_label_defalut(node);
}

/// Rows speak the player's language like the view around them.
Owned<Node> build_template(const LayoutFile& file, const Json& widget) {
    Owned<Node> made = LayoutBuilder(file).build(widget);
    if (made) put_in_texts(*made);
    return made;
}

}  // namespace

void prefer_own_layouts(bool on) { own_layouts = on; }

Owned<Node> loadJsonUI(std::string_view file) { return load(LayoutFile::read(shared_path(file))); }
Owned<Node> loadQvJsonUI(std::string_view file) { return load(LayoutFile::read(own_path(file))); }

Owned<Node> load_ui_layout(std::string_view name, std::string_view sub_folder) {
    const std::string own = own_path(std::string(sub_folder) + std::string(name));
    const std::string shared = shared_path(std::string(name) + ".json");
    const std::string &first = own_layouts ? own : shared, &second = own_layouts ? shared : own;
    return load(LayoutFile::read(LayoutFile::in_use(first) || LayoutFile::exists(first) ? first : second));
}

void set_label_defalut(Node& root) {
    for (const auto& child : root.children()) put_in_texts(*child);
}

std::string layout_around(const Node& node) {
    const auto* root = dynamic_cast<const LayoutRoot*>(&node);
    if (root) return root->file->name;
    return node.parent() ? layout_around(*node.parent()) : "";
}

Owned<Node> make_from_template(const Node& near, std::string_view name) {
    const LayoutFile* file = nullptr;
    for (const Node* node = &near; node; node = node->parent()) {
        const auto* root = dynamic_cast<const LayoutRoot*>(node);
        if (!root) continue;
        file = root->file.get();
        if (const Json found = file->find_template(name); !found.is_null()) return build_template(*file, found);
    }
    if (!file) file = &LayoutFile::kit();
    if (const Json shared = LayoutFile::kit().find_template(name); !shared.is_null()) {
        return build_template(*file, shared);
    }
    log_line("Layout", {{"file", file->name}, {"template", name}}, "is missing");
    return make_node<Panel>();
}

// Binding -------------------------------------------------------------------------------------------------------------

Node* Binder::find(std::string_view path) const {
    Node* node = &root_;
    for (const std::string_view name : string_split(path, '/')) {
        node = node ? node->find(name) : nullptr;
    }
    return node;
}

std::string Binder::numbered(std::string_view path, size_t number) {
    return replace_all(std::string(path), "{n}", std::to_string(number));
}

void Binder::report(std::string_view path, std::string_view fault) {
    log_line("Layout", {{"layout", layout_}, {"widget", path}}, fault);
    faults_.push_back(layout_ + ": " + std::string(path) + " " + std::string(fault));
}

namespace {

auto& known_layouts() {
    static std::vector<void (*)(std::vector<std::string>&)> known;
    return known;
}

}  // namespace

bool know_layout(void (*check)(std::vector<std::string>& faults)) {
    known_layouts().push_back(check);
    return true;
}

std::vector<std::string> find_layout_faults() {
    std::vector<std::string> faults;
    for (const auto check : known_layouts()) check(faults);
    return faults;
}

// Rows ----------------------------------------------------------------------------------------------------------------

void RowBase::take(Owned<Node> body) {
    body_ = body.get();
    add(std::move(body));
}

/// The template lies in the row's lower-left corner, whatever its anchor, and the row is as large.
void RowBase::child_changed(Node& child) {
    if (&child != body_ || child.parent() != this) return Widget::child_changed(child);
    const Rect box = child.bounding_box();
    child.set_position(child.position() - Vec2{box.x, box.y});
    set_size({box.w, box.h});
}

void RowBase::resized() {
    const Rect box = body_ ? body_->bounding_box() : Rect{0, 0, size().w, size().h};
    if (box.w == size().w && box.h == size().h) return;
    body_->set_size({size().w / body_->scale().x, size().h / body_->scale().y});
}
