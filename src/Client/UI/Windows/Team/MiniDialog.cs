using Engine;

namespace Client;

/// <summary>A small dialog for a yes-or-no question. It appears above all windows and closes after a while.</summary>
public sealed class MiniDialog : Component
{
    public SceneObject myContent;
    public Text myText;
    public Button myYesBtn, myNoBtn;
    public UGUITweener myAppearTweener, myDisappearTweener;

    /// <summary>Seconds that the player has to answer.</summary>
    public float myShowTime = 5;

    Action<bool>? myCallback;
    Routine? closeTimer;
    double shownTime;

    public static MiniDialog? Instance { get; private set; }

    protected override void WhenCreated()
    {
        Instance = this;
        myYesBtn.Clicked += () => Answer(true);
        myNoBtn.Clicked += () => Answer(false);
        myDisappearTweener.AddOnFinished(() => myContent.Active = false);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    /// <summary>Asks a question, which replaces the previous one without calling its callback.</summary>
    /// <param name="callback">Called with the player's answer, but not if the time runs out.</param>
    public void Show(string content, Action<bool> callback)
    {
        (myText.Content, myCallback, shownTime) = (content, callback, Time.UnscaledSeconds);
        closeTimer?.Stop();
        myContent.Active = true;
        Play(myAppearTweener, myDisappearTweener);
        closeTimer = this.After(myShowTime, Close);
    }

    /// <summary>Answers an open question: Enter means yes, Escape means no.</summary>
    /// <returns>Whether the key was an answer.</returns>
    public bool TryAnswer(Key key)
    {
        if (myCallback == null || key is not (Key.Enter or Key.Escape)) return false;
        // A key right after the question has appeared was meant for something else.
        if (Time.UnscaledSeconds - shownTime >= PopupWindow.KeyDelaySeconds) Answer(key == Key.Enter);
        return true;
    }

    void Answer(bool yes)
    {
        myCallback?.Invoke(yes);
        Close();
    }

    void Close()
    {
        myCallback = null;
        closeTimer?.Stop();
        Play(myDisappearTweener, myAppearTweener);
    }

    static void Play(UGUITweener tween, UGUITweener other)
    {
        other.Enabled = false;
        tween.ResetToStart();
        tween.PlayForward();
    }
}
