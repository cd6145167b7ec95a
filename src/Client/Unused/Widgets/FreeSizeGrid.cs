using System.Numerics;
using Engine;

namespace Client;

/// <summary>Makes a grid as large as its cells need. Hidden children keep their cells.</summary>
public sealed class FreeSizeGrid : FreeSizeBase
{
    public UIAlignment myAlign;
    public Grid? myGrid;
    public Vector2 myMinSize;

    protected override void ResizeImpl() => UIUtils.UpdateGridSize(myGrid, myAlign, myMinSize.X, myMinSize.Y);
}
