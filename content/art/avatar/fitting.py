"""Blend shapes that keep a part inside what is worn over it. A part's line names what it `presses`;
the program gives every other worn part the shapes of these names. All places are those of the rest pose."""
import numpy as np
from accessories import ROOM
from clothes import Clothes
from sdf import step, unit

FLAT = np.array([1., 0, 1])


def hair(v):
    """Under a hat, hair is pressed into the room of the hat. Head space."""
    shapes = {}
    for hat, (centre, size, rim) in ROOM.items():
        s = v - centre
        inside = np.minimum(1, .96 / np.maximum(np.linalg.norm(s / size, axis=1), 1e-6))
        shapes['Under' + hat.title()] = s * (step(rim - .03, rim + .004, v[:, 1]) * (inside - 1))[:, None]
    return shapes


def garment(line, mesh, body):
    m, (x, y, z) = body.m, mesh.v.T
    hip, inwards = m['leg'][1], -unit(mesh.v * FLAT)
    shapes = {}
    if line.type == 'clothesTop':
        arm = mesh.w[:, [i for i, b in enumerate(body.bones) if any(k in b for k in ('Arm', 'Elbow', 'Wirst', 'Wrist', 'Hand'))]].sum(1)
        wrist = m['arm'][0] + m['upper_arm'] + m['fore_arm']
        sleeve = step(.1, .7, arm) * step(wrist - .03, wrist - .08, np.abs(x))
        seen = step(.11, .075, np.abs(x)) * step(-.02, .03, z)                       # through the open front of a coat
        collar = step(m['clav'][1] - .03, m['clav'][1] + .01, y) * step(.12, .08, np.abs(x))
        trunk = (1 - step(.1, .7, arm)) * (1 - seen) * (1 - collar) * step(hip - .03, hip + .02, y)
        shapes['UnderCoat'] = (m['arm'] - mesh.v) * (0, .6, .6) * sleeve[:, None] + (inwards * .016 - np.outer(step(m['upper'], m['clav'][1], y), (0, .010, 0))) * trunk[:, None]
        shapes['UnderClosedCoat'] = inwards * (.014 * seen * (1 - collar) * step(hip - .08, hip - .04, y))[:, None]
    if line.type == 'clothesBottom':
        shapes['UnderTop'] = inwards * (.013 * step(hip - .045, hip - .005, y))[:, None]
    if line.shape in ('skirt', 'dress'):                                             # no wider than a long coat, which hangs straight from the hips
        wide, deep, middle = Clothes(body).skirt_size(.20)
        out = (mesh.v - (0, 0, middle)) * FLAT
        size = (np.abs(out[:, 0] / wide) ** 2.2 + np.abs(out[:, 2] / deep) ** 2.2) ** (1 / 2.2)
        gathered = out * ((np.minimum(1, 1 / np.maximum(size, 1e-6)) - 1) * (y < hip + .02))[:, None]
        shapes['UnderLongCoat'] = gathered * (1 - step(.15, .09, np.abs(x)) * (z > 0))[:, None]
        shapes['UnderClosedCoat'] = shapes.get('UnderClosedCoat', 0) + gathered * step(hip - .34, hip - .20, y)[:, None]
    if line.shape == 'trousers' and 'cuff' in line.options:
        out = np.column_stack([x - np.sign(x) * m['leg'][0], 0 * y, z + .016])
        inside = np.minimum(1, .034 / np.maximum(np.linalg.norm(out, axis=1), 1e-6))
        shapes['InBoots'] = out * ((inside - 1) * step(.20, .155, y))[:, None]
    return shapes


def attach(mesh, shapes):
    """Gives the mesh those shapes that move it; returns their names."""
    names = [n for n, d in shapes.items() if np.abs(d).max() > 1e-4]
    mesh.att.update({'s_' + n: shapes[n] for n in names})
    return names
