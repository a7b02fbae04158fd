"""Everything in the bag: currencies, materials, boxes, fragments of heroes, equipment and accessories."""

import text_ids
from frame import CRITICAL, add, raise_by
from themes.artifacts import add_worn_skill

PLAIN, FUNCTION, EQUIPMENT, ACCESSORY, VOUCHER = 1, 2, 3, 4, 6
STARS = 6  # steps of one piece, 0 to 5
FRAGMENTS = 30  # that make a hero
HERO_FRAGMENT = {9: 62, 12: 63, 15: 64}  # their position, by the hero's rank
HP, ATTACK, ARMOR, HIT = 101, 102, 104, 106
SKILL_STARS = range(1, STARS)  # at which an accessory's skill comes and grows

# What each slot raises, at quality 1 without stars
SLOTS = {1: ("hand", ((ATTACK, 12),)), 2: ("body", ((HP, 90), (ARMOR, 3))), 3: ("head", ((HP, 60), (HIT, 2))),
         4: ("feet", ((ARMOR, 5), (CRITICAL, 1)))}  # fmt: skip


def strength(quality, star):
    return 1.55 ** (quality - 1) * (1 + 0.2 * star)


def gain(prop, value, quality, star):
    """A chance can't keep pace with life and attack: it grows by steps."""
    return add(prop, value * (quality + star if prop == CRITICAL else strength(quality, star)))


def items_of(build):
    return build.table("tables/Config_Item.csv", key="ItemID")


def add_item(build, item, name, desc, **cells):
    text = build.text("items", text_ids.ITEM + item, name=name, desc=desc)
    return items_of(build).put(item, TextID=text, ItemIco=item, ItemIndex=item, **cells)


def add_plain_items(build):
    for row in build.source("items"):
        box = row["pool"] != ""
        add_item(
            build, row["id"], row["name"], row["desc"], ItemKind=row["kind"], ItemPos=row["pos"] or 0,
            ItemColor=row["quality"], FlagCnt=int(box), ItemHeight=[row["pool"] or row["need"] or 0, 0],
        )  # fmt: skip
    pools = build.table("tables/Config_ItemPool.csv", key="PoolIndex")
    for place, row in enumerate(build.source("pools"), 1):
        pools.put(place, PoolID=row["pool"], RewardKind=row["kind"], RewardID=row["reward"], RewardNum=row["count"],
                  RewardPara=row["para"])  # fmt: skip


def add_fragments(build):
    for hero in build.source("heroes"):
        quality = {9: 5, 12: 7, 15: 9}[hero["rank"]]
        add_item(
            build, 300000 + hero["id"], f"{hero['name']}碎片", f"集齐{FRAGMENTS}片，{hero['title']}就会来敲门。",
            ItemKind=FUNCTION, ItemPos=HERO_FRAGMENT[hero["rank"]], ItemColor=quality, ItemLv=1, ItemHeight=[hero["id"], 0], ItemSp=[3, FRAGMENTS],
            ItemRace=[hero["id"] // 100 % 100],
        )  # fmt: skip
        items_of(build).put(300000 + hero["id"], ItemIco=f"hero_{hero['id']}")


def add_piece(build, piece, quality, star, name, story, raises, **cells):
    """One star step. Steps stand side by side, so that a piece finds its next one."""
    power = strength(quality, star)
    add_item(
        build, piece + star, name, story, ItemColor=quality, ItemStar=star, ItemPrice=int(200 * power),
        ItemAttr=[gain(*raised, quality, star) for raised in raises], ItemScore=[round(3 * power), quality],
        ItemHeight=[int(10 * power), int(40 * power) if star + 1 < STARS else 0],
        UpCost=int(500 * power) if star + 1 < STARS else 0, **cells
    )  # fmt: skip


def add_equipment(build):
    for row in build.source("equipment"):
        race = row["race"]
        for quality in (row["quality"], row["quality"] + 1) if race else (row["quality"],):
            for slot, (column, raises) in SLOTS.items():
                limit = [max(quality - 3, 0), (quality - 1) * 15]
                cells = dict(ItemKind=EQUIPMENT, ItemPos=slot, ItemEquip=slot, Lmt=limit)
                if race:  # its own race gets more out of it
                    more = raise_by(raises[0][0], 0.01 * quality)
                    cells |= dict(ItemRace=[race, 0], AddCdt1=1, AddCdtKind1=3, AddAttr1=[more])
                piece = 500000 + race * 10000 + slot * 1000 + quality * 10
                story = f"{row['set']}套装。{row['story']}"
                for star in range(STARS):
                    add_piece(build, piece, quality, star, row[column], story, raises, **cells)
                    items_of(build).put(piece + star, ItemIco=f"equip_{race}{slot}_{row['quality']}")


def add_accessories(build):
    for row in build.source("accessories"):
        piece = 580000 + row["number"] * 10
        add_worn_skill(build, piece, row["skill"], row, SKILL_STARS, When="passive", Aim="self", Shape="one")
        for star in range(STARS):
            cells = dict(ItemKind=ACCESSORY, ItemPos=5, ItemEquip=5, ItemLv=row["quality"] * 10 + star, Lmt=[0, 40],
                         AddCdt1=4, AddCdtKind1=1, AddAttr1=piece)  # fmt: skip
            add_piece(build, piece, row["quality"], star, row["name"], row["story"], [], **cells)
            # Their strength is in the source, so it only grows with the stars.
            items_of(build).put(piece + star, ItemIco=f"accessory_{row['number']}",
                                ItemAttr=[add(row["prop"], row["value"] * (1 + 0.2 * star))])  # fmt: skip
    steps = build.table("tables/Config_Trinket.csv", key="TrinketID")
    for quality in range(1, 11):
        for star in range(STARS):
            last = star + 1 == STARS
            steps.put(
                quality * 10 + star, ItemID1=106002, ItemNum1=0 if last else quality * (star + 1) * 5, ItemID2=100001,
                ItemNum2=0 if last else quality * (star + 1) * 2000,
                DpItemID1=106002, DpItemNum1=quality * (star + 1) * 3,
            )  # fmt: skip


def make(build):
    add_plain_items(build)
    add_fragments(build)
    add_equipment(build)
    add_accessories(build)
