using Common;
using Engine;

namespace Client;

/// <summary>The calls that a mode offers. A press opens the list, another one or a choice closes it.</summary>
public sealed class VoiceMsgUI : GameUIBase
{
    public Button myBtn;
    public SceneObject MsgList;

    /// <summary>Has a <see cref="VoiceMsgItem"/>.</summary>
    public SceneObject ItemPrefab;
    public SceneObject ItemSlot;

    public override void Init()
    {
        base.Init();
        HideMsgList();
        myBtn.Clicked += () => MsgList.Active = !MsgList.Active;
        var calls = MeManager.MainGame!.Info.VoiceMsgList;
        foreach (var call in calls)
        {
            var item = ItemPrefab.Copy<VoiceMsgItem>(ItemSlot);
            item.Init(call, split: call != calls[^1]);
            item.OnItemClick += OnItemClick;
        }
    }

    void OnItemClick(VoiceMsgType call)
    {
        OperVoiceMsg.DoOperation(call);
        HideMsgList();
    }

    public void HideMsgList() => MsgList.Active = false;
}

/// <summary>One call.</summary>
public sealed class VoiceMsgItem : Component
{
    public Button myBtn;
    public Text myText;

    /// <summary>Lies between it and the next one.</summary>
    public SceneObject? SplitLine;

    public event Action<VoiceMsgType>? OnItemClick;

    public void Init(VoiceMsgType call, bool split)
    {
        ShowName(call);
        this.WhenLanguageChanges(() => ShowName(call));
        SplitLine?.Active = split;
        myBtn.Clicked += () => OnItemClick?.Invoke(call);
    }

    void ShowName(VoiceMsgType call) => myText.Content = LanguageManager.Instance.GetEnumName(call);
}

/// <summary>Lets a call be heard, and read: in the line for all with the face of who calls, and over his head.</summary>
public sealed class GameVoiceMsgPanel : Component
{
    /// <summary>Where the sounds are, named as the calls.</summary>
    const string SoundFolder = "Voice/";
    const float BubbleSeconds = 2;

    public SceneObject myMsg;
    public Image myImage;
    public Text myText;
    public UISound mySound;

    /// <summary>Plays on whoever calls.</summary>
    public SceneObject? VoiceMsgTrigger;

    public float myShowTime = 5;

    Routine? showing;

    protected override void WhenStarted() =>
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnVoiceMsgReceived), OnVoiceMsgReceived);

    void OnVoiceMsgReceived(MyCharacter character, VoiceMsgType call)
    {
        Show(character, call);
        TriggerManager.Play(VoiceMsgTrigger, character.Obj);
    }

    void Show(MyCharacter character, VoiceMsgType call)
    {
        BattleMsgPanel.Instance?.Pause();
        myMsg.Active = true;
        var entity = character.myCharacterEntity!;
        var words = LanguageManager.Instance.GetEnumName(call);
        myImage.Sprite = ResourceManager.LoadSprite(entity.Info.Icon);
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(entity.Faction), DisplayName.Of(entity));
        myText.Content = $"{name}：{words}";
        mySound.myClip = Resources.Find<SoundClip>(SoundFolder + call);
        mySound.Play();
        BubbleDialogManager.Instance?.PopupTextDialog(words, character.Obj, isSingle: true, BubbleSeconds);
        showing?.Stop();
        showing = this.After(myShowTime, Hide);
    }

    void Hide()
    {
        myMsg.Active = false;
        BattleMsgPanel.Instance?.Restart();
    }
}
