#include "base/log.h"

#include <algorithm>
#include <cstdio>
#include <mutex>

namespace {

std::mutex& log_mutex() {  // workers log too
    static std::mutex mutex;
    return mutex;
}

LogCapture* capture = nullptr;

}  // namespace

void log_line(std::string_view place, std::initializer_list<LogPair> pairs, std::string_view reason) {
    std::string line(place);
    std::string_view joint = ": ";
    const auto add = [&](std::string_view key, std::string_view value) {
        line.append(joint).append(key).append(" = ").append(value);
        joint = ", ";
    };
    for (const LogPair& pair : pairs) add(pair.key, pair.value.text);
    if (!reason.empty()) add("Desc", reason);
    line += '\n';

    const std::scoped_lock lock(log_mutex());
    if (capture) {
        capture->text_ += line;
    } else {
        std::fputs(line.c_str(), stderr);
    }
}

LogCapture::LogCapture() : outer_(capture) { capture = this; }
LogCapture::~LogCapture() { capture = outer_; }
int LogCapture::lines() const { return static_cast<int>(std::ranges::count(text_, '\n')); }
