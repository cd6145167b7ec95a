/*
 * Makes scene objects for two kinds of drawing: solid shapes, which scale one of two shared
 * meshes, and outlines, which are line objects with points in world space. Collision shapes are
 * first turned into a list of corners, or a centre and a radius, and then drawn as rings joined by
 * uprights. All paths end in Draw or DrawLine, which read the static Colour at that moment, so it
 * must be set before the call. Nothing here removes a drawing; it goes when its parent is
 * destroyed.
 */
using System.Numerics;
using Base;
using Common;
using Engine;

namespace Client;

/// <summary>Draws solid shapes and outlines for map authors. Each drawing remains as a child of the object that it belongs to.</summary>
public static class GizmosUtils
{
    const float LineWidth = 0.05f;

    /// <summary>The angle between two corners of a circle, in radians.</summary>
    const float CircleStep = 0.2f;

    /// <summary>
    /// A cylinder gets 32 / 4 = 8 uprights. The first number should stay a multiple of the second,
    /// or the last gap between uprights becomes narrower than the others.
    /// </summary>
    const int CylinderCorners = 32, CornersPerUpright = 4;

    /// <summary>
    /// The cube has edges of length 1 and the ball has a radius of 1, so the callers' sizes can
    /// serve directly as scales.
    /// </summary>
    static readonly Mesh cube = MakeCube(), ball = MakeBall(16, 10);
    static readonly Material glass = MakeGlass();

    /// <summary>The colour of everything that is drawn from now on.</summary>
    public static Colour Colour { get; set; } = Colour.White;

    public static void DrawCube(SceneObject parent, Vector3 size) => Draw(parent, cube, size);

    /// <summary>Draws a translucent square on the ground, which doesn't hide what is there.</summary>
    public static void DrawTile(SceneObject parent, float size) => Draw(parent, cube, new(size, 0.01f, size), isGlass: true);

    public static void DrawSphere(SceneObject parent, float radius) => Draw(parent, ball, new(radius));

    /// <summary>Draws the outline of a collision shape in the world. Only the yaw of its rotation is used.</summary>
    public static void DrawPhyInfo(SceneObject parent, PhyInfo? shape, Vector3 pos, Quaternion rot, Vector3 scale, Colour colour)
    {
        // This colour stays in force for later drawings, even if the shape is null and nothing is
        // drawn.
        Colour = colour;
        var yawRotation = Space.Rotation(0, Space.Yaw(Space.ToDirection(rot)), 0);
        // Without a shape both heights are 0, and no case below matches. A vertical scale of 0
        // makes the heights equal, which reduces the outline to a single ring.
        var (low, high) = (shape?.Buttom * scale.Y ?? 0, shape?.Top * scale.Y ?? 0);
        switch (shape)
        {
            case PhyCircleInfo circle:
                // DrawCylinder measures from the base, so the centre is raised by the lower
                // height. The radius follows only the X scale, so the outline stays round even if
                // X and Z differ.
                DrawCylinder(parent, At(circle.Center) + new Vector3(0, low, 0), high - low, circle.Radius * scale.X);
                break;
            case PhyPolygonInfo polygon:
                DrawPillar(parent, [.. polygon.Vecties.Select(At)], low, high);
                break;
            case PhyRectInfo box:
                DrawPillar(parent, [.. GetCorners(box).Select(At)], low, high);
                break;
        }

        // The order matters: the point is scaled along the shape's own axes, then turned, then
        // moved. Turning first would distort a shape with unequal scales.
        Vector3 At(Vector2 point) => pos + Space.Rotate(yawRotation, TransformPos(point) * scale);
    }

    static IEnumerable<Vector2> GetCorners(PhyRectInfo box)
    {
        var yawRotation = Space.Rotation(0, box.Angle, 0);
        // The corners go around the edge, so that the closed line doesn't cross itself. Hx and Hy
        // are half sizes: with 2 and 1, no angle and the centre at the origin, the corners are
        // (-2, -1), (-2, 1), (2, 1) and (2, -1).
        return from corner in (Vector2[])[new(-1, -1), new(-1, 1), new(1, 1), new(1, -1)]
               let offset = Space.Rotate(yawRotation, new(corner.X * box.Hx, 0, corner.Y * box.Hy))
               select box.Center + new Vector2(offset.X, offset.Z);
    }

    /// <summary>
    /// The cast rounds 31.4 down to 31 corners, so the real step is slightly larger than
    /// CircleStep.
    /// </summary>
    public static void DrawCircle(SceneObject parent, Vector3 centre, float radius) =>
        DrawLine(parent, GetCirclePoints(centre, radius, (int)(MathF.Tau / CircleStep)), isClosed: true);

    public static void DrawCylinder(SceneObject parent, Vector3 centre, float height, float radius) =>
        DrawPillar(parent, GetCirclePoints(centre, radius, CylinderCorners), 0, height, CornersPerUpright);

    public static void DrawRect(SceneObject parent, Vector3 a, Vector3 b, Vector3 c, Vector3 d) =>
        DrawLine(parent, [a, b, c, d], isClosed: true);

    public static void DrawLine(SceneObject parent, List<Vector3> points, bool isClosed = false)
    {
        var line = new SceneObject("Line", parent).Add<LineRenderer>();
        line.Points = points;
        line.InWorld = true;
        line.Closed = isClosed;
        line.Width = LineWidth;
        line.Colour = Colour;
    }

    /// <summary>Converts a point of a collision shape to a point on the ground.</summary>
    public static Vector3 TransformPos(Vector2 point) => new(point.X, 0, point.Y);

    /// <summary>
    /// Draws an outline at both heights and connects its corners. If the heights are equal, the outline is drawn only once.
    /// </summary>
    static void DrawPillar(SceneObject parent, List<Vector3> corners, float low, float high, int cornersPerUpright = 1)
    {
        var (bottom, top) = (Ring(low), Ring(high));
        DrawLine(parent, bottom, isClosed: true);
        if (low == high) return;
        DrawLine(parent, top, isClosed: true);
        // Both rings come from the same list, so equal indices are directly above each other.
        for (var i = 0; i < corners.Count; i += cornersPerUpright) DrawLine(parent, [bottom[i], top[i]]);

        List<Vector3> Ring(float y) => [.. corners.Select(corner => corner with { Y = corner.Y + y })];
    }

    static List<Vector3> GetCirclePoints(Vector3 centre, float radius, int corners)
    {
        return [.. Enumerable.Range(0, corners).Select(Corner)];

        Vector3 Corner(int i)
        {
            // Corner 0 is at +Z and the next ones turn towards +X. The first corner isn't repeated
            // at the end, so the line must be closed by the caller.
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / corners);
            return centre + new Vector3(sin, 0, cos) * radius;
        }
    }

    static void Draw(SceneObject parent, Mesh mesh, Vector3 size, bool isGlass = false)
    {
        var shape = new SceneObject(mesh.Name, parent) { LocalScale = size }.Add<MeshRenderer>();
        shape.Mesh = mesh;
        shape.Colour = Colour;
        shape.Outline = !isGlass;
        shape.CastsShadow = false;
        if (isGlass) shape.SharedMaterials = [glass];
    }

    static Material MakeGlass()
    {
        var material = new Material("Game/Transparent");
        material.SetColour("_Color", new(0.5f, 0.5f, 0.5f, 0.4f));
        return material;
    }

    static Mesh MakeCube()
    {
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        foreach (var normal in (Vector3[])[Vector3.UnitX, -Vector3.UnitX, Vector3.UnitY, -Vector3.UnitY, Vector3.UnitZ, -Vector3.UnitZ])
        {
            // Seen from outside, the corners of a face are in clockwise order.
            var firstVertex = vertices.Count;
            // Moving the components round by one gives a perpendicular vector, because a normal
            // has only one that isn't 0. For (1, 0, 0), right is (0, 0, 1) and up is (0, -1, 0).
            var right = new Vector3(normal.Y, normal.Z, normal.X);
            var up = Vector3.Cross(normal, right);
            foreach (var (x, y) in ((int, int)[])[(-1, -1), (-1, 1), (1, 1), (1, -1)])
                vertices.Add(new((normal + right * x + up * y) / 2, normal, Vector4.One, default));
            // Both triangles run against the order of the corners, as do those of the ball. Faces
            // don't share vertices, because each needs its own normal: 24 vertices in all.
            indices.AddRange([firstVertex, firstVertex + 2, firstVertex + 1, firstVertex, firstVertex + 3, firstVertex + 2]);
        }
        return new([.. vertices], [.. indices], "cube");
    }

    static Mesh MakeBall(int segments, int rows)
    {
        var vertices = new List<MeshVertex>();
        var indices = new List<int>();
        for (var row = 0; row <= rows; row++)
            for (var i = 0; i <= segments; i++)
            {
                // Goes from -90° at the bottom pole to 90° at the top. Without the cast, the
                // integer division would give 0 for every row but the last.
                var (up, side) = MathF.SinCos(MathF.PI * (row / (float)rows - 0.5f));
                var (sin, cos) = MathF.SinCos(MathF.Tau * i / segments);
                var position = new Vector3(side * sin, up, side * cos);
                vertices.Add(new(position, position, Vector4.One, default));
                // The last row and the last column only close the surface; no cell starts there.
                // The last column repeats the positions of the first.
                if (row == rows || i == segments) continue;
                // A row has segments + 1 vertices. With 16 segments, row 1 and i = 2 give 19, with
                // 36 above it, and the triangles 19, 37, 36 and 19, 20, 37.
                var firstVertex = row * (segments + 1) + i;
                var above = firstVertex + segments + 1;
                indices.AddRange([firstVertex, above + 1, above, firstVertex, firstVertex + 1, above + 1]);
            }
        return new([.. vertices], [.. indices], "ball");
    }
}
