using Common;

namespace Client;

/// <summary>An item such as a crumb, a plaster or a marble that changes the properties of the character that touches it.</summary>
public sealed class ItemPassiveBuff : Item
{
    public ItemPassiveBuffEntity? myItemPassiveBuffEntity => myEntity as ItemPassiveBuffEntity;

    public override void Touch(MyCharacter character)
    {
        var buff = myItemPassiveBuffEntity!.ItemPassiveBuffInfo;
        var entity = character.myCharacterEntity!;
        var (level, hp) = (entity.Level, entity.Hp);
        myItemPassiveBuffEntity.Touch(entity);
        if (buff.Hp != 0) character.FireCure(entity.Hp - hp);

        var effects = TriggerManager.Instance;
        if (buff.UseGlobalEffect) TriggerManager.Play(effects?.myEatBuffTrigger, character.Obj);
        TriggerManager.Play(buff.EffectTrigger, character.Obj);
        if (entity.Level != level) TriggerManager.Play(effects?.myPlayerUpgradeTrigger, character.Obj);
        UpdateAmount(destroy: true, destroyImmediate: true);
    }
}
