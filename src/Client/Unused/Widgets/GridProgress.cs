/*
 * Matches the slot's child count to the progress, creating or destroying only the difference.
 */
using Engine;

namespace Client;

/// <summary>Shows progress as a row of equal cells.</summary>
public sealed class GridProgress : Component
{
    public SceneObject myItemPrefab, mySlot;

    public void SetProgress(int progress)
    {
        for (var i = mySlot.Children.Count; i < progress; i++) UIUtils.Instantiate(myItemPrefab, mySlot).Active = true;
        // Negative progress counts as 0 and empties the slot.
        for (var i = mySlot.Children.Count - 1; i >= Math.Max(0, progress); i--) mySlot.Children[i].Destroy();
    }
}
