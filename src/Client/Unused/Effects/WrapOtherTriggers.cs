using Engine;

namespace Client;

/// <summary>Starts another effect if this one is for the player's own character.</summary>
public sealed class WrapMeTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;
    public bool myAutoDestroy = true;

    protected override void WhenStarted()
    {
        var isMe = mySourceCharacter == MeManager.MainCharacter;
        if (isMe) Start(myTrigger, mySource, myTarget);
        if (!isMe || myAutoDestroy) EndAndDestroy();
    }
}

/// <summary>Starts another effect on the weapon that the character holds.</summary>
public sealed class WrapWeaponTrigger : WrapperTrigger
{
    public SceneObject? myTrigger;
    public bool myAutoDestroy = true;

    protected override void WhenStarted()
    {
        var weapon = mySourceCharacter?.myEquipAgent.myWeapon;
        if (weapon != null) Start(myTrigger, weapon.Obj, myTarget);
        if (weapon == null || myAutoDestroy) EndAndDestroy();
    }
}
