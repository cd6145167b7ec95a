using Engine;

namespace Client;

public enum VerAlignment { Top, Center, Buttom, Free }

/// <summary>Stacks its children from top to bottom and is as large as they are together. Hidden ones take no room.</summary>
public sealed class FreeSizeCol : FreeSizeBase
{
    /// <summary>What stays in its place when the size changes.</summary>
    public UIAlignment myAlign;
    public TextAlign myItemAlignment;
    public float mySpacing;

    /// <summary>The least height; with <see cref="myMinParentHeight"/> the parent's is taken instead.</summary>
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

/// <summary>Sets its children side by side and is as large as they are together. Hidden ones take no room.</summary>
public sealed class FreeSizeRow : FreeSizeBase
{
    public UIAlignment myAlign;

    /// <summary>Where the children stand; free, they keep their heights and the row its own.</summary>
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
            var room = (height - area.Height) / 2;
            area.AnchoredPosition = new(x + area.Width / 2, myItemAlignment switch
            {
                VerAlignment.Top => room,
                VerAlignment.Center => 0,
                VerAlignment.Buttom => -room,
                _ => area.AnchoredPosition.Y,
            });
            x += area.Width + mySpacing;
        }
    }
}
