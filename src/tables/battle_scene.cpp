#include "tables/battle_scene.h"

#include "base/cells.h"
#include "tables/load_table.h"

void ScnBatCsv::read(const CsvRow& row) {
    mScnID = row.integer("SceneID");
    mScnBkg = row.text("SceneBg", "batBkg01");
    mScnLGC = row.text("SceneLg");
    mScnWh = row.integer("SceneWh");
    mMusicID = row.integer("MusicID");
    const SkeletonCell effect = get_csv_skeleton(row, "SceneEffect");
    if (!effect.mAtls.empty()) mScnEff = {"batres/zhuangshi/" + effect.mAtls, effect.mAnim};
    mEffPos = get_csv_point(row, "EffectPos");
}

std::string ScnBatCsv::get_scn_bkg() const {
    return "batres/batmap/" + (mScnBkg.empty() ? "batBkg01" : mScnBkg) + ".png";
}
std::string ScnBatCsv::get_scn_lgc() const { return mScnLGC.empty() ? "" : "batres/batmap/" + mScnLGC + ".png"; }

const ScnBatCsv* get_bat_scene_data(int32_t scene) { return table_of<ScnBatCsv>().find(scene); }

void CsvEffCastle::read(const CsvRow& row) {
    const auto names = get_csv_str_arry(row, "CastleEffect");
    if (!names.empty()) mAtlNm = mAnima = names[0];
    if (names.size() > 1 && !names[1].empty()) mAnima = names[1];
    mPerHP = row.integer("CastleHP", 100);
}

const CsvEffCastle* get_eff_castle(double percent) {
    const auto& looks = table_of<CsvEffCastle>().rows();
    if (looks.empty()) return nullptr;
    if (percent <= 0) return percent <= looks.back().mPerHP ? &looks.back() : nullptr;
    for (size_t i = 0; i + 1 < looks.size(); ++i) {
        if (looks[i + 1].mPerHP < percent && percent <= looks[i].mPerHP) return &looks[i];
    }
    return nullptr;
}

void AtrTeamCsv::read(const CsvRow& row) {
    mAtrType = row.integer("LineupType");
    const std::string icon = row.text("LineupIco");
    mIcnFile = "batscn/" + (icon.empty() ? "ZD_None" : icon) + ".png";
    mbReplace = row.integer("LineupS") > 0;
    mPoints = row.integer("RacePoint");
    mAtrAdd = get_csv_str_arry(row, "AttrAdd");
    mAtrDes = row.text("LineupDes");
    mTextID = row.integer("TextID");
}

const std::unordered_map<int64_t, std::vector<const AtrTeamCsv*>>& get_all_team_atr() {
    return table_of<AtrTeamCsv>().groups();
}

const AtrTeamCsv* get_atr6_team(int32_t points) {
    // The rows of groups 1 to 6 form one ladder, in ascending points.
    const AtrTeamCsv* reached = nullptr;
    for (const AtrTeamCsv& row : table_of<AtrTeamCsv>().rows()) {
        if (row.mAtrType > 6) continue;
        if (points < row.mPoints) break;
        reached = &row;
    }
    return reached;
}

const AtrTeamCsv* get_atr7_team(int32_t count, int32_t group) {
    if (count < 1 || group < 7) return nullptr;
    const auto& rows = table_of<AtrTeamCsv>().group(group);
    return static_cast<size_t>(count) <= rows.size() ? rows[static_cast<size_t>(count - 1)] : nullptr;
}

template void load_table<ScnBatCsv>();
template void load_table<CsvEffCastle>();
template void load_table<AtrTeamCsv>();
