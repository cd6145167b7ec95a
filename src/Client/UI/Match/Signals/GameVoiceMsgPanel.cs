using Common;
using Engine;

namespace Client;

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
