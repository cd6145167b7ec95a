using Common;
using Engine;

namespace Client;

/// <summary>Lets toys and things speak: each has one bubble, in which its last lines stand below each other.</summary>
public sealed class BubbleDialogManager : GameUIBase
{
    const int MaxLines = 5;

    /// <summary>Seconds for which words about growing stay.</summary>
    const float ExpMessageSeconds = 2;

    readonly Dictionary<SceneObject, SceneObject> myDialogDict = [], myEmojiDialogDict = [];

    /// <summary>All bubbles hang below it.</summary>
    public SceneObject mySlot;

    /// <summary>Carries an <see cref="AttachExpMessageUI"/>.</summary>
    public SceneObject myTextDialogPrefab;

    /// <summary>Carries a <see cref="BubbleDialog"/>.</summary>
    public SceneObject myComplexDialogPrefab;

    /// <summary>Carries an <see cref="AttachEmojiBubbleDialog"/>.</summary>
    public SceneObject myEmojiDialogPrefab;

    public static BubbleDialogManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    public override void Init()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpeek), Speak);
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpeekEmoji), PopupEmojiTextDialog);
    }

    public override void MeUpdate(MyCharacter? previous, MyCharacter? now)
    {
        if (previous?.myCharacterEntity is { } before) this.StopListening(before);
        if (now?.myCharacterEntity is { } entity) this.Listen(entity, nameof(entity.OnExpUpdated), ExpUpdated);
    }

    protected override void WhenDestroyed()
    {
        if (Instance == this) Instance = null;
    }

    void Speak(SceneObject speaker, string text, float seconds) => PopupTextDialog(text, speaker, isSingle: false, seconds);

    void ExpUpdated(CharacterEntity entity, int before, int now)
    {
        if (now <= before || entity.MyCharacter is not { } character) return;
        if (!character.Visible && entity != MeManager.MainCharacterEntity) return;
        var words = TextManager.Instance.GetExpMessage(now);
        if (words == "" || words == TextManager.Instance.GetExpMessage(before)) return;
        PopupTextDialog(words, character.Obj, isSingle: false, ExpMessageSeconds);
    }

    /// <summary>Shows words over somebody, below those that he has just said. Nothing is said twice in a row.</summary>
    /// <param name="isSingle">Takes the place of what stands there.</param>
    public void PopupTextDialog(string text, SceneObject speaker, bool isSingle, float seconds)
    {
        var bubble = GetDialog(speaker)?.Get<AttachExpMessageUI>();
        if (bubble == null) bubble = Place(myDialogDict, myTextDialogPrefab, speaker).Get<AttachExpMessageUI>()!;
        else if (!isSingle)
        {
            var lines = bubble.Message.Split('\n', StringSplitOptions.RemoveEmptyEntries);
            text = lines.LastOrDefault() == text ? bubble.Message : string.Join('\n', lines.TakeLast(MaxLines - 1).Append(text));
        }
        bubble.myDelayDestroyTime = seconds;
        bubble.Init(speaker, text);
    }

    /// <summary>Shows anything in a bubble, in place of what somebody says.</summary>
    /// <param name="instantiate">Whether the content is a template; otherwise the bubble takes it.</param>
    public void PopupComplexDialog(SceneObject content, SceneObject speaker, bool instantiate) =>
        Place(myDialogDict, myComplexDialogPrefab, speaker).Get<BubbleDialog>()!.Init(content, speaker, instantiate);

    /// <summary>Shows a face with words, which the player can skip after a while.</summary>
    /// <param name="skipTime">Seconds until he can; below 0 he can't.</param>
    /// <param name="disappearTime">Seconds until it goes; below 0 it stays until it is skipped.</param>
    public void PopupEmojiTextDialog(
        SceneObject speaker, Sprite? emoji, string text, float skipTime, float disappearTime, Action? destroyed)
    {
        var bubble = Place(myEmojiDialogDict, myEmojiDialogPrefab, speaker).FindInChildren<AttachEmojiBubbleDialog>()!;
        bubble.mySkipTime = skipTime;
        bubble.myDelayDestroyTime = disappearTime;
        bubble.OnDialogDestroyed = destroyed;
        bubble.Init(speaker, emoji, text);
    }

    /// <summary>The bubble in which somebody speaks; none while he is silent.</summary>
    public SceneObject? GetDialog(SceneObject speaker) => myDialogDict.GetValueOrDefault(speaker).OrNull();

    /// <summary>The bubble with his face.</summary>
    public SceneObject? GetEmojiDialog(SceneObject speaker) => myEmojiDialogDict.GetValueOrDefault(speaker).OrNull();

    /// <summary>Cuts somebody short.</summary>
    public void RemoveBubble(SceneObject speaker)
    {
        if (myDialogDict.Remove(speaker, out var bubble)) bubble.Destroy();
    }

    /// <summary>Nobody has two bubbles of a kind.</summary>
    SceneObject Place(Dictionary<SceneObject, SceneObject> bubbles, SceneObject template, SceneObject speaker)
    {
        foreach (var (other, old) in bubbles)
        {
            if (other == speaker) old.Destroy();
            if (!old.IsAlive()) bubbles.Remove(other);
        }
        return bubbles[speaker] = UIUtils.Instantiate(template, mySlot);
    }
}
