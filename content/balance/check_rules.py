"""What the game's features expect of the tables, beyond columns.txt. Each rule is a condition and what to say when it fails."""
import re
from collections import Counter, defaultdict
from itertools import pairwise

import first_days
import season
import trade as honest_trade
from level import level_acts
from reading import ITEMS, id_of, numbers, read_called
from source import CONTENT, read

CURRENCY, DEBRIS, SOUL_STONE, HERO_CARD = 14, 29, 6, 7
COLOURS = {1: 1, 2: 2, 4: 3, 7: 4, 11: 5, 17: 6}            # first grade that shows a colour
CHAPTERS = range(100, 1300, 100)
OFF_THE_MAP = (10000, 10001, 20401, 20402, 40201, 40202)    # the first night, guests of guilds and teams, their lobbies
FOR_HANDS = 10, 11                                          # stars that auto hardly wins
ENERGY = 109000400                                          # never in a bag: it shows energy among gifts


def dense(ids, first=1):
    return sorted(ids) == list(range(first, first + len(ids)))


def check(tables, texts, fail):
    for name, wanted in read_called().items():
        for lost in wanted:
            if (str(lost) not in texts) if name == "texts" else lost not in tables.ids[name]:
                fail("numbers that the game asks for", f"{name}: no {lost}")
    for feature in (same_texts, bag, heroes, levels, turns, loot, modes, people_and_tasks, functions, gear, pets, shops, trade, welfare, guilds_and_chat, system, newcomers):
        group = feature.__name__.replace("_", " ")
        try:
            for holds, what in feature(tables, texts):
                if not holds:
                    fail(group, what)
        except (KeyError, IndexError, TypeError, StopIteration) as lost:
            fail(group, f"can't be checked to the end: {lost!r}")


def same_texts(tables, texts):
    """Buttons that choose what to do by comparing what they say."""
    for group in ("100110 100107", "100111 100108", "100112 100106", "101496 101497 101499 101500 101503", "101047 101051 101048", "101623 101615", "101621 101617",
                  "101632 101628", "101613 101603"):
        said = [texts[key] for key in group.split()]
        yield all(text == said[0] for text in said), f"texts {group} must say the same"
    apart = [texts[str(key)] for key in (101855, 101856, 101857, 101858, 101860, 101864, 101869, 101986)]
    yield all(len({text[language] for text in apart}) == len(apart) and all(text[language] for text in apart) for language in apart[0]), "texts 101855 to 101986 must differ"
    for key in ("101455", "101970"):
        yield all(re.search(r"\[[0-9a-fA-F]{6}\]", said) for said in texts[key].values()), f"text {key} must open a colour"


def bag(tables, texts):
    rows = tables.by_id("items")
    places = defaultdict(list)
    for name in ITEMS:
        for row in tables[name]:
            places[id_of(row)].append(name)
    for item, names in places.items():
        yield len(names) == 1, f"{item} is in {' and '.join(names)}"
        yield 0 < item < 2 ** 31, f"{item} doesn't fit"
    levels, sources, heroes = tables.by_id("dungeons"), tables.ids["ItemFromData"], tables.ids["HeroPbData"]
    for key, row in rows.items():
        kind, grade = row["types"], row["grade"]
        yield 1 <= grade <= 21, f"{key} has grade {grade}"
        if kind in (21, 22):
            yield grade in (4, 5), f"drawing {key} is on neither plain nor fine paper, by which the arcade sorts them"
        elif kind in (1, 2, 8, 19, 20) and key // 10000 % 10 in range(1, 7):
            colour = key // 10000 % 10
            first = [first for first, at in COLOURS.items() if at == colour][0]
            yield first <= grade <= first + 4, f"{key} has grade {grade}, which isn't its colour {colour}"
        if kind == CURRENCY:
            yield key // 1000000 == 114, f"{key} is no money"
        if kind == DEBRIS:
            yield row["synthetic_quantity"] > 0 and rows[row["target_id"]]["types"] != DEBRIS, f"pieces {key} make nothing"
        if kind in (SOUL_STONE, HERO_CARD):
            yield row["target_id"] in heroes and row["target_id"] == 201000000 + key % 1000000, f"{key} belongs to no hero"
        if "[N]" in str(row.get("describe")):
            filled = {5: "exp_gain", 4: "sprice", 9: "power_add", 18: "term_time", 27: "pet_exp", 17: "exp_gain"}.get(kind)
            yield filled and row.get(filled), f"{key} promises [N], and it is nothing"
        ways = row.get("drop_fb")
        for way in ways or []:
            if way > 2:
                yield way in (sources if way < 100 else levels), f"{key} comes from {way}, which isn't there"
        yield not ways or ways[0] > 2 or len(ways) == 1, f"{key}: a first source up to 2 is a sentence, and hides the others"
        if kind not in (12, CURRENCY) and key != ENERGY:
            yield ways, f"{key} {named(row)} comes from nowhere"
        if key // 1000000 == 102:
            yield any(way in levels and levels[way]["star3_parameter"][0] not in FOR_HANDS or way < 300 for way in ways), f"{key} {named(row)}: who never steers can sweep none of its levels"
    there = found_at(tables)
    for key, row in rows.items():
        for way in row.get("drop_fb") or []:
            yield way == 0 or key in there[way] or way not in there, f"{key} {named(row)} isn't to be had from {way}"
    for key in (113000100, 113000200, *numbers("124002011-124002013 124002021 124002022 124002031 124002032 124002051 110000100")):
        yield len(rows[key]["cprice"]) >= 2 and rows[key]["cprice"][1], f"{key} has no price in diamonds"
    for key in (113000100, 113000200):
        yield len(rows[key]["cprice"]) >= 3, f"horn {key} needs three prices"
    for row in tables["rune"]:
        yield len(row["cprice"]) > 7 and row["cprice"][7], f"rune {row['props_id']} has no price in dust"


def found_at(tables):
    """{source: what is really there}, for sources whose contents are in tables: levels, then rows of ItemFromData."""
    loot, prizes, items, there = tables.by_id("LootData"), tables.by_id("taskReward"), tables.by_id("items"), defaultdict(set)

    def put(way, pairs):
        there[way].update(pair[0] for pair in pairs or [])

    for level in tables["dungeons"]:
        for name in ("drop", "first_prize"):
            if level[name] in loot:
                put(level["map_id"], loot[level[name]]["show"])
    for row in tables["Daily_tasks"]:
        put(6, prizes[row["reward_id"]].get("item"))
    for row in tables["day_active"]:
        for box in range(1, 5):
            put(6, row[f"active_prop{box}"])
    there[9] = {row["prop_id"] for row in tables["mall"]}
    there[9].update(pair[0] for row in tables["gift"] if row["id"] in there[9] for pair in row["item"])
    for row in tables["server_goods"]:
        there[{1: 42, 7: 10, 5: 11, 6: 12, 4: 13, 11: 14}[row["shop"]]].add(row["item"])
    there[11] |= {items[key]["target_id"] for key in there[11] if items[key]["types"] == DEBRIS}
    for row in tables["signIn"]:
        put(25, [row["reward_prop"]] if row.get("reward_prop") else None)
    for row in tables["activityStartReward"]:
        put(30, row["award"])
    for row in tables["server_pools"]:
        put({2: 33, 3: 33, 6: 34, 7: 34}.get(row["pool"] // 100, 32), row["gives"])
    for row in tables["equipment_breakdown"]:
        there[35].update(row["items"])
    there[36] = {key for key, row in items.items() if row["types"] in (1, 2, 19) and key // 10000 % 10 > 1}          # five of the colour before make one
    there[37] = {key for key, row in items.items() if len(row.get("syn_condition") or []) >= 2}
    for row in tables["item_gifts"]:
        put(40, row["item_fixed"] + row["item_random"])
    return there


def named(row):
    return row["name"]["en"] if isinstance(row.get("name"), dict) else row.get("name")


def heroes(tables, texts):
    rows, skills, grades = tables.by_id("HeroPbData"), tables.by_id("skills"), tables.by_id("HeroAttrData")
    skins, costs, additions = tables.by_id("SkinData"), tables.by_id("upgradeRarityConsume"), tables.by_id("equipPosition_Add")
    yield len({len(hero["passiveAttr"]) for hero in rows.values()}) == 1, "heroes have different numbers of passives"
    for key, hero in rows.items():
        who = f"hero {key} {named(hero)}"
        yield key % 100 == 0 and key < 2 ** 31, f"{who}: ids go by the hundred"
        chain, grade = [], grades.get(key + 1)
        while grade and len(chain) < 50:
            chain.append(grade["ID"])
            grade = grades.get(grade["nextGrade"])
        yield chain == list(range(key + 1, key + 21)), f"{who}: grades {chain[:3]} ..."
        yield hero["released"] == 1 and hero["skinId"] and hero["skinId"][0] in skins, f"{who} can't be played"
        yield all(len(skins[skin]["price"]) >= 2 for skin in hero["skinId"] if skin in skins), f"{who}: an outfit without price"
        sites = [skills[skill]["site"] for skill in hero["skillId"] if skill in skills]
        yield hero["attackDegree"] >= 1 and sites == [0] * hero["attackDegree"] + [1, 2, 3, 4], f"{who}: attacks first, then the four buttons, not {sites}"
        yield all(len(hero[f"rate{star}"]) == 5 for star in range(1, 7)) and len(hero["equipment"]) == 6, f"{who}: five growth values a star, six positions"
        yield len(hero["summontime"]) == 4 and len(hero["passiveAttr"]) == len(hero["passiveAttrUnlockStar"]), f"{who}: a time for each skill, a star for each passive"
        yield all(skill in skills for part in hero["skill1Id"] for skill in part), f"{who}: a second part of a skill that isn't there"
        yield 1 in hero["mountTypes"], f"{who} can't ride"
        yield hero["rarity"] in costs, f"{who}: no costs for rarity {hero['rarity']}"
        bonuses = [additions[bonus].get("equipment_lv") for bonus in hero.get("equipmentAdd", []) if bonus in additions]
        yield bonuses and bonuses == sorted(bonuses) and all(bonus // 100 == hero["dwType"] for bonus in hero["equipmentAdd"]), f"{who}: no bonus for strengthened gear"
        yield hero.get("recommendEquip"), f"{who}: no recommended gear"
    for hero in tables["hero"]:
        yield hero["hero_id"] in rows, f"hero {hero['hero_id']} is in one table only"
    for row in costs.values():
        yield len(row["stone_num_star"]) == len(row["gold_num_star"]) == 6, f"rarity {id_of(row)}: costs for stars 0 to 5"
    for name in ("MonsterAttrData",):
        for unit in tables[name]:
            who = f"monster {unit['ID']}"
            yield unit["hp"] >= 1 and unit["released"] == 1, f"{who} has no health"
            yield all(skills[skill]["site"] == 0 for skill in unit["skillId"][:unit["attackDegree"]] if skill in skills), f"{who}: attacks come first"
    for model in tables["model"]:
        yield len(model["ModelDataType"]) >= 19 and all(model[size] for size in ("respath", "navSize", "colliderSize", "showSize", "colliderHeight")), f"model {model['id']}: sizes and 19 places to show it"
    for key, skill in skills.items():
        who = f"skill {key}"
        states = len(skill.get("add_state", [0] * 99))
        yield all(len(skill[name]) == states for name in ("buff_add_time", "buff_base_num1", "buff_growth_ratio1", "buff_ratio", "buff_stats") if name in skill), f"{who}: lists as long as its states"
        yield "add_state" in skill and skill.get("actuation time") and "warn_time" in skill, f"{who}: states, speed and warning time must stand"
        yield all(summoned[2] in tables.ids["MonsterAttrData"] for summoned in skill.get("special_buffs") or []), f"{who} calls nobody"
        if skill["site"] == 0:
            yield skill["skill_motion"] in ("attack1", "attack2", "attack3") and skill.get("dist") and skill.get("end_motion"), f"{who}: an attack needs motion, reach and end"
        if skill["skill_type"] in (1, 2, 4, 5, 6, 14, 15, 16, 18, 23, 25, 27, 31, 32):
            yield skill.get("flight_speed"), f"{who} flies without speed"
        if skill["skill_type"] in (17, 22):
            yield len(skill.get("interval_time", [])) >= {17: 3, 22: 2}[skill["skill_type"]], f"{who}: too few beats"
        if "damage_ratio" in skill:
            yield len(skill["damage_ratio"]) == len(skill["interval_time"]), f"{who}: a share of damage for each beat"
    levels = range(1, 81)
    for name, first, last in (("playerLevelUp", 1, 80), ("heroLevelUp", 1, 80), ("equipPosition_lvFactor", 0, 80), ("upgradeEquipmentConsume", 1, 80), ("upgradeSkillConsume", 1, 79),
                              ("arena_robot", 1, 80), ("petLevelUp", 1, 81), ("teamBoss_monster", 1, 80), ("guildboss_monster", 1, 80)):
        lost = set(range(first, last + 1)) - tables.ids[name]
        yield not lost, f"{name}: no level {sorted(lost)[:5]}"
    yield all(row["exp"] > 0 for row in tables["playerLevelUp"]), "an account level without experience"
    yield all(passive * 1000 + level in tables.ids["heroPassiveAttr_level"] for passive in tables.ids["heroPassiveAttr"] for level in [*levels, 81]), "a passive without a level"


def levels(tables, texts):
    rows, chapters = tables.by_id("dungeons"), tables.by_id("worldMap")
    layouts = defaultdict(list)
    for row in tables["LevelConfig"]:
        layouts[row["levelID"]].append(row)
    walls = {row["airWallID"] for row in tables["AirWallConfig"]}
    places = {place["scene"] for place in read("scenes/places.jsonl")}
    yield all(level["map_name"] in places | {"0"} for level in rows.values()) and all(row["MapName"] in places for row in tables["ScenceConfigureTable"]), "a scene without a plan"
    cameras = tables.ids["scenceCameraConfig"]
    scenes = {row["sn"] for row in tables["scenceCameraConfig"]}
    yield all(scene + 1 in cameras for scene in scenes), "a camera's id is its scene's + 1"
    for chapter in CHAPTERS:
        row = chapters[chapter]
        yield all(level % 2 and level // 100 * 100 == chapter for level in row["ordinary"]), f"chapter {chapter}: ordinary levels are odd"
        yield all(level % 2 == 0 and level // 100 * 100 == chapter for level in row["elite"]), f"chapter {chapter}: elite levels are even"
        yield all(later == earlier + 2 for part in ("ordinary", "elite") for earlier, later in pairwise(row[part])), f"chapter {chapter}: levels go in twos"
        yield row["system_id"] and chapter // 100 in tables.ids["unlockFunction"], f"chapter {chapter} opens with nothing"
        yield all(item in tables.ids["items"] for *_, item, _ in row["ordinary_reward"]), f"chapter {chapter}: a star box with something that isn't there"
        yield row["name"] + "_2" in texts, f"chapter {chapter}: a second line for its name"
    for key, level in rows.items():
        who = f"level {key}"
        yield level["bigmap_id"] in chapters or key in OFF_THE_MAP, f"{who} is on no map"
        yield level["players"] in (1, 3, 5), f"{who} for {level['players']} heroes"
        yield level["config"] or level.get("MapConfigDataPath") or not (30100 < key < 40000 or key in (40102, 40112, 40122, 40132)), f"{who} has no scene controller"
        if key < 10000:
            wants = {1: "LevelConfig", 2: "MobaLevelConfig", 3: "TPLevelConfig", 4: "LevelConfig", 5: "TDLevelConfig"}.get(level["game_type"])
            column = "levelID" if wants == "LevelConfig" else "sceneid"
            yield not wants or any(row[column] == key for row in tables[wants]), f"{who}: nothing stands in it"
            yield all(level[f"star{star}_describe"] and level[f"star{star}_parameter"] for star in (1, 2, 3)) and level["fighting_capacity"] > 0, f"{who}: three stars and a power"
            yield level["drop"] in tables.ids["LootData"] and level["first_prize"] in tables.ids["LootData"], f"{who} gives nothing"
    for key, walls_of in layouts.items():
        yield all(row["airWallID"] in walls for row in walls_of if row["airWallID"]), f"level {key}: a wall without guards"
    for row in tables["monsterDialog"]:
        yield all(text.endswith("|") for text in row["content"].values()), f"speech {row['id']}: every piece ends with a bar, or the last is never said"
    for name in ("boxMonster", "husongTimeCreeps"):
        for row in tables[name]:
            yield len(row["location"]) == len(row["creeps"]), f"{name} {row['id']}: a place for each monster"


def turns(tables, texts):
    """A number that differs from the game's would play another guest's turn."""
    code = (CONTENT.parent / "src/Game/Data/Rows/ModeRows.cs").read_text(encoding="utf-8")
    known = {name: int(number) for name, number in re.findall(r"(\w+) = (\d+),", re.search(r"enum BossTurnKind\s*{(.*?)\n}", code, re.S)[1]) if number != "0"}
    for name, number in known.items():
        here = re.sub("(?<!^)(?=[A-Z])", "_", name).upper()
        yield getattr(level_acts, here, None) == number, f"{here} in level_acts.py must be {number}, as BossTurnKind.{name} is"
    for row in tables["bossActs"]:
        yield row.get("turn", 0) in (0, *known.values()), f"guest's act {row['id']}: BossTurnKind has no turn {row.get('turn')}"


def loot(tables, texts):
    for row in tables["LootData"]:
        chances = row.get("server_chances", [])
        yield not chances or len(chances) == len(row["show"]) and all(0 < chance <= 100 for chance in chances), f"loot {row['ID']}: a chance for each thing"


def modes(tables, texts):
    rows, chapters = tables.by_id("dungeons"), tables.by_id("worldMap")
    units = tables.by_id("MonsterAttrData")
    yield chapters[40100]["ordinary"] == list(range(40101, 40106)), "ways out of town are 40101 to 40105"
    for chapter in range(30100, 30600, 100):
        yield all(chapter < level < chapter + 100 for level in chapters[chapter]["ordinary"]), f"supplies {chapter}: their levels follow"
    for first in (1001, 2001, 3001):
        waves = [row["wellen"] for row in tables["ActivityProps"] if row["wellen"] // 1000 == first // 1000]
        yield waves and dense(waves, first), f"waves from {first} on have gaps"
    # Difficulties and ranks are told apart by what they are called.
    yield all(row["name"] == str(102106 + key % 10) for key, row in rows.items() if 30100 < key < 30600), "difficulties are called as texts 102107 to 102110 say"
    ranks = [texts[str(key)] for key in (100595, *range(100596, 100607, 2))]
    yield all(any(row["jjc_name"][language].startswith(rank[language]) for rank in ranks) for row in tables["jjc_level"] for language in row["jjc_name"]), "ranks must begin with texts 100596 and on"
    for name in ("frozenTower", "jjc_level", "EndlessTrialConfig", "endlessTrials", "luckyDraw"):
        yield dense(tables.ids[name]), f"{name}: numbered from 1 without gaps"
    three = Counter((row["type"], row["groupIndex"]) for row in tables["Moba3v3ConfigTable"])
    yield [three[kind, side] for kind in (1, 3, 4, 5) for side in (1, 0)] == [3, 3, 4, 4, 1, 1, 1, 1], "three a side: heroes, towers, posts and homes"
    for name, wants in (("TPLevelConfig", {3: 2, 4: 1}), ("TDLevelConfig", {4: 1, 3: 2})):
        for level in {row["sceneid"] for row in tables[name]}:
            kinds = Counter(row["type"] for row in tables[name] if row["sceneid"] == level)
            yield all(kinds[kind] == count for kind, count in wants.items()) and kinds[1], f"{name} {level}: {dict(kinds)}"
            if name == "TPLevelConfig":
                sides = [row["groupIndex"] for row in tables[name] if row["sceneid"] == level and row["type"] == 3]
                yield sides == [1, 0], f"{name} {level}: the blue tower first"
    for level in {row["sceneid"] for row in tables["TDLevelConfig"]}:
        for by_hand in {row.get("byHand", 0) for row in tables["TowerDefenceMonster"] if row["sceneid"] == level}:
            yield dense([row["wave"] for row in tables["TowerDefenceMonster"] if row["sceneid"] == level and row.get("byHand", 0) == by_hand]), f"defence {level}: waves without gaps"
    for level in {row.get("level", 0) for row in tables["TDNewSkill"]}:
        yield sum(row.get("level", 0) == level for row in tables["TDNewSkill"]) == 3, f"defence {level}: three skills"
    for row in tables["EndlessTrialConfig"]:
        groups = [group for group in range(1, 10) if f"monsterID{group}" in row]
        times = [row.get(f"wavetime{group}", 0) for group in groups]
        yield dense(groups) and times == sorted(times), f"trial {row['id']}: groups come one after another"
        yield all(len(row[f"monsterlvl{group}"]) * 2 == len(row[f"monsterID{group}"]) for group in groups), f"trial {row['id']}: a level for each kind"
        yield all(sum(row[f"monsterID{group}"][1::2]) in tables.ids["endlessTrialsPos"] for group in groups), f"trial {row['id']}: no places for so many"
        yield row["id"] % 5 or units[row[f"monsterID{groups[-1]}"][0]]["types"] == 5, f"trial {row['id']}: a boss comes first in the last group"
    for guest in (20100, 20200, 20300):
        for level in chapters[guest]["ordinary"]:
            here = [row for row in tables["WorldBossConfig"] if row["sence"] == level]
            bosses = [row for row in here if not row.get("ishero") and not row.get("isrefresh") and units[row["monsterID"]]["types"] == 5]
            yield sum(row.get("ishero", 0) for row in here) == 3 and len(bosses) == 1 and any(row.get("isrefresh") for row in here), f"guest {level}: three heroes, one guest, its friends"
        yield guest in tables.ids["WorldBossRewardPreviewData"] and guest in tables.ids["worldboss_AwardsPreview"], f"guest {guest} gives nothing"
        yield any(row["level"] == guest for row in tables["WorldBossRewardData"]), f"guest {guest}: no prizes for places"
    for name, least in (("guildboss", 4), ("teamBoss_scenes", 7)):
        scene = tables.by_id(name)[1]["sence"]
        yield len(tables[name]) >= least and scene in rows and scene < 30000, f"{name}: {least} places in a scene below 30000"
    yield all({2, 10} <= set(row["Useage"]) for row in tables["FormationData"]), "formations are for modes 2 and 10"
    keys = {row["Key"]: row["Value"] for row in tables["BattleConfigData"]}
    yield all(keys.get(f"COIN_STAGE_AUTO_PICK_COIN_{name}", "").isdigit() for name in ("DELTA", "COIN_THRESHOLD")), "how coins are picked up"
    yield all(row["NaviPoints0"] for row in tables["Moba3v3NaviNode"]), "ways of three a side"


def people_and_tasks(tables, texts):
    people, standing = tables.ids["NpcData"], {row["type_id"]: (name, row["key"]) for name in ("MajorCityTable", "LGhuangyuanTable", "ShiguangsenlinTable") for row in tables[name]}
    maps = {row["filename"]: row["key"] for row in tables["ScenceElementFileIndexTable"]}
    yield maps.keys() == {"MajorCityTable", "LGhuangyuanTable", "ShiguangsenlinTable"}, "a table for each map"
    yield {(row["scene"], row["toscene"]) for row in tables["TransferTable"]} >= {(20000, 20100), (20100, 20000), (20100, 20300), (20300, 20100)}, "ways between the maps"
    for person in people:
        yield person in standing, f"person {person} stands nowhere"
    tasks = [row for row in tables["taskDetails"] if row["taskid"] > 500]
    rewards, things, levels = tables.ids["taskReward"], tables.ids["Useprops"], tables.ids["dungeons"]
    yield dense([task["taskid"] for task in tasks], 501), "main tasks from 501 without gaps"
    spoken = {row["taskid"] for row in tables["plot_lines"]}
    for earlier, task in zip([None, *tasks], tasks):
        key, kind, wanted = task["taskid"], task["require_type"], task.get("Tracking_index")
        yield task["reward_id"] in rewards and task["accept_npc"] in people, f"task {key}: no prize or nobody gives it"
        yield task["finish_npc"] in (people if kind not in (8, 9) else people | things), f"task {key}: nobody takes it back"
        yield not task["lines"] or key in spoken, f"task {key}: nobody speaks"
        yield not earlier or task["level"] >= earlier["level"] and task["prepose"] == earlier["taskid"] == task["taskid"] - 1 and earlier["follow"] == key, f"task {key} doesn't follow"
        if kind == 1:
            yield wanted in people, f"task {key}: wants nobody"
        elif kind == 2:
            yield wanted in levels, f"task {key}: no level {wanted}"
        elif kind in (3, *range(12, 19)):
            yield all(place in standing and place >= 2 ** 31 for place in wanted), f"task {key}: places on no map, or with too small a number"
        elif kind == 6:
            yield all(monster in standing for monster, _ in wanted), f"task {key}: monsters that stand nowhere"
    for row in tables["Reward_tasks"]:
        yield row["type"] in (3, 6, 9) and row["task_target"] in standing, f"bounty {row['daily_id']}: kind {row['type']} leads to {row['task_target']}"
    yield {1, 2, 3, 4, 5} <= rewards, "prizes for bounties of one to five stars"
    for row in tables["Daily_tasks"]:
        yield row["released"] == 1 and (row["daily_id"] in (2, 4, *range(7, 14), *range(16, 21)) or row.get("leave_for")), f"daily task {row['daily_id']} leads nowhere"
    for row in tables["day_active"]:
        yield [row[f"Active_value{box}"] for box in range(1, 5)] == [20, 50, 80, 100], "boxes of a day at 20, 50, 80 and 100"
    steps, sides = tables.ids["subline_guide_step"], tables.ids["sub_line"]
    yield all(step == 1000 or any(side // 100 == step // 100 for side in sides) for step in steps), "a guide's step without its task"
    yield all(side in steps or side + 1 in steps for side in sides), "a side task whose guide has no first step"
    guided = set(numbers("10101 10801 10901 11001 11301 11501 12401 12601 12701 12801 12901 13001 13101 13201 13601"))
    yield guided <= sides, f"side tasks that guides know: {sorted(guided - sides)}"
    yield all(row.get("pointOffset", [0, 0]) == [0, 0] for row in tables["subline_guide_step"]), "hands point where they should: pointOffset stays 0, 0"
    speakers = {1: people, 2: tables.ids["HeroPbData"], 3: tables.ids["MonsterAttrData"]}
    for row in tables["plot_lines"]:
        yield row["speaker_type"] == 4 or int(row["speaker_id"]) in speakers[row["speaker_type"]], f"line {row['plot_id']} is said by nobody"
        yield isinstance(row["lines_content"], dict), f"line {row['plot_id']} says nothing"


def functions(tables, texts):
    for row in tables["unlockFunction"]:
        yield row["limit_tip"] and row["limit_show"] and row["released"] == 1, f"function {row['id']}: no sentence for those who come too early"
        if row["unlock_task"]:
            yield row["unlock_system_type"] == 1 and row["need_check"] == 1 and row["unlock_id"] and row["place_id"] // 100 in range(1, 7), f"function {row['id']} isn't ready for the notebook"
    flies = set(numbers("1 8 10 12 13 14 16 17 18 20 23 31 33 34 35 37 40 44 47 48 49 50 51 64 65 68 71 72 76 77 80 91"))
    yield all(row["id"] in flies for row in tables["unlockFunction"] if row["need_check"] == 1), "an announced function whose picture has no button to fly to"
    offered, begun = {row["taskid"]: row["server_level"] for row in tables["sub_line"]}, set()
    for row in tables["unlockFunction"]:
        if guide := row.get("guide_id"):
            yield row["need_check"] == 1 and offered.get(guide, 99) <= row["condition_parameter"], f"function {row['id']} begins the guide of task {guide} before anybody offers it"
            yield row["condition_parameter"] not in begun, f"two guides begin at level {row['condition_parameter']}"
            begun.add(row["condition_parameter"])
    for row in tables["gongnengyukaiqi_renwu"]:
        yield row["task_parameter"], f"goal {id_of(row)} is nothing"
    yield all(row.get("types") in range(1, 8) for row in tables["stronger"]) and all(row.get("title_type", 0) in range(3) for row in tables["title"]), "kinds of advice 1 to 7, of titles 0 to 2"
    for row in tables["achieve"]:
        yield row["type"] in range(1, 10) and row["condition_parameter"] and row["reward"], f"achievement {row['achievements_id']}"
    yield {row["type"] for row in tables["achieve"]} == set(range(1, 10)), "achievements of nine kinds"


def gear(tables, texts):
    rows = tables.by_id("items")
    for row in tables["equipment"]:
        yield row["profession_limit"], f"gear {row['props_id']} fits nobody"
    for hero in tables["HeroPbData"]:
        fits = {(row["props_id"] // 10000 % 10, row["place"]) for row in tables["equipment"] if {0, *hero["describe"]} & {*row["profession_limit"]}}
        yield len(fits) == 36, f"hero {hero['ID']} finds nothing to wear for some place in some colour"
    for row in tables["drawing"]:
        yield len(rows[row["correspond_id"]].get("syn_condition") or []) >= 2, f"drawing {row['props_id']} needs more than one thing"
    yield all(row["released"] == 1 for row in tables["compose"] if row["id"] <= 5), "combining from White to Orange"
    yield {row["dw"] for row in tables["intensify_resonance"]} == {hero["dwType"] for hero in tables["HeroPbData"]}, "bonuses for every kind of hero"
    yield dense(tables.ids["runeOpen"]) and {row["colour"] for row in tables["runeOpen"]} <= {1, 2, 3, 4}, "places for runes of four colours"
    yield set(tables["runeType"][0]["1_lv"]) == {rune["props_id"] for rune in tables["rune"] if rune["props_lv"] == 1}, "the first tab shows every rune"


def pets(tables, texts):
    ids = sorted(tables.ids["pet"])
    yield all(later - earlier > 5 for earlier, later in pairwise(ids)), "ids of pets leave room for their stars"
    for pet in tables["pet"]:
        key = pet["pet_id"]
        yield key - 585000000 in tables.ids["items"] and all(key + star in tables.ids["petStarUp"] for star in range(1, 6)), f"pet {key}: an item and five stars"
        yield pet["grade"] in tables.ids["petAwaken"] and pet["petSkill"] < 2 ** 31, f"pet {key} can't wake up"
    for row in tables["petStarUp"]:
        yield row["petStar_id"] == row["pet_id"] + row["petStar"] and row["fosterDegree"][-1] > 100, f"star {row['petStar_id']}"
    yield all(len(row["petResolveExpend"]) >= 5 for row in tables["petAwaken"]), "what a pet leaves, for each star"
    yield all(mount["mount_id"] - 486000000 in tables.ids["items"] for mount in tables["mount"]), "an item for each mount"
    for skill in tables["skill_pet"]:
        yield len(skill["add_state"]) == len(skill["buff_add_time"]) == len(skill["base_num1"]), f"pet's skill {skill['id']}: lists of one length"


def shops(tables, texts):
    prices, levels = tables["buyReset"][0], tables["vip"]
    yield all(prices[name] for name in prices), "a price list is empty"
    yield prices["finish_reward"] and prices["expeditionary_refresh"], "prices of a finished bounty and of new opponents"
    most = max(level["retroactive_limit"] for level in levels)
    yield len(prices["buy_retroactive"]) >= most, f"{most} days can be signed late, and {len(prices['buy_retroactive'])} have a price"
    settings = {row["id"]: row["parameter_value"] for row in tables["parameter"]}
    yield settings[101] > 0 and settings[8] != settings[9], "settings 101, 8 and 9"
    yield all(level["upgrade_vipsys"] and level["info"] for level in levels[1:]) and len(tables["vipEffect"]) == 12 and not levels[0]["recharge"], "VIP levels"
    kinds = {row["id"]: row["type"] for row in tables["recharge"]}
    yield (kinds[7], kinds[8]) == (2, 3) and {1, 2, 3, 4, 6, 7} <= set(kinds.values()) and all(row["google_id"] for row in tables["recharge"]), "kinds of top-ups"
    bonus = Counter(row["type"] for row in tables["rechargeBonus"])
    yield all(bonus[kind] for kind in (1, 2, 3, 4, 8)) and bonus[5] == 7, "kinds of thanks for top-ups"
    yield all(row["ID"] in kinds for row in tables["TimeLimitBagData"]), "a bag without its product"
    events = Counter(row["type"] for row in tables["activityStartReward"])
    yield events == {9: 1, 10: 1, 11: 1}, f"one event each for a month, a week and a day: {dict(events)}"
    for row in tables["mall"]:
        yield row["price"] > 0 or row["label"] in (2, 4), f"mall {row['id']} has no price"
    quick = {row["prop_id"] for row in tables["mall"] if row["label"] == 0 and row["currency_type"] == 2}
    yield {row["buyType"] for row in tables["AltarLotteryData"]} - {114000100} <= quick, "tickets for draws must be for sale at once"
    yield all(any(row.get("recommend") == kind for row in tables["mall"]) for kind in (1, 2)) and any(row["icon"] != "null" for row in tables["mall"]), "the mall recommends nothing"
    for pool in {row["pool"] for row in tables["server_pools"]}:
        yield abs(sum(row["chance"] for row in tables["server_pools"] if row["pool"] == pool) - 100) < 1e-6, f"pool {pool}: chances don't add up to 100"
    pools = {row["pool"] for row in tables["server_pools"]}
    yield all(row["pool"] in pools and (not row["tenth"] or row["tenth"] in pools) for row in tables["server_draws"]), "a draw without its pool"


def trade(tables, texts):
    yield from honest_trade.check(tables, texts)


def welfare(tables, texts):
    for month in map(str, range(1, 13)):
        yield [row["day"] for row in tables["signIn"] if row["month"] == month] == list(range(1, 38)), f"month {month}: 31 days and six boxes"
    yield dense(tables.ids["onlineReward"]) and dense(tables.ids["loading_configuration"]), "numbered from 1 without gaps"
    yield sum(row["released"] for row in tables["meal"]) == 3 and all(row["start_time"] < row["end_time"] <= 24 for row in tables["meal"]), "three meals, none over midnight"
    yield [row["level"] for row in tables["growth_fund"]].count(0) == 1, "the fund pays once at level 0"
    week = tables["newbieReward"]
    cards = [item for row in week for item, _ in row["item"] if item // 1000000 == 107]
    yield len(week) == 7 and all(len(row["item"]) == 5 for row in week) and len(cards) == 1 and cards[0] + 94000000 in tables.ids["HeroPbData"], "seven days of five things, one of them a hero"
    days, kinds = tables["CarnivalTarget"], Counter(kind for row in tables["CarnivalTarget"] for kind in row["type"])
    yield [row["ID"] for row in days] == [row["day"] for row in days] == list(range(1, 8)) and all(len(row["type"]) == len(row["typename"]) == 3 for row in days), "seven days with three tabs"
    yield max(kinds.values()) == 1 and kinds.keys() == {row["type"] for row in tables["CarnivalTargetDetail"]}, "each kind of goals on one day"
    yield all(row["value"] for row in tables["CarnivalTargetDetail"]), "a goal without a number"


def guilds_and_chat(tables, texts):
    opened = tables["Activity_opentime"]
    yield dense(tables.ids["Activity_opentime"]) and any(row.get("position") == 1 for row in opened), "opening times from 1 without gaps"
    yield all(said.count("|") >= 5 for said in opened[2]["describe_time"].values()) and opened[2]["joinAmount_limit"], "the team's guest needs six lines"
    yield dense(tables.ids["guild"]) and {row["lv"] for row in tables["guild_donate"]} == tables.ids["guild"], "gifts for every level of a guild"
    yield len(tables["parameter_array"][0]["location"]) >= 9, "places for fruits"
    yield any(row["type"] == 2 for row in tables["expression"]), "faces for the chat"
    steps = tables["intimacy"]
    yield all(later["intimacy_min"] == earlier["intimacy_max"] + 1 for earlier, later in pairwise(steps)), "steps of friendship without gaps"


def system(tables, texts):
    for row in tables["NastyWordsNode"]:
        word = row["sensitive"]
        yield word and word == word.lower() and not re.search("[\uff01-\uff5e]", word), f"banned word {word}: small letters of half width"
    for row in tables["redpoint"]:
        yield row["id"] % 100 == 0, f"red point {row['id']}: main x 1000000 + group x 10000 + item x 100"
    codes = [row["server_name"] for row in tables["serverCode"]] if all("server_name" in row for row in tables["serverCode"]) else []
    yield codes and len(codes) == len(set(codes)), "every notice has a name of its own"
    yield all(row["chat_type2"] == 5 for row in tables["serverCode"] if row["chat_type1"] == 5), "refusals show with both chat types 5 only"
    yield tables["playerName"] and tables["Record"], "names for newcomers, and what requests do"


def newcomers(tables, texts):
    """Nobody is sent to a closed door, or asked for money that can't be earned yet."""
    opens, chapters = {row["id"]: row["condition_parameter"] for row in tables["unlockFunction"]}, tables.by_id("worldMap")
    for task in tables["taskDetails"]:
        if task.get("require_type") == 2:
            at = opens[chapters[task["Tracking_index"] // 100 * 100]["system_id"]]
            yield task["level"] >= at, f"task {task['taskid']} comes at level {task['level']}, its chapter at {at}"
    for row in tables["sub_line"]:
        at = opens.get(first_days.NEEDS.get(row["server_count"][0]), 0)
        yield row["server_level"] >= at, f"side task {row['taskid']} comes at level {row['server_level']}, what it needs at {at}"
    for row in tables["Daily_tasks"]:
        at = opens.get(first_days.NEEDS.get(row["type"]), 0)
        yield opens.get(row["unlock_system"], 1) >= at, f"daily task {row['daily_id']} comes too early, what it needs opens at {at}"
    earned = {3: 8, 4: 17, 5: 18, 6: 34, 7: 20, 11: 40}      # money of a counter: where it is earned
    counters = {1: 22, 7: 8, 5: 17, 6: 20, 4: 18, 11: 40}
    for row in tables["server_goods"]:
        yield max(row["from"], opens[counters[row["shop"]]]) >= opens.get(earned.get(row["money"]), 0), f"counter {row['shop']} asks for money {row['money']} before it can be earned"
    for row in tables["ItemFromData"]:
        yield not row["gotoPage"] or row["languageid"] and row["iconName"], f"source {row['ID']}: a panel without a name"
    for fault in [*first_days.walk(tables)[1], *season.faults(tables)]:
        yield False, fault
