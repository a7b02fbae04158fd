#include "base/event.h"

#include "base/owner.h"

EventBus& events() { return session().get<EventBus>(); }
