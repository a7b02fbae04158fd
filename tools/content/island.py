"""The shape of the territory's island: the curves that are painted, where the leader can walk, and what grows there."""

import math
import random

TILE, COLUMNS, ROWS = 512, 9, 14
WIDTH, HEIGHT = TILE * COLUMNS, TILE * ROWS
CELL = 48  # of the walk map
HOME = (2304, 3700)
LANDS = {0: (2304, 3580), 1: (1400, 5600), 2: (3200, 5650), 3: (4150, 3600), 4: (3250, 1450), 5: (1400, 1450), 6: (450, 3600)}
DOOR = 165  # how far below a site's middle the road passes
HALF_WIDTH = {"river": 52, "ridge": 100, "road": 56}


def curve(points, closed=False, step=24):
    """Places along the smooth line through these points."""
    around = [points[-1], *points, *points[:2]] if closed else [points[0], *points, points[-1]]
    line = []
    for a, b, c, d in zip(around, around[1:], around[2:], around[3:]):
        count = max(1, round(math.dist(b, c) / step))
        for u in (i / count for i in range(count)):
            line.append(tuple(
                b[k] + u * ((c[k] - a[k]) + u * ((2 * a[k] - 5 * b[k] + 4 * c[k] - d[k]) + u * (3 * (b[k] - c[k]) + d[k] - a[k]))) / 2
                for k in (0, 1)
            ))  # fmt: skip
    return line + [line[0] if closed else points[-1]]


def cell_of(place):
    return int(place[0] // CELL), int(place[1] // CELL)


def cells_near(places, radius):
    reach = range(-int(radius // CELL) - 1, int(radius // CELL) + 2)
    return {
        (column + i, row + j)
        for place in places for column, row in [cell_of(place)] for i in reach for j in reach
        if math.dist(place, ((column + i + 0.5) * CELL, (row + j + 0.5) * CELL)) <= radius
    }  # fmt: skip


def cells_inside(outline):
    cells = set()
    for row in range(HEIGHT // CELL):
        y = (row + 0.5) * CELL
        cuts = sorted(ax + (y - ay) / (by - ay) * (bx - ax) for (ax, ay), (bx, by) in zip(outline, outline[1:]) if (ay > y) != (by > y))
        for left, right in zip(cuts[::2], cuts[1::2]):
            cells |= {(column, row) for column in range(round(left / CELL), round(right / CELL))}
    return cells


def land_at(place):
    return min(LANDS, key=lambda land: math.dist(place, LANDS[land]))


def door_of(place):
    return place[0], place[1] - DOOR


def stop_at(place):
    """Where the leader stands without hiding the site."""
    return place[0] - 190, place[1] - 150


def beside_events(place):
    """A tall phone that shows the fortress has its column of events over this strip: what would stand there stands beside it."""
    x, y = place
    return (2016, y + 48) if 1740 < x < 1990 and 4250 < y < 4700 else place


class Island:
    def __init__(self, lines, sites):
        """`lines`: the rows of land_lines.csv. `sites`: the places of those that stand for good, by their ids."""
        self.random = random.Random(7)
        self.sites = [*sites.values(), HOME]
        self.clearings = []
        self.lines = {}
        for line in lines:
            points = [tuple(map(int, word.split())) if " " in word else door_of(sites[int(word)]) for word in line["through"].split("|")]
            self.lines.setdefault(line["kind"], []).append(curve(points, line["kind"] in ("coast", "lake")))
        self.ground = cells_inside(self.lines["coast"][0]) - cells_near(self.places("coast"), 50)
        self.water = cells_near(self.places("river"), HALF_WIDTH["river"]).union(*map(cells_inside, self.lines["lake"]))
        self.ridges = cells_near(self.places("ridge"), HALF_WIDTH["ridge"])
        self.roads = cells_near(self.places("road"), HALF_WIDTH["road"])

    def places(self, kind):
        return [place for line in self.lines[kind] for place in line]

    def is_dry(self, place):
        return cell_of(place) in self.ground - self.water

    def find_clearing(self, land):
        """A free place in this land, or near it, for something that comes and goes."""
        if not self.clearings:
            taken = cells_near(self.places("road")[::2], 130) | cells_near(self.places("coast")[::2], 230)
            taken |= cells_near((self.places("river") + self.places("ridge") + self.places("lake"))[::2], 215)
            free = [((c + 0.5) * CELL, (r + 0.5) * CELL) for c, r in sorted(self.ground - taken - cells_near([HOME], 760))]
            # Above and below a site stand its name and its buttons.
            self.clearings = [(x, y) for x, y in free if all(math.hypot((x - a) / 330, (y - b) / 420) > 1 for a, b in self.sites)]
        between = tuple((2 * a + b) / 3 for a, b in zip(LANDS[land], HOME))
        place = tuple(map(round, min(self.clearings, key=lambda place: math.dist(place, between))))
        self.clearings = [other for other in self.clearings if math.dist(place, other) > 240]
        self.sites.append(beside_events(place))
        return self.sites[-1]

    def sow(self, villages):
        """Fields beside the villages, wherever there is room: their middles."""
        wild = self.places("river")[::2] + self.places("lake")[::2]
        free = self.ground - self.ridges - self.water - cells_near(self.places("road")[::2], 75) - cells_near(wild, 110)
        self.fields = []
        for x, y in villages:
            for turn in range(12):
                middle = x + 300 * math.cos(turn * math.pi / 6), y + 230 * math.sin(turn * math.pi / 6)
                far = [math.dist(middle, other) > 250 for other in self.sites if other != (x, y)]
                far += [math.dist(middle, other) > 200 for other in self.fields]
                if all(far) and cells_near([middle], 80) <= free:
                    self.fields.append(middle)

    def furrows(self):
        """The lines that are ploughed, each field leaning a little."""
        return [[(x - 92 + 9 * row, y - 52 + 26 * row), (x + 62 + 9 * row, y - 52 + 26 * row)] for x, y in self.fields for row in range(5)]

    def walk_map(self, houses):
        """A line of text for each row of cells, the top one first: "." can be walked on."""
        walls = cells_near([(x, y - 50) for x, y in houses], 70) | cells_near([(HOME[0], HOME[1] + up) for up in (60, 190)], 235)
        free = ((self.ground - self.water - self.ridges) | self.roads) - walls
        rows = ["".join(".#"[(column, row) not in free] for column in range(WIDTH // CELL)) for row in range(HEIGHT // CELL)]
        return "\n".join([str(CELL), *reversed(rows)]) + "\n"

    def bridges(self):
        """The stretches of road that lie over water."""
        wet = cells_near(self.places("river"), 90)
        stretches = [[]]
        for road in self.lines["road"]:
            for place in [*road, (-1, -1)]:
                if cell_of(place) in wet:
                    stretches[-1].append(place)
                elif stretches[-1]:
                    stretches.append([])
        return [stretch for stretch in stretches if len(stretch) > 3]

    def at_sea(self):
        """Ships and what they keep away from, off the coast."""
        for number, (x, y) in enumerate(self.places("coast")[20::31], 1):
            away = 1 + 270 / math.dist((x, y), HOME)
            x, y = HOME[0] + (x - HOME[0]) * away, HOME[1] + (y - HOME[1]) * away
            if 100 < x < WIDTH - 100:
                yield f"sea_{(1, 2, 1, 3, 4)[number % 5]}", x, y, 170

    def scenery(self, lairs):
        """Picture, foot and size of all that stands about: the fortress, the dragons' stones, mountains along the ridges, groves, ships."""
        things = [("home", HOME[0], HOME[1] - 110, 480), *(("lair", x, y - 130, 190) for x, y in lairs), *self.at_sea()]
        passes = cells_near(self.places("road")[::2], 130)
        for x, y in self.places("ridge")[::3]:
            foot = x + self.random.uniform(-45, 45), y + self.random.uniform(-70, -20)
            if cell_of(foot) in passes:
                continue
            size = self.random.uniform(170, 270)
            if all(cell_of((foot[0] + side * size / 2, foot[1])) in self.ground for side in (-1, 1)):  # none stands in the sea
                things.append((f"peak_{land_at(foot)}", *foot, size))
        free = self.ground - self.ridges - cells_near(self.places("river") + self.places("lake"), 95) - self.water
        free -= cells_near(self.places("road"), 80) | cells_near([(x, y + 70) for x, y in self.places("road")], 50)
        free -= cells_near([(x, y - 70) for x, y in self.sites], 215) | cells_near([HOME], 300) | cells_near(self.fields, 150)
        for column, row in sorted(free):
            grove = math.sin(column * 0.33 + 1) * math.sin(row * 0.29) + 0.4 * math.sin(column * 0.9 + row * 0.7)
            foot = (column + self.random.random()) * CELL, (row + self.random.random()) * CELL
            if self.random.random() < (0.42 if grove > 0.15 else 0.02):
                things.append((f"tree_{land_at(foot)}_{self.random.randint(1, 2)}", *foot, self.random.uniform(95, 150)))
            elif self.random.random() < 0.05:
                things.append((f"bush_{land_at(foot)}", *foot, self.random.uniform(44, 66)))
        stops = [stop_at(site) for site in self.sites]  # nobody who waits there stands on the tip of a tree
        covered = lambda x, y: any(abs(x - a) < 90 and -20 < b - y < 170 for a, b in stops)
        things = [thing for thing in things if thing[0][:4] != "tree" or not covered(*thing[1:3])]
        return [[name, *map(round, numbers)] for name, *numbers in things]


def svg_path(lines):
    """As a painter wants them, with y pointing down."""
    return " ".join("M" + " ".join(f"{x:.0f} {HEIGHT - y:.0f}" for x, y in line) for line in lines)
