#include "fuzz/targets.h"

#include <unistd.h>

#include "base/csv.h"
#include "base/files.h"
#include "base/format.h"
#include "base/json.h"
#include "common/kit/markup.h"
#include "common/popups/web_page.h"
#include "device/archive.h"
#include "engine/layout_file.h"
#include "engine/node_tree.h"
#include "engine/panel.h"
#include "fuzz/battles.h"
#include "net/packet.h"
#include "protocol/catalogue.h"
#include "tests/engine/counting_canvas.h"

namespace {

const MessageCatalogue& all_messages() {
    static const MessageCatalogue all = [] {
        MessageCatalogue made;
        add_all_messages(made);
        return made;
    }();
    return all;
}

/// Bytes from the server. A packet that is read must also survive being written and read again.
void read_messages(std::string_view input) {
    PacketReader reader;
    reader.add(input);
    while (const auto packet = reader.next()) {
        const MessageType* type = all_messages().find(packet->id);
        if (!type) continue;
        const auto message = type->make();
        Stream stream = Stream::reader(packet->body);
        type->stream(message.get(), stream);
        if (stream.failed()) continue;
        std::string again;
        Stream writer = Stream::writer(again);
        type->stream(message.get(), writer);
    }
}

void read_tables(std::string_view input) {
    JexCsvUtil csv;
    csv.LoadCsvBuffer(std::string(input));
    for (int i = 0; i < csv.rows(); ++i) {
        const CsvRow row = csv.row(i);
        format_text(row.text("text"), {row.integer("id"), row.text("name"), row.real("id")});
        row.numbered("Skill", 10);
    }
    if (const auto json = Json::parse(input)) json->dump();
}

void read_packages(std::string_view input) {
    const auto aside = std::filesystem::temp_directory_path() / ("castle-fuzz-" + std::to_string(getpid()));
    std::error_code error;
    write_file(aside / "package.zip", input);
    std::filesystem::create_directories(aside / "unpacked", error);
    unpack_archive(aside / "package.zip", aside / "unpacked", [](double) { return true; },
                   {.bytes = 1 << 20, .files = 100});
    std::filesystem::remove_all(aside, error);
}

/// On two screens, one after the other.
void show(Owned<Node> node) {
    static CountingCanvas canvas;
    NodeTree tree;
    Node& shown = tree.root().add(std::move(node));
    for (const Size screen : {kDesignSize, Size{300, 200}}) {
        shown.set_size(screen);
        tree.tick(0.1);
        tree.draw(canvas);
        canvas.quads();
        NodeTree::end_frame();
    }
}

void read_layouts(std::string_view input) {
    auto json = Json::parse(input);
    if (!json || !json->is_object()) return;
    const LayoutFile file{"made up", std::move(*json)};
    auto root = make_node<Panel>(kDesignSize);
    LayoutBuilder(file).fill(*root, file.json);
    show(std::move(root));
}

/// In every markup that there is.
void read_texts(std::string_view input) {
    const auto all = [](std::string_view text, const TextStyle& style) { return read_tags(text, style); };
    const auto line = [](std::string_view text, const TextStyle& style) { return read_line_tags(text, style); };
    const auto player = [](std::string_view text, const TextStyle& style) { return read_player_text(text, style); };
    using Read = std::vector<RichElement> (*)(std::string_view, const TextStyle&);
    for (const Read read :
         std::initializer_list<Read>{all, line, player, read_descriptors, read_word_tags, read_color_runs}) {
        auto text = make_node<RichText>();
        text->set_wrap(400, input.size() % 2 == 0);
        auto elements = read(input, {.size = 30});
        if (input.size() % 3 == 0) end_at_first_line(elements);
        text->set(std::move(elements));
        show(std::move(text));
    }
    for (const PageBlock& block : read_web_page(input)) address_in_page("https://news.example/today", block.words);
}

}  // namespace

const std::vector<FuzzTarget>& fuzz_targets() {
    static const std::vector<FuzzTarget> all = {
        {"messages", read_messages}, {"tables", read_tables}, {"packages", read_packages},
        {"layouts", read_layouts},   {"texts", read_texts},   {"battles", play_battles},
    };
    return all;
}
