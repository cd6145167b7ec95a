using Engine;

namespace Client;

/// <summary>The banner that a match is over. In modes that go on for others, the player leaves by its button.</summary>
public sealed class GameEndPanel : Component
{
    public Button myBtn;

    /// <summary>For whoever doesn't want to wait; only a key knows it.</summary>
    public Button mySkip;

    public MultiLanguageText myWords;

    /// <summary>Seconds until the button can be seen.</summary>
    public float myActiveManualDelay = 3;

    /// <summary>Lets the player decide when he leaves.</summary>
    /// <param name="isOut">Whether only he has to stop.</param>
    public void ActiveManual(bool isOut)
    {
        if (isOut) myWords.Show("out");
        this.After(myActiveManualDelay, () => myBtn.Obj.Active = true);
    }

    protected override void WhenCreated()
    {
        myBtn.Clicked += MyEventManager.FireExitAfterGameEnd;
        mySkip.Clicked += MyEventManager.FireExitAfterGameEnd;
    }
}
