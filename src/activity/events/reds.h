#pragma once

void add_event_reds();
