using System.Numerics;
using Common;
using Engine;

namespace Client;

/// <summary>Something is in a character's bag and goes where he goes, unseen. The bag itself is changed by the record.</summary>
public class InBagAction : BaseAction
{
    /// <summary>Whose bag it is.</summary>
    public MyCharacter? myCharacter { get; private set; }

    protected override void StartImpl()
    {
        myCharacter = Find<MyCharacter>(((InBagActionEntity)myEntity).CharacterId);
        if (myCharacter == null) return;
        // Once hidden it hears no more of its own actions.
        GridTerrainGrassManager.Instance?.UnregisterGrassIdle(myObject);
        myObject.Obj.SetParent(myCharacter.Obj, keepWorld: false);
        (myObject.Obj.LocalPosition, myObject.Obj.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        Show(false);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myCharacter == null) return;
        Show(true);
        // Whoever has carried it may have grown, but not what he carried.
        var scale = myObject.Obj.LocalScale;
        myObject.Obj.SetParent(null, keepWorld: true);
        myObject.Obj.LocalScale = scale;
        if (myEndInfo is PosActionEndInfo place) DropEffect.Play(myObject.Obj, myCharacter.OrNull()?.Obj, place.Pos, place.Rot);
    }

    void Show(bool isShown)
    {
        if (myObject is Weapon weapon) weapon.SetVisible(isShown, VisibleFlag.BAG);
        else myObject.Obj.Active = isShown;
    }
}
