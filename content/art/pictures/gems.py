"""Heaps of diamonds for the shop, 512 x 512 on a clear ground: the diamond of the icons, with the light from the left."""
import math
from draw import Picture

# As the icon, whose sheet is 24 wide, about the middle of the stone.
BODY = [(-5.2, -8), (5.2, -8), (10, -1.8), (0, 9.4), (-10, -1.8)]
FACETS = [
    ([(-5.2, -8), (-10, -1.8), (-3.8, -1.8)], '#9BD3FF'),
    ([(-5.2, -8), (5.2, -8), (3.8, -1.8), (-3.8, -1.8)], '#CDEAFF'),
    ([(5.2, -8), (10, -1.8), (3.8, -1.8)], '#7CC1FB'),
    ([(-3.8, -1.8), (3.8, -1.8), (0, 9.4)], '#5CB0F8'),
    ([(-10, -1.8), (-3.8, -1.8), (0, 9.4)], '#4BA3F3'),
    ([(-4.6, -7), (0.2, -7), (-2.6, -2.8), (-3.4, -2.8)], '#F4FBFF'),
]


SCALE = 0.88


def placed(x, y):
    """With air around the heap."""
    return 0.5 + SCALE * (x - 0.5), 0.5 + SCALE * (y - 0.5)


def stone(p, x, y, size, turn=0):
    x, y, k, a = *placed(x, y), SCALE * size / 20, math.radians(turn)
    at = lambda points: [
        (x + k * (u * math.cos(a) - v * math.sin(a)), y + k * (u * math.sin(a) + v * math.cos(a))) for u, v in points
    ]
    p.poly([(u + 0.004, v + 0.014) for u, v in at(BODY)], '#1D5FA8', 0.012, alpha=0.20, soft=0.030)
    p.poly(at(BODY), '#2F86DD', 0.010)
    for points, colour in FACETS:
        p.poly(at(points), colour, 0.002)


def gleam(p, x, y, r):
    corners = [(0, -1), (0.2, -0.2), (1, 0), (0.2, 0.2), (0, 1), (-0.2, 0.2), (-1, 0), (-0.2, -0.2)]
    p.poly([(x + r * u, y + r * v) for u, v in corners], '#FFFFFF', 0.002)


def heap(*stones):
    """From the back to the front, which gleams: x, y, size, turn."""

    def paint():
        p = Picture(512)
        for one in stones:
            stone(p, *one)
        x, y, size, _ = stones[-1]
        gleam(p, *placed(x - 0.19 * size, y - 0.07 * size), 0.12 * size)
        return p

    return paint


ALL = {
    'gem_1': heap((0.50, 0.51, 0.52, -8)),
    'gem_2': heap((0.64, 0.45, 0.43, 14), (0.38, 0.55, 0.47, -10)),
    'gem_3': heap((0.50, 0.36, 0.40, 4), (0.68, 0.56, 0.41, 15), (0.34, 0.59, 0.43, -12)),
    'gem_4': heap(
        (0.37, 0.37, 0.36, -9), (0.63, 0.36, 0.36, 9), (0.79, 0.57, 0.36, 20), (0.21, 0.58, 0.36, -18),
        (0.50, 0.61, 0.43, 2),
    ),
    'gem_5': heap(
        (0.50, 0.26, 0.33, 3), (0.35, 0.41, 0.34, -12), (0.65, 0.41, 0.34, 12), (0.80, 0.60, 0.33, 20),
        (0.20, 0.60, 0.33, -20), (0.62, 0.63, 0.36, 8), (0.39, 0.65, 0.39, -7),
    ),
    'gem_6': heap(
        (0.42, 0.23, 0.30, -8), (0.59, 0.22, 0.30, 8), (0.28, 0.39, 0.31, -14), (0.72, 0.39, 0.31, 14),
        (0.50, 0.39, 0.33, 0), (0.18, 0.59, 0.30, -22), (0.82, 0.59, 0.30, 22), (0.68, 0.62, 0.33, 10),
        (0.32, 0.62, 0.33, -10), (0.50, 0.65, 0.38, 0),
    ),
}
