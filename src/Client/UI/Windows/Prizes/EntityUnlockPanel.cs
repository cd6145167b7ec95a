using Engine;

namespace Client;

/// <summary>The weapons that a new rank lets into the player's matches. Their cards fall in one after the other.</summary>
public sealed class EntityUnlockPanel : Component
{
    /// <summary>Between two cards, in seconds.</summary>
    public float myInterval;

    /// <summary>A card, with a <see cref="FitWeaponIcon"/>.</summary>
    public SceneObject myIconPrefab;
    public SceneObject mySlot;

    /// <summary>Opens when all more important windows are closed.</summary>
    public static void Popup(List<int> list) => WindowManager.Open<EntityUnlockPanel>(queue: OrderedPopupPriority.Low).Init(list);

    public void Init(List<int> list)
    {
        foreach (var old in mySlot.Children.ToArray()) old.DestroyNow();
        foreach (var classId in list) myIconPrefab.Copy<FitWeaponIcon>(mySlot).Init(classId);
        if (this.IsEnabledInTree()) Deal();
    }

    protected override void WhenEnabled() => Deal();

    void Deal()
    {
        foreach (var (i, card) in mySlot.Children.Index())
        {
            card.Active = false;
            this.After(myInterval * (i + 1), () => card.Active = true);
        }
    }
}
