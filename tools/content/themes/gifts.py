"""The gift shop: rewards for paying, plans that pay for long, and offers that come and go."""

from themes.units import add_look

GOLD, GEMS, EXPERIENCE, DUST, BRICKS, RELICS = 100001, 100002, 102001, 102002, 102005, 106001
SCROLL, FINE_SCROLL, RACE_SCROLL, WISH = 103001, 103002, 103004, 103008
STONE, FINE_STONE, PURPLE_GEAR, ORANGE_GEAR, RED_GEAR, ANY_HERO = 111002, 111003, 263105, 263207, 263309, 242001
FRAGMENT_OF = 300000  # + hero
PROGRESS = {"stage": 1, "level": 2}
FUND, INVESTMENTS, TEN_PULL, BLIND_BOX = 120101, (120201, 120202), 120301, 120401
SELECTION_SYSTEM, SELECTION_ENDS, BY_SERVER_DAY = 70200, 8, 11
FIGURES = {1104: 10107, 1105: 10203, 1110: 10504, 1601: 10505}  # look: hero

PAGES = [(70601, 1, 604501, "每日"), (70600, 2, 604502, "每周"), (70600, 3, 604503, "每月"), (70600, 6, 604506, "材料")]
PICKED_HEROES = (10106, 10107, 10205, 10305, 10306, 10407, 10504, 10505)
PICKED_FRAGMENTS = {101502: 1, 101503: 2, 101504: 4}  # by pack
BOX_STARS = (10106, 10205, 10305, 10504)  # each box's first card
LEVEL_GIFTS = (5, 10, 15, 20, 25, 30, 40, 50, 60, 70, 80, 100)
ONLINE = [(60, GOLD, 10000), (300, EXPERIENCE, 3000), (600, SCROLL, 2), (1200, GEMS, 100), (1800, DUST, 50), (3600, FINE_SCROLL, 1)]  # fmt: skip


def gift_table(build, name, key=None):
    return build.table(f"tables/gift/Config_{name}.csv", key=key)


def gifts_worth(yuan, turn=0):
    """What a top-up of so much is thanked with; `turn` varies the material."""
    material, count = [(EXPERIENCE, 400), (DUST, 3), (BRICKS, 1), (RELICS, 1)][turn % 4]
    prize = (SCROLL, 1 + yuan // 6) if yuan < 60 else (FINE_SCROLL, yuan // 40 + 1)
    rare = [(RED_GEAR, 1)] if yuan >= 1000 else [(ORANGE_GEAR, 1)] if yuan >= 300 else []
    return rare + [prize, (material, count * yuan), (GOLD, 2000 * yuan)]


def add_top_ups(build):
    daily = gift_table(build, "DailyRecharge", "SerialNum")
    for first, (low, high), more in ((1, (0, 39), 1), (11, (40, 999), 2)):
        bracket = dict(ReceiveCdt=PROGRESS["level"], ReceiveLV1=low, ReceiveLV2=high)
        daily.put(first, RewardId=[(GEMS, 10), (GOLD, 5000 * more)], RechargeCount=0, **bracket)
        for tier, yuan in enumerate((6, 30, 98), 1):
            daily.put(first + tier, RewardId=[(GEMS, yuan * 5)] + gifts_worth(yuan, more), RechargeCount=yuan, **bracket)
    for tier, yuan in enumerate((12, 68, 128, 328, 648)):  # without a bracket: the day's cumulative pay
        daily.put(101 + tier, RewardId=gifts_worth(yuan, tier), RechargeCount=yuan)
    for yuan in (6, 30, 98, 198, 328, 648):
        gift_table(build, "PayRebate", "RechargeCount").put(yuan, Rebate=yuan * 2)

    days = gift_table(build, "Recharge", ("LoopNum", "SerialNum"))
    days.put((0, 0), RewardId=[(GEMS, 20)])
    for stage in (1, 2, 3):
        for day in range(1, 8):
            feast = [(ANY_HERO, 10 * stage + 20)] if day == 7 else []
            days.put((stage, day), RewardId=feast + [(GEMS, 50 * day)] + gifts_worth(6 * day * stage, day)[:2])
        for tier, yuan in enumerate((6, 30, 98, 198, 328, 648, 1000, 2000), 1):
            gift_table(build, "RechargeCarnival", ("LoopNum", "SerialNum")).put(
                (stage, tier), RewardId=gifts_worth(yuan, stage + tier), RechargeCount=yuan
            )


def add_plans(build):
    milestones = [("stage", 5), ("level", 15), ("stage", 30), ("level", 35), ("stage", 60), ("level", 55)]
    milestones += [("stage", 100), ("level", 70), ("stage", 150), ("level", 90)]
    for serial, (by, target) in enumerate(milestones, 1):
        gift_table(build, "Fund", "SerialNum").put(
            serial, SystemID=FUND, RewardId=[(GEMS, 400 + 100 * serial), (FINE_SCROLL, 1 + serial // 4)],
            ReceiveCdt=PROGRESS[by], ReceivePara=target,
        )  # fmt: skip
    week = [(GEMS, 300), (SCROLL, 3), (EXPERIENCE, 20000), (DUST, 80), (FINE_SCROLL, 2)]
    for plan, product in enumerate(INVESTMENTS, 1):
        for stage in (1, 2):
            for day in range(1, 31):
                item, count = week[(day - 1) % len(week)]
                count *= 2 * plan - 1
                if day % 15 == 0:
                    item, count = (PURPLE_GEAR, ORANGE_GEAR, RED_GEAR)[plan + day // 30 - 1], stage
                gift_table(build, "Investment").add(Chart=product, InvestmentType=plan, Stage=stage, TheDay=day, RewardId=item, RewardNum=count)  # fmt: skip
    privileges = gift_table(build, "PrivilegeGift", "GiftId")
    privileges.put(260001, Duration=30, GetImmed=[(GEMS, 680), (FINE_SCROLL, 3)], GetDaily=[(GEMS, 60), (EXPERIENCE, 8000), (DUST, 20)])  # fmt: skip
    privileges.put(260002, Duration=0, GetImmed=[(GEMS, 1280), (ORANGE_GEAR, 1), (FINE_SCROLL, 5)], GetDaily=[(GEMS, 80), (SCROLL, 1)])  # fmt: skip
    privileges.put(260010, Duration=0, GetImmed=[(GEMS, 1980), (ANY_HERO, 30), (WISH, 5)], GetDaily=[(GEMS, 100), (GOLD, 50000), (STONE, 3)])  # fmt: skip


def add_free_gifts(build):
    for level in LEVEL_GIFTS:
        scrolls = (FINE_SCROLL, level // 20) if level % 20 == 0 else (SCROLL, 1 + level // 10)
        rewards = [(GEMS, level * 5), scrolls, (GOLD, level * 2000)]
        gift_table(build, "LevelGift").add(LevelNum=level, RewardId=rewards, Explain=f"城主达到{level}级")
    for serial, (seconds, item, count) in enumerate(ONLINE, 1):
        gift_table(build, "OnlineRewards", "SerialNum").put(serial, RewardId=item, RewardNum=count, OnlineTime=seconds)


def add_offers(build):
    products = {product["id"]: product for product in build.source("products")}
    for row in build.source("offers"):
        groups = [row[f"reward{group}"] for group in (1, 2, 3, 4) if row[f"reward{group}"]]
        if row["offer"] == "limited":
            gift_table(build, "RewardTime", "GiftId").put(
                row["id"], GiftOpenCondition=PROGRESS[row["by"]], OpenPara=row["from"], Copywriting=row["text"],
                PurchaseLimit=row["limit"], AppearTime=row["hours"] * 3600,
                **{f"GiftReward{place}": group for place, group in enumerate(groups, 1)},
            )  # fmt: skip
        elif row["offer"] == "selection":
            gift_table(build, "Selected", "ContrastNum").put(row["id"], Time=row["limit"], RewardId=groups)
        else:
            gift_table(build, "DaydayBuy", "ContrastNum").put(
                row["id"], CreateTime=row["day"], ShowCdt=max(row["from"] - 30, 0), BuyCdt=row["from"], Time=row["limit"],
                RewardId=groups, Price=products[row["id"]]["price"], GiftName=products[row["id"]]["name"],
            )  # fmt: skip


def add_boxes(build):
    plain = [hero["id"] for hero in build.source("heroes") if hero["rank"] == 9]
    good = [hero["id"] for hero in build.source("heroes") if hero["rank"] == 12]
    boxes = {
        f"RewardID{box + 1}": [(star, 4)] + [(hero, 4) for hero in good[box::4][:2]] + [(hero, 3) for hero in (plain[box:] + plain)[::2][:7]]
        for box, star in enumerate(BOX_STARS)
    }  # fmt: skip
    gift_table(build, "Optional", "ChartID").put(TEN_PULL, OriginalPrice=810, FreeReceiveCdt=PROGRESS["stage"], FreeReceivePara=20, **boxes)  # fmt: skip

    special = [(ORANGE_GEAR, 1, 1), (ANY_HERO, 10, 3), (WISH, 3, 4)]
    usual = [(GEMS, 300, 5), (SCROLL, 5, 5), (FINE_SCROLL, 2, 3), (DUST, 120, 5), (BRICKS, 40, 5), (STONE, 12, 4), (GOLD, 150000, 5)]  # fmt: skip
    for kind, pool in enumerate((special, usual), 1):
        for item, count, weight in pool:
            gift_table(build, "BlindBox").add(SerialNum=BLIND_BOX, LV1=1, LV2=999, PropPool=item, PropNum=count, PropType=kind, Proportion=weight, RefreshTime=86400)  # fmt: skip


def add_pages(build):
    for system, page, dot, title in PAGES:
        build.table("tables/shopPage/page_limit_packge.csv").add(SysId=system, Type=page, RedId=dot, Title=title, Show=f"libao/title_page{page}.png")  # fmt: skip
    picks = gift_table(build, "OptionalHero", "Index")
    for hero in PICKED_HEROES:
        for pack, count in PICKED_FRAGMENTS.items():
            picks.put(len(picks.rows) + 1, UnitID=hero, GiftId=pack, ItemID1=FRAGMENT_OF + hero, ItemNum1=count)


def make(build):
    for add in (add_top_ups, add_plans, add_free_gifts, add_offers, add_boxes, add_pages):
        add(build)
    for look, hero in FIGURES.items():
        add_look(build, look, f"hero_{hero}")


def finish(build):
    build.table("tables/Config_System.csv").put(SELECTION_SYSTEM, CloseCdt=BY_SERVER_DAY, ClosePara=SELECTION_ENDS)
