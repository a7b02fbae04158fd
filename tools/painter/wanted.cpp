#include "wanted.h"

#include <algorithm>
#include <cctype>
#include <map>

#include "base/files.h"
#include "base/mistakes.h"

namespace {

/// Adds the picture paths of a text, each with the place at which it stands first.
void collect(const std::string& text, const std::string& file, std::map<std::string, std::string>& names) {
    constexpr std::string_view kEnding = ".png";
    const auto belongs = [](unsigned char c) {
        return std::isalnum(c) || c == '_' || c == '/' || c == '-' || c == '+' || c == '.';
    };
    for (size_t at = text.find(kEnding); at != std::string::npos; at = text.find(kEnding, at + 1)) {
        size_t start = at;
        while (start > 0 && belongs(text[start - 1])) --start;
        const std::string name = text.substr(start, at + kEnding.size() - start);
        // Code puts the folder before a bare name; what begins with a slash is no picture of the game.
        if (name.find('/') == std::string::npos || name.front() == '/' || names.contains(name)) continue;
        const auto line = std::count(text.begin(), text.begin() + static_cast<std::ptrdiff_t>(start), '\n') + 1;
        names.emplace(name, file + ":" + std::to_string(line));
    }
}

}  // namespace

void seek_unpainted(const std::filesystem::path& folder, const std::vector<Picture>& painted,
                    std::set<std::string>& faults) {
    std::map<std::string, std::string> wanted;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string file = entry.path().string();
        if (!file.ends_with(".json") && !file.ends_with(".csv")) continue;
        const std::string text = read_file(entry.path());
        collect(text, file, wanted);
        if (!file.ends_with(".json")) continue;
        if (const std::string fault = json_fault(text); !fault.empty()) faults.insert(file + ": " + fault);
    }
    std::vector<std::string_view> names;
    for (const Picture& picture : painted) names.push_back(picture.name);
    const std::set<std::string_view> known(names.begin(), names.end());
    for (const auto& [name, place] : wanted) {
        if (!known.contains(name)) faults.insert(place + ": nothing paints '" + name + "'" + suggest(name, names));
    }
}
