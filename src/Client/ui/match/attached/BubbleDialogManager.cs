using Common;
using Engine;

namespace Client;

/// <summary>Lets toys and things speak: each has one bubble, in which its last lines stand below each other.</summary>
public sealed class BubbleDialogManager : GameUIBase
{
    const int MostLines = 5;

    /// <summary>Seconds for which words about growing stay.</summary>
    const float ExpSeconds = 2;

    readonly Dictionary<SceneObject, AttachExpMessageUI> myDialogDict = [];

    /// <summary>All bubbles hang below it.</summary>
    public SceneObject mySlot;

    /// <summary>Carries an <see cref="AttachExpMessageUI"/>.</summary>
    public SceneObject myTextDialogPrefab;

    public static BubbleDialogManager? Instance { get; private set; }

    protected override void WhenCreated() => Instance = this;

    public override void Init()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnSpeek), Speak);
        // waits for AttachEmojiBubbleDialog: OnSpeekEmoji opens one by PopupEmojiTextDialog, in a table of its own
        // waits for BubbleDialog: PopupComplexDialog shows any content in a bubble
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

    void Speak(SceneObject go, string text, float seconds) => PopupTextDialog(text, go, isSingle: false, seconds);

    void ExpUpdated(CharacterEntity entity, int before, int now)
    {
        if (now <= before || entity.GameObject is not MyCharacter character || !character.Visible && entity != MeManager.MainCharacterEntity) return;
        var message = TextManager.Instance.GetExpMessage(now);
        if (message != "" && message != TextManager.Instance.GetExpMessage(before)) PopupTextDialog(message, character.Obj, isSingle: false, ExpSeconds);
    }

    /// <summary>Shows words over somebody, below those that he has just said. Nothing is said twice in a row.</summary>
    /// <param name="isSingle">Takes the place of what stands there.</param>
    public void PopupTextDialog(string text, SceneObject go, bool isSingle, float seconds)
    {
        if (myDialogDict.GetValueOrDefault(go) is { } bubble && bubble.IsAlive())
        {
            if (!isSingle)
            {
                var lines = bubble.Message.Split('\n', StringSplitOptions.RemoveEmptyEntries);
                text = lines.LastOrDefault() == text ? bubble.Message : string.Join('\n', lines.TakeLast(MostLines - 1).Append(text));
            }
        }
        else
        {
            foreach (var gone in myDialogDict.Where(entry => !entry.Value.IsAlive()).ToList()) myDialogDict.Remove(gone.Key);
            myDialogDict[go] = bubble = UIUtils.Instantiate(myTextDialogPrefab, mySlot).Get<AttachExpMessageUI>()!;
        }
        bubble.myDelayDestroyTime = seconds;
        bubble.Init(go, text);
    }

    /// <summary>Cuts somebody short.</summary>
    public void RemoveBubble(SceneObject go)
    {
        if (myDialogDict.Remove(go, out var bubble) && bubble.IsAlive()) bubble.Obj.Destroy();
    }
}
