#pragma once

void add_tavern_reds();
