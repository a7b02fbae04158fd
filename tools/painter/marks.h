#pragma once

#include <filesystem>
#include <string>
#include <string_view>
#include <unordered_map>
#include <vector>

/// The drawings that pictures are built from: one colour each, 512 units wide and high, painted as the group around
/// them says.
class Marks {
public:
    explicit Marks(const std::filesystem::path& icons);

    bool empty() const { return bodies_.empty(); }
    bool has(std::string_view name) const { return bodies_.contains(std::string(name)); }
    std::vector<std::string_view> names() const;
    /// The drawing's SVG. Where the collection can't be had, or lacks the name, a plain shape chosen by the name.
    std::string body(std::string_view name) const;

private:
    std::unordered_map<std::string, std::string> bodies_;
};
