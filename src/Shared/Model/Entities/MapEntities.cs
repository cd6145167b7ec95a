/*
 * Models the fixed parts of a map, most of which only add a typed view of Info. Those with state
 * of their own append it in Fields after calling the base. The same method reads and writes, so
 * the order of the calls is the wire format, and server and client must change it together.
 */
namespace Common;

public class PortalEntity : GameEntity
{
    public PortalInfo PortalInfo => (PortalInfo)Info;
}

/// <summary>The exit of the training mode.</summary>
public class ExitEntity : GameEntity
{
    public ExitInfo TrainingOutGateInfo => (ExitInfo)Info;
}

/// <summary>A fixed object that can be destroyed.</summary>
public class FixtureEntity : GameEntity
{
    public int Hp;

    public FixtureInfo FixtureInfo => (FixtureInfo)Info;
    /// <summary>
    /// Replaces the base property, which returns -1 and ignores writes, and so makes the entity
    /// damageable. The value is a fraction of the maximum, not points.
    /// </summary>
    public override int Health { get => Hp; set => Hp = value; }
    public override Dictionary<PropType, int> BattleProps => FixtureInfo.BattlePropDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Hp);
    }
}

public class FixtureBlockEntity : FixtureEntity
{
    /// <summary>Index of the navigation area that the fixture blocks.</summary>
    public int NavMask;

    public FixtureBlockInfo FixtureBlockInfo => (FixtureBlockInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // Follows the base entity's data and Hp on the wire.
        w.Int32(ref NavMask);
    }
}

public class FixtureSkillEntity : FixtureEntity
{
    public FixtureSkillInfo FixtureSkillInfo => (FixtureSkillInfo)Info;
}

public class WeaponSpawnEntity : GameEntity
{
    /// <summary>Time at which the next weapon appears.</summary>
    public long SpawnTime;

    public WeaponSpawnInfo WeaponSpawnInfo => (WeaponSpawnInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref SpawnTime);
    }
}

/// <summary>
/// Inherits SpawnTime and its serialisation, and also matches type checks for WeaponSpawnEntity.
/// </summary>
public class WeaponSpawnInTypeEntity : WeaponSpawnEntity
{
    public WeaponSpawnInTypeInfo WeaponSpawnInTypeInfo => (WeaponSpawnInTypeInfo)Info;
}

/// <summary>
/// Derives directly from GameEntity, so a check for WeaponSpawnEntity doesn't match it although it
/// has the same SpawnTime and wire layout. Code that handles spawn times must cover both types.
/// </summary>
public class WeaponSpawnCatalogEntity : GameEntity
{
    /// <summary>Time at which the next weapon appears.</summary>
    public long SpawnTime;

    public WeaponSpawnCatalogInfo WeaponSpawnInfo => (WeaponSpawnCatalogInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int64(ref SpawnTime);
    }
}

public class MonsterSpawnEntity : GameEntity
{
    public MonsterSpawnInfo MonsterSpawnInfo => (MonsterSpawnInfo)Info;
}

/// <summary>A device that characters can use.</summary>
public class OperateEntity : GameEntity
{
    /// <summary>The faction that owns the device.</summary>
    public int Faction;

    public OperateInfo OperateInfo => (OperateInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        // Sent as a signed byte, so only -128 to 127 fit.
        w.SByte(ref Faction);
    }
}

public class OperateSkillEntity : OperateEntity
{
    public OperateSkillInfo OperateSkillInfo => (OperateSkillInfo)Info;
}

public class GarbageEntity : GameEntity
{
    public GarbageInfo GarbageInfo => (GarbageInfo)Info;
}
