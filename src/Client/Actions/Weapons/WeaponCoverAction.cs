using Common;
using Engine;

namespace Client;

/// <summary>A character hides under the weapon, which stands over it and moves along.</summary>
public class WeaponCoverAction : WeaponAction
{
    MyCharacter? myCharacter;

    protected override void StartImpl()
    {
        if (myWeapon is not WeaponCover weapon) return;
        myCharacter = Find<MyCharacter>(((WeaponCoverActionEntity)myEntity).CharacterId);
        if (myCharacter == null) return;
        weapon.Cover(myCharacter, immediate: myActionAgent.IsRebuilding);
        // The sound of the weapon coming down over the character.
        if (!myActionAgent.IsRebuilding) weapon.Obj.Get<AudioSource>()?.Play();
    }

    protected override void EndImpl(bool isBreak, BaseAction? nextAction)
    {
        if (myCharacter.IsAlive()) myActionAgent.GetAction<WeaponArmedAction>()?.Reattach();
    }
}
