"""The chapters' maps: a place for each page, seen from high above, with its levels along a way. Writes ../scenes/maps.jsonl
and the pages with their buttons."""
import json
from math import cos, hypot, radians, sin, tan

from level.level_names import elite_levels, names
from level.level_places import THEMES, near, ring
from level.level_scenes import WAYS
from source import CONTENT

WIDTH, HEIGHT, VIEW = 1280, 720, 30
PITCH, AWAY = 50, 27.0


def ground(x, y):
    """What a point of the picture shows of the level ground."""
    half = tan(radians(VIEW / 2))
    right, up = (x - WIDTH / 2) / (HEIGHT / 2) * half, (HEIGHT / 2 - y) / (HEIGHT / 2) * half
    s, c = sin(radians(PITCH)), cos(radians(PITCH))
    way = (right, up * c - s, c + up * s)                  # looks along +z, downwards
    eye = (0, AWAY * s, -AWAY * c)
    far = -eye[1] / way[1]
    return eye[0] + way[0] * far, eye[2] + way[2] * far


def bend(points, steps=8):
    """A soft line through points."""
    line = []
    for n in range(len(points) - 1):
        a, b, c, d = (points[min(max(k, 0), len(points) - 1)] for k in (n - 1, n, n + 1, n + 2))
        for k in range(steps):
            t = k / steps
            line.append(tuple(0.5 * (2 * q + (r - p) * t + (2 * p - 5 * q + 4 * r - s) * t ** 2 + (3 * q - p - 3 * r + s) * t ** 3) for p, q, r, s in zip(a, b, c, d)))
    return line + [points[-1]]


def off(point, line):
    """Distance from a line."""
    best = 99.0
    for (ax, az), (bx, bz) in zip(line, line[1:]):
        wx, wz, px, pz = bx - ax, bz - az, point[0] - ax, point[1] - az
        t = min(1, max(0, (wx * px + wz * pz) / (wx * wx + wz * wz or 1)))
        best = min(best, hypot(px - wx * t, pz - wz * t))
    return best


def coast(line, spots, wide, room, step=0.35):
    """The edge of the land around a line and around the spots on it."""
    rough = lambda x, z: 0.22 * sin(1.7 * x + 0.9 * z) + 0.16 * sin(2.9 * z - 1.3 * x + 2)
    held = lambda x, z: max(wide + rough(x, z) - off((x, z), line), max(room + rough(x, z) / 2 - hypot(x - a, z - b) for a, b in spots))
    xs, zs = [x for x, _ in line], [z for _, z in line]
    left, back = min(xs) - 5, min(zs) - 5
    across, deep = int((max(xs) + 5 - left) / step) + 1, int((max(zs) + 5 - back) / step) + 1
    value = {(i, k): held(left + i * step, back + k * step) for i in range(across + 1) for k in range(deep + 1)}
    cut = lambda a, b: tuple(left * (n == 0) + back * (n == 1) + step * (p + (q - p) * value[a] / (value[a] - value[b])) for n, (p, q) in enumerate(zip(a, b)))
    follow = {}
    for i in range(across):
        for k in range(deep):
            corners = [(i, k), (i + 1, k), (i + 1, k + 1), (i, k + 1)]
            goes = [(a, b) for a, b in zip(corners, corners[1:] + corners[:1]) if (value[a] > 0) != (value[b] > 0)]
            ins = [edge for edge in goes if value[edge[0]] > 0]
            outs = [edge for edge in goes if value[edge[0]] <= 0]
            for one, other in zip(ins, outs if len(ins) == 1 else outs[1:] + outs[:1]):
                follow[tuple(sorted(one))] = (tuple(sorted(other)), cut(*one))
    rings = []
    while follow:
        start = here = next(iter(follow))
        ring = []
        while here in follow:
            here, point = follow.pop(here)
            ring.append([near(point[0]), near(point[1])])
        if here == start:
            rings.append(ring)
    return max(rings, key=len)


def page(name, key, theme, levels, things=(), wide=0.95, room=1.35):
    spots = [ground(x, y) for x, y in levels]
    line = bend(spots)
    point = lambda x, z: [near(x), 0.0, near(z)]
    return {"scene": name, "id": key, "theme": theme, "camera": {"flatAngle": 270.0, "verticalAngle": PITCH, "disToPlayer": AWAY},
            "view": {"pitch": PITCH, "away": AWAY, "fov": VIEW}, "outline": coast(line, spots, wide, room), "start": {"at": point(*spots[0]), "turn": 0},
            "route": [point(*spot) for spot in line], "monster_grounds": [{"at": point(*spot), "radius": 1.0} for spot in spots], "doors": [], "objects": [],
            "landmarks": [{"thing": thing, "at": point(*ground(x, y)), "turn": turn, "size": size} for x, y, thing, turn, size in things],
            "behind_the_edge": [], "underfoot": []}


# For each chapter: the map's theme, then where its ten levels lie, in points of the screen.
MAPS = {
    100: ("map-beach", [(150, 470), (330, 420), (520, 500), (720, 450), (920, 505), (1110, 410), (940, 300), (720, 280), (500, 300), (290, 215)]),
    200: ("map-reef", [(215, 330), (265, 195), (460, 165), (600, 280), (450, 390), (300, 500), (570, 510), (800, 440), (950, 310), (1100, 185)]),
    300: ("map-clockwood", [(370, 500), (205, 410), (200, 270), (375, 185), (640, 160), (900, 185), (1085, 275), (1080, 410), (905, 500), (640, 345)]),
    400: ("map-keep", [(150, 180), (400, 180), (650, 180), (900, 180), (1110, 250), (930, 350), (680, 350), (430, 350), (330, 505), (640, 510)]),
    500: ("map-cliffs", [(150, 510), (390, 490), (640, 520), (890, 490), (1100, 400), (870, 330), (620, 350), (370, 310), (560, 185), (820, 170)]),
    600: ("map-snow-town", [(140, 230), (330, 165), (540, 220), (740, 165), (960, 200), (1100, 330), (880, 370), (660, 350), (440, 400), (240, 500)]),
    700: ("map-fens", [(140, 430), (270, 290), (440, 180), (650, 200), (640, 350), (470, 480), (720, 520), (940, 450), (1000, 300), (1110, 170)]),
    800: ("map-orchard", [(150, 500), (400, 510), (660, 520), (920, 500), (1110, 380), (1050, 210), (800, 160), (520, 170), (380, 310), (680, 340)]),
    900: ("map-kettle", [(140, 500), (340, 440), (205, 310), (330, 195), (560, 250), (530, 410), (750, 510), (990, 470), (1080, 310), (860, 190)]),
    1000: ("map-steps", [(150, 520), (480, 510), (820, 520), (1100, 440), (840, 395), (540, 380), (240, 320), (445, 250), (800, 255), (640, 155)]),
    1100: ("map-quiet", [(170, 280), (250, 430), (460, 530), (740, 540), (980, 470), (1120, 320), (900, 290), (690, 390), (440, 330), (640, 185)]),
    1200: ("map-sea-floor", [(130, 190), (200, 340), (360, 460), (560, 530), (770, 520), (950, 440), (1090, 320), (1120, 180), (880, 170), (640, 300)]),
}

# What one sees from far: place on the screen, thing, turn (180 faces the reader), size.
THINGS = {
    100: [(215, 395, "striped umbrella", 160, 2.6), (430, 400, "picnic hamper", 190, 2.4), (600, 520, "picnic", 180, 2), (800, 380, "chairs on tables", 170, 2), (1010, 470, "coat rack", 190, 2.4), (1180, 300, "bathing machine", 200, 2.4), (830, 220, "bathing machine", 170, 2.4),
          (610, 215, "bonfire", 180, 2.4), (395, 330, "gull", 200, 2), (200, 150, "long table", 180, 2.6)],
    200: [(90, 200, "ship on its side", 200, 2.6), (370, 100, "anchor", 150, 3.4), (560, 130, "oyster bed", 180, 2.4), (720, 230, "slipway", 200, 1.8), (360, 350, "figurehead", 160, 2.6), (180, 450, "coil of rope", 180, 3), (690, 560, "lighthouse", 180, 1.1), (900, 500, "crate stack", 180, 2.4), (870, 540, "barrel", 180, 2.4), (925, 545, "barrel", 180, 2.4),
          (1080, 360, "anchor chain", 130, 2.8), (1190, 110, "row of cannon", 200, 2.4), (930, 130, "wreck", 150, 2.2)],
    300: [(640, 215, "great dial tree", 180, 2.8), (740, 300, "cuckoo house", 190, 3), (280, 215, "dial tree", 180, 2.4), (470, 130, "clock face", 180, 2.6), (930, 140, "pendulum", 180, 2.4), (1130, 260, "wardrobe", 200, 2.4), (1010, 480, "wind-up key", 200, 2.6), (560, 430, "sundial", 180, 3),
          (180, 300, "clock cart", 160, 2.2), (760, 430, "clock face", 190, 2)],
    400: [(520, 130, "armour stand", 180, 2.6), (780, 130, "stair", 180, 2), (1190, 200, "teal crystal", 180, 3.4), (780, 300, "coat rack", 180, 2.2), (550, 300, "torch", 180, 3), (210, 430, "teal crystal", 180, 3), (800, 560, "keep gate", 180, 1.2), (1030, 500, "nine bell niches", 190, 1.4)],
    500: [(270, 440, "wind horn", 160, 2.6), (520, 460, "wind horn", 200, 2.4), (770, 450, "goat bench", 180, 2.4), (990, 340, "balanced rock", 180, 2.6), (740, 290, "shelf of jars", 180, 2.4), (480, 260, "tent", 180, 2.6), (250, 250, "runestone", 180, 2.4), (690, 130, "signal hill", 180, 1.8),
          (930, 110, "torn sail", 200, 3)],
    600: [(235, 130, "buried gate", 180, 2), (435, 130, "washing line", 180, 2.4), (640, 120, "icicle organ", 180, 2.4), (860, 120, "sledge hut", 190, 2), (1080, 150, "watch box", 200, 2.4), (985, 290, "chimney", 180, 2.4), (790, 285, "coal shed", 180, 1.3), (760, 500, "toy shop", 180, 1.2),
          (340, 320, "frozen fountain", 180, 2.2), (120, 400, "great stove", 160, 2.8)],
    700: [(210, 200, "bottle heap", 180, 3), (340, 130, "post box", 180, 2.6), (550, 110, "cork raft", 180, 2.4), (740, 300, "medicine cabinet", 190, 2.6), (350, 420, "post counter", 170, 2.2), (610, 425, "bottle wall", 180, 1.4), (1060, 500, "bottle heap", 200, 3), (900, 240, "bronze bottle", 180, 3.2),
          (1190, 110, "cork throne", 200, 2.8)],
    800: [(90, 420, "locked gate", 150, 2.4), (530, 570, "windfall", 180, 2.8), (790, 440, "picnic", 180, 2), (1180, 430, "fence", 180, 2.4), (1160, 140, "ladder", 200, 2.6), (930, 110, "school bench", 180, 2.4), (660, 105, "cider press", 180, 2.4), (390, 110, "hedge knights stand", 180, 2),
          (290, 380, "garden shed", 160, 2.2), (770, 280, "lectern", 190, 3), (560, 270, "school bench", 180, 2)],
    900: [(70, 420, "giant bellows", 140, 2.2), (440, 480, "coal heap", 180, 2.6), (90, 250, "great stove", 150, 2.6), (430, 140, "steam whistle", 180, 2.8), (660, 190, "kitchen range", 190, 2.2), (650, 400, "copper pipe", 180, 2.4), (870, 440, "tea table", 180, 2.2), (1100, 530, "casting pit", 200, 2),
          (1180, 260, "bell mould", 200, 2.8), (970, 230, "warm bell mould", 200, 2.8), (860, 110, "forge", 180, 3)],
    1000: [(310, 470, "milestone", 180, 2.4), (650, 470, "sunflower bed", 180, 2), (960, 530, "bronze urn", 180, 3), (1190, 380, "balustrade", 200, 2.4), (690, 350, "parasol stand", 180, 2.4), (370, 370, "bronze statue", 180, 2.4), (110, 260, "picnic", 170, 2), (620, 240, "stone bench", 180, 2.6),
           (900, 220, "milestone", 190, 2.4), (640, 95, "great sundial", 180, 3.2)],
    1100: [(90, 190, "wall without a door", 160, 2), (120, 450, "ticket booth", 150, 2.2), (600, 480, "theatre seats", 180, 2.2), (860, 560, "theatre clock", 190, 2.4), (1090, 500, "cloakroom counter", 200, 2.2), (1190, 240, "shelf of voices", 210, 2.4), (990, 210, "ticket booth", 200, 2.2),
           (560, 330, "shelf of labelled things", 180, 2.2), (330, 260, "white curtain", 170, 2.6), (640, 110, "theatre front", 180, 2.6), (800, 150, "prompters box", 190, 2.2)],
    1200: [(230, 120, "wreck", 160, 2.2), (100, 420, "lost-property heap", 160, 2.4), (470, 420, "crack of light", 180, 1.4), (660, 460, "jelly", 180, 3), (860, 430, "bell rope", 190, 3), (1160, 440, "nine hooks", 200, 2.4), (1010, 240, "bell rope", 190, 3), (990, 110, "groove in the sand", 180, 2.4),
           (780, 130, "one hook", 180, 3), (545, 250, "brass bell post", 170, 6)],
}

# The elite page shows the same place as it once was. Where that takes more than other colours it has a theme of its own.
THEN = {100: "map-beach-then", 200: "map-reef-then"}
ELITE = [0, 2, 4, 7, 9, 5, 1, 8, 3, 6]           # its levels lie where these of the ten do


# Behind whoever waits in a level, in the entry of the level: theme, and what stands in the distance.
STAGES = {100: ("beach", ["bathing machine", "striped umbrella", "long table"]), 200: ("reef", ["ship on its side", "mast", "anchor"]), 300: ("clockwood", ["great dial tree", "clock face", "wardrobe"]),
          400: ("keep", ["nine bell niches", "armour stand", "teal crystal"]), 500: ("cliffs", ["wind horn", "balanced rock", "torn sail"]), 600: ("snow town", ["toy shop", "frozen fountain", "chimney"]),
          700: ("fens", ["bottle heap", "willow", "post counter"]), 800: ("orchard", ["apple tree", "garden shed", "locked gate"]), 900: ("kettle", ["bell mould", "forge", "great stove"]),
          1000: ("steps", ["great sundial", "bronze statue", "sunflower bed"]), 1100: ("quiet", ["theatre front", "theatre seats", "white curtain"]), 1200: ("sea floor", ["wreck", "bell rope", "brass bell post"])}


# The ten levels of the first chapter lead along ten stretches of the coast.
COAST = {"Daying_KM2": ("wet sand", ["wreck", "rowing boat", "mooring post"]), "Daying_KM4": ("dunes", ["striped umbrella", "fence", "signpost"]), "Daying_KM3": ("beach", ["picnic", "striped umbrella", "tea table"]),
         "Daying_KM5": ("dry pier", ["toll booth", "crate stack", "lamp post"]), "Daying_KM6": ("promenade", ["bathing house", "coat rack", "chairs on tables"]), "Daying_KM7": ("misty flats", ["wreck", "mast", "mooring post"]),
         "Daying_KM8": ("bathing machines", ["bathing machine", "red machine", "gold machine"]), "Daying_KM9": ("bonfire night", ["bonfire twelve", "bonfire", "bench"]), "Daying_KM10": ("tide mark", ["great shell", "coral", "anchor"]),
         "Daying_KM11": ("every plate", ["laid table", "plate stack", "chair"])}


# Where something is guarded its page shows the same stretch of the coast.
BESIDE = {"Daying_TD2": "Daying_KM9"}


# Places of later chapters with an hour of their own: what stands along their way, its end in the middle.
OWN = {scene: (theme, list(dict.fromkeys([thing for _, _, thing, *_ in sights[::-1]] + things))[:3])
       for scene, _, _, _, theme, _, _, sights in WAYS for chapter, (usual, things) in STAGES.items()
       if theme in (usual, "gangways") and chapter > 100 and (CONTENT / "scenes" / "dress" / f"{scene}.txt").exists()}


def stage(chapter, n):
    """A yard seen from a man's height."""
    theme, things = STAGES.get(chapter) or COAST.get(chapter) or OWN[chapter]
    point = lambda x, z: [near(x), 0.0, near(z)]
    return {"scene": f"entry_{chapter}", "id": 230 + n, "theme": theme, "dress": f"{chapter}", "camera": {"flatAngle": 270.0, "verticalAngle": 17, "disToPlayer": 5.2}, "outline": ring(0, 1, 4.6), "start": {"at": point(0, 0), "turn": 0},
            "route": [point(0, 0), point(0, 4)], "monster_grounds": [], "doors": [], "objects": [],
            "landmarks": [{"thing": thing, "at": point(x, z), "turn": turn, "size": size} for thing, (x, z, turn, size) in zip(things, ((0.4, 7.6, 180, 2.6), (-3.6, 5.6, 150, 1.5), (3.7, 5.2, 210, 1.5)))],
            "behind_the_edge": THEMES[theme][2].split(), "underfoot": THEMES[theme][3].split(), "pictures": {f"entry_{chapter}": [f"entry_{chapter}", 768, 608]}}


MODES = {"entry_modes": "ACT_Yegesl", "activity_gold": "ACT_Dixialongcheng", "activity_experience": "ACT_Yegesl", "activity_strength": "ACT_Msxg", "activity_agility": "ACT_Bingfenggu", "activity_wits": "ACT_Zhaozeshidi"}


def pages():
    """Each with the pictures for which it stands: the map itself, a strip of it for the chapter's reward; and the chapter's stage."""
    for n, (chapter, (theme, levels)) in enumerate(MAPS.items()):
        for then in ("", "_elite"):
            scene = f"map_{chapter}{then}"
            pictures = {scene: [scene, 1920, 1080], f"chapter_{chapter}{then}": [scene, 1152, 324]} | ({} if then or n else {name: [place, 768, 608] for name, place in MODES.items()})
            yield page(scene, 200 + n, THEN.get(chapter, theme) if then else theme, levels, THINGS[chapter]) | {"pictures": pictures}
        yield stage(chapter, n)
    for n, scene in enumerate([*COAST, *OWN]):
        yield stage(scene, 20 + n)


# ---- the pages of the chapter map, with a button on each level ---------------------------------------------

FOOT = 48, 82                                    # of a level's button: where it stands
ROW = '  <Use template="Prefab/Row/MapLevel" name="{name}" x="{x}" y="{y}">{looks}</Use>'
STARS = {"some": '<Set path="Stars/Star3" sample.sprite="chapter/Star2" />', "next": '<Set path="Icon/EffectTarget" sample.sprite="battle/portrait-frame" />' + "".join(f'<Set path="Stars/Star{n}" sample.sprite="chapter/Star2" />' for n in (1, 2, 3)),
         "shut": '<Set path="Stars" sample.active="no" />'}


def clear(x, y, name):
    """Moves a level inwards until its name is on the screen, and beside the buttons that turn the page."""
    edge = 12 + len(name) * 4.7 + (66 if 310 < y < 380 else 0)
    return min(max(x, edge), WIDTH - edge)


def template(chapter, elite):
    """A page as the game loads it; its samples show somebody halfway through."""
    spots = MAPS[chapter][1]
    spots = [spots[n] for n, _ in zip(ELITE, elite_levels(chapter))] if elite else spots
    buttons = ["LevelScene"] + [f"LevelScene ({n})" for n in range(1, len(spots))]
    rows = []
    for n, (name, (x, y)) in enumerate(zip(buttons, spots)):
        en, zh, *_ = names(chapter)[f"e{n + 1}" if elite else str(n + 1)]
        share = n / len(spots)
        state = "some" if share == 0.5 or elite and n == 2 else "next" if 0.55 < share < 0.65 else "shut" if share > 0.65 else ""
        icon = (' sample.sprite="chapter/JY"' if elite else "") + (' sample.grey="yes"' if state == "shut" else "")
        looks = (f'<Set path="Icon"{icon} />' if icon else "") + f'<Set path="Name" sample="{en}" sample.zh="{zh}" />' + STARS.get(state, "")
        rows.append(ROW.format(name=name, x=round(clear(x, y, en)) - FOOT[0], y=round(y) - FOOT[1], looks=looks))
    fields = "; ".join("@" + name for name in buttons)
    return "\n".join(['<Object depth="-1" rtl="Keep">', f'  <Component class="UIMap" SceneButtons="{fields}" />', '  <Picture name="Map1Bg" sample.picture="scene/login" />', *rows, "</Object>", ""])


def write():
    (CONTENT / "scenes" / "maps.jsonl").write_text("".join(json.dumps(row, ensure_ascii=False) + "\n" for row in pages()), encoding="utf-8")
    for chapter in MAPS:
        for elite in (0, 1):
            (CONTENT / "templates" / "Prefab" / "Maps" / f"Map{chapter + elite}.xml").write_text(template(chapter, elite), encoding="utf-8")
