"""Welfare, the opening celebration's three periods, the treasure hunt, the exchanges and the desert maze."""

GOLD, GEMS, EXPERIENCE, DUST, STRING, BRICK = 100001, 100002, 102001, 102002, 102003, 102005
SCROLL, HIGH_SCROLL, RACE_SCROLL, WISH, WHETSTONE = 103001, 103002, 103004, 103008, 111002
FRAGMENT_BOX, GEAR_BOXES, FRAGMENTS = 242001, (263105, 263207, 263309), 300000
KEY, OLD_COIN, BADGE, MASKS = 108006, 108007, 108008, (108011, 108012, 108013)
HUNT, MAZE, EXCHANGE, HUNT_POOL, TENTH_POOL = 52200, 52300, 52400, 52201, 52210
HERO, ITEM = 1, 2  # kinds in pools

# What a task of each type asks for.
DEMANDS = {
    1: "挑战主线{}次", 2: "每日签到{}天", 3: "领取挂机奖励{}次", 5: "完成每日试炼{}次", 10: "挑战天空之城{}次",
    12: "英雄升级{}次", 14: "赠送友情点{}次", 15: "酒馆招募{}次", 16: "竞技场战斗{}次", 19: "弓手升级{}次",
    21: "快速挂机{}次", 22: "完成悬赏{}次", 24: "商店购物{}次", 30: "分解英雄{}名", 31: "完成每日挑战{}次",
    33: "酒馆许愿{}次", 37: "去招募{}次",
}  # fmt: skip


def add_sign_in(build):
    week = [(GOLD, 20000), (EXPERIENCE, 3000), (GEMS, 50), (DUST, 20), (SCROLL, 2), (BADGE, 10)]
    feasts = [(HIGH_SCROLL, 1), (FRAGMENT_BOX, 1), (WISH, 3), (RACE_SCROLL, 1)]
    for month in (1, 2, 3):
        for day in range(1, 31):
            item, count = week[(day + month - 2) % len(week)]
            reward = feasts[day // 7 - 1] if day % 7 == 0 else (item, count + count * (day // 10) // 2)
            build.table("tables/Config_DailyCheck.csv", key="RewardId").put(
                month * 100 + day, MonthsNum=month, Days=day, Reward=[(GEAR_BOXES[month - 1], 1) if day == 30 else reward]
            )


def add_seven_days(build):
    for row in build.source("seven_days"):
        day = row["day"]
        build.table("tables/Config_SthDayGift.csv", key="RewardId").put(day, RequiRes=f"第{day}天", SignInDays=day, Reward=row["reward"])  # fmt: skip
        build.table("tables/activity/Config_7daydesc.csv").add(part1=row["gift"], part2=row["remark"], part3="")


def add_first_recharge(build):
    offers = {
        (502001, 6): [[(5, 10306, 5), (2, GEMS, 60)], [(2, HIGH_SCROLL, 2), (2, GOLD, 50000)], [(2, GEAR_BOXES[0], 1), (2, GEMS, 120)]],
        (502002, 98): [[(5, 10107, 7), (2, GEMS, 980)], [(2, HIGH_SCROLL, 8), (2, DUST, 300)], [(2, GEAR_BOXES[1], 2), (2, RACE_SCROLL, 2)]],
    }  # fmt: skip
    table = build.table("tables/Config_RechargeGift.csv", key="RechargeId")
    for (product, amount), days in offers.items():
        for day, reward in enumerate(days, 1):
            table.put(len(table.rows) + 1, GiftID=product, CumulRechargeAm=amount, Days=day, RewardID=reward)


def add_boost(build):
    """No menu offers it; its dot reads the rows."""
    for gift, (name, price, gems) in enumerate((("见面礼", 0, 30), ("添把柴", 6, 120), ("加把劲", 30, 600)), 504081):
        build.table("tables/activity/Config_GiftGO.csv", key="GiftID").put(
            gift, Round=1, Recharge=price, Value=gems, name=name, RwdID1=GEMS, RwdNum1=gems
        )


def add_bounty(build, period):
    days = [
        [(15, 3), (12, 10), (21, 1), (1, 2)], [(24, 2), (10, 3), (14, 3), (12, 20)], [(16, 3), (15, 10), (19, 2), (21, 3)],
        [(5, 3), (22, 4), (30, 3), (1, 8)], [(31, 3), (33, 1), (24, 8), (15, 20)], [(10, 12), (16, 10), (22, 10), (12, 50)],
        [(1, 20), (15, 40), (21, 10), (14, 20)],
    ]  # fmt: skip
    prizes = [(GOLD, 30000), (GEAR_BOXES[period - 1], 1), (HIGH_SCROLL, 1), (FRAGMENT_BOX, 1), (STRING, 40), (BRICK, 40), (RACE_SCROLL, 1)]  # fmt: skip
    for day, tasks in enumerate(days, 1):
        for place, (kind, times) in enumerate(tasks, 1):
            reward = [(GEMS, 20 + 10 * period), (EXPERIENCE, 1000 * day * period)]
            if place == len(tasks):
                reward = [prizes[day - 1], (MASKS[period - 1], 1), (GEMS, 50)]
            build.table("tables/Config_SthOfferReward.csv", key="TaskId").put(
                period * 1000 + day * 10 + place, CelebrPhase=period, ServiceDays=(period - 1) * 7 + day, TaskType=kind,
                TaskNam=DEMANDS[kind].format(times), TaskPara=times, TaskReward=reward,
            )  # fmt: skip


def add_pyramid(build, period):
    """From the tip downwards: the higher, the rarer."""
    floors = [
        (0.01, [(GEAR_BOXES[period - 1], 4)]),
        (0.045, [(RACE_SCROLL, period), (HIGH_SCROLL, 2 + period)]),
        (0.1, [(FRAGMENT_BOX, period), (GEMS, 200 * period), (WISH, 2 * period)]),
        (0.15, [(GOLD, 50000 * period), (DUST, 100 * period), (EXPERIENCE, 8000 * period), (SCROLL, 3 * period)]),
    ]
    cells = [(chance, prize) for chance, prizes in floors for prize in prizes]
    for cell, (chance, prize) in enumerate(cells, 1):
        build.table("tables/Config_GoldenPy.csv", key="RewardId").put(
            period * 100 + cell, CelebrPhase=period, Position=cell, JoinPool=1, ProbaLottery=chance, Reward=[prize]
        )


def add_novice_packs(build, period):
    packs = [product for product in build.source("products") if product["id"] // 10 == 50460 + period]
    for size, pack in enumerate(packs, 1):
        reward = [(GEMS, pack["price"] * 10), (HIGH_SCROLL, size * size), (MASKS[period - 1], 1), (GOLD, 20000 * size * period)]
        build.table("tables/Config_NovGiftPack.csv", key="GiftId").put(
            pack["id"], GiftNam=pack["name"], CelebrPhase=period, GiftReward=reward, DisplayPrice=pack["price"] * 5,
            PurchaseLimit=2 if size < len(packs) else 1,
        )  # fmt: skip


def add_help(build, period):
    tasks = [(12, 15 * period, (DUST, 100 * period)), (21, 2 + period, (GEMS, 200)), (37, 10, (HIGH_SCROLL, 2))]
    for place, (kind, times, reward) in enumerate(tasks, 1):
        build.table("tables/Config_BoostHero.csv", key="TaskId").put(
            period * 10 + place, CelebrPhase=period, TaskType=kind, TaskNam=DEMANDS[kind].format(times), TaskPara=times,
            TaskReward=[reward], TiaoZID=10300 if kind == 37 else 0,
        )  # fmt: skip


def add_trial(build, period):
    hero = (10505, 10407, 10507)[period - 1]
    build.table("tables/Config_TrialHeroes.csv", key="TrialId").put(
        period, CelebrPhase=period, ClockSec=60, ScriptId=50400 + period, TriggerAttr=f"boss/trial{period}",
        TriggerAct=f"boss/trial{period}_acts", TrialHeroId=hero, GiftId=504040 + period, PurchaseLimit=2,
        HeroGift=[(FRAGMENTS + hero, 15), (GEMS, 680), (DUST, 200), (EXPERIENCE, 20000)],
    )  # fmt: skip
    for level, damage in enumerate((2000, 10000, 30000, 80000, 200000, 500000), 1):
        build.table("tables/Config_TrialHeroeRew.csv", key="RewardID").put(
            period * 10 + level, CelebrPhase=period, Level=level, Damage=damage * period,
            Reward=[(FRAGMENTS + hero, level), (GEMS, 20 * level), (GOLD, 10000 * level)],
        )  # fmt: skip
    tasks = [("初次见面", 41, 1), ("再来一回", 41, 3), ("熟客", 41, 7), ("打疼它了", 42, 10000 * period), ("记住你了", 42, 80000 * period)]  # fmt: skip
    for place, (name, kind, target) in enumerate(tasks, 1):
        build.table("tables/Config_ChallengeTask.csv", key="TaskId").put(
            period * 10 + place, CelebrPhase=period, TaskType=kind, TaskNam=name, TaskPara=target,
            TaskContent=f"参加试炼{target}次" if kind == 41 else f"单场伤害达到{target}",
            TaskReward=[(FRAGMENTS + hero, 2), (GEMS, 30 * place)],
        )  # fmt: skip


def add_hunt(build):
    build.table("tables/Config_MatrixDraw.csv", key="OperateID").put(
        HUNT, NoTenOptiona=HUNT_POOL, TenOptiona=TENTH_POOL, OptionalNum=3, ActivityProp=KEY, ExID=OLD_COIN,
        ActivityNum=[(103, 1), (104, 2), (105, 3)], ProbabilityX2=25, ProbabilityX5=6,
    )  # fmt: skip
    pools = {
        HUNT_POOL: [(HIGH_SCROLL, 2), (FRAGMENT_BOX, 1), (GEAR_BOXES[0], 1), (GEMS, 200), (WISH, 2), (DUST, 150), (STRING, 60),
                    (BRICK, 60), (WHETSTONE, 20), (EXPERIENCE, 20000), (GOLD, 100000), (BADGE, 30)],
        TENTH_POOL: [(GEAR_BOXES[2], 1), (GEAR_BOXES[1], 2), (RACE_SCROLL, 3), (HIGH_SCROLL, 10), (FRAGMENT_BOX, 5), (GEMS, 1000)],
    }  # fmt: skip
    for pool, treasures in pools.items():
        for place, (item, count) in enumerate(treasures, 1):
            build.table("tables/Config_ItemPool.csv", key="PoolIndex").put(pool * 100 + place, PoolID=pool, RewardKind=ITEM, RewardID=item, RewardNum=count, RewardPara="")  # fmt: skip

    offers = build.table("tables/activity/Config_MatrixDrawGift.csv", key="GiftId")
    offers.put(535000, GiftType=1, RefreshName="每日补给", GiftPara=0, PurchaseLimit=1, Reward=[(KEY, 2), (GOLD, 10000)])
    packs = [product for product in build.source("products") if product["id"] // 10 == 53500]
    for pack, limit in zip(packs, (1, 3, 5, 0)):
        reward = [(KEY, pack["price"] // 2 + 2), (GEMS, pack["price"] * 10), (OLD_COIN, pack["price"] // 2)]
        offers.put(pack["id"], GiftType=2, RefreshName=pack["name"], GiftPara=pack["price"], PurchaseLimit=limit, Reward=reward)


def add_exchanges(build):
    build.table("tables/Config_Exchange.csv", key="OperateID").put(EXCHANGE, Name="限时兑换", PoolNumber=EXCHANGE, SystemID=EXCHANGE)
    # kind, reward, count, a hero's grade, price, times
    for_coins = [
        (HERO, 10305, 1, 5, 400, 1), (ITEM, GEAR_BOXES[1], 1, "", 120, 2), (ITEM, RACE_SCROLL, 1, "", 60, 3),
        (ITEM, HIGH_SCROLL, 1, "", 15, 10), (ITEM, FRAGMENT_BOX, 1, "", 25, 8), (ITEM, DUST, 50, "", 5, 20),
        (ITEM, GOLD, 10000, "", 1, 99),
    ]  # fmt: skip
    for_badges = [
        (HERO, 10605, 1, 5, 900, 1), (ITEM, GEAR_BOXES[2], 1, "", 500, 1), (ITEM, WISH, 1, "", 20, 5),
        (ITEM, KEY, 1, "", 5, 10), (ITEM, SCROLL, 1, "", 3, 20), (ITEM, EXPERIENCE, 5000, "", 2, 30),
    ]  # fmt: skip
    for file, pool, coin, entries in (("Config_ExchangePool", EXCHANGE, OLD_COIN, for_coins), ("activity/Config_ExchangeC", 0, BADGE, for_badges)):  # fmt: skip
        for place, (kind, reward, count, grade, price, times) in enumerate(entries, 1):
            build.table(f"tables/{file}.csv", key=("PoolNumber", "SerialNumber")).put(
                (pool, place), RewardKind=kind, RewardID=reward, RewardNum=count, RewardPara=grade,
                ExID=coin, ExNum=price, Limit=times,
            )  # fmt: skip


def add_maze(build):
    """Five rows of three cells."""
    cells = [
        ("整装出发", 3, 1), ("沙丘初战", 1, 3), ("绿洲酒馆", 15, 5), ("日夜兼程", 21, 3), ("烈日磨砺", 12, 20), ("商队集市", 24, 5),
        ("分一口水", 14, 5), ("一掷千金", 51, 1000), ("风中告示", 22, 5), ("海市蜃楼", 10, 5), ("沙地角斗", 16, 5), ("三个日出", 2, 3),
        ("流沙试炼", 5, 4), ("对星许愿", 33, 2), ("走出迷阵", 1, 15),
    ]  # fmt: skip
    prizes = [(GOLD, 30000), (KEY, 2), (SCROLL, 2), (DUST, 60), (BADGE, 10), (EXPERIENCE, 6000), (GEMS, 80)]
    for cell, (name, kind, times) in enumerate(cells, 1):
        spends = kind == 51
        build.table("tables/Config_MatrixReward.csv", key="TaskID").put(
            cell, OperateID=MAZE, TaskLocation=cell, TaskType=kind, TaskPara=[1, GEMS, times] if spends else times,
            TaskReward=[prizes[(cell - 1) % len(prizes)]], TaskNam=name,
            TaskDescribe=f"消耗{times}钻石" if spends else DEMANDS[kind].format(times),
        )  # fmt: skip
    chests = [(f"第{n + 1}行宝箱", "点亮这一行的三块石板", range(3 * n + 1, 3 * n + 4), [(HIGH_SCROLL, 1), (GEMS, 50)]) for n in range(5)]
    chests += [(f"第{n}列宝箱", "点亮这一列的五块石板", range(n, 16, 3), [(FRAGMENT_BOX, 1), (BADGE, 20)]) for n in (1, 2, 3)]
    chests += [("迷阵秘宝", "点亮全部十五块石板", range(1, 16), [(GEAR_BOXES[2], 1), (RACE_SCROLL, 2), (GEMS, 500)])]
    for number, (name, text, tasks, reward) in enumerate(chests, 1):
        build.table("tables/Config_MatrixBox.csv", key="ChestID").put(
            number, OperateID=MAZE, TaskLocation=list(tasks), BoxReward=reward, BoxNam=name, BoxDescribe=text
        )


def make(build):
    for add in (add_sign_in, add_seven_days, add_first_recharge, add_boost, add_hunt, add_exchanges, add_maze):
        add(build)
    for period in (1, 2, 3):
        for add in (add_bounty, add_pyramid, add_novice_packs, add_help, add_trial):
            add(build, period)
