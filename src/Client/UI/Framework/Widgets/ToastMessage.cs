using Engine;

namespace Client;

/// <summary>A line that tells something in passing: it comes, and fades when it has been read. A new one takes its place.</summary>
public abstract class ToastMessage : Component
{
    public SceneObject myContent;
    public Text myMsgText;

    /// <summary>The second one waits until the line has been read.</summary>
    public UGUITweener myFadein, myFadeout;

    protected override void WhenCreated() => myFadeout.SetOnFinished(() => myContent.Active = false);

    /// <param name="text">"" takes the line away.</param>
    protected void Show(string text)
    {
        myMsgText.Content = text;
        myContent.Active = text != "";
        // Both may move the same opacity: coming has the last word.
        foreach (var fade in (ReadOnlySpan<UGUITweener>)[myFadeout, myFadein])
        {
            fade.ResetToStart();
            fade.PlayForward();
        }
    }
}
