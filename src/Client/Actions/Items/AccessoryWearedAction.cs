using Common;
using Engine;

namespace Client;

/// <summary>
/// The accessory is worn: it is hidden, and only its effect on the wearer shows. Afterwards it lies where the server says.
/// </summary>
public sealed class AccessoryWearedAction : AccessoryAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        myCharacter = Find<MyCharacter>(((AccessoryWearedActionEntity)myEntity).CharacterId);
        myAccessory!.myOwner = myCharacter;
        Attach();
        AddEffects(TriggerManager.Play(myAccessory.myWearEffect, myCharacter?.Obj));
    }

    public void Attach()
    {
        myAccessory!.SetVisible(false);
        myAccessory.DoWear(myCharacter);
    }

    public void Detach()
    {
        myAccessory!.SetVisible(true);
        myAccessory.DoTakeOff();
        var wearer = myCharacter.OrNull()?.Obj;
        if (myEndInfo is PosActionEndInfo end) DropEffect.Play(myAccessory.Obj, wearer, end.Pos, end.Rot);
        else if (wearer != null) (myAccessory.Obj.Position, myAccessory.Obj.Rotation) = (wearer.Position, wearer.Rotation);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        myAccessory!.myOwner = null;
        Detach();
    }

    public override void ClearOnDestroy() => Detach();
}
