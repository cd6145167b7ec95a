using System.Collections;
using System.Numerics;
using Base;
using Engine;

namespace Client;

/// <summary>A message that fades in, stays for a while and fades away.</summary>
public abstract class FadingMessage : Component
{
    public Text myText;
    public SceneObject myBG;

    /// <summary>How much larger the ground is than the words, and how large it is at least.</summary>
    public Vector2 myBGOffset, myMinSize;

    /// <summary>Seconds, and how the opacity changes in them.</summary>
    public float myFadeTime = 0.3f;
    public Curve myAnimationCurve = Curve.Line(0, 0, 1, 1);
    public Group myCanvasGroup;

    /// <summary>Seconds until it goes by itself.</summary>
    public float myDelayDestroyTime { get; set; }

    Routine? fading, waiting;

    protected override void WhenEnabled() => fading = Run(Fade(0, 1));

    protected void Show(string message)
    {
        RichTextGenerator.Show(myText, message);
        myBG.Area!.Resize(Vector2.Max(myText.Measure(float.PositiveInfinity) + myBGOffset, myMinSize));
    }

    protected void StartTimer(float seconds, Action work)
    {
        waiting?.Stop();
        waiting = this.After(seconds, work);
    }

    /// <summary>Takes it away.</summary>
    public virtual void DestroyUI()
    {
        fading?.Stop();
        waiting?.Stop();
        fading = Run(Fade(1, -1));
    }

    IEnumerator Fade(float from, int way)
    {
        for (var share = from; share is >= 0 and <= 1; share += way * Time.Delta / myFadeTime)
        {
            myCanvasGroup.Opacity = myAnimationCurve.Evaluate(share);
            yield return null;
        }
        if (way < 0) Obj.Destroy();
        else myCanvasGroup.Opacity = 1;
    }
}

/// <summary>Tells something about a button beside it.</summary>
public sealed class AttachBtnMessageUI : FadingMessage
{
    public void Init(string message)
    {
        Show(message);
        if (myDelayDestroyTime > 0) StartTimer(myDelayDestroyTime, DestroyUI);
    }
}

/// <summary>A face and words over somebody.</summary>
public sealed class AttachEmojiBubbleDialog : FadingMessage
{
    public SceneObject myEmojiObj;
    public Image myEmoji;
    public AttachToObjUI myAttach;
    public Button myQuickSkipBtn;

    /// <summary>Seconds until the player can skip it; below 0 he can't.</summary>
    public float mySkipTime { get; set; }

    public Action? OnDialogDestroyed { get; set; }

    public void Init(SceneObject speaker, Sprite? emoji, string message)
    {
        myAttach.myAttachObject = speaker;
        myEmojiObj.Active = emoji != null;
        myEmoji.Sprite = emoji;
        Show(message);
        myQuickSkipBtn.Clicked += DestroyUI;
        if (myDelayDestroyTime >= 0) StartTimer(myDelayDestroyTime, DestroyUI);
        if (mySkipTime >= 0) this.After(mySkipTime, () => myQuickSkipBtn.Obj.Active = true);
        myAttach.UpdatePosition();
    }

    /// <summary>Whoever waits for the end hears of it once.</summary>
    public override void DestroyUI()
    {
        var destroyed = OnDialogDestroyed;
        OnDialogDestroyed = null;
        destroyed?.Invoke();
        base.DestroyUI();
    }
}
