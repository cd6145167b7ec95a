using Engine;

namespace Client;

public enum VerAlignment { Top, Center, Buttom, Free }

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

/// <summary>Row that fits its size to its children. Hidden children take up no space.</summary>
public sealed class FreeSizeRow : FreeSizeBase
{
    public UIAlignment myAlign;

    /// <summary>
    /// Vertical alignment of the children. With <see cref="VerAlignment.Free"/> the children keep their vertical positions and the row
    /// keeps its height.
    /// </summary>
    public VerAlignment myItemAlignment;
    public float mySpacing, myMinWidth;

    protected override void ResizeImpl()
    {
        if (Obj.Children.Count == 0) return;
        float width = -mySpacing, height = 0;
        foreach (var child in Obj.Children)
        {
            if (!IsInLayout(child)) continue;
            width += child.Area!.Width + mySpacing;
            height = MathF.Max(height, child.Area.Height);
        }
        width = MathF.Max(width, myMinWidth);
        if (myItemAlignment == VerAlignment.Free) height = Obj.Area!.Height;
        UIUtils.SetSize(Obj.Area!, width, height, myAlign);

        var x = -width / 2;
        foreach (var child in Obj.Children)
        {
            if (!IsInLayout(child)) continue;
            var area = child.Area!;
            var offset = (height - area.Height) / 2;
            area.AnchoredPosition = new(x + area.Width / 2, myItemAlignment switch
            {
                VerAlignment.Top => offset,
                VerAlignment.Center => 0,
                VerAlignment.Buttom => -offset,
                _ => area.AnchoredPosition.Y,
            });
            x += area.Width + mySpacing;
        }
    }
}
