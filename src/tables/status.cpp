#include "tables/status.h"

#include "base/text.h"
#include "tables/load_table.h"

void JXStatuCsv::read(const CsvRow& row) {
    mStaID = row.integer("StatusID");
    mStatusProfit = row.integer("StatusProfit");
    mStatusKind = row.integer("StatusKind");
    mStatusLv = row.integer("StatusLv", 1);
    mStatusName = row.text("StatusName");
    mStatusDes = row.text("StatusDes");
    mStatusTime = row.real("StatusTime");
    mStatusSup = row.integer("StatusSup");
    mStatusTn = row.integer("StatusTn");
    mStatusTI = row.real("StatusTI");
    mStatusIco = row.text("StatusIco", "0");
    mStatusEff = row.integer("StatusEff");
    mStatusAtts = create_attrs_exe(mStaID, "StaAttr", row, "cfgSta");
    mStatusSkill = row.integer("StatusSkill");
    mStatusAttsAS = row.integer("StatusAttsAS");
    mStatusSkillAS = row.integer("StatusSkillAS");
    mStatusAttsEnd = row.integer("StatusAttsEnd");
    mStatusSkillEnd = row.integer("StatusSkillEnd");
}

void AuraCsv::read(const CsvRow& row) {
    mAuraID = row.integer("AuraID");
    mAuraName = row.text("AuraName");
    mAuraDesc = row.text("AuraDes");
    mAuraIco = row.text("AuraIco");
    mAuraEffct = row.text("AuraEffct");
}

SkeletonName AuraCsv::getEffectInfo() const {
    const auto pieces = string_split(mAuraEffct, '|');
    if (pieces.size() < 2) return {};
    return {"atlres/skleff/" + std::string(pieces[0]), std::string(pieces[1])};
}

const JXStatuCsv* get_status_of(int32_t status) { return table_of<JXStatuCsv>().find(status); }
const AuraCsv* get_aura_of(int32_t aura) { return table_of<AuraCsv>().find(aura); }

template void load_table<JXStatuCsv>();
template void load_table<AuraCsv>();
