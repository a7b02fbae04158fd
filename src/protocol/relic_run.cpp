#include "protocol/relic_run.h"

void add_relic_run_messages(MessageCatalogue& all) {
    all.add_questions<QvYJCSInit>();
    all.add<QvYJSCInit, QvYJSCReset, QvYJCSCrdPol, QvYJSCCrdPol, QvYJCSSubCrd, QvYJSCCrdSub, QvYJCSHelpCrd,
            QvYJSCHelpCrd, QvYJCSFieldOP, QvYJSCFieldOP, QvYJCSSaveField, QvYJCSJump, QvYJSCJump, QvYJSCCrdSelPol,
            QvYJCSSelCard, QvYJSCCardSel, QvYJCSBuyTicket, QvYJSCBuyTicket, QvYJCSCardOut, QvYJSCCardOut>();
}
