"""The pictures of the particle effects; white where the effect tints them."""
import math
from functools import partial

import numpy as np
from draw import Picture, mix, step

SIDE = 128
WHITE = '#FFFFFF'
FAINT = 1 / 255


def blade(widths, length):
    """An outline that is as wide on both sides of the middle."""
    y = 0.08 + length * np.linspace(0, 1, len(widths))
    return np.vstack([np.stack([0.5 - widths, y], 1), np.stack([0.5 + widths, y], 1)[::-1]])


def sparkle():
    p = Picture(SIDE)
    x, y = np.abs(p.x - 0.5), np.abs(p.y - 0.5)
    rays = np.maximum(np.exp(-x * 46 - y * 6.5), np.exp(-y * 46 - x * 6.5))
    glow = np.exp(-(x * x + y * y) * 260) + 0.2 * np.exp(-(x * x + y * y) * 42)
    p.rgb[:], p.a = 1, np.clip(rays * 1.5 + glow, 0, 1) * step(0.5, 0.4, np.maximum(x, y))
    return p


def heart():
    return Picture(SIDE).heart(0.5, 0.5, 0.43, WHITE, to='#F4DDE4').disc(0.32, 0.32, 0.07, WHITE, 0.04, -40)


def petal():
    return Picture(SIDE).poly(blade(0.25 * np.sin(np.linspace(0, np.pi, 24)) ** 0.8, 0.82), WHITE, to='#FFD3DF')


def snowflake():
    p = Picture(SIDE)
    for angle in np.radians(range(30, 390, 60)):
        arm = np.array([math.cos(angle), math.sin(angle)])
        p.line([(0.5, 0.5), 0.5 + arm * 0.42], 0.045, WHITE)
        for along, length in ((0.2, 0.12), (0.31, 0.09)):
            for turn in (angle - 0.9, angle + 0.9):
                fork = 0.5 + arm * along
                p.line([fork, fork + np.array([math.cos(turn), math.sin(turn)]) * length], 0.036, WHITE)
    return p


def bubble():
    p = Picture(SIDE)
    distance = np.hypot(p.x - 0.5, p.y - 0.5)
    p.rgb = mix('#C4ECFF', '#FFDDF2', p.x[..., None])
    p.a = step(0.44, 0.425, distance) * (0.1 + 0.75 * step(0.26, 0.43, distance))
    return p.disc(0.36, 0.34, 0.07, WHITE, 0.036, -40).disc(0.66, 0.68, 0.022, WHITE, alpha=0.8)


def notes():
    p = Picture(SIDE).line([(0.34, 0.76), (0.34, 0.2), (0.8, 0.12), (0.8, 0.68)], 0.06, WHITE)
    p.line([(0.34, 0.31), (0.8, 0.23)], 0.075, WHITE)
    return p.disc(0.24, 0.78, 0.125, WHITE, 0.095, -20).disc(0.7, 0.7, 0.125, WHITE, 0.095, -20)


def leaf():
    p = Picture(SIDE).poly(blade(0.24 * np.sin(np.pi * np.linspace(0, 1, 24) ** 0.8), 0.74), WHITE, to='#DDEBD0')
    p.line([(0.5, 0.2), (0.5, 0.95)], 0.028, '#E9F2DC')
    for y in (0.36, 0.5, 0.64):
        p.line([(0.37, y - 0.03), (0.5, y + 0.06), (0.63, y - 0.03)], 0.014, '#DCE8CC')
    return p


def with_ground(paint):
    """From afar a picture is mixed with the colour beside it, which a file keeps only where it is faintly seen."""
    p = paint()
    p.rgb[p.a < FAINT] = np.average(p.rgb.reshape(-1, 3), 0, p.a.ravel())
    p.a = np.maximum(p.a, FAINT)
    return p


PAINTERS = sparkle, heart, petal, snowflake, bubble, notes, leaf
ALL = {f'particle_{paint.__name__}': partial(with_ground, paint) for paint in PAINTERS}
