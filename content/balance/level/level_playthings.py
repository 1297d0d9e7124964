"""What stands in the first levels to be used in their fights: one thing for each, and one deed that only goes there. `Plaything` plays it."""
from source import text

ROLLS, SWEEPS, CALLS, DROPS = 1, 2, 3, 4
HALL = 5

# Level: deed, what stands there, what comes of it, height of the middle of what rolls, half of how much it meets, grounds, what the player is told, what the first foe says.
PLAYTHINGS = {
    101: (ROLLS, "beach_ball", "", 0.4, 0.5, (3, 4, HALL), "Run into the ball, and it rolls at them!", "撞一下球，它就朝它们滚过去！", "That's not in the rules!", "规则里没这一条！"),
    103: (SWEEPS, "pinwheel", "gust", 0, 2.2, (3, 4, HALL), "Spin the pinwheel. No umbrella likes wind!", "转一下大风车，没有伞喜欢风！", "Wheee! I mean: help!", "呜呼——！不对，救命！"),
    105: (CALLS, "great_cake", "", 0, 0, (2, 4, HALL), "Touch the cake, and all the ants come. Then a skill!", "碰一下蛋糕，蚂蚁全会围过来，再用技能！", "CAKE!", "蛋糕！"),
    117: (SWEEPS, "great_conch", "last_wave", 0, 2.4, (3, 4, HALL), "Blow the great shell. Perhaps the sea still hears it.", "吹响大海螺，也许大海还听得见。", "I'm floating! I'm FLOATING!", "我浮起来了！我浮起来了！"),
    201: (DROPS, "sail_rope", "fallen_sail", 0, 0, (2, 4, HALL), "Loosen that rope. The sail would cover them all.", "松开那根绳子，船帆能把它们全盖住。", "Who put the light out?", "谁把灯关了？"),
    203: (CALLS, "great_magnet", "", 0, 0, (2, 4, HALL), "Anchors are iron. Wake the magnet!", "锚是铁做的。碰一下磁铁！", "I'm not coming! ... I'm coming.", "我才不过来！……我过来了。"),
    205: (CALLS, "school_bell", "", 0, 0, (2, 4), "Ring the school bell: break!", "敲响校钟，下课啦！", "Break!", "下课喽！"),
    211: (DROPS, "mail_rope", "mail_sack", 0, 0, (2, 4, HALL), "Let go of that rope. A week of post hangs on it.", "放开那根绳子，上头吊着一星期的邮件。", "Return to sender!", "退回寄件人！"),
    215: (ROLLS, "deck_cannon", "cannonball", 0.3, 0.6, (2, 4, HALL), "That cannon kept one ball for luck. Touch it!", "那门大炮留着一颗炮弹图吉利。碰碰它！", "Who gave it a light?", "谁给它点的火？"),
    217: (ROLLS, "loose_link", "", 0.55, 0.6, (3, 4, HALL), "One link has come loose. Give it a push!", "有一环松脱了，推它一把！", "That was my other half!", "那是我的另一半！"),
}


def rows(beside):
    """`beside` gives a place as seen from the middle of a level's ground."""
    for level, (deed, model, sends, high, wide, grounds, tip, tip_zh, cry, cry_zh) in PLAYTHINGS.items():
        for n, ground in enumerate(grounds):
            yield {"id": level * 10 + n, "level": level, "deed": deed, "at": beside(level, ground, 1.1 if n % 2 else -1.1, -3.2 if ground == HALL else -2.3),
                   "model": model, "tip": text(tip, tip_zh), "cry": text(cry, cry_zh)} | {name: value for name, value in (("sends", sends), ("high", high), ("wide", wide)) if value}
