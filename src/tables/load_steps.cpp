#include "tables/load_steps.h"

#include "base/owner.h"
#include "tables/artifact.h"
#include "tables/attribute_show.h"
#include "tables/battle_copy.h"
#include "tables/battle_skill.h"
#include "tables/bond.h"
#include "tables/building.h"
#include "tables/castle_stage.h"
#include "tables/constant.h"
#include "tables/display_res.h"
#include "tables/enemy_team.h"
#include "tables/error_text.h"
#include "tables/formation.h"
#include "tables/game_text.h"
#include "tables/gem.h"
#include "tables/guide.h"
#include "tables/hero_grade.h"
#include "tables/hero_level.h"
#include "tables/illu.h"
#include "tables/item.h"
#include "tables/item_pool.h"
#include "tables/item_way.h"
#include "tables/journey.h"
#include "tables/level_segment.h"
#include "tables/mail_template.h"
#include "tables/mini_games/pools.h"
#include "tables/multiple_gift.h"
#include "tables/player_tables.h"
#include "tables/race_job.h"
#include "tables/red_dot.h"
#include "tables/relic.h"
#include "tables/rune.h"
#include "tables/sfx.h"
#include "tables/skill.h"
#include "tables/status.h"
#include "tables/system.h"
#include "tables/task.h"
#include "tables/temple.h"
#include "tables/territory/prerogative.h"
#include "tables/training.h"
#include "tables/trinket.h"
#include "tables/unit.h"

namespace {

struct LoadState {
    bool complete = false;
};

/// One step a file, so that no frame waits for all of them.
void add_texts(std::vector<LoadStep>& steps) {
    steps.push_back({"errors", load_error_code});
    steps.push_back({"tips", load_txt_data});
    steps.push_back({"texts", clear_text_tables});
    for (const std::string& file : list_text_tables()) {
        steps.push_back({"texts of " + file, [file] { load_text_table(file); }});
    }
}

}  // namespace

std::vector<LoadStep> data_load_steps() {
    std::vector<LoadStep> steps;
    add_texts(steps);
    for (LoadStep& step : std::vector<LoadStep>{
             table_step<ConstCsv>("constants"),
             table_step<QvSfxCsv>("sounds"),
             table_step<AtrCsvConst>("attributes"),
             table_step<JXRWuCsv>("looks"),
             {"gems", load_dmd_cfg},
             table_step<JXStatuCsv>("statuses"),
             {"units", load_unit_data},
             {"tower defence units", load_unit_td_data},
             {"skills", load_skill_csv},
             table_step<TriggerCsv>("triggers"),
             table_step<AuraCsv>("auras"),
             table_step<UnitActiveCsv>("unit awakening"),
             table_step<JobCsv>("jobs"),
             table_step<RaceCsv>("races"),
             table_step<HeroLvUp>("hero levels"),
             table_step<HeroCsvLvUpLmt>("hero level caps"),
             table_step<HeroGrade>("grades"),
             table_step<QvGradeUnit>("grade frames"),
             table_step<QvWakeLv>("wake-up levels"),
             table_step<BatCsvSubSet>("level curves"),
             table_step<InstituteCsvCastle>("castle stages"),
             table_step<TrainingCsvArcher>("archer stages"),
             table_step<TrainingCsvArmy>("armies"),
             table_step<TrainingCsvLead>("leaders"),
             table_step<TrainingCsvLeadCmd>("leaders' command"),
             {"red dots", load_red_data},
             {"systems", load_system_cfg},
             table_step<JXItemCsv>("items"),
             table_step<ItemPoolsCsv>("item pools"),
             table_step<ItemWay>("ways to items"),
             table_step<TrinketCsv>("accessories"),
             table_step<RelicCsv>("relics"),
             table_step<GameIlluCsv>("collected cards"),
             {"pools of cards", load_illu_points_cfg},
             table_step<ArtifactCsv>("artifacts"),
             table_step<RuneCsvCompose>("runes"),
             table_step<RuneAddAttr>("extra attributes of runes"),
             table_step<RuneCsvMake>("rune forging"),
             table_step<RuneCsvStarUp>("rune slots"),
             {"buildings", load_building_cfg},
             table_step<JxBuildUpCsv>("building levels"),
             table_step<TempleCsvHallValor>("hall of valour"),
             table_step<TempleCsvShrine>("crystal slots"),
             table_step<TempleCsvStar>("stars"),
             table_step<TStarUpItem>("star levels"),
             table_step<ShenXLvUpCsv>("statues"),
             table_step<ShenXPointCsv>("crystals of statues"),
             table_step<BuildCsvMagic>("source of magic"),
             table_step<CastleCsvMine>("mine"),
             table_step<UserCsvLV>("player levels"),
             table_step<commonTask>("tasks"),
             table_step<TaskCsvMain>("main tasks"),
             table_step<TaskCsvMainLevel>("stage rewards"),
             table_step<PointCsv>("point rewards"),
             {"bonds", load_fetter_data},
             table_step<FateCsvLevel>("fate levels"),
             table_step<MailArgsConfig>("mail arguments"),
             table_step<MailCsvSystem>("mails"),
             table_step<HeadFrameCsv>("head frames"),
             table_step<FastGuajiCsv>("quick idle"),
             table_step<GiftCsvMulItem>("gifts in steps"),
             {"journey", load_adventure_task},
             {"guide", load_guide_table},
             {"system guides", load_system_guide},
             table_step<BatSkillCsv>("battle skills"),
             {"main stages", load_main_battle_data},
             table_step<ScnBatCsv>("battle scenes"),
             table_step<CsvEffCastle>("castle damage"),
             table_step<AtrTeamCsv>("line-ups"),
             {"copies", load_battle_copy_data},
             table_step<PvETeamCsv>("enemy teams"),
             table_step<QvformCsv>("formations"),
         }) {
        steps.push_back(std::move(step));
    }
    add_feature_tables(steps);
    steps.push_back({"the end", [] { session().get<LoadState>().complete = true; }});
    return steps;
}

bool are_tables_loaded() { return session().get<LoadState>().complete; }

void load_all_tables() {
    for (const LoadStep& step : data_load_steps()) step.load();
}
