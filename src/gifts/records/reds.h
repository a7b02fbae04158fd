#pragma once

void add_gift_shop_reds();
