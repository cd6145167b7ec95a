using Common;

namespace Client;

/// <summary>Lets whoever touches it do something.</summary>
public sealed class ItemAction : Item
{
    public ItemActionEntity? myItemActionEntity => myEntity as ItemActionEntity;

    public override void Touch(MyCharacter character) => UpdateAmount(destroy: true, destroyImmediate: true);
}

/// <summary>Casts a skill where it lies.</summary>
public sealed class ItemSkill : Item
{
    /// <summary>One sees what it was.</summary>
    public ItemSkill() => myDestroyDelay = 0.6f;

    public ItemSkillEntity? myItemSkillEntity => myEntity as ItemSkillEntity;

    public override void Touch(MyCharacter character)
    {
        SetVisible(true);
        UpdateAmount(destroy: true, destroyImmediate: false);
    }
}

/// <summary>Lets whoever touches it cast a skill; the server takes it away when that is over.</summary>
public sealed class ItemSourceSkill : Item
{
    public ItemSourceSkillEntity? myItemSkillEntity => myEntity as ItemSourceSkillEntity;

    public override void Touch(MyCharacter character) => UpdateAmount(destroy: false, destroyImmediate: false);
}

/// <summary>Lies in a bag until it is used.</summary>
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

/// <summary>Falls over in its owner's place.</summary>
public sealed class ItemSubstitue : ItemInBag;
