"""What real money buys: the price chart, VIP levels, diamonds, cards, the pass and packs. And the money tree."""

GOLD, GEMS, VIP_POINTS = 100001, 100002, 100005
DIAMONDS, PASS = 2, 4  # kinds of products
POINTS_A_YUAN = GEMS_A_YUAN = 10
PASS_LEVELS = 25
MEMBER = 2  # who uses a privilege
MEMBER_PRIVILEGES = ["每日快速挂机免费次数 +2", "领地矿场产量 +10%", "挂机金币收益 +20%", "挂机时长上限 +4小时", "悬赏每日免费刷新 +2"]  # fmt: skip


def products_of(build, kind):
    return [product for product in build.source("products") if product["kind"] == kind]


def add_chart(build):
    chart = build.table("tables/Config_Chart.csv", key="PriceId")
    for row in build.source("products"):
        chart.put(row["id"], type=row["kind"], Price=row["price"], Name=row["name"], MoneyType=row["paytype"], Onebuy=row["members"])  # fmt: skip


def privilege_at(privilege, level):
    above = level - privilege["from"]
    return privilege["first"] + above // privilege["every"] * privilege["step"] if above >= 0 else 0


def add_vip(build):
    privileges = build.source("vip_privileges")
    for row in privileges:
        build.table("tables/Config_VipProp.csv", key="idx").put(row["number"], percent=row["style"], txts=row["text"])
    for row in build.source("vip"):
        prices = dict(EBoxPrice=[GEMS, row["price"] * 3 // 10 * 10], PBoxPrice=[GEMS, row["price"]]) if row["price"] else {}
        values = {f"Pv{privilege['number']}": privilege_at(privilege, row["level"]) for privilege in privileges}
        build.table("tables/Config_VIP.csv", key="VIPLv").put(
            row["level"], Point=row["points"], Gift1=row["free"], PBox=row["paid"], **prices, **values
        )


def add_diamonds(build):
    for product in products_of(build, DIAMONDS):
        build.table("tables/Config_GiftMall.csv", key="GiftId").put(
            product["id"], GiftType=4, RefreshName=product["name"], RewardID=(GEMS, product["price"] * GEMS_A_YUAN),
            EarnPoints=(VIP_POINTS, product["price"] * POINTS_A_YUAN),
        )  # fmt: skip


def add_packs(build):
    prices = {product["id"]: product["price"] for product in build.source("products")}
    for row in build.source("packs"):
        groups = {f"RewardID{group}": row[f"reward{group}"] for group in (1, 2, 3, 4)}
        points = (VIP_POINTS, prices[row["id"]] * POINTS_A_YUAN) if row["id"] in prices else ""
        build.table("tables/gift/Config_GiftReward.csv", key="GiftId").put(
            row["id"], GiftType=row["page"], RefreshName=row["name"], PurchaseLimit=row["limit"], EarnPoints=points,
            WhetherShow=int(bool(row["stage"])), ShowPara=row["stage"], **groups,
        )  # fmt: skip
        build.table("tables/Config_Chart.csv", key="PriceId").fill(row["id"], type=1, Price=0, Name=row["name"])


def add_cards(build):
    cards = build.table("tables/Config_MonthCard.csv", key="MonthCardId")
    cards.put(250001, MonthCardType=1, MonthCardLv=1, Duration=30, GetImmed=[(GEMS, 300), (103001, 3)], GetDaily=[(GEMS, 100), (GOLD, 20000)])  # fmt: skip
    cards.put(250002, MonthCardType=2, MonthCardLv=1, Duration=30, GetImmed=[(GEMS, 980), (103002, 3)], GetDaily=[(GEMS, 300), (103001, 1)])  # fmt: skip
    for number, text in enumerate(MEMBER_PRIVILEGES, 201):
        build.table("tables/Config_Prerogative.csv", key="PrivilegeId").put(
            number, SystemUse=MEMBER, PrivilegeGroup=number, PrivilegeDesc=text
        )


def pass_rewards(season, level):
    """The free track and the advanced one. Every fifth level is a feast, and later seasons are richer."""
    if level == PASS_LEVELS:
        return [(103002, 2 + season)], [(263207 if season < 3 else 263309, 1), (GEMS, 680)]
    if level % 5 == 0:
        return [(103002, 1)], [(103002, 1 + season), (GEMS, 200)]
    item, count = [(GOLD, 10000), (102001, 2000), (102002, 10), (102005, 5)][level % 5 - 1]
    return [(item, count * season)], [(item, count * season * 4), (GEMS, 60)]


def add_pass(build):
    rows = build.table("tables/Config_PassCard.csv", key=("PassCardLv", "ActiveLv"))
    for season, product in enumerate(products_of(build, PASS), 1):
        for level in range(1, PASS_LEVELS + 1):
            free, advanced = pass_rewards(season, level)
            rows.put(
                (season, level), PassCardId=product["id"], MedalNum1=100, MedalNum2=level * 100, GeneralReward=free,
                AdvancedReward=advanced, PurchaseLv=(GEMS, 150), Advertisement=(GEMS, 20) if level % 10 == 0 else "",
            )  # fmt: skip


def add_trees(build):
    for tree, stage in enumerate((0, 20, 40, 60, 90, 120, 160, 200), 1):
        gold = 4000 + 200 * stage
        build.table("tables/Config_CoinTree.csv", key="TreeID").put(tree, TreeCdt=stage, Coin1=gold, Coin2=gold * 2, Coin3=gold * 5)  # fmt: skip


def make(build):
    for add in (add_chart, add_vip, add_diamonds, add_packs, add_cards, add_pass, add_trees):
        add(build)
