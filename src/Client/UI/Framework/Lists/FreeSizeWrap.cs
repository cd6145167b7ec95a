using Engine;

namespace Client;

/// <summary>Frame around one child, with padding on each side.</summary>
public sealed class FreeSizeWrap : FreeSizeBase
{
    public UIAlignment myAlign;
    public SceneObject? myChild;

    /// <summary>Whether the element adapts its width and height to the child.</summary>
    public bool myWidthActive = true, myHeightActive = true;

    public float myPaddingTop, myPaddingButtom, myPaddingLeft, myPaddingRight;
    public float myMinX, myMinY;

    protected override void ResizeImpl()
    {
        if (myChild?.Area is not { } child) return;
        var area = Obj.Area!;
        var (left, right, top, bottom) = (myPaddingLeft, myPaddingRight, myPaddingTop, myPaddingButtom);
        if (myWidthActive && myHeightActive) UIUtils.SetOutterSizeByInner(area, child, myAlign, left, right, top, bottom, myMinX, myMinY);
        else if (myWidthActive) UIUtils.SetOutterWidthByInner(area, child, myAlign, left, right, myMinX, myMinY);
        else if (myHeightActive) UIUtils.SetOutterHeightByInner(area, child, myAlign, top, bottom, myMinX, myMinY);
    }
}
