"""How guests mark the ground, as a fight's acts use it: what all of them do, and what only one does."""
from math import atan2, degrees, hypot

from units.monsters import SHAPED_MARKS, SHAPES

UNDER, GREAT, LANE = 306000001, 306000002, 306000003       # blows that fall on marked ground, in monsters.py

# ---- marks: [tenths of a second, blow, around him, how many, tenths of a pace from him, degrees] -------------


def under(at=0):
    """One under each hero."""
    return [[at, UNDER, 0, 1, 0, 0]]


def hunt(times, apart=12, at=0):
    """Again and again under each hero, near or far: keep walking."""
    return [mark for n in range(times) for mark in under(at + n * apart)]


def out(at=0):
    """All around him: run."""
    return [[at, GREAT, 1, 1, 0, 0]]


def flood(at=0):
    """A great one under each hero: run at once, and far."""
    return [[at, GREAT, 0, 1, 0, 0]]


def ring(at=0):
    """Everywhere but beside him: come near."""
    return [[at, UNDER, 1, 10, 26, 0]]


def star(lanes, at=0, turn=0):
    """Lanes from him to the walls, with room between them."""
    return [[at, LANE, 1, lanes, 0, turn]]


def hand(lanes, apart=5):
    """One lane after another, as the hand of a clock goes: walk ahead of it, or wait until it has passed."""
    return [mark for n in range(lanes) for mark in star(1, n * apart, n * 360 // lanes)]


# ---- what only one guest does: who he is, drawn on the ground ---------------------------------------------------
# Somewhere within two paces no mark lies, at any moment: who steps there once is safe. Lengths in paces, from the guest towards the player's hero or from
# where the hero stands ("ahead" is away from the guest), times in tenths of a second.

ANYHOW, GUEST, HERO, HERO_NOW, FLOOR = 1, 2, 3, 4, 5        # around the guest, turned anyhow or to the player's hero; around the hero, as a row begins or by then; on what is painted on his floor
CIRCLE, GREAT_CIRCLE, LINE, WEDGE, RING, FIELD = range(SHAPED_MARKS, SHAPED_MARKS + 6)
NEXT = 20                                                   # what comes down after the others shows when those have struck


def lay(shape, of, x=0.0, z=0.0, wide=0.0, long=0.0, yaw=0, at=0):
    """One mark, so far aside and ahead. A circle is "wide" to each side, a ring has a free middle "long" to each side, a line begins at its place, a field lies around it."""
    turn = round(degrees(atan2(x, z)))
    return [[at, shape, of, 1, round(hypot(x, z) * 10), turn, yaw - turn, round(wide * 10), round(long * 10)]]


def softer(marks):
    return [[at, blow + 10, *rest] for at, blow, *rest in marks]


def later(at, marks):
    return [[at + own, *rest] for own, *rest in marks]


def in_turn(*parts, breath=6):
    """Nobody reads red over red: each part comes when the one before it has struck, and one has seen that one is off it."""
    marks = []
    for part in parts:
        struck = max((at + round(SHAPES[(blow - SHAPED_MARKS) % 10][1] * 10) for at, blow, *_ in marks), default=-1)
        marks += later(struck + breath, part)
    return marks


def himself(at=0, wide=1.1, long=5.5):
    """He comes, through where one is by then: out of his way."""
    return [lay(LINE, GUEST, wide=wide, long=long, at=at)[0] + [1]]


def pounces(at=0, wide=1.6):
    """He comes down on one's head."""
    return [lay(CIRCLE, HERO_NOW, wide=wide, at=at)[0] + [20]]


def all_of(*parts):
    return [mark for part in parts for mark in part]


def wall(door, at=0):
    """The Doorman's: a wall from end to end, and a door in it, so far aside. Go and stand in the doorway."""
    half, far = 0.75, 6.0
    side = far - half
    return all_of(*(lay(FIELD, GUEST, door + way * (half + side / 2), 1.5, side / 2, 8, at=at) for way in (-1, 1)))


def lumps(count):
    """Sugar in a row, the first on one's toes: step over it, not along it."""
    return all_of(*(lay(FIELD, HERO_NOW, 1.55 * ((n + 1) // 2) * (-1) ** n, 0, 0.75, 1.5, at=2 * n) for n in range(count)))


def parasol(times):
    """Every other panel, and then the ones between: a step aside, and back again."""
    return [[n * NEXT, WEDGE, GUEST, 3, 0, n * 60, 0, 42, 42] for n in range(times)]


def crumbs(times):
    """Crumbs all over the floor: on tiptoe, between them."""
    apart, rows = 1.7, range(-2, 3)
    spots = [((x + z / 2) * apart, z * apart * 0.87) for z in rows for x in rows if abs(x + z) < 3]
    return all_of(*(lay(CIRCLE, HERO, x + n * apart / 2, z + n * apart * 0.29, 0.55, at=n * NEXT) for n in range(times) for x, z in spots))


def channels(times):
    """Red channel, green channel: cross the line, and later back."""
    return all_of(*(lay(FIELD, GUEST, (-0.6 + 2.5) if n % 2 == 0 else (-0.6 - 2.5), 1.5, 2.5, 9, at=n * NEXT) for n in range(times)))


def hat():
    """A hat falls over one's head: stand still inside while the brim comes down, then out, because the rest of it comes, too."""
    return lay(RING, HERO, wide=2.2, long=0.8) + lay(CIRCLE, HERO, wide=0.9, at=NEXT)


def hats(times, apart=11):
    """It rains hats: one where one stands, and one at each side. On, and between them. From 31 on the next ones come when these have fallen, in a round, too; from 36 on after a breath."""
    return all_of(*(lay(CIRCLE, HERO_NOW, side * 2.1, 0.8 * (-1) ** n * side, 0.9 if side == 0 else 0.7, at=n * apart) for n in range(times) for side in (0, 1, -1)))


def mop(strokes):
    """To and fro behind one's heels: don't stop."""
    return all_of(*(lay(FIELD, HERO_NOW, wide=1.3, long=1.1, yaw=25 * (-1) ** n, at=n * 7) for n in range(strokes)))


def trunks():
    """He falls on one's head, and then outwards to all sides: away from under him, and back to his feet."""
    return lay(LINE, GUEST, wide=0.9, long=6.5) + [[NEXT, LINE, GUEST, 6, 15, 30, 0, 7, 50]]


def plates():
    """Plates that roll from the table, straight on: out of their way."""
    return [[far * 3, CIRCLE, GUEST, 1, 12 + far * 13, turn, 0, 7, 0] for turn in (0, -55, 55) for far in range(4)]


def chain(links=3, way=1, steps=8):
    """A chain goes round like a hand: walk ahead of it, or let it pass."""
    return [[n * 5, CIRCLE, GUEST, 1, 13 + link * 13, way * (n * 45 - 90), 0, 6, 0] for n in range(steps) for link in range(links)]


def roll(times):
    """Something heavy comes through, and back again: far aside, each time."""
    return all_of(*(lay(LINE, HERO_NOW, 0, 4 * (-1) ** (n + 1), 0.8, 8, 180 * (n % 2), n * NEXT) for n in range(times)))


def through():
    """Something heavy comes from behind one, and goes on."""
    return lay(LINE, HERO_NOW, 0, -3.5, 1.1, 9)


def far_lesson(at=0, room=1.5):
    """Everywhere but beside her: come near."""
    return lay(RING, GUEST, wide=4.5, long=room, at=at)


def near_lesson(at=0):
    return lay(GREAT_CIRCLE, GUEST, wide=2.3, at=at)


def bow_wave(at=0):
    """To both sides of her bow, and then she comes herself: stay before her, then get out."""
    return all_of(*(lay(LINE, GUEST, side * 1.1, 0, 0.5, 6.5, side * 12, at=at) for side in (-1, 1)), lay(LINE, GUEST, wide=0.8, long=6.5, at=at + NEXT))


def yarn():
    """A thread that unwinds: step over it."""
    return [[n * 2, CIRCLE, GUEST, 1, round(9 + n * 2.3), n * 38, 0, 6, 0] for n in range(15)]


def loop():
    """His thread, round whoever steers: out of it before he pulls it tight."""
    return lay(CIRCLE, HERO_NOW, wide=1.7)


def burst(wide):
    """He nearly goes off: be so far away by then."""
    return lay(GREAT_CIRCLE, GUEST, wide=wide)


def fuse():
    """A fuse burns towards him, and at its end he goes off: be far away by then."""
    return [[n * 3, CIRCLE, GUEST, 1, 50 - n * 7, 40 - n * 12, 0, 4, 0] for n in range(6)] + lay(GREAT_CIRCLE, GUEST, wide=2.6, at=12)


def rungs(times):
    """Every other rung: a step ahead, a step back."""
    return all_of(*(lay(FIELD, GUEST, 0, 0.9 + n % 2 * 0.85 + rung * 1.7, 3.3, 0.8, at=n * NEXT) for n in range(times) for rung in range(-2, 3)))


def notes(verses):
    """Three notes, straight through the hall: in between, and where they were a moment ago."""
    return all_of(*(lay(LINE, HERO, x + 0.9 * n, -5, 0.4, 10, at=n * NEXT) for n in range(verses) for x in (-1.8, 0, 1.8)))


def gaps(times):
    """A chain that sways: every other rung, from one side to the other."""
    return all_of(*(lay(FIELD, HERO, 0, 0.85 * (n % 2) + rung * 1.7, 3.3, 0.8, at=n * NEXT) for n in range(times) for rung in range(-2, 3)))


def tiles(times):
    """The floor of a bath: every other tile, then the others."""
    side = 1.5
    return all_of(*(lay(FIELD, HERO, x * side, z * side, side / 2, side, at=n * NEXT) for n in range(times) for x in range(-2, 3) for z in range(-2, 3) if (x + z + n) % 2 == 0))


def shower():
    """Water to three sides, one of them where one stands: in between there is room."""
    return all_of(*(lay(LINE, GUEST, wide=0.65, long=5, yaw=turn) for turn in (0, 120, 240)))


def thrown(times):
    """At one's head, again and again: a step aside each time."""
    return in_turn(*[lay(CIRCLE, HERO_NOW, wide=1)] * times, breath=1)


def fork(stabs):
    """Three tines, one of them meant for you: in between."""
    return all_of(*(lay(LINE, HERO_NOW, x, -3.5, 0.4, 7, at=n * NEXT) for n in range(stabs) for x in (-1.5, 0, 1.5)))


def circling():
    """Round and round one's head, closer to the end of the circle: out where the gap is."""
    return [[n * 2, CIRCLE, HERO, 1, 16, 60 + n * 45, 0, 7, 0] for n in range(7)] + lay(GREAT_CIRCLE, HERO, wide=1.3, at=8)


def hours(way=1, apart=4):
    """Twelve strokes go round him: over them, or away."""
    return [[n * apart, CIRCLE, GUEST, 1, 15, way * (n * 30 - 60), 0, 7, 0] for n in range(12)]


def pincers(times):
    """From both sides to where one stands: not there any more. And then from before and behind."""
    return [[(3 - far) * 3 + n * NEXT, CIRCLE, HERO_NOW, 2, 6 + far * 12, 90 - n * 90, 0, 7, 0] for n in range(times) for far in (3, 2, 1, 0)]


def courses(apart=12, wide=(0.8, 1.4, 2.1)):
    """A saucer, a plate, a platter, each where one is by then: keep walking, and further each time. So many tenths of a second lie between two."""
    return all_of(*(lay(CIRCLE, HERO_NOW, wide=size, at=n * apart) for n, size in enumerate(wide)))


def table():
    """Everywhere but on the long table at which he sits; and then along it: come to the table, and get up again."""
    strip, far = 1, 5
    return all_of(*(lay(FIELD, ANYHOW, side * (strip + far / 2), 0, far / 2, 13) for side in (-1, 1)), lay(FIELD, ANYHOW, wide=strip, long=13, at=NEXT))


def ripples(rings):
    """What comes up spreads, ring by ring: out, and in again behind it."""
    return all_of(lay(CIRCLE, HERO, wide=1), *(lay(RING, HERO, wide=1 + n, long=n, at=n * NEXT) for n in range(1, rings)))


def leaps(at=0):
    """Straight on in great jumps, and the same way back."""
    return [[at + n * 5, CIRCLE, GUEST, 1, 14 + 18 * min(n, 4 - n), 0 if at == 0 else 90, 0, 11, 0] for n in range(5)]


def turns(count):
    """A key that turns, and turns again: round with it."""
    return [[n * 12, FIELD, GUEST, 1, 0, n * 35, way, 5, 90] for n in range(count) for way in (0, 90)]


def shade(times):
    """Sun everywhere, and one shadow, which goes round: into it, and after it."""
    return [[n * NEXT, WEDGE, GUEST, 1, 0, 60 * n + turn, 0, 42, 42] for n in range(times) for turn in (0, 120, 180, 240, 300)]


def footprints(steps):
    """Each place where one has just been: never back the way one came."""
    return all_of(*(lay(CIRCLE, HERO_NOW, wide=0.75, at=n * 5) for n in range(steps)))


def snooze(times):
    """It rings again, and louder each time: further away from where one stands."""
    return all_of(*(lay(CIRCLE, HERO_NOW, wide=0.7 + 0.35 * n, at=n * 13) for n in range(times)))


def pendulum(beats):
    """To and fro before him, never all the way round: over behind it, and back."""
    return [[n * 5, LINE, GUEST, 1, 0, (-60, -30, 0, 30, 60, 30, 0, -30)[n % 8], 0, 7, 65] for n in range(beats)]


def song():
    """Straight across the hall, to where the hero stands."""
    return lay(LINE, GUEST, wide=0.7, long=9)


def shell():
    return lay(CIRCLE, HERO_NOW, wide=1.2)


def bracket():
    """Beyond one, short of one, and then where one is by now."""
    return lay(CIRCLE, HERO, 0, 2.2, 1.3) + lay(CIRCLE, HERO, 0, -2.2, 1.3, at=6) + lay(GREAT_CIRCLE, HERO_NOW, wide=2.3, at=16)


def crosshairs(times):
    """He takes aim: out between the hairs, not along them."""
    return all_of(*(lay(FIELD, HERO_NOW, wide=0.5, long=9, yaw=way + 45 * (n % 2), at=n * NEXT) for n in range(times) for way in (0, 90)))


def hour():
    """All of the clock on which everybody stands, but one hour at its rim."""
    return softer(lay(RING, ANYHOW, 0, 2.7, 8, 1.4))


def drops(times):
    """Wet coats, shaken out: between the drops, and between the next ones."""
    return [[n * NEXT, CIRCLE, GUEST, count, far, 18 + n * 360 // count // 2, 0, 7, 0] for n in range(times) for count, far in ((5, 15), (10, 31))]


def bridge():
    """It goes up before him, and comes down behind him: round him, and back."""
    return lay(FIELD, GUEST, 0, 3, 6, 6) + lay(FIELD, GUEST, 0, -3, 6, 6, at=NEXT)


def lamps():
    """It is dark but for one lamp, and then for another one: into the light."""
    return lay(RING, HERO, 1.6, 0.4, 7, 1.1) + lay(RING, HERO, -1.4, -0.6, 7, 1.1, at=NEXT)


def louder(lanes=5):
    """A song straight through the hall, and the same again, only louder: where one has been safe there is less room."""
    return [[n * NEXT, LINE, GUEST, lanes, 0, 180 // lanes, 0, 4 + 4 * n, 65] for n in (0, 1)]


def slosh(times):
    """Water in a bowl that tilts: to the dry side, each time."""
    return all_of(*(lay(FIELD, GUEST, 2.9 if n % 2 else -2.9, 1.5, 2.9, 9, at=n * NEXT) for n in range(times)))


def nine():
    """Nine bells lie around the middle of his floor, and all of them strike. The tenth place is free: be the tenth."""
    return softer([[0, GREAT_CIRCLE, FLOOR, 1, 33, 180 + n * 36, 0, 13, 0] for n in range(1, 10)] + lay(GREAT_CIRCLE, FLOOR, wide=2.1))
