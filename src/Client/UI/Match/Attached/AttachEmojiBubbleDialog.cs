using Engine;

namespace Client;

/// <summary>An emoji and text over a speaker.</summary>
public sealed class AttachEmojiBubbleDialog : FadingMessage
{
    public SceneObject myEmojiObj;
    public Image myEmoji;
    public AttachToObjUI myAttach;
    public Button myQuickSkipBtn;

    /// <summary>Seconds until the player can skip the message; negative if they can't.</summary>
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

    /// <summary>Invokes <see cref="OnDialogDestroyed"/> only once, even if the player skips the message while it fades out.</summary>
    public override void DestroyUI()
    {
        var callback = OnDialogDestroyed;
        OnDialogDestroyed = null;
        callback?.Invoke();
        base.DestroyUI();
    }
}
