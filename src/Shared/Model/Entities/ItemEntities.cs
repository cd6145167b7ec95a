/*
 * Gives each kind of item a typed view of the inherited Info. The cast runs at every read and
 * throws InvalidCastException if Info has another type, such as the plain EntityInfo that a
 * received item of unknown class gets.
 */
namespace Common;

public class ItemSubstitueEntity : ItemEntity
{
    public ItemSubstitueInfo ItemSubstitueInfo => (ItemSubstitueInfo)Info;
}

public class ItemBulletEntity : ItemEntity
{
    public ItemBulletInfo BulletInfo => (ItemBulletInfo)Info;
}

public class ItemBagActionEntity : ItemEntity
{
    public ItemBagActionInfo BagActionInfo => (ItemBagActionInfo)Info;
}

public class ItemActionEntity : ItemEntity
{
    public ItemActionInfo ItemActionInfo => (ItemActionInfo)Info;
    public override bool IsRemovedByClients => true;
}

public class ItemSkillEntity : ItemEntity
{
    public ItemSkillInfo ItemSkillInfo => (ItemSkillInfo)Info;
    public override bool IsRemovedByClients => true;
}

public class ItemSourceSkillEntity : ItemEntity
{
    public ItemSourceSkillInfo ItemSkillInfo => (ItemSourceSkillInfo)Info;
}
