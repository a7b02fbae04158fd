"""The arenas' robots: thirty garrisons, each a little stronger than the last."""

import random

NAMES = """风车镇民兵 灯塔看守 麦田哨卫 渡口巡丁 磨坊护院 林间斥候 矿道守夜人 集市镖师 钟楼卫队 石桥戍卒
白鸦游骑 盐湖佣兵 铁砧兄弟会 雾港水手长 荆棘园丁 赤岩猎团 北境驿卫 琥珀商队 星井守望者 长歌旅团
霜旗百夫长 熔炉督军 翡翠近卫 落日骑士团 苍穹剑士 古道统领 潮汐大副 暮光执灯人 王城禁卫 不落要塞""".split()

# Warriors first, so that they stand in front.
HERO_PLACES = "1,200,400|2,730,400|3,465,330|4,200,60|5,730,60|6,465,50"
ARMY_PLACES = "1,200,270|2,830,270|3,515,210"
JOBS = (1, 1, 2, 3, 2, 4)


def heroes_of(all_heroes, chance):
    chosen = []
    for job in JOBS:
        chosen.append(chance.choice([row["id"] for row in all_heroes if row["job"] == job and row["id"] not in chosen]))
    return chosen


def gear_of(hero, level, sets):
    """The best set that the hero may wear at his level, from weapon to shoes."""
    races, best = (0, hero // 100 % 100), 1 + level // 15
    quality, whose = max((row["quality"], row["race"]) for row in sets if row["race"] in races and row["quality"] <= best)
    return "|".join(str(500000 + whose * 10000 + slot * 1000 + quality * 10) for slot in range(1, 5))


def make(build):
    robots = build.table("tables/Config_Robot.csv", key="RobotId")
    all_heroes = [row for row in build.source("heroes") if row["id"] > 10100]
    for number, name in enumerate(NAMES, 1):
        level = 1 + number * 2
        grade = 2 + level // 20
        heroes = heroes_of(all_heroes, random.Random(number))
        cells = {f"Hero{place}": f"{hero}|{grade}|{level}" for place, hero in enumerate(heroes, 1)}
        cells |= {f"HeroEqu{place}": gear_of(hero, level, build.source("equipment")) for place, hero in enumerate(heroes, 1)}
        trained = max(level // 2, 1)
        for place in range(1, min(number // 5, 3) + 1):
            cells[f"ExForce{place}"] = f"{4001 + (number + place) % 8}|{trained}"
        for place in range(1, min(number // 4, 4) + 1):
            cells[f"Building{place}"] = f"{8001 + (number + 3 * place) % 8}|{trained}"
        if number > 2:
            cells["Centurion"] = f"{2001 + number % 6}|{trained}|{1 + trained // 15}"
        robots.put(
            number, RobotName=name, RobotLv=8 + 2 * number, HeadPor=heroes[0], AvatarFra=10001 + number % 8,
            ArcherLv=trained + 2, CastleLv=level, RobotPower=power_of(number), HeroCoord=HERO_PLACES,
            CenturionCoord="1,465,470", ExForceCoord=ARMY_PLACES, BuildingCoord="1,0,0|4,0,0|2,0,0|3,0,0", **cells,
        )  # fmt: skip


def power_of(number):
    """Close to what its units add up to; a test holds it there."""
    return round(75 + 40 * number + 2.4 * number**2)
