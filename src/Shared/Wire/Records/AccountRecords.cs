namespace Common;

/// <summary>Logs into an account.</summary>
public class AAALoginRequest : AAARequestData
{
    public string UserName, Password, Version;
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

/// <summary>Creates an account. An empty password asks for one that the server makes up.</summary>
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
        w.String(ref GraphicsDeviceName);
        w.Int32(ref GraphicsMemorySize);
        w.Int32(ref GraphicsShaderLevel);
    }
}

/// <summary>Where the player server is, and what the player shows there to be let in.</summary>
public class AAALoginResponse : ResponseData
{
    public string Ip;
    public int Port, ManagerHandle, PlayerId, Cookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.String(ref Ip);
        w.Int32(ref Port);
        w.Int32(ref ManagerHandle);
        w.Int32(ref PlayerId);
        w.Int32(ref Cookie);
    }
}

/// <summary>Base of what one player does to another through their player servers.</summary>
public class AAAPlayerTransferRequest : AAARequestData
{
    public int SrcPlayerId, DstPlayerId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SrcPlayerId);
        w.Int32(ref DstPlayerId);
    }
}

/// <summary>The account as it was created; the client logs in with it at once.</summary>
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
