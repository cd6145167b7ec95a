"""All pictures that are rendered from models. Makes those whose names begin with one of the arguments, or all if there are none."""
import sys
from concurrent.futures import ProcessPoolExecutor

import numpy as np
from PIL import Image, ImageDraw
from scipy.ndimage import binary_dilation

from camera import INK, TOP, image, join, model, photograph, rays, save, sticker, toy

PICTURES = {}

TOYS = {100: "yolk", 110: "mop", 120: "toastie", 130: "croak", 140: "ogle", 150: "finn", 160: "prickles", 170: "ember"}

# ---- weapons: the end that hits is at the upper right
WEAPONS = {
    301: ("frying_pan", dict(yaw=-12, roll=-32)),
    302: ("duck_hammer", dict(yaw=38, roll=-26)),
    303: ("slap_fish", dict(yaw=68, roll=-26)),
    304: ("slipper", dict(yaw=-16, roll=-26)),
    305: ("bubble_gun", dict(yaw=58, pitch=8)),
    306: ("plunger_bow", dict(yaw=50, pitch=24)),
    307: ("spring_fist", dict(yaw=66, pitch=8)),
    308: ("grump_bomb", dict(yaw=8)),
    309: ("pot_lid", dict(yaw=14)),
    310: ("sneaky_box", dict(yaw=28, pitch=14)),
    311: ("hair_dryer", dict(yaw=62, pitch=8)),
    312: ("juice_pump", dict(yaw=56, pitch=8)),
    313: ("yoyo", dict(yaw=20)),
    327: ("supply_crate", dict(yaw=32, pitch=12)),
}
for number, (name, angles) in WEAPONS.items():
    PICTURES[f"weapon/{number}"] = lambda name=name, angles=angles: sticker(model("Weapon/" + name, **angles))

# ---- items, lying or worn: most of them face the match camera, which is the opposite direction here
GOODS = {
    500: ("crumb", dict(yaw=200, pitch=52)),
    501: ("biscuit", dict(yaw=194)),
    503: ("plaster", dict(yaw=180, roll=24)),
    504: ("heart", dict(yaw=194)),
    510: ("lightning_jar", dict(yaw=194)),
    511: ("spicy_strip", dict(yaw=200, pitch=10)),
    512: ("growth_gummy", dict(yaw=194)),
    513: ("curtain", dict(yaw=196)),
    514: ("refill", dict(yaw=204, pitch=10)),
    515: ("stand_in_doll", dict(yaw=190)),
    516: ("party_popper", dict(yaw=180)),
    517: ("lunch_box", dict(yaw=206, pitch=10)),
    518: ("firework", dict(yaw=200, roll=-28)),
    519: ("flying_carpet", dict(yaw=205, pitch=34)),
    557: ("cake", dict(yaw=180, pitch=10)),
    560: ("marble", dict(yaw=190)),
    561: ("star", dict(yaw=190)),
    1009: ("bubble_bomb", dict(yaw=-12)),
    1010: ("rubber_gloves", dict(yaw=0)),
    1020: ("cookie", dict(yaw=20, pitch=52)),
    1030: ("saucepan_hat", dict(yaw=130, pitch=14)),
    1031: ("roller_skates", dict(yaw=52, pitch=14)),
    1032: ("bakers_mitts", dict(yaw=0)),
    1033: ("party_hat", dict(yaw=0)),
}
for number, (name, angles) in GOODS.items():
    PICTURES[f"item/{number}"] = lambda name=name, angles=angles: sticker(model("Item/" + name, **angles))

# ---- toys, their skins and other characters: head and shoulders on a transparent background, to be framed
SKINS = {
    "yolk": ("easter_egg", "boiled_sailor", "dino_hatchling"),
    "mop": ("licorice", "postbunny", "moon_rabbit", "bubblegum", "carrot", "honeybee"),
    "toastie": ("rye", "jam_session", "golden_waffle"),
    "croak": ("tree_frog", "prince", "tin_emperor"),
    "ogle": ("mint", "night_watch", "disco_ball"),
    "finn": ("tiger_shark", "lifeguard", "deep_sea_lamp"),
    "prickles": ("desert_rose", "sheriff", "christmas_cactus"),
    "ember": ("arctic_fox", "chimney_sweep", "comet_pilot"),
}


def bust(name, size=256, above=0.42):
    return image(*photograph(toy(name, yaw=-8), size, fill=0.98, bust=above))


for number, name in TOYS.items():
    PICTURES[f"character/{number}"] = lambda name=name: bust(name)
    for n, look in enumerate(SKINS.get(name, ()), 1):
        PICTURES[f"character/{3000 + number * 10 + n}"] = lambda name=f"{name}_{look}": bust(name)


# ---- skills of toys: the fist, the trick, the dodge
def needles(count=9):
    """Needles all around the cactus, in the plane of the picture."""
    angles = [i * 360 / count for i in range(count)]
    return [
        model("Effect/needle", at=(-0.95 * np.sin(np.radians(a)), 0.75 + 0.95 * np.cos(np.radians(a)), 0), size=1.3, pitch=-90, roll=a)
        for a in angles
    ]


def rain(*names):
    return [model("Weapon/" + name, at=(x, 2.0 + y, 0), yaw=30, roll=r, size=0.75) for name, x, y, r in names]


TRICKS = {
    "yolk": lambda: [toy("yolk", "trick_egg", 7, yaw=14)],
    "mop": lambda: [toy("mop", "trick_flop", 14, yaw=42)],
    "toastie": lambda: [toy("toastie", "trick_butter", 17, yaw=14), model("extra/butter", size=1.25)],
    "croak": lambda: [toy("croak", "trick_tongue", 8, yaw=62), model("Effect/tongue", at=(0.42, 0.72, 0.2), yaw=62)],
    "ogle": lambda: [toy("ogle", "trick_stare", 13, yaw=10)],
    "finn": lambda: [toy("finn", "trick_feed", 15, yaw=16)],
    "prickles": lambda: [toy("prickles", "trick_needles", 9), *needles()],
    "ember": lambda: [
        toy("ember", "trick_rain", 14),
        *rain(("frying_pan", -0.55, -0.15, 150), ("slipper", 0.0, 0.2, 200), ("duck_hammer", 0.62, -0.1, 215)),
    ],
}
DODGES = {"mop": ("hop", 6), "toastie": ("slide", 8), "finn": ("lunge", 6)}
for number, name in TOYS.items():
    base = 10000 + number * 10
    PICTURES[f"skill/{base}"] = lambda name=name: sticker(toy(name, "punch", 6, yaw=52))
    PICTURES[f"skill/{base + 1}"] = lambda name=name: sticker(join(*TRICKS[name]()))
    clip, frame = DODGES.get(name, ("roll", 8))
    PICTURES[f"skill/{base + 2}"] = lambda name=name, clip=clip, frame=frame: sticker(
        toy(name, clip, frame, yaw=32), above=60 if clip == "roll" else 14
    )
PICTURES["skill/10010"] = lambda: sticker(join(toy("mop", "lunge", 5, yaw=50), model("Weapon/frying_pan", at=(1.1, 0.2, 0.5), roll=-70)))
PICTURES["skill/10011"] = lambda: sticker(join(toy("ogle", "throw_box", 3, yaw=24), toy("yolk", "catched", 4, at=(0.1, 1.45, 0), yaw=24, size=0.85)))

# ---- gestures and poses, shown by the plain toy: clip, frame, additional objects
def over(*things):
    return [model(name, at=at, **how) for name, at, how in things]


POSES = {
    1100: ("wave", 22, dict(yaw=-14)),
    1101: ("spin", 33, dict(yaw=-14)),
    1102: ("robot", 9, dict(yaw=-14)),
    1103: ("worm", 9, dict(yaw=-52)),
    1104: ("headstand", 11, dict(yaw=-30)),
    1105: ("air_guitar", 16, dict(yaw=-14)),
    1106: ("moon_walk", 4, dict(yaw=-66)),
    1107: ("big_bow", 20, dict(yaw=-62)),
    1108: ("juggle", 4, dict(yaw=-8), [("Item/cookie", (x, y, 0.3), dict(size=0.9, pitch=52)) for x, y in ((-0.52, 1.3), (0, 1.6), (0.52, 1.3))]),
    1109: ("sulk", 12, dict(yaw=-20)),
    5000: ("lose_fall_over", 38, dict(yaw=-60), [("Effect/star", (x, 1.0, 0), dict(size=0.8, roll=(x - 0.35) * 40)) for x in (-0.1, 0.35, 0.8)]),
    5001: ("lose_wind_down", 56, dict(yaw=-40)),
    5002: ("lose_tears", 16, dict(yaw=-8)),
    5003: ("lose_face_plant", 42, dict(yaw=-64)),
    5004: ("lose_tantrum", 6, dict(yaw=-34)),
    6000: ("cheer", 12, dict(yaw=-14)),
    6001: ("win_spin", 36, dict(yaw=-14)),
    6002: ("win_drum_roll", 14, dict(yaw=-20), [("Prop/drum", (-0.17, 0.28, 0.47), dict(yaw=-20))]),
    6003: ("win_sky_high", 39, dict(yaw=-14), [("Effect/star", (0, 1.5, 0), dict(size=1.5))]),
    6004: ("win_hip_shake", 19, dict(yaw=-14)),
    6005: ("win_confetti", 20, dict(yaw=-8), [("Item/party_popper", (x, 1.3, 0), dict(size=0.9, yaw=180, roll=-x * 50)) for x in (-0.62, 0.62)]),
    6006: ("win_laugh", 16, dict(yaw=-14)),
    7000: ("big_bow", 10, dict(yaw=-14)),
    7001: ("mvp_crown", 48, dict(yaw=-14), [("stickers/crown", (0.02, 1.36, 0), dict(size=0.55))]),
    7002: ("mvp_statue", 35, dict(yaw=-14), [("Map/podium", (0, -0.17, 0), dict(size=0.6))]),
    7003: ("mvp_encore", 41, dict(yaw=-14), [("Effect/heart", (x, 1.25, 0), dict(size=1.3, roll=-x * 20)) for x in (-0.62, 0.62)]),
    7004: ("mvp_fireworks", 33, dict(yaw=-8), [("Item/firework", (x, 1.3, 0), dict(size=1.1, roll=-x * 30)) for x in (-0.62, 0.62)]),
    7005: ("mvp_throne", 39, dict(yaw=-20), [("Prop/throne", (0, 0, 0), dict(yaw=-20))]),
    7006: ("mvp", 42, dict(yaw=-14), [("PlayerItemType/Score", (0.6, 1.25, 0), dict(size=0.45))]),
}
for number, (clip, frame, way, *with_) in POSES.items():
    PICTURES[f"pose/{number}"] = lambda clip=clip, frame=frame, way=way, with_=with_: sticker(
        join(toy("chalk_toy", clip, frame, **way), *(over(*with_[0]) if with_ else ())), above=30 if clip.startswith("lose_") else 10
    )

# ---- symbols of the interface that show toys
PICTURES["stickers/friends"] = lambda: sticker(
    join(toy("croak", "wave", 19, at=(-0.5, 0, 0), yaw=8), toy("ember", "wave", 13, at=(0.5, 0, 0.2), yaw=-8))
)
PICTURES["stickers/toys"] = lambda: sticker(toy("finn", yaw=-12))


def front(name):
    """Returns how to rotate a model so that it is recognisable at a glance."""
    folder, _, own = name.partition("/")
    if folder in ("Weapon", "Item"):
        return next(angles for other, angles in (WEAPONS if folder == "Weapon" else GOODS).values() if other == own)
    return VIEWS.get(name) or dict(yaw=0 if folder in ("emotion", "rank") else -14)


# ---- player icons: a toy or an object on a printed card
CARDS = ("#2B9DF4", "#FFB100", "#FF5A40", "#35C46F", "#8B5CF6", "#FF7FB2")
ICONS = ["mop", "yolk", "toastie", "croak", "ogle", "finn", "prickles", "ember"]
ICONS += [
    "Weapon/duck_hammer",
    "Weapon/grump_bomb",
    "Item/cookie",
    "Item/growth_gummy",
    "Item/stand_in_doll",
    "Weapon/slap_fish",
    "emotion/1008",
    "emotion/1006",
]
ICONS += ["PlayerItemType/Score", "Weapon/yoyo", "stickers/crown", "weaponKit/8022", "emotion/1019", "Item/cake"]
ICONS += ["Weapon/frying_pan", "Weapon/slipper", "Weapon/pot_lid", "Item/lightning_jar", "Item/party_hat", "Item/lunch_box"]
ICONS += ["wobble", "vacuum_king", "duster", "Weapon/sneaky_box", "Item/firework"]


def icon(n, name, size=160):
    card = rays(size, size, CARDS[n % len(CARDS)])
    if "/" in name:
        small = sticker(model(name, **front(name)), round(size * 0.86))
        card.alpha_composite(small, ((size - small.width) // 2,) * 2)
    else:
        card.alpha_composite(bust(name, size))
    return card


for n, name in enumerate(ICONS):
    PICTURES[f"PlayerIcon/pi{n}"] = lambda n=n, name=name: icon(n, name)


def window_icon(size=256, edge=10, corner=56):
    """The program's own icon: its first toy on a yellow card with a dark edge."""
    card, mask = icon(1, "mop", size), Image.new("L", (size * 4, size * 4))
    draw = ImageDraw.Draw(mask)
    whole = [0, 0, size * 4 - 1, size * 4 - 1]
    draw.rounded_rectangle(whole, corner * 4, 255)
    shape = mask.resize((size, size), Image.LANCZOS)
    draw.rounded_rectangle(whole, corner * 4, 0, 255, edge * 4)
    result = Image.composite(Image.new("RGBA", card.size, INK), card, mask.resize((size, size), Image.LANCZOS))
    result.putalpha(shape)
    return result


PICTURES["icon"] = window_icon

# ---- sprays: 64 pixels wide with few colours, like those that players draw
SPRAYS = [
    "mop",
    "Weapon/duck_hammer",
    "croak",
    "PlayerItemType/Score",
    "Weapon/grump_bomb",
    "stickers/heart",
    "toastie",
    "Weapon/slap_fish",
    "ogle",
    "stickers/crown",
    "emotion/1001",
    "Item/cookie",
]


def spray(name, size=64, colours=12):
    if "/" in name:
        shot = photograph(model(name, **front(name)), size * 4, fill=0.92)
    else:
        shot = photograph(toy(name, yaw=-8), size * 4, fill=0.92, bust=0.42)
    fine = np.array(image(*shot).resize((size, size), Image.BOX))
    solid = fine[..., 3] > 110
    ink = binary_dilation(solid) & ~solid
    row = Image.fromarray(fine[solid][None, :, :3])  # transparent pixels don't use up any of the colours
    out = np.zeros((size, size, 4), "u1")
    out[solid, :3] = np.asarray(row.quantize(colours, Image.Quantize.MEDIANCUT, dither=Image.Dither.NONE).convert("RGB"))[0]
    out[ink, :3] = INK
    out[solid | ink, 3] = 255
    return Image.fromarray(out, "RGBA")


for n, name in enumerate(SPRAYS):
    PICTURES[f"Spray/{2000 + n}"] = lambda name=name: spray(name)

# ---- items, kits, ranks and faces from things.py, seen slightly from the side by default
VIEWS = {
    "PlayerItemType/Money": dict(yaw=22),
    "PlayerItemType/Diamond": dict(pitch=14),
    "PlayerItemType/Chest": dict(yaw=-24, pitch=10),
    "weaponKit/8000": dict(yaw=30, pitch=10),
    "weaponKit/8011": dict(yaw=42),
    "stickers/trophy": dict(pitch=8),
    "stickers/crown": dict(pitch=16),
    "stickers/crown_blue": dict(pitch=16),
    "stickers/crown_red": dict(pitch=16),
    "stickers/mail": dict(yaw=-14, roll=-8),
}


SAME = {
    "stickers/coin": "PlayerItemType/Money",
    "stickers/gem": "PlayerItemType/Diamond",
    "stickers/star": "PlayerItemType/Score",
    "stickers/medal": "PlayerItemType/Medal",
    "stickers/chest": "PlayerItemType/Chest",
    "stickers/marble": "item/560",
}
for path in sorted((TOP / "out/things").rglob("*.glb")):
    name = str(path.relative_to(TOP / "out/things"))[:-4]
    if not name.startswith("extra/"):
        PICTURES[name] = lambda name=name: sticker(model(name, **front(name)))
PICTURES.update((name, PICTURES[same]) for name, same in SAME.items())


def make(name):
    save(name, PICTURES[name]())


if __name__ == "__main__":
    wanted = tuple(sys.argv[1:]) or ("",)
    with ProcessPoolExecutor(5) as workers:
        for name, done in [(n, workers.submit(make, n)) for n in PICTURES if n.startswith(wanted)]:
            try:
                done.result()
            except FileNotFoundError as missing:
                print(f"{name}: {missing}")
