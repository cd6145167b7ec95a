/*
 * Defines requests that log a player's match start or weapon choice, and requests and a response
 * for SQL operations. The log requests add their values after those of the base class, in a fixed
 * order.
 */
namespace Common;

public class LogStartGameRequest : RequestData
{
    public int PlayerId, GameClassId;
    public bool IsPrivate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameClassId);
        w.Bool(ref IsPrivate);
    }
}

public class LogPickWeaponRequest : RequestData
{
    public int PlayerId, GameClassId, WeaponClassId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref PlayerId);
        w.Int32(ref GameClassId);
        w.Int32(ref WeaponClassId);
    }
}

/// <summary>
/// The SQL types add no fields, so only their type tells them apart.
/// </summary>
public class SqlQueryRequest : RequestData;
public class SqlDeleteRequest : RequestData;
public class SqlInsertRequest : RequestData;
public class SqlUpdateRequest : RequestData;
public class SqlQueryResponse : ResponseData;
