/*
 * Reads tower-defence chapters, levels and star boxes, and derives from a player's stars what is
 * passed, open or earned. Nothing about the player is stored here: each rule takes his star map
 * and works out the answer anew. Levels are grouped by chapter and difficulty together, and the
 * star counts, the passed run and the unlocking rules build on that grouping. One star is enough
 * to pass a level, while star boxes count the sum.
 */
#include "tables/tower_defence/chapters.h"

#include <algorithm>

#include "base/format.h"

void QvTdLvCFG::read(const CsvRow& row) {
    mTdLevel = row.integer("Level");
    mChapter = row.integer("Chapter");
    // A row that falls back to the default belongs to the lowest difficulty, which `is_limited`
    // never locks.
    mHardLvl = row.integer("Hard", TD_HARD_COM);
    mLvIndex = row.integer("Index");
    mName = row.text("Name");
    mScnMap = row.text("Map");
    mTdWave = row.text("Waves");
    mTdDiff = row.real("Diff", 1);
    mLifes = row.integer("Lives");
    mGolds = row.integer("Gold");
    mPool = row.integer("Pool");
    mPosXY = get_csv_point(row, "Place");
    mIcon = row.text("Icon");
    mFirstRewards = get_csv_id_count_arry(row, "FirstReward");
}

std::string QvTdLvCFG::get_limit_tips() const { return format_text("通关第%d章节的普通难度后开启", {mChapter}); }

int32_t QvTdLvCFG::get_my_stars(const TdStars& stars) const {
    const auto found = stars.find(mTdLevel);
    // A level missing from the map counts as unpassed. Clamping keeps a stored 5 at 3, so the sum
    // for a difficulty can't exceed its maximum.
    return found == stars.end() ? 0 : std::clamp(found->second, 0, TD_STAR_NUM);
}

int32_t QvTdLvCFG::lives_for(int32_t stars) const {
    // Both limits are rounded up in whole numbers: 15 lives need (135 + 9) / 10 = 14 for three
    // stars and 16 / 2 = 8 for two. Other star counts need none.
    return stars >= TD_STAR_NUM ? (9 * mLifes + 9) / 10 : stars == 2 ? (mLifes + 1) / 2 : 0;
}

// With 15 lives, a win with 13 left fails the limit of 14 and passes that of 8, which makes two
// stars. The loop stops at one, so a win with fewer than 8 left still earns a star, while a defeat
// starts at 0 and skips the loop.
int32_t QvTdLvCFG::make_td_stars(bool won, int32_t lives) const {
    int32_t stars = won ? TD_STAR_NUM : 0;
    while (stars > 1 && lives < lives_for(stars)) --stars;
    return stars;
}

bool QvTdLvCFG::is_limited(const TdStars& stars) const {
    const QvTdChapCFG* chapter = get_td_chapter(mChapter);
    // The lowest difficulty is never limited. Above it, a level whose chapter has no row stays
    // locked.
    return mHardLvl > 1 && !(chapter && chapter->is_type_joined(mHardLvl - 1, stars));
}

void QvTdChapCFG::read(const CsvRow& row) {
    mChapter = row.integer("Chapter");
    mName = row.text("Name");
    mStory = row.text("Story");
    mCellBkg = row.text("CellBkg");
    mMapBkg = row.text("MapBkg");
}

std::string QvTdChapCFG::cell_picture() const {
    return "batres/tower/tdui/" + (mCellBkg.empty() ? "TF_zjRk1" : mCellBkg) + ".png";
}

const std::vector<const QvTdLvCFG*>& QvTdChapCFG::get_hard_levels(int32_t difficulty) const {
    // The key has to be joined in the same order as in `QvTdLvCFG::group()`, chapter first, or the
    // levels won't be found.
    return table_of<QvTdLvCFG>().group(joined_key(mChapter, difficulty));
}

float QvTdChapCFG::StarCount::percent() const {
    // A difficulty without levels has a maximum of 0, and the check avoids dividing by it.
    return mMaxStars > 0 ? 100.f * static_cast<float>(mHasStars) / static_cast<float>(mMaxStars) : 0;
}

QvTdChapCFG::StarCount QvTdChapCFG::get_hard_starts(int32_t difficulty, const TdStars& stars) const {
    StarCount count;
    for (const QvTdLvCFG* level : get_hard_levels(difficulty)) {
        count.mHasStars += level->get_my_stars(stars);
        count.mMaxStars += TD_STAR_NUM;
    }
    return count;
}

int32_t QvTdChapCFG::get_chapter_stars(const TdStars& stars) const {
    int32_t sum = 0;
    for (int32_t hard = 1; hard <= TD_NUM_HARD; ++hard) sum += get_hard_starts(hard, stars).mHasStars;
    return sum;
}

int32_t QvTdChapCFG::get_last_pass_index(int32_t difficulty, const TdStars& stars) const {
    const auto& levels = get_hard_levels(difficulty);
    // The search stops at the first level without a star, so later passes don't count: stars of 3,
    // 1, 0, 2 give 2. If all are passed, the end iterator makes the result the number of levels.
    // They are taken in the group's order, without sorting by `mLvIndex`.
    const auto open = std::ranges::find_if(levels, [&](const auto* level) { return level->get_my_stars(stars) < 1; });
    return static_cast<int32_t>(open - levels.begin());
}

bool QvTdChapCFG::is_type_joined(int32_t difficulty, const TdStars& stars) const {
    // A difficulty without levels compares 0 with 0 and so counts as passed.
    return get_last_pass_index(difficulty, stars) == std::ssize(get_hard_levels(difficulty));
}

bool QvTdChapCFG::is_all_joined(const TdStars& stars) const {
    for (int32_t hard = 1; hard <= TD_NUM_HARD; ++hard) {
        if (!is_type_joined(hard, stars)) return false;
    }
    return true;
}

bool QvTdChapCFG::is_chap_open(const TdStars& stars) const {
    const QvTdChapCFG* before = get_td_chapter(mChapter - 1);
    // The first chapter has none before it and is open. The same goes for a chapter after a gap in
    // the numbering.
    return !before || before->is_type_joined(TD_HARD_COM, stars);
}

void QvTdChapRewardCFG::read(const CsvRow& row) {
    mID = row.integer("ID");
    mChapter = row.integer("Chapter");
    mHardLvl = row.integer("Hard");
    mNeedNum = row.integer("Stars");
    mReward = get_csv_id_count_arry(row, "Reward");
}

bool QvTdChapRewardCFG::is_reached(const TdStars& stars) const {
    const QvTdChapCFG* chapter = get_td_chapter(mChapter);
    // Only stars of the box's own difficulty count, and a box whose chapter has no row is never
    // reached.
    return chapter && chapter->get_hard_starts(mHardLvl, stars).mHasStars >= mNeedNum;
}

void load_td_chapters() {
    table_of<QvTdChapCFG>().load();
    table_of<QvTdLvCFG>().load();
    table_of<QvTdChapRewardCFG>().load();
}

std::vector<const QvTdChapCFG*> get_all_td_chapters() {
    std::vector<const QvTdChapCFG*> all;
    for (const QvTdChapCFG& chapter : table_of<QvTdChapCFG>().rows()) all.push_back(&chapter);
    // Only the pointers are sorted; the table keeps its rows in place.
    std::ranges::sort(all, {}, &QvTdChapCFG::mChapter);
    return all;
}

const QvTdChapCFG* get_td_chapter(int32_t chapter) { return table_of<QvTdChapCFG>().find(chapter); }
const QvTdLvCFG* get_td_level(int32_t level) { return table_of<QvTdLvCFG>().find(level); }
const std::vector<QvTdLvCFG>& get_all_td_levels() { return table_of<QvTdLvCFG>().rows(); }
const QvTdChapRewardCFG* get_td_chapter_reward(int32_t id) { return table_of<QvTdChapRewardCFG>().find(id); }

const std::vector<const QvTdChapRewardCFG*>& get_td_chapter_reward_cfg(int32_t chapter, int32_t difficulty) {
    return table_of<QvTdChapRewardCFG>().group(joined_key(chapter, difficulty));
}
