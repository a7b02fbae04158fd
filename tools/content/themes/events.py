"""The events that come round: patrol, goddess, turntables, tarot, week cards and gifts, and those at the hall's top."""

GOLD, GEMS, VOUCHER, TRAINING, DUST, BRICK, WHETSTONE = 100001, 100002, 100030, 102001, 102002, 102005, 111002
SCROLL, HIGH_SCROLL, RACE_SCROLL, WISH, RELIC, SOUL_KEY = 103001, 103002, 103004, 103008, 106001, 102012
PURPLE_BOX, ORANGE_BOX, RED_BOX, HERO_BOX, FLAG_BOX, RUNE_BOX = 263105, 263207, 263309, 242001, 242002, 242006
TOKEN, MEDAL, COIN, COPPER_KEY, GOLD_KEY, CRYSTAL, FRAGMENT = 102100, 102101, 108014, 108021, 108022, 108023, 108024
PATROL, MATERIAL_WHEEL, GEM_WHEEL, CHEST, CARDS, GODDESS = 21700, 52600, 52700, 52800, 52900, 53200
TITLES, DAYS = 12, range(1, 8)
FOR_GEMS, FOR_MONEY = 1, 2


def table(build, name, key):
    return build.table(f"tables/activity/Config_{name}.csv", key=key)


def add_gifts(build, rows, system, column, gifts):
    """Gifts are (id, name, diamonds, limit, daily, rewards). One without a name is a product, with its name and price."""
    products = {product["id"]: product for product in build.source("products")}
    for gift, name, gems, limit, daily, rewards in gifts:
        sale = dict(RefreshName=name, GiftType=FOR_GEMS, GiftPara=gems)
        if not name:
            sale = dict(RefreshName=products[gift]["name"], GiftType=FOR_MONEY, GiftPara=products[gift]["price"])
        rows.put(gift, OperateID=system, PurchaseLimit=limit, RefreshTime=int(daily), **sale, **{column: rewards})


def add_patrol(build):
    build.table("tables/Config_Patrol.csv", key="OperateID").put(
        PATROL, ConsumeID=TOKEN, ConsumeNum=1, ActivityNum=[(102, 1), (104, 2), (105, 3)], ExchangePoolID=PATROL
    )
    pools = build.table("tables/Config_PatrolReward.csv", key="Index")
    for title in range(1, TITLES + 1):
        finds = [(GOLD, 2000 * title, 2600), (TRAINING, 300 * title, 2400), (DUST, 4 + title, 1400), (BRICK, 2 + title, 1200),
                 (WHETSTONE, 2, 900), (GEMS, 30, 700), (SCROLL, 1, 500), (RELIC, 10, 200), (HIGH_SCROLL, 1, 85), (HERO_BOX, 1, 15)]  # fmt: skip
        for place, (item, count, chance) in enumerate(finds, 1):
            pools.put(title * 100 + place, TitleLevel=title, RewardID=item, RewardNum=count, Probability=chance)

    add_gifts(build, build.table("tables/Config_PatrolGift.csv", key="GiftId"), PATROL, "RewardID", [
        (217001, "今日的散步", 0, 1, True, [(TOKEN, 1), (GOLD, 5000)]),
        (217002, "多走几条街", 300, 3, True, [(TOKEN, 5)]),
        (217003, "", 0, 1, True, [(TOKEN, 5), (GEMS, 60)]),
        (217004, "", 0, 3, False, [(TOKEN, 20), (GEMS, 300), (MEDAL, 5)]),
        (217005, "", 0, 0, False, [(TOKEN, 60), (GEMS, 980), (MEDAL, 20)]),
    ])  # fmt: skip

    treasury = build.table("tables/Config_ExchangePool.csv", key=("PoolNumber", "SerialNumber"))
    goods = [(HIGH_SCROLL, 1, 10, 5), (HERO_BOX, 1, 30, 3), (ORANGE_BOX, 1, 80, 1), (SOUL_KEY, 1, 40, 2),
             (WISH, 1, 15, 5), (RELIC, 20, 10, 10), (DUST, 50, 5, 20), (GOLD, 50000, 2, 50)]  # fmt: skip
    for place, (item, count, price, stock) in enumerate(goods, 1):
        treasury.put((PATROL, place), RewardKind=2, RewardID=item, RewardNum=count, ExID=MEDAL, ExNum=price, Limit=stock)

    offers = build.table("tables/Config_PatrolRecharge.csv", key="SerialNum")
    offers.put(1, RechargeCount=0, RewardId=[(TOKEN, 1), (GEMS, 20)])
    for place, (yuan, tokens, box) in enumerate([(6, 3, SCROLL), (30, 8, HIGH_SCROLL), (98, 20, PURPLE_BOX), (328, 50, HERO_BOX), (648, 100, ORANGE_BOX)], 2):  # fmt: skip
        offers.put(place, RechargeCount=yuan, RewardId=[(TOKEN, tokens), (box, 1), (GOLD, tokens * 5000)])


def add_goddess(build):
    prizes = [(1, RED_BOX, 1, 10), (1, ORANGE_BOX, 1, 60), (1, HERO_BOX, 2, 130), (2, HIGH_SCROLL, 1, 400), (2, WISH, 1, 300),
              (2, GEMS, 100, 800), (2, RELIC, 20, 800), (3, DUST, 20, 1500), (3, BRICK, 10, 1500), (3, SCROLL, 1, 1000),
              (4, TRAINING, 2000, 1700), (4, GOLD, 20000, 1800)]  # fmt: skip
    for place, (grade, item, count, chance) in enumerate(prizes, 1):
        table(build, "GoddessLottery", "RewardId").put(place, Grade=grade, ItemID=item, ItemNum=count, ProbaLottery=chance)
    milestones = [(10, SCROLL, 5), (30, HIGH_SCROLL, 3), (60, HERO_BOX, 2), (100, ORANGE_BOX, 1), (200, RED_BOX, 1)]
    for step, (blessings, item, count) in enumerate(milestones, 1):
        table(build, "Goddesstask", "index").put(step, LotteryNum=blessings, ItemID=item, ItemNum=count)
    add_gifts(build, table(build, "GoddessGift", "GiftId"), GODDESS, "Reward", [
        (532001, "女神的问候", 0, 1, True, [(COIN, 1)]),
        (532002, "一捧祝福币", 500, 2, True, [(COIN, 5)]),
        (532003, "一枚祝福币", 120, 0, False, [(COIN, 1)]),
        (532004, "", 0, 3, False, [(COIN, 10), (GEMS, 300)]),
        (532005, "", 0, 5, False, [(COIN, 30), (GEMS, 980), (HIGH_SCROLL, 2)]),
    ])  # fmt: skip


def add_turntables(build):
    """Eight prizes inside, then the gate, then twelve outside with the grand prize first."""
    materials = [(GOLD, 20000), (TRAINING, 2000), (DUST, 10), (BRICK, 10), (WHETSTONE, 3), (SCROLL, 1), (RELIC, 5), (109006, 20),
                 (RED_BOX, 1), (DUST, 60), (HIGH_SCROLL, 1), (GOLD, 150000), (RUNE_BOX, 5), (RELIC, 30), (PURPLE_BOX, 1),
                 (TRAINING, 15000), (FLAG_BOX, 3), (BRICK, 60), (HERO_BOX, 1), (111003, 2)]  # fmt: skip
    gems = [(GEMS, count) for count in (30, 80, 50, 100, 40, 88, 60, 128, 8888, 288, 500, 368, 688, 300, 1288, 328, 588, 400, 888, 488)]
    for first, wheel, key, word, price, prizes in ((0, MATERIAL_WHEEL, COPPER_KEY, "铜", 60, materials), (21, GEM_WHEEL, GOLD_KEY, "金", 300, gems)):  # fmt: skip
        table(build, "LuckyTurntable", "OperateID").put(wheel, ConsumeID=key, ConsumeNum=1)
        for slot, prize in zip([*range(1, 9), *range(10, 22)], prizes):
            inner, grand = slot < 9, slot == 10
            table(build, "LuckyReward", "Index").put(
                first + slot, OperateID=wheel, Type=1 if inner else 2, Specialmark=2 if grand else 0, Reward=[prize],
                Probability=100 if inner else 3 if grand else 20,
            )  # fmt: skip
        add_gifts(build, table(build, "LuckyGift", "GiftId"), wheel, "RewardID", [
            (wheel * 10 + 1, f"一把{word}钥", price, 3, True, [(key, 1)]),
            (wheel * 10 + 2, f"五把{word}钥", price * 5, 2, False, [(key, 5), (GOLD, 20000)]),
            (wheel * 10 + 3, "", 0, 1, True, [(key, 5), (GEMS, 120)]),
            (wheel * 10 + 4, "", 0, 0, False, [(key, 20), (GEMS, 680)]),
        ])  # fmt: skip


def add_tarot(build):
    boards = [
        [(HERO_BOX, 2), (HIGH_SCROLL, 2), (GEMS, 200), (DUST, 40), (GOLD, 80000), (TRAINING, 8000), (BRICK, 30), (SCROLL, 3), (RELIC, 20), (WHETSTONE, 8)],
        [(ORANGE_BOX, 1), (WISH, 2), (RACE_SCROLL, 1), (RUNE_BOX, 5), (GEMS, 300), (GOLD, 120000), (FLAG_BOX, 3), (DUST, 60), (TRAINING, 12000), (SOUL_KEY, 1)],
    ]  # fmt: skip
    for board, prizes in enumerate(boards, 1):
        for place, prize in enumerate(prizes, 1):
            table(build, "TarotLottery", "RewardId").put(
                board * 100 + place, JoinPool=board, Position=place, Reward=[prize], ProbaLottery=20 if place == 1 else 100
            )
    deeds = [(15, 3, "在酒馆招募{}次"), (21, 1, "快速挂机{}次"), (12, 5, "提升英雄等级{}次"), (24, 2, "在商店购买{}次"),
             (1, 3, "挑战主线关卡{}次"), (16, 2, "参加竞技场{}次"), (14, 3, "赠送友情点{}次")]  # fmt: skip
    for day in DAYS:
        tasks = [(0, 1, "来占卜屋坐一坐")] + [deeds[(day - 1 + step) % len(deeds)] for step in range(3)]
        for place, (kind, target, text) in enumerate(tasks, 1):
            table(build, "TarotTask", "TaskID").put(
                day * 10 + place, UnlockDay=day, TaskType=kind, TaskValue=target, Text=text.format(target),
                Reward=[(CRYSTAL, 5), (GOLD, 5000 * place)],
            )  # fmt: skip
        table(build, "TarotGift", "GiftID").put(
            531000 + day, UnlockDay=day, PayValue=280, LimitsPur=3, Text="占卜师的存货", Reward=[(CRYSTAL, 20)]
        )


def add_week_cards(build):
    """Three periods of each card. The festival's is a period of the first one."""
    cards = [(1, (1, 2, 3), 529001, HIGH_SCROLL, 2), (2, (1, 2, 3), 529002, GEMS, 200), (3, (1, 2, 3), 529003, WISH, 3), (1, (51,), 190010, FRAGMENT, 10)]  # fmt: skip
    everybodys = [(GOLD, 20000), (TRAINING, 2000), (DUST, 10), (GEMS, 30), (BRICK, 10), (WHETSTONE, 3), (SCROLL, 2)]
    rows = table(build, "WeeklyCard", "Index")
    for kind, periods, product, item, count in cards:
        for period in periods:
            for day in DAYS:
                free = everybodys[(day + period + kind - 3) % 7]
                rows.put(
                    len(rows.rows) + 1, Type=kind, CardID=product, SystemID=CARDS, Periods=period, Days=day, GeneralReward=[free],
                    AdvancedReward=[(item, count * (2 if day == 7 else 1)), (HERO_BOX, 1) if day == 7 else (GOLD, 50000)],
                )  # fmt: skip


def add_offers(build):
    gifts = [(GEMS, 100), (SCROLL, 5), (TOKEN, 5), (DUST, 50), (COIN, 3), (HIGH_SCROLL, 2), (HERO_BOX, 2)]
    for day, gift in zip(DAYS, gifts):
        table(build, "GoodGift", "RewardId").put(day, SignInDays=day, Reward=[gift])
    for week, pictures in enumerate((3, 1, 4, 2), 1):
        table(build, "ChaosHero", "PriceId").put(108000 + week, Phase=week, Reward=[(310600 + week, 60), (GEMS, 6480)], Icon=pictures)  # fmt: skip
    systems = build.table("tables/Config_System.csv", key="SystemID")
    systems.fill(CARDS, OpenCdt=11, OpenPara=1)  # from the server's first day
    systems.fill(CHEST, ShowCdt=12, ShowPara=13)  # its button comes long before it can be taken


def add_star_plan(build):
    groups = {
        "征战": [(1, 30000, "挑战主线关卡{}次", (3, 10, 30)), (21, 30300, "快速挂机{}次", (2, 7))],
        "养成": [(12, 40000, "提升英雄等级{}次", (5, 20, 60)), (13, 40000, "英雄升品{}次", (2, 6))],
        "市井": [(15, 10300, "在酒馆招募{}次", (5, 20, 50)), (24, 10201, "在商店购买{}次", (3, 10))],
    }
    prizes = [(SCROLL, 2), (HIGH_SCROLL, 1), (HERO_BOX, 1)]
    for plan, (name, lines) in enumerate(groups.items(), 1):
        table(build, "Plan15starTag", "PlanID").put(plan, PlanType=1, Name=name)
        for line, (kind, system, text, targets) in enumerate(lines, 1):
            for level, target in enumerate(targets, 1):
                table(build, "Plan15starM", "MissionID").put(
                    plan * 100 + line * 10 + level, PlanID=plan, MissionType=kind, SysGoto=system, MissionLv=level, MissionPara=target,
                    MissionDesc=text.format(target), MissionRwd=[prizes[level - 1], (DUST, 20 * level), (GOLD, 20000 * level)],
                )  # fmt: skip
    for place, prize in enumerate([(GEMS, 200), (HIGH_SCROLL, 3), (WISH, 5), (ORANGE_BOX, 1), (RED_BOX, 1)], 1):
        table(build, "Plan15starBox", ("Kind", "Needed")).put((1, 30 * place), Reward=[prize])


def add_spending(build):
    """What is counted for a week, another thing each."""
    gems = [(500, SCROLL, 5), (1500, HIGH_SCROLL, 2), (3000, PURPLE_BOX, 1), (6000, HERO_BOX, 2), (12000, ORANGE_BOX, 1), (30000, RED_BOX, 1)]  # fmt: skip
    draws = [(5, SCROLL, 5), (10, HIGH_SCROLL, 2), (20, PURPLE_BOX, 1), (40, HERO_BOX, 2), (80, ORANGE_BOX, 1), (150, RED_BOX, 1)]
    lines = [("本周花掉的每一颗钻石都算数", "累计消耗{0xFFC93C%d}钻石", gems, 1),
             ("本周每一次心愿招募都算数", "累计心愿招募{0xFFC93C%d}次", draws, 200),
             ("本周每一次许愿都算数", "累计许愿{0xFFC93C%d}次", draws, 200)]  # fmt: skip
    for kind, (line, tier, steps, worth) in enumerate(lines, 1):
        table(build, "RankUseWords", "Kind").put(kind, Line=line, Tier=tier)
        for needed, item, count in steps:
            gold = needed * worth * 50
            table(build, "RankUse", ("Kind", "Needed")).put((kind, needed), Reward=[(item, count), (DUST, gold // 2500), (GOLD, gold)])


def add_festival(build):
    names = {product["id"]: product["name"] for product in build.source("products")}
    goods = [(190001, "", 0, 1, [(GEMS, 60), (FRAGMENT, 5)]), (190002, "", 0, 1, [(HIGH_SCROLL, 1), (FRAGMENT, 5)]),
             (190003, "", 0, 3, [(GOLD, 100000), (FRAGMENT, 2)]), (190004, "", 0, 1, [(WISH, 1), (FRAGMENT, 5)]),
             (190005, "", 0, 3, [(TRAINING, 5000), (FRAGMENT, 2)]),
             (191001, "摊主的招牌货", 200, 2, [(HIGH_SCROLL, 1), (FRAGMENT, 2)]), (191002, "一车星尘", 300, 5, [(DUST, 100)]),
             (191003, "灯会的彩头", 680, 2, [(WISH, 3), (FRAGMENT, 5)]), (191004, "说书人的匣子", 880, 2, [(RELIC, 60), (FRAGMENT, 5)]),
             (191005, "花车上的礼物", 1280, 1, [(HERO_BOX, 3), (FRAGMENT, 5)]),
             (191006, "压轴的箱子", 2880, 1, [(ORANGE_BOX, 1), (FRAGMENT, 10)])]  # fmt: skip
    for gift, name, gems, limit, rewards in goods:
        table(build, "FestivalShop", "GiftId").put(gift, Shop=2 if name else 1, Name=name or names[gift], Price=gems, Limit=limit, Reward=rewards)  # fmt: skip
    table(build, "FestivalVoucher", "Opt").put(1, Cost=(FRAGMENT, 10), Reward=[(VOUCHER, 6)])
    table(build, "FestivalVoucher", "Opt").put(2, Cost=(FRAGMENT, 1), Reward=[(GEMS, 5)])


def make(build):
    for add in (add_patrol, add_goddess, add_turntables, add_tarot, add_week_cards, add_offers, add_star_plan, add_spending, add_festival):  # fmt: skip
        add(build)
