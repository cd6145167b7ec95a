/*
 * Carries the account server's login and registration exchanges, plus a shared base for requests
 * from one player about another. One Fields method per record serves both directions: Serialize
 * passes it a writer and DeSerialize a reader, so the order of its calls is the wire format, and
 * both sides must change together. RecordClasses finds a record's id by its class name, so
 * renaming a class here also affects that lookup.
 */
namespace Common;

public class AAALoginRequest : AAARequestData
{
    public string UserName, Password, Version;
    /// <summary>
    /// Starts as an empty string, while the other three stay null until they are set or read.
    /// </summary>
    public string Mac = "";

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref UserName);
        w.String(ref Password);
        w.String(ref Version);
        w.String(ref Mac);
    }
}

public class AAARegisterRequest : AAARequestData
{
    public string UserName, Password, Version, Channel, DeviceModel, DeviceType, OperatingSystem, ProcessorType;
    public int ProcessorCount, MemorySize;
    public string GraphicsDeviceName;
    public int GraphicsMemorySize, GraphicsShaderLevel;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref UserName);
        w.String(ref Password);
        w.String(ref Version);
        w.String(ref Channel);
        w.String(ref DeviceModel);
        w.String(ref DeviceType);
        w.String(ref OperatingSystem);
        w.String(ref ProcessorType);
        w.Int32(ref ProcessorCount);
        w.Int32(ref MemorySize);
        // This string sits between two pairs of integers, so grouping the calls by type would
        // break the format.
        w.String(ref GraphicsDeviceName);
        w.Int32(ref GraphicsMemorySize);
        w.Int32(ref GraphicsShaderLevel);
    }
}

/// <summary>The address of the player server, and the cookie that the client must present there.</summary>
public class AAALoginResponse : ResponseData
{
    public string Ip;
    public int Port, ManagerHandle, PlayerId, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Ip);
        // Four integers follow in a row, so a swap on one side only would misplace values without
        // a type mismatch.
        w.Int32(ref Port);
        w.Int32(ref ManagerHandle);
        w.Int32(ref PlayerId);
        w.Int32(ref Cookie);
    }
}

/// <summary>Base class for requests from one player that concern another. They are forwarded to the other player's server.</summary>
public class AAAPlayerTransferRequest : AAARequestData
{
    public int SrcPlayerId, DstPlayerId;

    public override void Fields(Serializer w)
    {
        // GMPlayerAddPropRequest calls this method first, so its award follows the two ids.
        base.Fields(w);
        w.Int32(ref SrcPlayerId);
        w.Int32(ref DstPlayerId);
    }
}

/// <summary>The new account. The client logs into it immediately.</summary>
public class AAARegisterResponse : ResponseData
{
    public string UserName, Password;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref UserName);
        w.String(ref Password);
    }
}
