using System.Numerics;

namespace Common;

/// <summary>The own character falls.</summary>
public class FallRequest : GameRequestData
{
    /// <summary>Who threw the character, itself when nobody did.</summary>
    public int ThrowCharacterID;

    public Vector3 StartPos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref ThrowCharacterID);
        w.Vec3(ref StartPos);
    }
}

/// <summary>The own character has landed.</summary>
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
