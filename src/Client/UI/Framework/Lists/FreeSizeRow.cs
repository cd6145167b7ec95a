namespace Client;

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
