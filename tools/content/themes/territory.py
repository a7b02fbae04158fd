"""The territory: its island, its sites with what each kind offers, bounties and titles."""

import island
import text_ids
from frame import numbers
from themes.campaign import strength_of

GOLD, GEMS, WARRANTS, TRAVEL, DUST, PLANS, PICKS, SAND = 100001, 100002, 100008, 102001, 102002, 102014, 102015, 109006
MAP = "land/map/linddiditu"
CITY_LEVELS = 10
CITIES = {"castle": 1, "town": 2, "village": 3}
KINDS = {  # the kind of site, and what its windows call it
    "castle": (1, "城堡"), "town": (1, "城镇"), "village": (1, "村庄"), "gold": (2, "晶石矿场"), "rune": (2, "符文矿场"),
    "spring": (3, "温泉"), "market": (4, "集市"), "inn": (5, "客栈"), "event": (6, "事件"), "random": (7, "事件"),
    "dragon": (8, "首领"), "pve": (9, ""), "relics": (10, ""), "pvp": (11, ""), "game": (12, ""), "tower": (13, ""),
}  # fmt: skip
CASTLE_COPY, FIELD_COPY = 20700, 20710  # + land
TITLES = "见习侍从 侍从 骑士 准男爵 男爵 子爵 伯爵 边境伯 侯爵 公爵 大公 亲王".split()
BENEFITS = {  # group: words, whether a share, the first title that grants it, its value there and at each further one
    1: ("城池税收", True, 1, 0.02, 0.02), 2: ("悬赏每日免费刷新", False, 2, 1, 0.34), 3: ("晶石矿场产量", True, 3, 0.05, 0.05),
    4: ("符文矿场产量", True, 5, 0.05, 0.05), 5: ("悬赏任务数量", False, 6, 1, 0.5),
}  # fmt: skip
BUFFS = [(1, 0.1, 1, "暖洋洋", 1), (3, 0.2, 2, "好力气", 6), (4, 0.2, 3, "心明眼亮", 20), (1, 0.3, 4, "和气生财", 14), (1, 0.5, 5, "金光闪闪", 11)]
GOODS = {  # item, count, how often, the item that it costs, how many
    1: [(PLANS, 5, 4, GOLD, 40000), (PICKS, 5, 4, GOLD, 30000), (100009, 1, 5, DUST, 20)],
    2: [(103002, 1, 1, GEMS, 240), (SAND, 20, 3, GOLD, 60000), (DUST, 50, 5, GEMS, 40)],
}
DISHES = [
    ("渔夫浓汤", "喝完这碗，风浪都小了一半。"), ("炭烤拼盘", "边上焦的那一圈最抢手。"), ("林间馅饼", "切开以前，谁也不知道是什么馅。"),
    ("云朵蛋糕", "要用盘子压着，不然会飘走。"), ("守夜人面条", "一根到底，正好吃到天亮。"), ("国王的剩菜", "据说比正餐还好吃。"),
]  # fmt: skip
FIRST_DISH, INN_CARDS = 680101, 6
DRAGONS = [("hu", "#6a2414"), ("feng", "#1c4468"), ("lin", "#1f4a24"), ("gui", "#6a4a10"), ("long", "#3a2560")]
POWER_OF_STRENGTH = 62  # as in the campaign: constant 1171


def place_of(site):
    return tuple(map(int, site["at"].split()))


def add_art(build, site):
    art = build.table("tables/Config_BuildRes.csv", key=("ResId", "BuildLv"))
    for level in range(CITY_LEVELS + 1 if site["kind"] in CITIES else 2):
        look = "grey" if level == 0 else f"{site['land']}_{1 + (level > 5)}"
        art.put((site["id"], level), BuildRes=f"{site['art'] or site['kind'] + '_' + look}.png")


def add_city(build, site):
    kind, land = CITIES[site["kind"]], site["land"]
    size = (6, 3, 1)[kind - 1] * (land + 1)
    second = (WARRANTS, 40 + 10 * land) if kind == 1 else (DUST, 2 * size)
    build.table("tables/Config_City.csv", key="CityId").put(
        site["id"], CityType=kind, CityLevel=CITY_LEVELS, RecomAppoint=int(kind < 3), HeroEthnicity=land if kind < 3 else 0,
        AppointGrade=(land + 3 - kind) if kind < 3 else 0, AdditionRatio=[[0.2, 0.35], [0.1, 0.25], []][kind - 1],
        RewardHU=[(GOLD, 2400 * size), second, (TRAVEL, 240 * size)],
    )  # fmt: skip
    for level in range(1, CITY_LEVELS + 1):
        cost = 0 if level == CITY_LEVELS else (4 - kind) * level + land
        build.table("tables/Config_CityUp.csv", key=("CityId", "CityLevel")).put((site["id"], level), CityType=kind, UpCost=cost)


def add_mine(build, site):
    gold, land = site["kind"] == "gold", site["land"]
    miners, dug = 2 + land, 12000 * (1 + land) if gold else 24 * land
    roads = (miners + 1) // 2
    points = [(290 + point * 97 % 270, 40 + point * 170 % 420, 6 if point % 3 else 2) for point in range(2 * roads)]
    build.table("tables/Config_Mine.csv", key="MineID").put(
        site["id"], MineType=1 if gold else 2, MinerNum=miners, Yield=dug, ReserveLimit=2 * miners * dug,
        StartingCoor=tuple(40 + 20 * road for road in range(roads)), EndCoor=points,
    )  # fmt: skip


def add_site(build, site, isle):
    kind, header = KINDS[site["kind"]]
    land, stage = site["land"], site["stage"]
    places = [place_of(site)] if site["at"] else [isle.find_clearing(land), isle.find_clearing(land % 6 + 1)]
    strength = strength_of(stage) if stage else 0
    scale = {"castle": 4, "town": 2}.get(site["kind"], 1)
    rewards = [(GOLD, 1000 * scale * (5 + stage // 2)), (GEMS, 20 * scale), (PLANS, 3 * scale + land)] if stage else ""
    if site["art"] == "merchant":
        rewards[1] = (PICKS, 10)  # he wants gems for his goods
    build.table("tables/Config_Territory.csv", key="TerritoryId").put(
        site["id"], UrbanId=land if kind < 8 else 0, TerritoryType=kind, TerrConfigId=site["of"] or site["id"],
        TextID=build.text("territory", text_ids.LAND + site["id"], name=site["name"], desc=site["desc"], p1=header),
        ShowType=1 if kind < 3 else 0 if site["kind"] == "inn" else 2, RecomLevel=round(POWER_OF_STRENGTH * strength),
        RewardTaskDesc="占领后悬赏等级更高" if site["kind"] == "castle" else "", ChallengeRew=rewards, StandbyRes=site["id"],
        MainPass=site["pass"] or -1, PassDete=int(kind in (3, 6, 7)), CopyDiff=round(strength, 2), RandomDec=not site["at"],
        CopyId=(CASTLE_COPY if site["kind"] == "castle" else FIELD_COPY) + land if stage else 0,
        TerriCoord=places, JumpCoord=[island.stop_at(places[0])] if site["at"] else "",
    )  # fmt: skip
    add_art(build, site)
    if site["kind"] in CITIES:
        add_city(build, site)
    elif kind == 2:
        add_mine(build, site)
    elif kind == 3:
        build.table("tables/Config_Spa.csv", key="SpaID").put(site["of"], CityNum=0, BuffPool=1)


def add_island(build):
    sites = build.source("land_sites")
    standing = {site["id"]: place_of(site) for site in sites if site["at"]}
    isle = island.Island(build.source("land_lines"), standing)
    for site in sites:
        if site["at"] and not isle.is_dry(place_of(site)):
            raise SystemExit(f"{site}: {site['name']} lies in the water at {site['at']}")
        add_site(build, site, isle)
    houses = [place_of(site) for site in sites if site["at"] and site["kind"] not in ("game", "dragon", "event")]
    lairs = [place_of(site) for site in sites if site["kind"] == "dragon"]
    isle.sow([place_of(site) for site in sites if site["kind"] == "village"])
    build.files[MAP + ".lgc"] = isle.walk_map(houses)
    build.json(MAP + ".map", {"Name": "linddiditu", "ColN": island.ROWS, "RowN": island.COLUMNS, "Width": island.TILE,
                              "Height": island.TILE, "Scenery": "|".join(",".join(map(str, thing)) for thing in isle.scenery(lairs))})  # fmt: skip
    curves = {kind + "s": island.svg_path([line[:: 1 if kind == "lake" else 2] + line[-1:] for line in lines]) for kind, lines in isle.lines.items()}
    build.table("land/map/curves.csv", key="island").put(1, bridges=island.svg_path(isle.bridges()), furrows=island.svg_path(isle.furrows()), **curves)  # for the painter


def add_offers(build):
    for market, goods in GOODS.items():
        for number, (item, count, limit, cost, price) in enumerate(goods, 1):
            build.table("tables/Config_Market.csv", key=("MarketKind", "ExchangeID")).put(
                (market, number), CommodityID=item, CommodityNum=count, ExchangeLimit=limit, CostID=cost, CostNum=price
            )
    for kind in range(1, 9):
        build.table("tables/Config_Event.csv", key="EventID").put(
            kind, EventType=kind, CostID=GEMS, CostNum=30 if kind == 7 else 50, InnHero={5: (10206, 5), 6: (10505, 7)}.get(kind, "")
        )
    build.table("tables/Config_Inn.csv", key="InnID").put(1, HeroNumMax=4)
    for line in build.source("land_gossip"):
        build.table("tables/Config_Dia.csv", key="DiaID").put(line["id"], DiaContent=line["words"])
    for number, (stem, outline) in enumerate(DRAGONS, 1):
        name = next(site["name"] for site in build.source("land_sites") if site["id"] == 180000 + number)
        texts = [build.text("territory", text_ids.LAND + 10 * number + line, desc=words) for line, words in enumerate((name, "每五周来住一周"))]
        build.table("tables/Config_Dragons.csv", key="DragonKind").fill(
            20600 + number, DragonRes=[stem, f"dragon_row_{number}", outline], DragonTxt1=texts[0], DragonTxt2=texts[1]
        )


def add_bounties(build):
    for row in build.source("land_bounties"):
        races, quality = numbers(row["races"]), row["quality"]
        wanted = {f"RwdTaskRace{place}": [race, races.count(race)] for place, race in enumerate(dict.fromkeys(races), 1)}
        build.table("tables/Config_RwdTask.csv", key="RwdTaskID").put(
            row["id"], RwdTaskColor=quality, TxtId=build.text("territory", text_ids.LAND + row["id"], name=row["name"], desc=row["desc"]),
            RwdTaskTime=(1, 2, 4, 6, 8, 12)[quality - 1], RwdTaskGrade=quality, RwdTaskGradeNum=max(1, len(races) - 1),
            RewardID=row["item"], RewardNum=row["count"], **wanted,
        )  # fmt: skip
    for level, qualities in enumerate(([1, 2, 3], [1, 2, 3, 4], [2, 3, 4], [2, 3, 4, 5], [3, 4, 5], [3, 4, 5, 6]), 1):
        build.table("tables/Config_RwdLv.csv", key="RwdLv").put(level, CityNum=level, RwdTaskColor=qualities)


def add_privileges(build):
    privileges = build.table("tables/Config_Prerogative.csv", key="PrivilegeId")
    for number, (group, value, grade, name, mark) in enumerate(BUFFS, 301):
        words = f"{BENEFITS[group][0]}提高{{0x2FB23A{value:.0%}}}"
        privileges.put(number, SystemUse=3, PrivilegeGroup=group, PrivilegePara1=value, PrivilegePara2=1, Duration=2, PrivilegeGrade=grade,
                       PrivilegeRes=f"buff_{mark}", TextID=build.text("territory", text_ids.LAND + 1000 + number, name=name, desc=words))  # fmt: skip
    for number, group in ((2051, 3), (2061, 4)):  # what the member privilege does for mines
        privileges.put(number, SystemUse=4, PrivilegeGroup=group, PrivilegeDesc=BENEFITS[group][0], PrivilegePara1=0.1, PrivilegePara2=1)


def privileges_of(build, title):
    """A value has one row, so two titles share it where it doesn't rise."""
    for group, (words, share, first, start, step) in BENEFITS.items():
        if title >= first:
            value = start + step * (title - first)
            number = 10000 + 100 * group + (title if share else int(value))
            build.table("tables/Config_Prerogative.csv", key="PrivilegeId").put(
                number, SystemUse=1, PrivilegeGroup=group, PrivilegeDesc=words, PrivilegePara1=value if share else int(value), PrivilegePara2=share
            )
            yield number


def add_titles(build):
    for title, name in enumerate(TITLES, 1):
        cities = (0, 1, 2, 4, 6, 8, 10, 12, 15, 18, 21, 24)[title - 1]
        deeds = (4, "完成{}次悬赏", 3 * title) if title % 2 else (3, "收取{}次税收", 5 * (title - 1))
        tasks = [(1, "占领{}座城池", cities), (2, "城池等级合计达到{}级", cities * (1 + title // 3)), deeds] if title > 1 else []
        for number, (kind, words, target) in enumerate(tasks, 10 * title + 1):
            build.table("tables/Config_KihTask.csv", key="TaskID").put(number, TaskKind=kind, TaskLv=title, TaskDes=words.format(target), TaskPara=target)
        build.table("tables/Config_Knighthood.csv", key="NobilityId").put(
            title, NobilityNa=name, NobilityRes=f"title_{title}", TaskId=[10 * title + 1 + i for i in range(len(tasks))],
            DailyReward=[(GOLD, 5000 * title), (GEMS, 5 * title), (WARRANTS, 20 + 5 * title)],
            NobilityRe=[(GEMS, 50 * title), (PLANS, 5 * title), (103002, 1 + title // 4)], PrivilegeId=list(privileges_of(build, title)),
        )  # fmt: skip


def make(build):
    add_island(build)
    add_offers(build)
    add_bounties(build)
    add_privileges(build)
    add_titles(build)


def finish(build):
    """The inn cooks with the first two cards of each little game. Most dishes take one of each of a single game's."""
    cards = build.table("mygame/enter/Config_Illu.csv", key="IlluId")
    larder = [card for game in (2, 3, 4, 5) for card in [key for key, row in cards.rows.items() if row.get("IlluType") == game][:2]]
    for place, (name, words) in enumerate(DISHES):
        cards.put(FIRST_DISH + place, IlluName=name, IlluDesc=words, IlluType=INN_CARDS, IlluColor=1 + place // 2, IlluRes=f"dish_{place + 1}",
                  IlluBranch="客栈菜", IlluList=("家常菜", "拿手菜", "招牌菜")[place // 2], IlluKind="三盏灯", IlluReward=(GEMS, 10 + 10 * (place // 2)))  # fmt: skip
        build.table("tables/Config_InnMake.csv", key="IlluId").put(
            FIRST_DISH + place, IlluColor=1 + place // 2, UpSItem=[(larder[(2 * place + i) % len(larder)], 1 + place // 4) for i in range(2 + place // 4)],
            PerfectRew=[(GOLD, 6000 + 2000 * place, 100), (GEMS, 5 + 2 * place, 100)],
        )  # fmt: skip
