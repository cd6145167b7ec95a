using Engine;

namespace Client;

/// <summary>Short message that appears and fades out after a while. A new message replaces it.</summary>
public abstract class ToastMessage : Component
{
    public SceneObject myContent;
    public Text myMsgText;

    /// <summary>The delay of the fade-out is the time to read the message.</summary>
    public UGUITweener myFadein, myFadeout;

    protected override void WhenCreated() => myFadeout.SetOnFinished(() => myContent.Active = false);

    protected void Show(string text)
    {
        myMsgText.Content = text;
        myContent.Active = true;
        // Both tweens may change the same opacity, so the fade-in is started last and wins.
        foreach (var fade in (ReadOnlySpan<UGUITweener>)[myFadeout, myFadein])
        {
            fade.ResetToStart();
            fade.PlayForward();
        }
    }
}
