#pragma once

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
    std::vector<JxGetTaxOneKeyMsgAck> mObjMsg;  // what was collected or found, until the map has shown it

    QvLordTax();  // reads the thresholds

    /// Whether a flag stands over what has gathered for so long.
    bool is_due(double seconds) const;

    struct Sources {
        bool cities = false, miners = false;  // the player has some that work for him
    };
    enum class Due { Nothing, CityFlags, MineCheck };
    /// The clocks go on. The cities' flags are raised once; what the mines hold only the server knows, and it is asked
    /// now and then.
    Due count_on(double dt, Sources sources);
};

inline QvLordTax& get_lord_tax() { return session().get<QvLordTax>(); }

/// Nothing is sent while the map still has to show the answer before: there can't be anything new.
void send_get_tax_msg(TaxType type);
void hear_tax_messages(class QvMsgNode& world);
