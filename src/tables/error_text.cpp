/*
 * Looks up the text for a server's result code. The table is private to this code, so
 * load_error_code() has to run before error_text() can find a row.
 */
#include "tables/error_text.h"

#include "base/format.h"
#include "base/times.h"
#include "tables/table.h"

namespace {

constexpr int32_t kWaitCode = 4032;  // its text names the time left

struct ErrorMes {
    int32_t mCodeId = 0;
    std::string mMesTip;
    int32_t isShow = 0;  // 0 shows it

    static constexpr std::string_view kFile = "tables/Config_ErrorMes.csv";
    static constexpr bool kOutlastsReload = true;
    int32_t key() const { return mCodeId; }
    void read(const CsvRow& row) {
        mCodeId = row.integer("PromptId");
        mMesTip = row.text("PromptContent");
        isShow = row.integer("WheToShow");
    }
};

}  // namespace

void load_error_code() { table_of<ErrorMes>().load(); }

std::optional<std::string> error_text(int32_t message, int32_t code, int64_t seconds, bool debug) {
    const ErrorMes* row = table_of<ErrorMes>().find(code);
    // Unknown and hidden codes are treated alike: silent, or with debug the bare numbers, as in
    // "msgId = 12, codeId = 7".
    if (!row || row->isShow != 0) {
        if (!debug || code == 0) return std::nullopt;
        return "msgId = " + std::to_string(message) + ", codeId = " + std::to_string(code);
    }
    // Only this text is formatted; the others go out as they stand, and `seconds` is ignored.
    if (code == kWaitCode) return format_text(row->mMesTip, {to_hh_mm_ss(static_cast<double>(seconds))});
    return row->mMesTip;
}
