using Engine;

namespace Client;

/// <summary>The banner that a match is over. In modes that go on for others, the player can leave by its button.</summary>
public sealed class GameEndPanel : Component
{
    public Button myBtn;

    /// <summary>For whoever doesn't want to wait; only a key knows it.</summary>
    public Button mySkip;

    public MultiLanguageText myWords;

    /// <summary>Only winners hear it.</summary>
    public SceneObject? myFanfare;

    /// <summary>Seconds until the button can be seen.</summary>
    public float myActiveManualDelay = 3;

    /// <summary>Seconds for which one can look on before it goes on by itself: whoever has his result sees no more of the match.</summary>
    const float AutoExitDelay = 3;

    /// <summary>Lets the player leave sooner.</summary>
    /// <param name="isOut">Whether others play on.</param>
    public void ActiveManual(bool isOut)
    {
        myWords.Show(isOut ? "out" : "victory");
        this.After(myActiveManualDelay, () => myBtn.Obj.Active = true);
        this.After(myActiveManualDelay + AutoExitDelay, MyEventManager.FireExitAfterGameEnd);
    }

    protected override void WhenCreated()
    {
        myFanfare?.Active = GameCompleteManager.Instance is { MeCharacter: not null, Win: true };
        myBtn.Clicked += MyEventManager.FireExitAfterGameEnd;
        mySkip.Clicked += MyEventManager.FireExitAfterGameEnd;
    }
}
