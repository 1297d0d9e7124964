"""python3 content/balance/folk.py: writes who else lives in the harbour, what they say and hear, and the guilds they sit in, from the texts folk_*.txt."""
import json
import sys

from source import CONTENT, HEROES, text

LANGUAGES = ("en", "zh", "vi", "pl", "ar")
BODY = CONTENT / "balance"
FIRST_GUILD, FIRST_LETTER = 10000, 100
PETS, MOUNTS = range(701000100, 701001600, 100), range(601000100, 601001300, 100)
POSTS = {"none": 0, "member": 1, "vice": 3, "president": 5}
ICONS = "biaoyi biaoer biaosan biaosi biaowu biaoliu biaoqi".split()
SEALS, GOLD, SMALL_BROTH, LEMONADE, VOUCHER = 114000700, 114000100, 105010100, 109000100, 110000100

# How a temper behaves: seconds before an answer; how many of a hundred chances to speak, to send energy in a day, to join a team,
# to ask for a friendly fight in a day are taken; minutes until a friend request is accepted.
VOICES = {"warm": (4, 70, 90, 80, 5, 1), "dry": (5, 50, 50, 60, 10, 10), "eager": (3, 90, 70, 95, 40, 0), "shy": (8, 25, 60, 50, 0, 30), "grumpy": (5, 50, 40, 40, 10, 60),
          "learned": (6, 60, 60, 60, 5, 10), "dreamy": (8, 40, 50, 50, 5, 20), "brisk": (3, 60, 70, 85, 25, 2)}

# English | Chinese, what the guild says of itself.
GUILDS = """
The Second Breakfast|第二顿早餐|We meet when the kettle does.|水一开我们就到齐。
Odd Gloves|单只手套|Left or right, you fit in.|左手右手，都合适。
Friends of the Tide|潮水之友|We kept its place.|它的座位我们一直留着。
Seven Ladders|七把梯子|Somebody always holds the bottom.|下面总有人扶着。
The Slow Boat|慢船|We get there. Bring a book.|总会到的，带本书。
Lamps at Nine|九点亮灯|Come late, someone's up.|来晚了也有人醒着。
Crumbs and Company|面包屑合伙人|No cake leaves alone.|没有一块蛋糕独自离开。
North Pier Choir|北栈桥合唱团|We know one song. All of it.|我们只会一首歌，从头到尾。
The Borrowed Anchor|借来的锚|We'll give it back.|我们会还的。
Half Past Ready|差不多准备好了|Nearly there since spring.|从春天起就快好了。
Cat on the Roof|屋顶上的猫|She runs the place. We pay the rent.|店是它的，房租我们付。
Umbrella Exchange|换伞站|Take one, leave one.|拿一把，留一把。
"""

# Letters of neighbours: when, what is in them. Their words stand in ../texts/folk.tsv.
LETTERS = {"next_door": [[LEMONADE, 1]], "friend_closer": [[SMALL_BROTH, 2]], "energy_back": [[VOUCHER, 3]], "peace": [[SEALS, 10]], "sunday": None, "duel_button": [[GOLD, 500]]}


def lines(name):
    """Number and words of each line that says something."""
    for number, line in enumerate((BODY / "neighbours" / name).read_text(encoding="utf-8").splitlines(), 1):
        if line.strip() and not line.startswith("#"):
            yield number, line


def said(words, where):
    if len(words) != len(LANGUAGES) or not all(words):
        sys.exit(f"{where}: English | Chinese | Vietnamese | Polish | Arabic")
    return dict(zip(LANGUAGES, words))


def cells(line):
    return [cell.strip() for cell in line.split("|")]


# ---- people -------------------------------------------------------------------------------------

BY_NAME = {hero["name"]["en"]: hero for hero in HEROES}
FRONT = [hero for hero in HEROES if hero["class"] in ("Tank", "Warrior")]
BACK = [hero for hero in HEROES if hero not in FRONT]


def line_up(first, key, ahead):
    """Two in front, three behind, the favourite in their own row, and a sixth who hides."""
    best = 5 if ahead > 5 else 3 if ahead > -2 else 2
    chosen = [first]
    for row, wanted in ((FRONT, 2), (BACK, 3), (BACK, 1)):
        fit = [hero for hero in row if hero["rarity"] <= best and hero not in chosen]
        wanted -= row is not BACK and first in FRONT or row is BACK and first in BACK and len(chosen) == 3
        chosen += [fit[(key * 7 + step * 5) % len(fit)] for step in range(wanted)] if wanted else []
        chosen = list({hero["id"]: hero for hero in chosen}.values())
    rest = iter([hero for hero in BACK + FRONT if hero["rarity"] <= best and hero not in chosen])
    while len(chosen) < 6:
        chosen.append(next(rest))
    return [hero["id"] for hero in sorted(chosen[:5], key=lambda hero: hero not in FRONT)] + [chosen[5]["id"]]


def read_people():
    people = []
    for number, line in lines("folk_people.txt"):
        where = f"folk_people.txt {number}"
        if not line.startswith(" "):
            name, zh, ar = cells(line)
            key, name = name.split(" ", 1)
            people.append({"id": int(key), "name": said([name, zh, name, name, ar], where)})
        elif line.strip()[0] in "=:":
            people[-1]["about" if line.strip()[0] == "=" else "idle"] = said(cells(line.strip()[1:]), where)
        else:
            voice, guild, post, ahead, *rest = line.split()
            people[-1] |= {"voice": voice, "guild": FIRST_GUILD + int(guild) if int(guild) else 0, "post": POSTS[post], "ahead": int(ahead),
                           "hours": [int(hour) for span in rest[:-1] for hour in span.split("-")],
                           "hero": BY_NAME[rest[-1]]["id"], "heroes": line_up(BY_NAME[rest[-1]], people[-1]["id"], int(ahead))}
    return people


PEOPLE = read_people()
NUMBERS = {person["name"]["en"]: person["id"] for person in PEOPLE}


def company(key, ahead):
    """Who comes along when somebody goes out: every third has a pet, and every other one of the well-to-do rides."""
    if key % 3 == 0:
        yield "pet", PETS[key // 3 % len(PETS)]
    if ahead > 2 and key % 2:
        yield "mount", MOUNTS[key // 2 % len(MOUNTS)]


def people_rows():
    for person in PEOPLE:
        yield {name: value for name, value in person.items() if name != "idle"} | dict(company(person["id"], person["ahead"]))


def voice_rows():
    for key, (voice, numbers) in enumerate(VOICES.items(), 1):
        yield {"id": key, "voice": voice} | dict(zip(("wait", "speaks", "energy", "joins", "fights", "accepts"), numbers))


def guild_rows():
    for key, line in enumerate(GUILDS.strip().splitlines(), 1):
        en, zh, en_motto, zh_motto = line.split("|")
        yield {"id": FIRST_GUILD + key, "name": text(en, zh), "manifesto": text(en_motto, zh_motto), "icon": ICONS[key % len(ICONS)], "level": 1 + key * 7 % 10, "min_level": 15 + max(0, key % 4 - 1) * 5}


# ---- talk ---------------------------------------------------------------------------------------

def chat_rows():
    for person in PEOPLE:
        yield {"id": person["id"], "when": "idle", "who": person["id"], "voice": person["voice"], "text": person["idle"]}
    for key, (number, line) in enumerate(lines("folk_talk.txt"), 1001):
        (when, voice, *level), *words = (cell if place else cell.split() for place, cell in enumerate(cells(line)))
        yield {"id": key, "when": when, "voice": voice if voice != "-" else "", **({"level": int(level[0])} if level else {}), "text": said(words, f"folk_talk.txt {number}")}


def scene_rows():
    """A scene's lines follow its number; those after a quarrel exclude each other."""
    scene, key = 0, 0
    for number, line in lines("folk_scenes.txt"):
        if line.startswith("=="):
            place, what = line[2:].split()
            scene, key = scene + 1, 0
            where = {"guild": FIRST_GUILD + int(what)} if place == "guild" else {"when": what}
            continue
        (name, wait, *end), *words = (cell if place else cell.split() for place, cell in enumerate(cells(line)))
        key += 1
        yield {"id": 100 * scene + key, "scene": scene} | where | {"who": NUMBERS[name], "wait": int(wait), "ending": {"+": 1, "-": 2}[end[0]] if end else 0,
                                                                  "text": said(words, f"folk_scenes.txt {number}")}


def hears_rows():
    """The words as they are looked for in " the message in small letters "."""
    for key, (_, line) in enumerate(lines("folk_hears.txt"), 1):
        kind, words = cells(line)
        yield {"id": key, "when": kind, "heard": [form for word in words.split(",") for form in searched(word.strip())]}


def searched(word):
    """Chinese anywhere, others from their beginning on; Arabic also with its article."""
    if not word[0].isalpha() or "\u2e80" < word[0] < "\uffff":
        return [word]
    whole = f"{word[:-1]} " if word.endswith(".") else word
    return [f" {whole}"] + ([f" ال{whole}"] if "\u0600" <= word[0] <= "\u06ff" and " " not in word and not word.startswith("ال") else [])


def letter_rows():
    for key, (when, things) in enumerate(LETTERS.items(), FIRST_LETTER + 1):
        yield {"id": key, "when": when, "title": f"letter_{when}_title", "text": f"letter_{when}"} | ({"item": things} if things else {})


TABLES = {"server_people": people_rows, "server_voices": voice_rows, "server_guilds": guild_rows, "server_chat": chat_rows, "server_scenes": scene_rows, "server_hears": hears_rows,
          "server_letters": letter_rows}

# Occasions on which the server looks for a line.
WHENS = """idle morning noon evening night hello bye thanks sorry how real help guild team won lost food cat sea laugh rude love money weather face question other
new back level hero star chapter arena_up arena_down floor lucky pet mount stuck founded quay welcome gift envelope guest fruit water drink grown left friend_new first energy asks got
duel_ask duel_won duel_lost outfit_got outfit_yes outfit_no team_asks team_word team_yes team_no team_join team_ready team_won team_lost court_join court_no""".split()


def problems(tables):
    people, guilds = tables["server_people"], [row["id"] for row in tables["server_guilds"]]
    names = [person["name"][language] for person in people for language in ("en", "zh", "ar")]
    spoken = {row["when"] for row in tables["server_chat"]}
    for person in people:
        who = person["name"]["en"]
        yield person["voice"] in VOICES, f"{who}: no voice {person['voice']}"
        yield not person["guild"] or person["guild"] in guilds, f"{who}: no guild {person['guild']}"
        yield len(person["hours"]) % 2 == 0 and all(a < b <= 24 for a, b in zip(person["hours"][::2], person["hours"][1::2])), f"{who}: hours {person['hours']}"
        yield len(set(person["heroes"])) == 6, f"{who}: heroes {person['heroes']}"
    yield len(set(names)) == len(names), "two people have one name"
    for guild in guilds:
        posts = [person["post"] for person in people if person["guild"] == guild]
        yield posts.count(5) == 1 and len(posts) > 2, f"guild {guild} has posts {posts}"
    for hour in range(24):
        awake = [person for person in people if any(a <= hour < b for a, b in zip(person["hours"][::2], person["hours"][1::2]))]
        yield len(awake) > 2, f"at {hour} o'clock only {len(awake)} people are awake"
    for when in WHENS:
        yield when in spoken, f"nobody says anything for {when}"
    yield from ((when in WHENS, f"the server never asks for {when}") for when in spoken)
    yield from ((row["when"] in WHENS, f"nobody answers {row['when']}") for row in tables["server_hears"])
    for row in tables["server_chat"]:
        yield not row["voice"] or row["voice"] in VOICES, f"line {row['id']}: no voice {row['voice']}"
        yield len(row["text"]["en"]) <= 120, f"line {row['id']} is too long for a bubble"


if __name__ == "__main__":
    made = {name: list(rows()) for name, rows in TABLES.items()}
    if wrong := [why for holds, why in problems(made) if not holds]:
        sys.exit("\n".join(wrong))
    for table, rows in made.items():
        path = CONTENT / "tables" / table / "folk.jsonl"
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text("".join(json.dumps(row, ensure_ascii=False) + "\n" for row in rows), encoding="utf-8")
    print(f"{len(PEOPLE)} neighbours, {sum(map(len, made.values()))} rows")
