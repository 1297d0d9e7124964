"""python3 content/balance/levels.py: writes the plans of all scenes and every table of levels, modes and maps, and checks them."""
import json
import sys
from collections import Counter, defaultdict
from functools import cache
from math import ceil, dist, floor

from level import level_acts
from level import level_guests
from level import level_maps
import level_modes
from level import level_story
from level import level_town
from curves import TOP_LEVEL
from level.level_places import AROUND, inside, local
from level.level_scenes import scenes
from units.models import BODY
from source import CONTENT
from story import plan

NAME = "levels.jsonl"
STEP = 0.2                    # of the squares on which the checks walk
EMPTY = ["NpcTable", "EndlessBossSizeConfig", "altar_lottery", "8day_activity"]          # must be there, hold nothing
TEXTS = [   # key, English, Chinese, Vietnamese, Polish, Arabic, where it stands
    ("activity_gold", "Payday Parade", "发饷大道", "Đại Lộ Phát Lương", "Parada Wypłat", "موكب الرواتب", "name of the gold run"),
    ("activity_experience", "Toll Road", "收费路", "Đường Thu Phí", "Płatna Droga", "طريق الرسوم", "name of the experience run"),
    ("activity_strength", "Heavy Goods", "重货", "Hàng nặng", "Ciężkie towary", "بضائع ثقيلة", "name of the strength run"),
    ("activity_agility", "Quick Goods", "快货", "Hàng nhanh", "Szybkie towary", "بضائع سريعة", "name of the agility run"),
    ("activity_wits", "The Files", "档案", "Kho hồ sơ", "Akta", "الملفات", "name of the intelligence run"),
    ("guest_20100", "Grandfather Nod", "瞌睡爷爷", "Ông Nod Gà Gật", "Dziadek Drzemka", "الجد نعسان", "name of a large guest"),
    ("guest_20200", "The Sleeping Island", "睡着的岛", "Hòn Đảo Say Ngủ", "Śpiąca Wyspa", "الجزيرة النائمة", "name of a large guest"),
    ("guest_20300", "Aunt Boreas", "北风姨妈", "Dì Boreas", "Ciotka Boreasz", "العمة بورياس", "name of a large guest"),
    ("ways_out", "Roads out of town", "出城的路", "Những con đường ra khỏi phố", "Drogi z miasta", "الطرق خارج البلدة", "name of the list of modes"),
]
CHAPTER_WORDS = [   # second line under a chapter's name
    ("What do the lost things want?", "走丢的东西想要什么？", "Đồ thất lạc muốn gì?", "Czego chcą zguby?", "ماذا تريد المفقودات؟"),
    ("Whose wet boots are these?", "这双湿靴子是谁的？", "Đôi ủng ướt này của ai?", "Czyje to mokre buty?", "لمن هذا الحذاء المبلل؟"),
    ("What time is it?", "现在几点了？", "Mấy giờ rồi?", "Która godzina?", "كم الساعة؟"),
    ("Violet halls, wet feet", "紫色大厅，湿漉漉的脚", "Sảnh tím, chân ướt", "Fioletowe sale, mokre stopy", "قاعات بنفسجية وأقدام مبللة"),
    ("It answers back", "它会回嘴", "Nó biết đáp lời", "To odpowiada", "إنه يرد عليك"),
    ("A town that forgot summer", "忘了夏天的小镇", "Thị trấn quên mất mùa hè", "Miasto, które zapomniało lata", "بلدة نسيت الصيف"),
    ("All the post of the sea", "大海的全部邮件", "Toàn bộ thư từ của biển", "Cała poczta morza", "كل بريد البحر"),
    ("Locked from both sides", "从两边上的锁", "Khóa từ cả hai phía", "Zamknięty z obu stron", "مقفل من الجهتين"),
    ("Where nine bells were cast", "九口钟铸成的地方", "Nơi đúc chín quả chuông", "Gdzie odlano dziewięć dzwonów", "حيث صُبّت تسعة أجراس"),
    ("A thousand steps, no sound", "一千级台阶，没有声音", "Nghìn bậc thang, không tiếng động", "Tysiąc stopni, żadnego dźwięku", "ألف درجة بلا صوت"),
    ("Please take your seats", "请就座", "Xin mời ngồi", "Proszę zająć miejsca", "تفضلوا بالجلوس"),
    ("One hook is free", "还有一只空钩子", "Còn trống một móc treo", "Jeden hak jest wolny", "بقي خطاف واحد"),
]


def build():
    strength = {scene: level["monster_level"] for level in plan() for key, (_, scene) in level_story.SPECIAL.items() if key == level["map_id"]}
    places = scenes(strength)
    tables = defaultdict(list)
    tables["MonsterAttrData"] = list(level_story.monster_rows())
    tables["model"] = list(level_story.model_rows(BODY))
    tables["monsterDialog"] = list(level_story.speech_rows())
    tables["bossActs"] = [*level_acts.rows(), *level_guests.rows()]
    tables["worldMap"] = list(level_story.chapter_rows())
    level_story.build(tables, places)
    tables["playthings"] = level_story.plaything_rows(tables, places)
    level_modes.build(tables, places)
    level_town.build(tables, places)
    for name in EMPTY:
        tables[name] = []
    return places, tables


# ---- what must hold -----------------------------------------------------------------------------------------

def known(name, mine):
    """Ids of a table in everybody's files."""
    ids = {next(iter(row.values())) for row in mine.get(name, [])}
    for path in (CONTENT / "tables" / name).glob("*.jsonl"):
        if path.name != NAME:
            ids |= {next(iter(json.loads(line).values())) for line in path.read_text(encoding="utf-8").splitlines() if line}
    return ids


def problems(places, tables):
    found = []
    for name, rows in tables.items():
        keys = [next(iter(row.values())) for row in rows]
        found += [f"{name}: id {key} stands twice" for key, times in Counter(keys).items() if times > 1]
        others = known(name, {}) & set(keys)
        found += [f"{name}: id {key} is in another file too" for key in sorted(others)]
    monsters, buffs, models = known("MonsterAttrData", tables), known("skillBuffs", {}), known("model", tables)
    items = set().union(*(known(name, tables) for name in ("item", "material", "equipment", "item_gifts", "rune", "enchant_material")))
    dungeons = {row["map_id"]: row for row in tables["dungeons"]}
    heroes = known("HeroPbData", {})

    def need(ids, wanted, why):
        found.extend(f"{why}: {key} isn't there" for key in wanted if key not in ids)

    def reachable(key, spot, why):
        place = places[dungeons[key]["map_name"]]
        if not inside(place["outline"], spot[0], spot[2]):
            found.append(f"{why} of {key} stands outside the place: {spot}")
        elif any(inside(hole, spot[0], spot[2]) for hole in place.get("holes", [])):
            found.append(f"{why} of {key} stands where something else does: {spot}")
        elif tuple(round(part / STEP) for part in (spot[0], spot[2])) not in ground(place["scene"]):
            found.append(f"no way leads to {why} of {key}: {spot}")

    @cache
    def ground(scene):
        """Squares that feet can reach from the start."""
        outline, holes = places[scene]["outline"], places[scene].get("holes", [])
        rows = {}
        for row in range(round(min(z for _, z in outline) / STEP), round(max(z for _, z in outline) / STEP) + 1):
            free = set()
            for n, edges in enumerate((outline, *holes)):
                z = row * STEP
                cuts = sorted((bx - ax) * (z - az) / (bz - az) + ax for (ax, az), (bx, bz) in zip(edges, edges[1:] + edges[:1]) if (az > z) != (bz > z))
                for low, high in zip(cuts[::2], cuts[1::2]):
                    squares = range(ceil(low / STEP), floor(high / STEP) + 1)
                    free = free - set(squares) if n else free | set(squares)
            rows[row] = free
        x, _, z = places[scene]["start"]["at"]
        todo = [(round(x / STEP), round(z / STEP))]
        seen = set(todo)
        while todo:
            x, z = todo.pop()
            for near in ((x + 1, z), (x - 1, z), (x, z + 1), (x, z - 1)):
                if near not in seen and near[0] in rows.get(near[1], ()):
                    seen.add(near)
                    todo.append(near)
        return seen

    for row in tables["MonsterAttrData"]:
        need(models, [row["model"]], f"model of monster {row['ID']}")
    for row in tables["dungeons"]:
        key = row["map_id"]
        need(places, [row["map_name"]], f"scene of level {key}") if row["map_name"] != "0" else None
        need(monsters, [row["boss_show"]], f"boss of level {key}")
        need(known("LootData", tables), [loot for loot in (row["drop"], row["first_prize"]) if loot], f"loot of level {key}")
        if len({condition for n in (1, 2, 3) for condition in row[f"star{n}_parameter"][:1]}) != 3:
            found.append(f"level {key}: three different stars")
    for row in tables["worldMap"]:
        need(dungeons, row["ordinary"] + row["elite"], f"levels of chapter {row['bigmap_id']}")
        need(known("unlockFunction", tables), [row["system_id"]], f"function of chapter {row['bigmap_id']}")
    walls = {row["airWallID"]: row for row in tables["LevelConfig"]}
    layouts = defaultdict(list)
    for row in tables["LevelConfig"]:
        layouts[row["levelID"]].append(row)
        reachable(row["levelID"], row["airWallPos"], "a wall")
    for key, rows in layouts.items():
        first, last = rows[0], rows[-1]
        reachable(key, first["playerPos"], "the start")
        if last["airWallType"] != 2 or first["airWallType"] != 1:
            found.append(f"level {key}: a wall first, the boss last")
        waves = sorted({row["monsterDis"] for row in tables["AirWallConfig"] if row["airWallID"] // 10 == key} - {0})
        if waves != list(range(1, len(waves) + 1)):
            found.append(f"level {key}: waves {waves}")
    standing = defaultdict(list)
    for row in tables["AirWallConfig"]:
        need(monsters, [row["monsterID"]], f"guard {row['id']}")
        wall, spot = walls[row["airWallID"]], row["monsterPos"]
        if wall["airWallType"] == 1:
            back = local(spot, [0, 0, 0], -wall["airWallRot"])
            spot = [a + b for a, b in zip(wall["airWallPos"], back)]
        reachable(row["airWallID"] // 10, spot, f"guard {row['id']}")
        if any(dist(spot, other) < 0.5 for other in standing[row["airWallID"] // 10, row["monsterDis"]]):
            found.append(f"guard {row['id']} stands on another one's feet")
        standing[row["airWallID"] // 10, row["monsterDis"]].append(spot)
    for name in ("TDLevelConfig", "TPLevelConfig", "MobaLevelConfig"):
        for row in tables[name]:
            reachable(row["sceneid"], row["modelPos"], name)
            need(monsters, [row["modelID"]] if row["modelID"] else [], f"{name} {row['id']}")
    for row in tables["trapConfig"]:
        reachable(row["dungeonID"], row["trapPos"], "a trap")
        need(buffs, [buff for buff, _ in row.get("buff_id", [])], f"trap {row['id']}")
    for name in ("boxMonster", "husongTimeCreeps"):
        for row in tables[name]:
            need(monsters, [entry[0] for entry in row["creeps"]], f"{name} {row['id']}")
            for spot in row["location"]:
                reachable(row["id"], spot, name)
    for row in tables["WorldBossConfig"]:
        need(monsters, [row["monsterID"]] if row["monsterID"] else [], f"guest {row['id']}")
        reachable(row["sence"], row["location"], "a guest")
    for row in tables["TowerDefenceMonster"]:
        need(monsters, [entry[0] for n in (1, 2, 3) for entry in row.get(f"enemylocation{n}", [])], f"wave {row['id']}")
    for row in tables["EndlessTrialConfig"]:
        counts = []
        for n in range(1, 10):
            group = row.get(f"monsterID{n}")
            if group:
                need(monsters, group[::2], f"trial {row['id']}")
                counts.append(sum(group[1::2]))
        need({entry["id"] for entry in tables["endlessTrialsPos"]}, counts, f"places for trial {row['id']}")
    for row in tables["LevelConfigs"]:
        need(monsters, [row["monsterID"]], f"run {row['id']}")
    for row in tables["ActivityProps"]:
        need(monsters, [entry[0] for name, column in row.items() if name.startswith("monster") for entry in column], f"props {row['wellen']}")
    for first in (1001, 2001, 3001):
        numbers = [row["wellen"] for row in tables["ActivityProps"] if row["wellen"] // 1000 == first // 1000]
        if numbers != list(range(first, first + len(numbers))):
            found.append(f"props {first}: numbers with gaps")
    for row in tables["frozenTower"]:
        need(heroes, row["hero_id"], f"floor {row['id']}")
        need(items, [item for name in ("first_award", "day_award", "first_clearance_award") for item, _ in row[name]], f"floor {row['id']}")
    for row in tables["LootData"]:
        need(items, [item for item, _ in row["show"]], f"loot {row['ID']}")
    for row in tables["worldMap"]:
        need(items, [entry[0] for name in ("chapter_reward", "elite_chapter_reward") for entry in row[name] or []] + [entry[4] for entry in row["ordinary_reward"] or []], f"prizes of {row['bigmap_id']}")
    for row in tables["unlockFunction"]:
        need({entry["id"] for entry in tables["gongnengyukaiqi_renwu"]}, row["unlock_id"] or [], f"goals of function {row['id']}")
    for row in tables["FormationData"]:
        need(buffs, [buff for n in range(1, 7) for buff in row[f"Pos{n}PassiveEffect"]], f"formation {row['ID']}")
    if len(tables["arena_robot"]) != TOP_LEVEL or len(places) != 124:
        found.append("a robot for every level, a plan for every scene")
    for place in places.values():
        if not place["outline"]:
            continue
        spots = [place["start"]["at"], *place["route"], *(ground["at"] for ground in place["monster_grounds"] if ground.get("form") not in AROUND), *place.get("starts", []), *(thing["at"] for thing in place.get("pick_ups", []))]
        found += [f"{place['scene']}: {spot} is outside" for spot in spots if not inside(place["outline"], spot[0], spot[2])]
        found += [f"{place['scene']}: {spot} is inside a hole" for spot in spots for hole in place.get("holes", []) if inside(hole, spot[0], spot[2])]
    for scene, file, _ in level_town.MAPS.values():
        for row in tables[file]:
            blocked = any(inside(hole, row["x"], row["z"]) for hole in places[scene].get("holes", []))
            if not inside(places[scene]["outline"], row["x"], row["z"]) or blocked and row["type"] != level_town.STATUE:
                found.append(f"{scene}: {row['type']} {row['type_id']} can't be reached at {row['x']}, {row['z']}")
    found += [f"text {where}: {value}" for where, value in mixed(places | tables)]
    return found


def mixed(data):
    def walk(value, where):
        if isinstance(value, dict):
            if value.keys() == {"en", "zh"}:
                if not value["en"] or not value["zh"] or any("\u4e00" <= sign <= "\u9fff" for sign in value["en"]) or "," in value["zh"]:
                    yield where, value
            else:
                for name, part in value.items():
                    yield from walk(part, f"{where} {name}")
        elif isinstance(value, list):
            for part in value:
                yield from walk(part, where)
    return walk(data, "")


def write(places, tables):
    lines = lambda rows: "".join(json.dumps(row, ensure_ascii=False) + "\n" for row in rows)
    (CONTENT / "scenes" / "places.jsonl").write_text(lines(places.values()), encoding="utf-8")
    for name, rows in tables.items():
        path = CONTENT / "tables" / name / NAME
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(lines(rows), encoding="utf-8")
    for name, stage in level_modes.parades(places, tables):
        path = CONTENT / "stages" / f"{name}.txt"
        path.parent.mkdir(parents=True, exist_ok=True)
        path.write_text(stage, encoding="utf-8")
    level_maps.write()
    texts = TEXTS + [(f"FB_na_{n:05}_2", *words, f"under the name of chapter {n}") for n, words in enumerate(CHAPTER_WORDS, 1)]
    head = "key\ten\tzh\tvi\tpl\tar\tuse\n"
    (CONTENT / "texts" / "levels.tsv").write_text(head + "".join("\t".join(row) + "\n" for row in texts), encoding="utf-8")


if __name__ == "__main__":
    made = build()
    wrong = problems(*made)
    print("\n".join(wrong[:200]) or f"{len(made[0])} places, {sum(map(len, made[1].values()))} rows in {len(made[1])} tables, all in order")
    write(*made)
    sys.exit(bool(wrong))
