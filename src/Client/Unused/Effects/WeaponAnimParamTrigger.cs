using Engine;

namespace Client;

/// <summary>Sets a Boolean parameter of the weapon's animator while the effect lasts.</summary>
public sealed class WeaponAnimParamTrigger : WeaponTrigger
{
    public string myAnimParam = "";

    protected override void WhenStarted()
    {
        if (FindWeapon()) myWeapon!.AnimatorSetBool(myAnimParam, true);
        else EndAndDestroy();
    }

    public void OnTriggerEnd()
    {
        if (myWeapon.IsAlive()) myWeapon.AnimatorSetBool(myAnimParam, false);
    }
}
