using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>
/// A ring of toys, with the player's own toy at the main position. A click on another toy rotates the ring by one position. The clicks come
/// from a <see cref="SceneInputPanel"/>.
/// </summary>
public sealed class CharacterSelector : Component
{
    /// <summary>The positions in the order of the ring. There should be one for each toy that players can choose.</summary>
    public List<SceneObject> mySlotList;
    public int myMainSlotIndex = 1;

    readonly List<LobbyToy> myCharacterList = [];

    protected override void WhenStarted()
    {
        this.Listen(typeof(MyEventManager), nameof(MyEventManager.OnClickCharacter), MyEventManager_OnClickCharacter);
        var mainSlot = mySlotList[myMainSlotIndex];
        var freeSlots = new Queue<SceneObject>(mySlotList.Where(slot => slot != mainSlot));
        foreach (var id in GameEntityManager.Instance.PlayerCharacterIdList.Take(mySlotList.Count))
            if (id == MeManager.MainPlayer?.CharacterClassId) Place(id, mainSlot);
            else if (freeSlots.TryDequeue(out var slot)) Place(id, slot);
    }

    void Place(int id, SceneObject slot)
    {
        if (LobbyToy.Create(id, Obj, slot.Position, slot.Rotation) is not { } toy) return;
        var collider = toy.Obj.Add<CapsuleCollider>();
        (collider.Centre, collider.Height, collider.Radius) = (new(0, 0.65f, 0), 1.3f, 0.42f);
        toy.WalkTo(slot);
        myCharacterList.Add(toy);
    }

    /// <summary>Returns the toy at the second position, or 0 if there is none.</summary>
    public int GetCurrentCharacterId() => myCharacterList.Find(toy => toy.Slot == mySlotList[1])?.SkinId ?? 0;

    public int NextSlotIndex(int index) => (index + 1) % mySlotList.Count;
    public int PreSlotIndex(int index) => (index + mySlotList.Count - 1) % mySlotList.Count;

    /// <summary>Moves each toy to the next position.</summary>
    public void Next() => Rotate(NextSlotIndex);

    /// <summary>Moves each toy to the previous position.</summary>
    public void Prev() => Rotate(PreSlotIndex);

    void Rotate(Func<int, int> getTarget)
    {
        foreach (var toy in myCharacterList) toy.WalkTo(mySlotList[getTarget(mySlotList.IndexOf(toy.Slot!))]);
    }

    public static void MoveTo(MyCharacter character, Vector3 position, Quaternion rotation) =>
        character.Obj.Get<LobbyToy>()!.WalkTo(position, rotation);

    void MyEventManager_OnClickCharacter(MyCharacter character)
    {
        if (character.Obj.Get<LobbyToy>()?.Slot is not { } slot) return;
        var index = mySlotList.IndexOf(slot);
        if (index == myMainSlotIndex) return;
        if (index == NextSlotIndex(myMainSlotIndex)) Next();
        else Prev();
    }
}

/// <summary>A panel that covers the screen and forwards clicks to the toys behind it.</summary>
public sealed class SceneInputPanel : Component, INeedsArea, IPointerClick
{
    const float MaxRayDistance = 1000;

    public void PointerClicked(PointerEvent pointer)
    {
        if (Camera.Main is not { } camera) return;
        var hit = Rays.Cast(camera.RayThrough(pointer.Position), MaxRayDistance, Layers.Mask("Character"));
        if (hit?.Collider.Obj.Get<MyCharacter>() is { } character) MyEventManager.FireClickCharacter(character);
    }
}
