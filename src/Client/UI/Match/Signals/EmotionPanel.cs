using Engine;

namespace Client;

/// <summary>The button that opens the emotion panel.</summary>
public sealed class EmotionBtn : Component
{
    public EmotionPanel myEmotionPanel;

    protected override void WhenCreated() => Obj.WhenClicked(() => myEmotionPanel.Obj.Active = true);
}

/// <summary>The emotions and gestures that the player owns or has used recently.</summary>
public sealed class EmotionPanel : Component
{
    public Button? myCloseBtn;

    /// <summary>The buttons that switch between the two lists.</summary>
    public SceneObject myEmotionBtn, myCommonBtn;

    /// <summary>A separate button for the gestures. It stays hidden, because they are listed below the emotions.</summary>
    public SceneObject? myAnimationBtn;

    public EmotionHandler myEmotionHandler;
    public ExtraAnimationHandler myAnimationHandler;
    public CommonEmojiHandler myCommonEmojiHandler;

    protected override void WhenCreated()
    {
        myCloseBtn?.Clicked += Close;
    }

    protected override void WhenStarted()
    {
        var player = MeManager.MainPlayer!;
        this.Listen(player, nameof(player.OnCommonEmojiUpdate), Refresh);
        myEmotionHandler.Init();
        myAnimationHandler.Init();
        Refresh();
    }

    public void Close() => Obj.Active = false;

    void Refresh()
    {
        myAnimationBtn?.Active = false;
        myCommonBtn.Active = MeManager.MainPlayer!.CommonEmojiIds.Count > 0;
        myCommonEmojiHandler.Refresh();
    }
}

/// <summary>The emotions that the player owns.</summary>
public sealed class EmotionHandler : Component
{
    public EmotionPanel myPanel;

    /// <summary>A template with an <see cref="EmotionItem"/>.</summary>
    public SceneObject myEmotionItemPrefab;
    public SceneObject mySlot;

    public void Init()
    {
        foreach (var id in MeManager.MainPlayer!.ActiveEmotionIds)
            myEmotionItemPrefab.Copy<EmotionItem>(mySlot).Init(id, myPanel);
    }
}

/// <summary>The gestures that the player owns.</summary>
public sealed class ExtraAnimationHandler : Component
{
    public EmotionPanel myPanel;

    /// <summary>A template with an <see cref="ExtraAnimationItem"/>.</summary>
    public SceneObject myAnimationItemPrefab;
    public SceneObject mySlot;

    public void Init()
    {
        foreach (var id in MeManager.MainPlayer!.ActiveAnimationIds)
            myAnimationItemPrefab.Copy<ExtraAnimationItem>(mySlot).Init(id, myPanel);
    }
}
