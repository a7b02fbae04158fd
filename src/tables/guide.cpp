/*
 * Turns the rows of the guide tables into steps, system guides, circles, talks and added widgets,
 * and fills in defaults where a cell is zero or empty. Texts are looked up while a row is read and
 * stored in it, so the text tables have to be ready before these are loaded. Some fields fall back
 * on others of the same row, which makes the order of the reads matter.
 */
#include "tables/guide.h"

#include "base/text.h"
#include "tables/game_text.h"

namespace {

/// What is said stands in the row or, better, in the text tables.
std::string said(int32_t text, const CsvRow& row) { return text > 0 ? get_text_info(text) : row.text("Desc"); }

// Pieces are parted by '|' and their two ends by ','. "3,5|8" gives a stretch from 3 to 5, and one
// that starts at 8 with no finish set.
std::vector<SystemGuideCsv::Stages> read_stages(const std::string& cell) {
    std::vector<SystemGuideCsv::Stages> stages;
    for (const std::string_view piece : string_split(cell, '|')) {
        const auto ends = string_split(piece, ',');
        // Empty when the piece has no such part, which keeps a missing end apart from an end of 0.
        const auto end_at = [&](size_t place) -> std::optional<int32_t> {
            return place < ends.size() ? to_integer(ends[place]) : std::nullopt;
        };
        // A piece whose first part is no number is left out; a bad second part just leaves the
        // finish unset.
        if (const auto first = end_at(0)) stages.push_back({*first, end_at(1)});
    }
    return stages;
}

}  // namespace

void GuideCsv::read(const CsvRow& row) {
    mGuideID = row.integer("GuideID");
    mExpTo = row.integer("ExpTo");
    mParam = row.real("Param");
    mGuideType = row.integer("GuideType");
    mSubNum = row.integer("SubNum");
    mExpandNum = row.integer("ExpandNum");
    mPara1 = row.text("SubLyr");
    mPara2 = row.text("TriNode");
    mPara3 = row.text("SubKey");
    mPara4 = row.text("FreeGuideParent");
    // The column says to skip the touch, so its sense is turned round: 0 sets the flag.
    mbNdTchON = row.integer("NodeTouchSkip") == 0;
    mbFreeGuide = row.integer("FreeGuide") == 1;
    mbSkipMoveEvent = row.integer("SkipMoveEvent") == 1;
    mAutoToEnded = row.integer("AutoToEnded") == 1;
    mFinish = row.integer("Finish");
    mDelayShow = row.real("DelayShow");
    // Also turned round: 0 in the column sets the flag, and 1 clears it.
    mbAutoNxt = row.integer("AutoNext") == 0;
    mMaskIMG = row.text("MaskIMG");
    // The cell holds a bare name: "ring" becomes "A00Help/ring.png". An empty one stays empty, so
    // it can still be told that there is no mask.
    if (!mMaskIMG.empty()) mMaskIMG = "A00Help/" + mMaskIMG + ".png";
    mbRecord = row.integer("RecordStep") > 0;
    mbWay = row.integer("Way") > 0;
    mNextStep = row.integer("NextStep");
    mWaitMsg = row.integer("WaitMsg") == 1;
    mMsgId = row.integer("MsgId");
    mFingerName = row.text("FingerName");
    mTaskPos = get_csv_point(row, "TaskPos");
    mBgOpacity = row.integer("BgOpacity");
    // 0 means the default here, so a row can't ask for a fully clear background.
    if (mBgOpacity <= 0) mBgOpacity = 128;
    mTextId = row.integer("TextID");
    // Needs mTextId from the line before.
    mDesc = said(mTextId, row);
}

void SystemGuideCsv::read(const CsvRow& row) {
    mSID = row.integer("SystemID");
    mExpTo = row.integer("ExpTo");
    mParam = row.real("Param");
    mSName = row.text("SName");
    mBStep = row.integer("BStep");
    mEStep = row.integer("EStep");
    mBLv = row.integer("BLv");
    mELv = row.integer("ELv");
    // Without a last stage the guide holds for its first one alone: BLv 12 and ELv 0 give 12 to
    // 12. mBLv must be read by then.
    if (mELv <= 0) mELv = mBLv;
    mExLvTable = read_stages(row.text("ExLv"));
    mFinishStep = row.integer("FinishStep");
    // Falls back on the last step, so mEStep has to be read earlier.
    if (mFinishStep <= 0) mFinishStep = mEStep;
    mEventName = row.text("EventName");
    mDesc = row.text("Desc");
}

void ShowCircleCsv::read(const CsvRow& row) {
    mSID = row.integer("ShowID");
    mSLv = row.integer("SLevel");
    if (mSLv <= 0) mSLv = -1;
    mDesc = row.text("Desc");
}

void SubTalkCsv::read(const CsvRow& row) {
    mSubID = row.integer("SubID");
    mName = row.text("Name");
    mHeroID = row.integer("HeroID");
    mPos = get_csv_point(row, "Pos");
    mRotate = row.integer("Rotate");
    mScale = row.real("Scale", 1);
    mNextID = row.integer("Next");
    mTextId = row.integer("TextID");
    mDesc = said(mTextId, row);
}

void ExpandCfgCsv::read(const CsvRow& row) {
    mExpandID = row.integer("ExpandID");
    mType = row.integer("Type");
    mPNode = row.text("PNode");
    mPos = get_csv_point(row, "Pos");
    mFSize = row.integer("FontSize");
    mFName = row.text("FontName");
    mColor = row.text("Color");
    mRes = row.text("Res");
    mTextId = row.integer("TextID");
    mDesc = said(mTextId, row);
}

// The system guides aren't among these; load_system_guide() loads them.
void load_guide_table() {
    table_of<GuideCsv>().load();
    table_of<ShowCircleCsv>().load();
    table_of<SubTalkCsv>().load();
    table_of<ExpandCfgCsv>().load();
}

// A guide step wins over a system guide with the same id. An unknown id gives 0, which can't be
// told from a row whose Param is 0.
double get_guide_step_param(int32_t step) {
    if (const GuideCsv* guide = get_guide_of(step)) return guide->mParam;
    const SystemGuideCsv* system = get_system_guide_of(step);
    return system ? system->mParam : 0;
}
