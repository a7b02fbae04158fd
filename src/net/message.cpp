#include "net/message.h"

#include <algorithm>

#include "base/log.h"

void MessageCatalogue::add(const MessageType& type) {
    const auto place = std::ranges::lower_bound(types_, type.id, {}, &MessageType::id);
    if (place != types_.end() && (*place)->id == type.id) {
        if (*place != &type) log_line("MessageCatalogue", {{"MsgID", type.id}, {"name", type.name}}, "idTaken");
        return;
    }
    types_.insert(place, &type);
}

const MessageType* MessageCatalogue::find(int id) const {
    const auto place = std::ranges::lower_bound(types_, id, {}, &MessageType::id);
    return place != types_.end() && (*place)->id == id ? *place : nullptr;
}
