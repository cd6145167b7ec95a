using Engine;

namespace Client;

/// <summary>Base class for elements that appear beside a button once it has been held for a moment, but not on a quick tap.</summary>
public abstract class DelayedShow : Component
{
    /// <summary>In seconds.</summary>
    public float myShowDelay = 0.2f;

    Routine? showRoutine;

    protected abstract SceneObject Content { get; }

    public virtual void ShowDelay()
    {
        showRoutine?.Stop();
        showRoutine = this.After(myShowDelay, ShowNow);
    }

    protected void ShowNow()
    {
        showRoutine?.Stop();
        SetShown(true);
    }

    protected void Hide()
    {
        showRoutine?.Stop();
        SetShown(false);
    }

    protected virtual void SetShown(bool shown) => Content.Active = shown;
}
