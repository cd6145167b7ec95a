using Engine;

namespace Client;

/// <summary>
/// An object that can be hidden for several reasons, such as a character, a weapon or a bubble. It is visible while none of them applies.
/// </summary>
public abstract class HideableObject : MyGameObject
{
    int myHideReasons;

    /// <summary>The renderers that are hidden with the object.</summary>
    public List<Renderer> myRenderers;

    public override bool Visible => myHideReasons == 0;

    /// <summary>Returns whether none of the given reasons applies.</summary>
    public bool GetVisibleFlag(int flag) => (myHideReasons & flag) == 0;

    /// <param name="value">True removes the given reasons for hiding the object, false adds them.</param>
    /// <param name="flag">One or more reasons from <see cref="VisibleFlag"/>.</param>
    public void SetVisible(bool value, int flag)
    {
        var wasVisible = Visible;
        myHideReasons = value ? myHideReasons & ~flag : myHideReasons | flag;
        if (Visible == wasVisible) return;
        foreach (var renderer in myRenderers)
            if (renderer.IsAlive()) renderer.Enabled = Visible;
        OnVisibilityChanged();
        FireVisibleUpdated();
    }

    /// <summary>Shows or hides everything that isn't a renderer.</summary>
    protected virtual void OnVisibilityChanged() { }
}
