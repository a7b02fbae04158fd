#include "marks.h"

#include <array>
#include <ranges>

#include "base/files.h"
#include "base/json.h"
#include "base/text.h"

namespace {

constexpr std::array kPlain = {
    R"(<path fill="inherit" d="M256 40 L318 190 L480 200 L355 303 L396 460 L256 373 L116 460 L157 303 L32 200 L194 190Z"/>)",
    R"(<path fill="inherit" d="M256 40 L440 110 V260 C440 370 350 440 256 480 C162 440 72 370 72 260 V110Z"/>)",
    R"(<path fill="inherit" d="M150 90 H362 L460 200 L256 460 L52 200Z"/>)",
    R"(<path fill="inherit" d="M256 50 A206 206 0 1 0 256.1 50Z M256 150 A106 106 0 1 1 255.9 150Z" fill-rule="evenodd"/>)",
    R"(<path fill="inherit" d="M256 40 L300 212 L472 256 L300 300 L256 472 L212 300 L40 256 L212 212Z"/>)",
};

}  // namespace

Marks::Marks(const std::filesystem::path& icons) {
    const auto collection = Json::parse(read_file(icons));
    if (!collection) return;
    for (const auto& [name, icon] : (*collection)["icons"].fields()) {
        // Whoever draws a mark sets the paint, which may be a gradient.
        bodies_.emplace(name, replace_all(icon["body"].text(), "currentColor", "inherit"));
    }
}

std::vector<std::string_view> Marks::names() const {
    const auto names = std::views::keys(bodies_);
    return {names.begin(), names.end()};
}

std::string Marks::body(std::string_view name) const {
    const auto found = bodies_.find(std::string(name));
    if (found != bodies_.end()) return found->second;
    return kPlain[std::hash<std::string_view>()(name) % kPlain.size()];
}
