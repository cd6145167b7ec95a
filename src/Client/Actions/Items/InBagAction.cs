using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>The object is in a character's bag and moves with it, hidden. The action entity updates the bag's contents.</summary>
public class InBagAction : BaseAction
{
    /// <summary>The owner of the bag.</summary>
    public MyCharacter? myCharacter { get; private set; }

    protected override void StartImpl()
    {
        myCharacter = Find<MyCharacter>(((InBagActionEntity)myEntity).CharacterId);
        if (myCharacter == null) return;
        // A hidden object raises no action events, so the grass effect has to be removed here.
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(myObject);
        myObject.Obj.SetParent(myCharacter.Obj, keepWorld: false);
        (myObject.Obj.LocalPosition, myObject.Obj.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        Show(false);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myCharacter == null) return;
        Show(true);
        // Keep the object's own scale, because the carrier may have grown.
        var scale = myObject.Obj.LocalScale;
        myObject.Obj.SetParent(null, keepWorld: true);
        myObject.Obj.LocalScale = scale;
        if (myEndInfo is PosActionEndInfo end) DropEffect.Play(myObject.Obj, myCharacter.OrNull()?.Obj, end.Pos, end.Rot);
    }

    void Show(bool isShown)
    {
        if (myObject is Weapon weapon) weapon.SetVisible(isShown, VisibleFlag.BAG);
        else myObject.Obj.Active = isShown;
    }
}
