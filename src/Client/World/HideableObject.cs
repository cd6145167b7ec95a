using Engine;

namespace Client;

/// <summary>A character, a weapon or a bubble. It is seen as long as nothing gives a reason to hide it.</summary>
public abstract class HideableObject : MyGameObject
{
    int myHideReasons;

    /// <summary>What is hidden with it.</summary>
    public List<Renderer> myRenderers;

    public override bool Visible => myHideReasons == 0;

    /// <summary>Whether none of the given reasons hides it.</summary>
    public bool GetVisibleFlag(int flag) => (myHideReasons & flag) == 0;

    /// <param name="value">Whether a reason to hide it is gone, rather than come.</param>
    /// <param name="flag">Reasons out of <see cref="VisibleFlag"/>.</param>
    public void SetVisible(bool value, int flag)
    {
        var before = Visible;
        myHideReasons = value ? myHideReasons & ~flag : myHideReasons | flag;
        if (Visible == before) return;
        foreach (var renderer in myRenderers)
            if (renderer.IsAlive()) renderer.Enabled = Visible;
        ShowRest();
        FireVisibleUpdated();
    }

    /// <summary>Shows or hides what is no renderer.</summary>
    protected virtual void ShowRest() { }
}
