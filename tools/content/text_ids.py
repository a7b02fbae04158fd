"""Where each theme's texts begin, so that no two themes ever use one id. Texts written by hand stay below these."""

UNIT = 700_000_000   # + unit
ITEM = 701_000_000   # + item
ARTIFACT = 702_000_000  # + artifact
RUNE = 703_000_000   # + rune
SYSTEM = 704_000_000  # + system; its panel while locked: + 100_000 more
TECH = 705_000_000   # + talent
STAR = 706_000_000   # + star
REWARD = 707_000_000  # + kind of points; mails + 1000, their arguments + 2000
GRADE = 708_000_000  # + grade
TAG = 710_000_000    # + mark of a skill
GEM = 711_000_000    # + gem
RULES = 712_000_000  # + system
GUIDE = 713_000_000    # + step; its marks: + 100_000 more
LINEUP = 714_000_000   # + group
SKILL = 1_000_000_000  # + skill * 100 + level
DOUBLE = 738_000_000  # + event; its explanation: + 100_000 more
LAND = 729_000_000  # + site; dragons, bounties and buffs of the territory stay below the first site
GUILD_LOG = 733_000_000  # + line of the log
