"""The arenas and the tournament: what their ranks pay, and the score arena's stages."""

GOLD, GEMS, COINS, SCROLL = 100001, 100002, 105002, 103002
TIER_TEXTS, SCORE_ARENA_TITLE = 46000125, 54025000
NUMERALS = "ⅠⅡⅢⅣⅤ"
# A tier's name, its stages, and how many points each of them spans
TIERS = [("青铜", 3, 50), ("白银", 3, 80), ("黄金", 3, 100), ("铂金", 3, 120), ("钻石", 5, 150), ("星耀", 5, 200), ("王者", 1, 0)]
# Ranks as each table reads them, and their share of the first prize in percent
ARENA = {1: 100, 2: 80, 3: 65, 4: 55, 10: 45, 21: 35, 51: 25, 101: 18, 501: 12, 2001: 8}
SCORE_ARENA = {1: 100, 2: 80, 3: 65, 10: 50, 20: 38, 50: 28, 100: 20, 200: 12}
CHAMPION = {1: 100, 2: 75, 3: 55, 4: 48, 5: 40, 9: 28, 17: 18, 33: 10}


def share_of(prize, percent):
    counts = {item: count * percent // 100 for item, count in prize.items()}
    return "|".join(f"{item},{count}" for item, count in counts.items() if count)


def make_stages(build, table):
    stage = points = 0
    for tier, (name, stages, span) in enumerate(TIERS):
        build.text("arena_stages", TIER_TEXTS + tier, name=name, desc=name)
        for level in range(stages):
            stage += 1
            prize = {GEMS: 20 + 10 * stage, COINS: 50 * (tier + 1), SCROLL: tier if level == 0 else 0}
            table.put(100 + stage, RewardType=2, Rank=stage, RankName=name + (NUMERALS[level] if span else ""),
                      PointsRequire=points, SeasonReward=share_of(prize, 100))  # fmt: skip
            points += span


def make(build):
    arena = build.table("tables/Config_Arena.csv", key="RewardId")
    for number, (rank, percent) in enumerate(ARENA.items(), 1):
        arena.put(number, Rank=rank, DailyReward=share_of({GEMS: 200, COINS: 300}, percent),
                  SeasonReward=share_of({GEMS: 2000, COINS: 3000, GOLD: 500000, SCROLL: 5}, percent))  # fmt: skip

    score = build.table("tables/Config_PointArena.csv", key="RewardId")
    for number, (rank, percent) in enumerate(SCORE_ARENA.items(), 1):
        score.put(number, RewardType=1, Rank=rank, SeasonReward=share_of({GEMS: 1500, COINS: 2000, SCROLL: 4}, percent))
    make_stages(build, score)
    build.text("arena_stages", SCORE_ARENA_TITLE, name="积分竞技场", desc="积分竞技场")

    champion = build.table("tables/Champion_RewardRank.csv", key="ConfigID")
    for number, (rank, percent) in enumerate(CHAMPION.items(), 1):
        champion.put(number, RankType=1, RankRange=rank, Reward=share_of({GEMS: 3000, COINS: 5000, SCROLL: 10}, percent))
