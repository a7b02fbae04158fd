"""Where each theme's texts begin, so that no two themes ever use one id. Texts written by hand stay below these."""

UNIT = 700_000_000   # + unit
ITEM = 701_000_000   # + item
GRADE = 708_000_000  # + grade
AURA = 709_000_000   # + aura
SKILL = 1_000_000_000  # + skill * 100 + level
