#include "temple/pages/rises.h"

#include "base/numbers.h"
#include "tables/attribute_show.h"

namespace {

std::string value_words(const JXAttrExe& kind, double value) {
    return kind.is_show_percent() ? percent_txt_out_zero(value) : get_num_show_by_type(value, NUM_SHOW_TYPE9);
}

const JXAttrExe* counterpart(const AttrOperations* among, const JXAttrExe& listed, size_t place, RiseMatch match) {
    if (!among) return nullptr;
    if (match == RiseMatch::ByProperty) return among->find(listed.mPropID);
    return place < among->list.size() ? &among->list[place] : nullptr;
}

}  // namespace

std::vector<AttrRise> attr_rises(const AttrOperations& listed, const AttrOperations* now, const AttrOperations* next,
                                 RiseMatch match) {
    std::vector<AttrRise> rises;
    for (const JXAttrExe& line : listed.list) {
        const JXAttrExe *before = counterpart(now, line, rises.size(), match),
                        *after = counterpart(next, line, rises.size(), match);
        const double value = before ? before->mAttVal : 0, rise = after ? after->mAttVal - value : 0;
        rises.push_back({line.get_prop_name(), value_words(line, value),
                         !after     ? "(MAX)"
                         : rise > 0 ? "(+" + value_words(line, rise) + ")"
                                    : ""});
    }
    return rises;
}

std::vector<AttrRise> attr_values(const AttrOperations& values) {
    return attr_rises(values, &values, &values, RiseMatch::ByPosition);
}

void RiseLines::bind(Binder& b) {
    for (size_t i = 0; i < lines.size(); ++i) b("Panel_attr" + std::to_string(i + 1), lines[i]);
}

void RiseLines::show(const std::vector<AttrRise>& rises) const {
    for (size_t i = 0; i < lines.size(); ++i) {
        lines[i].all->set_visible(i < rises.size());
        if (i >= rises.size()) continue;
        lines[i].name->set_text(rises[i].name + ":");
        lines[i].now->set_text(rises[i].now);
        lines[i].rise->set_text(rises[i].rise);
    }
}
