using Engine;

namespace Client;

/// <summary>Column that fits its size to its children. Hidden children take up no space.</summary>
public sealed class FreeSizeCol : FreeSizeBase
{
    /// <summary>Edge or corner that stays in place when the size changes.</summary>
    public UIAlignment myAlign;
    public TextAlign myItemAlignment;
    public float mySpacing;

    /// <summary>Minimum height. If <see cref="myMinParentHeight"/> is set, the height of the parent is used instead.</summary>
    public float myMinHeight;
    public bool myMinParentHeight;

    protected override void ResizeImpl()
    {
        if (Obj.Children.Count == 0) return;
        float width = 0, height = -mySpacing;
        foreach (var child in Obj.Children)
        {
            if (!IsInLayout(child)) continue;
            width = MathF.Max(width, child.Area!.Width);
            height += child.Area.Height + mySpacing;
        }
        height = MathF.Max(height, myMinParentHeight ? Obj.Parent?.Area?.Height ?? height : myMinHeight);
        UIUtils.SetSize(Obj.Area!, width, height, myAlign);

        var y = height / 2;
        foreach (var child in Obj.Children)
        {
            if (!IsInLayout(child)) continue;
            var size = child.Area!.Size;
            child.Area.AnchoredPosition = new(UIUtils.GetAlignmentOffset(myItemAlignment, width - size.X), y - size.Y / 2);
            y -= size.Y + mySpacing;
        }
    }
}
