#pragma once

void add_territory_reds();
