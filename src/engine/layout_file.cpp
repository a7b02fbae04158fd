#include "engine/layout_file.h"

#include <map>

#include "base/files.h"
#include "base/log.h"
#include "base/mistakes.h"
#include "base/owner.h"
#include "engine/layout.h"

bool LayoutFile::exists(std::string_view path) { return resource_files().find(path).has_value(); }

namespace {

/// Cells and rows are made by the hundred, so a file that is in use isn't read again.
struct FilesInUse {
    std::map<std::string, std::weak_ptr<const LayoutFile>, std::less<>> files;
};

/// The templates of "pieces.json" belong to every layout of its folder.
void add_pieces(std::string_view path, Json& layout) {
    const std::string beside = std::string(path.substr(0, path.rfind('/') + 1)) + "pieces.json";
    const auto pieces = path != beside && LayoutFile::exists(beside) ? LayoutFile::read(beside) : nullptr;
    if (!pieces) return;
    Json templates = pieces->json["templates"];
    for (const auto& [name, own] : layout["templates"].fields()) templates.set(name, own);
    layout.set("templates", std::move(templates));
}

std::shared_ptr<const LayoutFile> read_anew(std::string_view path) {
    if (!LayoutFile::exists(path)) {
        log_line("Layout", {{"file", path}}, "is missing");
        return {};
    }
    const std::string text = resource_files().read(path);
    auto json = Json::parse(text);
    if (!json || !json->is_object()) {
        log_line("Layout", {{"file", path}, {"fault", json_fault(text)}}, "is no layout");
        return {};
    }
    add_pieces(path, *json);
    return std::make_shared<LayoutFile>(std::string(path), std::move(*json));
}

}  // namespace

std::shared_ptr<const LayoutFile> LayoutFile::in_use(std::string_view path) {
    const auto& files = app().get<FilesInUse>().files;
    const auto found = files.find(path);
    return found == files.end() ? nullptr : found->second.lock();
}

std::shared_ptr<const LayoutFile> LayoutFile::read(std::string_view path) {
    if (auto known = in_use(path)) return known;
    auto file = read_anew(path);
    if (file) app().get<FilesInUse>().files.insert_or_assign(std::string(path), file);
    return file;
}

namespace {

struct Kit {
    std::shared_ptr<const LayoutFile> file = LayoutFile::read("layouts/kit.json");
};

}  // namespace

void reload_kit() {
    app().drop<Kit>();
    app().drop<FilesInUse>();
}

const LayoutFile& LayoutFile::kit() {
    auto& kit = app().get<Kit>();
    if (!kit.file) kit.file = std::make_shared<LayoutFile>();
    return *kit.file;
}

namespace {

const Json& find_widget(const Json& widgets, std::string_view name) {
    static const Json none;
    for (const Json& widget : widgets.list()) {
        if (widget["name"].text() == name) return widget;
        if (const Json& below = find_widget(widget["widgets"], name); !below.is_null()) return below;
    }
    return none;
}

}  // namespace

Json LayoutFile::find_template(std::string_view name) const {
    if (json["templates"].has(name)) return Json::Fields{{"kind", name}};
    return find_widget(json["widgets"], name);
}
