#include "tables/battle_copy.h"

#include <algorithm>
#include <cmath>

#include "base/cells.h"
#include "tables/battle_paths.h"
#include "tables/constant.h"

namespace {

struct HelpRow {
    int32_t stage = 0;
    std::map<int32_t, int64_t> energy;

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_BattleDef.csv";
    int32_t key() const { return stage; }
    void read(const CsvRow& row) {
        stage = row.integer("PlayID");
        energy = get_csv_key_val_map(row, "MPAdd");
    }
};

struct TipRow {
    int32_t stage = 0;
    std::string text;

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_BattleOpen.csv";
    int32_t key() const { return stage; }
    void read(const CsvRow& row) {
        stage = row.integer("BattleID");
        text = row.text("FucOpenDes");
    }
};

constexpr double kWorldDifficulty = 150;

/// The stage up to which the whole server has come on one of its days.
struct WorldDay {
    int32_t day = 0;
    double level = kWorldDifficulty;

    static constexpr std::string_view kFile = "tables/cfgPVE/Config_BattleLv.csv";
    int32_t key() const { return day; }
    void read(const CsvRow& row) {
        day = row.index() + 1;
        level = row.real("BattleR", kWorldDifficulty);
    }
};

bool holds(const std::vector<int32_t>& list, int32_t value) { return std::ranges::find(list, value) != list.end(); }

}  // namespace

void CopyBatCsv::read(const CsvRow& row) {
    mCopyID = row.integer("CopyID");
    mCpyGrp = row.integer("CopyGroup");
    mBatKind = row.integer("BatKind");
    mCpyScn = row.integer("CopyScene");
    mAtkLck = row.real("AttackLock", 5);
    mWavMsgT = row.integer("WaveMsgType");
    mCpyDiff = row.real("DiffPara", 1);
    mMonsterNum = row.integer("MonsterNum");
    mWaveFile = row.text("MonsterFile");
    mShowFile = row.text("ShowFile");
    mRaceLmt = get_csv_num_arry(row, "RaceLmt");
    mJobLmt = get_csv_num_arry(row, "JobLmt");
    mArmYLmt = get_csv_num_arry(row, "ExForceLmt");
    mCentLmt = get_csv_num_arry(row, "CentLmt");
    mBuildLmt = get_csv_num_arry(row, "BuildingLmt");
    mColorLmt = row.integer("HeroGradeReq");
    mEnemyCfg = row.integer("EnemyHero");
    mbNoWavBar = row.integer("HideWaveBar") > 0;
    mbPvPCopy = row.integer("PvPCopy") > 0;
}

std::string CopyBatCsv::get_monster_wave(std::string_view folder) const { return wave_table(folder, mWaveFile); }
std::string CopyBatCsv::get_show_wave(std::string_view folder) const { return wave_table(folder, mShowFile); }
bool CopyBatCsv::is_lmt_race(int32_t race) const { return holds(mRaceLmt, race); }
bool CopyBatCsv::is_lmt_job(int32_t job) const { return holds(mJobLmt, job); }

void load_battle_copy_data() {
    table_of<CopyBatCsv>().load_files({"tables/Config_Copy.csv", "tables/Config_CopyMain.csv"});
}

const CopyBatCsv* get_bat_copy_data(int32_t copy) { return table_of<CopyBatCsv>().find(copy); }
const std::vector<const CopyBatCsv*>& get_copy_group(int32_t group) { return table_of<CopyBatCsv>().group(group); }

void MainBatCsv::read(const CsvRow& row) {
    mBatID = row.integer("BattleID");
    mCpy00 = row.integer("MonsterFile");
    mCpy05 = row.integer("MonsterFile5");
    mCpy10 = row.integer("MonsterFile10");
    mbCpy = row.integer("LoadMethod", 1) < 2;
    mDiff = row.real("Diff", 1);
    mPara = row.real("DiffPara", 1);
}

const CopyBatCsv* MainBatCsv::get_main_copy(int32_t stage) const {
    const int32_t last = stage > 0 ? stage % 10 : 1;
    int32_t id = last == 0 ? mCpy10 : last == 5 ? mCpy05 : mCpy00;
    if (id < 1) id = mCpy00;
    if (mbCpy) return get_bat_copy_data(id);

    const auto& copies = get_copy_group(id);
    if (copies.empty()) return nullptr;
    const auto count = static_cast<int32_t>(copies.size());
    if (last != 0 && last != 5) return copies[static_cast<size_t>(stage % count)];
    const int32_t turn = (stage - last) / 10 % count;
    return copies[static_cast<size_t>(turn == 0 ? count - 1 : turn - 1)];
}

StageStrength MainBatCsv::get_prop_coef(int32_t stage, double player_power) const {
    constexpr int32_t kExpectation = 1120, kUpper = 1121, kLower = 1122, kPowerFactor = 1171;
    StageStrength strength;
    strength.mCfgDif = mDiff * std::pow(mPara, stage - mBatID);
    double stage_power = strength.mCfgDif * get_const_value(kPowerFactor, 1);
    if (std::abs(stage_power) < 0.00001) stage_power = 1;
    const double ahead = get_const_value(kExpectation, 1) * (player_power - stage_power) / stage_power;
    strength.mSupp = player_power >= stage_power ? std::min(ahead, get_const_value(kUpper, 1))
                                                 : std::max(ahead, get_const_value(kLower, 1));
    strength.mRndDif = strength.mCfgDif * (1 - strength.mSupp);
    return strength;
}

void load_main_battle_data() {
    table_of<MainBatCsv>().load();
    table_of<HelpRow>().load();
    table_of<TipRow>().load();
    table_of<BatConfirm>().load();
    table_of<WorldDay>().load();
}

const MainBatCsv* get_bat_main_data(int32_t stage) {
    const auto& rows = table_of<MainBatCsv>().rows();
    if (stage < 0 || rows.empty()) return nullptr;
    // The first row is the idle show's; a stage before all others belongs to the first stretch.
    const auto first = rows.begin() + (rows.size() > 1 ? 1 : 0);
    const auto after = std::upper_bound(first, rows.end(), stage,
                                        [](int32_t value, const MainBatCsv& row) { return value < row.mBatID; });
    return &*(after == first ? first : after - 1);
}

const MainBatCsv* get_bat_view_data() {
    const auto& rows = table_of<MainBatCsv>().rows();
    return rows.empty() ? nullptr : &rows.front();
}

int64_t get_main_hero_help_prop(int32_t stage, int32_t unit) {
    const HelpRow* row = table_of<HelpRow>().find(stage);
    return row ? entry_or_empty(row->energy, unit) : 0;
}

double get_battle_day_diff(int32_t server_day) {
    const WorldDay* row = table_of<WorldDay>().find(server_day);
    return row ? row->level : kWorldDifficulty;
}

void remove_battle_day_csv() { table_of<WorldDay>().clear(); }

std::string get_help_tips(int32_t stage) {
    const auto& rows = table_of<TipRow>().rows();
    if (rows.empty()) return {};
    const TipRow* tip = &rows.front();
    for (const TipRow& row : rows) {
        if (row.stage < stage) tip = &row;
    }
    return tip->text;
}

void BatConfirm::read(const CsvRow& row) {
    stage = row.integer("BattleID");
    mTitle = row.text("Confirm", "确认");
}

const BatConfirm* get_bat_confirm(int32_t stage) { return table_of<BatConfirm>().find(stage); }
