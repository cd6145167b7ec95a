using Engine;

namespace Client;

/// <summary>A window with the weapons that a new rank unlocks. Their cards appear one by one.</summary>
public sealed class EntityUnlockPanel : Component
{
    /// <summary>Seconds between two cards.</summary>
    public float myInterval;

    /// <summary>The template of a card, which has a <see cref="FitWeaponIcon"/>.</summary>
    public SceneObject myIconPrefab;
    public SceneObject mySlot;

    /// <summary>Queues the window behind all windows that are open or have a higher priority.</summary>
    public static void Popup(List<int> list) => WindowManager.Open<EntityUnlockPanel>(queue: OrderedPopupPriority.Low).Init(list);

    public void Init(List<int> list)
    {
        foreach (var old in mySlot.Children.ToArray()) old.DestroyNow();
        foreach (var classId in list) myIconPrefab.Copy<FitWeaponIcon>(mySlot).Init(classId);
        if (this.IsEnabledInTree()) RevealCards();
    }

    protected override void WhenEnabled() => RevealCards();

    void RevealCards()
    {
        foreach (var (i, card) in mySlot.Children.Index())
        {
            card.Active = false;
            this.After(myInterval * (i + 1), () => card.Active = true);
        }
    }
}
