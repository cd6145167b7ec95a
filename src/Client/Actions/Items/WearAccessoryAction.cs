using Common;

namespace Client;

/// <summary>A character wears an accessory. The action entity changes the character's properties.</summary>
public sealed class WearAccessoryAction : CharacterAction
{
    Accessory? myAccessory;

    protected override void StartImpl()
    {
        myAccessory = Find<Accessory>(((WearAccessoryActionEntity)myEntity).AccessoryId);
        if (myAccessory != null) myCharacter!.myEquipAgent.AddAccessory(myAccessory);
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myAccessory != null) myCharacter!.myEquipAgent.RemoveAccessory(myAccessory);
    }
}
