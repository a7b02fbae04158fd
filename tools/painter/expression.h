#pragma once

#include <string>
#include <string_view>
#include <utility>
#include <vector>

/// Named values, as a recipe gives them to a shape. What isn't here is looked up in the outer ones.
struct Values {
    std::vector<std::pair<std::string, std::string>> own;
    const Values* outer = nullptr;

    const std::string* find(std::string_view name) const;
    void set(std::string_view name, std::string value);
};

/// Works out what stands between braces in a recipe or a shape: arithmetic on numbers, colours by name, and a few
/// functions, such as `w/2 - 8`, `mix(gold, black, 0.3)` or `at(i, green, blue)`. Words that nothing names stand for
/// themselves and are told to `unknown`.
std::string evaluate(std::string_view expression, const Values& values, std::vector<std::string>& unknown);

/// A text with every {expression} in it worked out.
std::string fill_in(std::string_view text, const Values& values, std::vector<std::string>& unknown);

bool is_true(std::string_view value);
