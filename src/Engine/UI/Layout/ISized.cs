using System.Numerics;

namespace Engine;

/// <summary>A component that knows the preferred size of its element.</summary>
public interface ISized
{
    Vector2 PreferredSize { get; }
}
