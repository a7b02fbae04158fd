#include "hero/skill_note.h"

#include <cmath>

#include "app/view.h"
#include "base/format.h"
#include "common/cells/skill_icon.h"
#include "common/kit/game_words.h"
#include "common/kit/view_slot.h"
#include "engine/image.h"
#include "engine/theme.h"
#include "player/battle_bag.h"
#include "tables/game_text.h"
#include "tables/unit.h"

namespace {

constexpr Color kNotReached{153, 153, 153};

std::string tag_picture(const SkillTag& tag) { return "heroBag/info/skillTag_" + std::to_string(tag.tagId) + ".png"; }
std::string unlocks_at(int32_t hero_level) { return format_text(get_text_info(46000107), {hero_level}); }

void set_words(RichText& text, std::string_view words, Color colour, float size = 30) {
    TextStyle style = theme_text("body");
    style.color = colour, style.size = size;
    text.set(read_game_words(words, style));
}

// The ordinary note ---------------------------------------------------------------------------------------------------

struct SkillTagChip {
    static constexpr auto kTemplate = "tag";
    Image* ground;
    Label* name;
    void bind(Binder& b) { b("chip", ground)("name", name); }
};

struct SkillNoteLayout {
    static constexpr auto kLayout = "hero/SkillNote";
    SkillIcon* icon;
    Label *name, *level;
    Node *tags, *first_level, *levels, *rule;
    RichText* text;
    void bind(Binder& b) {
        b("node", icon)("txt_name", name)("txt_lv", level)("tags", tags)("txt", text);
        b("first_level", first_level)("img_line_0", rule)("levels", levels).row<SkillTagChip>();
    }
};

class SkillNote : public BaseTip {
public:
    explicit SkillNote(const QvPanelSkl& skill) : ui_(load<SkillNoteLayout>()) {
        mdy_closetip_y(-40);
        const SkillLevels& levels = get_skill_of(get_trigger_skillId(skill.mId));
        if (!levels.contains(1)) return;
        const bool locked = skill.mState == SKILL_NONE;
        ui_.icon->updateView(SKI_SHOW1, skill);
        ui_.name->set_text(levels.at(levels.contains(skill.mLv) ? skill.mLv : 1).get_skill_name());
        ui_.level->set_text(format_game_text(1183, "Lv:%d", {skill.mLv}));
        for (const SkillTag& tag : get_trigger_skillTag(skill.mId)) add_tag(tag);
        set_words(*ui_.text, levels.at(1).get_skill_desc() + (locked ? unlocks_at(skill.mNext) : ""),
                  locked ? kNotReached : theme_color("paper"));
        for (Node* part : {ui_.first_level, ui_.rule}) part->set_visible(levels.contains(2));
        for (int32_t level = 2; levels.contains(level); ++level) add_level(levels.at(level), skill);
    }

private:
    void add_tag(const SkillTag& tag) {
        auto& chip = ui_.tags->add(make_row<SkillTagChip>(layout()));
        chip.row.name->set_text(get_text_of(tag.descId).mName);
        chip.row.ground->set_picture(tag_picture(tag));
        chip.set_size({chip.row.name->size().w + 48, chip.size().h});
    }

    void add_level(const SkillCsv& row, const QvPanelSkl& skill) {
        std::string words = format_game_text(1184, "%d级:", {row.mSkillLv}) + row.get_skill_desc();
        if (skill.mState != SKILL_NONE && row.mSkillLv == skill.mLv + 1) words += unlocks_at(row.mUnitLv);
        auto line = make_node<RichText>();
        line->set_name("skillLabel" + std::to_string(row.mSkillLv));
        line->set_wrap(ui_.rule->size().w);
        const Color reached = row.mSkillLv == skill.mLv ? theme_text("good").color : theme_color("paper");
        set_words(*line, words, row.mSkillLv > skill.mLv ? kNotReached : reached, 28);
        ui_.levels->add(std::move(line));
    }

    SkillNoteLayout ui_;
};

// The note of a skill against players ---------------------------------------------------------------------------------

struct PvPNoteLayout {
    static constexpr auto kLayout = "hero/SkillNotePvP";
    struct Tag {
        Widget* chip;
        Image* ground;
        Label* name;
        void bind(Binder& b) { b.self(chip)("icn", ground)("type", name); }
    };
    Label *reach, *job, *name, *remark;
    std::array<Label*, 3> figures;  // range, speed, attacks a second
    std::array<Tag, 2> tags;
    Image* icon;
    RichText* text;
    void bind(Binder& b) {
        b("defen1/type", reach)("defen2/type", job)("Prop{n}/value", figures)("tips", remark);
        b("sklNm", name)("SklIcn/Icn", icon)("SklInf/desc", text)("skldef{n}", tags);
    }
};

class SklPvPNote : public BaseTip {
public:
    SklPvPNote(const QvPanelSkl& skill, const JXUnitDT* unit) : ui_(load<PvPNoteLayout>()) {
        ui_.remark->set_text(get_game_text(23000089, "此技能只能在竞技场、积分竞技场以及异界遗迹中生效。"));
        show_unit(unit);
        show_skill(skill);
    }

private:
    static std::string unknown() { return get_game_text(23000088, "未知"); }

    void show_unit(const JXUnitDT* unit) {
        ui_.reach->set_text(unit ? unit->get_near_far_text() : unknown());
        ui_.job->set_text(unit ? unit->get_job_text() : unknown());
        ui_.figures[0]->set_text(unit ? std::to_string(unit->mPkAtkDis) : unknown());
        ui_.figures[1]->set_text(unit ? std::to_string(std::lround(unit->mUnitSpeed)) : unknown());
        ui_.figures[2]->set_text(unit ? format_text("%.2f", {unit->mAttSpeed}) : unknown());
    }

    void show_skill(const QvPanelSkl& skill) {
        const SkillCsv* row = get_skill_cfg_data2(get_trigger_skillId(skill.mId), skill.mLv);
        ui_.name->set_text(row ? row->get_skill_name() : unknown());
        ui_.icon->set_visible(row != nullptr);
        if (!row) {
            ui_.name->set_color(theme_text("bad").color);
            for (const auto& tag : ui_.tags) tag.name->set_text(unknown());
            return set_words(*ui_.text, unknown(), theme_color("paper"), 36);
        }
        ui_.icon->set_picture(get_skill_icon(skill.mId));
        const std::string later = skill.mState == SKILL_NONE ? unlocks_at(skill.mNext) : "";
        set_words(*ui_.text, row->get_skill_desc() + later, theme_color("paper"), 36);
        const std::vector<SkillTag>& tags = get_trigger_skillTag(skill.mId);
        for (size_t i = 0; i < ui_.tags.size(); ++i) {
            ui_.tags[i].chip->set_visible(i < tags.size());
            if (i >= tags.size()) continue;
            ui_.tags[i].ground->set_picture(tag_picture(tags[i]));
            ui_.tags[i].name->set_text(get_text_of(tags[i].descId).mName);
        }
    }

    PvPNoteLayout ui_;
};

/// A hero that was built from the tables goes by the id of its unit.
const JXUnitDT* unit_with_skill(const QvPanelSkl& skill) {
    if (const QvBagHERO* own = get_battle_bag().get_bag_hero(skill.mHeroDT)) return own->get_hero_cfg();
    return skill.mHeroDT > 0 ? get_unit_data(static_cast<int32_t>(skill.mHeroDT)) : nullptr;
}

struct OpenSkillNote : ViewSlot<BaseTip> {};

}  // namespace

void openSkillNote(const QvPanelSkl& skill, int32_t unit) {
    auto& note = session().get<OpenSkillNote>();
    if (skill.mbPvP) {
        note.open(Layer::Main, [&] {
            return make_node<SklPvPNote>(skill, unit != 0 ? get_unit_data(unit) : unit_with_skill(skill));
        });
    } else {
        note.open(Layer::Main, [&] { return make_node<SkillNote>(skill); });
    }
}

void removeSkillNote() { session().get<OpenSkillNote>().close(); }
