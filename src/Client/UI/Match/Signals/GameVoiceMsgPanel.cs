using Common;
using Engine;

namespace Client;

/// <summary>
/// Plays a voice message and shows its text, both in the shared message line with the sender's portrait and over the sender's head.
/// </summary>
public sealed class GameVoiceMsgPanel : Component
{
    const float BubbleSeconds = 2;

    readonly Dictionary<VoiceMsgType, UISound> myVoiceMsgSoundDict = [];

    public SceneObject myMsg;
    public Image myImage;
    public Text myText;

    /// <summary>The frame of the portrait. Portrait and text form a centred row with this much space between them.</summary>
    public SceneObject myProfile;
    public float myMargin = 5;

    /// <summary>The calls, with their text keys and templates of their sounds in the same order.</summary>
    public List<VoiceMsgType> VoiceMsgKey = [];
    [TextKey] public List<string> VoiceMsgValue = [];
    public List<SceneObject> VoiceMsgSoundPrefab = [];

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
        var text = LanguageManager.Instance.GetText(VoiceMsgValue.ElementAtOrDefault(VoiceMsgKey.IndexOf(type)));
        myImage.Sprite = ResourceManager.LoadSprite(entity.Info.Icon);
        var name = UIUtils.ColorText(GameUIRoot.Instance!.GetFactionUIColor(entity.Faction), DisplayName.Of(entity));
        myText.Content = $"{name}：{text}";
        ArrangeRow();
        FindSound(type)?.Play();
        BubbleDialogManager.Instance?.PopupTextDialog(text, character.Obj, isSingle: true, BubbleSeconds);
        hideRoutine?.Stop();
        hideRoutine = this.After(myShowTime, Hide);
    }

    void ArrangeRow()
    {
        var (portrait, text) = (myProfile.Area!.Width, MathF.Min(myText.PreferredSize.X, myText.Obj.Area!.Width));
        var left = -(portrait + myMargin + text) / 2;
        myProfile.LocalPosition = new(left + portrait / 2, 0, 0);
        myText.Obj.LocalPosition = new(left + portrait + myMargin + text / 2, 0, 0);
    }

    /// <summary>Returns the sound of a call, which is created on its first use, or null if it has none.</summary>
    UISound? FindSound(VoiceMsgType type)
    {
        if (myVoiceMsgSoundDict.TryGetValue(type, out var sound)) return sound;
        if (VoiceMsgSoundPrefab.ElementAtOrDefault(VoiceMsgKey.IndexOf(type)) is not { } template) return null;
        return myVoiceMsgSoundDict[type] = template.Copy<UISound>(Obj);
    }

    void Hide()
    {
        myMsg.Active = false;
        BattleMsgPanel.Instance?.Restart();
    }
}
