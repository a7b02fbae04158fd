#pragma once

void add_purchase_reds();
