using Engine;

namespace Client;

/// <summary>The banner that a match is over. In modes that go on for others, the player leaves by its button.</summary>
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

    /// <summary>Seconds for which winners can look on before it goes on by itself.</summary>
    const float LastLook = 3;

    /// <summary>Lets the player decide when he leaves.</summary>
    /// <param name="isOut">Whether only he has to stop. Otherwise nobody plays on, and there is nothing to wait for.</param>
    public void ActiveManual(bool isOut)
    {
        myWords.Show(isOut ? "out" : "victory");
        this.After(myActiveManualDelay, () => myBtn.Obj.Active = true);
        if (!isOut) this.After(myActiveManualDelay + LastLook, MyEventManager.FireExitAfterGameEnd);
    }

    protected override void WhenCreated()
    {
        myFanfare?.Active = GameCompleteManager.Instance is { MeCharacter: not null, Win: true };
        myBtn.Clicked += MyEventManager.FireExitAfterGameEnd;
        mySkip.Clicked += MyEventManager.FireExitAfterGameEnd;
    }
}
