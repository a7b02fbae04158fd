#include "protocol/territory_tax.h"

namespace {

/// How a task's progress is written.
enum ProgressForm : int32_t { FORM_INT = 1, FORM_I64 = 2, FORM_TWO_INTS = 3 };

}  // namespace

void TitleTask::stream(Stream& s) {
    auto small = static_cast<int32_t>(mValue);
    int32_t form = small == mValue ? FORM_INT : FORM_I64;
    s(mTaskId, mState, form);
    if (form == FORM_I64) return s(mValue);
    if (form == FORM_INT || form == FORM_TWO_INTS) s(small);
    if (int32_t unused = 0; form == FORM_TWO_INTS) s(unused);
    mValue = small;
}

void JxGetTaxOneKeyMsgAck::stream(Stream& s) {
    s(mUid, mTaxType, mTime, mRet);
    const bool cities = mTaxType == TAX_CITY || mTaxType == TAX_CITY_CHECK;
    const bool mines = mTaxType == TAX_MINE || mTaxType == TAX_MINE_CHECK;
    s.body(mTaxList, cities ? 1 : mines ? 2 : 0);
    s(mOverFlow);
}

void add_territory_tax_messages(MessageCatalogue& all) {
    all.add_questions<JxGetTitleInfoMsg, JxGetTaxTimeMsg>();
    all.add<JxGetTitleInfoMsgAck, JxLandTitleOpMsg, JxLandTitleOpMsgAck, JxGetTaxTimeMsgAck, JxGetTaxOneKeyMsg,
            JxGetTaxOneKeyMsgAck>();
}
