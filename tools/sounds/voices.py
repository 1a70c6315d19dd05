"""The avatars' voices."""
from instruments import *

MOODS = {
    "happy": lambda pitch: voice(
        pitch, *((n * 0.13, 1.5 - 0.06 * n, 1.25 - 0.06 * n, 0.11) for n in range(5))
    ),
    "angry": lambda pitch: voice(pitch, (0, 0.8, 0.95, 0.22), (0.22, 1.05, 0.6, 0.5)),
    "sad": lambda pitch: voice(pitch, (0, 1.3, 1.0, 0.45), (0.5, 1.1, 0.75, 0.6)),
    "in-love": lambda pitch: voice(pitch, (0, 1.0, 1.7, 0.4), (0.4, 1.7, 1.1, 0.6)),
    "cursing": mutter,
    "sleepy": snore,
}
SOUNDS = dict(
    (f"{who}-{mood}", (0.26, lambda say=say, pitch=pitch: say(pitch)))
    for who, pitch in (("man", 125), ("woman", 215))
    for mood, say in MOODS.items()
)
