#pragma once

/// The events that come round: patrol, week cards, goddess, good gift, turntables, tarot, chaos hero and the chest of
/// the opening. All open by the hub, a week card with its type as the page.
///
/// Their records lie here and hear the server with or without a window. The windows are in the folders below.
void add_events();
