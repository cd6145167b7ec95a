using System.Numerics;
using Base;

namespace Engine;

/// <summary>A ribbon through points, each with its two edges, a colour and a position along the texture.</summary>
sealed class Ribbon
{
    readonly List<(Vector3 Left, Vector3 Right, Colour Colour, float Along)> edges = [];

    public void Clear() => edges.Clear();

    public void Add(Vector3 left, Vector3 right, Colour colour, float along) => edges.Add((left, right, colour, along));

    /// <summary>Adds a point of a ribbon that faces the camera.</summary>
    public void Add(Vector3 point, Vector3 direction, Vector3 eye, float width, Colour colour, float along)
    {
        var side = Space.NormalizeOrZero(Vector3.Cross(direction, eye - point)) * (width / 2);
        Add(point - side, point + side, colour, along);
    }

    public void Paint(Painter painter, Texture? texture)
    {
        for (var i = 1; i < edges.Count; i++)
        {
            var (a, b) = (edges[i - 1], edges[i]);
            painter.DrawWorldQuad(texture, a.Left, b.Left, b.Right, a.Right, a.Colour, b.Colour, a.Along, b.Along);
        }
    }
}
