#include "standin/commands.h"

#include "protocol/bag.h"
#include "standin/server.h"

namespace {

struct Commands {
    std::map<int32_t, std::vector<std::function<void(const CommandArguments&)>>> obeyed;
};

}  // namespace

void on_command(StandIn& servers, int32_t command, std::function<void(const CommandArguments&)> obey) {
    servers.part<Commands>().obeyed[command].push_back(std::move(obey));
}

void answer_commands(StandIn& servers) {
    servers.on([&](const JexGMMsg& wish) {
        for (const auto& obey : servers.part<Commands>().obeyed[wish.mEntityType]) obey({wish.mParas});
    });
}
