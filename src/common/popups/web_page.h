#pragma once

#include <string>
#include <string_view>
#include <vector>

/// One piece of a web page that begins on a line of its own.
struct PageBlock {
    enum Kind { Text, Heading, Point, Picture, Row } kind = Text;  // a point of a list, a row of a table
    std::string words;               // a picture's address, as the page gives it
    std::vector<std::string> cells;  // a row's
    bool operator==(const PageBlock&) const = default;
};

/// The words of a small web page; of a large one the first 20 kB. Its styles, scripts and links are left out:
/// those need a browser.
std::vector<PageBlock> read_web_page(std::string_view html);

/// Whether the page says that it needs scripts, or has nothing but them.
bool needs_scripts(std::string_view html);
/// Where "/img/a.png" or "a.png" lies that stands in this page.
std::string address_in_page(std::string_view page, std::string_view address);
