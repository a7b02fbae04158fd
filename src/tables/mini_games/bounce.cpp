#include "tables/mini_games/bounce.h"

#include <algorithm>
#include <cmath>

#include "base/random.h"

namespace {

struct ElementIds {
    int32_t last = 1000;
};

double LCRandABf(double a, double b) {
    constexpr int64_t kSteps = 1 << 20;
    return a + (b - a) * static_cast<double>(LCRandAB(0, kSteps)) / kSteps;
}

template <class Row>
const Row* at_most_highest(int32_t key) {
    const Row* highest = table_of<Row>().highest();
    return highest ? table_of<Row>().find(std::min(key, highest->key())) : nullptr;
}

template <class Row>
const Row* or_lowest(const Row* found) {
    const std::vector<Row>& rows = table_of<Row>().rows();
    if (found || rows.empty()) return found;
    return table_of<Row>().find(std::ranges::min_element(rows, {}, &Row::key)->key());
}

template <size_t count>
void read_numbered(const CsvRow& row, const std::string& column, std::array<std::string, count>& texts) {
    for (size_t i = 0; i < count; ++i) texts[i] = row.text(column + std::to_string(i + 1));
}

}  // namespace

void JxBulletInf::read(const CsvRow& row) {
    mBulLvl = row.integer("Lvl");
    mfSpeed = row.integer("Speed", 100);
    mMtrLvl = row.integer("MtrLvl");
    if (mMtrLvl < 1) mMtrLvl = mBulLvl;
    mMtrNum = row.integer("MtrNum");
    mResBul = row.text("ResAnim");
    mHeAnim = row.text("HeAnim");
}

void JxSkillInf::read(const CsvRow& row) {
    mSklLvl = row.integer("Skill", 1);
    mBulLvl = row.integer("buyLvl", 1);
    mBuyCost = row.integer("buyCost", 100);
    mUpCost = row.integer("upCost", 100);
    mSpdMul = row.real("spdMul");
    mJbiMul = row.real("jbiMul");
}

void JxTTXiInf::read(const CsvRow& row) {
    mType = row.integer("type");
    mInfID = row.integer("PID");
    mTypeN = row.text("TypeN");
    mSfx = row.text("sfx");
    if (mSfx.size() < 4) mSfx = kPlainHitSound;
    mAnim = row.text("anima");
    mImgBkg = row.text("Bkg");
    mImgBase = row.text("Img");
    read_numbered(row, "hitImg", mImghit);
    mhitAnim = row.text("hitAnima");
    mExplode = row.text("explodeAnima");
    mfPause = row.real("PauseT");
    read_numbered(row, "Icn", mIcn);
}

std::vector<std::string> JxTTXiInf::get_img_arry(const std::string& fallback) const {
    if (!mAnim.empty()) return {};
    std::vector<std::string> files{mImgBkg, mImgBase};
    std::erase(files, "");
    if (files.empty()) files.push_back(fallback);
    for (std::string& file : files) file.insert(0, "mygame/ziridiv/txires/ttxxx/");
    return files;
}

void JxTTXiObj::read(const CsvRow& row) {
    mType = row.integer("type");
    mResID = row.integer("idres");
    mRadius = row.integer("radius", 32);
    mHitM = mHitN = row.integer("hitN");
    mhitG = row.real("hitJin");
    mbomG = row.real("bomJin");
    mLucky = get_csv_point(row, "lucky");
    mPos = get_csv_point(row, "pos");
}

void JxTTXiObj::mul_some_val(double multiplier) {
    mhitG = std::ceil(mhitG * multiplier);
    mbomG = std::ceil(mbomG * multiplier);
}

int32_t JxTTXiObj::release_hit_count() {
    if (mHitN > 0) --mHitN;
    return std::max(0, mHitN);
}

double JxTTXiObj::get_hit_score() const {
    if (mType == TYPE_TTXI_STAR) return mhitG;
    return isBigObj() && mHitN < 1 ? mbomG : 0;
}

void JxTTXiLvl::read(const CsvRow& row) {
    mLvlID = row.integer("LvlId");
    mRunTime = row.integer("runTime", 10);
    mSpaceA = row.integer("sceneA");
    mSpaceB = row.integer("sceneB");
    mOutHit = row.integer("outHit");
    mOutGem = row.integer("outGem");
    mAward = row.integer("award");
    const PointCell goal = get_csv_point(row, "outType");
    mOutType = static_cast<int32_t>(goal.x);
    mTypeHit = static_cast<int32_t>(goal.y);
    mMultiA = row.real("multiA");
    mMultiB = row.real("multiB");
}

double JxTTXiLvl::random_mul_val() const { return std::max(1.0, LCRandABf(mMultiA, mMultiB)); }

TTXiSpace JxTTXiLvl::random_ttx_space() const {
    const double multiplier = random_mul_val();
    return load_ttxi_space(static_cast<int32_t>(LCRandAB(mSpaceA, mSpaceB)), multiplier);
}

void load_ttxi_tables() {
    table_of<JxTTXiLvl>().load();
    table_of<JxTTXiInf>().load();
    table_of<JxBulletInf>().load();
    table_of<JxSkillInf>().load();
}

TTXiSpace load_ttxi_space(int32_t number, double multiplier) {
    std::string digits = std::to_string(number);
    if (digits.size() < 4) digits.insert(0, 4 - digits.size(), '0');
    JexCsvUtil file;
    file.LoadCsvTable("mygame/ziridiv/txires/CfgTTXi/ttxSpace" + digits + ".csv");

    TTXiSpace space;
    for (int i = 0; i < file.rows(); ++i) {
        JxTTXiObj element{.mObjID = ++session().get<ElementIds>().last};
        element.read(file.row(i));
        element.mul_some_val(multiplier);
        space[element.mObjID] = element;
    }
    return space;
}

const JxBulletInf* get_bullet_inf(int32_t level) { return at_most_highest<JxBulletInf>(level); }
const JxSkillInf* get_game_skill_inf(int32_t level) { return or_lowest(at_most_highest<JxSkillInf>(level)); }
const JxTTXiLvl* get_ttxi_level(int32_t level) { return or_lowest(at_most_highest<JxTTXiLvl>(level)); }
