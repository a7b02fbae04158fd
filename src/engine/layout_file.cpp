#include "engine/layout_file.h"

#include "base/files.h"
#include "base/log.h"
#include "base/owner.h"
#include "engine/layout.h"

bool LayoutFile::exists(std::string_view path) { return resource_files().find(path).has_value(); }

std::shared_ptr<const LayoutFile> LayoutFile::read(std::string_view path) {
    if (!exists(path)) {
        log_line("Layout", {{"file", path}}, "is missing");
        return {};
    }
    auto json = Json::parse(resource_files().read(path));
    if (!json || !json->is_object()) {
        log_line("Layout", {{"file", path}}, "is no layout");
        return {};
    }
    return std::make_shared<LayoutFile>(std::string(path), std::move(*json));
}

namespace {

struct Kit {
    std::shared_ptr<const LayoutFile> file = LayoutFile::read("layouts/kit.json");
};

}  // namespace

void reload_kit() { app().drop<Kit>(); }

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
