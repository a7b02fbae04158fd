#include "protocol/gem.h"

#include "base/log.h"

namespace {

DmdOptParam request_param(DmdOpt type) {
    switch (type) {
        case MSG_DMDOPT_LVUP: return DmdOptLvUp{};
        case MSG_DMDOPT_LVDOWN: return DmdOptLvDwn{};
        case MSG_DMDOPT_QAUP: return DmdOptQaUp{};
        case MSG_DMDOPT_QADOWN: return DmdOptQaDwn{};
        case MSG_DMDOPT_QAAUTO: return DmdOptQaAuto{};
    }
    return {};
}

DmdOptParam result_param(DmdUpdate type) {
    switch (type) {
        case UPDATE_DMD_LVUP: return DmdOptLvUp{};
        case UPDATE_DMD_LVDOWN: return DmdOptLvDwn{};
        case UPDATE_DMD_QAUP: return DmdOptQaUp{};
        case UPDATE_DMD_QADOWN: return DmdOptQaDwn{};
        case UPDATE_DMD_QAAUTO: return DmdOptQaAuto{};
        case UPDATE_DMD_GET:
        case UPDATE_DMD_EQUIPHERO:
        case UPDATE_DMD_UNEQUIPHERO:
        case UPDATE_DMD_UNEQUIPRESET: return {};
    }
    log_line("Param_1210", {{"Type", type}}, "[lostCreater]");
    return {};
}

CSDmdEqip::Arg wear_arg(DmdHeroOpt type) {
    switch (type) {
        case MSG_HERO_DMDOPT_EQUIP: return DmdHOptEquip{};
        case MSG_HERO_DMDOPT_UNEQUIP: return DmdHOptUnEqp{};
        case MSG_HERO_DMDOPT_EQUIPREPLACE: return DmdHOptReplace{};
    }
    return {};
}

/// A request without one ends after its head.
bool has_argument(Stream& s, const auto& argument) { return s.reading() || argument.index() != 0; }

}  // namespace

void CSDmdOpt::stream(Stream& s) {
    s(mOptType, mDmdID, mDbID);
    if (has_argument(s, mParam)) s.body(mParam, request_param(mOptType));
}

void SCDmdOpt::stream(Stream& s) {
    s(mCodes, mTypes, mDmdID, mDbID);
    s.body(mParam, result_param(mTypes));
}

void CSDmdEqip::stream(Stream& s) {
    s(mHeroDb, mOptfor);
    if (has_argument(s, mOptArg)) s.body(mOptArg, wear_arg(mOptfor));
}

void add_gem_messages(MessageCatalogue& all) {
    all.add_questions<CSDmdREQ>();
    all.add<SCDmdREQ, SCRefDmd, CSDmdOpt, SCDmdOpt, CSDmdEqip, SCDmdEqip>();
}
