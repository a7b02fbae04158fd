// What there is to read about an artifact: the levels of its skill, and what forging has just made of it.
#include <algorithm>

#include "app/sounds.h"
#include "base/game_text.h"
#include "base/numbers.h"
#include "common/cells/tip_parts.h"
#include "common/kit/view_slot.h"
#include "hero/change_rows.h"
#include "hero/gear/pieces.h"
#include "hero/gear/screens.h"
#include "player/bag_artifact.h"
#include "tables/artifact.h"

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
            const std::string from = format_game_text(1030, "%d级", {std::max(row.mUnitLv, 1)});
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
    Node *left, *arrow, *attributes, *skill;
    void bind(Binder& b) {
        b("catcher", catcher)("title", title)("left", left)("left/cell", before)("left/txt_level", from)("arrow",
                                                                                                         arrow);
        b("right/cell", after)("right/txt_level", to)("attributes", attributes);
        b("skill", skill)("txt_skill", skill_title)("txt_effect", skill_text);
    }
};

class ArtifactTip : public BaseTip {
public:
    explicit ArtifactTip(const QvBagArtifact& artifact) : ui_(load<ArtifactTipLayout>()) {
        const bool made = artifact.mArtiLv == 1;
        ui_.catcher->on_click([this] { onClose(); });
        ui_.title->set_picture(made ? "artifact/sq_dzwc.png" : "artifact/sq_dzwc02.png");
        ui_.left->set_visible(!made);
        ui_.arrow->set_visible(!made);
        show_level(*ui_.before, *ui_.from, artifact.mCfgID, artifact.mArtiLv - 1);
        show_level(*ui_.after, *ui_.to, artifact.mCfgID, artifact.mArtiLv);
        ui_.attributes->add(make_node<ChangeRows>(gains_of(artifact))).fly_in(0, 0.1);
        show_skill(artifact, made);
        sparkle_on(*ui_.after);
        play_sfx_audio(kForgedSound);
    }

private:
    /// Against the level before; one that has just been made had nothing.
    static std::vector<ChangeRows::Line> gains_of(const QvBagArtifact& artifact) {
        std::vector<TipAttribute> before;
        if (artifact.mArtiLv > 1)
            before = tip_attributes(shown_properties(QvBagArtifact(0, artifact.mCfgID, artifact.mArtiLv - 1).mAtrSQ));
        std::vector<ChangeRows::Line> lines;
        for (const TipAttribute& now : tip_attributes(shown_properties(artifact.mAtrSQ))) {
            const auto was = std::ranges::find(before, now.mPropID, &TipAttribute::mPropID);
            const auto text = [&](double value) { return attribute_text(now.mPropID, value, NUM_SHOW_TYPE3); };
            lines.push_back({now.mPropName, text(was == before.end() ? 0 : was->mAttVal), text(now.mAttVal)});
        }
        return lines;
    }

    static void show_level(ItemNode& cell, Label& label, int32_t artifact, int32_t level) {
        cell.updateView({.mCfgID = artifact, .mKind = POL_ARTI, .mArtiLv = level});
        label.set_text(format_game_text(1030, "%d级", {level}));
    }

    void show_skill(const QvBagArtifact& artifact, bool made) {
        const ArtifactCsv* row = artifact.get_item_cfg();
        const SkillCsv* skill = row ? get_skill_cfg_data(get_artifact_skill(*row), artifact.mArtiLv) : nullptr;
        ui_.skill->set_visible(skill && (made || skill->mUnitLv == artifact.mArtiLv));
        if (!skill) return;
        ui_.skill_title->set_text(made ? get_game_text(1142, "技能解锁") : get_game_text(1143, "技能提升"));
        ui_.skill_text->set_text(skill->get_skill_desc());
    }

    ArtifactTipLayout ui_;
};

}  // namespace

void openArtifactNote(int32_t skill, int32_t artifact_level) {
    session().get<ViewSlot<ArtifactNote>>().open(Layer::Main, make_node<ArtifactNote>(skill, artifact_level));
}

void openArtifactTip(const QvBagArtifact& artifact) {
    session().get<ViewSlot<ArtifactTip>>().open(Layer::Main, make_node<ArtifactTip>(artifact));
}
