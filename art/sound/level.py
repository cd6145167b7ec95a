"""One loudness for all: measures as ears hear (K-weighting of ITU-R BS.1770), sets the level and writes Ogg files."""
import subprocess

import numpy as np
from scipy.signal import lfilter

from synth import RATE

# wanted loudness in LU below full scale; the game's own volumes start from here
LEVELS = {"Music": -20, "UI": -21, "Step": -31, "Throw": -24, "Pick": -22, "Robot": -21, "Boom": -15}
USUAL = -18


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


def write(name, ears, folder):
    ears = np.atleast_2d(ears)
    ears = ears - ears.mean(axis=1, keepdims=True)
    if len(ears) == 1:  # a single sound begins and ends in silence, and ends once nobody hears it
        heard = np.flatnonzero(np.abs(ears[0]) > np.abs(ears).max() / 500)
        ears = ears[:, : heard[-1] + 480]
        ears[:, :24] *= np.linspace(0, 1, 24)
        ears[:, -480:] *= np.linspace(1, 0, 480)
    wanted = LEVELS.get(name.split("/")[0], USUAL)
    for _ in range(4):  # squeezing takes a little away
        ears = squeeze(ears * 10 ** ((wanted - loudness(ears)) / 20))
    dice = np.random.default_rng(1)
    samples = np.round(ears.T * 32767 + dice.uniform(-0.5, 0.5, ears.T.shape)).astype("<i2")
    path = folder / (name + ".ogg")
    path.parent.mkdir(parents=True, exist_ok=True)
    quality = "3" if len(ears) == 2 else "2"
    subprocess.run(
        [
            "oggenc",
            "--quiet",
            "--raw",
            f"--raw-rate={RATE}",
            f"--raw-chan={len(ears)}",
            "--serial=1",
            f"--quality={quality}",
            f"--output={path}",
            "-",
        ],
        input=samples.tobytes(),
        check=True,
    )
