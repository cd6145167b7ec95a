using Engine;

namespace Client;

/// <summary>The banner at the end of a match. In modes where others play on, its button lets the player leave.</summary>
public sealed class GameEndPanel : Component
{
    public Button myBtn;

    /// <summary>An invisible button that lets players skip the wait by pressing a key.</summary>
    public Button mySkip;

    public MultiLanguageText myWords;

    /// <summary>Says why the match has ended before its time is up. Usually hidden.</summary>
    public MultiLanguageText myReason;
    public SceneObject myReasonPlate;

    /// <summary>Played only for winners.</summary>
    public SceneObject? myFanfare;

    /// <summary>Seconds until the button appears.</summary>
    public float myActiveManualDelay = 3;

    /// <summary>Lets the player leave with the button, which appears after a moment.</summary>
    public void ActiveManual() => this.After(myActiveManualDelay, () => myBtn.Obj.Active = true);

    public void ShowReason([TextKey] string key)
    {
        myReasonPlate.Active = true;
        myReason.Show(key);
    }

    protected override void WhenCreated()
    {
        myFanfare?.Active = GameCompleteManager.Instance is { MeCharacter: not null, Win: true };
        myBtn.Clicked += MyEventManager.FireExitAfterGameEnd;
        mySkip.Clicked += MyEventManager.FireExitAfterGameEnd;
    }
}
