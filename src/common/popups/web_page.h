#pragma once

#include <string>
#include <string_view>
#include <vector>

/// One piece of a web page that begins on a line of its own.
struct PageBlock {
    enum Kind { Text, Heading, Point } kind = Text;  // a point of a list
    std::string words;
    bool operator==(const PageBlock&) const = default;
};

/// The words of a small web page; of a large one the first 20 kB. Its styles, scripts, pictures and links are left out: those need a browser.
std::vector<PageBlock> read_web_page(std::string_view html);
