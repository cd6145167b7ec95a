using Engine;

namespace Client;

/// <summary>Speech bubble that explains something until the player touches the screen or presses a key.</summary>
public sealed class MemoObj : Component
{
    /// <summary>Input within this time doesn't close the bubble, because it may belong to the tap or key press that opened it.</summary>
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
        if (LobbyGlobalInput.Instance is { } input) this.Listen(input, nameof(input.OnMouseUp), CloseAfterInput);
    }

    protected override void WhenCreated()
    {
        myBtn?.Clicked += Show;
    }

    protected override void WhenDisabled()
    {
        if (myMemoObj.IsAlive() && myMemoObj.Active) Hide();
    }

    protected override void EachFrame()
    {
        if (!myMemoObj.Active) return;
        foreach (var input in Input.Events)
            if (input.Kind == InputKind.KeyDown && Input.WasPressed(input.Key)) CloseAfterInput();
    }

    void CloseAfterInput()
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
