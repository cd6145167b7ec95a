using System.Collections;
using Engine;

namespace Client;

/// <summary>Strip through which the server's notices scroll, one after the other. It is hidden when there are none.</summary>
public sealed class NoticeUI : Component
{
    const float SpaceWidth = 10;

    public SceneObject myContainer;

    /// <summary>Visible part of the strip. The text enters it at the right end.</summary>
    public Mask myMask;
    public Text myNoticeText;

    /// <summary>Speed in interface units per second.</summary>
    public float myDisplaySpeed = 90;

    bool myFinish = true;

    protected override void WhenCreated() => this.Listen(NoticeManager.Instance, nameof(NoticeManager.OnShowNotice), HandleOnShowNotice);

    protected override void WhenEnabled() => HandleOnShowNotice();

    /// <summary>Ends the current notice. The next ones stay in the queue.</summary>
    protected override void WhenDisabled() => Show(false);

    void HandleOnShowNotice()
    {
        if (myFinish && Obj.ActiveInTree) Run(Display());
    }

    IEnumerator Display()
    {
        while (NoticeManager.Instance.myNoticeQueue.TryDequeue(out var notice))
        {
            Show(true);
            myNoticeText.Content = notice.Content;
            var text = myNoticeText.Obj.Area!;
            var distance = myMask.Obj.Area!.Width + UGUIText.GetSize(myNoticeText, notice.Content, SpaceWidth).X;
            for (var offset = 0f; offset < distance; offset += myDisplaySpeed * Time.Delta)
            {
                text.AnchoredPosition = text.AnchoredPosition with { X = -offset };
                yield return null;
            }
        }
        Show(false);
    }

    void Show(bool isRunning)
    {
        myFinish = !isRunning;
        myContainer.Active = isRunning;
    }
}
