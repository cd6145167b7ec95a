using System.Numerics;

namespace Common;

/// <summary>Sent when a weapon falls to the ground.</summary>
public class WeaponDropMsg : GameMessageData
{
    public int WeaponId;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref WeaponId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

/// <summary>Sent when the player's character enters the match.</summary>
public class MainCharacterAppearMsg : GameMessageData
{
    public CharacterEntity? Character;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Character);
    }
}

/// <summary>A message that concerns a character.</summary>
public class CharacterMsg : GameMessageData
{
    public int CharacterId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
    }
}
