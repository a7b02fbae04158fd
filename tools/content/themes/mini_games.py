"""The little games: their cards, how many of them a player may meet, and the fields of the bounce game."""

GEMS = 100002
FIRST_CARD = 680000  # cards are shown as things, so no item, relic or artifact may have their ids
POOLS = [(0, 5), (200, 6), (600, 7), (1200, 8), (2000, 9), (3000, 10)]  # points, cards
BOUNCE = "mygame/ziridiv/txires/CfgTTXi/"

# By its sign in a field: name, type, picture, radius, hits (0: it lasts), points for a hit, points for bursting.
ELEMENTS = {
    "*": ("星星", 1, "star", 52, 0, 2, 0),
    "o": ("花苞", 1, "bud", 46, 2, 5, 0),
    "+": ("水晶", 1, "crystal", 52, 4, 8, 0),
    "O": ("大泡泡", 2, "bubble", 88, 4, 0, 60),
    "#": ("顽石", 4, "stone", 50, 2, 0, 0),
}
# Where the first sign of a field lies, and how far the next. The missile must fit between them and the walls.
LEFT, TOP, ACROSS, DOWN = 219, 1450, 107, 116
FIELDS = [
    """
    .o.+.o.
    .......
    .O...O.
    ...*...
    +.....+
    ...O...
    o.....o
    ..#.#..
    """,
    """
    ...O...
    o.....o
    ..#.#..
    +.....+
    ...*...
    .O...O.
    .......
    o..+..o
    """,
    """
    .O.o.O.
    .......
    o..+..o
    .......
    .*.O.*.
    .......
    +..#..+
    .o...o.
    """,
    """
    .+.o..o
    .....O.
    .O.....
    ...*..+
    o......
    ..#..O.
    *......
    ..o.+..
    """,
]


def add_cards(build):
    cards = build.table("mygame/enter/Config_Illu.csv", key="IlluId")
    for card in build.source("cards"):
        cards.put(
            FIRST_CARD + card["number"], IlluName=card["name"], IlluType=card["game"], IlluColor=card["grade"],
            IlluRes=f"card_{card['number']}", IlluDesc=card["words"], IlluBranch=card["family"], IlluList=card["order"],
            IlluKind=card["genus"], IlluReward=(GEMS, 10 * card["grade"]),
        )  # fmt: skip
    for level, (points, count) in enumerate(POOLS, 1):
        build.table("mygame/enter/Config_IlluPoints.csv", key="Pool1ID").put(level, IlluPoints=points, Pool1CardNum=count)


def add_field(build, number, drawing):
    field = build.table(f"{BOUNCE}ttxSpace{number:04}.csv")
    for row, line in enumerate(drawing.split()):
        for column, sign in enumerate(line):
            if sign in ELEMENTS:
                _, kind, _, radius, hits, for_hit, for_burst = ELEMENTS[sign]
                field.add(type=kind, idres=list(ELEMENTS).index(sign) + 1, radius=radius, hitN=hits, hitJin=for_hit,
                          bomJin=for_burst, pos=[LEFT + column * ACROSS, TOP - row * DOWN])  # fmt: skip


def add_bounce_game(build):
    build.table(BOUNCE + "BulletItem.csv", key="Lvl").put(1, Speed=1500, ResAnim="spark")
    build.table(BOUNCE + "GameSkill.csv", key="Skill").put(1, spdMul=0.1, jbiMul=0)
    build.table(BOUNCE + "TTXiLvl.csv", key="LvlId").put(1, runTime=16, sceneA=1, sceneB=len(FIELDS), multiA=0.8, multiB=1.3)
    for number, (name, kind, picture, *_) in enumerate(ELEMENTS.values(), 1):
        build.table(BOUNCE + "TTXianSu.csv", key="PID").put(
            number, type=kind, TypeN=name, Bkg=f"{picture}_back.png", Img=f"{picture}.png", hitAnima="pengzhuang", explodeAnima="zha"
        )
    for number, drawing in enumerate(FIELDS, 1):
        add_field(build, number, drawing)


def make(build):
    add_cards(build)
    add_bounce_game(build)
