#include "pages.h"

#include <algorithm>
#include <cmath>
#include <cstring>
#include <functional>
#include <map>
#include <tuple>
#include <unordered_map>

#include "base/csv.h"
#include "base/files.h"
#include "base/text.h"
#include "paint.h"
#include "parallel.h"

namespace {

constexpr int kPageSize = 512;  // the client unpacks whole pages, and a screen wants a few pictures of each
constexpr int kLargest = 240;   // on a side; larger pictures have files of their own, as the client wants them
constexpr int kEdge = 1;        // pixels repeated around a picture, so that its neighbours never shine through

/// Where a picture lies on which page, and the fingerprint of what was painted there.
struct Place {
    std::string page;
    int x = 0, y = 0, width = 0, height = 0;
    uint64_t print = 0;
};

struct Page {
    std::string file;
    int width = 0, height = 0;
    std::vector<size_t> pictures;
};

uint64_t print_of(const Picture& picture) {
    uint64_t print = 14695981039346656037u;
    const auto add = [&](std::string_view text) {
        for (const unsigned char c : text) {
            if (c != '\n') print = (print ^ c) * 1099511628211u;  // a shape may grow by a line that draws nothing here
        }
    };
    add(picture.svg);
    add(std::to_string(picture.width) + "x" + std::to_string(picture.height) + "x" + std::to_string(picture.scale));
    return print;
}

/// Fills pages with rows of pictures, the highest first.
class Packer {
public:
    Packer(std::vector<Page>& pages, std::string name) : pages_(pages), name_(std::move(name)) {}

    void put(size_t index, Place& place) {
        const int width = place.width + 2 * kEdge, height = place.height + 2 * kEdge;
        if (x_ + width > kPageSize) {
            x_ = 0;
            y_ += row_;
            row_ = 0;
        }
        if (number_ == 0 || y_ + height > kPageSize) {
            pages_.push_back({.file = name_ + std::to_string(++number_) + ".png"});
            x_ = y_ = row_ = 0;
        }
        Page& page = pages_.back();
        place.page = page.file;
        place.x = x_ + kEdge;
        place.y = y_ + kEdge;
        x_ += width;
        row_ = std::max(row_, height);
        page.width = std::max(page.width, x_);
        page.height = y_ + row_;
        page.pictures.push_back(index);
    }

private:
    std::vector<Page>& pages_;
    std::string name_;
    int number_ = 0, x_ = 0, y_ = 0, row_ = 0;
};

std::vector<Page> arrange(const std::vector<Picture>& pictures, std::vector<Place>& places) {
    std::map<std::string, std::vector<size_t>> groups;  // those of "" have files of their own
    std::map<std::pair<std::string, uint64_t>, size_t> painted;
    std::vector<size_t> twins(pictures.size());  // the first with the same drawing: it is painted once for all names
    for (size_t i = 0; i < pictures.size(); ++i) {
        places[i].width = std::max(1, static_cast<int>(std::lround(pictures[i].width * pictures[i].scale)));
        places[i].height = std::max(1, static_cast<int>(std::lround(pictures[i].height * pictures[i].scale)));
        places[i].print = print_of(pictures[i]);
        const auto key = std::pair(pictures[i].page, places[i].print);
        twins[i] = painted.emplace(key, i).first->second;
        const bool large = std::max(places[i].width, places[i].height) > kLargest;
        if (twins[i] == i) groups[large ? "" : pictures[i].page].push_back(i);
    }
    std::vector<Page> pages;
    for (auto& [name, group] : groups) {
        if (name.empty()) {
            for (const size_t i : group) {
                places[i].page = replace_all(pictures[i].name, "/", "-");
                pages.push_back({places[i].page, places[i].width, places[i].height, {i}});
            }
            continue;
        }
        std::ranges::stable_sort(group, [&](size_t a, size_t b) { return places[a].height > places[b].height; });
        Packer packer(pages, name);
        for (const size_t i : group) packer.put(i, places[i]);
    }
    for (size_t i = 0; i < pictures.size(); ++i) places[i] = places[twins[i]];
    return pages;
}

/// The places of the last run.
std::vector<Place> read_places(const std::filesystem::path& file) {
    std::vector<Place> places;
    JexCsvUtil table;
    const int rows = table.LoadCsvBuffer(read_file(file));
    for (int i = 0; i < rows; ++i) {
        const CsvRow row = table.row(i);
        places.push_back({row.text("page"), row.integer("x"), row.integer("y"), row.integer("w"), row.integer("h"),
                          std::strtoull(row.text("print").c_str(), nullptr, 16)});
    }
    return places;
}

/// What lies where on each page. A page with the same contents as in the last run has the same pixels.
std::map<std::string, std::set<std::tuple<uint64_t, int, int>>> contents_of(const std::vector<Place>& places) {
    std::map<std::string, std::set<std::tuple<uint64_t, int, int>>> contents;
    for (const Place& place : places) contents[place.page].emplace(place.print, place.x, place.y);
    return contents;
}

void copy(const Pixels& from, int from_x, int from_y, Pixels& to, const Place& place) {
    for (int y = -kEdge; y < place.height + kEdge; ++y) {
        if (place.y + y < 0 || place.y + y >= to.height) continue;
        const uint8_t* source = from.row(from_y + std::clamp(y, 0, place.height - 1)) + static_cast<size_t>(from_x) * 4;
        uint8_t* target = to.row(place.y + y) + static_cast<size_t>(place.x) * 4;
        std::memcpy(target, source, static_cast<size_t>(place.width) * 4);
        if (place.x > 0) std::memcpy(target - 4, source, 4);
        if (place.x + place.width < to.width) {
            std::memcpy(target + static_cast<size_t>(place.width) * 4,
                        source + (static_cast<size_t>(place.width) - 1) * 4, 4);
        }
    }
}

std::string index_of(const std::vector<Picture>& pictures, const std::vector<Place>& places) {
    std::string index = "name,page,x,y,w,h,width,height,left,top,right,bottom,hold,print\n";
    for (size_t i = 0; i < pictures.size(); ++i) {
        const auto& [name, place, page, svg, width, height, scale, insets, hold] = pictures[i];
        char numbers[200];
        std::snprintf(numbers, sizeof numbers, ",%d,%d,%d,%d,%g,%g,%g,%g,%g,%g,%s,%016llx\n", places[i].x, places[i].y,
                      places[i].width, places[i].height, width, height, insets.left, insets.top, insets.right,
                      insets.bottom, hold.c_str(), static_cast<unsigned long long>(places[i].print));
        index += name + "," + places[i].page + numbers;
    }
    return index;
}

/// Those pages of the last run on which something lies that is wanted again, painted by the same drawing.
class OldPages {
public:
    OldPages(const std::filesystem::path& folder, const std::vector<Place>& last, const std::set<uint64_t>& wanted) {
        for (const Place& place : last) {
            if (wanted.contains(place.print)) places_[place.print] = place;
        }
        for (const auto& [print, place] : places_) pages_[place.page];
        std::vector<std::pair<const std::string, Pixels>*> to_read;
        for (auto& page : pages_) to_read.push_back(&page);
        for_each_parallel(to_read.size(), [&](size_t i) { to_read[i]->second = read_png(folder / to_read[i]->first); });
    }

    /// Where it lies, or none: nobody painted it, or its page is gone.
    const Place* find(uint64_t print) const {
        const auto old = places_.find(print);
        if (old == places_.end()) return nullptr;
        const Place& place = old->second;
        const Pixels& page = pages_.at(place.page);
        return place.x + place.width <= page.width && place.y + place.height <= page.height ? &place : nullptr;
    }
    const std::map<std::string, Pixels>& pages() const { return pages_; }

private:
    std::unordered_map<uint64_t, Place> places_;
    std::map<std::string, Pixels> pages_;
};

/// Paints those of the pictures that the old pages lack; the others stay empty.
std::vector<Pixels> paint_new(const std::vector<Picture>& pictures, const std::vector<Page>& pages,
                              const std::vector<Place>& places, const OldPages& old, std::set<std::string>& faults) {
    std::vector<size_t> to_paint;
    for (const Page& page : pages) {
        std::ranges::copy_if(page.pictures, std::back_inserter(to_paint),
                             [&](size_t i) { return !old.find(places[i].print); });
    }
    // Large drawings first, so that no thread sits on one at the end while the others are done.
    std::ranges::stable_sort(to_paint, std::greater(), [&](size_t i) { return places[i].width * places[i].height; });

    std::vector<Pixels> painted(pictures.size());
    std::vector<std::string> wrong(pictures.size());
    for_each_parallel(to_paint.size(), [&](size_t n) {
        const size_t i = to_paint[n];
        painted[i] = paint_svg(pictures[i].svg, pictures[i].width, pictures[i].height, pictures[i].scale, wrong[i]);
        if (painted[i].bytes.empty()) painted[i] = Pixels(places[i].width, places[i].height);
    });
    for (size_t i = 0; i < wrong.size(); ++i) {
        if (!wrong[i].empty()) faults.insert(pictures[i].name + ": " + wrong[i]);
    }
    return painted;
}

}  // namespace

int paint_pages(const std::vector<Picture>& pictures, const std::filesystem::path& folder,
                std::set<std::string>& faults) {
    const auto index_file = folder / "pictures.csv";
    std::vector<Place> places(pictures.size());
    std::vector<Page> pages = arrange(pictures, places);
    const std::string index = index_of(pictures, places);
    const std::vector<Place> last = read_places(index_file);
    const auto before = contents_of(last), now = contents_of(places);
    std::erase_if(pages, [&](const Page& page) {
        const auto same = before.find(page.file);
        return same != before.end() && same->second == now.at(page.file) && std::filesystem::exists(folder / page.file);
    });
    if (pages.empty() && read_file(index_file) == index) return 0;

    std::set<uint64_t> wanted;
    for (const Page& page : pages) {
        for (const size_t i : page.pictures) wanted.insert(places[i].print);
    }
    const OldPages old(folder, last, wanted);
    const std::vector<Pixels> painted = paint_new(pictures, pages, places, old, faults);

    // The index goes first and comes last: a run that is cut short leaves pages that nobody trusts.
    std::filesystem::remove(index_file);
    for_each_parallel(pages.size(), [&](size_t n) {
        const Page& page = pages[n];
        Pixels canvas(page.width, page.height);
        for (const size_t i : page.pictures) {
            if (!painted[i].bytes.empty()) {
                copy(painted[i], 0, 0, canvas, places[i]);
            } else if (const Place* place = old.find(places[i].print)) {
                copy(old.pages().at(place->page), place->x, place->y, canvas, places[i]);
            }
        }
        write_png(folder / page.file, canvas);
    });
    for (const auto& [file, contents] : before) {
        if (!now.contains(file)) std::filesystem::remove(folder / file);
    }
    write_file(index_file, index);
    return static_cast<int>(std::ranges::count_if(painted, [](const Pixels& one) { return !one.bytes.empty(); }));
}
