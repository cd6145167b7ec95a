"""The modelling kit behind every model of the game.

Blender's axes while modelling: x = the model's left, y = backwards (models face -y), z = up.
In the exported .glb, y is up and models face +z. One unit is one floor cell.
A Model collects coloured parts as plain lists. `finish` bakes soft shading into the vertex colours, and turns the parts into one mesh with one material.
The alpha of a vertex colour is the finish: 1 = painted with an outline, 0.5 = painted without one, 0 = glowing.
"""
import bpy, math, os, random, sys
import glb
import numpy as np
from mathutils import Euler, Matrix, Vector
from mathutils.bvhtree import BVHTree
from mathutils.interpolate import poly_3d_calc

# fmt: off
PALETTE = dict(
    ink="#35264A", chalk="#FFF6E4", cream="#F7E7C1", sand="#EBD19E", coral="#FF6A55", berry="#E23F74",
    pink="#FF9DB5", sun="#FFC531", orange="#FF9234", leaf="#57BE5E", moss="#2F9460", lime="#B6E35A",
    mint="#7BE3BE", sky="#4FB4FF", blue="#3B74E0", navy="#34407F", grape="#8458DB", lilac="#C3A6F5",
    wood="#C98449", bark="#8A5138", clay="#D9673F", stone="#B7ADCF", slate="#77709E", steel="#D4DCEC",
    water="#35C4DC", deep="#1C86BE", glow="#FFE98A", screen="#23325E", cyan="#6FF2FF")
# fmt: on

OUTLINE, PLAIN, GLOW = 1.0, 0.5, 0.0

# For models that fill a window: how far an edge may deviate from the curve that it approximates. Less than a pixel.
NEAR = 0.003
# Smaller radii look round enough with the vertices that their script gives them.
SMALL = 0.055
# A line that turns by more degrees than this has a corner; otherwise it is a curve.
CORNER = 50


def paint(name):
    """Converts a palette name or '#RRGGBB' to linear RGB, which vertex colours contain. Linear RGB is returned unchanged."""
    if not isinstance(name, str):
        return name
    h = PALETTE.get(name, name).lstrip("#")
    srgb = [int(h[i : i + 2], 16) / 255 for i in (0, 2, 4)]
    return Vector([c / 12.92 if c <= 0.04045 else ((c + 0.055) / 1.055) ** 2.4 for c in srgb])


class Part:
    """The faces that a method of Model has added. Stickers can be pressed on them, even from another Model."""

    def __init__(self, model, f0, f1):
        self.model, self.f0, self.f1, self.tree = model, f0, f1, None


class Model:
    """close: whether players see the model at the size of a window. Curves then get as many vertices as they need to look round;
    the numbers in the script are the minimum."""

    def __init__(self, name, close=False):
        self.close = close
        self.name, self.co, self.no, self.rgba, self.weight, self.faces, self.clean = name, [], [], [], [], [], set()
        self.parts = []  # the first vertex of each part, and the one after its last
        self.flat = set()  # faces pressed on others, which cast no shade

    # ---- every primitive ends here
    def add(self, co, faces, color, bone=None, finish=OUTLINE, at=(0, 0, 0), rot=(0, 0, 0), normals=None, clean=False):
        """color: a name, or a function of the local point. bone: a name, or a function of the vertex number -> {bone: weight}.
        clean: takes no baked shading (for large faces whose vertices are buried in other parts)."""
        v0, f0 = len(self.co), len(self.faces)
        if clean:
            self.clean.update(range(v0, v0 + len(co)))
        turn = Euler([math.radians(a) for a in rot]).to_matrix()
        pts = [Vector(p) for p in co]
        if normals is None:
            normals = [Vector() for _ in pts]
            for f in faces:  # area-weighted: flat faces stay flat, and bevels stay soft
                n = Vector()
                for i in range(1, len(f) - 1):
                    n += (pts[f[i]] - pts[f[0]]).cross(pts[f[i + 1]] - pts[f[0]])
                for i in f:
                    normals[i] += n
        for i, p in enumerate(pts):
            self.co.append(turn @ p + Vector(at))
            self.no.append((turn @ Vector(normals[i])).normalized())
            self.rgba.append((*paint(color(p) if callable(color) else color), finish))
            self.weight.append(bone(i) if callable(bone) else {bone: 1.0} if bone else {})
        self.faces += [tuple(i + v0 for i in f) for f in faces]
        self.parts.append((v0, len(self.co)))
        return Part(self, f0, len(self.faces))

    def put(self, parts, at, yaw=0, size=1, **recolour):
        """Adds another model as a part of this one. `parts` is the function that builds it. recolour: coral="blue" paints its coral parts blue."""
        m, turn = Model(self.name, self.close), Matrix.Rotation(math.radians(yaw), 3, "Z")
        parts(m)
        paints = {tuple(paint(old)): paint(new) for old, new in recolour.items()}
        v0, f0 = len(self.co), len(self.faces)
        self.co += [turn @ p * size + Vector(at) for p in m.co]
        self.no += [turn @ n for n in m.no]
        self.rgba += [(*paints.get(c[:3], c[:3]), c[3]) for c in m.rgba]
        self.weight += m.weight
        self.faces += [tuple(i + v0 for i in f) for f in m.faces]
        self.clean.update(i + v0 for i in m.clean)
        self.flat.update(i + f0 for i in m.flat)
        self.parts += [(a + v0, b + v0) for a, b in m.parts]

    # ---- number of vertices for curves
    def corners(self, r, least):
        """The number of vertices of a circle."""
        return max(least, math.ceil(math.pi * (r / NEAR / 2) ** 0.5)) if self.close and r > SMALL else least

    def steps(self, away, least=1):
        """The number of straight segments for a piece of a curve whose middle deviates this far from a straight line."""
        return max(least, math.ceil((away / NEAR) ** 0.5)) if self.close else least

    def soft(self, line, closed=True):
        """Adds points to a line where it bends. Corners stay, and so do straight parts beside short ones."""
        pts = [Vector(p) for p in line]
        n, out = len(pts), []
        edges = [pts[(i + 1) % n] - pts[i] for i in range(n)]

        def way(i, edge):  # the direction of the curve at a point, as long as the edge beside it
            a, b = edges[i - 1], edges[i]
            long, short = max(a.length, b.length), min(a.length, b.length)
            if not closed and i in (0, n - 1) or short < long / 3 or a.angle(b) > math.radians(CORNER):
                return edge
            return (a.normalized() * b.length + b.normalized() * a.length).normalized() * edge.length

        for i in range(n if closed else n - 1):
            edge = edges[i]
            u, v = way(i, edge), way((i + 1) % n, edge)
            steps = self.steps((u - v).length / 8)
            out.append(line[i])
            for t in (k / steps for k in range(1, steps)):
                out.append(tuple(pts[i] + edge * t * t * (3 - 2 * t) + u * t * (1 - t) ** 2 - v * t * t * (1 - t)))
        return out if closed else out + [line[-1]]

    # ---- solids
    def blob(self, at, size, color, bone=None, square=2.0, taper=0.0, seg=16, rings=10, shape=None, **kw):
        """A ball with the radii `size`. square 2 = round, 4 = pillow, 8 = box; taper > 0 widens the top; shape(p) deforms it."""

        def point(u, v):
            d = Vector((math.sin(v) * math.cos(u), math.sin(v) * math.sin(u), math.cos(v)))
            d /= sum(abs(c) ** square for c in d) ** (1 / square)
            k = 1 + taper * d.z
            p = Vector((d.x * size[0] * k, d.y * size[1] * k, d.z * size[2]))
            return Vector(shape(p)) if shape else p

        seg, rings = self.corners(max(size[:2]), seg), self.corners(max(size), 2 * rings) // 2
        co = (
            [point(0, 0)]
            + [point(2 * math.pi * (j + 0.5) / seg, math.pi * i / rings) for i in range(1, rings) for j in range(seg)]
            + [point(0, math.pi)]
        )
        ring = lambda i, j: 1 + (i - 1) * seg + j % seg
        faces = [(0, ring(1, j), ring(1, j + 1)) for j in range(seg)] + [
            (ring(rings - 1, j + 1), ring(rings - 1, j), len(co) - 1) for j in range(seg)
        ]
        faces += [
            (ring(i, j), ring(i + 1, j), ring(i + 1, j + 1), ring(i, j + 1)) for i in range(1, rings - 1) for j in range(seg)
        ]
        return self.add(co, faces, color, bone, at=at, **kw)

    def tube(self, points, radii, color, bone=None, seg=8, steps=2, flat=1.0, across=None, **kw):
        """A soft tube through points. bone can be several: the weight slides from one to the next.
        flat < 1 makes a ribbon that is wide along `across`."""
        pts, rad = [Vector(p) for p in points], list(radii) if hasattr(radii, "__len__") else [radii] * len(points)
        last = len(pts) - 1

        def curve(values, i, t):  # Catmull-Rom
            a, b, c, d = (values[min(max(k, 0), last)] for k in range(i - 1, i + 3))
            return 0.5 * ((2 * b) + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t**3)

        def lerp(values, i, t):
            return values[i] * (1 - t) + values[i + 1] * t

        rings = []  # position, radius, and how far along the tube
        for i in range(last):
            away = [(curve(pts, i, t) - lerp(pts, i, t)).length + abs(curve(rad, i, t) - lerp(rad, i, t)) for t in (0.25, 0.5, 0.75)]
            n = self.steps(max(away), steps) if steps > 1 else 1
            rings += [(curve(pts, i, t), (curve if self.close else lerp)(rad, i, t), (i + t) / last) for t in (s / n for s in range(n))]
        rings.append((pts[-1], rad[-1], 1))
        ends = []
        for (p, r, t), (inner, _, _) in (rings[:2], rings[:-3:-1]):
            out = (p - inner).normalized() * r * 0.55
            n = self.corners(r, 4) // 4
            ends.append([(p + out * math.sin(a), r * math.cos(a), t) for a in (math.pi / 2 * k / n for k in range(1, n))] + [p + out])
        (*first, top), (*final, bottom) = ends
        rings = first[::-1] + rings + final
        seg = self.corners(max(rad), seg)
        co, n = [], len(rings)
        side = None
        for i, (p, r, _) in enumerate(rings):
            t = (rings[min(i + 1, n - 1)][0] - rings[max(i - 1, 0)][0]).normalized()
            side = side or (Vector(across) if across else t.orthogonal())
            side = (side - t * side.dot(t)).normalized()
            up = t.cross(side)
            co += [p + r * (side * math.cos(a) + up * math.sin(a) * flat) for a in (2 * math.pi * j / seg for j in range(seg))]
        faces = [
            (i * seg + j, i * seg + (j + 1) % seg, (i + 1) * seg + (j + 1) % seg, (i + 1) * seg + j)
            for i in range(n - 1)
            for j in range(seg)
        ]
        co += [top, bottom]
        faces += [(n * seg, (j + 1) % seg, j) for j in range(seg)]
        faces += [(n * seg + 1, (n - 1) * seg + j, (n - 1) * seg + (j + 1) % seg) for j in range(seg)]
        if isinstance(bone, tuple):

            def slide(i):
                t = (rings[i // seg][2] if i < n * seg else float(i > n * seg)) * (len(bone) - 1)
                k = min(int(t), len(bone) - 2)
                t = (t - k) ** 2 * (3 - 2 * (t - k))
                return {name: share for name, share in ((bone[k], 1 - t), (bone[k + 1], t)) if share > 0}

            return self.add(co, faces, color, slide, **kw)
        return self.add(co, faces, color, bone, **kw)

    def lathe(self, profile, color, bone=None, seg=16, wave=None, **kw):
        """Rotates (radius, z) pairs, listed from the top down the outside. wave(angle, k) can shift the z of profile point k."""
        if not wave:
            profile, seg = self.soft(profile, closed=False), self.corners(max(r for r, _ in profile), seg)
        co, rows = [], []
        for k, (r, z) in enumerate(profile):
            if r < 1e-5:
                rows.append([len(co)] * seg)
                co.append((0, 0, z))
                continue
            rows.append(range(len(co), len(co) + seg))
            co += [
                (r * math.cos(a), r * math.sin(a), z + (wave(a, k) if wave else 0))
                for a in (2 * math.pi * (j + 0.5) / seg for j in range(seg))
            ]
        faces = []
        for a, b in zip(rows, rows[1:]):
            for j in range(seg):
                f = []
                for i in (a[j], b[j], b[(j + 1) % seg], a[(j + 1) % seg]):
                    if i not in f:
                        f.append(i)
                if len(f) > 2:
                    faces.append(tuple(f))
        return self.add(co, faces, color, bone, **kw)

    def box(self, at, size, color, bone=None, bevel=0.04, taper=0.0, **kw):
        """A box of the full `size` with one soft bevel: 44 triangles. taper > 0 widens the top."""
        h = [s / 2 for s in size]
        co, idx = [], {}
        for axis in range(3):
            for s in [(x, y, z) for x in (-1, 1) for y in (-1, 1) for z in (-1, 1)]:
                idx[s, axis] = len(co)
                p = [s[i] * (h[i] - (0 if i == axis else bevel)) for i in range(3)]
                k = 1 + taper * p[2] / h[2]
                co.append((p[0] * k, p[1] * k, p[2]))
        faces = []

        def face(ids):
            n = (Vector(co[ids[1]]) - Vector(co[ids[0]])).cross(Vector(co[ids[2]]) - Vector(co[ids[0]]))
            mid = sum((Vector(co[i]) for i in ids), Vector())
            faces.append(tuple(ids) if n.dot(mid) > 0 else tuple(reversed(ids)))

        for a in range(3):
            b, c = (a + 1) % 3, (a + 2) % 3

            def sign(**v):
                return tuple(v["abc"[[a, b, c].index(i)]] for i in range(3))

            for s in (-1, 1):
                face([idx[sign(a=s, b=u, c=v), a] for u, v in ((-1, -1), (1, -1), (1, 1), (-1, 1))])
                for t in (-1, 1):
                    face(
                        [
                            idx[sign(a=s, b=t, c=-1), a],
                            idx[sign(a=s, b=t, c=1), a],
                            idx[sign(a=s, b=t, c=1), b],
                            idx[sign(a=s, b=t, c=-1), b],
                        ]
                    )
        for s in [(x, y, z) for x in (-1, 1) for y in (-1, 1) for z in (-1, 1)]:
            face([idx[s, a] for a in range(3)])
        return self.add(co, faces, color, bone, at=at, **kw)

    def slab(self, outline, depth, color, bone=None, bevel=0.03, **kw):
        """Extrudes an (x, z) outline along y: bread, fins, stars, soles. The outline must be star-shaped around its middle."""
        outline = self.soft(outline)
        n = len(outline)
        mid = Vector((sum(p[0] for p in outline) / n, sum(p[1] for p in outline) / n))
        if sum(outline[i][0] * outline[(i + 1) % n][1] - outline[(i + 1) % n][0] * outline[i][1] for i in range(n)) < 0:
            outline = outline[::-1]

        def ring(inset, y):
            out = []
            for p in outline:
                d = mid - Vector(p)
                out.append((p[0] + d.x / max(d.length, 1e-6) * inset, y, p[1] + d.y / max(d.length, 1e-6) * inset))
            return out

        h = depth / 2
        co = (
            [(mid.x, -h, mid.y)]
            + ring(bevel, -h)
            + ring(0, -h + bevel)
            + ring(0, h - bevel)
            + ring(bevel, h)
            + [(mid.x, h, mid.y)]
        )
        r = lambda k, j: 1 + k * n + j % n
        faces = [(0, r(0, j), r(0, j + 1)) for j in range(n)] + [(4 * n + 1, r(3, j + 1), r(3, j)) for j in range(n)]
        faces += [(r(k, j), r(k + 1, j), r(k + 1, j + 1), r(k, j + 1)) for k in range(3) for j in range(n)]
        return self.add(co, faces, color, bone, **kw)

    # ---- stickers: flat shapes pressed onto a part from the front (eyes, mouths, badges)
    def press(self, part, x, z, lift, back=False):
        m = part.model
        if part.tree is None:
            part.tree = BVHTree.FromPolygons(m.co, m.faces[part.f0 : part.f1])
        way = -1 if back else 1
        for pull in (1, 0.97, 0.93, 0.88, 0.8, 0.6):  # a point beyond the edge is moved towards the middle
            hit, _, face, _ = part.tree.ray_cast(Vector((x * pull, -9 * way, z)), Vector((0, way, 0)))
            if hit:
                break
        else:
            return Vector((x, 0, z)), Vector((0, -way, 0))
        f = m.faces[part.f0 + face]
        n = sum((w * m.no[i] for w, i in zip(poly_3d_calc([m.co[i] for i in f], hit), f)), Vector()).normalized()
        return hit + n * lift, n

    def sticker(self, part, outline, color, bone=None, at=(0, 0), lift=0.01, rows=2, finish=PLAIN, back=False):
        outline = self.soft(outline)
        n = len(outline)
        mid = Vector((sum(p[0] for p in outline) / n, sum(p[1] for p in outline) / n))
        flat = [mid] + [mid.lerp(Vector(p), k / rows) for k in range(1, rows + 1) for p in outline]
        pressed = [self.press(part, p.x + at[0], p.y + at[1], lift, back) for p in flat]
        r = lambda k, j: 1 + (k - 1) * n + j % n
        faces = [(0, r(1, j), r(1, j + 1)) for j in range(n)] + [
            (r(k, j), r(k + 1, j), r(k + 1, j + 1), r(k, j + 1)) for k in range(1, rows) for j in range(n)
        ]
        if (
            sum(outline[i][0] * outline[(i + 1) % n][1] - outline[(i + 1) % n][0] * outline[i][1] for i in range(n)) < 0
        ) != back:
            faces = [f[::-1] for f in faces]
        return self.add_flat([p for p, _ in pressed], faces, color, bone, finish, normals=[q for _, q in pressed])

    def stroke(self, part, line, width, color, bone=None, at=(0, 0), lift=0.012, finish=PLAIN, back=False):
        """A line drawn on a part: brows, closed eyes, smiles."""
        line, fine = self.soft(line, closed=False), []
        for a, b in zip(line, line[1:]):  # short steps, otherwise the middle would sink into a round head
            k = max(1, int((Vector(b) - Vector(a)).length / 0.04))
            fine += [Vector(a).lerp(Vector(b), i / k) for i in range(k)]
        line = fine + [Vector(line[-1])]
        co, no, faces, n = [], [], [], len(line)
        for i, p in enumerate(line):
            d = (Vector(line[min(i + 1, n - 1)]) - Vector(line[max(i - 1, 0)])).normalized()
            w = width / 2 * (0.55 if i in (0, n - 1) else 1)
            for s in (-1, 1):
                q, m = self.press(part, p[0] - d.y * w * s + at[0], p[1] + d.x * w * s + at[1], lift, back)
                co.append(q)
                no.append(m)
        for i in range(n - 1):
            f = (2 * i, 2 * i + 2, 2 * i + 3, 2 * i + 1)
            faces.append(f[::-1] if back else f)
        return self.add_flat(co, faces, color, bone, finish, normals=no)

    def add_flat(self, *args, **kw):
        part = self.add(*args, **kw)
        self.flat.update(range(part.f0, part.f1))
        return part

    # ---- finishing
    @property
    def triangles(self):
        return sum(len(f) - 2 for f in self.faces)

    def shade(self, rays=40, reach=0.45, strength=0.8, ground=True):
        """Bakes soft contact shading into the colours, tinted plum so that it never looks dirty."""
        tree = BVHTree.FromPolygons(self.co, [f for i, f in enumerate(self.faces) if i not in self.flat])
        dirs = []
        for i in range(rays):
            z = 1 - 2 * (i + 0.5) / rays
            a = i * 2.399963
            s = math.sqrt(1 - z * z)
            dirs.append(Vector((s * math.cos(a), s * math.sin(a), z)))
        dark = [0.0] * len(self.co)
        painted = [i for i in range(len(self.co)) if self.rgba[i][3] != GLOW and i not in self.clean]
        for i in painted:
            p, n = self.co[i], self.no[i]
            open_, total = 0.0, 0.0
            for d in dirs:
                k = d.dot(n)
                if k <= 0.05:
                    continue
                total += k
                far = tree.ray_cast(p + n * 0.02, d, reach)[3]
                if ground and d.z < 0:
                    far = min(far if far is not None else 9, max(p.z, 0) / -d.z)
                open_ += k * (1 if far is None else min(far / reach, 1) ** 0.5)
            dark[i] = (1 - open_ / max(total, 1e-6)) * strength
        if self.close:  # the vertices are so close together that the end of a single ray would be visible
            beside = [{i} for i in range(len(self.co))]
            for f in self.faces:
                for i in f:
                    beside[i].update(f)
            for _ in range(3):
                dark = [sum(dark[k] for k in near) / len(near) for near in beside]
        for i in painted:
            r, g, b, a = self.rgba[i]
            self.rgba[i] = (r * (1 - dark[i] * 0.72), g * (1 - dark[i] * 0.92), b * (1 - dark[i] * 0.62), a)

    def bury(self):
        """Removes faces that nobody ever sees, because they are inside another part and move together with it."""
        co, buried = np.array(self.co), set()
        bones = [tuple(sorted(weight.items())) for weight in self.weight]
        for first, last in self.parts:
            moves = set(bones[first:last])
            around = [(f[0], f[i], f[i + 1]) for f in self.faces if first <= f[0] < last for i in range(1, len(f) - 1)]
            if len(moves) > 1 or not around:
                continue
            low, high = co[first:last].min(0), co[first:last].max(0)
            inside = ((co > low) & (co < high)).all(1)
            for i, face in enumerate(self.faces):
                if i in buried or first <= face[0] < last or not all(inside[k] and bones[k] in moves for k in face):
                    continue
                if (winding(self.places(face), co[around]) > 0.99).all():
                    buried.add(i)
        self.faces = [face for i, face in enumerate(self.faces) if i not in buried]

    def places(self, face):
        """Several points all over a face, because its middle may stick out of a part that contains its vertices."""
        corners = np.array([self.co[i] for i in face])
        middle = corners.mean(0)
        steps = int(max(np.linalg.norm(corners - middle, axis=1).max() / 0.05, 1)) + 1
        edges = np.concatenate([a + (b - a) * np.linspace(0, 1, steps, False)[:, None] for a, b in zip(corners, np.roll(corners, -1, 0))])
        return np.concatenate([middle + (edges - middle) * k / steps for k in range(1, steps + 1)])

    def finish(self, shade=True, material="Toy", at=(0, 0, 0), uv=None, **kw):
        """uv: a function of a vertex's position, for textured models."""
        if shade:
            self.shade(**kw)
        self.bury()
        me = bpy.data.meshes.new(self.name)
        me.from_pydata(self.co, [], self.faces)
        me.polygons.foreach_set("use_smooth", [True] * len(self.faces))
        me.use_auto_smooth, me.auto_smooth_angle = True, math.pi
        me.normals_split_custom_set_from_vertices(self.no)
        col = me.color_attributes.new(
            name="Col", type="FLOAT_COLOR", domain="POINT"
        )  # per vertex, because CORNER colours are exported in the wrong order
        col.data.foreach_set("color", [c for rgba in self.rgba for c in rgba])
        if uv:
            layer = me.uv_layers.new(name="UV").data
            for loop in me.loops:
                layer[loop.index].uv = uv(me.vertices[loop.vertex_index].co)
        me.materials.append(bpy.data.materials.get(material) or bpy.data.materials.new(material))
        obj = bpy.data.objects.new(self.name, me)
        obj.location = at
        bpy.context.collection.objects.link(obj)
        for i, w in enumerate(self.weight):
            for bone, value in w.items():
                if value > 0:
                    (obj.vertex_groups.get(bone) or obj.vertex_groups.new(name=bone)).add([i], value, "REPLACE")
        print(f"{self.name}: {self.triangles} triangles")
        return obj


def winding(points, triangles):
    """How often closed triangles surround each point: once inside, never outside."""
    a, b, c = (triangles[None, :, i] - points[:, None] for i in range(3))
    la, lb, lc = (np.linalg.norm(v, axis=2) for v in (a, b, c))
    dot = lambda u, v: (u * v).sum(2)
    return np.arctan2(dot(a, np.cross(b, c)), la * lb * lc + dot(a, b) * lc + dot(a, c) * lb + dot(b, c) * la).sum(1) / (2 * math.pi)


# ---- outlines for slab and sticker
def blend(a, b, t):
    """A colour between two others, for functions that paint by position."""
    return paint(a).lerp(paint(b), max(0, min(1, t)))


def oval(w, h, n=14, tilt=0):
    a0 = math.radians(tilt)
    return [
        (
            w * math.cos(a) * math.cos(a0) - h * math.sin(a) * math.sin(a0),
            w * math.cos(a) * math.sin(a0) + h * math.sin(a) * math.cos(a0),
        )
        for a in (2 * math.pi * i / n for i in range(n))
    ]


def star(r, inner=0.5, points=5, turn=90):
    return [
        (
            (r if i % 2 == 0 else r * inner) * math.cos(math.radians(turn) + math.pi * i / points),
            (r if i % 2 == 0 else r * inner) * math.sin(math.radians(turn) + math.pi * i / points),
        )
        for i in range(2 * points)
    ]


def heart_shape(r, n=20):
    """r: half the width."""
    return [
        (r * math.sin(a) ** 3, r * (13 * math.cos(a) - 5 * math.cos(2 * a) - 2 * math.cos(3 * a) - math.cos(4 * a)) / 16)
        for a in (2 * math.pi * (i + 0.5) / n for i in range(n))
    ]


def grin(w, h, n=8):
    """An open mouth with a nearly straight upper edge and a round jaw."""
    return [(w * math.cos(a), -h * math.sin(a)) for a in (math.pi * i / n for i in range(n + 1))] + [
        (-w * 0.4, h * 0.07),
        (w * 0.4, h * 0.07),
    ]


def arc(w, h, n=7):
    """A line from left to right whose middle is h higher than its ends."""
    return [(-w + 2 * w * i / (n - 1), h * (1 - (2 * i / (n - 1) - 1) ** 2)) for i in range(n)]


def rounded(w, h, r, n=4):
    """A rectangle with half the size w, h and round corners."""
    return [
        (sx * (w - r) + r * math.cos(a), sz * (h - r) + r * math.sin(a))
        for sx, sz, a0 in ((1, 1, 0), (-1, 1, 90), (-1, -1, 180), (1, -1, 270))
        for a in (math.radians(a0 + 90 * i / (n - 1)) for i in range(n))
    ]


# ---- files
def new_file():
    bpy.ops.wm.read_factory_settings(use_empty=True)
    bpy.context.scene.render.fps = 30


MODELS = {}  # the path below content/Bundles/Model -> the function that builds and exports the model


def model(path, faces_camera=False, close=False, **finish):
    """Decorator: the function adds the parts of the model `path`. The arguments in `finish` are passed to Model.finish.
    Anything else that it finishes becomes a node beside the model's own.
    faces_camera: the match camera looks along +z, so models that stand on a map are built like all others and then turned around."""

    def register(parts):
        def make():
            m = Model(path.split("/")[-1], close)
            parts(m)
            m.finish(**finish)
            if faces_camera:
                for obj in bpy.context.scene.objects:
                    obj.location.xy *= -1
                    if obj.data:
                        obj.data.transform(Matrix.Rotation(math.pi, 4, "Z"))
            export(path)

        MODELS[path] = make
        return parts

    return register


def export(path, **kw):
    """Writes the scene to OUT/path.glb. OUT is the folder after '--' on the command line."""
    file = os.path.join(sys.argv[sys.argv.index("--") + 1], path + ".glb")
    os.makedirs(os.path.dirname(file), exist_ok=True)
    bpy.ops.export_scene.gltf(
        filepath=file,
        export_format="GLB",
        export_yup=True,
        export_colors=True,
        export_normals=True,
        export_texcoords=any(obj.type == "MESH" and obj.data.uv_layers for obj in bpy.context.scene.objects),
        export_materials="EXPORT",
        export_animations=kw.pop("animations", False),
        **kw,
    )
    glb.slim(file)
