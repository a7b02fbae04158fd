#include "common/cells/tip_sections.h"

#include "base/game_text.h"
#include "common/cells/item_ways.h"
#include "common/cells/tip_parts.h"
#include "engine/list.h"
#include "tables/skill.h"

namespace {

/// Draws one section after the other, at the width of its list.
class SectionWriter {
public:
    SectionWriter(List& list, TipDetail detail, bool artifact)
        : list_(list), width_(list.size().w), detail_(detail), artifact_(artifact) {}

    void operator()(const TipText& section) {
        if (detail_ == TipDetail::Full) add_tip_title(list_, section.title);
        add_words(section.content, detail_ == TipDetail::Full ? "body" : "note");
    }

    void operator()(const TipAttributes& section) {
        add_tip_title(list_, section.title);
        for (size_t i = 0; i < section.content.size(); i += 2) {  // two side by side
            auto row = make_node<Node>();
            for (size_t k = i; k < std::min(i + 2, section.content.size()); ++k) {
                auto line = cloneShowItem<TipBaseProp>();
                line->row.updateView(section.content[k]);
                line->set_position({k == i ? 0 : width_ / 2, 0});
                row->set_size({width_, line->size().h});
                row->add(std::move(line));
            }
            list_.push(std::move(row));
        }
    }

    void operator()(const TipBonus& section) {
        add_tip_title(list_, section.title);
        for (const TipBonus::Line& line : section.content) add_bonus(line);
    }

    void operator()(const TipSkill& section) {
        const int32_t skill = get_trigger_skillId(section.mTrigId);
        const SkillLevels& levels = get_skill_of(skill);
        if (skill == 0 || levels.empty()) return;
        add_tip_title(list_, section.title);
        const SkillCsv& first = levels.begin()->second;
        if (detail_ == TipDetail::Short) return add_words(first.mSkillDes, "note");

        auto head = cloneShowItem<TipArtifactDesc>();
        const bool locked = first.mUnitLv > section.mUnitLv;
        head->row.updateView(first.mSkillName, first.get_skill_desc() + (locked ? unlocked_at(first) : ""),
                             {.mId = skill}, width_);
        head->set_grey(locked);
        add_left(std::move(head));
        for (auto level = std::next(levels.begin()); level != levels.end(); ++level) {
            const SkillCsv& row = level->second;
            add_bonus({row.get_skill_desc() + unlocked_at(row), section.mUnitLv >= row.mUnitLv});
        }
    }

    void operator()(const TipSlider&) {}
    void operator()(const TipChoice&) {}

    void add_ways(int32_t thing, std::function<void()> leave) {
        auto words = cloneShowItem<TipBaseDesc>();
        words->row.updateView("", width_);
        add_item_ways(*words->row.text, thing, std::move(leave));
        if (words->row.text->lines() > 0) add_left(std::move(words));
    }

private:
    void add_words(const std::string& text, std::string_view style) {
        auto words = cloneShowItem<TipBaseDesc>();
        words->row.updateView(text, width_, style);
        add_left(std::move(words));
    }

    void add_bonus(const TipBonus::Line& line) {
        auto bonus = cloneShowItem<TipAddProp>();
        bonus->row.updateView(line, width_);
        add_left(std::move(bonus));
    }

    /// Lists centre what is narrower than they are.
    void add_left(Owned<Node> part) {
        auto row = make_node<Node>();
        row->set_size({width_, part->size().h});
        row->add(std::move(part));
        list_.push(std::move(row));
    }

    std::string unlocked_at(const SkillCsv& level) const {
        const std::string word = artifact_ ? get_game_text(46000012, "等级") : get_game_text(2190, "星级");
        return format_game_text(2191, "(%s%d解锁)", {word, level.mUnitLv});
    }

    List& list_;
    float width_;
    TipDetail detail_;
    bool artifact_;
};

}  // namespace

void add_tip_title(List& list, const std::string& text) {
    if (list.count() > 0) list.add_space(text.empty() ? 4 : 14);
    if (text.empty()) return;
    auto title = cloneShowItem<TipBaseTitle>();
    title->row.updateView(text);
    list.push(std::move(title));
}

void add_tip_section(List& list, const TipSection& section, TipDetail detail, bool artifact) {
    std::visit(SectionWriter(list, detail, artifact), section);
}

void add_tip_ways(List& list, int32_t thing, std::function<void()> leave) {
    SectionWriter(list, TipDetail::Short, false).add_ways(thing, std::move(leave));
}
