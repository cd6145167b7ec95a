using Engine;

namespace Client;

/// <summary>A strip that tells something in passing.</summary>
public sealed class SystemMsgPanel : Component
{
    public SceneObject myContent;
    public Text myMsgText;
    public UGUITweener myFadein, myFadeout;

    protected override void WhenCreated() => myFadeout.AddOnFinished(() => myContent.Active = false);
    protected override void WhenEnabled() => this.Listen(BroadcastManager.Instance, nameof(BroadcastManager.OnSystemMsg), Show);

    void Show(string msg)
    {
        myMsgText.Content = msg;
        myContent.Active = true;
        foreach (var tween in (UGUITweener[])[myFadeout, myFadein])
        {
            tween.ResetToStart();
            tween.PlayForward();
        }
    }
}
