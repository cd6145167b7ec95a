using Common;

namespace Client;

/// <summary>An item that makes the character that touches it perform an action.</summary>
public sealed class ItemAction : Item
{
    public ItemActionEntity? myItemActionEntity => myEntity as ItemActionEntity;

    public override void Touch(MyCharacter character) => UpdateAmount(destroy: true, destroyImmediate: true);
}

/// <summary>An item that casts a skill at its own position when it is touched.</summary>
public sealed class ItemSkill : Item
{
    /// <summary>The item stays visible for a moment, so that players see what it was.</summary>
    public ItemSkill() => myDestroyDelay = 0.6f;

    public ItemSkillEntity? myItemSkillEntity => myEntity as ItemSkillEntity;

    public override void Touch(MyCharacter character)
    {
        SetVisible(true);
        UpdateAmount(destroy: true, destroyImmediate: false);
    }
}

/// <summary>An item that makes the character that touches it cast a skill. The server removes the item afterwards.</summary>
public sealed class ItemSourceSkill : Item
{
    public ItemSourceSkillEntity? myItemSkillEntity => myEntity as ItemSourceSkillEntity;

    public override void Touch(MyCharacter character) => UpdateAmount(destroy: false, destroyImmediate: false);
}

/// <summary>An item that stays in a bag until it is used.</summary>
public abstract class ItemInBag : Item, IBagBehaviourObject
{
    public override void Touch(MyCharacter character) { }
    public virtual void DoInBag(MyCharacter character) { }
    public virtual void DoOutBag(MyCharacter character) { }
    public virtual bool IsPasssive() => true;
}

public sealed class ItemBagAction : ItemInBag
{
    public ItemBagActionEntity? myItemBagActionEntity => myEntity as ItemBagActionEntity;
}

public sealed class ItemBullet : ItemInBag
{
    public ItemBulletEntity? myItemBulletEntity => myEntity as ItemBulletEntity;
}

/// <summary>An item that is knocked out in place of its owner.</summary>
public sealed class ItemSubstitue : ItemInBag;
