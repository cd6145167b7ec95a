using System.Numerics;

namespace Common;

/// <summary>An entity enters the match.</summary>
public class EntityAppearMsg : GameMessageData
{
    public GameEntity? Entity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Record(ref Entity);
    }
}

/// <summary>Entities enter the match.</summary>
public class EntityListAppearMsg : GameMessageData
{
    public List<GameEntity?> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityList, Codecs.Record);
    }
}

/// <summary>An entity leaves the match.</summary>
public class EntityDisappearMsg : GameMessageData
{
    public int EntityId;
    public bool Immediate;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Bool(ref Immediate);
    }
}

/// <summary>Entities leave the match.</summary>
public class EntityListDisappearMsg : GameMessageData
{
    public bool Immediate;
    public List<int> IdList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Bool(ref Immediate);
        w.List(ref IdList, Codecs.Int32, CollectionOptions.CountAsByte);
    }
}

/// <summary>Entities of the match as they are now.</summary>
public class EntityListMsg : GameMessageData
{
    public List<GameEntity?> EntityList;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.List(ref EntityList, Codecs.Record, CollectionOptions.CountAsByte);
    }
}

/// <summary>A weapon appears at its spawn point.</summary>
public class EntitySpawnMsg : GameMessageData
{
    public int SpawnEntityId;
    public GameEntity? Entity;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SpawnEntityId);
        w.Record(ref Entity);
    }
}

/// <summary>A spawn point is about to let a weapon appear.</summary>
public class EntitySpawnPrepareMsg : GameMessageData
{
    public int SpawnEntityId;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SpawnEntityId);
    }
}

/// <summary>An entity drops others.</summary>
public class DropEntityMsg : GameMessageData
{
    public int SourceEntityId;
    public List<GameEntity?> EntityList = [];

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref SourceEntityId);
        w.List(ref EntityList, Codecs.Record);
    }
}

/// <summary>Puts an entity where it really is.</summary>
public class FixPosMsg : GameMessageData
{
    public int EntityId;
    public Vector3 Pos;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Vec3(ref Pos);
    }
}

/// <summary>Puts an entity where it really is and turns it.</summary>
public class FixPosRotMsg : GameMessageData
{
    public int EntityId;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref EntityId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

/// <summary>Where the server sees the characters.</summary>
public class PosDictMsg : GameMessageData
{
    public Dictionary<int, Vector3> PosDict;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Dict(ref PosDict, Codecs.UInt16, Codecs.Vec3, CollectionOptions.CountAsByte);
    }
}

/// <summary>A character comes back to life.</summary>
public class CharacterReliveMsg : GameMessageData
{
    public int CharacterId;
    public Vector3 Pos;
    public Quaternion Rot;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Vec3(ref Pos);
        w.Quat(ref Rot);
    }
}

/// <summary>The server takes over a character, or gives it back.</summary>
public class CharacterAIStateUpdateMsg : GameMessageData
{
    public int CharacterId;
    public bool IsAI;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.Bool(ref IsAI);
    }
}

/// <summary>Shows a text at a character.</summary>
public class DebugTagMsg : GameMessageData
{
    public int CharacterId;
    public string Tag, Msg;

    public override void Fields(Serializer w)
    {
        base.Fields(w);
        w.Int32(ref CharacterId);
        w.String(ref Tag);
        w.String(ref Msg);
    }
}
