#include "standin/battle_details.h"

#include "standin/account.h"

namespace {

struct AccountsDetails {
    std::shared_ptr<BattleDetails> details = std::make_shared<BattleDetails>();
};

}  // namespace

void BattleDetails::keep(const std::string& battle, std::string detail) {
    const std::scoped_lock lock(mutex_);
    details_[battle] = std::move(detail);
}

std::string BattleDetails::find(const std::string& battle) const {
    const std::scoped_lock lock(mutex_);
    const auto found = details_.find(battle);
    return found == details_.end() ? "" : found->second;
}

std::shared_ptr<BattleDetails> battle_details_of(const Account& account) {
    return account.of<AccountsDetails>().details;
}
