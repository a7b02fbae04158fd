#pragma once

/// Whether handlers hear right now of a message that answers no request.
bool is_telling_news();
