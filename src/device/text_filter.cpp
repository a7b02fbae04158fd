#include "device/text_filter.h"

#include "base/files.h"
#include "base/text.h"
#include "device/mailbox.h"

namespace {

/// One word a line, # before a note. Read each time: a filter is asked a few times an hour, and the list may have been
/// updated.
std::vector<std::string> unwanted_words() {
    const std::string list = lower(resource_files().read("tables/filter_words.txt"));
    std::vector<std::string> words;
    for (const std::string_view line : string_split(list, '\n')) {
        if (const auto word = trim(line); !word.empty() && word[0] != '#') words.emplace_back(word);
    }
    return words;
}

}  // namespace

void ReplaceSafeText(const std::string& text, const std::string& with, FilterAnswer answer) {
    std::string shown = text, searched = lower(text);  // both of one length: only ASCII letters change
    bool dirty = false;
    for (const std::string& word : unwanted_words()) {
        for (size_t at = 0; (at = searched.find(word, at)) != searched.npos; at += with.size()) {
            shown.replace(at, word.size(), with);
            searched.replace(at, word.size(), with);
            dirty = true;
        }
    }
    mailbox().post([answer = std::move(answer), dirty, shown] { answer(dirty, shown); });
}

void IsSafeText(const std::string& text, FilterAnswer answer) {
    ReplaceSafeText(text, "",
                    [text, answer = std::move(answer)](bool dirty, const std::string&) { answer(dirty, text); });
}
