"""Skies over still water. A picture spans 120 degrees of the horizon and 60 of height, and its ends meet."""
import numpy as np
from draw import Picture, mix, rnd, step

WIDTH, HORIZON = 2048, 512
SUN = np.array([-0.55, -0.75, 0.35])


def cloud(p, random, x, floor, width, light, dark):
    """Balls heaped on a flat floor. Measures are in pixels."""
    height = int(width * 0.55)
    down, across = np.mgrid[0:height, 0:width].astype(float)
    depth, inside = np.zeros(down.shape), np.full(down.shape, -1e9)
    for along in random.beta(2.2, 2.2, 46):
        hump = np.sin(np.pi * along)
        radius = height * random.uniform(0.08, 0.2) * (0.4 + 0.8 * hump)
        middle = height * (0.86 - random.uniform(0, 0.5) * hump**2) - radius * 0.4
        distance = np.hypot(across - width * (0.1 + 0.8 * along), down - middle)
        ball = np.sqrt(np.maximum(radius**2 - distance**2, 0)) + random.uniform(0, 0.35) * radius * (
            distance < radius
        )
        depth, inside = np.maximum(depth, ball), np.maximum(inside, radius - distance)
    for _ in range(width // 14):
        depth = (depth + sum(np.roll(depth, way, axis) for way in (-1, 1) for axis in (0, 1))) / 5

    slope_y, slope_x = np.gradient(depth)
    normals = np.dstack([-slope_x, -slope_y, np.ones_like(depth)])
    lit = normals @ SUN / np.linalg.norm(normals, axis=2)
    colour = mix(dark, light, (0.7 * step(-0.35, 0.6, lit) + 0.3 * step(0.85, 0.15, down / height))[..., None])
    cover = (np.clip(inside / 1.5 + 0.5, 0, 1) * step(0.92, 0.68, down / height))[..., None]
    place = np.ix_(np.arange(floor - height, floor), np.arange(x, x + width) % WIDTH)
    p.rgb[place] += (colour - p.rgb[place]) * cover


def clouds(p, seed, light, dark, high=9):
    random = rnd(seed)
    for i in range(high):
        x, floor = int((i + random.uniform(0, 0.6)) * WIDTH / high), int(random.integers(250, 420))
        cloud(p, random, x, floor, int(random.integers(90, 190)), light, dark)
    for i in range(8):
        x = int((i + random.uniform(0, 0.5)) * WIDTH / 8)
        cloud(p, random, x, HORIZON, int(random.integers(170, 340)), light, dark)
    return p


def stars(p, seed, count):
    random = rnd(seed)
    for _ in range(count):
        x, y, size = random.uniform(0.002, 0.998), random.uniform(0.012, 0.2), random.uniform(0.0002, 0.0006)
        p.disc(x, y, size, '#FFF8E8', alpha=random.uniform(0.4, 1))
    return p


def over_water(sky, water):
    """The sky above its own rippled image."""
    down, across = np.mgrid[0:HORIZON, 0:WIDTH]
    ripple = np.sin(np.sqrt(down) * 9 + 2 * np.sin(across / WIDTH * 2 * np.pi * 14)) * down / 70
    mirrored = sky.rgb[::-1][down, (across + np.rint(ripple).astype(int)) % WIDTH]
    whole = Picture(WIDTH, 2 * HORIZON, (water, water))
    whole.rgb[:HORIZON] = sky.rgb
    whole.rgb[HORIZON:] += (mirrored - whole.rgb[HORIZON:]) * (0.82 * step(HORIZON, -60, down))[..., None]
    return whole


def air(*colours):
    return Picture(WIDTH, HORIZON, colours)


def morning():
    return over_water(clouds(air('#4D99F0', '#74B8F6', '#AEDDFB', '#FFF0DC'), 3, '#FFFFFF', '#C9D6F2'), '#6DB4E8')


def golden():
    return over_water(clouds(air('#579EDB', '#9CC6DB', '#EFDFC0', '#FFD490'), 8, '#FFF6E0', '#E3BDB0'), '#7FB0C4')


def dusk():
    sky = stars(air('#4F55AC', '#9A72B2', '#ED8F99', '#FFD48A'), 2, 90)
    return over_water(clouds(sky, 12, '#FFDCCB', '#C98BB0'), '#7C6AAE')


def aurora():
    sky = stars(air('#101C4E', '#1B2C68', '#3C4A98', '#B985B5'), 5, 700)
    turn = sky.x * 2 * np.pi
    for seed, level, low, high in ((1, 0.095, '#7FB4FF', '#B07CF0'), (2, 0.15, '#63F5C0', '#5AA0F0')):
        random = rnd(seed)
        rays = sum(np.sin(turn * count + random.uniform(0, 7)) for count in random.integers(20, 190, 14)) / 9
        above = level + 0.02 * np.sin(turn * 3 + seed * 2) + 0.008 * np.sin(turn * 8 + seed) - sky.y
        curtain = step(-0.005, 0.004, above) * step(0.075 + 0.025 * rays, 0, above) * (0.62 + 0.2 * rays)
        sky.layer(curtain * step(0.004, 0.03, sky.y), mix(low, high, step(0, 0.05, above)[..., None]))
    return over_water(clouds(sky, 6, '#9C94D2', '#5A589E', high=0), '#1F2C66')


ALL = {f'sky_{paint.__name__}': paint for paint in (morning, golden, dusk, aurora)}
