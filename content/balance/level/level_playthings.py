"""What stands in the levels of the first four chapters to be used in their fights: one thing for each, and one deed that only goes there. `Plaything` plays it."""
from source import text

ROLLS, SWEEPS, CALLS, DROPS, STOPS, TURNS_BACK = 1, 2, 3, 4, 5, 6
HALL = 5

# Level: deed, what stands there, what comes of it, height of the middle of what rolls, half of how much it meets, grounds, what the player is told, what the first foe says.
# What calls and has a width runs round in a circle so large, and they after it. Where it names somebody they don't walk there: they fly, and stick.
PLAYTHINGS = {
    101: (ROLLS, "beach_ball", "", 0.4, 0.5, (4,), "Roll the ball at them!", "把球撞向它们！", "That's not in the rules!", "规则里没这一条！"),
    103: (SWEEPS, "pinwheel", "Effect/Prefabs/Item/gust", 0, 2.2, (4,), "Run into the pinwheel: more wind!", "撞一下大风车，给伞吹吹风！", "Wheee! I mean: help!", "呜呼——！不对，救命！"),
    105: (CALLS, "great_cake", "", 0, 0, (4, HALL), "Touch the cake: ants love it!", "碰一下蛋糕，蚂蚁全会围过来！", "CAKE!", "蛋糕！"),
    117: (SWEEPS, "great_conch", "last_wave", 0, 2.4, (HALL,), "", "", "", ""),
    119: (SWEEPS, "tea_trolley", "", 0, 0.9, (4,), "Run into the tea trolley!", "撞一下茶点车！", "Is this the express?", "这是特快吗？"),
    203: (CALLS, "great_magnet", "gw_020", 0, 0, (4,), "Touch the magnet: anchors are iron!", "碰一下磁铁，锚可是铁做的！", "I'm not coming! ... I'm coming.", "我才不过来！……我过来了。"),
    # The Clockwood: its things play with time.
    301: (STOPS, "great_clock", "", 0, 0, (2, 4, HALL), "Hit the clock: all foes stop!", "敲一下大钟，敌人全都停住！", "Is it still three?", "现在还是三点吗？"),
    303: (CALLS, "tea_urn", "", 0, 0, (2, 4, HALL), "They can't agree on the time. But tea is tea!", "时间它们吵不拢，茶总是要喝的！", "Tea time! At last, we agree.", "喝茶时间！总算说到一块儿了。"),
    305: (ROLLS, "minute_glass", "", 0.6, 0.85, (1, 3, HALL), "They want a minute? Roll them one!", "它们要一分钟？滚一个给它们！", "That was MY minute!", "那是我的一分钟！"),
    309: (ROLLS, "hall_carpet", "", 0.45, 1.2, (1, 3, HALL), "That's the carpet of the hall. Push, and it unrolls!", "那是门厅的地毯。推一把，它就滚开了！", "Wipe your feet! Not on ME!", "擦擦脚！别在我身上擦！"),
    311: (CALLS, "tin_mouse", "", 0, 1.7, (2, 4, HALL), "Wind up the mouse. No fox can resist it!", "给铁皮老鼠上发条，没有狐狸忍得住！", "MOUSE!", "老鼠！"),
    315: (SWEEPS, "sundial", "long_shadow", 0, 2.4, (3, 4, HALL), "Turn the sundial: it gets late where its shadow goes.", "转一下日晷，影子到哪儿，哪儿就天黑。", "Is it bedtime already?", "这就该睡觉了？"),
    317: (TURNS_BACK, "yesterday_leaf", "", 0, 0, (2, 3, HALL), "Put back the leaf of a minute ago: all skills are ready again!", "把撕掉的那页按回去：所有技能又都能用了！", "Haven't we done this?", "这不是刚演过吗？"),
    319: (STOPS, "great_clock", "", 0, 0, (3, 4), "Hit the clock: all foes stop!", "敲一下大钟，敌人全都停住！", "Madam will hear of this. Later.", "夫人会知道的。晚点儿。"),
    # The Sunken Keep: everything down here has waited for somebody to touch it.
    401: (SWEEPS, "sluice_wheel", "last_wave", 0, 2.4, (2, 4, HALL), "There's still some moat behind that wheel. Turn it!", "那个转轮后头还有一截护城河。转它！", "Not wet AGAIN!", "怎么又湿了！"),
    403: (CALLS, "great_lock", "", 0, 0, (2, 4, HALL), "A lock! Touch it, and every key wants to be the one.", "一把大锁！碰一下，每把钥匙都想去试试。", "It's me! It must be me!", "是我！一定是我！"),
    405: (DROPS, "gate_winch", "portcullis", 0, 0, (2, 4, HALL), "Let go of that winch. The gate has waited long enough.", "松开那个绞盘，闸门等得够久了。", "Mind YOUR head!", "当心你自己的头！"),
    409: (STOPS, "watch_bell", "", 0, 0, (2, 4, HALL), "Ring the watch bell. All's well, and no guard moves!", "敲响更钟：平安无事，卫兵全都不动！", "All's well. I think.", "平安无事。大概吧。"),
    411: (SWEEPS, "great_lantern", "light_beam", 0, 2.4, (2, 4, HALL), "Turn the great lamp on them. Now YOU see them!", "把大灯转向它们，这回换你看得见！", "Who? Me? I'm a hat stand!", "谁？我？我是衣帽架！"),
    415: (SWEEPS, "humming_crystal", "song_wave", 0, 2.4, (2, 4, HALL), "Knock on the crystal. It knows the second verse!", "敲敲那块水晶，第二段它会唱！", "Too loud! TOO LOUD!", "太响了！太响了！"),
    417: (DROPS, "chandelier_rope", "chandelier", 0, 0, (1, 3, HALL), "One rope holds that chandelier. Just saying.", "吊灯就挂在那根绳子上。我只是提一句。", "Finally, some light in here.", "这里头总算亮了。"),
}

# Where a whole crowd does something first, nobody should use it by running past: it stands behind them, or beside the way. In 1-10 it stands at the end of a table, which it sends across the picture.
PLACES = {105: (-2.5, 1.6), 119: (-2.6, -1.6)}

# His trick begins with it: until he wishes for it, it only stands there.
HIS_OWN = {117}


def rows(beside):
    """`beside` gives a place as seen from the middle of a level's ground."""
    for level, (deed, model, sends, high, wide, grounds, tip, tip_zh, cry, cry_zh) in PLAYTHINGS.items():
        for n, ground in enumerate(grounds):
            side = 1.1 if n % 2 else -1.1
            yield {"id": level * 10 + n, "level": level, "deed": deed, "at": beside(level, ground, *((side, -3.2) if ground == HALL else PLACES.get(level, (side, -2.3)))),
                   "model": model} | ({"tip": text(tip, tip_zh), "cry": text(cry, cry_zh)} if tip else {}) | {name: value for name, value in (("sends", sends), ("high", high), ("wide", wide), ("isHis", int(level in HIS_OWN))) if value}
