#pragma once

#include "relic_run/model/check.h"

QvYJCheck& create_yj_check();
const QvYJCheck* get_yj_check();  // none before the server has told

void add_relic_run_reds();
void dispatcher_yj_red_evn();
