#pragma once

#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <string_view>

#include "expression.h"
#include "marks.h"

/// The shapes that recipes name: SVG files with blanks to fill in.
///
/// Beside `{expressions}` a shape may hold
///     <:default look="gold"/>             a value for what the recipe didn't give
///     <:let half="{w/2}"/>                a value for later use
///     <:button w="200" h="80"/>           another shape
///     <:each i="1..5"> … </:each>         repetition, also over a list such as "red,blue"
///     <:if test="{n > 3}"> … </:if>
///     <:mark name="barbute"/>             the bare drawing
/// `{id}` is different in every shape drawn, for gradients and filters of its own.
class Shapes {
public:
    Shapes(const std::filesystem::path& folder, const Marks& marks);

    bool has(std::string_view shape) const { return shapes_.contains(shape); }
    /// The shape's SVG; `values` then has its defaults too. Faults are added to `faults`, in words for whoever wrote
    /// the recipe.
    std::string draw(std::string_view shape, Values& values, std::set<std::string>& faults) const;

private:
    struct Drawing;
    void expand(std::string_view text, Values& values, Drawing& drawing) const;
    void expand_tag(std::string_view tag, Values& given, std::string_view body, Values& values, Drawing& drawing) const;

    std::map<std::string, std::string, std::less<>> shapes_;
    const Marks& marks_;
};

/// What a loop or a name's blank runs over: "1..8", "01..48" with the zeros kept, "red,blue", "0,5..8".
std::vector<std::string> range_of(std::string_view text);
