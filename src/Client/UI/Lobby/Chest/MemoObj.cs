using Engine;

namespace Client;

/// <summary>Speech bubble that explains something until the player touches the screen.</summary>
public sealed class MemoObj : Component
{
    /// <summary>A release within this time doesn't close the bubble, because it may belong to the tap that opened it.</summary>
    const float GraceSeconds = 0.2f;

    /// <summary>Button that opens the bubble as well.</summary>
    public Button? myBtn;

    public SceneObject myMemoObj;
    public UIEnableEffect? myEnableEffect;
    public UIEffectList? myFadeoutEffect;
    public float myFadeoutTime;

    double myShowTime;

    public void Show()
    {
        if (myMemoObj.Active) Hide();
        myMemoObj.Active = true;
        myShowTime = Time.RealSeconds;
        if (LobbyGlobalInput.Instance is { } input) this.Listen(input, nameof(input.OnMouseUp), LobbyGlobalInput_OnMouseUp);
    }

    protected override void WhenCreated()
    {
        myBtn?.Clicked += Show;
    }

    protected override void WhenDisabled()
    {
        if (myMemoObj.IsAlive() && myMemoObj.Active) Hide();
    }

    void LobbyGlobalInput_OnMouseUp()
    {
        if (Time.RealSeconds - myShowTime < GraceSeconds) return;
        this.StopListening();
        myEnableEffect?.Stop();
        myFadeoutEffect?.ResetToStart();
        myFadeoutEffect?.PlayForward();
        this.After(myFadeoutTime, () => myMemoObj.Active = false);
    }

    void Hide()
    {
        this.StopListening();
        this.StopRoutines();
        myEnableEffect?.Stop();
        myFadeoutEffect?.Stop();
        myMemoObj.Active = false;
    }
}
