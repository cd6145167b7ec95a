"""Reads the finished .glb files and draws them with the light of the game, without Blender or a graphics card."""
import json, struct
import numpy as np

TYPES = {5120: "i1", 5121: "u1", 5122: "<i2", 5123: "<u2", 5125: "<u4", 5126: "<f4"}
WIDTH = {"SCALAR": 1, "VEC2": 2, "VEC3": 3, "VEC4": 4, "MAT4": 16}


class Glb:
    def __init__(self, path):
        data = open(path, "rb").read()
        size = struct.unpack_from("<I", data, 12)[0]
        self.json, self.bin = json.loads(data[20 : 20 + size]), data[28 + size :]
        self.nodes = self.json["nodes"]
        self.parent = {c: i for i, n in enumerate(self.nodes) for c in n.get("children", ())}

    def read(self, index):
        a = self.json["accessors"][index]
        view = self.json["bufferViews"][a["bufferView"]]
        width, kind = WIDTH[a["type"]], np.dtype(TYPES[a["componentType"]])
        start = view.get("byteOffset", 0) + a.get("byteOffset", 0)
        out = np.frombuffer(self.bin, kind, a["count"] * width, start).reshape(-1, width)
        return out / np.iinfo(kind).max if a.get("normalized") else out

    def clips(self):
        """Returns name -> (seconds, {(node name, path): (times, values)})."""
        out = {}
        for clip in self.json.get("animations", ()):
            tracks = {}
            for c in clip["channels"]:
                s = clip["samplers"][c["sampler"]]
                node = self.nodes[c["target"]["node"]]["name"]
                tracks[node, c["target"]["path"]] = self.read(s["input"])[:, 0], self.read(s["output"])
            out[clip["name"]] = max(t[-1] for t, _ in tracks.values()), tracks
        return out

    def world(self, tracks=None, time=0):
        """The world matrix of every node, posed by the tracks of a clip, which may come from another file."""
        local = []
        for n in self.nodes:
            m, parts = np.eye(4), {}
            for path, rest in (("translation", (0, 0, 0)), ("rotation", (0, 0, 0, 1)), ("scale", (1, 1, 1))):
                v = np.array(n.get(path, rest), float)
                if tracks and (n["name"], path) in tracks:
                    times, values = tracks[n["name"], path]
                    v = np.array([np.interp(time, times, values[:, i]) for i in range(values.shape[1])])
                parts[path] = v
            x, y, z, w = parts["rotation"] / np.linalg.norm(parts["rotation"])
            m[:3, :3] = [
                [1 - 2 * (y * y + z * z), 2 * (x * y - z * w), 2 * (x * z + y * w)],
                [2 * (x * y + z * w), 1 - 2 * (x * x + z * z), 2 * (y * z - x * w)],
                [2 * (x * z - y * w), 2 * (y * z + x * w), 1 - 2 * (x * x + y * y)],
            ]
            m[:3, :3] *= parts["scale"]
            m[:3, 3] = parts["translation"]
            local.append(m)
        done = {}

        def get(i):
            if i not in done:
                done[i] = get(self.parent[i]) @ local[i] if i in self.parent else local[i]
            return done[i]

        return [get(i) for i in range(len(self.nodes))]

    def triangles(self, world):
        """All triangles, with the positions, normals, colours and texture coordinates (below 0: none) of their vertices, each (count, 3, ...)."""
        soup = []
        for i, n in enumerate(self.nodes):
            if "mesh" not in n:
                continue
            for prim in self.json["meshes"][n["mesh"]]["primitives"]:
                at = prim["attributes"]
                p, no = self.read(at["POSITION"]), self.read(at["NORMAL"])
                colour = self.read(at["COLOR_0"]) if "COLOR_0" in at else np.ones((len(p), 4))
                if "skin" in n:
                    skin = self.json["skins"][n["skin"]]
                    inverse = self.read(skin["inverseBindMatrices"]).reshape(-1, 4, 4).transpose(0, 2, 1)
                    bones = np.array([world[j] for j in skin["joints"]]) @ inverse
                    joints, weights = self.read(at["JOINTS_0"]), self.read(at["WEIGHTS_0"])
                    m = np.einsum("vk,vkij->vij", weights, bones[joints])
                else:
                    m = np.broadcast_to(world[i], (len(p), 4, 4))
                p = np.einsum("vij,vj->vi", m[:, :3, :3], p) + m[:, :3, 3]
                no = np.einsum("vij,vj->vi", m[:, :3, :3], no)
                no /= np.maximum(np.linalg.norm(no, axis=1, keepdims=True), 1e-9)
                shows = self.json["materials"][prim["material"]]["name"] == "RobotFace"
                uv = self.read(at["TEXCOORD_0"]) if shows else np.full((len(p), 2), -1)
                f = self.read(prim["indices"])[:, 0].reshape(-1, 3)
                soup.append((p[f], no[f], colour[f], uv[f]))
        return [np.concatenate(x) for x in zip(*soup)]


REST = dict(translation=(0, 0, 0), rotation=(0, 0, 0, 1), scale=(1, 1, 1))


def slim(path):
    """Rewrites a file without tracks that leave a bone at rest, and with equal data stored only once. It then loads three times as fast."""
    g = Glb(path)
    for clip in g.json.get("animations", ()):
        samplers, kept = clip["samplers"], []
        for c in clip["channels"]:
            way = c["target"]["path"]
            rest = np.array(g.nodes[c["target"]["node"]].get(way, REST[way]))
            values = g.read(samplers[c["sampler"]]["output"])
            if way == "rotation":  # a quaternion and its negative are the same rotation
                values, rest = np.abs(values), np.abs(rest)
            if np.abs(values - rest).max() > 1e-5:
                kept.append(c)
        clip["channels"] = kept or clip["channels"][:1]
        clip["samplers"] = [samplers[c["sampler"]] for c in clip["channels"]]
        for i, c in enumerate(clip["channels"]):
            c["sampler"] = i

    uses = [(s, key) for clip in g.json.get("animations", ()) for s in clip["samplers"] for key in ("input", "output")]
    uses += [(skin, "inverseBindMatrices") for skin in g.json.get("skins", ())]
    for prim in (prim for mesh in g.json.get("meshes", ()) for prim in mesh["primitives"]):
        uses += [(prim, "indices")] + [(prim["attributes"], key) for key in prim["attributes"]]
    accessors, views, data, known = [], [], bytearray(), {}
    for holder, key in uses:
        accessor = dict(g.json["accessors"][holder[key]])
        view = g.json["bufferViews"][accessor.pop("bufferView")]
        start = view.get("byteOffset", 0)
        content = bytes(g.bin[start : start + view["byteLength"]])
        same = json.dumps([accessor, view.get("target")]), content
        if same not in known:
            known[same] = len(accessors)
            accessors.append({"bufferView": len(views), **accessor})
            views.append({**view, "byteOffset": len(data)})
            data += content + bytes(-len(content) % 4)
        holder[key] = known[same]
    g.json.update(accessors=accessors, bufferViews=views, buffers=[{"byteLength": len(data)}])
    text = json.dumps(g.json, separators=(",", ":")).encode()
    text += b" " * (-len(text) % 4)
    head = struct.pack("<4sIIII", b"glTF", 2, 28 + len(text) + len(data), len(text), 0x4E4F534A)
    with open(path, "wb") as file:
        file.write(head + text + struct.pack("<II", len(data), 0x004E4942) + data)


def rgb(colour):
    c = colour.lstrip("#")
    return np.array([int(c[i : i + 2], 16) / 255 for i in (0, 2, 4)])


SUN = np.array([-0.55, 0.85, 0.42]) / np.linalg.norm([-0.55, 0.85, 0.42])
SUN_COLOUR, SKY, GROUND, RIM = (
    np.array(c) for c in ((0.63, 0.61, 0.40), (0.47, 0.43, 0.60), (0.42, 0.30, 0.38), (0.35, 0.42, 0.55))
)


def cover(xy, z, width, height):
    """Rasterises triangles: the index of the nearest triangle for each pixel (-1: none), its barycentric weights and its depth."""
    low = np.floor(xy.min(1)).clip(0, (width, height)).astype(int)
    high = np.ceil(xy.max(1) + 1).clip(0, (width, height)).astype(int)
    size = (high - low).clip(0)
    count = size[:, 0] * size[:, 1]
    tri = np.repeat(np.arange(len(xy)), count)
    k = np.arange(len(tri)) - np.repeat(np.cumsum(count) - count, count)
    px = low[tri, 0] + k % np.maximum(size[tri, 0], 1)
    py = low[tri, 1] + k // np.maximum(size[tri, 0], 1)
    a, b, c = (xy[tri, i] for i in range(3))
    q = np.stack((px + 0.5, py + 0.5), 1)
    cross = lambda u, v: u[:, 0] * v[:, 1] - u[:, 1] * v[:, 0]
    area = cross(b - a, c - a)
    area[np.abs(area) < 1e-9] = 1e-9
    w = np.stack((cross(b - q, c - q), cross(c - q, a - q), cross(a - q, b - q)), 1) / area[:, None]
    ok = (w >= -1e-6).all(1)
    tri, w, px, py = tri[ok], w[ok], px[ok], py[ok]
    d = (w * z[tri]).sum(1)
    order = np.argsort(-d, kind="stable")  # the nearest triangle is written last
    best = np.full(width * height, -1)
    best[(py * width + px)[order]] = order
    hit = best >= 0
    index, weights, depth = np.full(width * height, -1), np.zeros((width * height, 3)), np.full(width * height, np.inf)
    index[hit], weights[hit], depth[hit] = tri[best[hit]], w[best[hit]], d[best[hit]]
    return index, weights, depth


def draw(soup, width, height, eye, target, fov=26, floor="#EBD19E", texture=None, shadow=True, smooth=2):
    """Returns an image as an array (height, width, 3) with values from 0 to 255.
    texture: an RGBA array for textured models. art/ui uses this function, too."""
    position, normal, colour, uv = soup
    W, H = width * smooth, height * smooth
    eye, target = np.array(eye, float), np.array(target, float)
    f = (target - eye) / np.linalg.norm(target - eye)
    r = np.cross(f, (0, 1, 0))
    r /= np.linalg.norm(r)
    u = np.cross(r, f)
    scale = H / 2 / np.tan(np.radians(fov / 2))

    def project(p):
        d = p - eye
        z = np.maximum(d @ f, 0.01)
        return np.stack((W / 2 + d @ r / z * scale, H / 2 - d @ u / z * scale), -1), z

    ground = rgb(floor) ** 2
    image = np.tile(ground, (W * H, 1))
    if shadow:
        flat = position - SUN * (position[..., 1:2] / SUN[1])
        index, _, _ = cover(*project(flat), W, H)
        image[index >= 0] *= (0.62, 0.58, 0.78)
    xy, z = project(position)
    index, w, depth = cover(xy, z, W, H)
    hit = index >= 0
    t, w = index[hit], w[hit][:, :, None]
    n, base, p = ((x[t] * w).sum(1) for x in (normal, colour, position))
    alpha = base[:, 3:] if base.shape[1] > 3 else np.ones((len(base), 1))
    base = base[:, :3]
    n /= np.maximum(np.linalg.norm(n, axis=1, keepdims=True), 1e-9)
    view = eye - p
    view /= np.linalg.norm(view, axis=1, keepdims=True)
    step = lambda a, b, x: (lambda t: t * t * (3 - 2 * t))(np.clip((x - a) / (b - a), 0, 1))
    l = n @ SUN[:, None]
    lit = step(-0.06, 0.20, l) * (0.82 + 0.18 * l)
    c = base * (GROUND + (SKY - GROUND) * (n[:, 1:2] * 0.5 + 0.5) + SUN_COLOUR * lit)
    e = 1 - np.maximum((n * view).sum(1, keepdims=True), 0)
    c += RIM * (e**3 * step(-0.3, 0.6, n[:, 1:2] + 0.3 * l) * (0.25 + base))
    half = SUN + view
    half /= np.linalg.norm(half, axis=1, keepdims=True)
    c += SUN_COLOUR * (0.28 * step(0.90, 0.97, (n * half).sum(1, keepdims=True)) * (alpha > 0.75))
    glow = step(0.1, 0.4, alpha)
    c = (base * 1.6 + 0.05) * (1 - glow) + c * glow
    place = (uv[t] * w).sum(1)
    if texture is not None and (place[:, 0] >= 0).any():
        shown = place[:, 0] >= 0
        x, y = (place[shown] * (texture.shape[1], texture.shape[0])).astype(int).T
        dots = texture[y.clip(0, texture.shape[0] - 1), x.clip(0, texture.shape[1] - 1)] / 255
        c[shown] = dots[:, :3] ** 2 * dots[:, 3:] + rgb("#34407F") ** 2 * (1 - dots[:, 3:])
    image[hit] = c
    # outlines, just outside all models that are painted with one
    depth, edge = depth.reshape(H, W), np.zeros((H, W), bool)
    solid = np.zeros(W * H, bool)
    solid[hit] = alpha[:, 0] > 0.75
    solid = solid.reshape(H, W)
    reach = smooth
    for dx, dy in ((reach, 0), (-reach, 0), (0, reach), (0, -reach)):
        edge |= np.roll(solid, (dy, dx), (0, 1)) & (np.roll(depth, (dy, dx), (0, 1)) < depth - 0.10)
    image[edge.ravel()] = image[edge.ravel()] ** 2 * 0.2 + (0.018, 0.008, 0.035)
    image = np.sqrt(np.clip(image, 0, 1)).reshape(height, smooth, width, smooth, 3).mean((1, 3))
    return (image * 255).astype(np.uint8)
