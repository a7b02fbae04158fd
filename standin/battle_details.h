#pragma once

#include <map>
#include <memory>
#include <mutex>
#include <string>

struct Account;

/// Who did what in a duel, as text by the battle's number. Clients leave theirs with the web service, which works
/// beside the main thread; the game server adds those that it plays itself.
class BattleDetails {
public:
    void keep(const std::string& battle, std::string detail);
    std::string find(const std::string& battle) const;  // "": unknown

private:
    mutable std::mutex mutex_;
    std::map<std::string, std::string> details_;
};
std::shared_ptr<BattleDetails> battle_details_of(const Account& account);
