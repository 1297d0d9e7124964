"""Somebody who stays: a newcomer who then raises heroes, plays every mode and spends all moneys, by the rows alone. `season.py` lets three of them live."""
import random
from collections import Counter, defaultdict
from functools import cache

from curves import EARLY_GUEST, EVEN_FIGHT, GENTLE, GRADE_STEP, MODE_PAY, STAR_RATES, STRENGTHEN_STEP, TOP_GRADE, TOP_LEVEL, TOP_STAR, extras, first_victory, gear_share, gold_per_energy, hero_exp_per_energy, power
from drops import TRAYS
from first_days import ACCOUNT_EXP, BY_DAY, DIAMONDS, GOLD, Newcomer
from items import RUNE_SHARES, gear_level
from prices import BANDS
from shop import BELL, BLANKET, CHISEL, SMALL_BELL, STRAW, TOKEN_TICKET, VOUCHER, worth
from tasks.story_days import COUNTS
from trade import draw, pools_of

HERO_EXP, DUST, BOOT, LEMONADE, GINGER_BEER = 114000400, 114001200, 124003100, 109000100, 109000200
MARKS, MEDALS, SEALS, NOTES, SHELLS, OIL = 114000500, 114000600, 114000700, 114000800, 114000900, 124002051
COUNTERS = {MARKS: 7, MEDALS: 5, SEALS: 6, NOTES: 1, SHELLS: 4, OIL: 11}    # where a money is spent
DRAWS = {3: (SMALL_BELL, 33, 5, 1), 1: (BELL, 35, 1, 7), 11: (STRAW, 64, 2, 1), 9: (BLANKET, 64, 1, 7), 5: (CHISEL, 44, 1, 7), 13: (TOKEN_TICKET, 31, 0, 1)}    # ticket, function, free ones every so many days
SOUPS, FOODS = (105040100, 105030100, 105020100, 105010100), (127000300, 127000200, 127000100)
MENUS = 0.1                   # of the time
ENOUGH = 0.96                 # of the advised power wins a level nine times in ten, says fight.py
BEGINNING = 219               # the last level of the second chapter
ELITE_BY_DAY = 300            # from the third chapter on elite levels open one by one
GUESTS = 10, 19               # places of a chapter's two
WAVE = 1 / 3                  # minutes
NAMES = {GOLD: "gold", DIAMONDS: "diamonds", HERO_EXP: "soup", MARKS: "marks", MEDALS: "medals", SEALS: "seals", NOTES: "notes", SHELLS: "shells", OIL: "oil", DUST: "dust"}
KINDS = {101: "gear", 102: "materials", 103: "gear", 105: "soup", 106: "tokens", 107: "heroes", 108: "runes", 110: "vouchers", 127: "pet food"}
SOURCES = {"first victory": "first wins", "level": "story", "box of": "chapters", "end of": "chapters", "task": "tasks", "first letters": "gifts", "gift": "gifts", "the first": "calls"}


class Regular(Newcomer):
    def __init__(self, tables, minutes, refill, meals, buys, place, seed=1):
        """Minutes a day, energy that fills up between visits, meals in time, times that energy is bought, place on the Gladiators' Stage."""
        super().__init__(tables)
        self.rows = cache(tables.by_id)
        self.chance, self.a_day, self.refill, self.meals, self.buys, self.place = random.Random(seed), minutes, refill, meals, buys, place
        self.grown = defaultdict(lambda: {"level": 1, "exp": 0, "grade": 1, "star": 1, "gear": 0, "skills": 1, "passives": 1, "worn": Counter()})
        self.pets, self.runes, self.pools, self.notebook = {}, [], pools_of(tables), {row["id"]: row["task_parameter"] for row in tables["gongnengyukaiqi_renwu"]}
        self.came, self.spent, self.experience, self.paid = defaultdict(Counter), Counter(), Counter(), defaultdict(lambda: [0, 0])
        self.did, self.reached, self.finished, self.fresh = Counter(), set(), {}, [0, 0]
        self.vip = self.floor = self.wave = self.found_diamonds = self.idle = 0
        self.why = "story"

    # ---- what comes in ----

    def value(self, item, count):
        """In diamonds. Gold and experience count as what they are worth at this level."""
        if item == GOLD:
            return count / gold_per_energy(self.level)
        if item == HERO_EXP or item in SOUPS:
            return count * (1 if item == HERO_EXP else self.rows("items")[item]["exp_gain"]) / hero_exp_per_energy(self.level)
        return 0 if item == ACCOUNT_EXP else count * worth(item)

    def get(self, pairs, why):
        why = next((name for start, name in SOURCES.items() if why.startswith(start)), why)
        for item, count in pairs or []:
            self.came[why][NAMES.get(item) or KINDS.get(item // 1000000, "things")] += self.value(item, count)
            for thing, many in self.inside(item, count):
                self.keep(thing, many)

    def inside(self, item, count):
        chest = self.rows("items")[item] if item // 1000000 == 111 else {}
        if "item_fixed" not in chest:
            return [[thing, many * count] for thing, many, _ in chest["item"]] if "item" in chest else [[item, count]]
        if item in TRAYS.values():                          # one of those is chosen
            return [chest["item_random"][0][:2]]
        picked = self.chance.choices(chest["item_random"], [weight for *_, weight in chest["item_random"]], k=count)
        return [[thing, many * count] for thing, many in chest["item_fixed"]] + [pair[:2] for pair in picked]

    def keep(self, item, count):
        if item == ACCOUNT_EXP:
            self.experience[self.why] += count
            self.learn(count)
        elif item == HERO_EXP:
            for hero in self.team()[:3]:
                self.grown[hero]["exp"] += count
        elif item // 1000000 == 107:
            hero = item + 94000000
            if hero in self.heroes:
                self.bag[item - 1000000] += self.star_costs(hero)["convert_stone_num"] * count
            self.heroes.add(hero)
        elif item // 1000000 == 116:
            self.pets.setdefault(item + 585000000, {"level": 1, "star": 1, "fed": 0})
        else:
            self.bag[item] += count
            self.found_diamonds += count * (item == DIAMONDS)

    def learn(self, exp):
        if self.level < TOP_LEVEL:
            super().learn(exp)

    def open(self, function):
        return self.opens[function] <= self.level

    # ---- strength ----

    def star_costs(self, hero):
        return self.rows("upgradeRarityConsume")[self.rows("HeroPbData")[hero]["rarity"]]

    def team(self):
        """Whoever has the most stars, then the most tokens; the first three fight the story."""
        places = 3 + sum(self.open(function) for function in (83, 84, 85))
        return sorted(self.heroes, key=lambda hero: (-self.grown[hero]["star"], -min(200, self.bag[hero - 95000000]), -self.grown[hero]["level"], hero))[:places]

    def perches(self):
        return list(self.pets.values())[:sum(row["unlockLevel"] <= self.level for row in self.tables["petPositionUnlock"])]

    def extras(self, hero):
        """What is added to the standard attack. Whatever helps in attack or in health alone counts half."""
        one = self.grown[hero]
        worn = sum(gear_share(level + 2) * power(level + 2) for level in one["worn"].values()) / 6
        runes = 12 * sum(self.runes)
        pets = sum(0.1 * (40 + 2.5 * pet["level"] + 15 * pet["star"]) for pet in self.perches())
        return (worn + runes + pets) / power(one["level"]) + 0.0008 * one["passives"] + 0.02 * (self.level >= 20)          # the last are destinies and titles

    def might(self, hero):
        one = self.grown[hero]
        return 10 * (GRADE_STEP * one["grade"] + STAR_RATES[one["star"] - 1] * one["level"] + STRENGTHEN_STEP * one["gear"]) * (1 + self.extras(hero))

    def strength(self):
        return sum(sorted(map(self.might, self.team()), reverse=True)[:3])

    def chances(self, key):
        """Strength of the three who fight, beside that of three who keep up with the level."""
        level = self.levels[key]["pass_lv"]
        return self.strength() / (30 * power(level) * (1 + extras(level)))

    def can_win(self, key):
        """Whether it is sure, also on auto: whatever the level's page asks for. In the first two chapters everybody wins."""
        return key <= BEGINNING and key % 2 == 1 or self.chances(key) >= ((EVEN_FIGHT if key // 100 > GENTLE else EARLY_GUEST) / 10 if key % 100 in GUESTS else 1)

    # ---- growth: the team, one after another ----

    def buy(self, price, want):
        if self.bag[GOLD] < price:
            return False
        self.bag[GOLD] -= price
        self.spent[want] += price / gold_per_energy(self.level)
        return True

    def feed(self, one, foods, gain, needs, column="exp"):
        """Levels from what is eaten, up to the account's."""
        while one["level"] < self.level:
            need = needs[one["level"]]["exp"]
            if one[column] >= need:
                one[column] -= need
                one["level"] += 1
                continue
            food = next((food for food in foods if self.bag[food] > 0 and self.rows("items")[food][gain] <= 2 * need), None) or next((food for food in reversed(foods) if self.bag[food] > 0), None)
            if not food:
                break
            self.bag[food] -= 1
            one[column] += self.rows("items")[food][gain]

    def raise_hero(self, hero):
        one, row, costs, token = self.grown[hero], self.rows("HeroPbData")[hero], self.star_costs(hero), hero - 95000000
        self.feed(one, SOUPS, "exp_gain", self.rows("heroLevelUp"))
        while self.open(51) and one["grade"] < TOP_GRADE:
            grade = self.rows("HeroAttrData")[hero + one["grade"] + 1]
            if grade["breakLv"] > one["level"] or not all(self.material(*pair) for pair in grade["breakItem"]) or not self.buy(grade["breakGold"], "grades"):
                break
            self.bag.subtract(dict(map(tuple, grade["breakItem"])))
            one["grade"] += 1
        while self.open(50) and one["star"] < TOP_STAR and self.bag[token] >= costs["stone_num_star"][one["star"]] and self.buy(costs["gold_num_star"][one["star"]], "stars"):
            self.bag[token] -= costs["stone_num_star"][one["star"]]
            one["star"] += 1
        while one["gear"] < one["level"] and self.buy(6 * self.rows("upgradeEquipmentConsume")[one["gear"] + 1]["consume"], "strengthening"):
            one["gear"] += 1
        while one["skills"] < one["level"] and self.buy(sum(self.rows("upgradeSkillConsume")[one["skills"]][f"skill{button}"] for button in range(1, 5)), "skills"):
            one["skills"] += 1
        while one["passives"] < one["level"] and self.buy(min(4, one["star"]) * self.rows("heroPassiveAttr_level")[1001 + one["passives"]]["upgradeExpend"][0][1], "passives"):
            one["passives"] += 1
        self.dress(one, {1: 1, 2: 1, 3: 2, 5: 2, 4: 3, 6: 3}[row["types"]])

    def material(self, item, count):
        """What is missing is bought when there is gold to spare: lower colours become higher ones only in the forge, where a drawing asks for them."""
        missing = count - self.bag[item]
        if missing <= 0:
            return True
        if self.bag[GOLD] < 8 * missing * gold_per_energy(self.level) or not self.buy(2 * missing * gold_per_energy(self.level), "materials"):
            return False
        self.bag[item] += missing
        return True

    def dress(self, one, line):
        for item in [item for item, count in self.bag.items() if count > 0 and item // 1000000 == 101 and item // 100 % 10 == line]:
            place, level = item // 1000 % 10, gear_level(item // 10000 % 10, item // 10 % 10)
            if one["worn"][place] < level <= one["level"]:
                one["worn"][place] = level
                self.bag[item] -= 1

    def grow(self):
        for hero in self.team():
            self.raise_hero(hero)
        for pet in self.perches():
            self.feed(pet, FOODS, "pet_exp", self.rows("petLevelUp"), "fed")
        for key, pet in self.pets.items():
            while pet["star"] < 5 and self.bag[BOOT] >= (cost := self.rows("petStarUp")[key + pet["star"]]["fosterTimes"] * ((pet["star"] + 1) // 2)):
                self.bag[BOOT] -= cost
                pet["star"] += 1

    def sell(self):
        """Gear that fits nobody any more, and what Piet pays for."""
        least = min(min(self.grown[hero]["worn"][place] for place in range(1, 7)) for hero in self.team())
        for item, count in list(self.bag.items()):
            if count > 0 and (item // 1000000 == 104 or item // 1000000 == 101 and gear_level(item // 10000 % 10, item // 10 % 10) <= least):
                self.bag[item] = 0
                self.get([[GOLD, count * self.rows("items")[item]["sprice"]]], "sold")

    # ---- story ----

    def can_do(self, kind, count):
        grown = {7: ("star", 50), 8: ("grade", 51), 12: ("gear", 76), 15: ("skills", 1)}.get(kind)
        if grown and self.open(grown[1]):
            return None if any(one[grown[0]] > 1 for one in self.grown.values()) else "not grown yet"
        return super().can_do(kind, count)

    def fight(self, key):
        """A level that was won once can be swept: a voucher instead of two minutes."""
        if key not in self.won and not self.can_win(key):
            return "no energy before one has grown"
        minutes, at = self.minutes, (self.level, len(self.won))
        swept = key in self.won and self.open(23) and self.bag[VOUCHER] > 0
        if swept:
            self.minutes = 1
        if why := super().fight(key):
            self.minutes = minutes
            return why
        if swept:
            self.bag[VOUCHER] -= 1
            self.minutes = minutes - 0.1
        level = self.levels[key]
        self.came["story"]["gold"] += self.value(GOLD, level["gold"])
        self.get([[HERO_EXP, level["exp"]]], "story")
        self.experience["energy"] += level["power_cost"]
        if len(self.won) > at[1] and self.is_ahead(key):
            self.fresh[key % 2] = self.day
        if key % 100 == 19:
            self.finished.setdefault(key // 100, self.day)
        if at != (self.level, len(self.won)):
            self.grow()

    def is_ahead(self, key):
        """Days open it, and not the story."""
        told = max(task["Tracking_index"] for task in self.tables["taskDetails"] if task.get("require_type") == 2 and task["level"] <= self.level)
        return key > ELITE_BY_DAY if key % 2 == 0 else key >= BY_DAY and key > told

    def due(self, elite=False):
        """The next level, unless today has brought its own. Elite ones of a single chapter come every other day."""
        key = self.next_level(elite)
        pages = sum(set(row["ordinary"]) <= self.won and not set(row["elite"]) <= self.won for row in map(self.chapters.get, range(100, 1300, 100)))
        return key if key and (not self.is_ahead(key) or self.day - self.fresh[key % 2] > (elite and pages < 2)) else None

    def story(self):
        while True:
            if self.tasks():
                continue
            fresh = [key for key in (self.due(), self.due(elite=True)) if key and self.can_win(key)]
            again = max((key for key in self.won if key % 2), default=101)
            if all(self.fight(key) for key in [*fresh, again]):
                break

    # ---- modes ----

    def found(self, key):
        loot = self.loot[self.levels[key]["drop"]]
        return [pair for pair, chance in zip(loot["show"], loot.get("server_chances") or [100] * len(loot["show"])) if self.chance.random() * 100 < chance]

    def hardest(self, area):
        """Today's hardest level there that is open and can be won."""
        fits = [row for row in self.levels.values() if row["bigmap_id"] == area and row["pass_lv"] <= self.level and self.strength() >= ENOUGH * row["fighting_capacity"]]
        return max(fits, key=lambda row: (row["pass_lv"], row["map_id"])) if fits and self.chapters[area]["is_opened"][self.day % 7] else None

    def run(self, area):
        row = self.hardest(area)
        return row and self.found(row["map_id"]) + [[GOLD, row["gold"]]] * (area != 30100) + [[HERO_EXP, row["exp"]]]

    def bounty(self):
        prize = self.prizes[self.chance.choices((1, 2, 3, 4, 5), (30, 30, 20, 15, 5))[0]]
        return [[NOTES, prize["114000800"]], *prize.get("item", [])]

    def journey(self):
        chart = max(key for key in (40102, 40112, 40122, 40132) if self.levels[key]["pass_lv"] <= self.level)
        return [pair for row in self.tables["expedition"] if row["transcript_id"] == chart for pair in [*row["prop"], [GOLD, int(row["gold_reward_min"] + row["gold_reward_max"]) // 2]]]

    def climb(self):
        floor = self.tables["frozenTower"][self.floor] if self.floor < 100 else None
        if floor and floor["hero_lv"] <= self.level + 1:
            self.floor += 1
            return [*floor["first_award"], *floor["first_clearance_award"], [GOLD, floor["gold"]], [DIAMONDS, floor["diamond"]]]

    def hold(self):
        return [pair for row in self.tables["endlessTrials"][:self.waves()] for pair in row["reward"]]

    def waves(self):
        return sum(row["monsterlvl1"][0] <= self.level + 2 for row in self.tables["EndlessTrialConfig"])

    def visit(self):
        rows = [row for area in (20100, 20200, 20300) if (row := self.hardest(area))]
        return rows and self.found(rows[0]["map_id"]) + self.loot[self.rows("WorldBossRewardPreviewData")[rows[0]["bigmap_id"]]["reward"]]["show"]

    def modes(self):
        """Function, name, minutes of a try, tries a day, what it brings, what it counts as. Every day begins with another one."""
        plan = [(13, "Payday Parade", 3, 2, lambda: self.run(30100), "supplies"), (92, "Toll Road", 3, 2, lambda: self.run(30200), "supplies"), (16, "Heavy Goods", 3, 2, lambda: self.run(30300), "supplies"),
                (93, "Quick Goods", 3, 2, lambda: self.run(30400), "supplies"), (16, "The Files", 3, 2, lambda: self.run(30500), "supplies"),
                (8, "Gladiators' Stage", 2, 5, lambda: [[MARKS, 2 * MODE_PAY]], "stage_fights"), (34, "Bounties", 2, 5, self.bounty, "bounties"), (17, "Sand Courts", 3, 3, lambda: [[MEDALS, 3 * MODE_PAY]], "courts"),
                (18, "Beyond the Chart", 10, 1, self.journey, "journeys"), (40, "Lighthouse, a new floor", 4, 2, self.climb, "floors"), (47, "Endless Breakwater", WAVE * self.waves(), 1, self.hold, "trials"),
                (48, "Large Guests", 3, 2, self.visit, "guests"), (20, "Guild Guest", 3, 1, lambda: self.rows("guildboss_monster")[self.level]["award_partake"], "guests"),
                (91, "Team Guest", 3, 1, lambda: self.rows("teamBoss_monster")[self.level]["award_kill"], "guests")]
        plan = [entry for entry in plan if self.open(entry[0])]
        turn, won = self.day % max(1, len(plan)), set()
        for _, name, minutes, tries, pays, counts in plan[turn:] + plan[:turn]:
            for _ in range(tries):
                if self.minutes >= minutes and (pairs := pays()):
                    if counts not in won and counts != "bounties":
                        won.add(counts)
                        self.why = "first victories"
                        self.keep(ACCOUNT_EXP, first_victory(self.level))
                        self.why = "story"
                    before = sum(self.came[name].values())
                    self.get(pairs, name)
                    self.minutes -= minutes
                    self.did[counts] += 1
                    self.paid[name][0] += minutes
                    self.paid[name][1] += sum(self.came[name].values()) - before
        if self.floor:
            self.get(self.tables["frozenTower"][self.floor - 1]["day_award"], "Lighthouse, rent")
        if self.did["trials"] and self.waves() > self.wave:
            self.get([pair for row in self.tables["endlessTrials"][self.wave:self.waves()] for pair in row["first_reward"]], "Endless Breakwater, first time")
            self.wave = self.waves()

    # ---- gifts, small tasks, goals ----

    def gifts(self):
        day, rows, waited = self.day, self.tables, 0
        month = [row["reward_prop"] or [DIAMONDS, row["reward_money"]] for row in rows["signIn"] if row["month"] == "1"]
        stamp = (day - 1) % 30 + 1
        self.get([month[stamp - 1], *(month[31 + box] for box, at in enumerate((3, 5, 8, 14, 21, 28)) if at == stamp)], "gifts")
        self.get(rows["newbieReward"][day - 1]["item"] if day <= len(rows["newbieReward"]) else [], "gifts")
        self.get([pair for row in rows["Noob66Data"] if row["acquireDay"] == day for pair in self.loot[row["awardId"]]["show"]], "gifts")
        for row in rows["onlineReward"]:
            waited += row["online_time"]
            if waited <= self.a_day:
                self.get([[GOLD, row["gold"]], [DIAMONDS, row["diamond"]], *row["item"]], "gifts")
        if self.open(22):
            self.get([[VOUCHER, 5], [LEMONADE, 1]], "gifts")                    # the arcade's free bag
        if self.open(8):
            self.get(next(row["award"] for row in rows["arenaReward"] if row["server_places"][1] >= self.place or not row["server_places"][1]), "Gladiators' Stage, evenings")
        if self.open(20):
            gift = rows["guild_donate"][3 * min(9, day // 21)]
            for _ in range(gift["second"]):
                if self.buy(gift["donate_item"][1], "guild"):
                    self.get([gift["contribution"], *gift["reward_item"]], "guild")
            self.get([pair for row in rows["guild_tree"][:3] for pair in row["dropItem"]], "guild")
        for row in rows["vip"]:
            if row["id"] > self.vip and self.found_diamonds >= row["recharge"]:
                self.vip = row["id"]
                self.get(row["vip_reward"], "thanks for diamonds")

    def small_tasks(self):
        """As many as the day has room for, and the boxes that they open."""
        there = [row for row in self.tables["Daily_tasks"] if self.open(37) and self.opens.get(row["unlock_system"], 0) <= self.level]
        there = there[:max(6, len(there) * min(90, self.a_day) // 90)]
        self.why = "small tasks"
        for row in there:
            self.prize(row["reward_id"], "small tasks")
        self.why, boxes = "story", self.tables["day_active"][self.day % 3]
        for box in range(1, 5):
            if sum(row["active"] for row in there) >= boxes[f"Active_value{box}"]:
                self.get(boxes[f"active_prop{box}"], "small tasks")

    def counted(self):
        """What achievements count, as far as rows tell; the rest as somebody would come by it."""
        day, grown, did = self.day, list(self.grown.values()), self.did
        return {"story_wins": sum(key % 2 for key in self.won), "elite_wins": sum(key % 2 == 0 for key in self.won), "stars": 3 * len(self.won), "heroes": len(self.heroes), "account_level": self.level,
                "chapters": max(self.finished, default=0), "energy_spent": self.experience["energy"], "pets": len(self.pets), "floors": self.floor, "waves": self.wave, "runes": len(self.runes), "days_signed": day,
                "main_tasks": sum(task < 1000 for task in self.done), "stage_wins": did["stage_fights"] // 2, "court_wins": did["courts"] // 2, "gates": 16 * did["journeys"], "guests": did["guests"],
                "bounties": did["bounties"], "gathered": 2 * did["bounties"], "calmed": 2 * did["bounties"], "daily_tasks": 9 * day, "meals": self.meals * day, "donations": 3 * day * self.open(20),
                "calls": did[1] + did[3], "friends": min(15, day), "energy_given": 10 * day, "talks": day // 2, "mounts": int(day >= 5), "pets_fed": 2 * day * self.open(64), "combined": day // 2 * self.open(71),
                "strengthened": 6 * sum(one["gear"] for one in grown), "skill_levels": 4 * sum(one["skills"] for one in grown), "hero_levels": sum(one["level"] for one in grown)}

    def goals(self):
        counts, names, grown = self.counted(), {number: name for name, number in COUNTS.items()}, list(self.grown.values())
        for row in self.tables["achieve"]:
            kind, wants = names[row["condition_type"]], row["condition_parameter"]
            have = {"heroes_of_star": lambda: sum(one["star"] >= wants[1] for one in grown), "heroes_of_colour": lambda: sum(one["grade"] >= BANDS[wants[1] - 1] for one in grown),
                    "gear_of_colour": lambda: max(sum(level >= gear_level(wants[1], 0) for level in one["worn"].values()) for one in grown),
                    "best_rank": lambda: wants[0] * (self.day > 20 and self.place <= wants[0])}.get(kind, lambda: counts.get(kind, 0))()
            if have >= wants[-1 if kind == "chapters" else 0] and row["achievements_id"] not in self.reached:
                self.reached.add(row["achievements_id"])
                self.get(row["reward"], "achievements")
        needs = 0
        for row in self.tables["achieve_reward"]:
            needs += row["achievements_count"]
            if 5 * sum(key > 100 for key in self.reached) >= needs and row["achievements_lv"] not in self.reached:
                self.reached.add(row["achievements_lv"])
                self.get(row["item"], "achievements")
        have = {1: counts["story_wins"], 2: counts["stars"], 3: counts["heroes"]}
        for row in self.tables["unlockFunction"]:
            if row["unlock_task"] and -row["id"] not in self.reached and all(have[kind] >= count for count, kind in map(self.notebook.get, row["unlock_id"])):
                self.reached.add(-row["id"])
                self.get(row["reward"], "notebook")
        festival, goals = self.tables["server_carnival"][0], self.tables["CarnivalTargetDetail"]
        if self.day <= festival["days"]:
            for row in goals[(self.day - 1) * len(goals) // festival["days"]:self.day * len(goals) // festival["days"]]:
                self.get(self.loot[row["reward"]]["show"], "festival")
            self.get(festival["reward"] if self.day % 2 == 0 else [], "festival")

    # ---- moneys, calls, runes ----

    def shop(self):
        """Tokens of the team from every counter that has them today, and bells for what is left over."""
        for money, shop in COUNTERS.items():
            for hero in self.team():
                offer = next((row for row in self.tables["server_goods"] if row["shop"] == shop and row["item"] == hero - 95000000 and row["money"] > 2), None)
                if offer and self.grown[hero]["star"] < TOP_STAR and self.bag[money] >= offer["price"] and self.chance.random() < 0.6:
                    self.bag[money] -= offer["price"]
                    self.bag[offer["item"]] += offer["count"]
            if self.bag[money] >= 400:
                self.bag[money] -= 150
                self.bag[BELL] += 1
        while self.bag[DIAMONDS] >= 1350 and self.open(35):
            self.bag[DIAMONDS] -= 1350
            self.bag[BELL] += 10

    def call(self):
        for key, (ticket, function, free, every) in DRAWS.items():
            row = self.rows("server_draws")[key]
            for _ in range((free * (self.day % every == 1 % every) + self.bag[ticket]) * self.open(function)):
                self.did[key] += 1
                if row["first"] and self.did[key] == 1:
                    self.get([[row["first"], 1]], "calls")
                else:
                    self.get([draw(self.pools, row["tenth"] if row["tenth"] and self.did[key] % 10 == 0 else row["pool"], self.chance)[1], row["gift"]], "calls")
            self.bag[ticket] *= not self.open(function)
        for hero in self.rows("HeroPbData"):
            if hero not in self.heroes and self.bag[hero - 95000000] >= self.star_costs(hero)["call_stone_num"]:
                self.bag[hero - 95000000] -= self.star_costs(hero)["call_stone_num"]
                self.heroes.add(hero)

    def carve(self):
        colour = 4 if self.level > 50 else 3
        price = next(row["cprice"][7] for row in self.tables["rune"] if row["props_lv"] == colour)
        while self.open(44) and self.bag[DUST] >= price:
            self.bag[DUST] -= price
            self.bag[108000100 + 10000 * colour] += 1
        have = sorted((RUNE_SHARES[item // 10000 % 10] for item, count in self.bag.items() if item // 1000000 == 108 for _ in range(count)), reverse=True)
        self.runes = have[:sum(row["opening_level"] <= self.level for row in self.tables["runeOpen"])] if self.open(44) else []

    # ---- a day ----

    def live(self):
        self.day += 1
        self.energy = max(self.energy, self.growth[self.level]["max_power"]) + 30 * self.meals + (self.refill + min(20, 2 * self.day)) * (self.day > 1)     # the last is what friends send
        for drink in (LEMONADE, GINGER_BEER):
            self.energy += self.rows("items")[drink]["power_add"] * self.bag[drink]
            self.bag[drink] = 0
        for price in self.tables["buyReset"][0]["power_buy"][:self.buys * self.open(35)]:
            if self.bag[DIAMONDS] >= price:
                self.bag[DIAMONDS] -= price
                self.energy += 120
        self.minutes = self.a_day * (1 - MENUS)
        self.gifts()
        if self.day > 1:
            self.small_tasks()
        self.shop()
        self.call()
        self.grow()
        self.story()
        if self.day > 1:
            self.modes()
        self.idle += max(0, self.minutes)
        self.goals()
        self.carve()
        self.sell()
        self.grow()
