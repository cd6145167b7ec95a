using Common;
using Engine;

namespace Client;

/// <summary>
/// Shows speech bubbles beside toys and other objects. A speaker has only one text bubble, which contains the latest lines.
/// </summary>
public sealed class BubbleDialogManager : GameUIBase
{
    const int MaxLines = 5;

    /// <summary>Display time of messages about gained experience, in seconds.</summary>
    const float ExpMessageSeconds = 2;

    readonly Dictionary<SceneObject, SceneObject> myDialogDict = [], myEmojiDialogDict = [];

    /// <summary>Parent of all bubbles.</summary>
    public SceneObject mySlot;

    /// <summary>A template with an <see cref="AttachExpMessageUI"/>.</summary>
    public SceneObject myTextDialogPrefab;

    /// <summary>A template with a <see cref="BubbleDialog"/>.</summary>
    public SceneObject myComplexDialogPrefab;

    /// <summary>A template with an <see cref="AttachEmojiBubbleDialog"/>.</summary>
    public SceneObject myEmojiDialogPrefab;

    public static BubbleDialogManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    public override void Init()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpeek), Speak);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpeekEmoji), PopupEmojiTextDialog);
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? current)
    {
        if (previous?.myCharacterEntity is { } before) this.StopListening(before);
        if (current?.myCharacterEntity is { } entity) this.Listen(entity, nameof(entity.OnExpUpdated), ExpUpdated);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void Speak(SceneObject speaker, string text, float seconds) => PopupTextDialog(text, speaker, isSingle: false, seconds);

    void ExpUpdated(CharacterEntity entity, int oldExp, int newExp)
    {
        if (newExp <= oldExp || entity.MyCharacter is not { } character) return;
        if (!character.Visible && entity != MeManager.MainCharacterEntity) return;
        var message = TextManager.Instance.GetExpMessage(newExp);
        if (message == "" || message == TextManager.Instance.GetExpMessage(oldExp)) return;
        PopupTextDialog(message, character.Obj, isSingle: false, ExpMessageSeconds);
    }

    /// <summary>Adds a line to the speaker's bubble. If it repeats the last line, it only extends the display time.</summary>
    /// <param name="isSingle">Whether the text replaces the previous lines.</param>
    public void PopupTextDialog(string text, SceneObject speaker, bool isSingle, float seconds)
    {
        var bubble = GetDialog(speaker)?.Get<AttachExpMessageUI>();
        if (bubble == null) bubble = CreateBubble(myDialogDict, myTextDialogPrefab, speaker).Get<AttachExpMessageUI>()!;
        else if (!isSingle)
        {
            var lines = bubble.Message.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            text = lines.LastOrDefault() == text ? bubble.Message : string.Join('\n', lines.TakeLast(MaxLines - 1).Append(text));
        }
        bubble.myDelayDestroyTime = seconds;
        bubble.Init(speaker, text);
    }

    /// <summary>Shows arbitrary content in a bubble, which replaces the speaker's text.</summary>
    /// <param name="instantiate">Whether the content is a template to copy; otherwise the object itself is moved into the bubble.</param>
    public void PopupComplexDialog(SceneObject content, SceneObject speaker, bool instantiate) =>
        CreateBubble(myDialogDict, myComplexDialogPrefab, speaker).Get<BubbleDialog>()!.Init(content, speaker, instantiate);

    /// <summary>Shows an emoji with text, which the player can skip after a while.</summary>
    /// <param name="skipTime">Seconds until the player can skip it; negative if they can't.</param>
    /// <param name="disappearTime">Seconds until it disappears; negative if it stays until it is skipped.</param>
    public void PopupEmojiTextDialog(
        SceneObject speaker, Sprite? emoji, string text, float skipTime, float disappearTime, Action? onDestroyed)
    {
        var bubble = CreateBubble(myEmojiDialogDict, myEmojiDialogPrefab, speaker).FindInChildren<AttachEmojiBubbleDialog>()!;
        bubble.mySkipTime = skipTime;
        bubble.myDelayDestroyTime = disappearTime;
        bubble.OnDialogDestroyed = onDestroyed;
        bubble.Init(speaker, emoji, text);
    }

    /// <summary>Returns the speaker's current text or content bubble, or null if there is none.</summary>
    public SceneObject? GetDialog(SceneObject speaker) => myDialogDict.GetValueOrDefault(speaker).OrNull();

    /// <summary>Returns the speaker's current emoji bubble, or null if there is none.</summary>
    public SceneObject? GetEmojiDialog(SceneObject speaker) => myEmojiDialogDict.GetValueOrDefault(speaker).OrNull();

    /// <summary>Removes the speaker's bubble immediately.</summary>
    public void RemoveBubble(SceneObject speaker)
    {
        if (myDialogDict.Remove(speaker, out var bubble)) bubble.Destroy();
    }

    /// <summary>Creates a bubble that replaces the speaker's previous one of the same kind.</summary>
    SceneObject CreateBubble(Dictionary<SceneObject, SceneObject> bubbles, SceneObject template, SceneObject speaker)
    {
        foreach (var (other, old) in bubbles)
        {
            if (other == speaker) old.Destroy();
            if (!old.IsAlive()) bubbles.Remove(other);
        }
        return bubbles[speaker] = UIUtils.Instantiate(template, mySlot);
    }
}
