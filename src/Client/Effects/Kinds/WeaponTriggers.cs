using Engine;

namespace Client;

/// <summary>Base class for effects on the weapon that a character holds.</summary>
public abstract class WeaponTrigger : BaseTrigger
{
    protected Weapon? myWeapon { get; set; }

    /// <summary>Finds the held weapon. Returns false if there is none or if the effect ended before it started.</summary>
    protected bool FindWeapon()
    {
        if (!this.IsAlive()) return false;
        myWeapon = mySourceCharacter?.myEquipAgent.myWeapon;
        return myWeapon != null;
    }
}

public sealed class WeaponAnimTrigger : WeaponTrigger
{
    public string myAnim = "";

    /// <summary>Duration of the fade to this animation, as a fraction of the current animation's length.</summary>
    public float transitionDuration = 0.05f;

    protected override void WhenStarted()
    {
        if (FindWeapon()) myWeapon!.PlayAnimation(myAnim, transitionDuration);
        EndAndDestroy();
    }
}
