/*
 * Holds the table of GM commands and turns what was typed into a cell into a message to the
 * server. run_gm_cmd checks the texts against what the cell asks for, send_cell handles the
 * commands that need converting or a second message, and send_gm_msg builds the message, in debug
 * mode only. A refusal travels back as a text to show, and an empty one means that no check
 * failed.
 */
#include "debug/gm_commands.h"

#include <charconv>
#include <utility>

#include "app/debug.h"
#include "debug/gm.h"
#include "net/login_inf.h"
#include "net/packet_mgr.h"
#include "protocol/territory_tax.h"
#include "tables/battle_config.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/unit.h"

namespace {

bool safe_test_item(int32_t item) { return get_item_of(item) != nullptr; }
bool safe_test_unit(int32_t unit) { return get_unit_data(unit) != nullptr; }
bool safe_test_cave(int32_t event) { return IS_MYSTERY_CAVE.ask(event); }
bool is_quality(int32_t quality) { return quality >= 1 && quality <= GCP_COLOUR; }

// An empty prompt means that the value is not asked for. The two tax cells share one command and
// differ only in mParam.
constexpr GmCell kGmCells[] = {
    {"道具操作", GM_OPTYPE_ITEM, "道具ID: ", "道具数量: ", safe_test_item},
    {"增加英雄", GM_OPTYPE_HERO, "Unit ID: ", "英雄品质: ", safe_test_unit, is_quality},
    {"增加领军", GM_OPTYPE_LEAD, "Unit ID: ", "领军等级: ", safe_test_unit},
    {"增加远征军", GM_OPTYPE_ARMY, "Unit ID: ", "远征军等级: ", safe_test_unit},
    {"增加建筑", GM_OPTYPE_BUILD, "Unit ID: ", "", safe_test_unit},
    {"增加塔弓", GM_OPTYPE_ARCH, "命令参数: ", "塔弓等级: ", safe_test_unit},
    {"主线跳关", GM_OPTYPE_MAIN, "主线关卡: ", "挑战次数: "},
    {"领地爵位等级", GM_TERRKNIGHT, "爵位等级: "},
    {"传送带重置", GM_RESETCONVEY},
    {"设置神秘事件", GM_CONVEY_SET, "事件ID: ", "", safe_test_cave},
    {"服务器偏移天数", GM_OFF_DAY, "偏移天数: "},
    {"服务器时间偏移", GM_TIME_OFFSET, "偏移量(秒): "},
    {"头像框", GM_HEAD_FRAME, "头像框ID: "},
    {"邮件", GM_EMAIL, "邮件ID: "},
    {.title = "城镇税收时间", .mCmdType = GM_TERRTAX, .first = "时间偏移(秒): ", .mParam = TAX_CITY},
    {.title = "矿场税收时间", .mCmdType = GM_TERRTAX, .first = "时间偏移(秒): ", .mParam = TAX_MINE},
    {"冠军赛开启", GM_CHAMPION, "冠军赛开启: "},
};

constexpr std::string_view kBadValue = "输入参数无效";

// Spaces around the number are dropped, but the rest must be digits to the end, with at most a
// minus before them: " 12 " gives 12, while "12a", "+5", an empty text and a number beyond 32 bits
// give none.
std::optional<int32_t> whole_number(std::string_view text) {
    while (text.starts_with(' ')) text.remove_prefix(1);
    while (text.ends_with(' ')) text.remove_suffix(1);
    int32_t number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    return error == std::errc() && end == text.data() + text.size() ? std::optional(number) : std::nullopt;
}

// The cases that dereference a value rely on their cells having a prompt for it, since run_gm_cmd
// lets no such cell through without a number. A new cell for them needs the same prompts.
std::string_view send_cell(const GmCell& cell, std::optional<int32_t> first, std::optional<int32_t> second) {
    switch (cell.mCmdType) {
        case GM_OFF_DAY: {
            // Multiplied in 64 bits, as days soon overflow 32: 24855 days are 2147472000 seconds
            // and fit, 24856 are refused. The server is sent seconds under GM_TIME_OFFSET, not the
            // panel's own command.
            const int64_t seconds = int64_t{*first} * 86400;
            if (!std::in_range<int32_t>(seconds)) return kBadValue;
            send_gm_msg(GM_TIME_OFFSET, static_cast<int32_t>(seconds));
            break;
        }
        case GM_OPTYPE_MAIN: send_change_battle_level(BAT_KND_MAIN, *first, *second); break;
        case GM_TERRTAX:  // and collects what that time has brought
            // The kind of tax goes first and the typed offset second; the collecting message
            // follows, so that it comes after the shift.
            send_gm_msg(GM_TERRTAX, cell.mParam, first);
            JexSendMsgToS(JxGetTaxOneKeyMsg{get_role_id(), static_cast<TaxType>(cell.mParam)});
            break;
        default: send_gm_msg(static_cast<GmCommand>(cell.mCmdType), first, second);
    }
    return {};
}

}  // namespace

std::span<const GmCell> gm_cells() { return kGmCells; }

std::string_view run_gm_cmd(const GmCell& cell, std::string_view first_text, std::string_view second_text) {
    std::optional<int32_t> first, second;
    if (!cell.first.empty()) {
        if (first_text.empty()) return "请输入命令参数1";
        first = whole_number(first_text);
        // With a table check, text that is no number gets the same refusal as an unknown id;
        // without one, it falls to the next line.
        if (cell.knows && !(first && cell.knows(*first))) return "输入的配置无效";
        if (!first) return kBadValue;
    }
    if (!cell.second.empty()) {
        if (second_text.empty()) return "请输入命令参数2";
        second = whole_number(second_text);
        if (!second || (cell.allows && !cell.allows(*second))) return kBadValue;
    }
    return send_cell(cell, first, second);
}

void send_gm_msg(GmCommand type, std::optional<int32_t> first, std::optional<int32_t> second,
                 std::optional<int32_t> third) {
    if (!is_debug()) return;
    JexGMMsg command{get_role_id(), type};
    for (const auto& value : {first, second, third}) {
        // Missing values leave no gap: 7, none, 3 is sent as 7, 3. Without a first value the later
        // ones are dropped too, and the command goes out bare.
        if (first && value) command.mParas.push_back(*value);
    }
    JexSendMsgToS(command);
}
