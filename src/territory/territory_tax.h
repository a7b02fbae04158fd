#pragma once

#include <optional>
#include <vector>

#include "base/owner.h"
#include "protocol/territory_tax.h"

/// Taxes gather in the player's cities and mines while time passes. The map counts on from what the server says and
/// shows a flag over whatever is worth a visit; this remembers it while the map is closed.
struct QvLordTax {
    /// From this many seconds on taxes are shown, and how.
    struct Threshold {
        double time = 0;
        double res = 0;
    };

    double mCityTaxTime = 0, mMineTaxTime = 0;  // seconds since they were collected
    double mSendTaxMsgTime = 0;
    bool canSendTaxMsg = true;
    bool mCityUpdate = true;  // the cities' flags are to be looked at when the next threshold is passed
    std::vector<Threshold> mTaxStateTime;
    std::optional<JxGetTaxOneKeyMsgAck> mObjMsg;  // what was collected, until the map has shown it

    QvLordTax();  // reads the thresholds
};

inline QvLordTax& get_lord_tax() { return session().get<QvLordTax>(); }

void hear_tax_messages(class QvMsgNode& world);
