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

bool MessageCatalogue::is_question(int id, std::string_view body) const {
    const MessageType* type = find(id);
    if (!type || !type->asks) return is_question(id);
    const std::shared_ptr<void> message = type->make();
    Stream stream = Stream::reader(body);
    type->stream(message.get(), stream);
    return type->asks(message.get());
}
