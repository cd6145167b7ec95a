using Engine;

namespace Client;

/// <summary>Shows the emotions of toys in bubbles beside their heads.</summary>
public sealed class EmotionManager : Component
{
    /// <summary>Templates for emotions. The emotions of the local player's toy are larger.</summary>
    public SceneObject myPrefab, myOwnPrefab;

    protected override void WhenCreated() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnEmotion), Show);

    void Show(MyCharacter character, int emotionId)
    {
        // An emotion must not reveal a hidden toy.
        if (!character.Visible || GetSprite(emotionId) is not { } sprite) return;
        var content = (character == MeManager.MainCharacter ? myOwnPrefab : myPrefab).Copy();
        content.FindInChildren<Image>()!.Sprite = sprite;
        BubbleDialogManager.Instance?.PopupComplexDialog(content, character.Obj, instantiate: false);
    }

    public static Sprite? GetSprite(int emotionId) => ResourceManager.LoadSprite($"emotion/{emotionId}");
}
