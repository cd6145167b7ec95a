using Engine;

namespace Client;

/// <summary>Something that only shows beside a button when that is held for a moment, so that a quick tap never shows it.</summary>
public abstract class DelayedShow : Component
{
    /// <summary>Seconds.</summary>
    public float myShowDelay = 0.2f;

    Routine? showRoutine;

    protected abstract SceneObject Shown { get; }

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

    protected virtual void SetShown(bool shown) => Shown.Active = shown;
}
