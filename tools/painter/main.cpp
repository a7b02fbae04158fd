#include <chrono>
#include <cstdio>
#include <filesystem>

#include "base/files.h"
#include "base/json.h"
#include "base/mistakes.h"
#include "marks.h"
#include "pages.h"
#include "recipes.h"
#include "shapes.h"
#include "wanted.h"

/// painter CONTENT MADE MARKS: paints every picture that CONTENT/pictures describes into atlas pages in MADE/pictures.
/// MADE holds the game's tables.
int main(int count, char** args) {
    if (count != 4) {
        std::puts("painter CONTENT MADE MARKS");
        return 2;
    }
    const auto start = std::chrono::steady_clock::now();
    const std::filesystem::path content = args[1], made = args[2], out = made / "pictures";
    std::filesystem::create_directories(out);

    Values colours;
    const std::string text = read_file(content / "theme.json");
    if (const std::string fault = json_fault(text); !fault.empty()) {
        std::fprintf(stderr, "painter: %s: %s\n", (content / "theme.json").c_str(), fault.c_str());
        return 1;
    }
    const Json theme = Json::parse(text).value_or(Json());
    for (const auto& [name, colour] : theme["colours"].fields()) colours.set(name, colour.text());
    const Marks marks(args[3]);
    const Shapes shapes(content / "pictures/shapes", marks);
    std::set<std::string> faults;
    const auto pictures = Recipes(content / "pictures", made, colours).read(shapes, faults);
    for (const auto& folder : {content / "layouts", made / "tables"}) seek_unpainted(folder, pictures, faults);
    const int painted = paint_pages(pictures, out, faults);
    for (const auto& fault : faults) std::fprintf(stderr, "painter: %s\n", fault.c_str());

    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("%zu pictures, %d painted, %.2f s\n", pictures.size(), painted, seconds.count());
    return faults.empty() ? 0 : 1;  // a hero whose mark is mistyped would have a ring for a head
}
