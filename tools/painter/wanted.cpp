#include "wanted.h"

#include <cctype>

#include "base/files.h"

namespace {

void collect(const std::string& text, std::set<std::string>& names) {
    constexpr std::string_view kEnding = ".png";
    const auto belongs = [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '/' || c == '-' || c == '+' || c == '.';
    };
    for (size_t at = text.find(kEnding); at != std::string::npos; at = text.find(kEnding, at + 1)) {
        size_t start = at;
        while (start > 0 && belongs(text[start - 1])) --start;
        const std::string name = text.substr(start, at + kEnding.size() - start);
        // Code puts the folder before a bare name; what begins with a slash is no picture of the game.
        if (name.find('/') != std::string::npos && name.front() != '/') names.insert(name);
    }
}

}  // namespace

std::set<std::string> wanted_pictures(const std::vector<std::filesystem::path>& folders) {
    std::set<std::string> names;
    for (const auto& folder : folders) {
        if (!std::filesystem::exists(folder)) continue;
        for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
            const auto ending = entry.path().extension();
            if (ending == ".json" || ending == ".csv") collect(read_file(entry.path()), names);
        }
    }
    return names;
}
