namespace Common;

public class AccessoryBulletEntity : AccessoryEntity
{
    /// <summary>Remaining bullets.</summary>
    public int Count;

    public AccessoryBulletInfo AccessoryBulletInfo => (AccessoryBulletInfo)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref Count);
    }
}

public class AccessoryActionListEntity : AccessoryEntity
{
    public AccessoryActionListInfo AccessoryActionListInfo => (AccessoryActionListInfo)Info;
}

/// <summary>The bomb of the bomb mode.</summary>
public class AccessoryC4Entity : AccessoryEntity
{
    public C4State State;

    public AccessoryC4Info AccessoryC4Info => (AccessoryC4Info)Info;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref State);
    }
}

/// <summary>States of the bomb: not placed yet, counting down, exploded and disarmed.</summary>
public enum C4State { Idle, Start, Explode, Dispose }

/// <summary>A tool that disarms the bomb faster.</summary>
public class AccessoryC4ToolEntity : AccessoryEntity;

public class AccessoryMineEntity : AccessoryEntity
{
    public AccessoryMineInfo AccessoryMineInfo => (AccessoryMineInfo)Info;
}
