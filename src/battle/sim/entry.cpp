#include "battle/sim/entry.h"

#include "base/json.h"

std::optional<BattleEntry> read_battle_entry(std::string_view json) {
    const std::optional<Json> text = Json::parse(json);
    if (!text || !text->is_object()) return std::nullopt;
    const auto number = [&](const char* key) { return whole_of((*text)[key].number()); };
    const Json& place = (*text)["mPlace"];
    BattleEntry entry{.own = (*text)["mbSelf"].flag(),
                      .unit = number("mUnit"),
                      .level = number("mCurLv"),
                      .command = number("mCmdLv"),
                      .count = number("mCount"),
                      .formation = number("mEnter"),
                      .layout = number("mform"),
                      .onlookers = number("mViewG"),
                      .revives = (*text)["mbLife"].flag(),
                      .place = point_of(place["x"].number(), place["y"].number())};
    for (const Json& property : (*text)["mProps"].list())
        entry.properties.emplace_back(whole_of(property["mID"].number()), property["mVal"].number());
    for (const Json& group : (*text)["mAtrEx"].list())
        entry.groups.emplace_back(group["mGroup"].text(), group["mAtrs"].text());
    return entry;
}
