using Common;
using Engine;

namespace Client;

/// <summary>
/// The voice messages that a mode offers. A click on the button opens or closes the list, and choosing a message closes it.
/// </summary>
public sealed class VoiceMsgUI : GameUIBase
{
    public Button myBtn;
    public SceneObject MsgList;

    /// <summary>A template with a <see cref="VoiceMsgItem"/>.</summary>
    public SceneObject ItemPrefab;
    public SceneObject ItemSlot;

    public override void Init()
    {
        base.Init();
        HideMsgList();
        myBtn.Clicked += () => MsgList.Active = !MsgList.Active;
        var types = MeManager.MainGame!.Info.VoiceMsgList;
        foreach (var type in types)
        {
            var item = ItemPrefab.Copy<VoiceMsgItem>(ItemSlot);
            item.Init(type, split: type != types[^1]);
            item.OnItemClick += OnItemClick;
        }
    }

    void OnItemClick(VoiceMsgType type)
    {
        OperVoiceMsg.DoOperation(type);
        HideMsgList();
    }

    public void HideMsgList() => MsgList.Active = false;
}

public sealed class VoiceMsgItem : Component
{
    public Button myBtn;
    public Text myText;

    /// <summary>The separator to the next message.</summary>
    public SceneObject? SplitLine;

    public event Action<VoiceMsgType>? OnItemClick;

    public void Init(VoiceMsgType type, bool split)
    {
        ShowName(type);
        this.WhenLanguageChanges(() => ShowName(type));
        SplitLine?.Active = split;
        myBtn.Clicked += () => OnItemClick?.Invoke(type);
    }

    void ShowName(VoiceMsgType type) => myText.Content = LanguageManager.Instance.GetEnumName(type);
}

/// <summary>
/// Plays a voice message and shows its text, both in the shared message line with the sender's portrait and over the sender's head.
/// </summary>
public sealed class GameVoiceMsgPanel : Component
{
    /// <summary>Folder of the sounds, each named after its <see cref="VoiceMsgType"/>.</summary>
    const string SoundFolder = "Voice/";
    const float BubbleSeconds = 2;

    public SceneObject myMsg;
    public Image myImage;
    public Text myText;
    public UISound mySound;

    /// <summary>An effect that is played on the sender.</summary>
    public SceneObject? VoiceMsgTrigger;

    public float myShowTime = 5;

    Routine? hideRoutine;

    protected override void WhenStarted() =>
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnVoiceMsgReceived), OnVoiceMsgReceived);

    void OnVoiceMsgReceived(MyCharacter character, VoiceMsgType type)
    {
        Show(character, type);
        TriggerManager.Play(VoiceMsgTrigger, character.Obj);
    }

    void Show(MyCharacter character, VoiceMsgType type)
    {
        BattleMsgPanel.Instance?.Pause();
        myMsg.Active = true;
        var entity = character.myCharacterEntity!;
        var text = LanguageManager.Instance.GetEnumName(type);
        myImage.Sprite = ResourceManager.LoadSprite(entity.Info.Icon);
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(entity.Faction), DisplayName.Of(entity));
        myText.Content = $"{name}：{text}";
        mySound.myClip = Resources.Find<SoundClip>(SoundFolder + type);
        mySound.Play();
        BubbleDialogManager.Instance?.PopupTextDialog(text, character.Obj, isSingle: true, BubbleSeconds);
        hideRoutine?.Stop();
        hideRoutine = this.After(myShowTime, Hide);
    }

    void Hide()
    {
        myMsg.Active = false;
        BattleMsgPanel.Instance?.Restart();
    }
}
