using Engine;

namespace Client;

/// <summary>A row of icons over a character, one for each item that the character carries.</summary>
public sealed class TeamStarAttachUI : AttachToCharacterUI
{
    public SceneObject myPrefab, mySlot;

    public void SetCount(int count)
    {
        while (mySlot.Children.Count < count) UIUtils.Instantiate(myPrefab, mySlot);
        while (mySlot.Children.Count > Math.Max(0, count))
        {
            var first = mySlot.Children[0];
            first.SetParent(null, keepWorld: false);
            first.Destroy();
        }
    }
}
