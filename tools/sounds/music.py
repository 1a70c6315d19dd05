"""The music between two matches."""
from instruments import *

SOUNDS = {
    "music": (0.4, lambda: ballad(0.42, (IN_C, IN_A, IN_D, IN_G, IN_C, IN_G, IN_A, IN_G))),
}
