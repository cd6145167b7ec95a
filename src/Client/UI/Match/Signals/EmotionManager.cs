using Engine;

namespace Client;

/// <summary>Shows what toys feel in bubbles beside their heads.</summary>
public sealed class EmotionManager : Component
{
    /// <summary>Shows one emotion; the own one is larger.</summary>
    public SceneObject myPrefab, myOwnPrefab;

    protected override void WhenCreated() => this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnEmotion), Show);

    void Show(MyCharacter character, int emotionId)
    {
        // Who hides isn't found by his feelings.
        if (!character.Visible || GetSprite(emotionId) is not { } face) return;
        var picture = (character == MeManager.MainCharacter ? myOwnPrefab : myPrefab).Copy();
        picture.FindInChildren<Image>()!.Sprite = face;
        BubbleDialogManager.Instance?.PopupComplexDialog(picture, character.Obj, instantiate: false);
    }

    public static Sprite? GetSprite(int emotionId) => ResourceManager.LoadSprite($"emotion/{emotionId}");
}
