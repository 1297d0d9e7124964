"""What stands about on the floors on which guests are fought, until somebody runs into it or is thrown there: `LooseThings` in the game has it fall. Small things of the place, which tell
whose floor it is; nothing that a guest's own game needs or could be taken for. Their looks are in `content/units/playthings`."""

# thing: what it is made of, which says how it bounces and what one hears ("knocked-..." in content/sounds/names.txt), how wide it is whichever way it is turned and how high, and what falls out of it
THINGS = {
    "tea_cup": ("china", 0.58, 0.264, "sugar_lump"), "milk_jug": ("china", 0.56, 0.41), "jam_jar": ("china", 0.29, 0.32), "plate_pile": ("china", 0.45, 0.223, "dinner_plate"), "clay_jug": ("china", 0.45, 0.453),
    "steel_bucket": ("tin", 0.325, 0.301, "rubber_duck"), "fire_bucket": ("tin", 0.335, 0.319), "ship_lantern": ("tin", 0.24, 0.421),
    "umbrella_basket": ("wood", 0.34, 0.575, "hat"), "deck_chair": ("wood", 0.64, 0.486), "picnic_hamper": ("wood", 0.58, 0.317, "toast_slice"), "travel_case": ("wood", 0.58, 0.315, "fresh_socks"),
    "crate_noted": ("wood", 0.29, 0.179, "paper"), "crate_banded": ("wood", 0.37, 0.235, "loose_link"), "floor_sign": ("wood", 0.38, 0.424), "plain_chair": ("wood", 0.39, 0.503), "keg": ("wood", 0.35, 0.376),
    "lobster_pot": ("wood", 0.46, 0.291), "school_desk": ("wood", 0.5, 0.376, "exercise_book"),
    "book_pile": ("soft", 0.37, 0.224, "exercise_book"), "hat_box": ("soft", 0.415, 0.273, "hat"), "net_float": ("ball", 0.38, 0.548), "wool_ball": ("ball", 0.28, 0.235),
}

ONE, TWO, THREE, PYRAMID = (1,), (1, 1), (1, 1, 1), (3, 2, 1)

# scene: thing, size, how many in each row from below, and where it stands, as seen from the middle of the guest's ground, or from what a camp guards: right, into the picture. The middle stays free.
LOOSE = {
    "Daying_KM2": [("tea_cup", 1.2, THREE, -2.8, 2.2), ("milk_jug", 1.2, ONE, 2.7, 2.2), ("tea_cup", 1.1, TWO, 3, -0.8), ("milk_jug", 1, ONE, -3, -0.6)],
    "Daying_KM4": [("umbrella_basket", 1.2, ONE, -2.7, 2.1), ("deck_chair", 1.1, ONE, 2.7, 2.1), ("umbrella_basket", 1.1, ONE, 3, -0.7), ("deck_chair", 1, ONE, -3, -0.5)],
    "Daying_KM3": [("jam_jar", 1.45, PYRAMID, -2.55, 2.2), ("picnic_hamper", 1.15, ONE, 2.8, 2.1), ("picnic_hamper", 0.8, ONE, 2.4, 2.6), ("picnic_hamper", 1.15, ONE, -3, -0.6), ("jam_jar", 1.45, TWO, 3, -0.7)],
    "Daying_KM5": [("travel_case", 1, THREE, -3, 1.9), ("crate_noted", 1.4, TWO, 3, 2), ("travel_case", 1, ONE, 3.2, -0.5), ("travel_case", 1.1, ONE, -3.3, -0.7)],
    "Daying_KM6": [("hat_box", 1.15, THREE, -2.7, 1.9), ("hat_box", 1, ONE, 2.8, 1.9), ("hat_box", 1.15, TWO, 2.9, -0.8), ("hat_box", 0.9, ONE, -3, -0.4)],
    "Daying_ES2": [("steel_bucket", 1.15, (2, 1), -2.5, 1.9), ("floor_sign", 1.1, ONE, 2.4, 1.9), ("plain_chair", 1.1, ONE, 1.8, 2.4), ("steel_bucket", 1.15, ONE, 2.8, -0.8), ("floor_sign", 1.1, ONE, -2.9, -0.5)],
    "Daying_KM8": [("deck_chair", 1.1, ONE, -2.8, 2.1), ("steel_bucket", 1.1, TWO, 2.8, 2), ("deck_chair", 1.1, ONE, 2.9, -0.7)],
    "Daying_TD2": [("plain_chair", 1.15, ONE, -3.4, 2), ("jam_jar", 1.45, PYRAMID, -3.1, -2.2), ("plain_chair", 1.15, ONE, 3.4, 2), ("jam_jar", 1.45, TWO, 3.3, -1.9)],
    "Daying_KM10": [("lobster_pot", 1.1, (2, 1), -2.9, 1.9), ("net_float", 1, ONE, 2.8, 1.9), ("lobster_pot", 1.1, ONE, 3, -0.5), ("net_float", 1, ONE, -3.1, -0.7)],
    "Daying_KM11": [("plate_pile", 1.2, THREE, -2.9, 1.9), ("plain_chair", 1.15, ONE, 2.9, 1.9), ("plate_pile", 1.1, ONE, 3.1, -0.8), ("plain_chair", 1.15, ONE, -3.1, -0.6)],
    "Anmaodao_KM1": [("keg", 1.1, (2, 1), -2.8, 1.8), ("lobster_pot", 1.1, ONE, 2.8, 1.8), ("keg", 1.1, ONE, 2.9, -0.7), ("ship_lantern", 1.1, ONE, -2.9, -0.5)],
    "Anmaodao_KM5": [("keg", 1.15, (2, 1), 3.3, 1.9), ("net_float", 1, ONE, -2.6, 1.8), ("ship_lantern", 1.1, ONE, 3, 0.5)],
    "Anmaodao_KM2": [("school_desk", 1.15, ONE, -2.7, 1.9), ("book_pile", 1.1, TWO, -3.2, 2), ("school_desk", 1.15, ONE, 2.8, 1.9), ("school_desk", 1.15, ONE, -2.9, -0.5), ("book_pile", 1.2, TWO, 2.9, -0.6)],
    "Anmaodao_ES1": [("clay_jug", 1.15, (2,), -2.4, 1.9), ("keg", 1.1, ONE, 2.4, 1.9), ("clay_jug", 1.15, ONE, 2.7, -0.6), ("keg", 1.1, ONE, -2.8, -0.6)],
    "Anmaodao_KM7": [("keg", 1.1, (2, 1), -2.9, 1.9), ("ship_lantern", 1.15, ONE, 2.9, 1.9), ("crate_banded", 1.4, TWO, 3, -0.7), ("ship_lantern", 1.15, ONE, -3, -0.7)],
    "Anmaodao_KM3": [("wool_ball", 1.2, PYRAMID, -2.9, 1.9), ("picnic_hamper", 1.1, ONE, 2.9, 1.9), ("wool_ball", 1.2, (2,), 2.9, -0.7)],
    "Anmaodao_TD1": [("keg", 1.1, (2, 1), -3.4, 2.1), ("ship_lantern", 1.15, ONE, 3.4, 2.1), ("keg", 1.1, ONE, 3.3, -1.9), ("ship_lantern", 1.15, ONE, -3.2, -2)],
    "Anmaodao_KM6": [("fire_bucket", 1.15, (2, 1), -3.2, -0.6), ("fire_bucket", 1.15, (2,), 3.2, 0.6)],
    "Anmaodao_KM4": [("keg", 1.15, (2, 1), -2.9, 2), ("ship_lantern", 1.2, ONE, 2.8, 2), ("keg", 1.15, ONE, 3, -0.6), ("ship_lantern", 1.2, ONE, -3, -0.6)],
    "Anmaodao_KM8": [("keg", 1.15, PYRAMID, -2.7, 2.1), ("fire_bucket", 1.15, (2,), 2.9, 1.9), ("crate_banded", 1.4, TWO, 3, -0.8)],
}

TURNS = 37                                                # nobody has put them there in rows


def loose(scene, middle):
    """They stand in a place's list of objects."""
    x, y, z = middle
    for thing, size, rows, right, deep in LOOSE.get(scene, ()):
        stuff, wide, high, *spills = THINGS[thing]
        for row, count in enumerate(rows):
            for n in range(count):
                yield {"name": " ".join(["loose", thing, stuff, *spills]), "at": [round(x + right + (n - (count - 1) / 2) * wide * size, 2), round(y + row * high * size, 2), round(z + deep, 2)],
                       "turn": (row * 3 + n * 2 + len(thing)) * TURNS % 360, "width": size}
