"""The last guests' fights in acts: what each brings, and at what share of his health. Everything that came before goes on."""
from level.level_marks import (
    ANYHOW, CIRCLE, GUEST, HERO, LINE, NEXT, RING, bow_wave, bracket, burst, chain, channels, circling, courses, crosshairs, crumbs, far_lesson, footprints,
    fork, fuse, hand, hat, hats, himself, in_turn, hour, hours, hunt, later, lay, leaps, loop, lumps, mop, near_lesson, nine, out, parasol, pendulum, pincers, plates, pounces, ring, ripples,
    roll, rungs, shade, shell, shower, snooze, softer, song, star, table, through, thrown, tiles, trunks, turns, under, wall, yarn)
from source import MONSTERS, monster_id, text

FROM_THE_START, SECOND, HALF, THIRD = 95, 66, 55, 33
HARDER = 1.65                                               # last guests and half-way bosses, from the fourth chapter on: whoever stands in it all the time loses
PLAIN = 0.4                                                 # ordinary blows tickle; what he warns of hurts
PLAIN_FIRST = 0.15                                          # in the first two chapters all that counts is to leave marked ground
PLAIN_THIRD = 0.35                                          # in the third, too, but for its last guest


def act(below, en, zh, marks=(), every=8, hurry=0, brings=None, **more):
    look, count = brings or (None, 0)
    return {"below": below, "says": text(en, zh), "marks": list(marks), "every": every if marks else 0, "hurry": hurry,
            "brings": [[monster_id(next(unit["model"] for unit in MONSTERS if unit["name"]["en"] == look)), count]] if look else []} | more


# What turns a fight round in its midst: BossTurnKind has the same names and numbers (check_rules.py).
FALLS_APART, HIDES, LISTENS, CLIMBS, CALLS_HOURS, MUSTERS, WINDS_UP, TAKES_HIS_STAND = range(1, 9)
TURNS_HER_BACK, DIGS_IN, RUNS_OUT_OF_THREAD, LONGS_FOR_WATER = range(20, 24)
SERVES, SHELTERS, CHASES, CONFISCATES = range(10, 14)
MOPS, RUNS_DRY, FLOATS, TOASTS = range(15, 19)
OPENS, HAS_TO_SNEEZE, HOLDS_ON, WANTS_THE_LIGHT = range(25, 29)
BOWLS, LOOKS_AHEAD = range(30, 32)
STRIKES_THIRTEEN, IS_ALWAYS_RIGHT, SNOOZES, IS_OVERWOUND, IS_LATE, PLAYS_HIDE_AND_SEEK, WANTS_A_MINUTE, LOSES_TIME, GOES_BY_THE_SUN = range(40, 49)
TOP_HAT = "gw_287"
CUP, HAT, SINGER = 202000147, 202000347, 202002347


def turn(below, en, zh, kind, who=None, count=0, marks=()):
    """Until that is over nobody can fight him. The marks are laid when the turn says so."""
    return act(below, en, zh, marks, turn=kind) | {"brings": [[who, count]] if who else []}


def winds_up(below, en, zh, lasts):
    """A blow that reaches everybody, and that the player breaks off with all they have. Afterwards he goes on as before."""
    return act(below, en, zh, turn=WINDS_UP, lasts=lasts)


EXCHANGE = 100                                              # BossActNode.Exchanges has the same


def stand(en, zh, *exchanges, **more):
    """At a third of his bar: two or three times he comes, with what his fight has taught, one gets out of his way, and has one blow for it. The last ends him. No exchange lasts much longer than three seconds."""
    return turn(32, en, zh, TAKES_HIS_STAND, marks=[mark for n, marks in enumerate(exchanges) for mark in later(n * EXCHANGE, marks)]) | more


# The first night's, whose rules say what a mark costs there: a new answer before the last one is old.
FIRST_NIGHT = 10000
NIGHT = (act(80, "Guests use the door, please!", "客人请走门！", wall(1.4), every=7) | {"hands": 1}, turn(99, "We're CLOSED! Do knock!", "已经关门了！请敲门！", OPENS) | {"hands": 2},
         turn(50, "CLOSED! And NOBODY knocks!", "关门了！谁也不许敲！", OPENS) | {"hands": 2},
         act(14, "", ""))

# By level: how much harder than usual his own warned tricks strike (less where one can hardly get out), and what comes at two thirds and at one third.
ACTS = {
    # Those of the first ten levels: one lesson each. What comes first is the plain form, without a word.
    # 1-1: Mister Tongs
    101: (1, act(FROM_THE_START, "", "", lumps(1), every=7), act(SECOND, "Two lumps! Mind your toes!", "两块糖！当心脚趾！", lumps(2), every=7),
          act(THIRD, "Three lumps!", "三块糖！", lumps(3), every=7)),
    # 1-2: Umbrella Major
    103: (1, act(FROM_THE_START, "", "", parasol(1), every=9), act(SECOND, "Open! Aim! Fold!", "撑开！瞄准！收拢！", parasol(2), every=9),
          act(THIRD, "A gust! Hold on to me!", "起风了！抓紧我！", parasol(3), every=10)),
    # 1-3: Keeper of the Cake
    105: (1, act(FROM_THE_START, "", "", crumbs(1), every=9), act(SECOND, "My crumbs! To me!", "我的面包屑！快来！", crumbs(2), every=9, brings=("Picnic Ant", 6)),
          act(THIRD, "The cake! Carry the cake!", "蛋糕！快搬蛋糕！", crumbs(3), every=10, brings=("Picnic Ant", 6))),
    # 1-4: Officer Gull
    107: (0.8, act(FROM_THE_START, "", "", channels(1), every=9), act(SECOND, "Random inspection!", "例行抽查！", channels(2), every=9),
          act(THIRD, "Confiscated! All of it!", "没收！全部没收！", channels(3), every=10, brings=("Gull with a Grudge", 2))),
    # 1-5: Forty Hats
    109: (1.1, act(97, "Somebody will come for each of them!", "每一顶都会有人来拿的！", hat(), every=8, lasts=9),
          turn(64, "Guess which hat is mine!", "猜猜哪顶是我的！", HIDES, HAT, 5, shell()),
          act(64, "That's forty. Come here, forty-one!", "四十顶了。过来，第四十一顶！", hat() + under(40), every=8, lasts=10),
          act(28, "Hats off! All of them!", "脱帽！全都脱！", hat() + hunt(3, 12, 40), every=8, lasts=8)),
    # Who has chased one turns at bay, and does what the run was about: the mop sweeps round, and the ship still rolls straight on.
    # 1-6: The Last to Leave
    111: (0.6, act(FROM_THE_START, "", "", mop(2), every=9), act(SECOND, "Wet floor!", "小心地滑！", mop(4), every=9),
          act(THIRD, "Mind the bucket!", "当心水桶！", mop(6), every=10)),
    # 2-4: Old Prow
    207: (0.6, act(FROM_THE_START, "", "", bow_wave(), every=9), act(SECOND, "No brakes! Mind your backs!", "没有刹车！让一让！", bow_wave(), every=9),
          act(THIRD, "Which way is the water?", "水在哪边？", bow_wave() + bow_wave(40), every=10)),
    # 1-9: Old Driftwood
    117: (0.95, act(FROM_THE_START, "", "", trunks(), every=10), act(SECOND, "I fall outwards. Stand at my feet!", "我是往外倒的，站到我脚边来！", trunks(), every=10),
          act(THIRD, "Timber!", "要倒啦！", trunks() + under(NEXT * 2), every=10)),
    # Anchor Isle: each guest does what his level is about.
    # 2-1: Best Anchor
    201: (1.1, act(FROM_THE_START, "", "", chain(), every=10), act(SECOND, "Chain out! Walk ahead of it!", "放链子！走在它前头！", chain(), every=10),
          act(THIRD, "All hands to the chain!", "都来拉链子！", chain(way=-1), every=10, brings=("Runaway Anchor", 2))),
    # 2-2: Ballast
    203: (1, act(FROM_THE_START, "", "", roll(1), every=9), act(SECOND, "Coming through!", "借过！", roll(2), every=9),
          act(THIRD, "And back again!", "再借过一次！", roll(3), every=10)),
    # 2-3: Headmistress Pearl
    205: (1.6, act(SECOND, "Lesson one: come closer!", "第一课：靠近点！", far_lesson(), every=9),
          act(THIRD, "Lesson two: not that close!", "第二课：别那么近！", near_lesson() + far_lesson(23), every=9)),
    # 2-5: Lady Lookahead
    209: (1.2, act(97, "First verse!", "第一段！", star(4), every=8, lasts=12),
          turn(64, "Second verse! Sisters!", "第二段！姐妹们！", LISTENS, SINGER, 3, song()),
          act(64, "Who sang behind my back?", "谁在我背后唱歌？", star(4) + star(4, 19, 45), every=8, lasts=12),
          act(28, "Everybody, now!", "大家一起唱！", star(4) + star(4, 19, 45) + hunt(2, 14, 38), every=9, lasts=9)),
    # 2-6: The Bosun's Knot
    211: (2.3, act(FROM_THE_START, "", "", yarn(), every=10), act(SECOND, "Post! Over here!", "邮差！这边！", under(), every=11, brings=("Pelican Porter", 4)),
          act(THIRD, "Who pulled that thread?", "谁扯了我的线头？", yarn() + under(40), every=10)),
    # 2-8: Barrel Number One
    215: (0.9, act(FROM_THE_START, "", "", fuse(), every=10), act(SECOND, "Ah ... ah ...", "阿……阿……", fuse(), every=9),
          act(THIRD, "Bless me!", "阿嚏！", fuse(), every=10, brings=("Short Fuse", 3))),
    # 2-9: The Last Link
    217: (0.6, act(FROM_THE_START, "Mind the gap.", "当心脚下的空档。", rungs(1), every=10),
          act(SECOND, "I hold. You move.", "我拉住。你走开。", rungs(2), every=10),
          act(THIRD, "Hold on to me! I won't let go!", "抓紧我！我绝不松手！", rungs(3), every=11)),
    # The Clockwood.
    # 3-1: Ten Past
    301: (0.35, act(FROM_THE_START, "", "", hours(), every=11), act(HALF, "Eleven past! Twelve past!", "过十一分！过十二分！", hours() + hours(-1), every=11)),
    # 3-2: Twenty To
    303: (0.35, act(FROM_THE_START, "", "", pincers(1), every=10), act(HALF, "Twenty to! From every side!", "差二十分！四面都差！", pincers(2), every=9)),
    # 3-3: The Hour Mushroom
    305: (0.35, act(FROM_THE_START, "", "", ripples(2), every=10), act(HALF, "One more minute. Sit closer!", "再来一分钟。坐近点！", ripples(3), every=10)),
    # 3-5: Champion Wardrobe
    309: (0.2, act(FROM_THE_START, "", "", leaps(), every=10), act(HALF, "Out of the hall! Run-up!", "让开门厅！我要助跑！", leaps() + leaps(28), every=10)),
    # 3-6: Fox, Wound Four Times
    311: (0.35, act(FROM_THE_START, "", "", turns(2), every=10), act(HALF, "Four turns! Why am I turning?", "拧了四圈！我为什么在转？", turns(4), every=10)),
    # 3-8: The Tenth Hour
    315: (0.35, act(FROM_THE_START, "", "", shade(1), every=10), act(HALF, "Stand where I stood, then.", "那你来站我的位置。", shade(3), every=11)),
    # 3-9: Yesterday
    317: (0.35, act(FROM_THE_START, "", "", footprints(4), every=10), act(HALF, "Too early! Too late!", "太早了！太晚了！", footprints(8), every=11)),
    # half-way in chapter 1: Old Clatter
    110: (2.6, act(SECOND, "And now the good plates!", "现在上好盘子！", under()),
          act(THIRD, "Come to the table! All else must go!", "都到桌边来！别处统统清仓！", ring(), every=9, hurry=0.3)),
    # half-way in chapter 2: Chef Thermidor
    210: (2, act(SECOND, "Hot pan! Keep moving!", "锅烫！别站着！", hunt(2), every=11),
          act(THIRD, "Flambé! Waiters, to me!", "火焰菜！服务员，过来！", star(5), every=10, brings=("Oyster Cadet", 2))),
    # half-way in chapter 3: Madam Cuckoo
    310: (1.5, act(SECOND, "One o'clock. Mind my hand!", "一点整，当心我的指针！", hand(8), every=10),
          act(THIRD, "Time! Everybody out!", "时间到！全都出去！", out(), brings=("Cuckoo", 3))),
    # half-way in chapter 4: Lord Draught
    410: (2.27, act(SECOND, "Somebody left a door open.", "有人没关门。", star(4) + star(4, 19, 45), every=10),
          act(THIRD, "Out with you. No, in. No, out!", "出去。不，进来。不，出去！", out() + ring(20), every=10, hurry=0.3)),
    # half-way in chapter 5: Old Canvas
    510: (1.8, act(SECOND, "Wind. At last, wind!", "风！总算来风了！", hand(6, 6), every=10),
          act(THIRD, "Drop everything!", "全都放下！", hunt(2, 14), every=8)),
    # half-way in chapter 6: Big Laundry
    610: (4.1, act(SECOND, "Stand clear. Now stand near!", "离远点！现在靠近点！", out() + ring(28), every=9),
          act(THIRD, "WHERE are my socks?", "我的袜子呢？", under(), brings=("Snow Sock", 3))),
    # half-way in chapter 7: The Overdue Book
    710: (3.8, act(SECOND, "Footnotes. One for each of you.", "脚注，你们每人一条。", hunt(2, 14)),
          act(THIRD, "Plot twist!", "情节反转！", star(4) + star(4, 16, 45), hurry=0.4)),
    # half-way in chapter 8: Professor Straw
    810: (2.7, act(SECOND, "Everybody to the front!", "全都到前面来！", ring()),
          act(THIRD, "Detention! Monitors!", "留堂！班长！", hunt(3), brings=("Bad Apple", 3))),
    # half-way in chapter 9: The Steam Organ
    910: (1.42, act(SECOND, "One, two, away!", "一，二，躲！", under() + out(14), every=10),
          act(THIRD, "Second voice, please!", "第二声部，请！", star(3) + star(3, 16, 60), brings=("Bellows Bat", 3))),
    # half-way in chapter 10: The Moon's Understudy
    1010: (1.0, act(SECOND, "A spotlight! No, on ME!", "聚光灯！不，照我！", hunt(2, 14), every=9),
           act(THIRD, "Tonight I am full!", "今晚我是满月！", out(), every=10)),
    # half-way in chapter 11: The Grand Usher
    1110: (2.4, act(SECOND, "Row by row, please.", "请一排一排来。", hand(8), every=7),
           act(THIRD, "Latecomers stand!", "迟到的站着看！", star(6) + under(19), brings=("Usher", 2))),
    # half-way in chapter 12: The Quiet Choir
    1210: (2.6, act(SECOND, "... !", "……！", ring(), every=7),
           act(THIRD, "... !!", "……！！", ring() + out(22), every=10, hurry=0.4)),
    # The last of the ten. The Tenth Bell has a second and a third part of its own.
    # 1-10: Old Clatter
    119: (4.2, act(97, "Dinner is served!", "开饭啦！", plates(), every=8, lasts=20),
          turn(66, "Nobody ever counts us!", "从来没人数过我们！", FALLS_APART, CUP, 8),
          act(65, "All here? Then the GOOD plates!", "都到齐了？那就上好盘子！", courses(), every=8, lasts=21, grows=1.22),
          act(30, "Come to the table! All else must go!", "都到桌边来！别处统统清仓！", table(), every=9, lasts=21, lays="table_cloth")),
    # 2-10: Grandad Boom
    219: (3.8, act(97, "Which side are you on? Hold still!", "你们是哪边的？别动！", crosshairs(1), every=8, lasts=13),
          turn(66, "To the high ground!", "抢占高地！", CLIMBS, marks=shell()),
          act(66, "Too far! Too short! Just right!", "太远！太近！刚刚好！", bracket(), every=8, lasts=14),
          act(30, "Full broadside!", "全舷齐射！", crosshairs(2), every=9, lasts=14)),
    # 3-10: Madam Cuckoo
    319: (0.4, act(97, "One o'clock. Mind my hand!", "一点整，当心我的指针！", hand(8), every=10, lasts=13),
          turn(66, "I'll call. YOU be on time!", "我来报时，你们可要准点！", CALLS_HOURS, marks=hour()),
          act(66, "Five past. Ten past. Keep up!", "过五分，过十分，跟上！", softer(hours()) + under(50), every=10, lasts=13),
          act(30, "Time! Everybody out!", "时间到！全都出去！", hand(8) + out(46), every=11, lasts=12)),
    # 4-10: Gorm
    419: (0.85, act(97, "Nine bells. Nine places. No tenth.", "九口钟，九个位置，没有第十个。", nine(), every=13),
          act(SECOND, "Everything shut. Everything.", "全都关上。全都。", star(4) + star(4, 19, 45), every=13),
          act(THIRD, "Stay ... by the gate.", "待在……门边。", ring(), every=14)),
    # 5-10: Old Canvas
    519: (0.8, act(SECOND, "Wind. At last, wind!", "风！总算来风了！", hand(6, 6), every=12),
          act(THIRD, "Drop everything!", "全都放下！", hunt(2, 14), every=11)),
    # 6-10: Uncle Thaw
    619: (0.65, act(SECOND, "Snow day! No school!", "下雪天！不上学！", under(), every=10),
          act(THIRD, "Is it me, or is it warm?", "是我的错觉，还是变暖了？", out() + under(24), every=11)),
    # 7-10: Lady Cork
    719: (1, act(SECOND, "I did beg you not to shake me.", "我求过您别摇我。", under(), every=11),
          act(THIRD, "Stand back. I mean it!", "往后站。我是认真的！", out(), every=13)),
    # 8-10: Professor Straw
    819: (0.8, act(SECOND, "Everybody to the front!", "全都到前面来！", ring(), every=11),
          act(THIRD, "Sit down, all of you!", "全都坐下！", under(), every=11)),
    # 9-10: The Big Stoker
    919: (1, act(SECOND, "Sparks! Mind the sparks!", "火星！当心火星！", under(), every=10),
          act(THIRD, "She's going to blow!", "要炸啦！", out() + ring(20), every=12)),
    # 10-10: Noon
    1019: (1.1, act(SECOND, "Follow the hour.", "跟着时辰走。", hand(8), every=12),
           act(THIRD, "No shade anywhere.", "哪儿都没有阴凉。", star(5), every=11)),
    # 11-10: The Grand Usher
    1119: (1.2, act(SECOND, "Row by row, please.", "请一排一排来。", hand(6, 7), every=13),
           act(THIRD, "Latecomers stand!", "迟到的站着看！", star(5), every=13)),
}

# Who waits where a cart or towers are guarded fights as his kind does, but for one thing that is his. It hardly hurts what is guarded.
GUARDED = {
    # 1-7: Bathing Machine Four
    113: (act(FROM_THE_START, "", "", tiles(1), every=9), act(SECOND, "Bath time! Mind the wet tiles!", "洗澡时间！当心湿瓷砖！", tiles(2), every=9), act(THIRD, "", "", tiles(3))),
    # 1-8: Somebody, Still Toasting
    115: (act(FROM_THE_START, "", "", fork(1), every=8), act(SECOND, "Done on one side. Turn over!", "这面好了，翻个身！", fork(2), every=8), act(THIRD, "", "", fork(3))),
    # 3-4: Five More Minutes
    307: (act(FROM_THE_START, "", "", snooze(2), every=9), act(HALF, "Snooze! And snooze again!", "再睡会儿！再再睡会儿！", snooze(4), every=10)),
    # 3-7: Strict Time
    313: (act(FROM_THE_START, "", "", pendulum(5), every=9), act(HALF, "From the top. Faster!", "从头再来。快一点！", pendulum(8), every=10)),
    # 2-7: Not a Moth
    213: (act(FROM_THE_START, "", "", circling(), every=8), act(SECOND, "Round and round! I can't help it!", "转啊转！我停不下来！", circling(), every=8), act(THIRD, "", "", circling() + under(20))),
}
# The first chapter's guests as whoever steers meets them; auto meets those above. Each has two tricks. The first comes plainly, and at half of his health something changes that one
# wants to tell of: he comes himself, along his own mark. Then both, once more, and he falls. All of it takes so many seconds at least, and hardly longer (Boss_AI.Pace.cs).
RUNS, LEAPS, SWOOPS = 0.1, 2, 1.2                         # how high he is on his way
SCENE = 22


def comes(wide, high=RUNS, far=6):
    """Along a lane, through where one stands: out of his way."""
    return {"marks": lay(LINE, GUEST, wide=wide, long=far), "leaps": high}


def lands(wide, high=LEAPS, after=()):
    """On one's head: not there any more."""
    return {"marks": lay(CIRCLE, HERO, wide=wide) + list(after), "leaps": high}


def sends(look, count):
    """Little ones who come to help."""
    return {"brings": act(0, "", "", brings=(look, count))["brings"]}


def marks(laid):
    return {"marks": list(laid)}


TURNS, ENCORE, DAZED = 64, 40, 30
TOPS_IT = 44                                                # an encore after which he still takes his stand
AGAIN, AFTER_ROUND, AT_HIS_END = 50, 21, 9               # between two tricks he fights in earnest
PLAINLY = 80                                               # in the Clockwood he comes himself so soon
LAST = 16
AT_ONCE = 94                                                # a trick with which he begins
AS_HE_COMES = 100                                           # the same, before anybody has struck him
SHOOTS = {"shoots": "iron_shot"}                            # one sees it leave his muzzle, and burst


def a_round(below, en, zh, marks, lasts=12):
    """His blows close upon each other, faster than at first, and then he comes himself (Boss_AI.Marks.cs)."""
    return act(below, en, zh, marks, every=6, lasts=lasts, isRound=1)


SCENES = {
    # 1-5: Forty Hats. He hides under one, it rains hats, and then he is one
    109: (turn(AT_ONCE, "Guess which hat is mine!", "猜猜哪顶是我的！", HIDES),
          a_round(50, "That's forty. Come here, forty-one!", "四十顶了。过来，第四十一顶！", hats(1), lasts=6) | {"drops": TOP_HAT},
          turn(TOPS_IT, "", "", HIDES),
          stand("Now YOU hide! And I guess!", "现在你来藏！我来猜！", pounces(wide=1.2), pounces(wide=1.2))),
    # 1-6: The Last to Leave
    111: (turn(AT_ONCE, "Spotless! Nobody take ONE step!", "一尘不染！谁都不许再踩一步！", MOPS),
          turn(TOPS_IT, "", "", MOPS),
          stand("I'm not leaving! I'm still WIPING!", "我才不走！我还没擦完！", himself(), himself())),
    # 1-7: Bathing Machine Four, whose bar is his bath water
    113: (turn(AT_ONCE, "Occupied! Somebody's in the BATH!", "里面有人！正泡着澡呢！", RUNS_DRY),
          stand("My bath! Then YOU take a dip!", "我的洗澡水！那你也来泡一泡！", shower(), shower(), himself())),
    # 1-8: Somebody, Still Toasting, whose whole fight is a rhythm
    115: (turn(AT_ONCE, "Nobody eats until it's GOLDEN!", "没烤到金黄，谁都不许吃！", TOASTS),
          stand("Butter side down? Then YOU, too!", "涂黄油的那面朝下？那你也一样！", thrown(1), thrown(1), thrown(1))),
    # 1-9: Old Driftwood, whom nobody beats: what he wishes for is given to him, and that ends it
    117: (turn(AS_HE_COMES, "If only the tide came back. Just once.", "要是潮水能再来一次就好了，就一次。", FLOATS),
          act(AT_HIS_END, "Firewood, then. I knew it.", "那就当柴烧吧。我就知道。", lasts=4)),
    # 1-10: Old Clatter
    119: (turn(AS_HE_COMES, "Nobody ever counts us!", "从来没人数过我们！", FALLS_APART, CUP, 8),
          a_round(65, "All here? Then the GOOD plates!", "都到齐了？那就上好盘子！", courses(apart=44, wide=(0.8, 1.1, 1.5)), lasts=6),
          turn(51, "Forty Hats taught me THIS!", "这一手是四十顶帽子教我的！", HIDES),
          turn(42, "Mister Tongs taught me THIS!", "这一手是糖夹先生教我的！", SERVES) | {"lasts": 8},  # whoever is slow then hurts him more
          winds_up(32, "The WHOLE service! In ONE go!", "整套餐具！一趟端完！", 7)),
}


def at_once(en, zh, kind, between, encore, ends, begins=AT_ONCE, more=None, **own):
    """He has hardly come when he begins with his own trick. Then he fights in earnest, and then comes the trick that tops the first."""
    more = more or {}
    return turn(begins, en, zh, kind) | more, a_round(66, *between, lasts=7) | own, turn(TOPS_IT, *encore, kind) | more, ends


# On the Long Beach the first four do so, too. The first two are a newcomer's: they fight no round, and mark the ground as plainly as ever.
SCENES |= {
    # 1-1: Mister Tongs, who is a crab
    101: (turn(AT_ONCE, "Catch!", "接着！", SERVES),
          act(66, "Two lumps! Mind your toes!", "两块糖！当心脚趾！", lumps(2), every=7, lasts=6),
          turn(ENCORE, "Right! MY serve!", "好！轮到我发球！", SERVES),
          act(LAST, "", "")),
    # 1-2: Umbrella Major
    103: (turn(AT_ONCE, "It isn't even ... ouch!", "又没下……哎哟！", SHELTERS),
          turn(ENCORE, "ALWAYS in the rain! I'm leaving!", "总是下雨！我走了！", SHELTERS),
          act(30, "", "")),                                    # his flight takes all that is left by then, a third at each sun
    # 1-3: Keeper of the Cake
    105: at_once("That cake is MINE! Don't touch it!", "那块蛋糕是我的！别碰！", CHASES, ("My crumbs! To me!", "我的面包屑！快来！", crumbs(2)),
                 ("THIS one nobody eats!", "这一块谁也别想吃！"), drops="cake_piece",
                 ends=stand("Then catch the WHOLE buffet!", "那就接住整桌点心！", thrown(1), thrown(1), thrown(1))),
    # 1-4: Officer Gull
    107: (turn(AT_ONCE, "Confiscated! This BUTTON, too!", "没收！连这个按钮也没收！", CONFISCATES),
          stand("Last inspection! I take EVERYTHING!", "最后检查！全部没收！", himself(wide=0.85, long=4.5), in_turn(thrown(1), thrown(1)), pounces(wide=1.3))),
}

# On Anchor Isle what a guest does meets his own people, too.
SCENES |= {
    # 2-1: Best Anchor, whom one pulls out like a turnip, from beginning to end
    201: (turn(AS_HE_COMES, "I hold. Nobody lifts me. Nobody!", "我抓牢了。谁也拔不动我。谁也别想！", DIGS_IN),
          stand("I'm OUT? Then I come down on YOU!", "我出来了？那我就砸到你头上！", pounces())),
    # 2-2: Ballast, who bowls, and is the ball
    203: (turn(AS_HE_COMES, "Bowling! At LAST! Who's a pin?", "打保龄球！终于等到了！谁来当球瓶？", BOWLS) | comes(1.3, far=5.6) | {"rolls": 3},
          stand("One more game! And I'm ALL the balls!", "再来一局！所有的球都是我！", himself(wide=1.3), himself(wide=1.3), rolls=3)),
    # 2-3: Headmistress Pearl, whose third lesson is a rock
    205: (turn(AS_HE_COMES, "Copy this! When I turn round, nobody moves!", "抄下来！我一回头，谁也不许动！", TURNS_HER_BACK),
          stand("TEST! Go AWAY! Now come HERE! Now ...", "考试！走开！过来！现在……", near_lesson(), far_lesson(room=2.1))),
    # 2-4: Old Prow, who has never been in the water
    207: (turn(AS_HE_COMES, "A pool! Row, row! ... Where's the WATER?", "有池子！划呀划！……水呢？", LONGS_FOR_WATER),),
    # 2-6: The Bosun's Knot, who hangs by a thread
    211: (turn(AS_HE_COMES, "Tied to a POST? Don't you run ROUND it!", "把我拴在柱子上？不许绕着它跑！", RUNS_OUT_OF_THREAD),
          stand("I'm LOOSE! Now I run round YOU!", "我松开了！现在换我绕着你跑！", loop(), loop())),
    # 2-7: Not a Moth, who has time for nothing but light
    213: (turn(AS_HE_COMES, "", "", WANTS_THE_LIGHT, marks=shell()),
          turn(TOPS_IT, "Gulp! Now it's in ME!", "咕咚！这下在我肚子里了！", WANTS_THE_LIGHT),
          stand("Is there a light behind YOU? Out of my WAY!", "你背后有光吗？让开！", himself(), pounces())),
    # 2-8: Barrel Number One, who has held back a sneeze since the war; between two of them he only strikes
    215: (turn(AS_HE_COMES, "Ah ... aah ... Everybody DOWN!", "阿……阿……大家快趴下！", HAS_TO_SNEEZE),
          act(85, "", "", lasts=8),
          turn(66, "Not AGAIN! Ah ... aaah ...", "怎么又来了！阿……阿……", HAS_TO_SNEEZE),
          act(50, "", "", lasts=8),
          turn(TOPS_IT, "It won't come OUT! Hit my BACK!", "打不出来！快捶我的背！", HAS_TO_SNEEZE),
          stand("One more's stuck! Aaah ... AAAH ...", "还有一个卡住了！阿……阿……", burst(2.2), burst(2.5))),
    # 2-9: The Last Link, who takes one's hand at once
    217: (turn(AS_HE_COMES, "I hold. You SWING. I won't let GO!", "我拉住，你来抡。我绝不松手！", HOLDS_ON),
          stand("Don't let go! I come WITH you!", "别松手！我跟你一起来！", himself())),
    # 2-5: Lady Lookahead, who knows only straight on
    209: (turn(AS_HE_COMES, "", "", LOOKS_AHEAD, marks=lay(LINE, ANYHOW, wide=0.65, long=5)),),
    # 2-10: Grandad Boom, whom everybody whom the player knows climbs into, and whom the player fires: that is his end
    219: (turn(AS_HE_COMES, "At last! Which side are you on? Never mind!", "总算来了！你们是哪边的？算了，不重要！", CLIMBS, marks=shell()) | SHOOTS,
          act(66, "", "", shell(), every=5, lasts=9) | SHOOTS,
          turn(46, "Reinforcements! To me!", "增援！到我这儿来！", MUSTERS)),
    # half-way in chapter 5: Old Canvas strikes a little softer than on auto
    510: (act(99, "", "") | {"plain": 0.4, "warned": 1.6}, *ACTS[510][1:]),
}


def clockwork(first, then, en, zh, kind, ends=("", "")):
    """His figure, then he comes himself, and bowls over whom he meets of his own people; and then what one outwits him with."""
    *said, own = then
    return act(97, "", "", first) | {"every": 7}, act(PLAINLY, *said) | {"every": 7} | own, turn(TURNS, en, zh, kind), act(DAZED, *ends)


# In the Clockwood rows of marks are longer, so what follows is short: each comes himself, along the ground or from above.
SCENES |= {
    # 3-1: Ten Past
    301: clockwork(hours(apart=2), ("Eleven past! Twelve past!", "过十一分！过十二分！", comes(1, SWOOPS, 7) | sends("Cuckoo", 3)),
                   "I strike the hours. You strike ME?", "我敲钟点，你敲我？", STRIKES_THIRTEEN),
    # 3-2: Twenty To
    303: clockwork(pincers(1), ("Twenty to! From every side!", "差二十分！四面都差！", comes(1, SWOOPS, 7) | sends("Hourglass Wasp", 3)),
                   "Ten past? That clock is WRONG!", "过十分？这钟不准！", IS_ALWAYS_RIGHT),
    # 3-3: The Hour Mushroom
    305: clockwork(ripples(2), ("One more minute. Sit closer!", "再来一分钟。坐近点！", lands(1.7, 3) | sends("Minute Mushroom", 2)),
                   "Have you got a minute? ... Nobody has.", "有一分钟吗？……谁都没有。", WANTS_A_MINUTE),
    # 3-4: Five More Minutes
    307: clockwork(snooze(2), ("Snooze! And snooze again!", "再睡会儿！再再睡会儿！", lands(1.5, 3)), "", "", SNOOZES),
    # 3-5: Champion Wardrobe, who needs a run-up
    309: clockwork(leaps(), ("Out of the hall! Run-up!", "让开门厅！我要助跑！", comes(1.5, LEAPS, 7) | sends("Wind-Up Fox", 3)),
                   "Hide and seek! I count. One, two ...", "捉迷藏！我来数。一，二……", PLAYS_HIDE_AND_SEEK),
    # 3-6: Fox, Wound Four Times
    311: clockwork(turns(2), ("Four turns! Why am I turning?", "拧了四圈！我为什么在转？", comes(1.1, far=7) | {"rolls": 2}),
                   "Not the KEY! Four turns is plenty!", "别碰钥匙！四圈够多了！", IS_OVERWOUND),
    # 3-7: Strict Time
    313: clockwork(pendulum(5), ("From the top. Faster!", "从头再来。快一点！", lands(1.5, 3)),
                   "Left, middle, right! EVERYBODY dances!", "左、中、右！大家都跳起来！", LOSES_TIME),
    # 3-8: The Tenth Hour
    315: clockwork(shade(1), ("Stand where I stood, then.", "那你来站我的位置。", lands(1.7, 2.4, lay(RING, HERO, wide=3.2, long=1.7, at=NEXT))),
                   "A shadow, and nobody's. Whose am I?", "我是个影子，却没有主人。我是谁的？", GOES_BY_THE_SUN),
    # 3-9: Yesterday, who comes from where one has just been
    317: clockwork(footprints(4), ("Too early! Too late!", "太早了！太晚了！", comes(1.2, far=7)),
                   "Wherever you go, I'm there. Later.", "你去哪儿，我就去哪儿。晚一点到。", IS_LATE),
}
ON_AUTO, STEERED = 1, 2

# What their marks cost who steers, where that is more than on auto: a guest costs more than the little ones before him. In 3-4 it is less: there one can't leave the cart for long.
CHEAPER_ON_AUTO = {119: 0.07, 219: 0.07}                    # before the last guests auto takes its time
DEARER = {101: 0.36, 103: 0.34, 113: 0.14, 115: 0.1, 209: 0.3, 213: 0.13, 307: 0.14}
DEARER_OF_ALL = {109: 0.17, 119: 0.12, 219: 0.1}                     # the same where one may lose

# Who is heard before they come: while the waves of their level are fought they do from afar what their fight will be about, and it meets everybody (SceneDungeons.Distant.cs).


def distant(wave, en, zh, marks, every=8, sends=""):
    """From that wave of the level on."""
    return {"wave": wave, "says": text(en, zh), "marks": softer(marks), "every": every, "sends": sends}


DISTANT = {
    # 2-2: Ballast
    203: (distant(1, "Just passing!", "路过而已！", through(), every=5, sends="gw_044"),),
}
# Earlier guests of the chapter who come to its last one, for the player. They catch what Old Clatter drops. On the isle Grandad Boom calls them: in this order they jump into his muzzle, and every
# other one says something.


def helps(who, en="", zh=""):
    return {"who": who, "says": text(en, zh)}


OLD_GUESTS = {
    119: tuple(helps(who) for who in ("gw_001", "gw_002", "gw_073", "gw_003", "gw_005", "gw_052", "gw_082", "gw_016", "gw_004")),
    219: (helps("gw_021", "Last lesson: JUMP!", "最后一课：跳！"), helps("gw_023"), helps("gw_015", "Is there WATER in there?", "里面有水吗？"), helps("gw_020"), helps("gw_081", "Is it BRIGHT in there?", "里面亮吗？"),
          helps("gw_058"), helps("gw_012", "I won't let GO!", "我绝不松手！"), helps("gw_042"), helps("gw_044", "Just passing!", "路过而已！")),
}
GUEST_FORCE = 0.65                                          # one has three minutes of it

# Large guests, by their first level and how many grades it has: something to get out of from the first minute on.
GUESTS = {
    20101: (4, act(100, "", "", under(), every=10), act(SECOND, "Mind the roots. They go for walks.", "当心树根，它们爱散步。", star(4), every=14),
            act(THIRD, "One more yawn ...", "再打一个哈欠……", out(), every=16)),
    20201: (4, act(100, "", "", under(), every=10), act(SECOND, "High tide. Come closer!", "涨潮了，靠近点！", ring(), every=15),
            act(THIRD, "Low tide. Off with you!", "退潮了，都下去！", out(), every=16)),
    20301: (4, act(100, "", "", star(3), every=10), act(SECOND, "Is there a draught?", "是不是有穿堂风？", hand(6, 6), every=16),
            act(THIRD, "Wrap up warm!", "多穿点！", ring(), every=16)),
    20401: (1, act(100, "", "", out(), every=11), act(SECOND, "Do come in. Wipe your feet.", "请进，擦擦脚。", ring(), every=15),
            act(THIRD, "I'm closing now!", "我要关门了！", out() + ring(20), every=17)),
    20402: (1, act(100, "", "", under(), every=10), act(SECOND, "Who took the blanket?", "谁抢了被子？", star(4), every=14),
            act(THIRD, "Pillow fight!", "枕头大战！", hunt(2), every=15)),
}


# On the breakwater every large one who comes with a wave does the same.
BREAKWATER = 40103
OUT_OF_THE_SEA = ((100, under(), 8), (SECOND, star(4), 13), (THIRD, ring(), 15))

# So does who waits at the end of a toll road. In a warehouse crates fall, which is enough. They last half a minute, in which they only tickle.
TOLL_ROAD, WAREHOUSE = 30201, 30301
TICKLES = {"plain": 0.15, "warned": 0.3}


# What each mark costs the player's hero, whoever it is and wherever it stands. In the first three chapters that is a share of what the hero has left, so that two hands end
# with much the same, and nobody falls to marks alone; where one may lose (and at 1110, where it makes teams on auto equal that differ much in strength) a share of all, at least.
FELT, LESSONS = 0.2, {101: 0.1, 103: 0.12, 113: 0.1, 115: 0.15, 203: 0.16, 213: 0.1, 317: 0.14}
TAKES = {109: 0.11, 119: 0.125, 209: 0.045, 219: 0.15, 319: 0.08, 419: 0.06, 1110: 0.5}


def cost(level):
    if level in TAKES:
        return {"takes": TAKES[level]}
    return {"takes": LESSONS.get(level, FELT), "isFair": 1} if level < 319 and level % 2 else {}


# How long all acts of a guest take at least, before the third chapter's last one, however strong who fights him: each of them its share.
AT_LEAST, SHORTER = 25, {101: 19, 103: 20}


def paced(level, acts, least=None):
    if not cost(level).get("isFair"):
        return acts
    ends = [act["below"] for act in acts[1:]] + [0]
    return [{"lasts": round((least or SHORTER.get(level, AT_LEAST)) * (act["below"] - end) / 100, 1)} | act for act, end in zip(acts, ends)]


def told(row):
    """What there is of it: some acts begin without a word."""
    return {name: value for name, value in row.items() if value and value != text("", "")}


def steered(level, first):
    """What only a hand meets; the first row says how hard he strikes, if none does for both."""
    for n, row in enumerate(paced(level, SCENES.get(level, ()), SCENE), 5):
        dearer = {} if n > 5 else {"takes": DEARER[level], "isFair": 1} if level in DEARER else {"takes": DEARER_OF_ALL[level]} if level in DEARER_OF_ALL else {}
        yield {"id": level * 10 + n, "level": level, "hands": STEERED} | (first if n == 5 else {}) | dearer | told(row)


def on_auto(level):
    return {"hands": ON_AUTO} if level in SCENES else {}


def rows():
    for n, row in enumerate(NIGHT):
        yield {"id": FIRST_NIGHT * 10 + n, "level": FIRST_NIGHT} | told(row) | {"marks": softer(row["marks"])}
    for level, force in ((BREAKWATER, {}), (TOLL_ROAD, TICKLES)):
        for n, (below, marks, every) in enumerate(OUT_OF_THE_SEA):
            yield {"id": level * 10 + n, "level": level, "below": below, "marks": marks, "every": every} | (force if n == 0 else {})
    yield {"id": WAREHOUSE * 10, "level": WAREHOUSE, "below": 100} | TICKLES
    for first, (grades, *acts) in GUESTS.items():
        for level in range(first, first + grades):
            for n, row in enumerate(acts):
                yield {"id": level * 10 + n, "level": level} | ({"plain": 1, "warned": GUEST_FORCE} if n == 0 else {}) | told(row)
    for level, acts in GUARDED.items():
        for n, row in enumerate(paced(level, acts)):
            yield {"id": level * 10 + n, "level": level} | on_auto(level) | ({"plain": 0.5, "warned": 1} if n == 0 else {}) | cost(level) | told(row) | {"marks": softer(row["marks"])}
        for row in steered(level, {"plain": 0.5, "warned": 1} | cost(level)):
            yield row | {"marks": softer(row["marks"])} if "marks" in row else row
    for level in sorted(DISTANT.keys() | OLD_GUESTS):
        for n, row in enumerate(DISTANT.get(level, ()) + OLD_GUESTS.get(level, ())):
            yield {"id": level * 100 + n, "level": level} | told(row)
    for level, (force, *acts) in ACTS.items():
        yield {"id": level * 10, "level": level, "below": 100, "plain": PLAIN if level % 2 == 0 else PLAIN_FIRST if level < 300 else PLAIN_THIRD,
               "warned": round(force * (1 if level < 400 else HARDER), 2)} | cost(level)
        for n, row in enumerate(paced(level, acts), 1):
            yield {"id": level * 10 + n, "level": level} | on_auto(level) | ({"takes": CHEAPER_ON_AUTO[level]} if n == 1 and level in CHEAPER_ON_AUTO else {}) | told(row)
        yield from steered(level, {})
