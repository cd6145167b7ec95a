using System.Collections;
using Engine;

namespace Client;

/// <summary>Lets the server's notices run through a strip, one after the other. It is hidden when there are none.</summary>
public sealed class NoticeUI : Component
{
    const float SpaceWidth = 10;

    public SceneObject myContainer;

    /// <summary>The strip in which the text is seen. The text begins at its right end.</summary>
    public Mask myMask;
    public Text myNoticeText;

    /// <summary>Interface units a second.</summary>
    public float myDisplaySpeed = 90;

    bool myFinish = true;

    protected override void WhenCreated() => this.Listen(NoticeManager.Instance, nameof(NoticeManager.OnShowNotice), HandleOnShowNotice);

    protected override void WhenEnabled() => HandleOnShowNotice();

    /// <summary>What was running through is over; the next one waits.</summary>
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
            for (var way = 0f; way < distance; way += myDisplaySpeed * Time.Delta)
            {
                text.AnchoredPosition = text.AnchoredPosition with { X = -way };
                yield return null;
            }
        }
        Show(false);
    }

    void Show(bool runs)
    {
        myFinish = !runs;
        myContainer.Active = runs;
    }
}
