"""What the player gets: rewards for points, bonds and mails."""

import text_ids
from frame import add

PLAYER_LEVELS, BOND_LEVELS, FATE_LEVELS, QUICK_IDLES = 200, 3, 30, 10
DAY = 86400


def times(reward, factor):
    """A reward cell such as "100001,500|103001,1", so many times over."""
    pairs = (pair.split(",") for pair in str(reward).split("|") if pair)
    return [(int(item), int(count) * factor) for item, count in pairs]


def add_points(build):
    points = build.table("tables/Config_Point.csv", key="RewardID")
    for row in build.source("points"):
        text = build.text("rewards", text_ids.REWARD + row["kind"], name=row["title"], desc=row["title"])
        for place, step in enumerate(str(row["steps"]).split("|"), 1):
            points.put(row["kind"] * 100 + place, PointKind=row["kind"], PointGet=step, TextID=text,
                       Reward=times(row["reward"], place))  # fmt: skip


def add_gift_steps(build):
    names = {row["id"]: row["name"] for row in build.source("items")}
    steps = build.table("tables/gift/Config_MultipleGift.csv", key="Index")
    for place, row in enumerate(build.source("gift_steps"), 1):
        steps.put(
            place, SystemID=row["gift"], GiftID=row["item"], ReceiveType=1, Value=row["day"], LimitType=0, LimitNum=0,
            GiftContent=[1, (row["reward"], row["count"])],
            Text=f"第{row['day']}天：{names[row['reward']]}×{row['count']}",
        )  # fmt: skip


def add_bonds(build):
    bonds = build.table("tables/Config_Fetters.csv", key="FettersID")
    ranks = {str(hero["id"]): hero["rank"] for hero in build.source("heroes")}
    for row in build.source("bonds"):
        heroes = str(row["heroes"]).split("|")
        top = min(ranks[hero] for hero in heroes)  # the last level asks for no more than all of them can reach
        members = {f"Hero{place}": heroes[place - 1] if place <= len(heroes) else 0 for place in range(1, 6)}
        for level in range(1, BOND_LEVELS + 1):
            raises = [add(row[f"prop{i}"], row[f"value{i}"] * level) for i in (1, 2)]
            bonds.put(
                row["bond"] * 10 + level, FettersKind=row["bond"], FettersName=row["name"], FettersLv=level,
                FettersGrade=1 + (top - 1) * level // BOND_LEVELS, ActCostItem=102002, ActCostNum=20 * level,
                FettersPoint=10 * level, FettersAttr=raises, **members,
            )  # fmt: skip
    fate = build.table("tables/Config_Fate.csv", key="FateLv")
    for level in range(1, FATE_LEVELS + 1):
        fate.put(level, FateFetters=20 * level + 2 * level * level, FateReward=[(100002, 50 + 10 * level)],
                 FateAttr=[add(101, 200 * level), add(102, 15 * level)])  # fmt: skip


def add_mails(build):
    mails = build.table("tables/Config_mail.csv", key="MailId")
    for row in build.source("mails"):
        text = build.text("rewards", text_ids.REWARD + 1000 + row["id"], name=row["title"], desc=row["body"])
        mails.put(row["id"], MailTitle=row["title"], MailSender=row["sender"], MailValPer=row["days"] * DAY,
                  TextID=text, GetWaySeat=row["way"], MailAnnex=row["gifts"])  # fmt: skip
    arguments = build.table("tables/Config_MailArgs.csv", key="MailArgs")
    for place, row in enumerate(build.source("mail_args"), 1):
        text = build.text("rewards", text_ids.REWARD + 2000 + place, name=row["words"], desc=row["words"])
        arguments.put(row["id"], TextID=text)


def add_account(build):
    levels = build.table("tables/Config_Player.csv", key="PlayerLv")
    gathered = 0
    for level in range(1, PLAYER_LEVELS + 1):
        step = 100 + 40 * (level - 1) + 4 * (level - 1) ** 2
        levels.put(level, PlayerEXP=step, PlayerEXPA=gathered)
        gathered += step
    frames = build.table("tables/Config_PictureFrame.csv", key="HeadFrameId")
    for row in build.source("head_frames"):
        frames.put(row["id"], HeadFrameName=row["name"], HeadFrameIco=f"frame_{int(row['id']) % 100}.png")
    idle = build.table("tables/Config_QuickHang.csv", key="UseCount")
    for use in range(1, QUICK_IDLES + 1):
        idle.put(use, UseCost=[(100002, min((use - 1) * 20, 150))] if use > 1 else [])


def make(build):
    add_points(build)
    add_gift_steps(build)
    add_bonds(build)
    add_mails(build)
    add_account(build)
