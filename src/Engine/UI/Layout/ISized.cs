using System.Numerics;

namespace Engine;

/// <summary>Knows the size that its element would like to have.</summary>
public interface ISized
{
    Vector2 PreferredSize { get; }
}
