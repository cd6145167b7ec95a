using System.Numerics;

namespace Common;

/// <summary>Sent when the player's character starts to fall.</summary>
public class FallRequest : GameRequestData
{
    /// <summary>The character that threw this one, or this character itself if nobody did.</summary>
    public int ThrowCharacterID;

    public Vector3 StartPos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ThrowCharacterID);
        w.Vec3(ref StartPos);
    }
}

/// <summary>Sent when the player's character has landed.</summary>
public class FallEndRequest : GameRequestData
{
    public Vector3 EndPos;
    public int ActionCookie;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Vec3(ref EndPos);
        w.Int32(ref ActionCookie);
    }
}
