namespace Common;

/// <summary>The kinds of entities in a match. Names of configuration files start with the kind and an underscore.</summary>
public enum EntityType
{
    Character, Skill, Weapon, Item, WeaponBreakable, WeaponClaw, WeaponGun, ItemPassiveBuff, WeaponCover, WeaponAim,
    WeaponShield, WeaponSyringe, Grass, MonsterSpawn, FallRegion, Portal, WeaponSpawn, ItemSubstitue, Accessory,
    AccessoryBullet, ItemAction, AccessoryActionList, Store, ManualStore, AutoStore, Bubble, C4Region, AccessoryC4,
    AccessoryC4Tool, ReduceRegion, Exit, DriftingRegion, AccessoryMine, MatterRegion, WeaponLink, WeaponCharge,
    WeaponCombo, ItemSkill, Operate, SkillOperate, WeaponWithBullet, ItemBullet, ItemBagAction, ItemSourceSkill,
    Fixture, FixtureBlock, WeaponSpawnInType, AutoStoreInType, PatrolSkill, Plane, Ball, Garbage, ActionBattle,
    SweepRobot, FixtureSkill, WeaponSpawnCatalog
}
