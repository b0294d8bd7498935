"""The floor of the default stage and the backdrops that are painted: python3 content/art/default_light.py (numpy, ImageMagick)."""
import json
import struct
import subprocess
from pathlib import Path

import numpy as np

CONTENT = Path(__file__).resolve().parents[1]


def colour(text):
    return np.array([int(text[i:i + 2], 16) for i in (0, 2, 4)]) / 255


def disc(name, material, height, rings, corners):
    """A flat model of rings, each a radius and a colour, from the middle outwards."""
    turn = np.linspace(0, 2 * np.pi, corners, endpoint=False)
    places = np.array([(r * np.sin(a), height, r * np.cos(a)) for r, _ in rings for a in turn], '<f4')
    colours = np.array([colour(c) for _, c in rings for _ in turn], '<f4')
    faces = []
    for inner in range(0, len(places) - corners, corners):
        for i in range(corners):
            a, b = inner + i, inner + (i + 1) % corners
            faces += [a, a + corners, b + corners] + ([a, b + corners, b] if inner else [])
    parts = [places.tobytes(), colours.tobytes(), np.array(faces, '<u4').tobytes()]
    data = b''.join(parts)
    text = json.dumps({
        'asset': {'version': '2.0'}, 'scene': 0, 'scenes': [{'nodes': [0]}], 'nodes': [{'name': name, 'mesh': 0}],
        'meshes': [{'primitives': [{'attributes': {'POSITION': 0, 'COLOR_0': 1}, 'indices': 2, 'material': 0}]}],
        'materials': [{'name': material}], 'buffers': [{'byteLength': len(data)}],
        'bufferViews': [{'buffer': 0, 'byteOffset': sum(map(len, parts[:i])), 'byteLength': len(part)}
                        for i, part in enumerate(parts)],
        'accessors': [
            {'bufferView': 0, 'componentType': 5126, 'count': len(places), 'type': 'VEC3',
             'min': places.min(0).tolist(), 'max': places.max(0).tolist()},
            {'bufferView': 1, 'componentType': 5126, 'count': len(places), 'type': 'VEC3'},
            {'bufferView': 2, 'componentType': 5125, 'count': len(faces), 'type': 'SCALAR'}],
    }, separators=(',', ':')).encode()
    text += b' ' * (-len(text) % 4)
    body = struct.pack('<I4s', len(text), b'JSON') + text + struct.pack('<I4s', len(data), b'BIN\0') + data
    (CONTENT / 'scenes' / f'{name}.glb').write_bytes(struct.pack('<4sII', b'glTF', 2, len(body) + 12) + body)


class Backdrop:
    """Painted in heights of the picture: x from the middle, y from the top."""

    def __init__(self, ground, width, height):
        self.y, x = np.mgrid[0:height, 0:width] / height
        self.x = x - width / height / 2
        self.pixels = np.zeros((height, width, 3)) + colour(ground)

    def lay(self, paint, share):
        self.pixels += (colour(paint) - self.pixels) * np.clip(share, 0, 1)[..., None]

    def away(self, x, y):
        return np.hypot(self.x - x, self.y - y)

    def glow(self, paint, x, y, reach, strength=1):
        self.lay(paint, strength * np.exp(-(self.away(x, y) / reach) ** 2))

    def bubble(self, x, y, radius, strength, blur=0.002):
        self.lay('FFFFFF', strength * np.clip((radius - self.away(x, y)) / blur, 0, 1))

    def ridge(self, height, pace, shift, size):
        """How far below a line of hills."""
        return self.y - height - size * np.sin(self.x * pace * 2 + shift) - size / 3 * np.sin(self.x * pace * 5 + shift * 2)

    def save(self, name):
        height, width, _ = self.pixels.shape
        subprocess.run(
            ['convert', '-size', f'{width}x{height}', '-depth', '8', 'rgb:-', '-define', 'webp:lossless=true',
             CONTENT / 'style' / 'pictures' / f'{name}.webp'],
            input=np.round(self.pixels * 255).astype('u1').tobytes(), check=True)


def stage():
    """
    Where editors and shoots begin: a morning between hills, blurred like what stands far behind. In the shape of photos and
    films, so that they show it as large as the screen does.
    """
    picture = Backdrop('D5D3FA', 640, 1170)
    picture.glow('B9D6FF', -0.26, 0.08, 0.36)
    picture.glow('DCC6FF', 0.28, 0.22, 0.30)
    picture.lay('FFE3DC', np.clip((picture.y - 0.22) / 0.38, 0, 1) ** 1.5)
    picture.bubble(0, 0.36, 0.2, np.clip((0.62 - picture.y) * 1.4, 0, 0.75), blur=0.012)
    for height, paint, waves in (0.585, 'E9C9EC', (5.3, 0.9, 0.026)), (0.625, 'F0BFD6', (7.1, 3.6, 0.022)), (0.672, 'F6C3C6', (4.2, 5.4, 0.018)):
        below = picture.ridge(height, *waves)
        picture.lay(paint, np.clip(below / 0.012, 0, 1) * np.clip(1 - below * 1.5, 0.5, 1))
    picture.lay('FBDDD2', np.clip((picture.y - 0.70) / 0.16, 0, 1))
    picture.pixels = picture.pixels[105:1065]
    picture.save('backdrop_dark')


def around():
    """Beside the screen in a wide window: dusk over hills, darker than the screen, so that this stands out."""
    picture = Backdrop('39437F', 960, 540)
    for paint, above, below in ('7C74B4', -0.1, 0.5), ('D493B0', 0.18, 0.72), ('F3B59C', 0.44, 0.82):
        share = np.clip((picture.y - above) / (below - above), 0, 1)
        picture.lay(paint, share * share * (3 - 2 * share))
    picture.glow('FFD9A8', -0.52, 0.74, 0.22, 0.6)
    for height, paint, waves in (0.70, 'A77BA6', (3.1, 0.4, 0.03)), (0.765, '7F6398', (4.3, 2.2, 0.034)), (0.85, '564D86', (2.7, 4.6, 0.03)):
        picture.lay(paint, picture.ridge(height, *waves) / 0.016)
    picture.lay('3B3D72', (picture.y - 0.86) / 0.2)
    picture.save('backdrop_around')


disc('floor_catcher', 'catcher', -0.003, [(0, 'FFFFFF'), (4, 'FFFFFF')], 8)
disc('floor_dusk', 'dusk', 0.002, [(0, 'FFFFFF'), (0.3, 'FFFFFF')], 12)
disc('floor_podium', 'podium', 0, [(0, 'FFF4EE'), (0.66, 'F9D5D3'), (0.665, 'FFFFFF'), (0.7, 'FFFFFF')], 64)
stage()
around()
