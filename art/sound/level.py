"""One loudness for all: measures as ears hear (K-weighting of ITU-R BS.1770), sets the level and writes Ogg files."""
import subprocess

import numpy as np
from scipy.signal import lfilter

from synth import RATE

# Wanted loudness in LU below full scale, by the beginning of the name; the longest one counts. The louder, the more important it is in a
# fight: the mixer drops the softest first.
LEVELS = {
    "": -21, "Music": -20, "Hit/": -18, "Hit/light": -21, "Hit/heavy": -15, "Hit/wall": -21, "Hit/303": -20, "Hit/304": -21, "Hit/305": -21,
    "Hit/313": -21, "Hit/302": -15, "Hit/308": -14, "Hit/310": -16, "Hit/327": -16, "Boom/": -15, "Boom/big": -14, "Boom/popcorn": -18,
    "Die/": -20, "Die/pop": -18, "Die/dizzy": -25, "Throw": -24, "Weapon": -23, "Weapon/crate": -18, "Weapon/lidBreaks": -18, "Weapon/boxBurst": -18, "Drop": -24, "Pick": -22, "Bubble": -21, "Step": -31,
    "Ground/rustle": -28, "Ground/swim": -26, "Trick": -18, "Status": -22, "UI/click": -23, "UI/toggle": -23, "UI/peg": -23,
    "Yolk": -22, "Mop/": -22, "Toastie": -22, "Croak": -22, "Ogle": -22, "Finn": -22, "Prickles": -22, "Ember": -22,
}
# Whoever strikes is heard beside his blow, not above it.
LEVELS |= {f"{toy}/{effort}": -27 for toy in ("Yolk", "Mop", "Toastie", "Croak", "Ogle", "Finn", "Prickles", "Ember") for effort in ("puff", "huff")}
LOOP = -30  # whatever goes on and on


def ear(wave):
    shelf = lfilter([1.53512485958697, -2.69169618940638, 1.19839281085285], [1, -1.69065929318241, 0.73248077421585], wave)
    return lfilter([1, -2, 1], [1, -1.99004745483398, 0.99007225036621], shelf)


def loudness(ears):
    """Music by its gated mean, single sounds by their loudest fifth of a second."""
    power = sum(ear(wave) ** 2 for wave in ears)
    window = int(RATE * (0.4 if len(power) > 10 * RATE else 0.2))
    sums = np.cumsum(np.concatenate([[0], power, np.zeros(window)]))
    blocks = (sums[window:] - sums[:-window])[:: window // 4] / window
    if len(power) <= 10 * RATE:
        return -0.691 + 10 * np.log10(blocks.max() + 1e-12)
    loud = blocks[blocks > 10 ** ((-70 + 0.691) / 10)]
    loud = loud[loud > loud.mean() / 10]
    return -0.691 + 10 * np.log10(loud.mean())


def squeeze(wave, top=0.89):
    """Leaves everything below half of `top` alone and bends what is above, so that nothing clips."""
    knee = top / 2
    over = np.abs(wave) - knee
    return np.where(over > 0, np.sign(wave) * (knee + (top - knee) * np.tanh(over / (top - knee))), wave)


def write(name, ears, path, loops=False):
    ears = np.atleast_2d(ears)
    ears = ears - ears.mean(axis=1, keepdims=True)
    if not loops:  # a single sound begins and ends in silence, and ends once nobody hears it
        heard = np.flatnonzero(np.abs(ears[0]) > np.abs(ears).max() / 500)
        ears = ears[:, : heard[-1] + 480]
        ears[:, :24] *= np.linspace(0, 1, 24)
        ears[:, -480:] *= np.linspace(1, 0, 480)
    wanted = LEVELS[max((start for start in LEVELS if name.startswith(start)), key=len)]
    wanted = LOOP if loops and len(ears) == 1 else wanted
    for _ in range(4):  # squeezing takes a little away
        ears = squeeze(ears * 10 ** ((wanted - loudness(ears)) / 20))
    dice = np.random.default_rng(1)
    samples = np.round(ears.T * 32767 + dice.uniform(-0.5, 0.5, ears.T.shape)).astype("<i2")
    path.parent.mkdir(parents=True, exist_ok=True)
    options = [f"--raw-rate={RATE}", f"--raw-chan={len(ears)}", f"--quality={1 + len(ears)}", "--serial=1", f"--output={path}"]
    subprocess.run(["oggenc", "--quiet", "--raw", *options, "-"], input=samples.tobytes(), check=True)
