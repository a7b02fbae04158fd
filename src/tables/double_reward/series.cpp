/*
 * Copies one event's row from its columns; the two texts are kept as ids, not as words.
 */
#include "tables/double_reward/series.h"

#include "tables/load_table.h"

void ActCsvDouble::read(const CsvRow& row) {
    mActID = row.integer("OperateID");
    mActName = row.text("OperateName");
    mStartTime = row.integer("StartTime");
    mEndTime = row.integer("EndTime");
    mCDTime = row.integer("CDTime");
    mText1 = row.integer("StoryTextID");
    mText2 = row.integer("ExplainTextID");
}
