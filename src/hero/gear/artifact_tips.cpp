// The levels of an artifact's skill, and what has just become of an artifact or a gem.
#include <algorithm>

#include "app/sounds.h"
#include "base/game_text.h"
#include "base/level_text.h"
#include "base/numbers.h"
#include "common/cells/tip_parts.h"
#include "common/kit/view_slot.h"
#include "hero/change_rows.h"
#include "hero/gear/pieces.h"
#include "hero/gear/screens.h"
#include "player/bag_artifact.h"
#include "player/bag_gem.h"
#include "tables/artifact.h"
#include "tables/gem.h"

namespace {

constexpr int32_t kForgedSound = 2090002;

struct ArtifactNoteLayout {
    static constexpr auto kLayout = "gear/ArtifactNote";
    Node *frame, *levels;
    SkillIcon* icon;
    Label *name, *level;
    void bind(Binder& b) { b("bg", frame)("levels", levels)("skill_icon", icon)("txt_name", name)("txt_level", level); }
};

class ArtifactNote : public BaseTip {
public:
    ArtifactNote(int32_t skill, int32_t artifact_level) {
        constexpr float kTextWidth = 740, kAround = 320;
        const auto ui = load<ArtifactNoteLayout>();
        const SkillCsv* now = artifact_level > 0 ? get_skill_cfg_data(skill, artifact_level) : nullptr;
        const SkillCsv* named = now ? now : get_skill_cfg_data2(skill, 1);
        const int32_t reached = now ? now->mSkillLv : 0;
        ui.icon->updateView(SKI_SHOW5, {.mId = skill, .mLv = std::max(reached, 1), .mState = SKILL_NORMAL});
        ui.name->set_text(named ? named->get_skill_name() : "");
        ui.level->set_text("lv:" + std::to_string(reached));
        for (const auto& [level, row] : get_skill_of(skill)) {
            auto line = cloneShowItem<TipAddProp>();
            const std::string from = level_text(std::max(row.mUnitLv, 1));
            line->row.updateView({from + "：" + row.get_skill_desc(), level <= reached}, kTextWidth);
            ui.levels->add(std::move(line));
        }
        ui.frame->set_size({ui.frame->size().w, ui.levels->size().h + kAround});
    }
};

struct ArtifactTipLayout {
    static constexpr auto kLayout = "gear/ArtifactTip";
    Widget* catcher;
    Image* title;
    ItemNode *before, *after;
    Label *from, *to, *skill_title, *skill_text;
    Node *left, *arrow, *frame, *all, *attributes, *skill;
    void bind(Binder& b) {
        b("catcher", catcher)("title", title)("left", left)("left/cell", before)("left/txt_level", from)("arrow",
                                                                                                         arrow);
        b("right/cell", after)("right/txt_level", to)("frame", frame)("all", all)("attributes", attributes);
        b("skill", skill)("txt_skill", skill_title)("txt_effect", skill_text);
    }
};

/// What has just been made, or has become better.
struct Forged {
    const char* title;  // a picture
    ItemDT before, after;
    std::string from, to;  // "" where it didn't exist before
    std::vector<ChangeRows::Line> gains;
    std::string skill_title, skill;
};

class ArtifactTip : public BaseTip {
public:
    explicit ArtifactTip(const Forged& forged) : ui_(load<ArtifactTipLayout>()) {
        ui_.catcher->on_click([this] { onClose(); });
        ui_.title->set_picture(forged.title);
        for (Node* earlier : {ui_.left, ui_.arrow}) earlier->set_visible(!forged.from.empty());
        ui_.before->updateView(forged.before);
        ui_.from->set_text(forged.from);
        ui_.after->updateView(forged.after);
        ui_.to->set_text(forged.to);
        ui_.attributes->add(make_node<ChangeRows>(forged.gains)).fly_in(0, 0.1);
        ui_.skill->set_visible(!forged.skill.empty());
        ui_.skill_title->set_text(forged.skill_title);
        ui_.skill_text->set_text(forged.skill);
        fit_frame(*ui_.frame, *ui_.all);
        sparkle_on(*ui_.after);
        play_sfx_audio(kForgedSound);
    }

private:
    ArtifactTipLayout ui_;
};

std::vector<ChangeRows::Line> gains_between(const std::vector<TipAttribute>& before,
                                            const std::vector<TipAttribute>& after) {
    std::vector<ChangeRows::Line> lines;
    for (const TipAttribute& now : after) {
        const auto was = std::ranges::find(before, now.mPropID, &TipAttribute::mPropID);
        const auto text = [&](double value) { return attribute_text(now.mPropID, value, NUM_SHOW_TYPE3); };
        lines.push_back({now.mPropName, text(was == before.end() ? 0 : was->mAttVal), text(now.mAttVal)});
    }
    return lines;
}

/// Against the level before with all its relics, which this one has taken; one that has just been made had nothing.
std::vector<ChangeRows::Line> gains_of(const QvBagArtifact& artifact) {
    std::vector<TipAttribute> had;
    if (artifact.mArtiLv > 1) {
        QvBagArtifact before(0, artifact.mCfgID, artifact.mArtiLv - 1);
        for (int32_t slot = 0; slot < std::ssize(before.mRelics); ++slot) before.updateRelicState(slot, RSTATE_EQUIPED);
        had = tip_attributes(shown_properties(before.mAtrSQ));
    }
    auto gains = gains_between(had, tip_attributes(shown_properties(artifact.mAtrSQ)));
    std::erase_if(gains, [](const ChangeRows::Line& line) { return line.before == line.after; });
    return gains;
}

void open_forged_tip(const Forged& forged) { open_one<ArtifactTip>(forged); }

}  // namespace

void openArtifactNote(int32_t skill, int32_t artifact_level) { open_one<ArtifactNote>(skill, artifact_level); }

void openArtifactTip(const QvBagArtifact& artifact) {
    const bool made = artifact.mArtiLv == 1;
    const auto at_level = [&](int32_t level) {
        return ItemDT{.mCfgID = artifact.mCfgID, .mKind = POL_ARTI, .mArtiLv = level};
    };
    Forged forged{.title = made ? "artifact/sq_dzwc.png" : "artifact/sq_dzwc02.png",
                  .before = at_level(artifact.mArtiLv - 1),
                  .after = at_level(artifact.mArtiLv),
                  .from = made ? "" : level_text(artifact.mArtiLv - 1),
                  .to = level_text(artifact.mArtiLv),
                  .gains = gains_of(artifact)};
    const ArtifactCsv* row = artifact.get_item_cfg();
    const SkillCsv* skill = row ? get_skill_cfg_data(get_artifact_skill(*row), artifact.mArtiLv) : nullptr;
    if (skill && (made || skill->mUnitLv == artifact.mArtiLv)) {
        forged.skill_title = made ? get_game_text(1142, "技能解锁") : get_game_text(1143, "技能提升");
        forged.skill = skill->get_skill_desc();
    }
    open_forged_tip(forged);
}

void open_gem_tip(const QvBagDmD& gem, int32_t grade_before) {
    QvBagDmD before = gem;
    before.mGrade = grade_before;
    const GemSkillCsv* gift = gem.get_dmd_skl();
    const auto gifts = gem.get_gifts();
    const auto next = std::ranges::find(gifts, false, &TipBonus::Line::state);
    open_forged_tip({.title = "gear/gem_risen.png",
                     .before = before.shown(),
                     .after = gem.shown(),
                     .from = std::to_string(grade_before) + "品",
                     .to = std::to_string(gem.mGrade) + "品",
                     .gains = gains_between(before.get_base_attrs(), gem.get_base_attrs()),
                     .skill_title = gift ? "新效果" : "下一个效果",
                     .skill = gift                  ? gift->mDesc
                              : next == gifts.end() ? ""
                                                    : next->descText});
}
