#include "recipes.h"

#include <algorithm>
#include <iterator>
#include <unordered_set>

#include "base/csv.h"
#include "base/files.h"
#include "base/text.h"
#include "parallel.h"

namespace {

/// A line of a recipe file, cut into words, with the values that hold where it stands.
struct Line {
    std::string place;  // for faults
    std::vector<std::string> words;
    Values values;
    std::string page;
};

struct Task {
    std::string name;
    const Line* line;
    Values values;
};

/// Cuts at spaces outside quotes and braces.
std::vector<std::string> words_of(std::string_view line) {
    std::vector<std::string> words(1);
    bool quoted = false;
    int braces = 0;
    for (const char c : line) {
        if (c == '"') {
            quoted = !quoted;
        } else if (c == ' ' && !quoted && braces == 0) {
            if (!words.back().empty()) words.emplace_back();
        } else {
            if (c == '{') ++braces;
            if (c == '}') --braces;
            words.back() += c;
        }
    }
    if (words.back().empty()) words.pop_back();
    return words;
}

void set_pair(Values& values, std::string_view word) {
    const size_t equals = word.find('=');
    if (equals != std::string_view::npos) values.set(word.substr(0, equals), std::string(word.substr(equals + 1)));
}

std::vector<Line> lines_of(const std::filesystem::path& file) {
    std::vector<Line> lines;
    Line state;
    int number = 0;
    const std::string content = read_file(file);
    for (const auto text : string_split(content, '\n')) {
        ++number;
        state.words = words_of(trim(text));
        if (state.words.empty() || state.words[0].starts_with('#')) continue;
        if (state.words[0] == "page") {
            state.page = state.words.size() > 1 ? state.words[1] : "";
        } else if (state.words[0] == "let") {
            for (const auto& word : state.words) set_pair(state.values, word);
        } else {
            state.place = file.string() + ":" + std::to_string(number);
            lines.push_back(state);
        }
    }
    return lines;
}

/// Adds the pictures of one name, whose blanks `{n:1..8}` are run through one after the other.
void add_names(const std::string& name, const Line& line, const Values& values, std::vector<Task>& tasks) {
    const size_t colon = name.find(':'), open = name.rfind('{', colon), close = name.find('}', colon);
    if (colon == std::string::npos) {
        std::vector<std::string> unknown;
        tasks.push_back({fill_in(name, values, unknown), &line, values});
        return;
    }
    int count = 0;
    for (const auto& value : range_of(std::string_view(name).substr(colon + 1, close - colon - 1))) {
        Values inner = values;
        inner.set(std::string_view(name).substr(open + 1, colon - open - 1), value);
        inner.set("i", std::to_string(++count));
        inner.set(name.substr(open + 1, colon - open - 1) + "i", std::to_string(count));
        add_names(name.substr(0, open) + value + name.substr(close + 1), line, inner, tasks);
    }
}

/// Adds one picture for each row of a table, whose columns are values.
void add_rows(const Line& line, const std::filesystem::path& file, std::vector<Task>& tasks) {
    const std::string text = read_file(file);
    JexCsvUtil table;
    const int rows = table.LoadCsvBuffer(text);
    std::string header;
    for (const auto line : string_split(text, '\n')) {
        if (header.empty() && !line.starts_with('#')) header = line;
    }
    for (int row = 0; row < rows; ++row) {
        Values values = line.values;
        values.set("i", std::to_string(row + 1));
        for (const auto column : string_split(header, ','))
            values.set(trim(column), table.GetString(row, trim(column)));
        add_names(line.words[0], line, values, tasks);
    }
}

Insets read_insets(std::string_view text) {
    const auto sides = string_split(text, ',');
    const auto side = [&](size_t i) { return sides.empty() ? 0 : to_number(sides[i % sides.size()]).value_or(0); };
    return {side(0), side(1), side(2), side(3)};
}

/// All that one line paints.
std::vector<Task> tasks_of(const Line& line, const std::filesystem::path& recipes,
                           const std::filesystem::path& tables) {
    std::vector<Task> tasks;
    if (line.words.back().starts_with('@')) {
        const std::string table = line.words.back().substr(1) + ".csv";
        add_rows(line, std::filesystem::exists(recipes / table) ? recipes / table : tables / table, tasks);
    } else {
        add_names(line.words[0], line, line.values, tasks);
    }
    return tasks;
}

bool is_left_out(const Task& task) {
    std::vector<std::string> unknown;
    return std::ranges::any_of(task.line->words, [&](const std::string& word) {
        return word.starts_with("only=") && fill_in(word, task.values, unknown) == "only=0";
    });
}

Picture paint_by(Task task, const Shapes& shapes, const Values& colours, std::set<std::string>& faults) {
    const Line& line = *task.line;
    Picture picture{.name = task.name, .place = line.place, .page = line.page};
    std::vector<std::string> unknown;
    task.values.outer = &colours;
    task.values.set("name", task.name);
    const std::string wide_high = fill_in(line.words[2], task.values, unknown);
    const auto size = string_split(wide_high, 'x');
    picture.width = to_number(size.front()).value_or(64);
    picture.height = to_number(size.back()).value_or(64);

    Values args;
    args.outer = &colours;
    args.set("w", std::string(size.front()));
    args.set("h", std::string(size.back()));
    args.set("name", task.name);
    args.set("id", "g0");
    for (size_t i = 3; i < line.words.size(); ++i) set_pair(args, fill_in(line.words[i], task.values, unknown));
    if (const auto* scale = args.find("scale")) picture.scale = to_number(*scale).value_or(1);
    if (const auto* page = args.find("page")) picture.page = *page;
    if (const auto* slice = args.find("slice")) picture.insets = read_insets(*slice);
    picture.svg = shapes.draw(fill_in(line.words[1], task.values, unknown), args, faults);
    if (const auto* hold = args.find("hold")) picture.hold = *hold;
    for (const auto& word : unknown) faults.insert("nothing is called '" + word + "'");
    return picture;
}

}  // namespace

Recipes::Recipes(const std::filesystem::path& folder, const std::filesystem::path& tables, Values colours)
    : folder_(folder), tables_(tables), colours_(std::move(colours)) {}

std::vector<Picture> Recipes::read(const Shapes& shapes, std::set<std::string>& faults) const {
    std::vector<std::filesystem::path> files;
    for (const auto& entry : std::filesystem::directory_iterator(folder_)) {
        if (entry.path().extension() == ".txt") files.push_back(entry.path());
    }
    std::ranges::sort(files);
    std::vector<Line> lines;
    for (const auto& file : files) std::ranges::move(lines_of(file), std::back_inserter(lines));

    std::vector<Task> tasks;
    std::unordered_set<std::string> named;
    for (const auto& line : lines) {
        if (line.words.size() < 3) {
            faults.insert(line.place + ": wants a name, a shape and a size");
            continue;
        }
        for (auto& task : tasks_of(line, folder_, tables_)) {
            if (!is_left_out(task) && named.insert(task.name).second) tasks.push_back(std::move(task));
        }
    }

    std::vector<Picture> pictures(tasks.size());
    std::vector<std::set<std::string>> wrong(tasks.size());
    for_each_parallel(tasks.size(),
                      [&](size_t i) { pictures[i] = paint_by(std::move(tasks[i]), shapes, colours_, wrong[i]); });
    std::set<std::string> known;  // each is told once, with the first picture that has it
    for (size_t i = 0; i < pictures.size(); ++i) {
        for (const auto& fault : wrong[i]) {
            const Picture& picture = pictures[i];
            if (known.insert(fault).second) faults.insert(picture.place + ", " + picture.name + ": " + fault);
        }
    }
    return pictures;
}
