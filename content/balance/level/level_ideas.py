"""The levels of the story as `level_ideas.txt` tells them: who comes where and when, and who waits at the end."""
import re
from collections import Counter
from dataclasses import dataclass, field
from functools import cached_property

from curves import GENTLE
from level.level_names import CAPTAINS, SPEECH
from source import BOSSES, CONTENT, MONSTERS, monster_id, text

# Monsters by one word.
WORDS = {unit["word"]: unit["model"] for unit in MONSTERS if "word" in unit}
TRAPS = {"sand": 1, "bog": 1, "rocks": 2, "darts": 3, "snow": 4, "steam": 5, "bells": 6}
LOST = {"suitcase": ("gw_047", 0.7), "voices": ("gw_101", 0.8)}

# A monster's own id + this.
MEMBER = 20         # one of a wave
BEFORE_LAST = 21    # one of those before a chapter's last guest
FIRST = 22          # one of the first beach's
SMALL = 23          # a small one there
LASTING = 24        # one before its last guest
ROBBER = 25         # one who goes for a cart
GUNNERS = 26        # one before the second chapter's last guest
ISLANDER = 27       # one of a wave in the second chapter
AT_THE_DOOR = 28    # one before the last guest of the third or fourth
BIG = 30            # a big one
BIG_TOO = 31        # the others beside it
ISLAND_BIG = 32     # the same in the second chapter
ISLAND_BIG_TOO = 33
LIGHT = 34          # one of many, who falls soon
LIGHT_GUNNERS = 35  # the same before the second chapter's last guest
LEADS = 40          # who leads a wave
ISLAND_LEADS = 41   # the same in the second chapter
SHOWS = 42          # who shows a trick there
DRUMMER = 44        # who drums for the others (Drum.cs)
PIECE = 47           # what a guest falls apart into
CAPTAIN = 50        # the captain of a chapter
END = 60            # those who end a level, up to ten of a look
RUNNER = 70         # who runs in by the clock
CHASER = 80         # who chases in an escape
WAITS = 81          # and who then waits
FOUND = 90          # what is lost

KINDS = {"big ": BIG, "quick ": SHOWS, "small ": SMALL, "light ": LIGHT, "robber ": ROBBER, "drummer ": DRUMMER}
ON_THE_ISLE = {MEMBER: ISLANDER, BIG: ISLAND_BIG, BIG_TOO: ISLAND_BIG_TOO, LEADS: ISLAND_LEADS}
LANES = "left middle right".split()
SIDES = "ahead behind sides round".split() + LANES
TRICKS = {monster_id(unit["model"]) for unit in MONSTERS if "trick" in unit}
CHIEFS = {monster_id(unit["model"]) for unit in MONSTERS if unit["rank"] == "elite"}


def variant(look, more):
    return monster_id(look) // 100 * 100 + more


@dataclass
class Wave:
    ground: int                                  # 1 to 4, 5 for the hall; in a defence the wave's number
    side: str
    who: list
    says: dict = None
    answers: dict = None                         # what somebody says whom they have visited, once they are calm


@dataclass
class Idea:
    """One level. Whoever ends it has a look, and a name and words of his own unless he is the chapter's captain or its large guest."""
    key: int
    place: str = None
    alone: bool = False
    within: int = 0
    hint: dict = None
    waves: list = field(default_factory=list)
    by_hand: list = field(default_factory=list)  # the waves of a defence while somebody steers
    traps: list = field(default_factory=list)    # kind, ground, whether in its gate
    lost: tuple = None                           # kind, grounds
    runs: tuple = None                           # look, seconds until the first ones, seconds between
    look: str = None
    size: float = 1.0
    name: dict = None
    says: dict = None
    end: int = 0

    @cached_property
    def chapter(self):
        return self.key // 100 * 100

    @property
    def groups(self):
        return [wave.who for wave in self.waves]

    @property
    def everybody(self):
        return {monster for wave in self.waves + self.by_hand for monster in wave.who}

    @property
    def walls(self):
        """For fights by numbers."""
        return self.groups + [[self.end]]

    @property
    def first(self):
        """The ground where the way begins."""
        return min(wave.ground for wave in self.waves)

    @property
    def sees(self):
        """How much further than usual they see. Who comes from elsewhere must; in the first two chapters all come to meet the heroes on their way."""
        if self.chapter < 300 and self.key % 2:
            return 12
        grounds = Counter(wave.ground for wave in self.waves)
        return 4 if any(wave.side != "ahead" for wave in self.waves) or max(grounds.values()) > 1 else 0


def lasting(who, kind):
    """Whoever comes in a wave is there for long enough to be met."""
    return [monster + kind * (monster % 100 == 0 and (kind == FIRST or monster not in CHIEFS)) for monster in who]


def with_leader(who):
    """A wave as it comes: if nobody else stands out, the first who has a trick leads it, and shows it."""
    big = next((n for n, monster in enumerate(who) if monster % 100 == BIG), None)
    if big is not None:                                      # all at once they would leave no room
        return [monster + (BIG_TOO - BIG) * (monster % 100 == BIG and n > big) for n, monster in enumerate(who)]
    if len(who) == 1 or any(monster in CHIEFS for monster in who):
        return who
    first = next((n for n, monster in enumerate(who) if monster in TRICKS), None)
    return who if first is None else [monster + LEADS * (n == first) for n, monster in enumerate(who)]


def both(words):
    if words.count("|") != 1:
        raise ValueError(f"Write it in two languages: {words} | 中文")
    en, zh = (part.strip().replace("+", "|") for part in words.split("|"))
    return text(en, zh)


def said(words):
    """What stands behind the last bar is never said."""
    return {language: part + "|" for language, part in both(words).items()}


def read_waves(ground, line):
    for part in re.split(r" / (?![^\"]*\"(?:[^\"]*\"[^\"]*\")*[^\"]*$)", line):
        speech = re.search(r' "([^"]+)"$', part)
        part = part[:speech.start()] if speech else part
        side, _, rest = part.partition(" ")
        if side not in SIDES:
            side, rest = "ahead", part
        who = []
        for number, kind, word in re.findall(r"(\d*) ?(big |quick |small |light |robber |drummer )?(\w+)(?:, |$)", rest):
            who += [variant(WORDS[word], KINDS[kind]) if kind else monster_id(WORDS[word])] * int(number or 1)
        yield Wave(ground, side, who, said(speech.group(1)) if speech else None)


def read():
    ideas = {}
    for number, line in enumerate((CONTENT / "balance" / "level" / "level_ideas.txt").read_text(encoding="utf-8").splitlines(), 1):
        if not line or line[0] == "#":
            continue
        mark, rest = line[0], line[2:].strip()
        try:
            if mark == "=":
                key, *words = rest.split()
                idea = ideas[int(key)] = Idea(int(key), alone="alone" in words, within=int(words[words.index("within") + 1]) if "within" in words else 0,
                                              place=words[0] if words and words[0] not in ("alone", "within") else None)
            elif mark == "?":
                idea.hint = both(rest)
            elif mark.isdigit():
                idea.waves += read_waves(int(mark), rest)
            elif mark == "@":
                number, who, says, answers = re.fullmatch(r'(\d): ([^"]+) "([^"]+)" "([^"]+)"', rest).groups()
                wave, = read_waves(int(number), who)
                wave.says, wave.answers = both(says), both(answers)
                idea.by_hand.append(wave)
            elif mark == "!":
                kind, *spots = rest.split()
                idea.traps += [(TRAPS[kind], int(spot[0]), spot[1:] == "g") for spot in spots]
            elif mark == "+":
                kind, *spots = rest.split()
                idea.lost = kind, [int(spot) for spot in spots]
            elif mark == "~":
                word, begin, every = re.fullmatch(r"(\w+) from (\d+) every (\d+)", rest).groups()
                idea.runs = WORDS[word], int(begin), int(every)
            elif mark == ">":
                word, size, name = re.fullmatch(r"(\w+) ([\d.]+) (.+)", rest).groups()
                idea.look, idea.size, idea.name = WORDS[word], float(size), both(name)
            elif mark == '"':
                idea.says = said(rest)
            else:
                raise ValueError("Nothing begins like that: see the grammar at the top.")
        except KeyError as word:
            raise SystemExit(f"level_ideas.txt {number}: {line}\nWhat is {word}? Monsters are called by their \"word\" in monsters.jsonl.") from word
        except (ValueError, AttributeError) as mistake:
            raise SystemExit(f"level_ideas.txt {number}: {line}\n{mistake}") from mistake
    return ideas


def end_all(ideas):
    """Says who ends each level: one of its own, the captain, or the chapter's large guest."""
    grand = {}
    for unit in BOSSES:
        grand.setdefault((unit["place"].get("chapter"), unit["place"].get("page") == "elite"), unit["model"])
    used = Counter()
    for idea in sorted(ideas.values(), key=lambda idea: (idea.chapter, idea.key % 2 == 0, idea.key)):
        kind = GUNNERS if idea.key == 219 else AT_THE_DOOR if idea.key in (319, 419) else BEFORE_LAST if idea.key % 100 == 19 and idea.chapter > 100 * GENTLE else MEMBER
        if idea.chapter == 100 and idea.key % 2:             # on the Long Beach the level says who shows a trick
            for wave in idea.waves + idea.by_hand:
                wave.who = lasting(wave.who, LASTING if idea.key % 100 == 19 else FIRST)
        elif idea.chapter > 100:
            for wave in idea.waves:
                wave.who = wave.who if wave.side in LANES else with_leader(wave.who) if idea.alone else lasting(with_leader(wave.who), kind)
            for wave in idea.by_hand:
                wave.who = lasting(with_leader(wave.who), kind)
        if idea.chapter == 200 and idea.key % 2:
            for wave in idea.waves + idea.by_hand:
                wave.who = [monster - monster % 100 + (LIGHT_GUNNERS if idea.key == 219 and monster % 100 == LIGHT else ON_THE_ISLE.get(monster % 100, monster % 100)) for monster in wave.who]
        led = idea.key % 100 == 9 and idea.chapter > 100
        if led and not idea.name:                            # the captain in person, stronger than where he only helps out
            idea.look, en, zh = CAPTAINS[idea.chapter]
            idea.size, idea.name, idea.says = 1.25, text(en, zh), text(*(part + "|" for part in SPEECH[idea.chapter]))
        if idea.name:
            idea.end = variant(idea.look, END + used[idea.look])
            used[idea.look] += 1
        elif idea.key % 100 in (10, 19):
            idea.look = grand.get((idea.chapter, idea.key % 2 == 0)) or grand[idea.chapter, False]
            idea.end = monster_id(idea.look)
        else:
            idea.look = CAPTAINS[idea.chapter][0]
            idea.end = variant(idea.look, CAPTAIN)
    if max(used.values()) > RUNNER - END:
        raise SystemExit(f"too many of one look end a level: {used.most_common(3)}")
    return ideas


IDEAS = end_all(read())
LOOKS = {monster_id(unit["model"]) // 100: unit for unit in MONSTERS + BOSSES}         # by an id without its last two digits


def look_of(monster):
    return LOOKS[monster // 100]
