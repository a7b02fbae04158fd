#include <chrono>
#include <cstdio>
#include <filesystem>

#include "base/files.h"
#include "base/json.h"
#include "marks.h"
#include "pages.h"
#include "recipes.h"
#include "shapes.h"
#include "wanted.h"

/// painter CONTENT MARKS OUT: paints every picture of CONTENT/pictures into atlas pages in OUT.
int main(int count, char** args) {
    if (count != 4) {
        std::puts("painter CONTENT MARKS OUT");
        return 2;
    }
    const auto start = std::chrono::steady_clock::now();
    const std::filesystem::path content = args[1], out = args[3];
    std::filesystem::create_directories(out);

    Values colours;
    const auto theme = Json::parse(read_file(content / "theme.json"));
    if (theme) {
        for (const auto& [name, colour] : (*theme)["colours"].fields()) colours.set(name, colour.text());
    }
    const Marks marks(args[2]);
    const Shapes shapes(content / "pictures/shapes", marks);
    std::set<std::string> faults;
    const auto pictures =
        Recipes(content / "pictures", content / "game", colours).read(shapes, wanted_pictures(content), faults);
    const int painted = paint_pages(pictures, out, faults);
    for (const auto& fault : faults) std::fprintf(stderr, "painter: %s\n", fault.c_str());

    const std::chrono::duration<double> seconds = std::chrono::steady_clock::now() - start;
    std::printf("%zu pictures, %d painted, %.2f s\n", pictures.size(), painted, seconds.count());
    return 0;
}
