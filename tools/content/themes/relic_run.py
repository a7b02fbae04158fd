"""The relic run: its maps and rooms, its caves, and its cards with what they do in a battle."""

from frame import numbers
from themes.units import add_skill

FOLDER = "tables/yjyj/"
BATTLE = 1
CARD = 810_000  # + id: no unit of the player's has such a number
TRIGGER = 8_100_000  # + id, for skill and status too: a castle learns each trigger once, so each card has its own
HARMFUL = 3  # the deck
CARD_KINDS = {1: 1, 2: 2, 8: 3, 4: 4}  # by the kind of unit
HERO, PROPERTY = 1, 9
PROPERTY_FRAMES = 14
STRENGTH_A_FLOOR = 1.155  # times that of the floor below
YIELD_A_FLOOR = 0.1  # of the first floor's, more


def pairs(cell):
    return [tuple(map(int, pair.split(","))) for pair in str(cell).split("|") if pair]


def check_ways(name, floors):
    """Nobody gets stuck: above every room there is one in reach."""
    if len(set(map(len, floors))) > 1:
        raise SystemExit(f"{name}: its floors aren't all as wide")
    for floor, (below, above) in enumerate(zip(floors, floors[1:]), 1):
        for place, sign in enumerate(below):
            if sign != "." and not above[max(place - 1, 0) : place + 2].strip("."):
                raise SystemExit(f"{name}: no way on from room {place + 1} of floor {floor}")


def add_room(build, number, kind, floor):
    field = number * 100 + floor
    build.table(FOLDER + "Config_YJField.csv", key="FieldID").put(
        field, FieldName=kind["name"], FieldBg=f"door_{kind['door']}", FieldImg=f"room_{kind['picture']}",
        FieldGif="sparks" if kind["door"] == "hall" else "", FieldEvent=kind["event"], FieldPara=kind["copy"],
        Diff=round(kind["strength"] * STRENGTH_A_FLOOR ** (floor - 1), 3) if kind["event"] == BATTLE else "",
        DealKind=kind["offer"], FieldDesc=kind["text"],
        Yields=[(item, round(count * (1 + YIELD_A_FLOOR * (floor - 1)))) for item, count in pairs(kind["yields"])],
    )  # fmt: skip
    return field


def add_maps(build):
    kinds = {kind["sign"]: (number, kind) for number, kind in enumerate(build.source("relic_rooms"), 1)}
    maps = {}
    for row in build.source("relic_maps"):
        maps.setdefault(row["map"], []).append(row["rooms"])
    for number, from_top in maps.items():
        name = f"Config_YJMap{number}"
        check_ways(name, from_top[::-1])
        build.table(FOLDER + "Config_YJMap.csv", key="MapID").put(number, MapFile=name)
        for line, signs in enumerate(from_top):
            floor = len(from_top) - line
            rooms = [add_room(build, *kinds[sign], floor) if sign != "." else 0 for sign in signs]
            cells = {f"Row{place}": room for place, room in enumerate(rooms, 1)}
            build.table(f"{FOLDER}{name}.csv").add(MapFloor=line + 1, **cells, BackImg="img1")


def add_caves(build):
    for option, row in enumerate(build.source("relic_caves"), 1):
        if row["story"]:
            build.table(FOLDER + "Config_YJMst.csv", key="MstID").put(row["cave"], ToggleG=row["cave"], MstDes=row["story"])
        build.table(FOLDER + "Config_YJMstTg.csv", key="ToggleID").put(
            option, ToggleG=row["cave"], OpID=option, ToggleContent=row["option"], Tips=row["told"]
        )
        build.table(FOLDER + "Config_YJMstOp.csv", key="OpID").put(
            option, Items=row["items"], Decks=numbers(row["decks"]), Bench=row["bench"], Revives=row["revives"],
            Castle=row["castle"],
        )  # fmt: skip


def race_of(row):
    """0 where a property is for no race of its own."""
    return int(row["for"].removeprefix("race")) if row["for"].startswith("race") else 0


def add_trigger(build, row):
    """What is for the castle works by itself; what is for the others it spreads, as a leader does."""
    trigger = TRIGGER + row["id"]
    skills = build.table("tables/Config_SkillBat.csv", key="SkillID")
    if row["for"] == "castle":
        skills.put(trigger, When="passive", Aim="self", Shape="one", Growth=0, Effects=row["effects"])
    else:
        build.table("tables/Config_Status.csv", key="StatusID").put(
            trigger, StatusProfit=1 if row["deck"] == HARMFUL else 2, StatusTime=1.5, StatusSup=1, StaAttr=row["effects"]
        )
        skills.put(
            trigger, When="aura", CoolDown=1, Aim="friends", Shape="all", Race=race_of(row) or "", Growth=0,
            Effects=f"320,{trigger},5,0", Look="aura",
        )  # fmt: skip
    words = dict(kind="", power=0, grow=0, seconds=0, text=row["effect"].replace("/", " "))
    add_skill(build, trigger, row["name"], words, (1,))
    return trigger


def add_cards(build):
    cards = build.table(FOLDER + "Config_YJCard.csv", key="CardID")
    unit_kinds = {unit["id"]: unit["kind"] for unit in build.source("units")}
    for row in build.source("relic_cards"):
        card = cards.put(CARD + row["id"], CardPool=row["deck"], CardColor=row["grade"], CardDes2=row["story"])
        if row["unit"]:
            kind = CARD_KINDS[unit_kinds.get(row["unit"], HERO)]
            cards.put(card["CardID"], CardKind=kind, UnitID=row["unit"], CardPara=row["grade"] if kind == HERO else 0)
        else:
            cards.put(
                card["CardID"], CardKind=PROPERTY, CardIco=[2 if row["deck"] == HARMFUL else 1, row["picture"]],
                CardPara=add_trigger(build, row), CardTitle=row["name"], CardDes1=row["effect"].replace("/", "\n"),
                RangeFlag=row["for"] if race_of(row) else "",
            )  # fmt: skip
    frames = build.table("tables/Config_GradeFrm.csv")
    for grade, (name, colour) in enumerate((("旧物", "lan02"), ("珍品", "zi03"), ("至宝", "huang04")), 1):
        frames.add(UnitType=PROPERTY_FRAMES, GradeName=name, BigFrm="QYX_" + colour, BigFrm1="YX_" + colour, UnitGrade=grade)


def make(build):
    add_maps(build)
    add_caves(build)
    add_cards(build)
