using Common;
using Engine;

namespace Client;

/// <summary>The button that opens and closes the emotion panel.</summary>
public sealed class EmotionBtn : Component
{
    public EmotionPanel myEmotionPanel;

    protected override void WhenCreated() => Obj.WhenClicked(() => myEmotionPanel.Obj.Active = !myEmotionPanel.Obj.Active);
}

/// <summary>The emotions and gestures that the player owns or has used recently.</summary>
public sealed class EmotionPanel : Component
{
    public Button? myCloseBtn;

    /// <summary>The buttons that switch between the two lists.</summary>
    public SceneObject myEmotionBtn, myCommonBtn;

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

/// <summary>The emotions and gestures that the player has used recently, the latest first.</summary>
public sealed class CommonEmojiHandler : Component
{
    Dictionary<int, SceneObject> myEmojiDict = [];

    public EmotionPanel myPanel;
    public SceneObject myEmotionItemPrefab, myExtraAnimationPrefab, mySlot;

    public void Refresh()
    {
        var oldItems = myEmojiDict;
        myEmojiDict = [];
        foreach (var id in MeManager.MainPlayer!.CommonEmojiIds)
        {
            if ((oldItems.GetValueOrDefault(id) ?? CreateItem(id)) is not { } item) continue;
            item.SiblingIndex = myEmojiDict.Count;
            myEmojiDict[id] = item;
        }
        foreach (var (id, item) in oldItems)
            if (!myEmojiDict.ContainsKey(id)) item.Destroy();
    }

    SceneObject? CreateItem(int id)
    {
        switch (RewardInfo.Find(id)?.RewardType)
        {
            case RewardType.Emotion:
                var emotion = myEmotionItemPrefab.Copy<EmotionItem>(mySlot);
                emotion.Init(id, myPanel);
                return emotion.Obj;
            case RewardType.ExtraAnimation:
                var gesture = myExtraAnimationPrefab.Copy<ExtraAnimationItem>(mySlot);
                gesture.Init(id, myPanel);
                return gesture.Obj;
            default:
                LogUtils.Error($"CommonEmojiHandler ---------------- error emoji id: {id}");
                return null;
        }
    }
}

/// <summary>The button for an emotion. The player's toy shows the emotion immediately, without waiting for the server.</summary>
public sealed class EmotionItem : Component
{
    /// <summary>The emotion that resets the input of hidden sequences.</summary>
    const int ClearEmotion = 1000;

    public Image myImage;
    public Button myButton;

    public int myId { get; private set; }

    public void Init(int id, EmotionPanel panel)
    {
        myId = id;
        myImage.Sprite = EmotionManager.GetSprite(id);
        myButton.Clicked += () =>
        {
            if (MeManager.MainCharacter is { } me)
            {
                MyEventManager.FireEmotion(me, id);
                OperEmotion.DoOperation(id);
            }
            panel.Close();
            CrazyKeyInputer.Instance.Input(id == ClearEmotion ? CrazyKeyInputer.Clear : id);
        };
    }
}

/// <summary>The button for a gesture of the player's toy.</summary>
public sealed class ExtraAnimationItem : Component
{
    public Text myAnimationName;
    public Button myButton;

    public int myId { get; private set; }

    public void Init(int id, EmotionPanel panel)
    {
        myId = id;
        ShowName();
        this.WhenLanguageChanges(ShowName);
        myButton.Clicked += () =>
        {
            if (MeManager.MainCharacterEntity != null) OperExtraAnimation.DoOperation(ExtraAnimationManager.Instance!.ActionId, id);
            panel.Close();
        };
    }

    void ShowName() => myAnimationName.Content = LanguageManager.Instance.GetText(RewardInfo.Find(myId)!.Name);
}

/// <summary>The button that sprays the player's image. The player sees the image immediately, without waiting for the server.</summary>
public sealed class SprayBtn : Component
{
    /// <summary>Seconds until the player can spray again.</summary>
    const float CooldownSeconds = 2;

    public Button myButton;

    protected override void WhenStarted() => myButton.Clicked += ClickHandler;

    // Disabling stops the cooldown routine, so the button must be made usable again here.
    protected override void WhenEnabled() => myButton.Interactable = true;

    void ClickHandler()
    {
        if (MeManager.MainPlayer is not { SprayFileName: { } fileName } player || MeManager.MainCharacter is not { } me) return;
        OperSpray.DoOperation(player.SprayIndex, fileName);
        MyEventManager.FireSpray(me, player.SprayIndex, fileName);
        myButton.Interactable = false;
        this.After(CooldownSeconds, () => myButton.Interactable = true);
    }
}
