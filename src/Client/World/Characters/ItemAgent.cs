/*
 * Keeps a fixed row of slots, all -1 at first; taking, consuming and resetting go through SetItem,
 * which raises the event.
 */
using Engine;

namespace Client;

/// <summary>A character's item slots, which contain the class ids of the items.</summary>
public sealed class ItemAgent : Component
{
    public delegate void CharacterItemEvent(MyCharacter character, int index);

    const int Empty = -1;

    public MyCharacter myCharacter;
    public int myMaxItemCount;

    public event CharacterItemEvent? OnItemUpdated;

    public List<int> myItemList { get; } = [];

    protected override void WhenCreated() => myItemList.AddRange(Enumerable.Repeat(Empty, myMaxItemCount));

    public int GetItem(int index) => myItemList[index];
    public void TakeItem(int index, int classID) => SetItem(index, classID);
    public void ConsumeItem(int index) => SetItem(index, Empty);

    /// <summary>
    /// Clears only slots with a positive id, so empty ones raise no event: 5, -1, 7 raises it for 0
    /// and 2.
    /// </summary>
    public void ResetItem()
    {
        for (var i = 0; i < myItemList.Count; i++)
            if (myItemList[i] > 0) SetItem(i, Empty);
    }

    void SetItem(int index, int classId)
    {
        // Stored before the event, so that listeners calling GetItem read the new id.
        myItemList[index] = classId;
        OnItemUpdated?.Invoke(myCharacter, index);
    }
}
