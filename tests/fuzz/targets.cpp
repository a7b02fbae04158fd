#include "fuzz/targets.h"

#include <unistd.h>

#include "base/csv.h"
#include "base/files.h"
#include "base/format.h"
#include "base/json.h"
#include "device/archive.h"
#include "net/packet.h"
#include "protocol/catalogue.h"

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

}  // namespace

const std::vector<FuzzTarget>& fuzz_targets() {
    static const std::vector<FuzzTarget> all = {
        {"messages", read_messages},
        {"tables", read_tables},
        {"packages", read_packages},
    };
    return all;
}
