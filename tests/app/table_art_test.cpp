#include <gtest/gtest.h>

#include <set>

#include "content.h"
#include "engine/picture.h"
#include "engine/rig.h"
#include "tables/artifact.h"
#include "tables/battle_scene.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/building_tech.h"
#include "tables/castle_stage.h"
#include "tables/display_res.h"
#include "tables/formation.h"
#include "tables/gem.h"
#include "tables/guide.h"
#include "tables/hero_grade.h"
#include "tables/item.h"
#include "tables/item_face.h"
#include "tables/journey.h"
#include "tables/load_steps.h"
#include "tables/player_tables.h"
#include "tables/race_job.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/sfx.h"
#include "tables/skill.h"
#include "tables/temple.h"
#include "tables/temple_kinds.h"
#include "tables/training.h"
#include "tables/unit.h"

namespace {

template <class Row>
const std::vector<Row>& all() {
    return table_of<Row>().rows();
}

/// Getters put their paths together out of cells, so neither the painter nor the check over the tables sees them.
class TableArt : public testing::Test {
protected:
    void SetUp() override {
        use_game_content();
        reload_pictures();
        reload_rigs();
        load_all_tables();
    }
    void TearDown() override {
        for (const std::string& path : missing_) ADD_FAILURE() << "there is no " << path;
        renew_session();
    }

    void painted(std::initializer_list<std::string> paths) {
        for (const std::string& path : paths) {
            if (!path.empty() && !has_picture(path)) missing_.insert(path);
        }
    }

    void moves(const SkeletonName& name) {
        if (!name) return;
        const auto rig = find_rig(name.path);
        if (!rig || !rig->find(name.animation)) missing_.insert(name.path + " playing " + name.animation);
    }

    void heard(const std::string& name) {
        if (!name.empty() && resource_files().read("gamesfx/" + name + ".ogg").empty()) missing_.insert(name);
    }

    void has_face(int32_t thing) {
        const ItemFace face = get_item_face(thing).value();
        painted({face.icon, face.frame, face.badge});
    }

private:
    std::set<std::string> missing_;
};

}  // namespace

TEST_F(TableArt, OfUnitsAndTheirSkills) {
    for (const JXUnitDT& unit : all<JXUnitDT>()) {
        painted({unit.get_unit_icon(), unit.get_race_res(), unit.get_job_res(), unit.get_esp_res()});
        for (const int32_t skill : unit.get_unit_skills()) painted({get_skill_icon(skill)});
        if (unit.is_kind_of(OBJT_LEAD)) moves(unit.get_light_effect());
        if (unit.show_esp_flag()) painted({get_army_top_image(unit.mUnitID)});
        if (unit.is_kind_of(OBJT_BUILD)) painted({get_build_top_image(unit.mUnitID)});
        if (unit.is_kind_of(OBJT_HERO))
            painted({"heroBag/heroBg" + std::to_string(unit.get_unit_res()->mBakImg) + ".png"});
    }
    for (const JXRWuCsv& look : all<JXRWuCsv>()) {
        painted({look.get_half_icon(), look.get_book_icon(), look.get_head_icon(), look.get_head_icon(true),
                 look.get_zs_icon(), look.get_shadow_frame(), "figure/" + look.get_res_name() + ".png"});
        moves(look.get_view_anima());
    }
    for (const TriggerCsv& trigger : all<TriggerCsv>()) {
        painted({get_skill_icon(trigger.mTriggerSkill)});
        for (const SkillTag& tag : trigger.skillTags) {
            painted({"heroBag/info/skillTag_" + std::to_string(tag.tagId) + ".png"});
        }
    }
    for (const TrainingCsvArcher& dress : all<TrainingCsvArcher>()) painted({"figure/" + dress.mAvatar + ".png"});
    for (const JXBldTchCsv& talent : all<JXBldTchCsv>()) painted({talent.get_icon_img()});
    for (const RaceCsv& race : get_all_race_data()) painted({race.getRaceIcon()});
}

TEST_F(TableArt, OfThingsAndGrades) {
    for (const JXItemCsv& item : all<JXItemCsv>()) {
        has_face(item.mItemID);
        painted({item.get_racebg_res(), item.get_race_res()});
        for (const std::string_view ground : get_color_table(item.mItemColor)->img) {
            painted({"tips/" + std::string(ground) + ".png"});
        }
    }
    for (const RelicCsv& relic : all<RelicCsv>()) has_face(relic.mRelicID);
    for (const ArtifactCsv* artifact : get_artifact_list()) has_face(artifact->mArtifactID);
    for (const GemCsv& gem : all<GemCsv>()) painted({gem.get_dmd_icon()});
    for (const RuneCsvCompose& rune : all<RuneCsvCompose>()) {
        has_face(rune.mCfgID);
        painted({rune.get_small_icon()});
    }
    for (const HeroGrade& grade : all<HeroGrade>()) {
        painted({grade.get_racebg_res(), grade.get_opacity_res(), grade.get_half_res(), grade.get_half_res_ex(),
                 grade.get_opacity_tj(), grade.get_opacity_tag(), grade.get_pvp_hero_tag()});
        for (const auto& rainbow : {grade.get_cai_bankuang(), grade.get_cai_quantu(), grade.get_cai_fangkuang()}) {
            moves(rainbow);
        }
    }
    for (const QvGradeUnit& frame : all<QvGradeUnit>()) painted({frame.get_QYX_frm(), frame.get_YX_frm()});
    for (const FetterCsv& bond : all<FetterCsv>()) {
        painted({bond.get_grade_frame(), bond.get_gradeLv_bg(true), bond.get_gradeLv_bg(false)});
    }
}

TEST_F(TableArt, OfPlacesAndWhatLeadsThroughThem) {
    for (const ScnBatCsv& scene : all<ScnBatCsv>()) {
        painted({scene.get_scn_bkg(), scene.get_scn_lgc()});
        moves(scene.mScnEff);
    }
    for (const CsvEffCastle& harm : all<CsvEffCastle>()) {
        if (!harm.mAtlNm.empty()) moves({"atlres/uiskle/" + harm.mAtlNm, harm.mAnima});
    }
    for (const AtrTeamCsv& bonus : all<AtrTeamCsv>()) painted({bonus.mIcnFile});
    for (const QvformCsv& formation : get_all_qvform()) painted({formation.mformIcn});
    for (const TaskZhXCsvC& chapter : all<TaskZhXCsvC>()) painted({chapter.get_chapter_icon()});
    for (const HeadFrameCsv& frame : all<HeadFrameCsv>()) painted({frame.get_head_frame()});
    for (const GuideCsv& step : all<GuideCsv>()) painted({step.mMaskIMG});
    for (const ExpandCfgCsv& mark : all<ExpandCfgCsv>())
        painted({mark.mRes.empty() ? "" : "A00Help/expand/" + mark.mRes});
    for (const int32_t statue : {SHENX_HERO, SHENX_ARMY, SHENX_LEAD, SHENX_BULD}) painted({get_shenx_icon(statue)});
    for (const QvSfxCsv& sound : all<QvSfxCsv>()) {
        heard(sound.mSfx1);
        heard(sound.mSfx2);
    }
}
